#include "engine/ui/template/Recipe.h"

#include <algorithm>
#include <deque>
#include <map>
#include <pugixml.hpp>
#include <set>

#include "engine/app/Log.h"
#include "engine/storage/Files.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/template/Template.h"

namespace engine {

namespace {

using pugi::xml_node;

struct Document {
  std::string name, text;
  pugi::xml_document xml;

  std::string Where(xml_node node) const {
    auto offset = std::min(size_t(std::max<ptrdiff_t>(node.offset_debug(), 0)), text.size());
    return name + ":" +
           std::to_string(1 + std::count(text.begin(), text.begin() + long(offset), '\n'));
  }
};

std::shared_ptr<Document> Parse(std::string name, std::string text,
                                std::vector<std::string>& errors) {
  auto document = std::make_shared<Document>();
  document->name = std::move(name);
  document->text = std::move(text);
  auto result = document->xml.load_buffer(document->text.data(), document->text.size());
  if (!result) {
    auto offset = std::min(size_t(result.offset), document->text.size());
    errors.push_back(document->name + ":" +
                     std::to_string(1 + std::count(document->text.begin(),
                                                   document->text.begin() + long(offset), '\n')) +
                     ": " + result.description());
  }
  return document;
}

std::map<std::string, std::shared_ptr<Document>> documents;
std::map<std::string, std::shared_ptr<const Recipe>> recipes;

std::shared_ptr<Document> Load(const std::string& name, std::vector<std::string>& errors) {
  auto [known, isNew] = documents.try_emplace(name);
  if (!isNew) return known->second;
  std::string path = "ui/" + name + ".xml";
  if (!Files::HasResource("ui/theme.xml"))
    if (auto folder = Files::FindAboveProgram("content/ui"); !folder.empty())
      Files::Mount(folder, "/ui");
  if (auto text = Files::ReadResource(path)) known->second = Parse(path, *text, errors);
  return known->second;
}

size_t Distance(std::string_view a, std::string_view b) {
  std::vector<size_t> row(b.size() + 1);
  for (size_t j = 0; j <= b.size(); ++j) row[j] = j;
  for (size_t i = 1; i <= a.size(); ++i) {
    size_t corner = std::exchange(row[0], i);
    for (size_t j = 1; j <= b.size(); ++j) {
      bool same = std::tolower(a[i - 1]) == std::tolower(b[j - 1]);
      size_t best = std::min({row[j] + 1, row[j - 1] + 1, corner + (same ? 0 : 1)});
      corner = std::exchange(row[j], best);
    }
  }
  return row[b.size()];
}

std::string Nearest(std::string_view wrong, std::vector<std::string_view> names) {
  std::sort(names.begin(), names.end());
  names.erase(std::unique(names.begin(), names.end()), names.end());
  std::stable_sort(names.begin(), names.end(),
                   [&](auto a, auto b) { return Distance(wrong, a) < Distance(wrong, b); });
  std::string text;
  for (size_t i = 0; i < std::min<size_t>(names.size(), 3); ++i)
    text += (i ? ", " : "; nearest: ") + std::string(names[i]);
  return text;
}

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
  if (type.kind == Kind::String || UiTypeOf(type)) return true;
  if (type.kind == Kind::List) {
    for (size_t at = 0; at < text.size();) {
      size_t end = std::min(text.find_first_of(" |", at), text.size());
      if (end > at && !Readable(*type.item, text.substr(at, end - at))) return false;
      at = end + 1;
    }
    return true;
  }
  if (type.kind == Kind::Record || type.kind == Kind::BigInteger) return true;
  alignas(16) char scratch[64] = {};
  return UiClass::ParseInto(scratch, type, text);
}

// The names that a node's `name` can bind to: those of a class, or of a record inside one.
struct Scope {
  const Scope* outer = nullptr;
  int id = -1;
  const UiClass* type = nullptr;
  bool isWidget = false;
  bool isOwner = false;  // around a prefab: its handlers can be called, its names aren't bound
  const ClassInfo* record = nullptr;
  const UiClass* where = nullptr;   // holds the record
  std::vector<Recipe::Step> steps;  // to the record
};

struct Environment;
struct Source {
  xml_node node;
  const Environment* environment;
};
// What surrounds a piece of XML: its file, its parameters, and what its <Slot/> stands for.
struct Environment {
  std::shared_ptr<Document> document;
  std::map<std::string, std::string> parameters;
  std::vector<Source> slot;
  bool isPart = false;
  std::set<std::string> told;  // parameters that a screen gives, not the theme
};

struct Attribute {
  std::string name, value;
  const Scope* scope;
  std::string where;
  bool fromPart;
};

class Compiler {
 public:
  explicit Compiler(Recipe& recipe) : recipe_(recipe) {}

