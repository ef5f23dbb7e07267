#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

// What every step of the bake is told.
struct BakeOptions {
  std::filesystem::path content = "content";
  std::filesystem::path out = "build/baked";
  int jobs = 1;

  std::filesystem::path Resources() const { return out / "resources"; }
  std::filesystem::path Bundles() const { return out / "bundles"; }
};

// Each step answers 0 when its output is complete.
int BakeTables(const BakeOptions& options);
int BakeTexts(const BakeOptions& options);
int BakeFigures(const BakeOptions& options);
int BakeMaps(const BakeOptions& options);
int BakeSounds(const BakeOptions& options);
int BakeIcons(const BakeOptions& options);
int BakePictures(const BakeOptions& options);
int BakePromotions(const BakeOptions& options);
// Draws sheets of all icons with their names under out/sheets, for looking at; no part of "all".
int ShowIcons(const BakeOptions& options);
// Draws the music and lists how loud every sound is, under out/sheets; no part of "all".
int ShowSounds(const BakeOptions& options);
// Prints how a player grows by these tables, for whoever tunes them; no part of "all".
int ShowBalance(const BakeOptions& options);
// Packs what the steps before it left under the out folder, so it runs last.
int BakeBundles(const BakeOptions& options);

// A picture of baked figures, to look at while writing them; the words are told in Sheet.cpp.
int DrawSheet(const BakeOptions& options, std::vector<std::string> words);

struct PortraitView {
  float turn = 25, pitch = 12, roll = 0;  // degrees
  float part = 1;                         // how much of the figure's height is shown, from its top
  float line = 0.022f;                    // the ink line's width, as a part of the picture
  bool leftOnly = false;                  // one of a pair
  bool dressed = false;                   // in what the hero wears by default
};
// One baked figure as a square picture: red, green, blue, opacity.
std::vector<std::uint8_t> DrawPortrait(const BakeOptions& options, const std::string& name,
                                       int size, const PortraitView& view);

// Remembers which inputs a step was last finished with. A step lists all that its output depends
// on, its own source file included:
//   Stamp stamp(options, "icons", {options.content / "icons", "tools/bake/BakeIcons.cpp"});
//   if (stamp.Fresh()) return 0;
//   ...
//   stamp.Done();
class Stamp {
 public:
  Stamp(const BakeOptions& options, const std::string& step,
        const std::vector<std::filesystem::path>& inputs);

  bool Fresh() const;
  void Done() const;

 private:
  std::filesystem::path file;
  std::string hash;
};

std::string ReadText(const std::filesystem::path& file);
// Makes the folders on the way, and replaces the file at once, so that a reader never sees half.
void WriteText(const std::filesystem::path& file, const std::string& text);
// A text as a JSON literal.
std::string JsonText(const std::string& text);
