#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/template/UiClass.h"

namespace engine {

// A template worked out once: every name looked up, so that making copies is quick and mistakes
// are told one time.
struct Recipe {
  // A field of a component of the same node.
  struct Place {
    int component;
    const UiClass* where;
    const Field* field;
  };
  struct Set : Place {
    std::string text;
  };
  struct Refer : Place {
    std::vector<std::string> names;
  };
  struct Listen : Place {
    int scope;  // below 0: an owner of the prefab, -1 the innermost
    const UiHandler* handler;
    std::vector<UiValue> constants;
  };
  // From the component of a scope through records and lists to the field for this object.
  struct Step {
    const Field* field;
    int index;  // in a list; below 0: it is none
  };
  struct Bind {
    int scope;
    const UiClass* where;
    std::vector<Step> steps;
  };
  struct Node {
    std::string name, where;
    bool active = true;
    int layer = -1;
    std::optional<float> alpha;
    float flex = 0;
    glm::vec2 anchorMin{0}, anchorMax{1}, pivot{0.5f}, position{0}, size{0};
    glm::vec3 scale{1}, rotation{0};
    std::vector<const UiClass*> components;
    std::vector<Set> sets;
    std::vector<Refer> refers;
    std::vector<Listen> listens;
    std::vector<Bind> binds;
    std::vector<std::pair<int, int>> scopes;  // number of a scope, and the component that it is
    std::shared_ptr<const Recipe> prefab;     // kept back: no object is made
    std::vector<int> owners;                  // the scopes that own it, innermost first
    std::vector<Node> children;
  };

  std::string name;
  Node root;
  int scopes = 0;
  std::vector<std::string> errors;

  static std::shared_ptr<const Recipe> Find(const std::string& templateName);
  static std::shared_ptr<const Recipe> FromText(const std::string& xml);
  static void ForgetAll();
};

// Makes the objects of one recipe.
class RecipeRun {
 public:
  RecipeRun(const Recipe& recipe, std::vector<Ref<Component>> owners)
      : recipe_(recipe), owners_(std::move(owners)), scopes_(size_t(recipe.scopes)) {}
  GameObject* Make(GameObject* parent);
  // For looking at a template without running the game's classes.
  static inline bool onlyWidgets = false;

  static Prefab MakePrefab(std::shared_ptr<const Recipe> recipe) {
    Prefab made;
    made.recipe_ = std::move(recipe);
    return made;
  }

 private:
  struct Later {
    GameObject* object;
    Component* component;
    const Recipe::Refer* refer;
  };
  GameObject* Build(const Recipe::Node& node, GameObject* parent, bool asRoot);
  Component* Owner(int scope) const;
  // The field that a name is bound to, and its type.
  std::pair<void*, const TypeInfo*> FieldOf(const Recipe::Bind& bind) const;

  const Recipe& recipe_;
  std::vector<Ref<Component>> owners_;
  std::vector<Component*> scopes_;
  std::vector<Later> later_;
};

}  // namespace engine
