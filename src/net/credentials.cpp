#include "net/credentials.h"

#include <algorithm>
#include <cctype>

#include "engine/json/json.h"

namespace tidewheel::net {
namespace {

// Parts of names, in small letters.
constexpr std::string_view credentials[] = {
    "password",  "token", "secret",
    "code",       // of a sign-in elsewhere, or a gift
    "device_id",  // all that a device account needs
};
constexpr std::string_view mask = "***";

Json Masked(const Json& value) {
  if (value.Kind() == JsonKind::Text) return WithoutCredentials(value.View());
  if (value.IsArray()) {
    Json array = Json::Array();
    for (Json element : value) array.Append(Masked(element));
    return array;
  }
  if (value.IsObject()) {
    Json object = Json::Object();
    for (auto [name, member] : value.Members()) object.Set(name, IsCredential(name) ? mask : Masked(member));
    return object;
  }
  return value;
}

}  // namespace

bool IsCredential(std::string_view name) {
  auto isSame = [](char a, char b) { return std::tolower(static_cast<unsigned char>(a)) == b; };
  return std::ranges::any_of(credentials, [&](std::string_view part) {
    return std::search(name.begin(), name.end(), part.begin(), part.end(), isSame) != name.end();
  });
}

std::string WithoutCredentials(std::string_view text) {
  if (!IsCredential(text)) return std::string(text);
  try {
    Json json = Json::Parse(text);
    if (json.IsArray() || json.IsObject()) return Masked(json).Write();
  } catch (const JsonError&) {
  }
  // A sentence may speak of a password; an address or a broken answer may hold one.
  return std::string(text.find_first_of("=:") == text.npos ? text : mask);
}

}  // namespace tidewheel::net
