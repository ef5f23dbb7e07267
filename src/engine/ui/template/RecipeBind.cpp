/*
 * Ties a node's attributes to the fields and handlers of C++ classes while a template is compiled,
 * and answers a wrong name with the nearest known one. BindName walks outward through the scopes
 * to find fields that take the object; SetField picks the component that has the attribute's
 * field, and SetFound stores the value as a handler, as references or as text. References are only
 * collected on the way: CheckRefers has to run once the whole tree stands, since the object meant
 * may come further down.
 */
#include <algorithm>

#include "engine/ui/RectTransform.h"
#include "engine/ui/template/RecipeCompiler.h"
#include "engine/ui/template/Template.h"

namespace engine::recipe {

namespace {

// A list is judged by its items, so a list of references counts as a reference. Null for plain
// values and records.
const UiFieldType* UiTypeOf(const TypeInfo& type) {
  auto* item = type.kind == Kind::List ? type.item : &type;
  return item->kind == Kind::Other ? static_cast<const UiFieldType*>(item->extra) : nullptr;
}

bool TakesObject(const TypeInfo& type) {
  auto* ui = UiTypeOf(type);
  auto* item = type.kind == Kind::List ? type.item : &type;
  return (ui && ui->kind != UiFieldType::Event) || item->kind == Kind::Record;
}

// Whether a value reads as this type, tried on a place of its own.
bool Readable(const TypeInfo& type, const std::string& text) {
  // Any text is a string. Events, references and prefabs pass here because SetFound has its own
  // checks for them.
  if (type.kind == Kind::String || UiTypeOf(type)) return true;
  if (type.kind == Kind::List) {
    // Items are parted by spaces or bars and empty ones are skipped: "1 2|3" tries 1, 2 and 3.
    for (size_t at = 0; at < text.size();) {
      size_t end = std::min(text.find_first_of(" |", at), text.size());
      if (end > at && !Readable(*type.item, text.substr(at, end - at))) return false;
      at = end + 1;
    }
    return true;
  }
  if (type.kind == Kind::Record || type.kind == Kind::BigInteger) return true;
  // The value is parsed into these bytes and dropped, so a kind that gets this far must fit in 64
  // bytes and need no destructor.
  alignas(16) char scratch[64] = {};
  return UiClass::ParseInto(scratch, type, text);
}

}  // namespace

std::string Compiler::Misfit(const Recipe::Node& node, const TypeInfo& type) {
  auto* ui = UiTypeOf(type);
  // An empty answer means that the node fits. A record names no class to compare with, so it takes
  // any node.
  if (!ui) return "";
  if (ui->kind == UiFieldType::Prefab) return node.prefab ? "" : "is a Prefab, this is an object";
  if (node.prefab) return "is an object, this is a <Prefab>";
  if (ui->key == &typeKey<GameObject> || ui->key == &typeKey<RectTransform> ||
      ui->key == &typeKey<Component>)
    return "";
  auto* wanted = UiClass::Find(ui->key);
  if (!wanted) return "refers to a class that has no UI_CLASS";
  // With alpha or flex told, these two count as present though they aren't among the node's
  // components. This needs Place to have run before BindName, as Element does it.
  if ((wanted->name == "CanvasGroup" && node.alpha) ||
      (wanted->name == "LayoutElement" && node.flex > 0))
    return "";
  for (auto* component : node.components)
    if (component->IsA(ui->key)) return "";
  return "wants a " + std::string(wanted->name);
}

// Starts at the scope that the attribute carries, not at the node's own classes, so an object is
// bound to what stands around it. Returns the scope for the node's children: inner as it came, or
// a new one when the field is a record.
const Scope* Compiler::BindName(Recipe::Node& node, const Attribute& attribute,
                                const Scope* inner) {
  std::string name = attribute.value;
  if (name.empty()) return inner;
  node.name = name;
  int index = -1;
  if (size_t bracket = name.find('['); bracket != name.npos) {
    // "cells[2]" asks for place 2, while "cells[]" and plain "cells" leave index at -1 and get the
    // next free place. The brackets are cut off before the field is looked up.
    if (name.compare(bracket, 2, "[]") != 0) index = std::atoi(name.c_str() + bracket + 1);
    name.resize(bracket);
  }
  bool bound = false, hasClass = false;
  std::vector<std::string_view> names;
  for (auto* scope = attribute.scope; scope; scope = scope->outer) {
    if (scope->isOwner) continue;
    const UiClass* where = scope->where;
    auto* field = scope->record ? scope->record->Find(name) : scope->type->FindField(name, &where);
    if (!scope->isWidget) {
      hasClass = true;
      if (scope->record)
        for (auto& other : scope->record->fields) names.push_back(other.name);
      else
        for (auto other : scope->type->FieldNames()) names.push_back(other);
    }
    if (!field || !TakesObject(*field->type)) continue;
    // A widget's field that doesn't fit is passed over and the search goes on outward; in a game
    // class or record it is a mistake and ends the search.
    if (auto why = Misfit(node, *field->type); !why.empty()) {
      if (scope->isWidget) continue;
      Error(attribute.where, "the field " + name + " " + why);
      return inner;
    }
    Recipe::Bind bind{scope->id, where, scope->steps};
    // The key holds the scope and the whole path to the record, so the same field name in two
    // records of a list is counted apart.
    std::string key = std::to_string(scope->id);
    for (auto& step : bind.steps)
      key += "/" + std::string(step.field->name) + std::to_string(step.index);
    int& used = used_[key + "/" + name];
    bool isList = field->type->kind == Kind::List;
    if (scope->isWidget && used++) continue;  // the first of that name is meant
    // Three nodes named "cells" get 0, 1 and 2, and the objects are called cells[0], cells[1] and
    // cells[2]. An explicit index is taken as it is and doesn't move the counter.
    int place = !isList ? -1 : index >= 0 ? index : used++;
    bind.steps.push_back({field, place});
    if (isList) node.name = name + "[" + std::to_string(place) + "]";
    auto* item = isList ? field->type->item : field->type;
    if (item->kind == Kind::Record) {
      // Names inside this node are now looked up in the record's fields first, with the steps so
      // far as the start of their path. The deque keeps older Scope pointers valid as it grows.
      opened_.push_back(
          {inner, scope->id, scope->type, false, false, &item->fields(), where, bind.steps});
      inner = &opened_.back();
    }
    node.binds.push_back(std::move(bind));
    bound = true;
    // A widget's field doesn't end the walk, so one object can be bound to widgets and also to the
    // nearest game class that has the field.
    if (!scope->isWidget) break;
  }
  // Silent when only widgets stand around or the name was given by a part: such a name may be just
  // a label.
  if (!bound && hasClass && !attribute.fromPart)
    Error(attribute.where, "no field is called " + name + Nearest(name, names));
  return inner;
}

void Compiler::SetField(Recipe::Node& node, const Attribute& attribute, const Scope* inner) {
  std::string name = attribute.name, of;
  // "Class.field" asks only the component of that class. Without a dot the components are tried in
  // order and the first with such a field gets the value.
  if (size_t dot = name.find('.'); dot != name.npos) {
    of = name.substr(0, dot);
    name = name.substr(dot + 1);
  }
  std::vector<std::string_view> names(std::begin(kCommon), std::end(kCommon));
  for (size_t i = 0; i < node.components.size(); ++i) {
    auto* type = node.components[i];
    if (!of.empty() && UiClass::Find(of) != type) continue;
    const UiClass* where = nullptr;
    if (auto* field = type->FindField(name, &where))
      return SetFound(node, attribute, {int(i), where, field}, inner);
    for (auto other : type->FieldNames()) names.push_back(other);
  }
  Error(attribute.where, "no attribute is called " + attribute.name + Nearest(name, names));
}

void Compiler::SetFound(Recipe::Node& node, const Attribute& attribute, Recipe::Place place,
                        const Scope* inner) {
  auto& type = *place.field->type;
  auto* ui = UiTypeOf(type);
  if (ui && ui->kind == UiFieldType::Event) {
    // An empty value attaches no handler and is no error.
    if (!attribute.value.empty()) Listen(node, attribute, place, *ui, inner);
  } else if (ui && ui->kind == UiFieldType::Ref) {
    Recipe::Refer refer{place, {}};
    for (size_t at = 0; at < attribute.value.size();) {
      size_t end = std::min(attribute.value.find(' ', at), attribute.value.size());
      if (end > at) refer.names.push_back(attribute.value.substr(at, end - at));
      at = end + 1;
    }
    // The names can't be checked yet, so each is noted with its place for CheckRefers.
    for (auto& name : refer.names) referred_.push_back({attribute.where, name});
    node.refers.push_back(std::move(refer));
  } else if (!Readable(type, attribute.value)) {
    Error(attribute.where, attribute.name + "=\"" + attribute.value + "\" can't be read" +
                               Choices(type, attribute.value));
  } else {
    // Of the toolkit's types only those that name a template get this far. An empty value leaves
    // the field without one.
    if (ui && !attribute.value.empty() && !Template::Exists(attribute.value))
      return Error(attribute.where, "there is no template " + attribute.value);
    node.sets.push_back({place, attribute.value});
  }
}

std::string Compiler::Choices(const TypeInfo& type, std::string_view wrong) {
  if (type.kind != Kind::Enum || !type.members) return "";
  std::vector<std::string_view> names;
  for (auto& member : type.members().members) names.push_back(member.name);
  return Nearest(wrong, names);
}

void Compiler::Listen(Recipe::Node& node, const Attribute& attribute, Recipe::Place place,
                      const UiFieldType& event, const Scope* inner) {
  std::string name = attribute.value, inside;
  // "Pick(2, 'red')" gives the name Pick and the constants 2 and red; spaces and quotes around
  // each are cut off.
  if (size_t open = name.find('('); open != name.npos) {
    inside = name.substr(open + 1, name.rfind(')') - open - 1);
    name.resize(open);
  }
  std::vector<std::string_view> names;
  // What stands around comes first: a cell's own class is the last to be asked.
  for (const Scope* start : {attribute.scope, inner})
    for (auto* scope = start; scope; scope = scope->outer) {
      // Records and widgets are passed over, but owners of a prefab are asked; their ids below 0
      // go into the Listen as they are.
      if (scope->record || scope->isWidget) continue;
      auto* handler = scope->type->FindHandler(name);
      for (auto other : scope->type->HandlerNames()) names.push_back(other);
      if (!handler) continue;
      Recipe::Listen listen{place, scope->id, handler, {}};
      for (size_t at = 0; at < inside.size();) {
        size_t end = std::min(inside.find(',', at), inside.size());
        std::string text = inside.substr(at, end - at);
        text.erase(0, text.find_first_not_of(" '"));
        text.erase(text.find_last_not_of(" '") + 1);
        size_t number = listen.constants.size();
        // A constant beyond the handler's parameters has no type to be tried against; the count
        // below refuses it.
        if (number < handler->parameters.size() && !Readable(*handler->parameters[number], text))
          return Error(attribute.where,
                       name + " can't take " + text + Choices(*handler->parameters[number], text));
        listen.constants.push_back({text});
        at = end + 1;
      }
      // A handler must take all the constants but may leave out values of the event. With one
      // constant and an event of one argument, it may have one or two parameters.
      size_t least = listen.constants.size(), most = least + event.arguments;
      if (handler->parameters.size() < least || handler->parameters.size() > most)
        return Error(attribute.where, name + " wants " +
                                          std::to_string(handler->parameters.size()) +
                                          " values, there are " + std::to_string(most));
      node.listens.push_back(std::move(listen));
      return;
    }
  Error(attribute.where, "no handler is called " + name + Nearest(name, names));
}

// A kept prefab gives only its own name here, since its content is a recipe apart and was checked
// by its own compiler.
void Compiler::CollectNames(const Recipe::Node& node, std::set<std::string>& names) {
  names.insert(node.name);
  for (auto& child : node.children) CollectNames(child, names);
}

void Compiler::CheckRefers(const Recipe::Node& root) {
  if (referred_.empty()) return;
  std::set<std::string> names;
  CollectNames(root, names);
  for (auto& [where, name] : referred_)
    if (!names.contains(name))
      Error(where, "no object is called " + name + Nearest(name, {names.begin(), names.end()}));
}

}  // namespace engine::recipe
