/*
 * Computes SHA-256 with OpenSSL's EVP functions, in one call for bytes in memory and in pieces for
 * a file. Both ways end in Hex, so equal content gives equal text whichever was used.
 */
#include "engine/storage/Hash.h"

#include <openssl/evp.h>

#include <array>
#include <fstream>
#include <memory>
#include <span>

namespace engine {

static std::string Hex(std::span<const unsigned char> bytes) {
  constexpr char digits[] = "0123456789abcdef";
  std::string text;
  for (unsigned char byte : bytes) {
    // The high half goes first: 0x3f becomes "3f".
    text += digits[byte >> 4];
    text += digits[byte & 15];
  }
  return text;
}

std::string Sha256(std::string_view bytes) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned int size = 0;
  EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_sha256(), nullptr);
  return Hex({digest, size});
}

std::string Sha256OfFile(const std::string& path) {
  const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> hash(EVP_MD_CTX_new(),
                                                                     EVP_MD_CTX_free);
  EVP_DigestInit_ex(hash.get(), EVP_sha256(), nullptr);
  std::ifstream in(path, std::ios::binary);
  std::array<char, 65536> part;
  // The last piece is usually short and marks the stream as failed, so the loop goes by gcount()
  // instead. 70000 bytes come as 65536 and 4464; the next read gives 0 and ends it. A file that
  // didn't open gives 0 at once.
  while (in.read(part.data(), part.size()), in.gcount() > 0)
    EVP_DigestUpdate(hash.get(), part.data(), std::size_t(in.gcount()));
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned int size = 0;
  EVP_DigestFinal_ex(hash.get(), digest, &size);
  return Hex({digest, size});
}

}  // namespace engine
