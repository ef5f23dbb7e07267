/*
 * The command line of the baking tool. Requests with arguments of their own, a sheet or the work
 * on translations, are handled first and end the program. Otherwise the words are gathered as
 * options and names of steps, and the chosen steps run until one fails.
 */
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <thread>

#include "Bake.h"
#include "Texts.h"

namespace {

struct Step {
  const char* name;
  int (*run)(const BakeOptions&);
  // False for steps that run only when they are named, not with "all".
  bool partOfAll = true;
};

// Steps run in this order, whatever their order on the command line.
constexpr Step steps[] = {
    {"tables", BakeTables},
    {"texts", BakeTexts},
    {"figures", BakeFigures},
    {"maps", BakeMaps},
    {"sounds", BakeSounds},
    {"icons", BakeIcons},
    {"pictures", BakePictures},
    {"promotions", BakePromotions},
    {"bundles", BakeBundles},
    {"icon-sheets", ShowIcons, false},
    {"sound-sheets", ShowSounds, false},
    {"balance", ShowBalance, false},
};

int Usage() {
  std::fprintf(stderr,
               "usage: bake STEP... [--out DIR] [--jobs N]\n"
               "       bake texts --todo DE | --add DE FILE\nsteps: all");
  for (const Step& step : steps) std::fprintf(stderr, " %s", step.name);
  std::fprintf(stderr, "\n");
  return 2;
}

}  // namespace

int main(int argc, char** argv) {
  BakeOptions options;
  // hardware_concurrency may return 0 when the number isn't known.
  options.jobs = std::max(1u, std::thread::hardware_concurrency());
  try {
    if (argc > 2 && std::string(argv[1]) == "sheet")
      return DrawSheet(options, std::vector<std::string>(argv + 2, argv + argc));
    // Stays empty with fewer than three arguments, so argv[3] exists wherever `what` is set. An
    // --add without its file falls through to the usage text.
    const std::string what = argc > 3 && argv[1] == std::string("texts") ? argv[2] : "";
    if (what == "--todo") return ShowTodo(options.content, argv[3]);
    if (what == "--add" && argc > 4) return AddTranslations(options.content, argv[3], argv[4]);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "bake %s: %s\n", argv[1], error.what());
    return 1;
  }
  std::vector<std::string> wanted;
  for (int i = 1; i < argc; ++i) {
    const std::string word = argv[i];
    // An option at the very end has no value and ends in Usage.
    if (word == "--out" && i + 1 < argc) {
      options.out = argv[++i];
    } else if (word == "--jobs" && i + 1 < argc) {
      // atoi gives 0 for what is no number, which becomes one job.
      options.jobs = std::max(1, std::atoi(argv[++i]));
    } else if (word == "all" || std::any_of(std::begin(steps), std::end(steps),
                                            [&](const Step& s) { return word == s.name; })) {
      wanted.push_back(word);
    } else {
      return Usage();
    }
  }
  if (wanted.empty()) return Usage();

  // Walking the table instead of `wanted` runs a step once even if it was named twice or along
  // with "all".
  for (const Step& step : steps) {
    if (std::none_of(wanted.begin(), wanted.end(), [&](const std::string& w) {
          return w == step.name || (w == "all" && step.partOfAll);
        }))
      continue;
    try {
      // The first status other than 0 ends the run and becomes the exit code.
      if (const int status = step.run(options)) return status;
    } catch (const std::exception& error) {
      std::fprintf(stderr, "bake %s: %s\n", step.name, error.what());
      return 1;
    }
  }
  return 0;
}
