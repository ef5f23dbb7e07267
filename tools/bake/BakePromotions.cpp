// The advertisements that the local server hands out, for games that nobody has made.
//
// Output: promotions/games.json, and for each of them NAME_icon.png, NAME_banner.png, NAME_full.png
// and the film NAME.ogv.
#include <theora/theoraenc.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>

#include "Bake.h"
#include "engine/json/JsonValue.h"
#include "engine/math/Color.h"
#include "engine/render/Picture.h"

namespace fs = std::filesystem;
using engine::Color;
using engine::JsonValue;
using engine::Picture;
using glm::vec2;
using glm::vec4;

namespace {

// Composes scenes of rays and figures for each game in a list, and encodes them as PNG stills and
// as a Theora film with Vorbis music. Painter draws a scene for a given size and moment and keeps
// its portraits, so one Painter serves all games and frames. Film passes scenes to Encode, gathers
// the packets into pages through Stream, and weaves in the pages that Music cut from a finished
// sound file. That file has to be baked beforehand, because it's read from the output folder.
constexpr int kFilmRate = 12, kFilmSeconds = 12;
constexpr glm::ivec2 kFilmSize(368, 656);  // whole blocks of 16

// Gives the colour multiplied by its alpha, and full transparency outside the picture, so that
// Paste can mix neighbours without fringes and borders fade out. A pixel of (200, 100, 0) with
// alpha 51 becomes (40, 20, 0, 51).
vec4 ColourAt(const Picture& picture, int x, int y) {
  if (x < 0 || y < 0 || x >= picture.width || y >= picture.height) return vec4(0);
  const auto* pixel = &picture.pixels[(size_t(y) * picture.width + x) * 4];
  return vec4(vec4(pixel[0], pixel[1], pixel[2], 255) * (pixel[3] / 255.0f));
}

// Goes over the target's pixels and looks up where each comes from, so that turning or enlarging
// leaves no holes. The loops cover a square that reaches half the scaled diagonal from the centre,
// enough for any tilt, cut to the target's borders.
void Paste(Picture& into, const Picture& picture, vec2 centre, float scale = 1, float tilt = 0) {
  const float reach = glm::length(vec2(picture.width, picture.height)) * 0.5f * scale;
  const vec2 along(std::cos(tilt) / scale, std::sin(tilt) / scale);
  for (int y = std::max(0, int(centre.y - reach)); y < std::min(into.height, int(centre.y + reach));
       ++y)
    for (int x = std::max(0, int(centre.x - reach));
         x < std::min(into.width, int(centre.x + reach)); ++x) {
      const vec2 from = vec2(x, y) + 0.5f - centre;
      // Turns the offset back by tilt and divides it by scale. The halves convert between pixel
      // centres and indices, so an unturned, unscaled picture centred on a whole pixel is read
      // exactly if its sides are even.
      const vec2 at =
          vec2(from.x * along.x + from.y * along.y, from.y * along.x - from.x * along.y) +
          vec2(picture.width, picture.height) * 0.5f - 0.5f;
      const vec2 low = glm::floor(at), part = at - low;
      const int left = int(low.x), top = int(low.y);
      const vec4 colour = glm::mix(
          glm::mix(ColourAt(picture, left, top), ColourAt(picture, left + 1, top), part.x),
          glm::mix(ColourAt(picture, left, top + 1), ColourAt(picture, left + 1, top + 1), part.x),
          part.y);
      if (colour.a <= 0) continue;
      auto& pixel = into.At(x, y);
      // The colour already carries its alpha, so only the old pixel is weighted: 200 under half
      // transparent white of 128 gives 99.6 + 128 + 0.5, stored as 228.
      pixel = glm::u8vec4(glm::min(vec4(pixel) * (1 - colour.a / 255) + colour + 0.5f, 255.0f));
    }
}

class Painter {
 public:
  explicit Painter(const BakeOptions& options) : options(options) {}

  // Without words: one picture is for players of all languages.
  Picture Draw(const JsonValue& game, int width, int height, float time = 0) {
    const vec2 size(width, height);
    const bool wide = width > height * 2, high = height > width;
    const vec2 sun = size * vec2(0.5f, high ? 0.52f : 0.55f);
    Picture picture = Rays(game["rays"], width, height, sun, time);
    // Negative because y grows downwards. At time 0 the figures stand still; the number shifts the
    // phase so that they don't hop together.
    const auto hop = [&](int number) {
      return -std::abs(std::sin(time * 3.6f + float(number))) * (time > 0 ? 0.05f * height : 0);
    };
    const auto figure = [&](int number, vec2 at, float part) {
      const int side = int(std::lround(part * std::min(width, height)));
      Paste(picture, Figure(game["figures"][number].Text(), side), at + vec2(0, hop(number)), 1,
            time > 0 ? 0.07f * std::sin(time * 3.6f + float(number) * 2) : 0);
    };
    if (wide) {
      for (const auto& [number, place] : {std::pair(1, 0.12f), {2, 0.31f}, {1, 0.69f}, {2, 0.88f}})
        figure(number, size * vec2(place, 0.56f), 0.8f);
      // What is pasted later covers what is there, so figure 0 comes after its neighbours, here
      // and in the high layout.
      figure(0, sun, 1);
      constexpr int kLine = 5;
      for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
          if (std::min({x, y, width - 1 - x, height - 1 - y}) < kLine)
            picture.At(x, y) = {0x2B, 0x21, 0x40, 255};
    } else if (high) {
      figure(1, size * vec2(0.27f, 0.4f), 0.5f);
      figure(2, size * vec2(0.73f, 0.4f), 0.5f);
      figure(0, size * vec2(0.5f, 0.59f), 0.8f);
    } else {
      figure(0, sun, 0.94f);
    }
    return picture;
  }

