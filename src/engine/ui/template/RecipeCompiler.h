#pragma once

#include <deque>
#include <map>
#include <pugixml.hpp>
#include <set>

#include "engine/ui/template/Recipe.h"

// How a template's text becomes a Recipe; only Recipe.cpp asks for it.
namespace engine::recipe {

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
                                std::vector<std::string>& errors);
std::shared_ptr<Document> Load(const std::string& name, std::vector<std::string>& errors);
void ForgetDocuments();
std::string Nearest(std::string_view wrong, std::vector<std::string_view> names);  // "; nearest: …"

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
  void Run(std::shared_ptr<Document> document, xml_node root, const Scope* owners = nullptr);
  void Run(Source source, const Scope* owners);

 private:
  static constexpr std::string_view kCommon[] = {
      "name",   "id",     "class", "with",     "at",        "pos",      "size",  "width",
      "height", "margin", "pivot", "scale",    "rotation",  "active",   "alpha", "flex",
      "layer",  "if",     "count", "template", "anchorMin", "anchorMax"};
  Environment* NewEnvironment(std::shared_ptr<Document> document);
  void Error(const std::string& where, const std::string& what);
  // "$name" stands for a parameter of the part.
  static std::string Substitute(std::string text, const Environment& environment);
  static bool Told(std::string_view text, const Environment& environment);
  std::vector<Attribute> AttributesOf(Source source, const Scope* scope,
                                      const std::vector<Attribute>& overrides);
  static bool HasSlot(xml_node node);
  // `extra`: children from outside, put after its own.
  Recipe::Node Element(Source source, const std::vector<Source>& extra,
                       const std::vector<Attribute>& overrides, const Scope* scope, int depth);
  static bool IsCommon(std::string_view name);
  void Children(Recipe::Node& node, Source source, const Scope* scope, int depth);
  void Child(Recipe::Node& node, Source child, const Scope* scope, int depth);
  void Keep(Recipe::Node& node, Source source, const Scope* scope);
  Recipe::Node Use(std::vector<Attribute> attributes, const std::string& where, int depth);
  std::pair<std::shared_ptr<Document>, xml_node> FindPart(const std::string& tag);
  Recipe::Node Part(std::shared_ptr<Document> document, xml_node part, Source source,
                    const std::vector<Source>& extra, std::vector<Attribute> attributes,
                    const Scope* scope, int depth);
  void AddComponent(Recipe::Node& node, const std::string& name, const std::string& where);
  const Scope* OpenClass(Recipe::Node& node, const Scope* scope);
  bool Numbers(const Attribute& attribute, float* numbers, int count);
  void Place(Recipe::Node& node, const std::vector<Attribute>& attributes);
  // Whether a field takes this node; the reason when it doesn't.
  std::string Misfit(const Recipe::Node& node, const TypeInfo& type);
  const Scope* BindName(Recipe::Node& node, const Attribute& attribute, const Scope* inner);
  void SetField(Recipe::Node& node, const Attribute& attribute, const Scope* inner);
  void SetFound(Recipe::Node& node, const Attribute& attribute, Recipe::Place place,
                const Scope* inner);
  static std::string Choices(const TypeInfo& type, std::string_view wrong);
  void Listen(Recipe::Node& node, const Attribute& attribute, Recipe::Place place,
              const UiFieldType& event, const Scope* inner);
  static void CollectNames(const Recipe::Node& node, std::set<std::string>& names);
  void CheckRefers(const Recipe::Node& root);
  Recipe& recipe_;
  std::deque<Environment> environments_;
  std::deque<Scope> opened_;
  std::map<std::string, int> used_;  // names bound so far, for lists and widgets
  std::vector<std::pair<std::string, std::string>> referred_;  // place and name
};

}  // namespace engine::recipe
