// Reads figures and skeletons from their texts.
//
//   colour NAME #rrggbb                     for all figures
//   part NAME                               shapes to be used in figures
//   figure NAME [: PARENT]                  a parent gives everything, shapes by group
//     skeleton KIND | size N | vertices N | value KEY TEXT | colour NAME #rrggbb
//     bone NAME x y z                       where the build differs
//     anchor NAME | piece                   a rigid or skinned piece of an outfit
//     group NAME                            names the shapes that follow
//     drop GROUP...                         leaves out inherited groups
//     use PART [colour=colour]... [at x y z] [scale n] [bone NAME] [turn x y z]
//     ball COLOUR BONE x y z r [ry rz]
//     tube COLOUR BONE x y z x y z r [r]
//     box COLOUR BONE x y z hx hy hz [round]
//     ring COLOUR BONE x y z radius thickness
//     cone COLOUR BONE x y z height r r     from its foot up
//     gem COLOUR BONE x y z rx ry rz
//     star COLOUR BONE x y z radius depth points
//       each with: blend n, own NAME, paint, cut, mirror, turn x y z, stretch x y z, round n,
//       glow n, node NAME
//
//   outfit GRADE NUMBER PIECE...              one piece for each place, all in the same colours:
//     colour NAME #rrggbb | motif PART        weapon, shield, body, head, gloves, shoes, ring,
//     charm;
//                                             - leaves a place out
//   spot PLACE WORDS                          how "use" puts a motif on that place
//
//   skeleton KIND [: PARENT]
//     joint NAME PARENT x y z
//     anchor NAME BONE x y z [turn x y z]
//     clip NAME as CLIP
//     clip NAME seconds [loop]
//       event percent CALL
//       BONE turn|move|size  percent x y z  ...
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <set>
#include <sstream>
#include <stdexcept>

#include "Bake.h"
#include "Figure.h"

namespace {

using Words = std::vector<std::string>;

struct Entry {
  Words words;
  std::string place;
};

struct Block {
  std::string parent, place;
  std::vector<Entry> entries;
};

struct Library {
  std::map<std::string, Block> parts, figures, skeletons;
  std::vector<std::string> order;
  std::map<std::string, std::string> colours;
  std::map<std::string, Words> spots;  // where a set's motif sits on each piece of an outfit
  std::vector<std::pair<Entry, std::vector<Entry>>> outfits;
};

[[noreturn]] void Fail(const Entry& entry, const std::string& what) {
  throw std::runtime_error(entry.place + ": " + what);
}

// Walks over the words of one line.
class Line {
 public:
  explicit Line(const Entry& entry) : entry(entry) {}

  bool More() const { return next < entry.words.size(); }
  bool NumberNext() const {
    if (!More()) return false;
    const char c = entry.words[next][0];
    return (c >= '0' && c <= '9') || c == '-' || c == '.' || c == '+';
  }
  const std::string& Word() {
    if (!More()) Fail(entry, "the line ends too early");
    return entry.words[next++];
  }
  float Number() {
    const std::string& word = Word();
    char* end = nullptr;
    const float value = std::strtof(word.c_str(), &end);
    if (*end) Fail(entry, "not a number: " + word);
    return value;
  }
  float NumberOr(float value) { return NumberNext() ? Number() : value; }
  glm::vec3 Three() {
    const float x = Number(), y = Number();
    return {x, y, Number()};
  }

  const Entry& entry;

