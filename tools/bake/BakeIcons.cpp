// Draws every icon and every stretchable part of the screens.
//
// Output, under resources/icons/: a picture each, as the game opens what it needs, and index.json:
//   {"scale": 2, "sprites":
//    {"panel": {"file": "0.png", "size": [w, h], "border": [left, top, right, bottom]}}}
// All of it is in pixels; `scale` pixels make one unit of the 720 wide screen. Only a part that
// stretches has a border.
//
// Beside the names of content/icons/, any icon of the set can be asked for by a name that tells how
// it is drawn. Such names are found by themselves in the screens' templates and in the code:
//   glyph_<icon>           plain white, to be tinted
//   icon_<colour>_<icon>   white on a tile, for each tile_<colour> of skins.csv
#include <SDL.h>
#include <SDL_image.h>
#include <SDL_ttf.h>
#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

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

constexpr int kScale = 2;   // pixels to a unit
constexpr int kTile = 64;   // units of an icon with its tile
constexpr int kGlyph = 48;  // units of a plain one

// SDL allocated the pixels, so they go back through SDL_FreeSurface; a Surface owns its picture
// and can be moved but not copied.
struct SurfaceFree {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceFree>;
using Row = std::map<std::string, std::string>;

// Works like getline: an empty text gives no parts, a separator at the end adds none, but one in
// the middle does. "a,,b" gives three parts and "a,b," gives two.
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
    // As long as no names are known, the line at hand is the header and makes no row.
    if (names.empty()) {
      names = cells;
      continue;
    }
    Row row;
    // A line with fewer cells than the header gets empty ones, so looking up any named column of a
    // row succeeds. Cells beyond the last name are dropped.
    for (size_t i = 0; i < names.size(); ++i) row[names[i]] = i < cells.size() ? cells[i] : "";
    rows.push_back(std::move(row));
  }
  return rows;
}

// The result is cut at 511 characters, so long shape text has to be joined on outside the call, as
// Draw and Glyph do.
std::string Text(const char* format, auto... values) {
  char text[512];
  std::snprintf(text, sizeof text, format, values...);
  return text;
}

// "#RRGGBB" or "#RRGGBBAA" as the attributes of a shape.
std::string Paint(const std::string& attribute, const std::string& colour) {
  std::string paint = attribute + "=\"" + colour.substr(0, 7) + "\"";
  // Nine characters mean that two digits of opacity follow the colour. "#18102860" as a fill ends
  // in 60, which is 96, so the opacity becomes 96 / 255 = 0.376.
  if (colour.size() == 9)
    paint += Text(" %s-opacity=\"%.3f\"", attribute.c_str(),
                  std::stoi(colour.substr(7), nullptr, 16) / 255.0);
  return paint;
}

// The offset is 0 for the start of the gradient and 1 for its end. The opacity of a stop has an
// attribute of its own, so Paint can't be used here.
std::string Stop(int offset, const std::string& colour) {
  std::string stop =
      Text("<stop offset=\"%d\" stop-color=\"%s\"", offset, colour.substr(0, 7).c_str());
  if (colour.size() == 9)
    stop += Text(" stop-opacity=\"%.3f\"", std::stoi(colour.substr(7), nullptr, 16) / 255.0);
  return stop + "/>";
}

// Both ends have the same x, so the colour changes from top to bottom only. The id has to be
// unique within one picture; Draw makes a document of its own for each, so pictures may share ids.
std::string Gradient(const std::string& id, const std::string& top, const std::string& bottom) {
  return "<linearGradient id=\"" + id + "\" x1=\"0%\" y1=\"0%\" x2=\"0%\" y2=\"100%\">" +
         Stop(0, top) + Stop(1, bottom) + "</linearGradient>";
}

std::string Box(float x, float y, float w, float h, float radius, const std::string& paint) {
  // Callers pass radii such as `radius - line`, which fall below 0 when the line is thicker than
  // the corner is round. The upper limit is half the shorter side.
  radius = std::max(0.0f, std::min({radius, w / 2, h / 2}));
  return Text("<rect x=\"%g\" y=\"%g\" width=\"%g\" height=\"%g\" rx=\"%g\" ", x, y, w, h, radius) +
         paint + "/>";
}

struct Skin {
  std::string name, ink, top, bottom, edgeColour;
  float width = 0, height = 0, radius = 0, line = 0, edge = 0, shadow = 0, drop = 0;

  // at() throws when a column is missing and stof when a cell holds no number, so a row needs a
  // number in each measure, even if it is 0. Colours may be empty; an empty `top` makes Shapes
  // draw a mere line.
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