  void Run(std::shared_ptr<Document> document, xml_node root, const Scope* owners = nullptr) {
    Run({root, NewEnvironment(document)}, owners);
  }
  void Run(Source source, const Scope* owners) {
    recipe_.root = Element(source, {}, {}, owners, 0);
    CheckRefers(recipe_.root);
  }

 private:
  static constexpr std::string_view kCommon[] = {
      "name",   "id",     "class", "with",     "at",        "pos",      "size",  "width",
      "height", "margin", "pivot", "scale",    "rotation",  "active",   "alpha", "flex",
      "layer",  "if",     "count", "template", "anchorMin", "anchorMax"};

  Environment* NewEnvironment(std::shared_ptr<Document> document) {
    environments_.push_back({std::move(document), {}, {}, false, {}});
    return &environments_.back();
  }

  void Error(const std::string& where, const std::string& what) {
    std::string line = where + ": " + what;
    if (std::find(recipe_.errors.begin(), recipe_.errors.end(), line) == recipe_.errors.end())
      recipe_.errors.push_back(line);
  }

  // "$name" stands for a parameter of the part.
  static std::string Substitute(std::string text, const Environment& environment) {
    if (!environment.isPart) return text;
    for (size_t at = 0; (at = text.find('$', at)) != text.npos;) {
      size_t end = at + 1;
      while (end < text.size() && (std::isalnum(text[end]) || text[end] == '_')) ++end;
      auto found = environment.parameters.find(text.substr(at + 1, end - at - 1));
      if (found == environment.parameters.end()) {
        at = end;
        continue;
      }
      text.replace(at, end - at, found->second);
      at += found->second.size();
    }
    return text;
  }

  static bool Told(std::string_view text, const Environment& environment) {
    return std::any_of(environment.told.begin(), environment.told.end(),
                       [&](auto& name) { return text.find("$" + name) != text.npos; });
  }

  std::vector<Attribute> AttributesOf(Source source, const Scope* scope,
                                      const std::vector<Attribute>& overrides) {
    std::vector<Attribute> attributes;
    auto& environment = *source.environment;
    for (auto attribute : source.node.attributes())
      attributes.push_back({attribute.name(), Substitute(attribute.value(), environment), scope,
                            environment.document->Where(source.node),
                            environment.isPart && !Told(attribute.value(), environment)});
    for (auto& other : overrides) {
      auto same = std::find_if(attributes.begin(), attributes.end(),
                               [&](auto& a) { return a.name == other.name; });
      if (same != attributes.end())
        *same = other;
      else
        attributes.push_back(other);
    }
    return attributes;
  }

  static bool HasSlot(xml_node node) {
    for (auto child : node.children())
      if (std::string_view(child.name()) == "Slot" || HasSlot(child)) return true;
    return false;
  }

