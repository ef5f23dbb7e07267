// Shows what was baked of the sounds, for who can't listen: a table of how loud each is in the
// game, and pictures of the music over time, its tones from 40 Hz to 16 kHz.
#include <SDL_image.h>
#include <SDL_ttf.h>
#include <rapidjson/document.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cmath>
#include <complex>
#include <cstdio>
#include <memory>
#include <stdexcept>

#include "Bake.h"

namespace fs = std::filesystem;

namespace {

using Samples = std::vector<float>;
constexpr float Pi = 3.14159265f;
// Window has to be a power of two for Transform. At this rate its bins lie about 10.8 Hz apart.
// Hear doesn't resample, so lengths and tones hold for files of 44100 Hz.
constexpr int Rate = 44100, Window = 4096;

// Returns one channel, the mean of the first and the last. In a mono file both are the same
// channel, so its samples stay unchanged.
Samples Hear(const fs::path& path) {
  OggVorbis_File file;
  if (ov_fopen(path.c_str(), &file) != 0) throw std::runtime_error("can't play " + path.string());
  Samples heard;
  float** channels;
  int section;
  // The count is 0 at the end and negative on an error; both end the loop and keep what was
  // decoded so far.
  for (long count; (count = ov_read_float(&file, &channels, 4096, &section)) > 0;) {
    const int last = ov_info(&file, -1)->channels - 1;
    for (long i = 0; i < count; ++i) heard.push_back((channels[0][i] + channels[last][i]) / 2);
  }
  ov_clear(&file);
  return heard;
}

// As loud as it seems to the ear (ITU-R BS.1770), in dB; of an effect the loudest 0.4 s.
float Loudness(Samples heard, bool isMusic) {
  // A second-order filter that remembers its last two inputs and outputs. Its coefficients are
  // already divided by a0, and each signal needs an instance of its own.
  struct Biquad {
    double b0, b1, b2, a1, a2, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double Run(double x) {
      const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
      // The older value has to be moved on before the newer one is overwritten.
      x2 = x1, x1 = x, y2 = y1, y1 = y;
      return y;
    }
  };
  // A shelf that leaves deep tones alone and raises high ones by 4 dB, a factor h of about 1.58.
  const double k = std::tan(M_PI * 1681.97 / Rate), h = std::pow(10, 4.0 / 20),
               band = std::pow(h, 0.4997), n = 1 + k / 0.7072 + k * k;
  Biquad head{(h + band * k / 0.7072 + k * k) / n, 2 * (k * k - h) / n,
              (h - band * k / 0.7072 + k * k) / n, 2 * (k * k - 1) / n,
              (1 - k / 0.7072 + k * k) / n};
  // Despite its name this one takes the lowest tones away: 1, -2, 1 add up to 0, so a constant
  // offset vanishes.
  const double l = std::tan(M_PI * 38.135 / Rate), m = 1 + l / 0.5003 + l * l;
  Biquad low{1, -2, 1, 2 * (l * l - 1) / m, (1 - l / 0.5003 + l * l) / m};
  // Pads short sounds with silence to 0.4 s. That guarantees four blocks, without which
  // blocks.size() - 3 below would be 0 or wrap around.
  heard.resize(std::max<size_t>(heard.size(), Rate * 2 / 5));
  std::vector<double> blocks;
  double sum = 0;
  size_t in = 0;
  for (const float sample : heard) {
    const double value = low.Run(head.Run(sample));
    sum += value * value;
    // Each block holds the mean power of 0.1 s; an unfinished one at the end is dropped.
    if (++in == Rate / 10) blocks.push_back(sum / double(in)), sum = 0, in = 0;
  }
  double loudest = 0, all = 0;
  for (size_t i = 0; i + 4 <= blocks.size(); ++i) {
    // Four blocks make a window of 0.4 s, and the next window starts 0.1 s later. Five blocks give
    // two windows, each counting half in the mean.
    const double block = (blocks[i] + blocks[i + 1] + blocks[i + 2] + blocks[i + 3]) / 4;
    loudest = std::max(loudest, block);
    all += block / double(blocks.size() - 3);
  }
  // The tiny addend keeps the logarithm finite: silence comes out at about -120.7 dB.
  return float(10 * std::log10((isMusic ? all : loudest) + 1e-12) - 0.691);
}

// A Fourier transform in place; the size has to be a power of two. The result isn't scaled, which
// Draw makes up for.
void Transform(std::vector<std::complex<float>>& data) {
  const size_t size = data.size();
  // Sorts the values by their index with its bits reversed: of 8 values, 1 changes places with 4.
  // The test i < j keeps a pair from being swapped back.
  for (size_t i = 1, j = 0; i < size; ++i) {
    size_t bit = size / 2;
    for (; j & bit; bit /= 2) j ^= bit;
    j ^= bit;
    if (i < j) std::swap(data[i], data[j]);
  }
  // Joins neighbouring transforms of half a span into one of the full span, until a single one
  // covers everything.
  for (size_t span = 2; span <= size; span *= 2) {
    const auto turn = std::polar(1.0f, -2 * Pi / float(span));
    for (size_t start = 0; start < size; start += span) {
      std::complex<float> w = 1;
      for (size_t i = start; i < start + span / 2; ++i, w *= turn) {
        const auto odd = data[i + span / 2] * w;
        data[i + span / 2] = data[i] - odd;
        data[i] += odd;
      }
    }
  }
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// The tones over the wave, at that place of the sheet.
void Draw(SDL_Surface* sheet, const Samples& heard, SDL_Rect place) {
  constexpr int waveHigh = 40;
  const auto pixel = [&](int x, int y) -> std::uint32_t& {
    return *reinterpret_cast<std::uint32_t*>(static_cast<char*>(sheet->pixels) +
                                             (place.y + y) * sheet->pitch + (place.x + x) * 4);
  };
  const int tones = place.h - waveHigh;
  for (int x = 0; x < place.w; ++x) {
    // Multiplying before dividing makes each column end exactly where the next begins, so no
    // sample is left out of the peaks.
    const size_t start = heard.size() * size_t(x) / size_t(place.w),
                 end = heard.size() * size_t(x + 1) / size_t(place.w);
    float peak = 0;
    for (size_t i = start; i < end; ++i) peak = std::max(peak, std::fabs(heard[i]));
    // A silent column still gets a line one pixel high; a peak of 0.5 reaches 10 pixels up and
    // down.
    for (int y = 0; y < waveHigh; ++y)
      if (std::abs(y - waveHigh / 2) <= int(peak * waveHigh / 2))
        pixel(x, tones + y) = SDL_MapRGB(sheet->format, 120, 200, 255);
    std::vector<std::complex<float>> data(Window);
    // The window fades to 0 at both ends, so cutting a piece out of the music adds no false tones.
    // Past the end of the sound the data stays 0.
    for (size_t i = 0; i < Window && start + i < heard.size(); ++i)
      data[i] = heard[start + i] * (0.5f - 0.5f * std::cos(2 * Pi * float(i) / Window));
    Transform(data);
    for (int y = 0; y < tones; ++y) {
      // Equal steps down are equal ratios: the top row is 16 kHz, the middle one 40 * 20 = 800 Hz.
      // The highest bin is 1486, inside the useful half of the 4096.
      const float hz = 40 * std::pow(400.0f, 1 - float(y) / float(tones));
      const auto bin = size_t(hz * Window / Rate);
      // The fading window leaves a full sine a quarter of Window high, so the factor 4 brings it
      // to 0 dB.
      const float level = 20 * std::log10(std::abs(data[bin]) / Window * 4 + 1e-6f);
      // -75 dB and less is dark blue, -15 dB and more is yellow; halfway, part 0.5 gives red 204,
      // green 63, blue 45.
      const float part = std::clamp((level + 75) / 60, 0.0f, 1.0f);
      pixel(x, y) = SDL_MapRGB(sheet->format, Uint8(255 * std::min(1.0f, part * 1.6f)),
                               Uint8(255 * part * part), Uint8(90 * (1 - part)));
    }
  }
}

}  // namespace

int ShowSounds(const BakeOptions& options) {
  const fs::path folder = options.out / "sounds";
  rapidjson::Document index;
  index.Parse(ReadText(folder / "sounds.json").c_str());
  if (!index.IsArray()) throw std::runtime_error("bake the sounds first");
  if (TTF_Init() != 0) throw std::runtime_error(TTF_GetError());
  TTF_Font* font = TTF_OpenFont("/usr/share/fonts/truetype/noto/NotoSans-Regular.ttf", 15);
  if (!font) throw std::runtime_error(TTF_GetError());

  constexpr int wide = 620, high = 210, columns = 2;
  std::vector<std::pair<std::string, Samples>> music;
  std::vector<std::pair<float, std::string>> lines;
  for (const auto& sound : index.GetArray()) {
    const std::string id = sound["id"].GetString(), category = sound["category"].GetString();
    Samples heard = Hear(folder / sound["file"].GetString());
    const bool isMusic = category == "BGM";
    // The game's volume counts as decibels on top: 0.5 takes off about 6. Its floor of 0.001 stops
    // at -60 dB, since 0 has no logarithm.
    const float played =
        Loudness(heard, isMusic) + 20 * std::log10(std::max(0.001f, sound["volume"].GetFloat()));
    char line[200];
    std::snprintf(line, sizeof line, "%6.1f dB  %6.2f s  %-7s %s\n", played,
                  double(heard.size()) / Rate, category.c_str(), id.c_str());
    lines.emplace_back(played, line);
    // Moves the samples away, so this has to stay behind the line that prints their length.
    if (isMusic) music.emplace_back(id, std::move(heard));
  }
  // Sorting from the back puts the loudest first.
  std::sort(lines.rbegin(), lines.rend());
  std::string table;
  for (const auto& [level, line] : lines) table += line;
  WriteText(options.out / "sheets/loudness.txt", table);

  const int rows = int(music.size() + columns - 1) / columns;
  // Draw writes whole 32-bit pixels, so the sheet needs four bytes each.
  const Surface sheet(SDL_CreateRGBSurfaceWithFormat(0, columns * (wide + 10), rows * high, 32,
                                                     SDL_PIXELFORMAT_RGBA32),
                      SDL_FreeSurface);
  SDL_FillRect(sheet.get(), nullptr, SDL_MapRGB(sheet->format, 20, 20, 30));
  for (int i = 0; i < int(music.size()); ++i) {
    // The blit takes only the corner from this rectangle; the size of the label comes from its own
    // surface.
    SDL_Rect place{i % columns * (wide + 10), i / columns * high, 0, 0};
    const Surface label(
        TTF_RenderUTF8_Blended(font, music[size_t(i)].first.c_str(), {255, 255, 255, 255}),
        SDL_FreeSurface);
    SDL_BlitSurface(label.get(), nullptr, sheet.get(), &place);
    // The drawing starts 22 pixels down, below the label, and ends 6 above the next row.
    Draw(sheet.get(), music[size_t(i)].second,
         {i % columns * (wide + 10), i / columns * high + 22, wide, high - 28});
  }
  IMG_SavePNG(sheet.get(), (options.out / "sheets/music.png").c_str());
  TTF_CloseFont(font);
  std::printf("sounds: a sheet and a table in %s\n", (options.out / "sheets").c_str());
  return 0;
}