  // Builds the part from the back to the front: shadow, ink, edge, face. Each layer covers the
  // middle of the one before, and what is left showing makes the outline and the lower edge.
  std::string Shapes(float w, float h) const {
    std::string shapes;
    // The body leaves `drop` free above and `shadow` below. With h 64, shadow 4 and drop 2 it is
    // 58 high and runs from 2 to 60, while its shadow runs from 6 to 64.
    const float high = h - shadow - drop;
    if (shadow > 0) shapes += Box(0, drop + shadow, w, high, radius, Paint("fill", "#18102860"));
    // A stroke lies half on either side of its path, so the box moves in by half a line: a line of
    // 4 has its path 2 inside and covers 0 to 4.
    if (top.empty())  // only a line, for what it frames shows through
      return shapes +
             Box(line / 2, drop + line / 2, w - line, high - line, radius - line / 2,
                 "fill=\"none\" stroke-width=\"" + Text("%g", line) + "\" " + Paint("stroke", ink));
    if (line > 0) shapes += Box(0, drop, w, high, radius, Paint("fill", ink));
    if (edge > 0)
      shapes += Box(line, drop + line, w - 2 * line, high - 2 * line, radius - line,
                    Paint("fill", edgeColour));
    // The gradient is named after the skin, and the face below refers to it by that name.
    shapes += Gradient(name, top, bottom);
    // The face is shorter than the layer under it by `edge`, so a strip of the edge colour stays
    // visible at the bottom.
    shapes += Box(line, drop + line, w - 2 * line, high - 2 * line - edge, radius - line,
                  "fill=\"url(#" + name + ")\"");
    return shapes;
  }

  // Tells in pixels how much of each side must keep its size when the part is stretched: left,
  // top, right, bottom.
  std::array<int, 4> Border() const {
    const float side = std::max(radius, line);
    // At least 2 units stay between the left and the right border, so there is something to
    // stretch.
    const float middle = (width - 2) / 2;
    float above = drop + side, below = shadow + edge + side;
    // When top and bottom don't fit, both get the same share. With height 40, radius 16, edge 4
    // and shadow 4 they would be 16 and 24; 40 is more than 38, so each becomes 19 units, or 38
    // pixels.
    if (above + below > height - 2) above = below = (height - 2) / 2;
    const auto pixels = [](float units) { return static_cast<int>(units * kScale); };
    return {pixels(std::min(side, middle)), pixels(above), pixels(std::min(side, middle)),
            pixels(below)};
  }
};

// Turns shapes measured in units into a picture. The viewBox is in units and the size in pixels,
// so everything is scaled by kScale: 56 by 64 units give 112 by 128 pixels. Throws if the SVG
// can't be read.
Surface Draw(const std::string& shapes, float width, float height) {
  const int w = static_cast<int>(width * kScale), h = static_cast<int>(height * kScale);
  const std::string svg =
      Text(
          "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"%d\" height=\"%d\" "
          "viewBox=\"0 0 %g %g\">",
          w, h, width, height) +
      shapes + "</svg>";
  // The stream reads straight from `svg` without a copy, so the string has to live until the
  // picture is loaded.
  SDL_RWops* source = SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size()));
  Surface drawn(IMG_LoadSizedSVG_RW(source, w, h));
  // Loading leaves the stream open, so it is closed here, before the check that may throw.
  SDL_RWclose(source);
  if (!drawn) throw std::runtime_error(std::string("can't draw a shape: ") + IMG_GetError());
  // Brings every drawn picture to the same byte order, the one that AddFigures uses for its
  // surfaces too.
  return Surface(SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_RGBA32, 0));
}

// A border of four zeros means that the picture doesn't stretch; Write then leaves it out of the
// index.
struct Sprite {
  Surface picture;
  std::array<int, 4> border{};
};

class IconSet {
 public:
  explicit IconSet(const BakeOptions& options) : content(options.content) {
    icons.Parse(ReadText("build/packages/game-icons/icons.json").c_str());
    if (icons.HasParseError()) throw std::runtime_error("the icon set can't be read");
    for (const Row& row : ReadRows(content / "icons/skins.csv"))
      skins.emplace(row.at("name"), Skin(row));
    // The tables are worked out before the icons; without them only the named ones are drawn.
    if (fs::exists(options.out / "spec.json"))
      tables.Parse(ReadText(options.out / "spec.json").c_str());
  }

  // Has to run before AddListed: Alias looks for the names tile_0 to tile_5 that come from here,
  // and throws if one is missing.
  void AddSkins() {
    for (const auto& [name, skin] : skins) {
      Add(name, skin.Shapes(skin.width, skin.height), skin.width, skin.height);
      sprites.back().border = skin.Border();
    }
  }