  // `extra`: children from outside, put after its own.
  Recipe::Node Element(Source source, const std::vector<Source>& extra,
                       const std::vector<Attribute>& overrides, const Scope* scope, int depth) {
    std::string tag = source.node.name();
    std::string where = source.environment->document->Where(source.node);
    auto attributes = AttributesOf(source, scope, overrides);
    if (depth > 60) {
      Error(where, "<" + tag + "> contains itself");
      return {};
    }
    if (tag == "use") return Use(attributes, where, depth);
    if (!UiClass::Find(tag) && tag != "Node")
      if (auto [document, part] = FindPart(tag); part)
        return Part(document, part, source, extra, attributes, scope, depth);

    Recipe::Node node;
    node.where = where;
    node.name = tag;
    if (tag != "Node") AddComponent(node, tag, where);
    for (auto& attribute : attributes)
      if (attribute.name == "class" || attribute.name == "with")
        for (size_t at = 0; at < attribute.value.size();) {
          size_t end = std::min(attribute.value.find(' ', at), attribute.value.size());
          if (end > at) AddComponent(node, attribute.value.substr(at, end - at), attribute.where);
          at = end + 1;
        }
    const Scope* inner = OpenClass(node, scope);
    Place(node, attributes);
    // Of an element that isn't known nothing more can be said.
    bool known = tag == "Node" || tag == "RectTransform" || !node.components.empty();
    for (auto& attribute : attributes) {
      if (!known) break;
      if (attribute.name == "name")
        inner = BindName(node, attribute, inner);
      else if (!IsCommon(attribute.name))
        SetField(node, attribute, inner);
    }
    Children(node, source, inner, depth);
    for (auto& child : extra) Child(node, child, inner, depth);
    return node;
  }

  static bool IsCommon(std::string_view name) {
    return std::find(std::begin(kCommon), std::end(kCommon), name) != std::end(kCommon);
  }

  void Children(Recipe::Node& node, Source source, const Scope* scope, int depth) {
    for (auto child : source.node.children())
      if (child.type() == pugi::node_element)
        Child(node, {child, source.environment}, scope, depth);
  }

  void Child(Recipe::Node& node, Source child, const Scope* scope, int depth) {
    std::string tag = child.node.name();
    if (tag == "Slot") {
      for (auto& filled : child.environment->slot) Child(node, filled, scope, depth + 1);
      return;
    }
    if (auto condition = child.node.attribute("if")) {
      auto value = Substitute(condition.value(), *child.environment);
      if (value.empty() || value == "false" || value == "0") return;
    }
    if (tag == "Prefab") {
      Keep(node, child, scope);
      return;
    }
    int count = child.node.attribute("count").as_int(1);
    if (count < 1 || count > 500) {
      Error(child.environment->document->Where(child.node), "count is how many copies there are");
      return;
    }
    for (int i = 0; i < count; ++i)
      node.children.push_back(Element(child, {}, {}, scope, depth + 1));
  }

  void Keep(Recipe::Node& node, Source source, const Scope* scope) {
    auto kept = std::make_shared<Recipe>();
    kept->name = recipe_.name;
    xml_node content;
    for (auto child : source.node.children())
      if (child.type() == pugi::node_element && !content) content = child;
    std::string where = source.environment->document->Where(source.node);
    if (!content) return Error(where, "<Prefab> needs one element inside");

    // The handlers of the classes around stay at hand, innermost first.
    std::deque<Scope> owners;
    const Scope* chain = nullptr;
    std::vector<const Scope*> around;
    for (auto* at = scope; at; at = at->outer)
      if (!at->record && !at->isWidget) around.push_back(at);
    Recipe::Node child;
    for (auto* at : around) child.owners.push_back(at->id);
    for (size_t i = around.size(); i-- > 0;) {
      owners.push_back({chain, -1 - int(i), around[i]->type, false, true});
      chain = &owners.back();
    }
    Compiler compiler(*kept);
    compiler.Run({content, source.environment}, chain);
    for (auto& error : kept->errors) recipe_.errors.push_back(error);

    child.where = where;
    child.prefab = kept;
    Attribute name{"name", Substitute(source.node.attribute("name").value(), *source.environment),
                   scope, where, source.environment->isPart};
    if (name.value.empty()) return Error(where, "<Prefab> needs a name");
    BindName(child, name, scope);
    node.children.push_back(std::move(child));
  }

