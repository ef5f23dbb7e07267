/*
 * Reads the icon index into a table from names to picture files, sizes and borders, without
 * opening the pictures. The first lookup loads it, and so does the next one after a reload, which
 * only lowers the shared flag. Old entries are updated in place, so known addresses stay valid.
 */
#include "engine/ui/draw/Sprites.h"

#include <map>

#include "engine/app/Log.h"
#include "engine/json/JsonValue.h"
#include "engine/storage/Files.h"

namespace engine {

namespace {

struct State {
  bool loaded = false;
  std::map<std::string, Sprite, std::less<>> sprites;
};
State index;

void Load() {
  // Set even if reading fails, so that the warning comes once and not with every lookup.
  index.loaded = true;
  constexpr const char* kIndex = "icons/index.json";
  if (!Files::HasResource(kIndex))
    if (auto folder = Files::FindAboveProgram("build/baked/resources"); !folder.empty())
      Files::Mount(folder);
  auto text = Files::ReadResource(kIndex);
  if (!text) return LogWarning("there are no icons: %s is missing", kIndex);
  const auto all = JsonValue::Parse(*text);
  const float scale = float(all["scale"].Double(1));
  for (auto& [name, told] : all["sprites"].Members()) {
    Sprite& sprite = index.sprites[name];  // stays where it is: others hold its address
    sprite.file = "icons/" + told["file"].Text();
    const auto &size = told["size"], &border = told["border"];
    // The index is divided by its scale: 64 by 32 at scale 2 is 32 by 16 units.
    sprite.size = glm::vec2(size[0].Double(), size[1].Double()) / scale;
    sprite.border =
        glm::vec4(border[0].Double(), border[1].Double(), border[2].Double(), border[3].Double()) /
        scale;
  }
}

}  // namespace

const Sprite* Sprites::Find(std::string_view name) {
  if (!index.loaded) Load();
  auto found = index.sprites.find(name);
  return found == index.sprites.end() ? nullptr : &found->second;
}

void Sprites::Reload() { index.loaded = false; }

}  // namespace engine
