#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Picture.h"

struct th_dec_ctx;
struct th_setup_info;

namespace engine {

// A film in memory: an Ogg file with Theora pictures. Its sound, if any, is Vorbis in the same
// bytes, which Audio plays as they are.
class Film {
 public:
  // Null when the bytes are no film.
  static std::unique_ptr<Film> FromMemory(std::string_view bytes);

  double Length() const { return double(packets_.size()) / rate_; }  // seconds
  glm::ivec2 Size() const { return {picture_.width, picture_.height}; }
  // The picture of that moment; a film only runs forwards. Null while the last one still counts.
  const Picture* At(double seconds);

 private:
  void Convert();

  std::unique_ptr<th_setup_info, void (*)(th_setup_info*)> setup_{nullptr, nullptr};
  std::unique_ptr<th_dec_ctx, void (*)(th_dec_ctx*)> decoder_{nullptr, nullptr};
  std::vector<std::string> packets_;  // one for each picture
  std::size_t next_ = 0;
  double rate_ = 1;
  Picture picture_;
};

}  // namespace engine
