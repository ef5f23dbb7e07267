// Draws every icon and every stretchable part of the screens into a few atlas pages.
//
// Output, under resources/icons/: atlas_<n>.png and atlas.json:
//   {"scale": 2, "pages": ["atlas_0.png"],
//    "sprites": {"panel": {"page": 0, "rect": [x, y, w, h], "border": [left, top, right, bottom]}}}
// All of it is in pixels; `scale` pixels make one unit of the 720 wide screen. Only a part that
// stretches has a border.
//
// Beside the names of content/icons/, any icon of the set can be asked for by a name that tells how
// it is drawn. Such names are found by themselves in the screens' templates and in the code:
//   glyph_<icon>           plain white, to be tinted
//   icon_<colour>_<icon>   white on a tile, for each tile_<colour> of skins.csv
#include <SDL.h>
#include <SDL_image.h>
#include <rapidjson/document.h>
#include <rapidjson/writer.h>
#include <rapidjson/stringbuffer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <map>
#include <memory>
#include <regex>
#include <set>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

#include "Bake.h"

namespace fs = std::filesystem;

namespace {

constexpr int kScale = 2;       // pixels to a unit
constexpr int kPage = 2048;     // pixels along a page
constexpr int kGap = 4;         // keeps neighbours apart when a page is drawn smaller
constexpr int kTile = 64;       // units of an icon with its tile
constexpr int kGlyph = 48;      // units of a plain one

struct SurfaceFree {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceFree>;
using Row = std::map<std::string, std::string>;

std::vector<std::string> Split(const std::string& text, char separator) {
  std::vector<std::string> parts;
  std::stringstream in(text);
  for (std::string part; std::getline(in, part, separator);) parts.push_back(part);
  return parts;
}

// The first line that is no comment names the columns.
std::vector<Row> ReadRows(const fs::path& file) {
  std::vector<Row> rows;
  std::vector<std::string> names;
  for (const std::string& line : Split(ReadText(file), '\n')) {
    if (line.empty() || line[0] == '#') continue;
    const auto cells = Split(line, ',');
    if (names.empty()) {
      names = cells;
      continue;
    }
    Row row;
    for (size_t i = 0; i < names.size(); ++i) row[names[i]] = i < cells.size() ? cells[i] : "";
    rows.push_back(std::move(row));
  }
  return rows;
}

std::string Text(const char* format, auto... values) {
  char text[512];
  std::snprintf(text, sizeof text, format, values...);
  return text;
}

// "#RRGGBB" or "#RRGGBBAA" as the attributes of a shape.
std::string Paint(const std::string& attribute, const std::string& colour) {
  std::string paint = attribute + "=\"" + colour.substr(0, 7) + "\"";
  if (colour.size() == 9)
    paint += Text(" %s-opacity=\"%.3f\"", attribute.c_str(),
                  std::stoi(colour.substr(7), nullptr, 16) / 255.0);
  return paint;
}

std::string Stop(int offset, const std::string& colour) {
  std::string stop = Text("<stop offset=\"%d\" stop-color=\"%s\"", offset, colour.substr(0, 7).c_str());
  if (colour.size() == 9)
    stop += Text(" stop-opacity=\"%.3f\"", std::stoi(colour.substr(7), nullptr, 16) / 255.0);
  return stop + "/>";
}

std::string Gradient(const std::string& id, const std::string& top, const std::string& bottom) {
  return "<linearGradient id=\"" + id + "\" x1=\"0%\" y1=\"0%\" x2=\"0%\" y2=\"100%\">" + Stop(0, top) +
         Stop(1, bottom) + "</linearGradient>";
}

std::string Box(float x, float y, float w, float h, float radius, const std::string& paint) {
  radius = std::max(0.0f, std::min({radius, w / 2, h / 2}));
  return Text("<rect x=\"%g\" y=\"%g\" width=\"%g\" height=\"%g\" rx=\"%g\" ", x, y, w, h, radius) +
         paint + "/>";
}

struct Skin {
  std::string name, ink, top, bottom, edgeColour;
  float width = 0, height = 0, radius = 0, line = 0, edge = 0, shadow = 0, drop = 0;

  explicit Skin(const Row& row)
      : name(row.at("name")),
        ink(row.at("ink")),
        top(row.at("top")),
        bottom(row.at("bottom")),
        edgeColour(row.at("edge_colour")),
        width(std::stof(row.at("width"))),
        height(std::stof(row.at("height"))),
        radius(std::stof(row.at("radius"))),
        line(std::stof(row.at("line"))),
        edge(std::stof(row.at("edge"))),
        shadow(std::stof(row.at("shadow"))),
        drop(std::stof(row.at("drop"))) {}

