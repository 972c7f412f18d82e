/*
 * Runs the part of a room's shared game that chests and votes have in common. BookCollected turns
 * a spin's result into items in the session, and Take spends one of them on a free place in the
 * shared state, where all who play in the zone see it. The taking that fills a group plays its
 * bonus at once, frees its places and keeps an award for each owner who is present. It is paid
 * when his game commits it, or else when he leaves or signs in again.
 */
#include "server/room/room_game.h"

#include <algorithm>
#include <cmath>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/luck.h"
#include "server/games/game_sessions.h"
#include "server/line/unheard.h"

// Shared("<rules>/<zone>") has the places, each with the "player" who has taken it, and the time until which
// the house's players rest. A session has "keys", and the latest of "keys_won" and "keys_used", for calls
// that come again. Kept("room_awards") has, by its id, each award until he leaves: {"bet_type", "amount",
// "is_paid"}.
namespace tidewheel::server {
namespace {

constexpr double restAfterBonus = 120, guestsChance = 0.4;
constexpr size_t mostRecords = 100;

Json UuidOf(Casino& casino) { return casino.Kept("player")["profile"]["uuid"]; }

// What the spins of a game collect: "key".
std::string ItemOf(Casino& casino, const std::string& game) {
  return casino.data["games"][game]["machine"]["collects"].Text();
}

// The event is copied, so that later changes to the objects in it don't alter what a repeated call
// is told. Beyond a hundred records the older ones go, and a repeat of such a call is no longer
// recognised.
void Remember(const Json& session, const std::string& list, const Json& id, const Json& event) {
  const Json records = ListIn(session, list);
  records.Append(Json::Object({{"id", id}, {"event", event.Copy()}}));
  KeepLast(records, mostRecords);
}

}  // namespace

std::unique_ptr<RoomGame> RoomGame::Of(Casino& casino, int64_t zone) {
  const Room room(casino, zone);
  if (!room.Rules()["chests"].IsNone()) return MakeChests(casino, zone);
  if (!room.Rules()["votes"].IsNone()) return MakeVotes(casino, zone);
  return nullptr;
}

// Open can't be called from here, since MakePlaces is still pure virtual while the base is built;
// the derived constructors call it. For "votes" and zone 50111 the state is Shared("votes/50111").
// The members are initialised in the order of their declaration, which matters: _item needs _zone,
// and _rules needs _room.
RoomGame::RoomGame(Casino& casino, int64_t zone, const Words& words)
    : _casino(casino),
      _room(casino, zone),
      _zone(FindZone(casino, std::to_string(zone))),
      _words(words),
      _item(ItemOf(casino, _zone.game)),
      _rules(_room.Rules()[words.rules]),
      _state(casino.Shared(words.rules + ("/" + std::to_string(zone)))) {}

void RoomGame::Open() {
  if (!Places().IsNone()) return;
  for (const Json& place : MakePlaces()) {
    ListIn(_state, _words.places).Append(place);
    SetFree(place);
  }
}

// An emptied place gets a new id. A late call that still names the old one then finds no such free
// place in Take and is told to sync, instead of taking part in the next round unawares.
void RoomGame::SetFree(const Json& place) {
  for (const char* taken : {"player", "boost"}) place.RemoveMember(taken);
  place.Set("id", _words.place + std::to_string(_casino.NextId(_words.place)));
  place.Set("user_uuid", nullptr);
  place.Set("bet", 0);
}

std::vector<Json> RoomGame::Free() const {
  std::vector<Json> free;
  for (Json place : Places()) {
    if (place["player"].IsNone()) free.push_back(place);
  }
  return free;
}

std::vector<Json> RoomGame::PlacesWith(const Json& place) const {
  std::vector<Json> places;
  for (const Json& each : Places()) {
    if (AreTogether(place, each)) places.push_back(each);
  }
  return places;
}

Json RoomGame::Describe(const Json& place) const {
  const Json told = place.Copy();
  for (const char* own : {"player", "boost"}) told.RemoveMember(own);
  return told;
}

Json RoomGame::SyncEvent(const Json& session) const {
  const Json places = Json::Array();
  for (const Json& place : Places()) places.Append(Describe(place));
  return Event(_words.sync,
               Json::Object({{_words.places, places}, {_item + "s", ListIn(session, _item + "s")}}));
}

// Tells all, and gives the event for the player's answer: that may be later than the bonus, which needs to
// know of this.
Json RoomGame::TakeWith(const Json& place, const Json& item) {
  place.Set("player", _casino.player);
  place.Set("user_uuid", UuidOf(_casino));
  place.Set("bet", item["bet"]);
  // The event has to be made and pushed before the bonus, which frees the place and so changes its
  // id and bet.
  const Json event = Event(_words.take, Json::Object({{"user_uuid", place["user_uuid"]},
                                                      {_item + "_id", item["id"]},
                                                      {_words.place, Describe(place)}}));
  _casino.PushOn(_room.Channel(), event);
  const std::vector<Json> places = PlacesWith(place);
  if (std::ranges::none_of(places, [](const Json& each) { return each["player"].IsNone(); }))
    PlayBonus(places);
  return event;
}

void RoomGame::TakeAsGuest(const Json& place) {
  TakeWith(place, Json::Object({{"id", "house"}, {"bet", AnyOf(_casino.random, _zone.bets)}}));
}

Json RoomGame::Take(const Json& session, const Call& call) {
  const std::string itemId = call.Field(_item + "_id"),
                    placeId = call.Field(_words.place + std::string("_id"));
  // A repeat is looked for first, because by then the item is gone from the list and the place may
  // have a new id. The same item with another place is no repeat, and ends in a sync.
  const Json before = FindBy(session[_item + "s_used"], "id", itemId)["event"];
  if (before[_words.place]["id"] == Json(placeId)) return before;

  const Json item = FindBy(session[_item + "s"], "id", itemId);
  for (const Json& place : Free()) {
    if (item.IsNone() || place["id"] != Json(placeId)) continue;
    session[_item + "s"].RemoveElement(item);
    const Json event = TakeWith(place, item);
    Remember(session, _item + "s_used", itemId, event);
    return event;
  }
  return Event("need_sync");
}

void RoomGame::SpinAsGuest() {
  const bool isResting = _casino.Clock() < FromJson<double>(_state["rest_until"]);
  // The casino must be the guest's own, as TakeWith puts its player on the place. The draw is
  // among the free places, and the taking that fills a group also empties it.
  if (!isResting && Happens(_casino.random, guestsChance)) TakeAsGuest(AnyOf(_casino.random, Free()));
}

void RoomGame::Fill(const Call& script) {
  const auto spared = FromJson<std::vector<int64_t>>(script.fields["free"]);
  const Json owners = _room.Rules()["guests"], group = script.fields["group"];
  if (owners.Size() == 0) throw Refusal(422, "this room has no guests");
  // Set before any place is taken, because the last taking may play the bonus within the loop
  // below.
  if (!script.fields["rounds"].IsNone()) _state.Set("next_rounds", script.fields["rounds"].Copy());
  for (const Json& place : Free()) {
    const int64_t index = place["index"].Integer();
    if (std::ranges::count(spared, index) || (!group.IsNone() && place["group"] != group)) continue;
    // Guests share the places by index: with three of them, place 4 goes to guest 4 % 3 = 1,
    // counted from 0. Each takes through a game object of his own over the same shared state.
    Casino& owner = _casino.As(owners[static_cast<size_t>(index) % owners.Size()].Integer());
    Of(owner, _zone.id)->TakeAsGuest(place);
  }
}

void RoomGame::PlayBonus(const std::vector<Json>& places) {
  const Json rounds = _state["next_rounds"].IsNone() ? DrawRounds(places) : _state["next_rounds"];
  _state.RemoveMember("next_rounds");
  // ShowBonus changes this where a place wins more, so one that it leaves alone still wins its
  // bet.
  for (const Json& place : places) place.Set("boost", 1);
  const Json show = ShowBonus(places, rounds);
  std::map<PlayerId, Json> byOwner;
  for (const Json& place : places) {
    // An owner's first place makes his award, and his others add to it. Bets of 100 at 1.5 and 200
    // at 10 give 150 + 2000 = 2150. Each place is rounded by itself: 25 at 1.5 is 37.5, which
    // llround makes 38.
    const Json award =
        byOwner.try_emplace(place["player"].Integer(), Pick(place, {"user_uuid"})).first->second;
    ListIn(award, "bets").Append(Json::Array({place["bet"], place["boost"]}));
    Raise(award, "total_win", std::llround(place["bet"].Real() * place["boost"].Real()));
    SetFree(place);
  }
  _state.Set("rest_until", _casino.Clock() + restAfterBonus);
  // The show takes long, so they ask how things stand when it is over.
  _casino.PushOn(_room.Channel(), Json::Array({show, Event("need_sync"), AwardOwners(byOwner)}));
}

// Holds each owner's win back until he has seen the event that this gives; who isn't there has it at once.
// The last of a bonus: where a try fails, what was read before it can't be changed any more.
Json RoomGame::AwardOwners(const std::map<PlayerId, Json>& byOwner) {
  std::vector<Json> awards;
  const Json ids = Json::Object(), rows = Json::Array();
  for (const auto& [owner, award] : byOwner) {
    awards.push_back(award);
    if (IsOfTheHouse(_casino, owner)) continue;
    // Each owner has a try of his own, so that one whose record fails doesn't cost the others
    // their wins.
    _casino.Try("can't award a win in a room", [&, owner = owner, award = award] {
      Casino& winner = _casino.As(owner);
      if (!_room.Has(owner)) return PayWhoIsAway(winner, _zone.currency, award["total_win"].Integer());
      // This id goes out under the owner's uuid, and comes back as "pending_win_id" when his game
      // commits the win. What is paid then is the amount kept here, not one from the call.
      const std::string id = "award" + std::to_string(_casino.NextId("room_award"));
      winner.Kept("room_awards")
          .Set(id, Json::Object({{"bet_type", _zone.currency}, {"amount", award["total_win"]}}));
      ids.Set(award["user_uuid"].Text(), id);
    });
  }
  std::ranges::stable_sort(awards, std::greater(),
                           [](const Json& each) { return each["total_win"].Integer(); });
  for (const Json& award : awards) rows.Append(award);
  return Event(_words.result, Json::Object({{"result", rows}, {"pending_win_ids", ids}}));
}

// A result that brings nothing leaves no record, so TellOfCollected has nothing to say of it. With
// "key" and an amount of 2, two items are made, each with an id of its own and the session's bet.
// The event is remembered under the result's id, by which TellOfCollected finds it.
void BookCollected(Casino& casino, const Json& session, const Json& result) {
  const auto amount = FromJson<size_t>(result["collect"]["item_amount"]);
  if (amount == 0) return;
  const std::string item = ItemOf(casino, session["game"].Text()), items = item + "s";
  const Json won = Json::Array();
  while (won.Size() < amount) {
    const std::string id = item + std::to_string(casino.NextId(item));
    won.Append(Json::Object({{"id", id}, {"bet", session["bet"]}, {"user_uuid", UuidOf(casino)}}));
  }
  AppendAll(ListIn(session, items), won);
  const Json told =
      Json::Object({{"user_uuid", UuidOf(casino)}, {"instance_id", result["id"]}, {items, won}});
  Remember(session, items + "_won", result["id"], Event("add_" + items, told));
}

void TellOfCollected(Casino& casino, const Json& session, const Json& records, const Json& events) {
  const Json won = session[ItemOf(casino, session["game"].Text()) + "s_won"];
  for (const Json& record : records) {
    if (const Json found = FindBy(won, "id", record["id"].Text()); !found.IsNone())
      events.Append(found["event"]);
  }
}

namespace {

Json TakePlace(Casino& casino, const Call& call) {
  const Json session = FindSession(casino, call.Part(1));
  Room::Of(casino, session);
  const auto game = RoomGame::Of(casino, session["zone"].Integer());
  if (!game) throw Refusal(422, "there is nothing to take in this room");
  return Events({game->Take(session, call)});
}

void ShowPlaces(Casino& casino, const Occasion& occasion) {
  if (const auto game = RoomGame::Of(casino, occasion.about["zone"].Integer()))
    occasion.events.Append(game->SyncEvent(occasion.about));
}

Json FillPlaces(Casino& casino, const Call& script) {
  const auto game = RoomGame::Of(casino, script.Number("zone"));
  if (!game) throw Refusal(422, "there is nothing to take in this room");
  game->Fill(script);
  return Json::Object();
}

// A paid award is marked rather than removed, so that a repeated commit finds it, adds nothing and
// still gets the same account change.
void PayAward(Casino& casino, const Json& award) {
  if (award["is_paid"] != true) Add(casino, award["bet_type"].Text(), "wins", award["amount"].Integer());
  award.Set("is_paid", true);
}

Json CommitPendingWin(Casino& casino, const Call& call) {
  const Json award = casino.Kept("room_awards")[call.Field("pending_win_id")];
  if (award.IsNone()) return WithHoldings(casino, Events({}));  // it was paid when he left
  const bool isNew = award["is_paid"] != true;
  PayAward(casino, award);
  const Json answer = Events({});
  answer.Set("account_change", Pick(award, {"bet_type", "amount"}));
  return isNew ? answer : WithHoldings(casino, answer);
}

void PayAllAwards(Casino& casino, const Occasion&) {
  for (auto [id, award] : casino.Kept("room_awards").Members()) {
    // Only a win that wasn't committed is announced, and this must be asked before PayAward sets
    // the mark.
    if (award["is_paid"] != true) TellOfWin(casino, award["bet_type"].Text(), award["amount"].Integer());
    PayAward(casino, award);
  }
  casino.Forget("room_awards");
}

}  // namespace

void AddRoomGames(Features& features) {
  features.Add("PUT game_sessions/*/perform take_box", TakePlace);
  features.Add("PUT game_sessions/*/perform vote", TakePlace);
  features.Add("PUT game_sessions/*/perform commit_pending_win", CommitPendingWin);
  features.Add("script chests", FillPlaces);
  features.Add("script votes", FillPlaces);
  // Who enters hears what others take before his first sync is answered.
  for (Moment moment : {Moment::entered, Moment::synced}) features.On(moment, ShowPlaces);
  features.On(Moment::left, PayAllAwards);
  features.On(Moment::signingIn, PayAllAwards);
}

}  // namespace tidewheel::server
