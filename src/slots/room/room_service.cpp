/*
 * A wish of the player goes one of two ways behind the same interface. The real service makes it a
 * named request with text parameters and hands it to the session; the mock builds the event itself
 * and runs it through the event queue. Neither touches the room directly.
 */
#include "slots/room/room_service.h"

#include <fmt/format.h>

namespace tidewheel::slots {
namespace {

// 1,234.5000, on every device.
std::string WriteCoordinate(float value) {
  // The sign is left off until the commas are in, or -123 would become "-,123.0000".
  std::string text = fmt::format("{:.4f}", std::abs(value));
  // The last eight characters are three digits, the point and four decimals. "1234.5000" has nine,
  // so a comma goes in at 1; "999.0000" has eight and gets none.
  for (auto place = std::ssize(text) - 8; place > 0; place -= 3) text.insert(static_cast<size_t>(place), ",");
  // -0.00001 rounds to "0.0000" and goes out without a minus.
  return value < 0 && text != "0.0000" ? "-" + text : text;
}

}  // namespace

void MultiplePlayerGameService::Move(Vector2 position) {
  _session.Perform({.name = "move",
                    .parameters = {{"x", WriteCoordinate(position.x)}, {"y", WriteCoordinate(position.y)}},
                    .isBusy = false});
}

void MultiplePlayerGameService::LeaveSeat() { _session.Perform({.name = "leave_seat", .isBusy = true}); }

void MultiplePlayerGameService::Sit(int64_t seatId) {
  _session.Perform(
      {.name = "take_seat", .parameters = {{"seat_id", std::to_string(seatId)}}, .isBusy = true});
}

void MultiplePlayerGameService::Invite(int64_t userId) {
  _session.Perform({.name = "invite", .parameters = {{"user_id", std::to_string(userId)}}, .isBusy = true});
}

void MockMultiplePlayerGameService::Run(const char* type, const Json& members) {
  const Json event = Json::Object({{"type", type}, {"user_id", _currentUserInfo->Id()}});
  // These come after the two common fields, so the user_id that Invite passes takes the place of
  // the current user's.
  for (auto [name, value] : members.Members()) event.Set(name, value);
  _eventQueueRunner->RunAsync(Json::Array({event})).Forget();
}

void MockMultiplePlayerGameService::Move(Vector2 position) {
  Run("render_player_move", Json::Object({{"x", position.x}, {"y", position.y}}));
}

void MockMultiplePlayerGameService::LeaveSeat() { Run("render_player_stand", {}); }

void MockMultiplePlayerGameService::Sit(int64_t seatId) {
  Run("render_player_sit", Json::Object({{"seat_index", seatId}}));
}

void MockMultiplePlayerGameService::Invite(int64_t userId) {
  Run("render_player_enter", Json::Object({{"user_id", userId},
                                           {"x", 0},
                                           {"y", 0},
                                           {"sitting", false},
                                           {"seat_index", -1},
                                           {"avatar", "m001"},
                                           {"nickname", fmt::format("Player{}", userId)},
                                           {"gender", "male"},
                                           {"vip_level", 1}}));
}

}  // namespace tidewheel::slots