  Recipe::Node Use(std::vector<Attribute> attributes, const std::string& where, int depth) {
    std::string name;
    for (auto& attribute : attributes)
      if (attribute.name == "template") name = attribute.value;
    std::erase_if(attributes, [](auto& a) {
      return a.name == "template" || a.name == "count" || a.name == "if";
    });
    auto document = Load(name, recipe_.errors);
    if (!document || !document->xml.document_element()) {
      Error(where, "there is no template " + name);
      return {};
    }
    return Element({document->xml.document_element(), NewEnvironment(document)}, {}, attributes,
                   nullptr, depth + 1);
  }

  std::pair<std::shared_ptr<Document>, xml_node> FindPart(const std::string& tag) {
    auto theme = Load("theme", recipe_.errors);
    if (!theme) return {};
    return {theme,
            theme->xml.document_element().find_child_by_attribute("Part", "name", tag.c_str())};
  }

  Recipe::Node Part(std::shared_ptr<Document> document, xml_node part, Source source,
                    const std::vector<Source>& extra, std::vector<Attribute> attributes,
                    const Scope* scope, int depth) {
    auto* environment = NewEnvironment(document);
    environment->isPart = true;
    for (auto parameter : part.attributes())
      if (std::string_view(parameter.name()) != "name")
        environment->parameters[parameter.name()] = parameter.value();
    std::erase_if(attributes, [&](auto& attribute) {
      auto parameter = environment->parameters.find(attribute.name);
      if (parameter == environment->parameters.end()) return false;
      parameter->second = attribute.value;
      if (!attribute.fromPart) environment->told.insert(attribute.name);
      return true;
    });
    std::erase_if(attributes, [](auto& a) { return a.name == "count" || a.name == "if"; });
    std::vector<Source> content;
    for (auto child : source.node.children())
      if (child.type() == pugi::node_element) content.push_back({child, source.environment});
    content.insert(content.end(), extra.begin(), extra.end());
    xml_node root = part.first_child();
    while (root && root.type() != pugi::node_element) root = root.next_sibling();
    if (HasSlot(part)) {
      environment->slot = std::move(content);
      content.clear();
    }
    return Element({root, environment}, content, attributes, scope, depth + 1);
  }

  void AddComponent(Recipe::Node& node, const std::string& name, const std::string& where) {
    if (name == "RectTransform") return;
    if (auto* type = UiClass::Find(name)) {
      node.components.push_back(type);
      return;
    }
    auto names = UiClass::Names();
    if (auto theme = Load("theme", recipe_.errors))
      for (auto part : theme->xml.document_element().children("Part"))
        names.push_back(part.attribute("name").value());
    Error(where, "there is no element or class <" + name + ">" + Nearest(name, names));
  }

  const Scope* OpenClass(Recipe::Node& node, const Scope* scope) {
    // The toolkit's own classes are outside: the game's class is asked first.
    for (bool widgets : {true, false})
      for (size_t i = 0; i < node.components.size(); ++i) {
        auto* type = node.components[i];
        if (type->isWidget != widgets) continue;
        opened_.push_back({scope, recipe_.scopes++, type, widgets});
        scope = &opened_.back();
        node.scopes.emplace_back(scope->id, int(i));
      }
    return scope;
  }

  bool Numbers(const Attribute& attribute, float* numbers, int count) {
    if (NumbersFromText(attribute.value, numbers, count)) return true;
    Error(attribute.where, attribute.name + "=\"" + attribute.value + "\" wants " +
                               std::to_string(count) + (count == 1 ? " number" : " numbers"));
    return false;
  }