  std::string Shapes(float w, float h) const {
    std::string shapes;
    const float high = h - shadow - drop;
    if (shadow > 0)
      shapes += Box(0, drop + shadow, w, high, radius, Paint("fill", "#18102860"));
    if (top.empty())  // only a line, for what it frames shows through
      return shapes + Box(line / 2, drop + line / 2, w - line, high - line, radius - line / 2,
                          "fill=\"none\" stroke-width=\"" + Text("%g", line) + "\" " +
                              Paint("stroke", ink));
    if (line > 0) shapes += Box(0, drop, w, high, radius, Paint("fill", ink));
    if (edge > 0)
      shapes += Box(line, drop + line, w - 2 * line, high - 2 * line, radius - line,
                    Paint("fill", edgeColour));
    shapes += Gradient(name, top, bottom);
    shapes += Box(line, drop + line, w - 2 * line, high - 2 * line - edge, radius - line,
                  "fill=\"url(#" + name + ")\"");
    return shapes;
  }

  std::array<int, 4> Border() const {
    const float side = std::max(radius, line);
    const float middle = (width - 2) / 2;
    float above = drop + side, below = shadow + edge + side;
    if (above + below > height - 2) above = below = (height - 2) / 2;
    const auto pixels = [](float units) { return static_cast<int>(units * kScale); };
    return {pixels(std::min(side, middle)), pixels(above), pixels(std::min(side, middle)),
            pixels(below)};
  }
};

Surface Draw(const std::string& shapes, float width, float height) {
  const int w = static_cast<int>(width * kScale), h = static_cast<int>(height * kScale);
  const std::string svg =
      Text("<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"%d\" height=\"%d\" "
           "viewBox=\"0 0 %g %g\">",
           w, h, width, height) +
      shapes + "</svg>";
  Surface drawn(IMG_LoadSizedSVG_RW(
      SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size())), w, h));
  if (!drawn) throw std::runtime_error(std::string("can't draw a shape: ") + IMG_GetError());
  return Surface(SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_RGBA32, 0));
}

struct Sprite {
  Surface picture;
  std::array<int, 4> border{};
  int page = 0, x = 0, y = 0;
};

class Atlas {
 public:
  explicit Atlas(const BakeOptions& options) : content(options.content) {
    icons.Parse(ReadText("build/packages/game-icons/icons.json").c_str());
    if (icons.HasParseError()) throw std::runtime_error("the icon set can't be read");
    for (const Row& row : ReadRows(content / "icons/skins.csv"))
      skins.emplace(row.at("name"), Skin(row));
  }

  void AddSkins() {
    for (const auto& [name, skin] : skins) {
      Add(name, skin.Shapes(skin.width, skin.height), skin.width, skin.height);
      sprites.back().border = skin.Border();
    }
  }

