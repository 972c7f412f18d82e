/*
 * Builds common answers and events, sending a list over the player's line or in the answer, and
 * encrypting results with the key from the settings.
 */
#include "server/base/events.h"

#include "server/base/cipher.h"

namespace tidewheel::server {

Json Events(std::initializer_list<Json> events) { return Json::Object({{"events", Json::Array(events)}}); }

Json ListAnswer(Casino& casino, const Json& answer) {
  // The events travel one way only: once pushed, the answer is left empty.
  if (!casino.IsStrict() || !casino.Listens("PlayerChannel")) return answer;
  casino.Push(casino.player, answer["events"]);
  return Events({});
}

Json EncryptedAnswer(const Casino& casino, const Json& answer) {
  return Encrypted(answer, casino.data["settings"]["answer_key"].Text());
}

Json ErrorEvent(std::string_view term) { return Event("error", Json::Object({{"msg", term}})); }

}  // namespace tidewheel::server