  // Companions, looks and equipment are pictures of their figures.
  void AddFigures(const BakeOptions& options) {
    struct Kind {
      const char *start, *name;
      PortraitView view;
    };
    // The first start that fits wins, so the longer ones must stand before the shorter:
    // "Skin_10001" before "Skin_", and "EQ_W_" before the plain "EQ_" that takes all other
    // equipment.
    static constexpr Kind kinds[] = {
        {"HERO_", "HERO_", {.turn = 20, .part = 0.66f}},
        {"Skin_10001", "SKIN_10001", {.turn = 20, .part = 0.66f, .dressed = true}},
        {"Skin_", "SKIN_", {.turn = 20, .part = 0.66f}},
        {"Egg_", "Egg_", {}},
        {"EQ_W_", "EQ_W_", {.turn = 10, .roll = -40}},
        {"EQ_H_", "EQ_H_", {.turn = 30}},
        {"EQ_G_", "EQ_G_", {.turn = -60, .roll = 145, .leftOnly = true}},
        {"EQ_S_", "EQ_S_", {.turn = 50}},
        {"EQ_", "EQ_", {.turn = 20}},
    };
    if (!fs::exists(options.out / "figures")) return;
    // A directory is listed in no certain order. The set sorts the figures, so the numbers of
    // their pictures don't depend on it.
    std::set<std::string> figures;
    for (const auto& entry : fs::directory_iterator(options.out / "figures"))
      if (entry.path().extension() == ".glb") figures.insert(entry.path().stem());
    for (const std::string& figure : figures) {
      for (const Kind& kind : kinds) {
        if (!figure.starts_with(kind.start)) continue;
        const int size = kTile * kScale;
        auto pixels = DrawPortrait(options, figure, size, kind.view);
        // Only views that show a part of the figure get rounded corners; the others keep their
        // pixels as drawn.
        if (kind.view.part < 1) CutCorners(pixels, size);
        Surface picture(SDL_CreateRGBSurfaceWithFormat(0, size, size, 32, SDL_PIXELFORMAT_RGBA32));
        // Copied row by row, because a row of the surface may be longer in memory than its pixels;
        // `pitch` is the true step from one to the next.
        for (int y = 0; y < size; ++y)
          std::copy_n(pixels.data() + y * size * 4, size * 4,
                      static_cast<std::uint8_t*>(picture->pixels) + y * picture->pitch);
        // Swaps the start of the name and keeps the rest: the figure Skin_10002 becomes
        // SKIN_10002. The index is taken before the picture is appended, so it points at the new
        // one.
        names[kind.name + figure.substr(std::string(kind.start).size())] = sprites.size();
        // These pictures don't go through Add, as there is no shape text by which equal ones could
        // be found.
        sprites.push_back({std::move(picture)});
        break;
      }
    }
  }

  // What content/icons/icons.csv lists, for every id of the tables.
  void AddListed() {
    for (const Row& row : ReadRows(content / "icons/icons.csv")) {
      const auto listed = Split(row.at("icons"), ' ');
      std::vector<std::string> choice;
      // Icons that the set doesn't have are reported by Known and passed over; the row goes on
      // with the rest and is dropped only if none is left.
      std::copy_if(listed.begin(), listed.end(), std::back_inserter(choice),
                   [&](const std::string& icon) { return Known(icon); });
      if (choice.empty()) continue;
      // Without a table the row simply lists its names, all drawn with the first known icon. A
      // name that already has a picture, such as a figure from AddFigures, keeps it.
      if (row.at("from").empty()) {
        for (const std::string& name : Split(row.at("name"), ' '))
          if (!names.contains(name)) AddLook(name, row.at("look"), choice[0], 1);
        continue;
      }
      // Moves on only when an icon is really drawn, so values that are passed over use up none.
      // With three icons, the first four drawn values get icons 0, 1, 2 and 0.
      size_t turn = 0;
      for (const auto& [value, grade, reward] : Values(row.at("from"), row.at("where"))) {
        std::string name = row.at("name");
        // The first star is replaced by the value. There has to be one, as replace() throws when
        // find() comes back with nothing.
        name.replace(name.find('*'), 1, value);
        if (names.contains(name)) continue;
        std::string look = row.at("look");
        if (look == "reward") {
          // An item that gives a reward shares the picture of that reward. The row that makes
          // "reward_..." must therefore come earlier in icons.csv; otherwise the pink look below
          // is used.
          if (const auto known = names.find("reward_" + reward); known != names.end()) {
            names[name] = known->second;
            continue;
          }
          look = "#FFC4D4-#E85A84";
        }
        AddLook(name, look, choice[turn++ % choice.size()], grade);
      }
    }
    for (const int grade : {0, 1, 2, 3, 4, 5}) Alias("G_", grade, grade);
    // 10 has no tile of its own and shows that of grade 5.
    Alias("G_", 10, 5);
  }

