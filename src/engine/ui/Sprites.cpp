/*
 * Turns the icon index into a table of sprites, read at the first use and kept for the run.
 * Looking up a name and walking over all sprites both check one shared flag and load first when it
 * is down; reloading merely lowers that flag. Entries are written over in place and not removed,
 * so pointers handed out earlier stay good and show the new values.
 */
#include "engine/ui/Sprites.h"

#include <map>

#include "engine/app/Log.h"
#include "engine/json/JsonValue.h"
#include "engine/storage/Files.h"

namespace engine {

namespace {

struct Atlas {
  bool loaded = false;
  std::map<std::string, Sprite, std::less<>> sprites;
};
Atlas atlas;

void Load() {
  // Set before reading, so that a missing index is warned about once and not at each lookup.
  atlas.loaded = true;
  constexpr const char* kIndex = "icons/atlas.json";
  if (!Files::HasResource(kIndex))
    if (auto folder = Files::FindAboveProgram("build/baked/resources"); !folder.empty())
      Files::Mount(folder);
  auto text = Files::ReadResource(kIndex);
  if (!text) return LogWarning("there are no icons: %s is missing", kIndex);
  auto index = JsonValue::Parse(*text);
  float scale = float(index["scale"].Double(1)), page = float(index["size"].Double(2048));
  for (auto& [name, told] : index["sprites"].Members()) {
    auto numbers = [&](const char* key) {
      auto& list = told[key];
      return glm::vec4(list[0].Double(), list[1].Double(), list[2].Double(), list[3].Double());
    };
    // Left, top, width, height. With scale 2 and a page of 2048, a rect of 512, 0, 64, 32 gives uv
    // 0.25, 0, 0.28125, 0.015625 and a size of 32 by 16.
    glm::vec4 rect = numbers("rect");
    Sprite& sprite = atlas.sprites[name];  // stays where it is: others hold its address
    sprite.page = told["page"].Int();
    sprite.uv = glm::vec4(rect.x, rect.y, rect.x + rect.z, rect.y + rect.w) / page;
    sprite.size = glm::vec2(rect.z, rect.w) / scale;
    sprite.border = numbers("border") / scale;
    // Plain colours are stretched far: their edges must not take in what lies beside them.
    if (sprite.size.x <= 16 && sprite.size.y <= 16 && sprite.border == glm::vec4(0))
      sprite.uv = glm::vec4(rect.x + rect.z / 2, rect.y + rect.w / 2, rect.x + rect.z / 2,
                            rect.y + rect.w / 2) / page;
  }
}

}  // namespace

const Sprite* Sprites::Find(std::string_view name) {
  if (!atlas.loaded) Load();
  auto found = atlas.sprites.find(name);
  return found == atlas.sprites.end() ? nullptr : &found->second;
}

void Sprites::ForEach(const std::function<void(Sprite&)>& call) {
  if (!atlas.loaded) Load();
  for (auto& [name, sprite] : atlas.sprites) call(sprite);
}

void Sprites::Reload() { atlas.loaded = false; }

}  // namespace engine
