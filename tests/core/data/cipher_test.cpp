/*
 * Compares Encrypt and Decrypt with a result made elsewhere, takes texts there and back, and
 * checks that input that doesn't fit throws std::invalid_argument.
 */
#include "core/data/cipher.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace tidewheel::core {
namespace {

// 32 and 16 characters long; other lengths are refused below.
const std::string key = "TidewheelSample0123456789ABCDEFG", iv = "sixteen sample b";

TEST(Cipher, IsThatOfOthers) {
  const char* text = R"({"events":[{"type":"贏"}]})";
  const char* made = "n5VKfPdWc2kj61eFcl7jY+BV43nctBRnfc5tons1eks=";  // by the openssl tool
  EXPECT_EQ(ToBase64(Encrypt(text, key, iv)), made);
  EXPECT_EQ(Decrypt(FromBase64(made), key, iv), text);
  EXPECT_EQ(FromBase64("YWJj\r\nZA ==\n"), "abcd");
}

TEST(Cipher, TakesTextsOfAnyLength) {
  // Lengths 0 to 34 pass both 16 and 32. The first byte is zero and later ones exceed 127, so
  // nothing may treat them as a C string.
  for (std::string bytes; bytes.size() < 35; bytes += static_cast<char>(bytes.size() * 37)) {
    EXPECT_EQ(FromBase64(ToBase64(bytes)), bytes);
    EXPECT_EQ(Decrypt(Encrypt(bytes, key, iv), key, iv), bytes);
  }
}

TEST(Cipher, RefusesWhatDoesNotFit) {
  const std::string made = Encrypt("a text", key, iv);
  EXPECT_THROW(Encrypt("a text", key.substr(1), iv), std::invalid_argument);
  EXPECT_THROW(Encrypt("a text", key, iv + iv), std::invalid_argument);
  // Seven characters replace seven, so the length fits and only the key itself is wrong.
  EXPECT_THROW(Decrypt(made, "another" + key.substr(7), iv), std::invalid_argument);
  EXPECT_THROW(Decrypt(made.substr(1), key, iv), std::invalid_argument);
  EXPECT_THROW(Decrypt("", key, iv), std::invalid_argument);
  // The third has 8 characters with its line break but 7 without: length counts after white space
  // is dropped.
  for (const char* text : {"YWJj!", "YWJ", "YW\nJjYWJ", "ÄÖÜ?"}) {
    EXPECT_THROW(FromBase64(text), std::invalid_argument) << text;
  }
}

}  // namespace
}  // namespace tidewheel::core
