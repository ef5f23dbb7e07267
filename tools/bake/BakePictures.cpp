// The large pictures that dialogs fetch from the server, drawn of the figures.
//
// Output: raid/<colour>.png, the dragons.
#include <SDL_image.h>

#include <algorithm>
#include <memory>

#include "Bake.h"

// Draws four portraits through DrawPortrait, wraps each pixel buffer in an SDL surface and saves
// it under the name of its colour. A fresh stamp skips the work, and a picture that can't be saved
// ends the run with 1 before the stamp is marked done.
int BakePictures(const BakeOptions& options) {
  constexpr int kSize = 512;
  constexpr const char* kDragons[][2] = {
      {"red", "Mon_80101"}, {"green", "Mon_80201"}, {"blue", "Mon_80301"}, {"gold", "Mon_80401"}};
  const auto folder = options.out / "raid";
  const Stamp stamp(
      options, "pictures",
      {options.content / "figures", "tools/bake/BakePictures.cpp", "tools/bake/Portrait.cpp"});
  if (stamp.Fresh()) return 0;
  std::filesystem::create_directories(folder);
  for (const auto& [colour, figure] : kDragons) {
    auto pixels = DrawPortrait(options, figure, kSize, {.turn = 35});
    // The surface borrows the memory of pixels, so pixels must stay alive and keep its size until
    // the picture is freed.
    const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> picture(
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), kSize, kSize, 32, kSize * 4,
                                           SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    const auto file = (folder / (std::string(colour) + ".png")).string();
    if (!picture || IMG_SavePNG(picture.get(), file.c_str()) != 0) {
      std::fprintf(stderr, "can't write %s\n", file.c_str());
      return 1;
    }
  }
  stamp.Done();
  return 0;
}
