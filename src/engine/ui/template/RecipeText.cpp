/*
 * Reads XML recipe documents from the resources, keeps them by name, and supplies the text helpers
 * that the compiler uses on them. A document goes from Load through Parse into a shared map, where
 * it stays until ForgetDocuments empties it. AttributesOf then turns a node of such a document
 * into a list of attributes, with parameters filled in by Substitute and the caller's overrides
 * laid on top. Problems with the XML are added to the caller's error list and do not stop the
 * work.
 */
#include <algorithm>

#include "engine/math/EditDistance.h"
#include "engine/storage/Files.h"
#include "engine/ui/template/RecipeCompiler.h"

namespace engine::recipe {

namespace {

std::map<std::string, std::shared_ptr<Document>> documents;

}  // namespace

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

std::shared_ptr<Document> Load(const std::string& name, std::vector<std::string>& errors) {
  auto [known, isNew] = documents.try_emplace(name);
  // A name that could not be read stays in the map as null, so it is not looked for again before
  // ForgetDocuments. Parse errors likewise reach just the first caller.
  if (!isNew) return known->second;
  std::string path = "ui/" + name + ".xml";
  if (!Files::HasResource("ui/theme.xml"))
    if (auto folder = Files::FindAboveProgram("content/ui"); !folder.empty())
      Files::Mount(folder, "/ui");
  if (auto text = Files::ReadResource(path)) known->second = Parse(path, *text, errors);
  return known->second;
}

void ForgetDocuments() { documents.clear(); }

std::string Nearest(std::string_view wrong, std::vector<std::string_view> names) {
  std::sort(names.begin(), names.end());
  // Unique drops neighbours that are equal, hence the sort before it. The stable sort after it
  // leaves names of equal distance in alphabetical order.
  names.erase(std::unique(names.begin(), names.end()), names.end());
  std::stable_sort(names.begin(), names.end(),
                   [&](auto a, auto b) { return EditDistance(wrong, a) < EditDistance(wrong, b); });
  std::string text;
  for (size_t i = 0; i < std::min<size_t>(names.size(), 3); ++i)
    text += (i ? ", " : "; nearest: ") + std::string(names[i]);
  return text;
}

std::string Compiler::Substitute(std::string text, const Environment& environment) {
  // Outside a part a dollar sign is plain text.
  if (!environment.isPart) return text;
  for (size_t at = 0; (at = text.find('$', at)) != text.npos;) {
    size_t end = at + 1;
    while (end < text.size() && (std::isalnum(text[end]) || text[end] == '_')) ++end;
    auto found = environment.parameters.find(text.substr(at + 1, end - at - 1));
    if (found == environment.parameters.end()) {
      // An unknown name stays in the text with its dollar sign.
      at = end;
      continue;
    }
    text.replace(at, end - at, found->second);
    // Steps over the inserted value, so a dollar sign inside it is not replaced in turn.
    at += found->second.size();
  }
  return text;
}

bool Compiler::Told(std::string_view text, const Environment& environment) {
  return std::any_of(environment.told.begin(), environment.told.end(),
                     [&](auto& name) { return text.find("$" + name) != text.npos; });
}

std::vector<Attribute> Compiler::AttributesOf(Source source, const Scope* scope,
                                              const std::vector<Attribute>& overrides) {
  std::vector<Attribute> attributes;
  auto& environment = *source.environment;
  // Told gets the raw value, because after Substitute the $name it searches for is gone.
  for (auto attribute : source.node.attributes())
    attributes.push_back({attribute.name(), Substitute(attribute.value(), environment), scope,
                          environment.document->Where(source.node),
                          environment.isPart && !Told(attribute.value(), environment)});
  // An override takes the whole place of the attribute with its name, scope included, but keeps
  // its position; new names go to the end.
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

}  // namespace engine::recipe