 private:
  size_t next = 0;
};

glm::vec3 Colour(const Entry& entry, const std::string& text) {
  unsigned value = 0;
  if (text.size() != 7 || std::sscanf(text.c_str(), "#%6x", &value) != 1)
    Fail(entry, "not a colour: " + text);
  const glm::vec3 shown(value >> 16, value >> 8 & 255, value & 255);
  return glm::pow(shown / 255.0f, glm::vec3(2.2f));
}

glm::quat Turn(glm::vec3 degrees) {
  const glm::vec3 r = glm::radians(degrees);
  return glm::angleAxis(r.y, glm::vec3(0, 1, 0)) * glm::angleAxis(r.x, glm::vec3(1, 0, 0)) *
         glm::angleAxis(r.z, glm::vec3(0, 0, 1));
}

std::string OtherSide(std::string bone) {
  if (!bone.empty() && bone.back() == 'L')
    bone.back() = 'R';
  else if (!bone.empty() && bone.back() == 'R')
    bone.back() = 'L';
  return bone;
}

Shape Mirrored(Shape shape) {
  shape.at.x = -shape.at.x;
  shape.turn = glm::quat(shape.turn.w, shape.turn.x, -shape.turn.y, -shape.turn.z);
  shape.boneName = OtherSide(shape.boneName);
  if (!shape.own.empty()) shape.own += "'";
  return shape;
}

const std::map<std::string, ShapeKind> kinds = {
    {"ball", ShapeKind::Ball}, {"tube", ShapeKind::Tube}, {"box", ShapeKind::Box},
    {"ring", ShapeKind::Ring}, {"cone", ShapeKind::Cone}, {"gem", ShapeKind::Gem},
    {"star", ShapeKind::Star}};

void ReadShape(ShapeKind kind, Line& line, const std::string& group, std::vector<Shape>& out) {
  Shape shape;
  shape.kind = kind;
  shape.group = group;
  shape.colourName = line.Word();
  shape.boneName = line.Word();
  shape.at = line.Three();
  switch (kind) {
    case ShapeKind::Ball:
    case ShapeKind::Gem:
      shape.size.x = line.Number();
      shape.size.y = line.NumberOr(shape.size.x);
      shape.size.z = line.NumberOr(shape.size.x);
      break;
    case ShapeKind::Tube: {
      const glm::vec3 to = line.Three();
      const float r = line.Number(), r2 = line.NumberOr(r);
      const glm::vec3 way = to - shape.at;
      const float length = glm::length(way);
      shape.size = {length, r, r2};
      const glm::vec3 up(0, 1, 0), d = length > 1e-6f ? way / length : up;
      shape.turn = d.y < -0.9999f
                       ? glm::quat(0, 1, 0, 0)
                       : glm::normalize(glm::quat(1 + glm::dot(up, d), glm::cross(up, d)));
      break;
    }
    case ShapeKind::Box:
      shape.size = line.Three();
      shape.round = line.NumberOr(0.3f * std::min({shape.size.x, shape.size.y, shape.size.z}));
      break;
    case ShapeKind::Ring:
      shape.size.x = line.Number();
      shape.size.y = line.Number();
      break;
    case ShapeKind::Cone:
    case ShapeKind::Star:
      shape.size = line.Three();
      shape.round = 0.01f;
      break;
  }
  bool mirror = false;
  while (line.More()) {
    const std::string& word = line.Word();
    if (word == "blend")
      shape.blend = line.Number();
    else if (word == "own")
      shape.own = line.Word();
    else if (word == "node")
      shape.node = line.Word();
    else if (word == "paint")
      shape.paint = true;
    else if (word == "cut")
      shape.cut = true;
    else if (word == "mirror")
      mirror = true;
    else if (word == "turn")
      shape.turn = Turn(line.Three()) * shape.turn;
    else if (word == "stretch")
      shape.stretch = line.Three();
    else if (word == "round")
      shape.round = line.Number();
    else if (word == "glow")
      shape.glow = line.Number();
    else
      Fail(line.entry, "unknown word " + word);
  }
  out.push_back(shape);
  if (mirror) out.push_back(Mirrored(shape));
}

void ReadFigure(const Library& library, const Block& block, Figure& figure, int depth = 0);

void UsePart(const Library& library, Line& line, const std::string& group, int depth,
             std::vector<Shape>& out) {
  const auto part = library.parts.find(line.Word());
  if (part == library.parts.end()) Fail(line.entry, "no such part");
  Figure inner;
  ReadFigure(library, part->second, inner, depth + 1);
  std::map<std::string, std::string> colours;
  glm::vec3 at{};
  glm::quat turn{1, 0, 0, 0};
  float scale = 1;
  bool mirror = false;
  std::string bone, node;
  while (line.More()) {
    const std::string& word = line.Word();
    if (const size_t is = word.find('='); is != std::string::npos)
      colours[word.substr(0, is)] = word.substr(is + 1);
    else if (word == "at")
      at = line.Three();
    else if (word == "turn")
      turn = Turn(line.Three());
    else if (word == "scale")
      scale = line.Number();
    else if (word == "bone")
      bone = line.Word();
    else if (word == "node")
      node = line.Word();
    else if (word == "mirror")
      mirror = true;
    else
      Fail(line.entry, "unknown word " + word);
  }
  for (Shape shape : inner.shapes) {
    shape.group = group;
    shape.at = at + turn * (shape.at * scale);
    shape.turn = turn * shape.turn;
    shape.size *= shape.kind == ShapeKind::Star ? glm::vec3(scale, scale, 1) : glm::vec3(scale);
    shape.round *= scale;
    shape.blend *= scale;
    if (!bone.empty()) shape.boneName = bone;
    if (!node.empty()) shape.node = node;
    if (const auto other = colours.find(shape.colourName); other != colours.end())
      shape.colourName = other->second;
    out.push_back(shape);
    if (mirror) out.push_back(Mirrored(shape));
  }
}

void ReadFigure(const Library& library, const Block& block, Figure& figure, int depth) {
  if (depth > 20) throw std::runtime_error(block.place + ": inherits from itself");
  if (!block.parent.empty()) {
    const auto parent = library.figures.find(block.parent);
    if (parent == library.figures.end())
      throw std::runtime_error(block.place + ": no figure " + block.parent);
    ReadFigure(library, parent->second, figure, depth + 1);
  }
  std::string group;
  std::set<std::string> replaced;
  for (const Entry& entry : block.entries) {
    Line line(entry);
    const std::string& word = line.Word();
    if (const auto kind = kinds.find(word); kind != kinds.end()) {
      ReadShape(kind->second, line, group, figure.shapes);
    } else if (word == "use") {
      UsePart(library, line, group, depth, figure.shapes);
    } else if (word == "group") {
      // A group that a parent has too takes its place.
      group = line.Word();
      if (replaced.insert(group).second)
        std::erase_if(figure.shapes, [&](const Shape& s) { return s.group == group; });
    } else if (word == "drop") {
      while (line.More()) {
        const std::string& gone = line.Word();
        std::erase_if(figure.shapes, [&](const Shape& s) { return s.group == gone; });
      }
    } else if (word == "colour") {
      const std::string& name = line.Word();
      // Another colour's name is looked up at the end, so that whoever inherits can change it.
      figure.colourTexts[name] = line.Word();
    } else if (word == "skeleton") {
      figure.skeleton = line.Word();
    } else if (word == "size") {
      figure.size = line.Number();
    } else if (word == "vertices") {
      figure.vertices = static_cast<int>(line.Number());
    } else if (word == "value") {
      const std::string& key = line.Word();
      figure.values[key] = line.Word();
    } else if (word == "bone") {
      const std::string& name = line.Word();
      figure.bones[name] = line.Three();
    } else if (word == "anchor") {
      figure.anchor = line.Word();
      figure.piece = true;
    } else if (word == "piece") {
      figure.piece = true;
    } else {
      Fail(entry, "unknown word " + word);
    }
  }
}

void ReadSkeleton(const Library& library, const Block& block, Skeleton& skeleton) {
  if (!block.parent.empty()) {
    const auto parent = library.skeletons.find(block.parent);
    if (parent == library.skeletons.end())
      throw std::runtime_error(block.place + ": no skeleton " + block.parent);
    ReadSkeleton(library, parent->second, skeleton);
  }
  Clip* clip = nullptr;
  for (const Entry& entry : block.entries) {
    Line line(entry);
    const std::string& word = line.Word();
    if (word == "joint" || word == "anchor") {
      Bone bone;
      bone.name = line.Word();
      const std::string& parent = line.Word();
      bone.parent = skeleton.Find(parent);
      if (bone.parent < 0 && parent != "-") Fail(entry, "no joint " + parent);
      bone.at = line.Three();
      bone.anchor = word == "anchor";
      if (line.More()) {
        line.Word();
        bone.turn = line.Three();
      }
      if (const int known = skeleton.Find(bone.name); known >= 0)
        skeleton.bones[known] = bone;
      else
        skeleton.bones.push_back(bone);
    } else if (word == "clip") {
      const std::string name = line.Word();
      if (entry.words.size() == 4 && entry.words[2] == "as") {
        const auto like = std::find_if(skeleton.clips.begin(), skeleton.clips.end(),
                                       [&](const Clip& c) { return c.name == entry.words[3]; });
        if (like == skeleton.clips.end()) Fail(entry, "no clip " + entry.words[3]);
        Clip copy = *like;
        copy.name = name;
        std::erase_if(skeleton.clips, [&](const Clip& c) { return c.name == name; });
        skeleton.clips.push_back(std::move(copy));
        clip = nullptr;
        continue;
      }
      std::erase_if(skeleton.clips, [&](const Clip& c) { return c.name == name; });
      clip = &skeleton.clips.emplace_back();
      clip->name = name;
      clip->length = line.Number();
      clip->loop = line.More();
    } else if (!clip) {
      Fail(entry, "unknown word " + word);
    } else if (word == "event") {
      const float time = line.Number() / 100 * clip->length;
      clip->events.push_back({time, line.Word()});
    } else {
      if (skeleton.Find(word) < 0) Fail(entry, "no joint " + word);
      ClipTrack track{word, line.Word()[0], {}};
      while (line.More()) {
        const float time = line.Number() / 100 * clip->length;
        track.keys.push_back({time, line.Three()});
      }
      if (track.keys.empty()) Fail(entry, "a track without keys");
      clip->tracks.push_back(track);
    }
  }
}

// An outfit becomes a figure for each place: the piece's plain form, the ornaments of its grade and
// the set's own motif, where the parts of the outfit's file have a spot for them.
void ReadOutfit(const Entry& entry, const std::vector<Entry>& rows, Library& library) {
  struct Place {
    const char *letter, *name;
    int number;
  };
  constexpr Place places[] = {{"W", "weapon", 0}, {"SW", "shield", 100}, {"B", "body", 200},
                              {"H", "head", 300}, {"G", "gloves", 400},  {"S", "shoes", 500},
                              {"A", "ring", 600}, {"A", "charm", 650}};
  Line line(entry);
  line.Word();
  const int grade = static_cast<int>(line.Number()), number = static_cast<int>(line.Number());
  for (const Place& place : places) {
    if (!line.More()) break;
    const std::string& form = line.Word();
    if (form == "-") continue;
    Block block;
    block.parent = form;
    block.place = entry.place;
    auto use = [&](const std::string& part) {
      if (library.parts.count(part)) block.entries.push_back({{"use", part}, entry.place});
    };
    for (const Entry& row : rows) {
      if (row.words[0] == "motif") {
        const auto spot = library.spots.find(place.name);
        if (spot == library.spots.end()) continue;
        Entry put{{"use", row.words.at(1)}, row.place};
        put.words.insert(put.words.end(), spot->second.begin(), spot->second.end());
        block.entries.push_back(put);
      } else {
        block.entries.push_back(row);
      }
    }
    block.entries.push_back({{"group", "grade"}, entry.place});
    use(std::string(place.name) + "_grade_" + std::to_string(grade));
    const std::string name = std::string("EQ_") + place.letter + "_" +
                             std::to_string(10000 + grade * 1000 + place.number + number);
    if (!library.figures.emplace(name, block).second) Fail(entry, name + " is there twice");
    library.order.push_back(name);
  }
}

void ReadFile(const std::filesystem::path& file, Library& library) {
  std::istringstream text(ReadText(file));
  std::string row;
  Block* block = nullptr;
  std::vector<Entry>* entries = nullptr;
  for (int number = 1; std::getline(text, row); ++number) {
    Entry entry;
    entry.place = file.filename().string() + ":" + std::to_string(number);
    std::istringstream words(row);
    for (std::string word; words >> word;) {
      if (word == "#" || word == "//") break;
      entry.words.push_back(word);
    }
    if (entry.words.empty()) continue;
    const std::string& first = entry.words[0];
    const bool indented = row[0] == ' ' || row[0] == '\t';
    if (indented) {
      if (!entries) Fail(entry, "belongs to nothing");
      entries->push_back(entry);
    } else if (first == "colour" && entry.words.size() == 3) {
      library.colours[entry.words[1]] = entry.words[2];
    } else if ((first == "part" || first == "figure" || first == "skeleton") &&
               (entry.words.size() == 2 || (entry.words.size() == 4 && entry.words[2] == ":"))) {
      auto& blocks = first == "part"     ? library.parts
                     : first == "figure" ? library.figures
                                         : library.skeletons;
      if (blocks.count(entry.words[1])) Fail(entry, entry.words[1] + " is there twice");
      block = &blocks[entry.words[1]];
      block->place = entry.place;
      if (entry.words.size() == 4) block->parent = entry.words[3];
      if (first == "figure") library.order.push_back(entry.words[1]);
      entries = &block->entries;
    } else if (first == "outfit") {
      entries = &library.outfits.emplace_back(entry, std::vector<Entry>()).second;
    } else if (first == "spot" && entry.words.size() > 2) {
      library.spots[entry.words[1]] = Words(entry.words.begin() + 2, entry.words.end());
    } else {
      Fail(entry, "unknown word " + first);
    }
  }
}

// Gives every shape its colour and its bone.
void Resolve(const Library& library, const Skeleton& skeleton, const Block& block, Figure& figure) {
  auto fail = [&](const std::string& what) {
    throw std::runtime_error(block.place + ": " + figure.name + ": " + what);
  };
  std::set<std::string> solid;
  for (const Shape& shape : figure.shapes)
    if (!shape.paint && !shape.cut) solid.insert(shape.own);
  for (Shape& shape : figure.shapes) {
    // Paint that was mirrored on a shape in the middle belongs to that very shape.
    while (!solid.count(shape.own) && !shape.own.empty() && shape.own.back() == '\'')
      shape.own.pop_back();
    if (!solid.count(shape.own)) fail("nothing to paint or cut in " + shape.own);
    std::string name = shape.colourName;
    for (int i = 0; i < 8 && name[0] != '#'; ++i) {
      const auto own = figure.colourTexts.find(name);
      const auto common = library.colours.find(name);
      if (own != figure.colourTexts.end())
        name = std::string(own->second);
      else if (common != library.colours.end())
        name = common->second;
      else
        fail("no colour " + name);
    }
    shape.colour = Colour({{}, block.place}, name);
    shape.bone = shape.boneName == "-" ? 0 : skeleton.Find(shape.boneName);
    if (shape.bone < 0) fail("no bone " + shape.boneName);
  }
}

}  // namespace

