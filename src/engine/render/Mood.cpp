/*
 * Reads the light of a place from JSON, bringing colours written as text into linear light where
 * the member calls for it.
 */
#include "engine/render/Mood.h"

#include "engine/json/JsonValue.h"
#include "engine/math/Color.h"

namespace engine {

static void ReadColour(const JsonValue& json, glm::vec3& to, bool linear) {
  if (json.IsArray() && json.Size() >= 3)
    to = {json[0].Double(), json[1].Double(), json[2].Double()};
  if (auto colour = Color::Parse(json.Text())) {
    to = {colour->r, colour->g, colour->b};
    // Only colours given as text are converted, 0.5 to about 0.22; arrays are taken as linear
    // already and may go above 1.
    if (linear) to = glm::pow(to, glm::vec3(2.2f));
  }
}

void Mood::Read(const JsonValue& json) {
  ReadColour(json["keyFrom"], keyFrom, false);
  ReadColour(json["key"], key, true);
  ReadColour(json["sky"], sky, true);
  ReadColour(json["ground"], ground, true);
  ReadColour(json["rim"], rim, true);
  ReadColour(json["fog"], fog, false);
  ReadColour(json["tint"], tint, false);
  fogStart = float(json["fogStart"].Double(fogStart));
  fogEnd = float(json["fogEnd"].Double(fogEnd));
}

}  // namespace engine
