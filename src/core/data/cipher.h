#pragma once

#include <string>
#include <string_view>

// AES with a key of 32 bytes, in CBC mode with PKCS#7 padding, and Base64. What doesn't fit throws a
// std::invalid_argument, which never holds the text.
namespace tidewheel::core {

std::string Encrypt(std::string_view plainText, std::string_view key, std::string_view iv);
std::string Decrypt(std::string_view cipherText, std::string_view key, std::string_view iv);

std::string ToBase64(std::string_view bytes);
// White space is skipped.
std::string FromBase64(std::string_view lines);

}  // namespace tidewheel::core
