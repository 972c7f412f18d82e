/*
 * Encrypts and decrypts texts with AES-256-CBC through OpenSSL's EVP interface, and turns bytes
 * into Base64 and back. Both directions of the cipher share one function, which checks key and IV
 * before OpenSSL reads them, as it takes bare pointers without lengths. Nothing is kept between
 * calls.
 */
#include "core/data/cipher.h"

#include <openssl/evp.h>

#include <cctype>
#include <memory>
#include <stdexcept>

namespace tidewheel::core {
namespace {

constexpr size_t blockSize = 16;

const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string Run(bool encrypts, std::string_view text, std::string_view key, std::string_view iv) {
  if (key.size() != 32) throw std::invalid_argument("Key: it has to have 32 bytes");
  if (iv.size() != blockSize) throw std::invalid_argument("IV: it has to have 16 bytes");
  // Padding adds 1 to 16 bytes when encrypting, so one more block is always enough: 20 bytes
  // become 32, within the 36 reserved.
  std::string result(text.size() + blockSize, '\0');
  // Frees the context on the throwing path as well.
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                         EVP_CIPHER_CTX_free);
  int size = 0, rest = 0;
  // Update writes the whole blocks and Final the last one behind them, hence the offset by size.
  // For 20 bytes to encrypt, each writes 16.
  if (!EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, Bytes(key), Bytes(iv), encrypts) ||
      !EVP_CipherUpdate(cipher.get(), Bytes(result), &size, Bytes(text), static_cast<int>(text.size())) ||
      !EVP_CipherFinal_ex(cipher.get(), Bytes(result) + size, &rest)) {
    throw std::invalid_argument("cipherText: it is damaged, or made with another key");
  }
  result.resize(static_cast<size_t>(size + rest));
  return result;
}

}  // namespace

std::string Encrypt(std::string_view plainText, std::string_view key, std::string_view iv) {
  return Run(true, plainText, key, iv);
}

std::string Decrypt(std::string_view cipherText, std::string_view key, std::string_view iv) {
  return Run(false, cipherText, key, iv);
}

std::string ToBase64(std::string_view bytes) {
  // Four characters for each three bytes begun: 5 bytes give (5 + 2) / 3 * 4 = 8. The closing zero
  // that EVP_EncodeBlock adds lands on the string's own terminator.
  std::string text((bytes.size() + 2) / 3 * 4, '\0');
  EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()));
  return text;
}

std::string FromBase64(std::string_view lines) {
  std::string text(lines);
  std::erase_if(text, [](unsigned char c) { return std::isspace(c); });
  std::string bytes(text.size() / 4 * 3, '\0');
  if (text.size() % 4 != 0 || EVP_DecodeBlock(Bytes(bytes), Bytes(text), static_cast<int>(text.size())) !=
                                  static_cast<int>(bytes.size())) {
    throw std::invalid_argument("not Base64");
  }
  // EVP_DecodeBlock counts padding as zero bytes: "TQ==" decodes to 3 bytes, of which 2 are cut
  // off here.
  const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=');
  bytes.resize(bytes.size() - padding);
  return bytes;
}

}  // namespace tidewheel::core
