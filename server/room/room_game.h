#pragma once

#include <map>
#include <memory>

#include "server/lobby/lobby.h"
#include "server/room/room.h"

// What the players of a room do together. Their spins win things for later: the game's "machine" names the
// symbol that it "collects", a key or a vote. With each of them its owner takes one of the places that all in
// the room share: a key opens a chest (chests.cpp), a vote fills a cell (votes.cpp). When those that belong
// together are taken, all see a bonus, in which each of them wins the bet of what has taken it, times
// something.
//
// The house's players take places, too, and rest for a while after a bonus.
namespace tidewheel::server {

class RoomGame {
 public:
  // None where there is nothing of that kind.
  static std::unique_ptr<RoomGame> Of(Casino& casino, int64_t zone);
  virtual ~RoomGame() = default;

  Json SyncEvent(const Json& session) const;
  // The event for a player who takes a place, or asks again. Who comes too late, or without such a thing, is
  // to ask how things stand.
  Json Take(const Json& session, const Call& call);
  // A spin of one of the house's players, who may use what it wins at once.
  void SpinAsGuest();
  // {"zone": 23, "free": [4], "rounds": […]}: the house takes all places but these, and the next bonus is
  // known. With a "group", only the places of that.
  void Fill(const Call& script);

 protected:
  // How the game's events speak of it.
  struct Words {
    const char *rules, *place, *places;  // "chests", "box", "boxes"
    const char *sync, *take, *result;    // events
  };
  RoomGame(Casino& casino, int64_t zone, const Words& words);
  // Makes the places, if nobody has ever been there. For the constructors.
  void Open();

  const Json& Rules() const { return _rules; }
  Json Places() const { return _state[_words.places]; }

  Casino& _casino;

 private:
  // All that there are, each with its "index".
  virtual std::vector<Json> MakePlaces() const = 0;
  // Whether these have their bonus together.
  virtual bool AreTogether(const Json& place, const Json& other) const { return true; }
  virtual Json DrawRounds(const std::vector<Json>& places) = 0;
  // The event that shows these rounds. Each place that wins more than its bet gets its "boost".
  virtual Json ShowBonus(const std::vector<Json>& places, const Json& rounds) = 0;

  Json Describe(const Json& place) const;
  std::vector<Json> Free() const;
  std::vector<Json> PlacesWith(const Json& place) const;
  void SetFree(const Json& place);
  Json TakeWith(const Json& place, const Json& item);
  void TakeAsGuest(const Json& place);
  void PlayBonus(const std::vector<Json>& places);
  Json AwardOwners(const std::map<PlayerId, Json>& byOwner);

  Room _room;
  Zone _zone;
  Words _words;
  std::string _item;  // "key"
  Json _rules, _state;
};

std::unique_ptr<RoomGame> MakeChests(Casino& casino, int64_t zone);
std::unique_ptr<RoomGame> MakeVotes(Casino& casino, int64_t zone);

// Gives the player what a result lets him "collect", at the session's bet.
void BookCollected(Casino& casino, const Json& session, const Json& result);
// Appends "add_keys" for each of these records whose result has brought some, however often it is confirmed.
void TellOfCollected(Casino& casino, const Json& session, const Json& records, const Json& events);

}  // namespace tidewheel::server