  void Place(Recipe::Node& node, const std::vector<Attribute>& attributes) {
    bool placed = false, filled = false, sides[2] = {false, false};
    glm::vec2 part(0.5f), anchors[2], pivot(-1);
    glm::vec4 margin(0);
    bool ownAnchors[2] = {false, false};
    for (auto& a : attributes) {
      if (a.name == "pos") {
        placed = Numbers(a, &node.position.x, 2);
      } else if (a.name == "size") {
        placed = Numbers(a, &node.size.x, 2);
      } else if (a.name == "pivot") {
        Numbers(a, &pivot.x, 2);
      } else if (a.name == "anchorMin") {
        ownAnchors[0] = Numbers(a, &anchors[0].x, 2);
      } else if (a.name == "anchorMax") {
        ownAnchors[1] = Numbers(a, &anchors[1].x, 2);
      } else if (a.name == "margin") {
        Numbers(a, &margin.x, 4);
      } else if (a.name == "scale") {
        Numbers(a, &node.scale.x, a.value.find(' ') == a.value.npos ? 3 : 2);
      } else if (a.name == "rotation") {
        Numbers(a, &node.rotation.z, 1);
      } else if (a.name == "flex") {
        Numbers(a, &node.flex, 1);
      } else if (a.name == "alpha") {
        float alpha = 1;
        if (Numbers(a, &alpha, 1)) node.alpha = alpha;
      } else if (a.name == "layer") {
        node.layer = std::atoi(a.value.c_str());
      } else if (a.name == "active") {
        node.active = a.value != "false" && a.value != "0";
      } else if (a.name == "id") {
        node.name = a.value;
      }
    }
    for (auto& a : attributes)  // they go before size
      if (a.name == "width" || a.name == "height")
        placed = Numbers(a, a.name == "width" ? &node.size.x : &node.size.y, 1);
    const Attribute* at = nullptr;
    for (auto& a : attributes)
      if (a.name == "at") at = &a;
    for (size_t start = 0; at && start < at->value.size();) {
      size_t end = std::min(at->value.find(' ', start), at->value.size());
      auto word = at->value.substr(start, end - start);
      start = end + 1;
      if (word == "fill")
        filled = true;
      else if (word == "left" || word == "right")
        part.x = word == "right", sides[0] = true;
      else if (word == "top" || word == "bottom")
        part.y = word == "top", sides[1] = true;
      else if (word != "center" && !word.empty())
        Error(at->where, "at=\"" + at->value + "\": " + word +
                             " is none of center, top, bottom, left, right, fill");
    }
    if (!at && !placed) filled = true;
    bool stretched[2] = {filled && !sides[0], filled && !sides[1]};
    node.anchorMin = node.anchorMax = node.pivot = part;
    for (int axis = 0; axis < 2; ++axis) {
      if (!stretched[axis]) {  // along a side the margin keeps it away from there
        float near = axis ? margin.w : margin.x, far = axis ? margin.y : margin.z;
        if (sides[axis]) node.position[axis] += part[axis] == 0 ? near : -far;
        continue;
      }
      node.anchorMin[axis] = 0, node.anchorMax[axis] = 1, node.pivot[axis] = 0.5f;
      float before = axis ? margin.w : margin.x, after = axis ? margin.y : margin.z;
      node.size[axis] = -before - after;
      node.position[axis] += (before - after) / 2;
    }
    if (ownAnchors[0]) node.anchorMin = anchors[0];
    if (ownAnchors[1]) node.anchorMax = anchors[1];
    if (pivot != glm::vec2(-1)) {
      // The place stays as it was told for `at` where the object fills.
      for (int axis = 0; axis < 2; ++axis)
        if (stretched[axis]) node.position[axis] += (pivot[axis] - 0.5f) * node.size[axis];
      node.pivot = pivot;
    }
  }

