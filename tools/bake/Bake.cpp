/*
 * Reads and writes whole files for the bake steps, and tells whether a step's inputs have changed.
 * A Stamp hashes the names and contents of the inputs as it is constructed; Fresh compares that
 * hash with the saved one, and Done saves it. Done therefore belongs after the step's outputs are
 * written, or a failed step would pass for finished.
 */
#include "Bake.h"

#include <algorithm>
#include <cerrno>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <iterator>
#include <stdexcept>

namespace fs = std::filesystem;

std::string ReadText(const fs::path& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) throw std::runtime_error("can't read " + file.string());
  return {std::istreambuf_iterator<char>(in), {}};
}

void WriteText(const fs::path& file, const std::string& text) {
  if (file.has_parent_path()) fs::create_directories(file.parent_path());
  fs::path part = file;
  part += ".part";
  {
    std::ofstream out(part, std::ios::binary);
    out << text;
    if (!out.flush())
      throw std::runtime_error("can't write " + file.string() + ": " + std::strerror(errno));
  }
  // The inner block has closed the stream by now, so a complete file is renamed.
  fs::rename(part, file);
}

Stamp::Stamp(const BakeOptions& options, const std::string& step,
             const std::vector<fs::path>& inputs)
    : file(options.out / "stamps" / step) {
  std::vector<fs::path> files;
  for (const fs::path& input : inputs) {
    if (fs::is_directory(input)) {
      for (const auto& entry : fs::recursive_directory_iterator(input))
        if (entry.is_regular_file()) files.push_back(entry.path());
    } else if (fs::exists(input)) {
      files.push_back(input);
    }
  }
  // Folders are listed in no promised order; sorting keeps the hash the same from run to run.
  std::sort(files.begin(), files.end());
  std::uint64_t sum = 14695981039346656037ull;
  auto add = [&](const std::string& bytes) {
    for (unsigned char c : bytes) sum = (sum ^ c) * 1099511628211ull;
    // Mixing in the length marks where a text ends, so "ab", "c" and "a", "bc" are fed
    // differently.
    sum = (sum ^ bytes.size()) * 1099511628211ull;
  };
  for (const fs::path& input : files) {
    add(input.generic_string());
    add(ReadText(input));
  }
  char text[17];
  std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(sum));
  hash = text;
}

bool Stamp::Fresh() const { return fs::exists(file) && ReadText(file) == hash; }

void Stamp::Done() const { WriteText(file, hash); }

std::string JsonText(const std::string& text) {
  std::string out = "\"";
  for (const char c : text) {
    if (c == '"' || c == '\\') out += '\\';
    if (c == '\n')
      out += "\\n";
    else
      out += c;
  }
  return out + '"';
}
