#pragma once

#include <string>

#include "engine/platform/preferences.h"
#include "net/calls/cipher_keys.h"
#include "net/events/booking.h"
#include "net/events/event_handle_method_map.h"

namespace tidewheel::net {

// Records of what the player has played and the server hasn't acknowledged. Each change is on the disk,
// encrypted, when its operation returns: however the game ends, the next sign-in brings them to the server.
//
// The server's event "clear_pending_confirm_infos" forgets them.
class ConfirmInfoDataSource : public Scoped {
 public:
  ConfirmInfoDataSource(EventHandleMethodMap& events, Preferences& preferences, const CipherKeys& keys);

  // Each server has its own. Reads what is kept of this one; that comes first.
  void SetServer(std::string name);

  void AddPending(const std::string& gameSessionId, const Json& record, const Booking& booking = {});
  // All of them go to the server.
  void Send() const;
  // The server has booked what these stand for. They stay until it says so, or RemovePending.
  void Settle(const Json& records, int64_t now = Booking::Now());
  // The very same, not equal ones.
  void RemovePending(const std::string& gameSessionId, const Json& records);

  bool HasPendingConfirmInfos() const { return _pendingConfirmInfos.Size() > 0; }
  // The records themselves, in an array that doesn't change.
  Json GetPendingConfirmInfos() const;
  // What the server takes: {"session_id": that of the latest change, "confirm_infos": […]}. Empty where there
  // are none.
  const std::string& GetPendingInfoJson() const { return _pendingInfoJson; }

 private:
  void Save(const std::string& gameSessionId);
  void Delete();
  void Log(const char* what) const;

  Preferences& _preferences;
  std::string _key, _iv;
  std::string _server, _pendingInfoJson;
  Json _pendingConfirmInfos = Json::Array();
  std::vector<std::pair<Json, Booking>> _bookings;
};

}  // namespace tidewheel::net
