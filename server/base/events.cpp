#include "server/base/events.h"

#include "server/base/cipher.h"

namespace tidewheel::server {

Json Events(std::initializer_list<Json> events) { return Json::Object({{"events", Json::Array(events)}}); }

Json EncryptedAnswer(const Casino& casino, const Json& answer) {
  return Encrypted(answer, casino.data["settings"]["answer_key"].Text());
}

Json ErrorEvent(std::string_view term) { return Event("error", Json::Object({{"msg", term}})); }

}  // namespace tidewheel::server