int Skeleton::Find(const std::string& bone) const {
  for (size_t i = 0; i < bones.size(); ++i)
    if (bones[i].name == bone) return static_cast<int>(i);
  return -1;
}

FigureSet ReadFigures(const std::string& folder) {
  Library library;
  std::vector<std::filesystem::path> files;
  for (const auto& entry : std::filesystem::directory_iterator(folder))
    if (entry.path().extension() == ".txt") files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  for (const auto& file : files) ReadFile(file, library);
  for (const auto& [entry, rows] : library.outfits) ReadOutfit(entry, rows, library);

  FigureSet set;
  for (const auto& [name, block] : library.skeletons) {
    Skeleton& skeleton = set.skeletons[name];
    skeleton.name = name;
    ReadSkeleton(library, block, skeleton);
  }
  for (const std::string& name : library.order) {
    // A name in small letters is only there to inherit from.
    if (name[0] >= 'a' && name[0] <= 'z') continue;
    const Block& block = library.figures[name];
    Figure figure;
    ReadFigure(library, block, figure);
    figure.name = name;
    const auto skeleton = set.skeletons.find(figure.skeleton);
    if (skeleton == set.skeletons.end())
      throw std::runtime_error(block.place + ": no skeleton " + figure.skeleton);
    Resolve(library, skeleton->second, block, figure);
    set.figures.push_back(std::move(figure));
  }
  return set;
}