  // Digits of the jackpot's reels, as strokes on a grid of 4 by 6.
  void AddDigits() {
    static constexpr const char* strokes[] = {
        "M2 0a2 2 0 0 1 2 2v2a2 2 0 0 1 -4 0v-2a2 2 0 0 1 2 -2z",
        "M1 1l1.5 -1v6M1 6h3",
        "M0 1.6a2 1.8 0 1 1 3.6 1.2L0 6h4",
        "M0 0h4L1.8 2.4a1.9 1.8 0 1 1 -1.8 2.6",
        "M3 6V0L0 4.2h4",
        "M3.8 0H0.6L0.3 2.6a2 1.8 0 1 1 -0.3 2.4",
        "M3.2 0L0.6 3M2 2.4a1.9 1.8 0 1 1 -0.01 0z",
        "M0 0h4L1.4 6",
        "M2 0a1.6 1.35 0 1 1 -0.01 0zM2 2.7a2 1.65 0 1 1 -0.01 0z",
        "M0.8 6L3.4 3M2 0a1.9 1.8 0 1 1 -0.01 0z",
    };
    // Ten digits, each a picture of its own. At scale 7 the grid covers 28 by 42 units; 14 to the
    // left and right of it fill the width of 56.
    for (int digit = 0; digit < 10; ++digit) {
      std::string shapes = "<g transform=\"translate(14 10) scale(7)\">";
      // The dark stroke comes first and the thinner gold one over it, so (2.5 - 1.3) / 2 = 0.6 of
      // the grid, or 4.2 units, is left as an outline on either side.
      for (const char* stroke :
           {"stroke=\"#2B2140\" stroke-width=\"2.5\"", "stroke=\"#FFC63E\" stroke-width=\"1.3\""})
        shapes += std::string(
                      "<path fill=\"none\" stroke-linecap=\"round\" "
                      "stroke-linejoin=\"round\" ") +
                  stroke + " d=\"" + strokes[digit] + "\"/>";
      Add("MineJackpot_0" + std::to_string(digit), shapes + "</g>", 56, kTile);
    }
  }

  // Flag draws 60 by 40 units with 3 more on each side for the frame, which makes the 66 by 46
  // given here.
  void AddFlags() {
    for (const Row& row : ReadRows(content / "icons/flags.csv"))
      Add("Flag_" + row.at("code"), Flag(row.at("stripes"), row.at("marks")), 66, 46);
  }

