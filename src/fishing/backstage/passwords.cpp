/*
 * Checks a typed number against a level's password, and stores a new one. Both ways lead through
 * DigestOf: a stored digest is never turned back into its number, but compared with the digest of
 * what was typed. IsThatOf decides for one level, Opens turns its failures into a refusal, and
 * LevelOpenedBy asks level after level.
 */
#include "fishing/backstage/passwords.h"

#include <openssl/hmac.h>

#include <charconv>

#include "engine/base/log.h"

namespace tidewheel::fishing {
namespace {

const char* PasswordFile(UIState level) {
  return level == UIState::Admin ? "DataFiles/adminPsw" : "DataFiles/arenaPsw";
}

// A file is one byte with the length of its text, then the text; a digest never needs a longer prefix.
std::string_view DigestIn(std::string_view file) {
  const size_t length = file.empty() ? 0 : static_cast<uint8_t>(file[0]);
  // A digest of 16 bytes makes a file of 17, whose first byte is 16. An empty file fails here, as
  // its size 0 isn't 0 + 1.
  if (file.size() != length + 1 || length >= 0x80) throw std::runtime_error("it is damaged");
  return file.substr(1, length);
}

// The whole text must be digits, so "12a" matches nothing, nor does an empty text or a number too
// large for 64 bits. Leading zeros don't count: "0042" spells 42.
bool SpellsNumber(std::string_view digits, uint64_t number) {
  uint64_t spelled = 0;
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), spelled);
  return error == std::errc() && end == digits.data() + digits.size() && spelled == number;
}

}  // namespace

std::optional<UIState> OperatorPasswords::LevelOpenedBy(uint64_t password) const {
  for (UIState level : {UIState::Arena, UIState::Admin}) {
    if (Opens(level, password)) return level;
  }
  return {};
}

// An exception ends here as a false, so LevelOpenedBy still tries the other level after one whose
// file is damaged.
bool OperatorPasswords::Opens(UIState level, uint64_t password) const {
  try {
    return IsThatOf(level, password);
  } catch (const std::exception& failure) {
    LogError("OperatorPasswords", "{} can't be checked: {}", PasswordFile(level), failure.what());
    return false;
  }
}

bool OperatorPasswords::IsThatOf(UIState level, uint64_t password) const {
  const std::optional<std::string> file = _folders->data.Read(PasswordFile(level));
  // The digest is a view into the file's text, which therefore has to live as long as it does.
  if (const std::string_view digest = file ? DigestIn(*file) : ""; !digest.empty())
    return digest == DigestOf(password);
  return SpellsNumber(level == UIState::Admin ? AdminFactoryPassword : ArenaFactoryPassword, password);
}

void OperatorPasswords::SetPassword(UIState level, uint64_t password) const {
  // Made before the write, so that a missing key throws while the old file is still untouched.
  const std::string digest = DigestOf(password);
  _folders->data.Write(PasswordFile(level), static_cast<char>(digest.size()) + digest);
}

// HMAC-MD5 of the decimal number, as ASCII: with "?" for each byte that is none.
std::string OperatorPasswords::DigestOf(uint64_t password) const {
  if (DigestKey.empty()) throw std::runtime_error("the cabinet has no DigestKey");
  const std::string number = std::to_string(password);
  unsigned char bytes[EVP_MAX_MD_SIZE];
  unsigned count = 0;
  if (!HMAC(EVP_md5(), DigestKey.data(), static_cast<int>(DigestKey.size()),
            reinterpret_cast<const unsigned char*>(number.data()), number.size(), bytes, &count))
    throw std::runtime_error("this machine has no HMAC-MD5");
  std::string digest;
  // Each byte gives one character, so the length stays that of the digest. Stored digests went
  // through this same step; with any change to it, they would no longer match.
  for (unsigned i = 0; i < count; ++i) digest += bytes[i] < 0x80 ? static_cast<char>(bytes[i]) : '?';
  return digest;
}

}  // namespace tidewheel::fishing
