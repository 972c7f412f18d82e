/*
 * Computes SHA-256 digests through OpenSSL, of bytes in memory or of a file read in parts, so that
 * a large file needn't fit into memory. Both ways feed a Hasher with Add and end it with one
 * Finish, after which it takes no more.
 */
#include "engine/platform/hash.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <fstream>
#include <memory>

namespace tidewheel {
namespace {

class Hasher {
 public:
  Hasher() { EVP_DigestInit_ex(_state.get(), EVP_sha256(), nullptr); }

  void Add(std::string_view bytes) { EVP_DigestUpdate(_state.get(), bytes.data(), bytes.size()); }
  std::string Finish() {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_DigestFinal_ex(_state.get(), digest, &size);
    std::string text;
    // Two digits for each byte, 10 as "0a", keep the length at 64 for the 32 bytes of a digest.
    for (unsigned i = 0; i < size; ++i) text += fmt::format("{:02x}", digest[i]);
    return text;
  }

 private:
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> _state{EVP_MD_CTX_new(), &EVP_MD_CTX_free};
};

}  // namespace

std::string HashOf(std::string_view bytes) {
  Hasher hasher;
  hasher.Add(bytes);
  return hasher.Finish();
}

std::string HashOfFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) return {};
  Hasher hasher;
  std::string part(1 << 16, '\0');
  // The last part is mostly a short one and makes read fail, so the count decides, not the
  // stream's state.
  while (file.read(part.data(), static_cast<std::streamsize>(part.size())), file.gcount() > 0)
    hasher.Add({part.data(), static_cast<size_t>(file.gcount())});
  return file.bad() ? "" : hasher.Finish();
}

}  // namespace tidewheel
