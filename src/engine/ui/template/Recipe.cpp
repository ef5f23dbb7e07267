/*
 * Keeps one compiled recipe per template name and hands out shared pointers to it. Find looks in
 * the map first, then loads the document, compiles it and logs the errors. FromText compiles its
 * text on each call and leaves the errors in the recipe for the caller. ForgetAll drops recipes
 * and documents together, as a recipe compiled again from a kept document would show the old text.
 */
#include "engine/ui/template/Recipe.h"

#include "engine/app/Log.h"
#include "engine/ui/template/RecipeCompiler.h"
#include "engine/ui/template/Template.h"

namespace engine {

namespace {

using namespace recipe;

std::map<std::string, std::shared_ptr<const Recipe>> recipes;

std::shared_ptr<const Recipe> Compile(std::shared_ptr<Document> document, std::string name,
                                      std::vector<std::string> errors) {
  auto recipe = std::make_shared<Recipe>();
  recipe->name = std::move(name);
  recipe->errors = std::move(errors);
  if (auto root = document->xml.document_element()) Compiler(*recipe).Run(document, root);
  // Without a root element the node's name is still empty here.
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
    // The null is kept too, so a missing template is logged once until ForgetAll.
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
  ForgetDocuments();
}

bool Template::Exists(const std::string& name) {
  std::vector<std::string> errors;
  return Load(name, errors) != nullptr;
}

}  // namespace engine
