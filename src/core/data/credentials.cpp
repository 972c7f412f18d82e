#include "core/data/credentials.h"

#include <algorithm>

namespace tidewheel::core {
namespace {

constexpr std::string_view endsOfNames[] = {
    "cable_url",  // may have a key in its path
    "code",       // "migration_code" moves an account; others sign in, or give a gift
    "device_id",  // all that a device account needs
    "email",      // says who the player is
    "receipt",    // proves a purchase, whoever shows it
};
constexpr std::string_view partsOfNames[] = {"password", "secret", "token"};

constexpr std::string_view mask = "***";

bool MentionsCredential(std::string_view text) {
  return std::ranges::any_of(partsOfNames, [&](auto part) { return text.find(part) != text.npos; });
}

Json Masked(const Json& value) {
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
  std::string_view text = value.View();
  if (text.starts_with('{') || text.starts_with('[')) {
    try {
      return Masked(Json::Parse(text)).Write();
    } catch (const JsonError&) {
    }
  }
  // A sentence may speak of a password; an address or a broken answer may hold one.
  return MentionsCredential(text) && text.find_first_of("=:") != text.npos ? mask : value;
}

}  // namespace

bool IsCredential(std::string_view name) {
  return std::ranges::any_of(endsOfNames, [&](auto end) { return name.ends_with(end); }) ||
         MentionsCredential(name);
}

std::string WithoutCredentials(const Json& value) { return Masked(value).Text(); }

}  // namespace tidewheel::core
