/*
 * Waits for an answer and opens its hidden members before handing it on, so that callers see plain
 * JSON. Opening and decrypting take turns, as hidden text may hide more.
 */
#include "net/calls/decryptor.h"

#include "core/data/cipher.h"
#include "core/data/credentials.h"
#include "engine/base/log.h"

namespace tidewheel::net {

Task<ServerResponse> Decryptor::HandleRequest(Task<ServerResponse> request) const {
  ServerResponse response = co_await std::move(request);
  // The result can be ignored, since the content is changed in place.
  ExtractJsonData(response.content);
  if (IsLogInfoOn()) LogInfo("Decryptor", "{}", core::WithoutCredentials(response.content));
  co_return response;
}

Json Decryptor::ExtractJsonData(const Json& value) const {
  if (value.IsArray()) {
    for (Json element : value) ExtractJsonData(element);
  } else if (Json hidden = value["_data"]; hidden.Kind() == JsonKind::Text) {
    Json opened = ExtractJsonData(Decrypt(hidden.View()));
    if (!opened.IsObject()) throw JsonError("what an answer hides is not an object");
    // Removed first, so that an opened member can take the same name without being lost.
    value.RemoveMember("_data");
    for (auto [name, member] : opened.Members()) value.Set(name, ExtractJsonData(member));
  }
  return value;
}

// Two texts in Base64: where the cipher begins, and what it has made.
Json Decryptor::Decrypt(std::string_view text) const {
  const size_t separator = text.find('$');
  if (separator == text.npos) throw std::invalid_argument("what an answer hides has no \"$\"");
  std::string_view data = text.substr(separator + 1);
  // Of "A$B$C", A is where the cipher begins and B the data; C is ignored.
  data = data.substr(0, data.find('$'));
  return Json::Parse(
      core::Decrypt(core::FromBase64(data), _key, core::FromBase64(text.substr(0, separator))));
}

}  // namespace tidewheel::net
