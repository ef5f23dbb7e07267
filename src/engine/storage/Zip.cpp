/*
 * Builds the whole archive in memory in one pass. Each file's header and data go to `out`, while
 * its entry for the central directory gathers in `directory`, which is appended after the last
 * file and followed by the end record. The map's sorted names and a fixed date keep the result
 * repeatable. Sizes and offsets must fit in 32 bits, name lengths and the number of files in 16,
 * as those are the widths of the fields.
 */
#include "engine/storage/Zip.h"

#include <zlib.h>

#include <cstdint>
#include <stdexcept>

namespace engine {
namespace {

// The day is in the low five bits, the month above it, then the years since 1980: 0 << 9 | 1 << 5
// | 1 is 33.
constexpr std::uint32_t kDay = 1 << 5 | 1;  // 1 January 1980: the format's first

// Lowest byte first, as zip wants: 0x800 in two bytes is 00 08. Past four bytes it goes on with
// zeros.
void Put(std::string& out, std::uint32_t value, int bytes) {
  for (int i = 0; i < bytes; ++i, value >>= 8) out += static_cast<char>(value & 255);
}

// Without a header of its own, as the archive wants it.
std::string Deflate(const std::string& bytes) {
  z_stream stream{};
  if (deflateInit2(&stream, 9, Z_DEFLATED, -MAX_WBITS, 9, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::runtime_error("no memory to compress");
  // deflateBound is the most the result can take, so a single call with Z_FINISH is enough and no
  // loop is needed.
  std::string packed(deflateBound(&stream, bytes.size()), '\0');
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = static_cast<uInt>(bytes.size());
  stream.next_out = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

}  // namespace

std::string ZipOf(const std::map<std::string, std::string>& files) {
  std::string out, directory;
  for (const auto& [name, bytes] : files) {
    std::string packed = Deflate(bytes);
    // Deflate can make small or packed data longer; then it is stored as it is. An empty file
    // would become two bytes, so it is stored with none.
    const bool smaller = packed.size() < bytes.size();
    if (!smaller) packed = bytes;

    std::string about;  // what both headers of a file tell
    Put(about, 20, 2);
    Put(about, 0x800, 2);  // the name is UTF-8
    Put(about, smaller ? Z_DEFLATED : 0, 2);
    Put(about, 0, 2);
    Put(about, kDay, 2);
    // The checksum is of the unpacked bytes, whichever way they are stored.
    Put(about,
        static_cast<std::uint32_t>(crc32(0, reinterpret_cast<const Bytef*>(bytes.data()),
                                         static_cast<uInt>(bytes.size()))),
        4);
    Put(about, static_cast<std::uint32_t>(packed.size()), 4);
    Put(about, static_cast<std::uint32_t>(bytes.size()), 4);
    Put(about, static_cast<std::uint32_t>(name.size()), 2);
    Put(about, 0, 2);

    Put(directory, 0x02014b50, 4);
    Put(directory, 20, 2);
    directory += about;
    // Ten zero bytes: no comment, first disk, no internal and no external attributes.
    Put(directory, 0, 2 + 2 + 2 + 4);
    // The offset of this file's local header, so it must be taken before the header is added to
    // `out` below. The first file has 0.
    Put(directory, static_cast<std::uint32_t>(out.size()), 4);
    directory += name;

    Put(out, 0x04034b50, 4);
    out += about + name + packed;
  }
  // Taken before the directory is appended, since the end record must tell where it begins.
  const auto start = static_cast<std::uint32_t>(out.size());
  out += directory;
  Put(out, 0x06054b50, 4);
  Put(out, 0, 4);
  Put(out, static_cast<std::uint32_t>(files.size()), 2);
  Put(out, static_cast<std::uint32_t>(files.size()), 2);
  Put(out, static_cast<std::uint32_t>(directory.size()), 4);
  Put(out, start, 4);
  Put(out, 0, 2);
  return out;
}

}  // namespace engine
