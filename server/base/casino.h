#pragma once

#include <cstdint>
#include <functional>
#include <random>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/json.h"
#include "engine/platform/folder.h"
#include "server/base/call.h"
#include "server/base/records.h"

namespace tidewheel::server {

class Features;
class Premises;

constexpr int64_t secondsOfDay = 86'400;

// What the calls work on, as one player has it before him: the data of the house, what is kept of him and of
// all, the clock, and the way to the others. However a call ends, or the program, or the power, all that it
// has done here happens or nothing does.
class Casino {
 public:
  Casino(Premises& premises, PlayerId player, uint64_t seed);
  Casino(const Casino&) = delete;

  // Who calls; `nobody` before he has signed in, and in the house's own work.
  const PlayerId player;
  // The same for another: Award(casino.As(friendId), gift). That is also how the house's players act.
  Casino& As(PlayerId other);

  // A member for each file of the content, data["settings"], and for each folder: data["games"]["derby"].
  // Nobody writes into it. Two folders aren't among them: what games can download, and the deals.
  const Json data;
  static constexpr std::string_view offered = "offered", deals = "deals";
  // A strict house does no more for a client than it has to: strict.json is `true` there. It tells nobody his
  // money but at a sign-in, and nothing unasked to who has a line again; lists come over that line, a call
  // that was done, but whose answer was lost, is refused when it comes again, and no content has a name of
  // the house's own.
  bool IsStrict() const { return data["strict"] == true; }
  // Those of a game, which are read when it is first played. None where there are none.
  Json Deals(const std::string& game) const;
  // Whether games can download this file, "films/derby.mp4".
  bool Offers(const std::string& file) const;

  // A part of what is kept of the player, to be read and written. It begins as the data of the same name, or
  // as an empty object, and gets members that the data has got since. Ask anew in each call.
  //
  // A part is read and written as a whole, so what there are many of has a part each: "sessions/s121".
  Json Kept(std::string_view name);
  // The names that begin so, sorted, without that beginning. A part that is empty is none.
  std::vector<std::string> KeptNames(std::string_view beginning);
  void Forget(std::string_view name);

  // The same for what belongs to all, "clubs/7". It begins as an empty object.
  Json Shared(std::string_view name);
  std::vector<std::string> SharedNames(std::string_view beginning);
  void ForgetShared(std::string_view name);
  // 1, 2, 3, …: a number that was never given before to a thing of this kind, for any player.
  int64_t NextId(std::string_view kind);

  // `events` is one event or an array of them. They go out as they are now, after the answer; who has no line
  // then never hears of them. These speak on the "PlayerChannel".
  void Push(PlayerId to, const Json& events);
  void Push(const std::vector<PlayerId>& to, const Json& events);
  void PushToAll(const Json& events);
  // To the player himself. The part of what is kept of him is forgotten once his game has read them.
  void PushAndForget(const Json& events, const std::string& part);
  // To all who listen to a channel, {"channel": "RoomChannel", "room": "23"}, or to one of them.
  void PushOn(const Json& channel, const Json& events, PlayerId to = nobody);
  // The same with the player as its "__sender": his own game drops it.
  void Relay(const Json& channel, const Json& events);
  // Whether the player does so now; without a channel, to any.
  bool Listens(const Json& channel = {}) const;
  // Who has none hears nothing, until his game is told to open one.
  bool HasLine() const;

  // Seconds since 1970, on the clock of the game.
  double Clock() const;
  int64_t Now() const { return static_cast<int64_t>(Clock()); }
  // The calendar day of the whole house, which begins at midnight UTC: its number, and the second it ends.
  int64_t Today() const { return Now() / secondsOfDay; }
  int64_t DayEnd() const { return (Today() + 1) * secondsOfDay; }
  // Has "timer <work>" called, for the same player, also when the server has been started anew meanwhile. It
  // takes the place of what was set with the same player, work and `about`.
  void After(double seconds, std::string_view work, const Json& about = {});
  void CallOff(std::string_view work, const Json& about = {});

  // Does what may fail without having the whole call fail. Then it is logged as "<what>: <why>" and taken
  // back, this is false, and all that was Kept has to be asked for anew.
  bool Try(std::string_view what, const std::function<void()>& act);

  // For what is too large for a part. What is written here stays, also when the call fails.
  const Folder& files;

  const Features& features;
  const std::string& url;  // "http://127.0.0.1:4711"
  std::mt19937_64 random;  // the player's own luck, whatever the others do

 private:
  Premises& _premises;
};

// {"type": type, …members}
Json Event(std::string_view type, const Json& members = {});
// One event, an array of them or none, as an array.
Json EventList(const Json& events);

}  // namespace tidewheel::server