  // What templates and code ask for by a telling name.
  void AddTold() {
    // The word boundary keeps out names that merely contain such a word after another letter,
    // digit or underscore. A match ends at the first character that is no small letter, digit,
    // underscore or hyphen, such as a quote or a capital.
    static const std::regex wanted("\\b(glyph|icon)_([a-z0-9_-]+)");
    // The same name may stand in many files; the set keeps it once, and sorted, so that the
    // numbering doesn't depend on the order of the files.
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
      // Names from the tables or from icons.csv come first; this one is drawn only if nothing else
      // has claimed it.
      if (names.contains(name)) continue;
      const std::string rest = name.substr(name.find('_') + 1);
      if (name.starts_with("glyph_")) {
        if (Known(rest)) Add(name, Glyph(rest, 0, 0, kGlyph, "fill=\"#FFFFFF\""), kGlyph, kGlyph);
        continue;
      }
      // The colour ends at the first underscore, so it can't contain one itself.
      // "icon_red_broken-heart" asks for the icon broken-heart on the skin tile_red.
      const size_t split = rest.find('_');
      // Text that merely looks like an icon name, with no tile of that colour, is passed over
      // without a message.
      if (split == std::string::npos || !skins.contains("tile_" + rest.substr(0, split))) continue;
      const std::string icon = rest.substr(split + 1);
      if (Known(icon)) AddTile(name, icon, "tile_" + rest.substr(0, split));
    }
  }

  // The skin is drawn at 64 by 64, whatever size its row in skins.csv gives. The icon takes the 42
  // units between the insets, with a faint dark copy 2 units lower under it as a shadow. An
  // unknown tile makes at() throw.
  void AddTile(const std::string& name, const std::string& icon, const std::string& tile) {
    constexpr float inset = 11, size = kTile - 2 * inset;
    Add(name,
        skins.at(tile).Shapes(kTile, kTile) +
            Glyph(icon, inset, inset + 2, size, Paint("fill", "#2B214050")) +
            Glyph(icon, inset, inset, size, "fill=\"#FFFFFF\""),
        kTile, kTile);
  }

  // All pictures with their names, for looking at.
  void WriteSheet(const fs::path& folder) const {
    if (TTF_Init() != 0) throw std::runtime_error(TTF_GetError());
    TTF_Font* font = TTF_OpenFont("/usr/share/fonts/truetype/noto/NotoSans-Regular.ttf", 13);
    if (!font) throw std::runtime_error(TTF_GetError());
    constexpr int wide = 150, high = 164, columns = 12, rows = 9;
    // Rounds up to whole sheets of 12 * 9 = 108 cells: 250 names give (250 + 107) / 108 = 3.
    const int sheets = static_cast<int>((names.size() + columns * rows - 1) / (columns * rows));
    // Kept outside the loop over the sheets, so each goes on where the last one stopped.
    auto next = names.begin();
    for (int number = 0; number < sheets; ++number) {
      Surface sheet(SDL_CreateRGBSurfaceWithFormat(0, columns * wide, rows * high, 32,
                                                   SDL_PIXELFORMAT_RGBA32));
      SDL_FillRect(sheet.get(), nullptr, SDL_MapRGB(sheet->format, 0x86, 0xB8, 0x7C));
      for (int i = 0; i < columns * rows && next != names.end(); ++i, ++next) {
        SDL_Surface* picture = sprites[next->second].picture.get();
        // Counts across, then down: cell 13 is the second in the second row and starts at 154,
        // 168.
        SDL_Rect place{i % columns * wide + 4, i / columns * high + 4, 0, 0};
        // With blending, transparent parts of a picture show the green of the sheet instead of
        // replacing it.
        SDL_SetSurfaceBlendMode(picture, SDL_BLENDMODE_BLEND);
        SDL_BlitSurface(picture, nullptr, sheet.get(), &place);
        const Surface label(
            TTF_RenderUTF8_Blended_Wrapped(font, next->first.c_str(), {0, 0, 0, 255}, wide - 6));
        // Set anew, since the blit before writes the clipped rectangle back into `place`. The
        // label starts 128 pixels below the picture's top, which is the height of a tile.
        place = {i % columns * wide + 4, i / columns * high + 132, 0, 0};
        SDL_BlitSurface(label.get(), nullptr, sheet.get(), &place);
      }
      fs::create_directories(folder);
      IMG_SavePNG(sheet.get(), (folder / ("icons_" + std::to_string(number) + ".png")).c_str());
    }
    TTF_CloseFont(font);
    std::printf("icons: %d sheets in %s\n", sheets, folder.c_str());
  }

  void Write(const fs::path& folder) {
    // Files are named by number, and the numbers shift when a picture is added or goes, so the
    // folder starts empty and nothing of the last bake is left in it.
    fs::remove_all(folder);
    fs::create_directories(folder);
    const auto file = [](size_t sprite) { return std::to_string(sprite) + ".png"; };
    for (size_t i = 0; i < sprites.size(); ++i)
      if (IMG_SavePNG(sprites[i].picture.get(), (folder / file(i)).c_str()) != 0)
        throw std::runtime_error("can't write " + file(i));

    rapidjson::StringBuffer text;
    rapidjson::Writer<rapidjson::StringBuffer> json(text);
    json.StartObject();
    json.Key("scale");
    json.Int(kScale);
    json.Key("sprites");
    json.StartObject();
    // Several names may lead to one file, so there can be more entries here than pictures.
    for (const auto& [name, index] : names) {
      const Sprite& sprite = sprites[index];
      json.Key(name.c_str());
      json.StartObject();
      json.Key("file");
      json.String(file(index).c_str());
      const auto numbers = [&](const char* key, std::initializer_list<int> values) {
        json.Key(key);
        json.StartArray();
        for (int value : values) json.Int(value);
        json.EndArray();
      };
      numbers("size", {sprite.picture->w, sprite.picture->h});
      const auto [left, top, right, bottom] = sprite.border;
      // A part that doesn't stretch gets no "border" at all, rather than four zeros.
      if (sprite.border != std::array<int, 4>{}) numbers("border", {left, top, right, bottom});
      json.EndObject();
    }
    json.EndObject();
    json.EndObject();
    WriteText(folder / "index.json", text.GetString());
    std::printf("icons: %zu names, %zu pictures\n", names.size(), sprites.size());
  }

 private:
  // One value of a table's column, with the grade and the reward of the first row in which it was
  // found.
  struct Value {
    std::string text;
    int grade;
    std::string reward;
  };

  // The distinct values of "Table.column" in rows that fit "column=value".
  std::vector<Value> Values(const std::string& from, const std::string& where) const {
    std::vector<Value> values;
    std::set<std::string> seen;
    // Splits at the first dot: "Item.icon" gives the table Item and the column icon.
    const std::string table = from.substr(0, from.find('.')),
                      column = from.substr(table.size() + 1);
    // Without spec.json `tables` is no object; this ends it before a table is asked for, and rows
    // of icons.csv that need one add no names.
    if (!tables.IsObject() || !tables.HasMember(table.c_str())) return values;
    // Gives a cell as text, so numbers and strings can be compared alike; a missing cell is empty.
    // Whatever is no string is read as an int.
    const auto text = [](const rapidjson::Value& row, const std::string& key) -> std::string {
      const auto cell = row.FindMember(key.c_str());
      if (cell == row.MemberEnd()) return "";
      return cell->value.IsString() ? cell->value.GetString()
                                    : std::to_string(cell->value.GetInt());
    };
    const size_t equals = where.find('=');
    for (const auto& row : tables[table.c_str()].GetArray()) {
      if (!where.empty() && text(row, where.substr(0, equals)) != where.substr(equals + 1))
        continue;
      const std::string value = text(row, column), grade = text(row, "grade");
      // Later rows with the same value are left out, even if their grade or reward differs. A row
      // without a grade counts as grade 1.
      if (!value.empty() && seen.insert(value).second)
        values.push_back({value, grade.empty() ? 1 : std::stoi(grade), text(row, "reward_type")});
    }
    return values;
  }

  // The look decides how the icon is drawn: "white" is the bare shape, "grade" one of five
  // gradients, "#top-#bottom" a gradient with a dark outline, and anything else must be the name
  // of a skin to put it on.
  void AddLook(const std::string& name, const std::string& look, const std::string& icon,
               int grade) {
    static constexpr const char* grades[] = {"#FFFFFF-#B4BED0", "#E4FFDC-#6CCC74",
                                             "#E0F0FF-#64A4F4", "#F8E8FF-#B070EC",
                                             "#FFF8D0-#F4B03C"};
    if (look == "white") {
      Add(name, Glyph(icon, 0, 0, kGlyph, "fill=\"#FFFFFF\""), kGlyph, kGlyph);
    } else if (look == "grade") {
      // Calls itself once more with two colours instead of the word. The clamp keeps the index
      // within the five entries: grade 0 takes the first, grade 9 the last.
      AddLook(name, grades[std::clamp(grade, 1, 5) - 1], icon, grade);
    } else if (look[0] == '#') {
      // The stroke is given in the icon's own 512 grid: 2 * 3.5 * 512 / 57 = 62.9, which is 7
      // units once scaled. Half of it lies outside the shape, just the 3.5 that the icon is moved
      // in, so the outline isn't cut off at the border.
      constexpr float line = 3.5f, size = kTile - 2 * line;
      Add(name,
          Gradient("look", look.substr(0, look.find('-')), look.substr(look.find('-') + 1)) +
              Glyph(
                  icon, line, line, size,
                  "fill=\"#2B2140\" stroke=\"#2B2140\" stroke-linejoin=\"round\" stroke-width=\"" +
                      Text("%g", 2 * line * 512 / size) + "\"") +
              Glyph(icon, line, line, size, "fill=\"url(#look)\""),
          kTile, kTile);
    } else {
      AddTile(name, icon, look);
    }
  }

  // Draws nothing; the new name gets the index of the tile's picture and replaces what the name
  // stood for before.
  void Alias(const std::string& name, int number, int grade) {
    names[name + std::to_string(number)] = names.at("tile_" + std::to_string(grade));
  }

  std::string Flag(const std::string& stripes, const std::string& marks) const {
    // A tenth of the flag's height is a unit of the marks.
    constexpr float edge = 3, w = 60, h = 40, unit = h / 10;
    std::string shapes;
    // The first letter gives the direction, "h" for stripes that lie across, and the colours
    // follow from the third character on, parted by spaces.
    const auto colours = Split(stripes.substr(2), ' ');
    const float count = static_cast<float>(colours.size());
    for (size_t i = 0; i < colours.size(); ++i) {
      const bool across = stripes[0] == 'h';
      shapes += Box(edge + (across ? 0 : w * i / count), edge + (across ? h * i / count : 0),
                    across ? w : w / count, across ? h / count : h, 0, Paint("fill", colours[i]));
    }
    for (const std::string& mark : Split(marks, '/')) {
      std::istringstream in(mark);
      std::string shape, colour;
      float x = 0, y = 0, size = 0;
      // A mark is "shape x y size colour". One without its three numbers is passed over; the
      // colour may be missing, as "union" brings its own.
      if (!(in >> shape >> x >> y >> size)) continue;
      in >> colour;
      const std::string paint = colour.empty() ? "" : Paint("fill", colour);
      // From tenths of the height to units with the frame added: x 5 becomes 3 + 5 * 4 = 23.
      x = edge + x * unit;
      y = edge + y * unit;
      size *= unit;
      const auto disc = [&](float cx, float r, const std::string& fill) {
        return Text("<circle cx=\"%g\" cy=\"%g\" r=\"%g\" ", cx, y, r) + fill + "/>";
      };
      if (shape == "disc") {
        shapes += disc(x, size, paint);
      } else if (shape == "halfdisc") {
        shapes += disc(x, size, paint) +
                  Text("<path d=\"M%g %gh%ga%g %g 0 0 1 %g 0z\" fill=\"#2B55B0\"/>", x - size, y,
                       2 * size, size, size, -2 * size);
      } else if (shape == "crescent") {
        shapes +=
            disc(x, size, paint) + disc(x + size * 0.42f, size * 0.8f, Paint("fill", colours[0]));
      } else if (shape == "star") {
        shapes += "<path d=\"";
        for (int i = 0; i < 10; ++i) {
          // Ten points, a tenth of a turn apart, far and near by turns. Sine for x and minus
          // cosine for y put the first one at the top.
          const float angle = i * 0.62831853f, r = i % 2 ? size * 0.4f : size;
          shapes +=
              Text("%c%g %g", i ? 'L' : 'M', x + r * std::sin(angle), y - r * std::cos(angle));
        }
        shapes += "z\" " + paint + "/>";
      } else if (shape == "diamond") {
        shapes += Text("<path d=\"M%g %gL%g %gL%g %gL%g %gz\" ", x - size * 1.55f, y, x, y - size,
                       x + size * 1.55f, y, x, y + size) +
                  paint + "/>";
      } else if (shape == "triangle") {
        shapes += Text("<path d=\"M%g %gv%gl%g %gz\" ", x, y, size, size * 0.87f, -size / 2) +
                  paint + "/>";
      } else if (shape == "cross") {
        shapes +=
            Box(x - size / 2, edge, size, h, 0, paint) + Box(edge, y - size / 2, w, size, 0, paint);
      } else if (shape == "canton") {
        shapes += Box(x, y, size * 1.5f, size, 0, paint);
      } else if (shape == "bars") {
        for (int i = -1; i <= 1; ++i)
          shapes += Box(x - size * 0.6f, y + i * size * 0.55f - size * 0.15f, size * 1.2f,
                        size * 0.3f, 0, paint);
      } else if (shape == "union") {
        const float wide = size * 1.5f, s = size / 10;
        shapes += Box(x, y, wide, size, 0, "fill=\"#23408E\"");
        // The order matters: white diagonals, red ones on them, then the upright cross in the same
        // two steps, which covers the middle of the diagonals.
        for (const auto& [colour2, thick] :
             {std::pair{"#FFFFFF", 2.0f}, std::pair{"#D8343C", 0.8f}})
          shapes += Text("<path d=\"M%g %gL%g %gM%g %gL%g %g\" stroke=\"%s\" stroke-width=\"%g\"/>",
                         x + s, y + s * 0.7f, x + wide - s, y + size - s * 0.7f, x + s,
                         y + size - s * 0.7f, x + wide - s, y + s * 0.7f, colour2, thick * s);
        for (const auto& [colour2, thick] :
             {std::pair{"#FFFFFF", 3.2f}, std::pair{"#D8343C", 1.8f}})
          shapes +=
              Box(x + wide / 2 - thick * s / 2, y, thick * s, size, 0, Paint("fill", colour2)) +
              Box(x, y + size / 2 - thick * s / 2, wide, thick * s, 0, Paint("fill", colour2));
      } else if (Known(shape)) {
        // Any other word is taken as an icon of the set. Its x and y mean the middle, while Glyph
        // wants the upper left corner.
        shapes += Glyph(shape, x - size / 2, y - size / 2, size, paint);
      }
    }
    // The frame comes last. Its stroke reaches from 0 to 4, so it covers the outermost unit of the
    // flag, with the square corners of the stripes and the ends of a cross.
    return shapes +
           Box(2, 2, w + 2, h + 2, 6, "fill=\"none\" stroke=\"#2B2140\" stroke-width=\"4\"");
  }

  // A portrait ends inside the line of the tile that it stands on.
  static void CutCorners(std::vector<std::uint8_t>& pixels, int size) {
    constexpr float line = 4 * kScale, radius = 14 * kScale;
    // How far the straight sides reach from the middle before the rounding starts: for 128 pixels
    // 64 - 8 - 28 = 28.
    const float half = static_cast<float>(size) / 2, straight = half - line - radius;
    for (int y = 0; y < size; ++y) {
      for (int x = 0; x < size; ++x) {
        const float dx = std::max(0.0f, std::fabs(static_cast<float>(x) + 0.5f - half) - straight);
        const float dy = std::max(0.0f, std::fabs(static_cast<float>(y) + 0.5f - half) - straight);
        // Falls from 1 to 0 within one pixel, for a smooth edge. On the middle row, pixel 119 is
        // 27.5 away and stays whole; pixel 120 is 28.5 away and becomes 0.
        const float inside = std::clamp(radius - std::hypot(dx, dy) + 0.5f, 0.0f, 1.0f);
        std::uint8_t& alpha = pixels[(y * size + x) * 4 + 3];
        alpha = static_cast<std::uint8_t>(static_cast<float>(alpha) * inside);
      }
    }
  }

  // Has to be asked before Glyph, which takes the icon's entry without looking whether it exists.
  bool Known(const std::string& icon) const {
    if (icons["icons"].HasMember(icon.c_str())) return true;
    std::fprintf(stderr, "bake icons: no icon is called %s\n", icon.c_str());
    return false;
  }

  std::string Glyph(const std::string& icon, float x, float y, float size,
                    const std::string& paint) const {
    std::string body = icons["icons"][icon.c_str()]["body"].GetString();
    const std::string own = "fill=\"currentColor\"";
    // Puts the wanted paint in place of each currentColor fill. The paint must not contain that
    // text itself, or the loop would never end.
    for (size_t at; (at = body.find(own)) != std::string::npos;)
      body.replace(at, own.size(), paint);
    // The icons are drawn on a grid of 512, so a size of 42 units means a scale of 42 / 512 =
    // 0.082.
    return Text("<g transform=\"translate(%g %g) scale(%g)\">", x, y, size / 512) + body + "</g>";
  }

  // The same shapes under another name are the same picture.
  void Add(const std::string& name, const std::string& shapes, float width, float height) {
    // Takes the index that the picture will have if it is new; for known shapes the old index
    // comes back and nothing is drawn.
    const auto [drawn, isNew] = pictures.try_emplace(shapes, sprites.size());
    if (isNew) sprites.push_back({Draw(shapes, width, height)});
    names[name] = drawn->second;
  }

  fs::path content;
  rapidjson::Document icons, tables;
  std::map<std::string, Skin> skins;
  // Only ever appended to, because `pictures` and `names` hold indices into it. `pictures` goes
  // from shape text to index, `names` from the game's name to index.
  std::vector<Sprite> sprites;
  std::map<std::string, size_t> pictures, names;
};

