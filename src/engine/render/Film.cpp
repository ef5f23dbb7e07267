/*
 * Finds the Theora stream in an Ogg file, keeps its packets in memory and decodes them to RGBA
 * pictures as time goes on. FromMemory splits the bytes into packets, feeds the three headers to
 * the decoder and keeps the rest. At then decodes up to the asked moment, and Convert turns the
 * decoder's planes into the one picture that is handed out again and again.
 */
#include "engine/render/Film.h"

#include <theora/theoradec.h>

#include <algorithm>

namespace engine {
namespace {

// The packets of the first Theora stream.
std::vector<std::string> ReadPackets(std::string_view bytes) {
  ogg_sync_state sync;
  ogg_sync_init(&sync);
  if (char* into = ogg_sync_buffer(&sync, long(bytes.size()))) {
    std::copy(bytes.begin(), bytes.end(), into);
    ogg_sync_wrote(&sync, long(bytes.size()));
  }
  std::vector<std::string> packets;
  ogg_stream_state stream;
  bool found = false;
  ogg_page page;
  // Anything but 1, be it the end of the bytes or a gap between pages, ends the reading.
  while (ogg_sync_pageout(&sync, &page) == 1) {
    if (!found && ogg_page_bos(&page) && page.body_len > 7 &&
        std::string_view(reinterpret_cast<char*>(page.body), 7) == "\x80theora") {
      ogg_stream_init(&stream, ogg_page_serialno(&page));
      found = true;
    }
    if (!found || ogg_stream_pagein(&stream, &page) != 0) continue;  // of another stream
    ogg_packet packet;
    // Packets point into the stream's own memory, so their bytes are copied out.
    while (ogg_stream_packetout(&stream, &packet) == 1)
      packets.emplace_back(reinterpret_cast<char*>(packet.packet), size_t(packet.bytes));
  }
  if (found) ogg_stream_clear(&stream);
  ogg_sync_clear(&sync);
  return packets;
}

// Borrows the bytes, which must outlive the packet. The first header has to be marked as the
// stream's beginning.
ogg_packet PacketOf(std::string& bytes, bool first = false) {
  ogg_packet packet{};
  packet.packet = reinterpret_cast<unsigned char*>(bytes.data());
  packet.bytes = long(bytes.size());
  packet.b_o_s = first;
  packet.granulepos = -1;
  return packet;
}

uint8_t Byte(int value) { return uint8_t(std::clamp(value >> 8, 0, 255)); }

}  // namespace

std::unique_ptr<Film> Film::FromMemory(std::string_view bytes) {
  constexpr size_t kHeaders = 3;
  constexpr unsigned kLargest = 4096;
  auto packets = ReadPackets(bytes);
  if (packets.size() <= kHeaders) return nullptr;
  th_info info;
  th_comment comment;
  th_info_init(&info);
  th_comment_init(&comment);
  th_setup_info* setup = nullptr;
  bool good = true;
  for (size_t i = 0; i < kHeaders && good; ++i) {
    ogg_packet packet = PacketOf(packets[i], i == 0);
    good = th_decode_headerin(&info, &comment, &setup, &packet) > 0;
  }
  auto film = std::make_unique<Film>();
  // Held before the checks, so that the setup is freed on failure too.
  film->setup_ = {setup, th_setup_free};
  if (good && info.pic_width <= kLargest && info.pic_height <= kLargest && info.fps_numerator > 0 &&
      info.fps_denominator > 0 && info.pixel_fmt == TH_PF_420) {
    film->decoder_ = {th_decode_alloc(&info, setup), th_decode_free};
    film->rate_ = double(info.fps_numerator) / info.fps_denominator;
    film->picture_ = Picture(int(info.pic_width), int(info.pic_height));
  }
  th_comment_clear(&comment);
  th_info_clear(&info);
  if (!film->decoder_) return nullptr;
  film->packets_.assign(std::make_move_iterator(packets.begin() + kHeaders),
                        std::make_move_iterator(packets.end()));
  return film;
}

const Picture* Film::At(double seconds) {
  bool changed = false;
  // At 30 a second, 0.5 s gives 16: packets 0 to 15 are due.
  const size_t end = std::min(packets_.size(), size_t(std::max(0.0, seconds * rate_)) + 1);
  // Most pictures build on the one before them. A leap goes on from the last that doesn't.
  for (size_t i = end; i-- > next_;) {
    ogg_packet packet = PacketOf(packets_[i]);
    if (th_packet_iskeyframe(&packet) == 1) {
      next_ = i;
      break;
    }
  }
  // With next_ 5, end 16 and a key picture at 12, packets 5 to 11 have been passed over.
  while (next_ < end) {
    ogg_packet packet = PacketOf(packets_[next_++]);
    // 0 means a new picture; a repeated one answers otherwise and leaves changed alone.
    changed |= th_decode_packetin(decoder_.get(), &packet, nullptr) == 0;
  }
  if (changed) Convert();
  return changed ? &picture_ : nullptr;
}

void Film::Convert() {
  th_ycbcr_buffer planes;
  th_decode_ycbcr_out(decoder_.get(), planes);
  for (int y = 0; y < picture_.height; ++y) {
    const uint8_t* light = planes[0].data + ptrdiff_t(y) * planes[0].stride;
    // Colour planes have half the size both ways, which FromMemory made sure of with TH_PF_420.
    const uint8_t* blue = planes[1].data + ptrdiff_t(y / 2) * planes[1].stride;
    const uint8_t* red = planes[2].data + ptrdiff_t(y / 2) * planes[2].stride;
    for (int x = 0; x < picture_.width; ++x) {
      // Fixed point in 256ths, with 128 for rounding: without colour, light 16 gives 0 and 235
      // gives 65390 >> 8 = 255.
      const int l = 298 * (light[x] - 16) + 128, b = blue[x / 2] - 128, r = red[x / 2] - 128;
      picture_.At(x, y) = {Byte(l + 409 * r), Byte(l - 100 * b - 208 * r), Byte(l + 516 * b), 255};
    }
  }
}

}  // namespace engine
