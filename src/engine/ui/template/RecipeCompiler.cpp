/*
 * Turns the XML of a template into a tree of Recipe::Node. Element is the centre: it sends <use>
 * to Use and a theme's part to Part, which both come back to it with another Environment, and
 * otherwise builds the node and goes down through Children and Child. Scopes and environments are
 * handed along as plain pointers into two deques of the compiler, so they hold only while it
 * lives; the recipe itself stores scope numbers. Mistakes are gathered in the recipe and the work
 * goes on.
 */
#include "engine/ui/template/RecipeCompiler.h"

#include <algorithm>

namespace engine::recipe {

void Compiler::Run(std::shared_ptr<Document> document, xml_node root, const Scope* owners) {
  Run({root, NewEnvironment(document)}, owners);
}

void Compiler::Run(Source source, const Scope* owners) {
  recipe_.root = Element(source, {}, {}, owners, 0);
  CheckRefers(recipe_.root);
}

Environment* Compiler::NewEnvironment(std::shared_ptr<Document> document) {
  // A deque, because each Source points to its Environment and must stay valid while more are
  // added.
  environments_.push_back({std::move(document), {}, {}, false, {}});
  return &environments_.back();
}

void Compiler::Error(const std::string& where, const std::string& what) {
  std::string line = where + ": " + what;
  // An element with a count is compiled once per copy, so the same mistake would be told again for
  // each.
  if (std::find(recipe_.errors.begin(), recipe_.errors.end(), line) == recipe_.errors.end())
    recipe_.errors.push_back(line);
}

bool Compiler::HasSlot(xml_node node) {
  for (auto child : node.children())
    if (std::string_view(child.name()) == "Slot" || HasSlot(child)) return true;
  return false;
}

Recipe::Node Compiler::Element(Source source, const std::vector<Source>& extra,
                               const std::vector<Attribute>& overrides, const Scope* scope,
                               int depth) {
  std::string tag = source.node.name();
  std::string where = source.environment->document->Where(source.node);
  auto attributes = AttributesOf(source, scope, overrides);
  // Child, Use and Part each hand down depth + 1, so nesting through them that has no end is cut
  // off at 61.
  if (depth > 60) {
    Error(where, "<" + tag + "> contains itself");
    return {};
  }
  if (tag == "use") return Use(attributes, where, depth);
  // A class goes before a part of the same name. A tag that is neither falls through to
  // AddComponent, which tells the error.
  if (!UiClass::Find(tag) && tag != "Node")
    if (auto [document, part] = FindPart(tag); part)
      return Part(document, part, source, extra, attributes, scope, depth);

  Recipe::Node node;
  node.where = where;
  node.name = tag;
  // The tag's component comes first, then those of class and with. SetField searches in this order
  // and scopes refer to components by index, so it must not change afterwards.
  if (tag != "Node") AddComponent(node, tag, where);
  for (auto& attribute : attributes)
    if (attribute.name == "class" || attribute.name == "with")
      for (size_t at = 0; at < attribute.value.size();) {
        size_t end = std::min(attribute.value.find(' ', at), attribute.value.size());
        if (end > at) AddComponent(node, attribute.value.substr(at, end - at), attribute.where);
        at = end + 1;
      }
  const Scope* inner = OpenClass(node, scope);
  // Has to come before the names are bound, because Misfit looks at alpha and flex.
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

// A common name never reaches SetField. A component's field that shares one can still be set as
// "Class.size", which isn't in the list.
bool Compiler::IsCommon(std::string_view name) {
  return std::find(std::begin(kCommon), std::end(kCommon), name) != std::end(kCommon);
}

void Compiler::Children(Recipe::Node& node, Source source, const Scope* scope, int depth) {
  for (auto child : source.node.children())
    if (child.type() == pugi::node_element) Child(node, {child, source.environment}, scope, depth);
}

void Compiler::Child(Recipe::Node& node, Source child, const Scope* scope, int depth) {
  std::string tag = child.node.name();
  if (tag == "Slot") {
    // What fills the slot carries the environment it was written in, so its parameters are those
    // of the place that uses the part.
    for (auto& filled : child.environment->slot) Child(node, filled, scope, depth + 1);
    return;
  }
  if (auto condition = child.node.attribute("if")) {
    auto value = Substitute(condition.value(), *child.environment);
    // With if="$icon" the element is left out when the parameter is empty, "false" or "0".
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
  // Each copy is compiled anew and gets scopes of its own. That is also how copies with one name
  // take successive places of a list.
  for (int i = 0; i < count; ++i) node.children.push_back(Element(child, {}, {}, scope, depth + 1));
}

// Compiles the content of a <Prefab> into a recipe of its own and leaves a node that only holds
// it. The node is bound by name to a field around it, like an object.
void Compiler::Keep(Recipe::Node& node, Source source, const Scope* scope) {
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
  // Built from the outermost inward so that each can point to its outer one. With two classes
  // around, the outer gets -2 and the inner -1, matching their places in child.owners.
  for (size_t i = around.size(); i-- > 0;) {
    owners.push_back({chain, -1 - int(i), around[i]->type, false, true});
    chain = &owners.back();
  }
  // A compiler of its own lets scope numbers start at 0 for the kept recipe. The owners are needed
  // only during this run, as the recipe keeps their numbers.
  Compiler compiler(*kept);
  compiler.Run({content, source.environment}, chain);
  for (auto& error : kept->errors) recipe_.errors.push_back(error);

  child.where = where;
  // Must be set before BindName, since Misfit lets a Prefab field take only a node that has one.
  child.prefab = kept;
  Attribute name{"name", Substitute(source.node.attribute("name").value(), *source.environment),
                 scope, where, source.environment->isPart};
  if (name.value.empty()) return Error(where, "<Prefab> needs a name");
  BindName(child, name, scope);
  node.children.push_back(std::move(child));
}

Recipe::Node Compiler::Use(std::vector<Attribute> attributes, const std::string& where, int depth) {
  std::string name;
  for (auto& attribute : attributes)
    if (attribute.name == "template") name = attribute.value;
  // These have done their work here or in Child; what is left goes to the root of the used
  // template.
  std::erase_if(attributes, [](auto& a) {
    return a.name == "template" || a.name == "count" || a.name == "if";
  });
  auto document = Load(name, recipe_.errors);
  if (!document || !document->xml.document_element()) {
    Error(where, "there is no template " + name);
    return {};
  }
  // No scope is handed in, so names inside the used template can't bind to classes around the
  // <use>. The attributes handed over keep the scope they came with.
  return Element({document->xml.document_element(), NewEnvironment(document)}, {}, attributes,
                 nullptr, depth + 1);
}

std::pair<std::shared_ptr<Document>, xml_node> Compiler::FindPart(const std::string& tag) {
  auto theme = Load("theme", recipe_.errors);
  if (!theme) return {};
  // Without a part of that name the node is empty, which Element reads as not found.
  return {theme,
          theme->xml.document_element().find_child_by_attribute("Part", "name", tag.c_str())};
}

Recipe::Node Compiler::Part(std::shared_ptr<Document> document, xml_node part, Source source,
                            const std::vector<Source>& extra, std::vector<Attribute> attributes,
                            const Scope* scope, int depth) {
  auto* environment = NewEnvironment(document);
  environment->isPart = true;
  // The part's own attributes, apart from its name, are its parameters with their defaults.
  for (auto parameter : part.attributes())
    if (std::string_view(parameter.name()) != "name")
      environment->parameters[parameter.name()] = parameter.value();
  // An attribute named like a parameter fills it, and the others go on to the part's root. With
  // <Part name="Cell" title="?">, <Cell title="A" width="80"/> sets title to A and gives the root
  // the width.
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
  // With a <Slot> anywhere inside, the content goes there; otherwise it follows the root's own
  // children.
  if (HasSlot(part)) {
    environment->slot = std::move(content);
    content.clear();
  }
  return Element({root, environment}, content, attributes, scope, depth + 1);
}

void Compiler::AddComponent(Recipe::Node& node, const std::string& name, const std::string& where) {
  // Accepted as a name but adds no component, which is why Element lists it among the known tags.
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

const Scope* Compiler::OpenClass(Recipe::Node& node, const Scope* scope) {
  // The toolkit's own classes are outside: the game's class is asked first.
  for (bool widgets : {true, false})
    for (size_t i = 0; i < node.components.size(); ++i) {
      auto* type = node.components[i];
      if (type->isWidget != widgets) continue;
      // The scope opened last is the innermost. A widget with class="Shop" opens the widget first
      // and Shop inside it, and of several game classes the last one listed is asked first.
      opened_.push_back({scope, recipe_.scopes++, type, widgets});
      scope = &opened_.back();
      node.scopes.emplace_back(scope->id, int(i));
    }
  return scope;
}

}  // namespace engine::recipe
