/*
 * Builds trees of game objects from compiled recipes. Template and Prefab find a recipe and hand
 * it to a RecipeRun, whose Make calls Build for the root, and Build calls itself for the children.
 * On the way down Build adds components, sets fields from text, connects events and fills the
 * fields of enclosing components through the shared scopes_ table. References by name wait in
 * later_ until the whole tree stands, since they may point to objects built afterwards. The root
 * is switched on as the very last step.
 */
#include "engine/ui/template/Template.h"

#include "engine/app/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Files.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/template/Recipe.h"
#include "engine/ui/text/Text.h"

namespace engine {

namespace {

// Ref<anything> holds the same as Ref<Object>.
void SetRef(void* field, Object* object) {
  *static_cast<Ref<Object>*>(field) = Ref<Object>(object);
}

// Picks what a reference of the given class should hold: the object itself, its RectTransform, or
// its first component of that class. A key that no UiClass has registered matches nothing, except
// the key of Component, which takes the first component there is. The result is null when nothing
// fits.
Object* Referred(GameObject* object, const char* key) {
  if (key == &typeKey<GameObject>) return object;
  if (key == &typeKey<RectTransform>) return RectTransform::Of(object);
  auto* wanted = UiClass::Find(key);
  for (auto* component : object->Components())
    if (wanted ? wanted->IsOf(component) : key == &typeKey<Component>) return component;
  return nullptr;
}

// Turns "id:NAME" into what Text::resolve gives for NAME. While no resolver is set, the text keeps
// its prefix.
std::string Resolved(const std::string& text) {
  if (!text.starts_with("id:")) return text;
  return Text::resolve ? Text::resolve(text.substr(3)) : text;
}

// Splits at bars if there is one, otherwise at spaces, so items with spaces need a bar: "a b|c"
// gives "a b" and "c". Empty parts are dropped.
std::vector<std::string> Parts(const std::string& text) {
  char separator = text.find('|') != text.npos ? '|' : ' ';
  std::vector<std::string> parts;
  for (size_t at = 0; at <= text.size();) {
    size_t end = std::min(text.find(separator, at), text.size());
    if (end > at) parts.push_back(text.substr(at, end - at));
    at = end + 1;
  }
  return parts;
}

// A list is cleared first, so the text replaces its defaults rather than adding to them. Its items
// go through here again, which means that an "id:" in a list of texts is resolved item by item.
void SetValue(void* value, const TypeInfo& type, const std::string& text) {
  if (type.kind == Kind::List) {
    type.clear(value);
    for (auto& part : Parts(text)) SetValue(type.add(value), *type.item, part);
  } else if (type.kind == Kind::String) {
    SetPlaceText({value, &type}, Resolved(text));
  } else {
    SetPlaceText({value, &type}, text);
  }
}

}  // namespace

// The references in later_ point into the recipe's own nodes, so the recipe has to stay unchanged
// until this returns.
GameObject* RecipeRun::Make(GameObject* parent) {
  GameObject* made = Build(recipe_.root, parent, true);
  for (auto& [object, component, refer] : later_) {
    auto* base = static_cast<char*>(refer->where->Self(component)) + refer->field->offset;
    const TypeInfo* type = refer->field->type;
    for (auto& name : refer->names) {
      // The object's own subtree comes first, then the whole tree. A name used several times
      // therefore means the nearest one inside the object that refers to it.
      GameObject* found = object->name == name ? object : object->Find(name);
      if (!found) found = made->name == name ? made : made->Find(name);
      // A list gets an item even for a name that is not found, which keeps the later items at the
      // index of their name.
      void* place = type->kind == Kind::List ? type->add(base) : base;
      auto* item = type->kind == Kind::List ? type->item : type;
      if (found) SetRef(place, Referred(found, static_cast<const UiFieldType*>(item->extra)->key));
    }
  }
  if (recipe_.root.active) made->SetActive(true);
  return made;
}

GameObject* RecipeRun::Build(const Recipe::Node& node, GameObject* parent, bool asRoot) {
  // A prefab node makes no object here. It puts a Prefab into the bound fields, along with the
  // components that are its owners in this run, so that its events can reach them when it is made
  // later.
  if (node.prefab) {
    Prefab prefab = MakePrefab(node.prefab);
    for (int owner : node.owners) prefab.owners_.emplace_back(Owner(owner));
    for (auto& bind : node.binds)
      if (scopes_[size_t(bind.scope)]) *static_cast<Prefab*>(FieldOf(bind).first) = prefab;
    return nullptr;
  }
  // The root starts inactive whatever the recipe says; Make applies its real state at the end.
  auto* object = GameObject::Create(node.name, parent, !asRoot && node.active);
  if (node.layer >= 0) object->layer = node.layer;
  auto* rect = object->Add<RectTransform>();
  rect->anchorMin = node.anchorMin;
  rect->anchorMax = node.anchorMax;
  rect->pivot = node.pivot;
  rect->anchoredPosition = node.position;
  rect->sizeDelta = node.size;
  object->SetLocalPlace({0, 0, 0}, glm::quat(glm::radians(node.rotation)), node.scale);

  std::vector<Component*> components;
  // A component that is left out keeps its place as null, because the sets, listens, refers and
  // scopes below count by position in this list.
  for (auto* type : node.components)
    components.push_back(onlyWidgets && !type->isWidget ? nullptr : type->Add(object));
  if (node.alpha) object->GetOrAdd<CanvasGroup>()->alpha = *node.alpha;
  if (node.flex > 0) object->GetOrAdd<LayoutElement>()->flex = node.flex;
  // Has to come before the binds of this node and before its children, as both look up their scope
  // here.
  for (auto [scope, component] : node.scopes)
    scopes_[size_t(scope)] = components[size_t(component)];

  for (auto& set : node.sets) {
    if (!components[size_t(set.component)]) continue;
    // The offset counts from the class that declares the field, which may be a base, so the
    // pointer comes from that class's Self.
    auto* base = static_cast<char*>(set.where->Self(components[size_t(set.component)]));
    SetValue(base + set.field->offset, *set.field->type, set.text);
  }
  for (auto& listen : node.listens) {
    Component* owner = Owner(listen.scope);
    if (!owner || !components[size_t(listen.component)]) continue;
    auto* type = static_cast<const UiFieldType*>(listen.field->type->extra);
    auto* base = static_cast<char*>(listen.where->Self(components[size_t(listen.component)]));
    auto* handler = listen.handler;
    // Constants from the recipe go before what the event brings: with the constant 2 and an event
    // that brings 0.5, the handler gets 2 and 0.5. They are copied for each call, so the values of
    // one call don't pile up for the next.
    type->add(base + listen.field->offset, owner,
              [owner, handler, constants = listen.constants](std::span<const UiValue> brought) {
                if (constants.empty()) return handler->call(owner, brought);
                auto values = constants;
                values.insert(values.end(), brought.begin(), brought.end());
                handler->call(owner, values);
              });
  }
  for (auto& refer : node.refers)
    if (components[size_t(refer.component)])
      later_.push_back({object, components[size_t(refer.component)], &refer});
  for (auto& bind : node.binds) {
    if (!scopes_[size_t(bind.scope)]) continue;
    auto [field, type] = FieldOf(bind);
    if (type->kind != Kind::Record)  // a record only opens its names
      SetRef(field, Referred(object, static_cast<const UiFieldType*>(type->extra)->key));
  }

  // An icon without a size is as large as it was drawn.
  if (node.size == glm::vec2(0) && node.anchorMin == node.anchorMax)
    if (auto* image = object->Get<Image>()) rect->sizeDelta = image->PreferredSize();
  for (auto& child : node.children) Build(child, object, false);
  return object;
}

// Numbers from 0 up are scopes of this run. Negative ones are owners handed in from outside: -1 is
// owners_[0], -2 is owners_[1]. A number beyond the owners gives null, and Build then connects no
// event.
Component* RecipeRun::Owner(int scope) const {
  if (scope >= 0) return scopes_[size_t(scope)];
  size_t owner = size_t(-1 - scope);
  return owner < owners_.size() ? owners_[owner].get() : nullptr;
}

// Walks from the scope's component through nested fields to the one that is bound, and returns its
// place and type. The scope must not be null here; the callers check that first.
std::pair<void*, const TypeInfo*> RecipeRun::FieldOf(const Recipe::Bind& bind) const {
  auto* place = static_cast<char*>(bind.where->Self(scopes_[size_t(bind.scope)]));
  const TypeInfo* type = nullptr;
  for (auto& step : bind.steps) {
    place += step.field->offset;
    type = step.field->type;
    // A negative index means a plain field. Otherwise the list grows until the index exists: index
    // 2 in an empty list adds three items, and the walk goes on inside the third.
    if (step.index < 0) continue;
    while (type->count(place) <= size_t(step.index)) type->add(place);
    place = static_cast<char*>(type->at(place, size_t(step.index)));
    type = type->item;
  }
  return {place, type};
}

// Returns null for an unknown name. Errors in a recipe that was found are not logged here; Check
// returns them.
GameObject* Template::Instantiate(const std::string& name, GameObject* parent) {
  auto recipe = Recipe::Find(name);
  return recipe ? RecipeRun(*recipe, {}).Make(parent) : nullptr;
}

// Errors are logged, but whatever could be compiled is still made.
GameObject* Template::FromText(const std::string& xml, GameObject* parent) {
  auto recipe = Recipe::FromText(xml);
  for (auto& error : recipe->errors) LogError(error);
  return RecipeRun(*recipe, {}).Make(parent);
}

std::vector<std::string> Template::Check(const std::string& name) {
  auto recipe = Recipe::Find(name);
  if (!recipe) return {"there is no template " + name};
  return recipe->errors;
}

void Template::Reload() { Recipe::ForgetAll(); }

Prefab::Prefab(const std::string& templateName) : recipe_(Recipe::Find(templateName)) {}

// Hands over the stored owners, which the negative scope numbers in the recipe refer to. A null
// parent is allowed and stands for the scene.
GameObject* Prefab::Instantiate(GameObject* parent) const {
  if (recipe_) return RecipeRun(*recipe_, owners_).Make(parent);
  LogError("an empty prefab was to be made under %s",
           parent ? parent->Path().c_str() : "the scene");
  return nullptr;
}

glm::vec2 Prefab::Size() const { return recipe_ ? recipe_->root.size : glm::vec2(0); }

}  // namespace engine
