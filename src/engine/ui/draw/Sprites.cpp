#include "engine/ui/draw/Sprites.h"

#include <map>
#include <vector>

#include "engine/app/Log.h"
#include "engine/json/JsonValue.h"
#include "engine/storage/Files.h"

namespace engine {

namespace {

struct Atlas {
  bool loaded = false;
  std::vector<std::string> sheets;
  std::map<std::string, Sprite, std::less<>> sprites;
};
Atlas atlas;

void Load() {
  atlas.loaded = true;
  constexpr const char* kIndex = "icons/atlas.json";
  if (!Files::HasResource(kIndex))
    if (auto folder = Files::FindAboveProgram("build/baked/resources"); !folder.empty())
      Files::Mount(folder);
  auto text = Files::ReadResource(kIndex);
  if (!text) return LogWarning("there are no icons: %s is missing", kIndex);
  auto index = JsonValue::Parse(*text);
  float scale = float(index["scale"].Double(1));
  atlas.sheets.clear();
  for (auto& name : index["pages"].Items()) atlas.sheets.push_back("icons/" + name.Text());
  for (auto& [name, told] : index["sprites"].Members()) {
    auto numbers = [&](const char* key) {
      auto& list = told[key];
      return glm::vec4(list[0].Double(), list[1].Double(), list[2].Double(), list[3].Double());
    };
    Sprite& sprite = atlas.sprites[name];  // stays where it is: others hold its address
    sprite.sheet = told["page"].Int();
    sprite.place = numbers("rect");
    sprite.size = glm::vec2(sprite.place.z, sprite.place.w) / scale;
    sprite.border = numbers("border") / scale;
  }
}

}  // namespace

const Sprite* Sprites::Find(std::string_view name) {
  if (!atlas.loaded) Load();
  auto found = atlas.sprites.find(name);
  return found == atlas.sprites.end() ? nullptr : &found->second;
}

const std::string& Sprites::SheetFile(int sheet) { return atlas.sheets.at(size_t(sheet)); }

void Sprites::Reload() { atlas.loaded = false; }

}  // namespace engine