 private:
  static Picture Rays(const JsonValue& colours, int width, int height, vec2 from, float time) {
    // A whole number, so that the rays close where atan2 leaps from pi to -pi.
    constexpr float kRays = 12;
    const auto read = [](const JsonValue& text) {
      const Color colour = Color::Parse(text.Text()).value_or(Color());
      return vec4(colour.r, colour.g, colour.b, 1);
    };
    const vec4 bright = read(colours[0]), dark = read(colours[1]);
    Picture picture(width, height);
    for (int y = 0; y < height; ++y)
      for (int x = 0; x < width; ++x) {
        const vec2 way = vec2(x, y) - from;
        const float length = glm::length(way);
        const float wave = std::sin(std::atan2(way.y, way.x) * kRays + time * 1.5f);
        // Near the edge of a ray, wave * length / kRays is about the distance to it in pixels, so
        // the colours blend over roughly one pixel at any radius. 120 pixels out, a wave of 0.02
        // gives 0.2 + 0.5 = 0.7 of the dark colour.
        const float ray = glm::clamp(wave * length / kRays + 0.5f, 0.0f, 1.0f);
        const float glow = std::max(0.0f, 1 - length / (0.5f * std::min(width, height)));
        const vec4 colour = glm::mix(glm::mix(bright, dark, ray), vec4(1), glow * 0.7f);
        picture.At(x, y) = glm::u8vec4(colour * 255.0f + 0.5f);
      }
    return picture;
  }

  const Picture& Figure(const std::string& name, int side) {
    // A width of 0 marks an entry not drawn yet. The side is part of the key because layouts ask
    // for different sizes, while a film asks for the same ones in every frame.
    Picture& known = figures[{name, side}];
    if (known.width == 0) {
      known = Picture(side, side);
      known.pixels = DrawPortrait(options, name, side, {});
    }
    return known;
  }

  const BakeOptions& options;
  std::map<std::pair<std::string, int>, Picture> figures;
};

// Puts packets into the pages of one stream.
class Stream {
 public:
  explicit Stream(int serial) { ogg_stream_init(&state, serial); }
  ~Stream() { ogg_stream_clear(&state); }
  // The state owns buffers that the destructor frees, so a copy would free them twice.
  Stream(const Stream&) = delete;

  void Add(ogg_packet& packet) { ogg_stream_packetin(&state, &packet); }
  // With all set, even a partly filled page is forced out; otherwise packets wait until enough
  // have gathered. A page points into the stream's own memory, so it's copied before the next
  // call.
  std::string Pages(bool all) {
    std::string out;
    ogg_page page;
    while (all ? ogg_stream_flush(&state, &page) : ogg_stream_pageout(&state, &page)) {
      out.append(reinterpret_cast<char*>(page.header), size_t(page.header_len));
      out.append(reinterpret_cast<char*>(page.body), size_t(page.body_len));
    }
    return out;
  }

