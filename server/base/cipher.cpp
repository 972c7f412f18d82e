/*
 * Turns bytes into text that can be stored or sent, with OpenSSL doing the work. Stretched derives
 * 32 bytes from a password and its salt, and Encrypted hides a JSON value with AES-256 in CBC
 * mode; both end in Base64.
 */
#include "server/base/cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

namespace tidewheel::server {
namespace {

const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

}  // namespace

std::string Base64(std::string_view bytes) {
  // Each three bytes begun take four characters: 4 bytes give (4 + 2) / 3 * 4 = 8. The closing
  // zero that EVP_EncodeBlock adds falls on the string's own terminator.
  std::string text((bytes.size() + 2) / 3 * 4, '\0');
  EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()));
  return text;
}

std::string Stretched(const std::string& password, const std::string& salt) {
  // scrypt needs about 128 * 16384 * 8 bytes, 16 MiB, which fits the limit of 32 MiB; doubling
  // `work` alone would exceed it and fail. Another `work`, `block` or `lanes` gives another result
  // for the same password, so stored ones would no longer match.
  constexpr uint64_t work = 1 << 14, block = 8, lanes = 1, memory = 32 << 20;
  std::string bytes(32, '\0');
  if (EVP_PBE_scrypt(password.data(), password.size(), Bytes(salt), salt.size(), work, block, lanes, memory,
                     Bytes(bytes), bytes.size()) != 1) {
    throw std::runtime_error("the password can't be stretched");
  }
  return Base64(bytes);
}

Json Encrypted(const Json& value, const std::string& key) {
  if (key.size() != 32) throw std::runtime_error("the key of the answers has to have 32 characters");
  const std::string plain = value.Write();
  // Padding adds 1 to 16 bytes, hence the extra room.
  std::string start(16, '\0'), hidden(plain.size() + 16, '\0');
  RAND_bytes(Bytes(start), 16);

  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                         EVP_CIPHER_CTX_free);
  int size = 0, rest = 0;
  EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, Bytes(key), Bytes(start));
  EVP_EncryptUpdate(cipher.get(), Bytes(hidden), &size, Bytes(plain), static_cast<int>(plain.size()));
  EVP_EncryptFinal_ex(cipher.get(), Bytes(hidden) + size, &rest);
  // For 20 bytes the update writes 16 and the final step 16 more, so 32 of the 36 remain.
  hidden.resize(static_cast<size_t>(size + rest));
  // The start isn't secret and goes along, since decrypting needs it.
  return Json::Object({{"_data", Base64(start) + "$" + Base64(hidden)}});
}

}  // namespace tidewheel::server