  // Whether a field takes this node; the reason when it doesn't.
  std::string Misfit(const Recipe::Node& node, const TypeInfo& type) {
    auto* ui = UiTypeOf(type);
    if (!ui) return "";
    if (ui->kind == UiFieldType::Prefab) return node.prefab ? "" : "is a Prefab, this is an object";
    if (node.prefab) return "is an object, this is a <Prefab>";
    if (ui->key == &typeKey<GameObject> || ui->key == &typeKey<RectTransform> ||
        ui->key == &typeKey<Component>)
      return "";
    auto* wanted = UiClass::Find(ui->key);
    if (!wanted) return "refers to a class that has no UI_CLASS";
    if ((wanted->name == "CanvasGroup" && node.alpha) ||
        (wanted->name == "LayoutElement" && node.flex > 0))
      return "";
    for (auto* component : node.components)
      if (component->IsA(ui->key)) return "";
    return "wants a " + std::string(wanted->name);
  }

  const Scope* BindName(Recipe::Node& node, const Attribute& attribute, const Scope* inner) {
    std::string name = attribute.value;
    if (name.empty()) return inner;
    node.name = name;
    int index = -1;
    if (size_t bracket = name.find('['); bracket != name.npos) {
      if (name.compare(bracket, 2, "[]") != 0) index = std::atoi(name.c_str() + bracket + 1);
      name.resize(bracket);
    }
    bool bound = false, hasClass = false;
    std::vector<std::string_view> names;
    for (auto* scope = attribute.scope; scope; scope = scope->outer) {
      if (scope->isOwner) continue;
      const UiClass* where = scope->where;
      auto* field =
          scope->record ? scope->record->Find(name) : scope->type->FindField(name, &where);
      if (!scope->isWidget) {
        hasClass = true;
        if (scope->record)
          for (auto& other : scope->record->fields) names.push_back(other.name);
        else
          for (auto other : scope->type->FieldNames()) names.push_back(other);
      }
      if (!field || !TakesObject(*field->type)) continue;
      if (auto why = Misfit(node, *field->type); !why.empty()) {
        if (scope->isWidget) continue;
        Error(attribute.where, "the field " + name + " " + why);
        return inner;
      }
      Recipe::Bind bind{scope->id, where, scope->steps};
      std::string key = std::to_string(scope->id);
      for (auto& step : bind.steps)
        key += "/" + std::string(step.field->name) + std::to_string(step.index);
      int& used = used_[key + "/" + name];
      bool isList = field->type->kind == Kind::List;
      if (scope->isWidget && used++) continue;  // the first of that name is meant
      int place = !isList ? -1 : index >= 0 ? index : used++;
      bind.steps.push_back({field, place});
      if (isList) node.name = name + "[" + std::to_string(place) + "]";
      auto* item = isList ? field->type->item : field->type;
      if (item->kind == Kind::Record) {
        opened_.push_back(
            {inner, scope->id, scope->type, false, false, &item->fields(), where, bind.steps});
        inner = &opened_.back();
      }
      node.binds.push_back(std::move(bind));
      bound = true;
      if (!scope->isWidget) break;
    }
    if (!bound && hasClass && !attribute.fromPart)
      Error(attribute.where, "no field is called " + name + Nearest(name, names));
    return inner;
  }