 private:
  ogg_stream_state state;
};

// The first seconds of a finished piece of music, page by page.
std::vector<std::string> Music(const fs::path& file, double seconds) {
  const std::string bytes = ReadText(file);
  ogg_sync_state sync;
  ogg_sync_init(&sync);
  std::copy(bytes.begin(), bytes.end(), ogg_sync_buffer(&sync, long(bytes.size())));
  ogg_sync_wrote(&sync, long(bytes.size()));
  std::vector<std::string> pages;
  ogg_page page;
  // A page's position is the sample count at its end, and header pages have 0, so they pass. The
  // first page to reach seconds * 44100, which is 529200 for 12 seconds, is left out with all that
  // follow.
  while (ogg_sync_pageout(&sync, &page) == 1 &&
         double(ogg_page_granulepos(&page)) < seconds * 44100)
    pages.push_back(std::string(reinterpret_cast<char*>(page.header), size_t(page.header_len)) +
                    std::string(reinterpret_cast<char*>(page.body), size_t(page.body_len)));
  ogg_sync_clear(&sync);
  return pages;
}

// Half the colour of each 2 by 2 pixels, as films have it.
void Encode(th_enc_ctx* encoder, const Picture& picture) {
  const int w = picture.width, h = picture.height;
  std::vector<std::uint8_t> y(size_t(w) * h), u(size_t(w) * h / 4), v(u.size());
  for (int row = 0; row < h; ++row)
    for (int column = 0; column < w; ++column) {
      const auto* p = &picture.pixels[(size_t(row) * w + column) * 4];
      const float r = p[0], g = p[1], b = p[2];
      y[size_t(row) * w + column] = std::uint8_t(16.5f + 0.257f * r + 0.504f * g + 0.098f * b);
      // The top left pixel stands for its block of four, so width and height must be even.
      if (row % 2 || column % 2) continue;
      const size_t at = size_t(row / 2) * (w / 2) + column / 2;
      u[at] = std::uint8_t(128.5f - 0.148f * r - 0.291f * g + 0.439f * b);
      v[at] = std::uint8_t(128.5f + 0.439f * r - 0.368f * g - 0.071f * b);
    }
  th_ycbcr_buffer planes{
      {w, h, w, y.data()}, {w / 2, h / 2, w / 2, u.data()}, {w / 2, h / 2, w / 2, v.data()}};
  if (th_encode_ycbcr_in(encoder, planes) != 0)
    throw std::runtime_error("a picture of a film fails");
}

std::string Film(Painter& painter, const JsonValue& game, const std::vector<std::string>& music) {
  th_info info;
  th_info_init(&info);
  info.frame_width = info.pic_width = unsigned(kFilmSize.x);
  info.frame_height = info.pic_height = unsigned(kFilmSize.y);
  info.fps_numerator = kFilmRate;
  info.fps_denominator = 1;
  info.pixel_fmt = TH_PF_420;
  info.quality = 40;
  info.keyframe_granule_shift = 6;
  const std::unique_ptr<th_enc_ctx, void (*)(th_enc_ctx*)> encoder(th_encode_alloc(&info),
                                                                   th_encode_free);
  if (!encoder) throw std::runtime_error("the film's encoder doesn't start");
  // Has to differ from the serial of the music's stream, which BakeSounds counts from 1.
  Stream stream(1000);
  th_comment comment;
  th_comment_init(&comment);
  ogg_packet packet;
  std::string first, out;
  // Headers must be fetched before the first frame is encoded. Each is flushed at once, so that
  // the first one has a page to itself.
  while (th_encode_flushheader(encoder.get(), &comment, &packet) > 0) {
    stream.Add(packet);
    (first.empty() ? first : out) += stream.Pages(true);
  }
  th_comment_clear(&comment);
  // Every stream's first page comes before all others.
  out = first + music[0] + out;
  const int count = kFilmRate * kFilmSeconds;
  size_t played = 1;
  for (int frame = 0; frame < count; ++frame) {
    // The small offset keeps time above 0 in the first frame too, as Draw takes 0 for a still.
    Encode(encoder.get(),
           painter.Draw(game, kFilmSize.x, kFilmSize.y, 0.001f + float(frame) / kFilmRate));
    while (th_encode_packetout(encoder.get(), frame + 1 == count, &packet) > 0) stream.Add(packet);
    out += stream.Pages(frame + 1 == count);
    // Spreads the music evenly: with 60 pages and 144 frames, music[30] follows the 72nd frame.
    // After the last frame the bound is the full count, so no page is left over.
    while (played < music.size() && played <= music.size() * size_t(frame + 1) / size_t(count))
      out += music[played++];
  }
  return out;
}

}  // namespace

int BakePromotions(const BakeOptions& options) {
  const fs::path list = options.content / "promotions" / "games.json",
                 folder = options.out / "promotions";
  const Stamp stamp(options, "promotions",
                    {list, options.content / "figures", options.content / "sounds",
                     "tools/bake/BakePromotions.cpp", "tools/bake/Portrait.cpp"});
  if (stamp.Fresh()) return 0;
  fs::create_directories(folder);
  const std::string text = ReadText(list);
  Painter painter(options);
  const auto music = Music(options.out / "sounds" / "bgm_vip.ogg", kFilmSeconds);
  // Film takes the first page by its index and spreads the others, so an empty list must not get
  // there.
  if (music.size() < 2) throw std::runtime_error("no music for the films");
  const JsonValue games = JsonValue::Parse(text);
  for (const JsonValue& game : games.Items()) {
    const std::string start = (folder / game["name"].Text()).string();
    WriteText(start + "_icon.png", painter.Draw(game, 256, 256).EncodePng());
    WriteText(start + "_banner.png", painter.Draw(game, 720, 120).EncodePng());
    WriteText(start + "_full.png", painter.Draw(game, 720, 1280).EncodePng());
    WriteText(start + ".ogv", Film(painter, game, music));
  }
  WriteText(folder / "games.json", text);
  stamp.Done();
  return 0;
}