// The order decides who gets a name. Skins come first because Alias needs them, figures before the
// listed icons so that a portrait wins over an icon, and the names found in code last, to fill
// what is left.
IconSet DrawAll(const BakeOptions& options) {
  IconSet icons(options);
  icons.AddSkins();
  icons.AddFigures(options);
  icons.AddListed();
  icons.AddFlags();
  icons.AddDigits();
  icons.AddTold();
  return icons;
}

}  // namespace

int BakeIcons(const BakeOptions& options) {
  // What the pictures are made from. A new input of the bake belongs in this list too.
  const Stamp stamp(
      options, "icons",
      {options.content / "icons", options.content / "ui", "src", options.out / "spec.json",
       options.out / "stamps" / "figures", "build/packages/game-icons/icons.json",
       "tools/bake/BakeIcons.cpp", "tools/bake/Portrait.cpp"});
  if (stamp.Fresh()) return 0;
  DrawAll(options).Write(options.Resources() / "icons");
  // Comes after Write, so a bake that throws on the way isn't marked as done.
  stamp.Done();
  return 0;
}

// Draws everything anew without asking the stamp, and leaves the game's resources as they are.
int ShowIcons(const BakeOptions& options) {
  DrawAll(options).WriteSheet(options.out / "sheets");
  return 0;
}