  void SetField(Recipe::Node& node, const Attribute& attribute, const Scope* inner) {
    std::string name = attribute.name, of;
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

  void SetFound(Recipe::Node& node, const Attribute& attribute, Recipe::Place place,
                const Scope* inner) {
    auto& type = *place.field->type;
    auto* ui = UiTypeOf(type);
    if (ui && ui->kind == UiFieldType::Event) {
      if (!attribute.value.empty()) Listen(node, attribute, place, *ui, inner);
    } else if (ui && ui->kind == UiFieldType::Ref) {
      Recipe::Refer refer{place, {}};
      for (size_t at = 0; at < attribute.value.size();) {
        size_t end = std::min(attribute.value.find(' ', at), attribute.value.size());
        if (end > at) refer.names.push_back(attribute.value.substr(at, end - at));
        at = end + 1;
      }
      for (auto& name : refer.names) referred_.push_back({attribute.where, name});
      node.refers.push_back(std::move(refer));
    } else if (!Readable(type, attribute.value)) {
      Error(attribute.where, attribute.name + "=\"" + attribute.value + "\" can't be read" +
                                 Choices(type, attribute.value));
    } else {
      if (ui && !attribute.value.empty() && !Template::Exists(attribute.value))
        return Error(attribute.where, "there is no template " + attribute.value);
      node.sets.push_back({place, attribute.value});
    }
  }

  static std::string Choices(const TypeInfo& type, std::string_view wrong) {
    if (type.kind != Kind::Enum || !type.members) return "";
    std::vector<std::string_view> names;
    for (auto& member : type.members().members) names.push_back(member.name);
    return Nearest(wrong, names);
  }

  void Listen(Recipe::Node& node, const Attribute& attribute, Recipe::Place place,
              const UiFieldType& event, const Scope* inner) {
    std::string name = attribute.value, inside;
    if (size_t open = name.find('('); open != name.npos) {
      inside = name.substr(open + 1, name.rfind(')') - open - 1);
      name.resize(open);
    }
    std::vector<std::string_view> names;
    // What stands around comes first: a cell's own class is the last to be asked.
    for (const Scope* start : {attribute.scope, inner})
      for (auto* scope = start; scope; scope = scope->outer) {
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
          if (number < handler->parameters.size() && !Readable(*handler->parameters[number], text))
            return Error(attribute.where, name + " can't take " + text +
                                              Choices(*handler->parameters[number], text));
          listen.constants.push_back({text});
          at = end + 1;
        }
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

  static void CollectNames(const Recipe::Node& node, std::set<std::string>& names) {
    names.insert(node.name);
    for (auto& child : node.children) CollectNames(child, names);
  }

  void CheckRefers(const Recipe::Node& root) {
    if (referred_.empty()) return;
    std::set<std::string> names;
    CollectNames(root, names);
    for (auto& [where, name] : referred_)
      if (!names.contains(name))
        Error(where, "no object is called " + name + Nearest(name, {names.begin(), names.end()}));
  }

  Recipe& recipe_;
  std::deque<Environment> environments_;
  std::deque<Scope> opened_;
  std::map<std::string, int> used_;  // names bound so far, for lists and widgets
  std::vector<std::pair<std::string, std::string>> referred_;  // place and name
};

std::shared_ptr<const Recipe> Compile(std::shared_ptr<Document> document, std::string name,
                                      std::vector<std::string> errors) {
  auto recipe = std::make_shared<Recipe>();
  recipe->name = std::move(name);
  recipe->errors = std::move(errors);
  if (auto root = document->xml.document_element()) Compiler(*recipe).Run(document, root);
  if (recipe->root.name.empty()) recipe->root.name = recipe->name;
  return recipe;
}

}  // namespace

std::shared_ptr<const Recipe> Recipe::Find(const std::string& name) {
  if (auto known = recipes.find(name); known != recipes.end()) return known->second;
  std::vector<std::string> errors;
  auto document = Load(name, errors);
  if (!document) {
    LogError("there is no template ui/" + name + ".xml");
    return recipes[name] = nullptr;
  }
  auto recipe = Compile(document, name, std::move(errors));
  for (auto& error : recipe->errors) LogError(error);
  return recipes[name] = recipe;
}

std::shared_ptr<const Recipe> Recipe::FromText(const std::string& xml) {
  std::vector<std::string> errors;
  auto document = Parse("text", xml, errors);
  return Compile(document, "text", std::move(errors));
}

void Recipe::ForgetAll() {
  recipes.clear();
  documents.clear();
}

bool Template::Exists(const std::string& name) {
  std::vector<std::string> errors;
  return Load(name, errors) != nullptr;
}

}  // namespace engine