  // What templates and code ask for by a telling name.
  void AddTold() {
    static const std::regex wanted("\\b(glyph|icon)_([a-z0-9_-]+)");
    std::set<std::string> found;
    for (const fs::path& folder : {content / "ui", fs::path("src")}) {
      if (!fs::exists(folder)) continue;
      for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        const std::string kind = entry.path().extension();
        if (kind != ".xml" && kind != ".cpp" && kind != ".h") continue;
        const std::string text = ReadText(entry.path());
        for (std::sregex_iterator it(text.begin(), text.end(), wanted), end; it != end; ++it)
          found.insert(it->str());
      }
    }
    for (const std::string& name : found) {
      if (names.contains(name)) continue;
      const std::string rest = name.substr(name.find('_') + 1);
      if (name.starts_with("glyph_")) {
        if (Known(rest)) Add(name, Glyph(rest, 0, 0, kGlyph, "fill=\"#FFFFFF\""), kGlyph, kGlyph);
        continue;
      }
      const size_t split = rest.find('_');
      if (split == std::string::npos || !skins.contains("tile_" + rest.substr(0, split))) continue;
      const std::string icon = rest.substr(split + 1);
      if (Known(icon)) AddTile(name, icon, "tile_" + rest.substr(0, split));
    }
  }

  void AddTile(const std::string& name, const std::string& icon, const std::string& tile) {
    constexpr float inset = 11, size = kTile - 2 * inset;
    Add(name,
        skins.at(tile).Shapes(kTile, kTile) +
            Glyph(icon, inset, inset + 2, size, Paint("fill", "#2B214050")) +
            Glyph(icon, inset, inset, size, "fill=\"#FFFFFF\""),
        kTile, kTile);
  }

  void Write(const fs::path& folder) {
    Place();
    fs::create_directories(folder);
    std::vector<Surface> pages(pageCount);
    for (Surface& page : pages)
      page.reset(SDL_CreateRGBSurfaceWithFormat(0, kPage, kPage, 32, SDL_PIXELFORMAT_RGBA32));
    for (const Sprite& sprite : sprites) {
      SDL_Rect place{sprite.x, sprite.y, 0, 0};
      SDL_SetSurfaceBlendMode(sprite.picture.get(), SDL_BLENDMODE_NONE);
      SDL_BlitSurface(sprite.picture.get(), nullptr, pages[sprite.page].get(), &place);
    }

    rapidjson::StringBuffer text;
    rapidjson::Writer<rapidjson::StringBuffer> json(text);
    json.StartObject();
    json.Key("scale");
    json.Int(kScale);
    json.Key("pages");
    json.StartArray();
    for (int i = 0; i < pageCount; ++i) {
      const std::string file = "atlas_" + std::to_string(i) + ".png";
      if (IMG_SavePNG(pages[i].get(), (folder / file).c_str()) != 0)
        throw std::runtime_error("can't write " + file);
      json.String(file.c_str());
    }
    json.EndArray();
    json.Key("sprites");
    json.StartObject();
    for (const auto& [name, index] : names) {
      const Sprite& sprite = sprites[index];
      json.Key(name.c_str());
      json.StartObject();
      json.Key("page");
      json.Int(sprite.page);
      const auto numbers = [&](const char* key, std::array<int, 4> values) {
        json.Key(key);
        json.StartArray();
        for (int value : values) json.Int(value);
        json.EndArray();
      };
      numbers("rect", {sprite.x, sprite.y, sprite.picture->w, sprite.picture->h});
      if (sprite.border != std::array<int, 4>{}) numbers("border", sprite.border);
      json.EndObject();
    }
    json.EndObject();
    json.EndObject();
    WriteText(folder / "atlas.json", text.GetString());
    std::printf("icons: %zu names, %zu pictures, %d pages\n", names.size(), sprites.size(),
                pageCount);
  }

 private:
  bool Known(const std::string& icon) const {
    if (icons["icons"].HasMember(icon.c_str())) return true;
    std::fprintf(stderr, "bake icons: no icon is called %s\n", icon.c_str());
    return false;
  }

  std::string Glyph(const std::string& icon, float x, float y, float size,
                    const std::string& paint) const {
    std::string body = icons["icons"][icon.c_str()]["body"].GetString();
    const std::string own = "fill=\"currentColor\"";
    for (size_t at; (at = body.find(own)) != std::string::npos;) body.replace(at, own.size(), paint);
    return Text("<g transform=\"translate(%g %g) scale(%g)\">", x, y, size / 512) + body + "</g>";
  }

  // The same shapes under another name are the same picture.
  void Add(const std::string& name, const std::string& shapes, float width, float height) {
    const auto [drawn, isNew] = pictures.try_emplace(shapes, sprites.size());
    if (isNew) sprites.push_back({Draw(shapes, width, height)});
    names[name] = drawn->second;
  }

  // Shelves, the highest pictures first.
  void Place() {
    std::vector<Sprite*> order;
    for (Sprite& sprite : sprites) order.push_back(&sprite);
    std::stable_sort(order.begin(), order.end(), [](const Sprite* a, const Sprite* b) {
      return a->picture->h > b->picture->h;
    });
    int page = 0, x = kGap, y = kGap, shelf = 0;
    for (Sprite* sprite : order) {
      const int w = sprite->picture->w, h = sprite->picture->h;
      if (x + w + kGap > kPage) {
        x = kGap;
        y += shelf + kGap;
        shelf = 0;
      }
      if (y + h + kGap > kPage) {
        ++page;
        x = y = kGap;
        shelf = 0;
      }
      sprite->page = page;
      sprite->x = x;
      sprite->y = y;
      x += w + kGap;
      shelf = std::max(shelf, h);
    }
    pageCount = page + 1;
  }

  fs::path content;
  rapidjson::Document icons;
  std::map<std::string, Skin> skins;
  std::vector<Sprite> sprites;
  std::map<std::string, size_t> pictures, names;
  int pageCount = 0;
};

}  // namespace

int BakeIcons(const BakeOptions& options) {
  const Stamp stamp(options, "icons",
                    {options.content / "icons", options.content / "ui", "src",
                     "build/packages/game-icons/icons.json", "tools/bake/BakeIcons.cpp"});
  if (stamp.Fresh()) return 0;
  Atlas atlas(options);
  atlas.AddSkins();
  atlas.AddTold();
  atlas.Write(options.Resources() / "icons");
  stamp.Done();
  return 0;
}
