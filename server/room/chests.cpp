#include "server/room/chests.h"

#include <algorithm>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/luck.h"
#include "server/games/game_sessions.h"
#include "server/lobby/lobby.h"

// Shared("chests/<zone>") has "boxes", each with the "player" who owns it, and the time until which the
// house's players rest. A session has "keys", and the latest of "keys_won" and "keys_used", for calls that
// come again. Kept("room_awards") has, by its id, each award until he leaves: {"bet_type", "amount",
// "is_paid"}.
namespace tidewheel::server {
namespace {

constexpr double restAfterBonus = 120, guestsKeyChance = 0.4;
constexpr size_t mostKeyRecords = 100;

Json UuidOf(Casino& casino) { return casino.Kept("player")["profile"]["uuid"]; }

void RememberOfKeys(const Json& session, const char* list, const Json& id, const Json& event) {
  const Json records = ListIn(session, list);
  records.Append(Json::Object({{"id", id}, {"event", event.Copy()}}));
  KeepLast(records, mostKeyRecords);
}

// The chests of one room.
class Chests {
 public:
  Chests(Casino& casino, int64_t zone)
      : _casino(casino),
        _room(casino, zone),
        _zone(FindZone(casino, std::to_string(zone))),
        _state(casino.Shared("chests/" + std::to_string(zone))) {
    if (_state["boxes"].IsNone()) FreeAll();
  }

  std::vector<Json> Free() const {
    std::vector<Json> free;
    for (Json box : _state["boxes"]) {
      if (box["player"].IsNone()) free.push_back(box);
    }
    return free;
  }

  Json SyncEvent(const Json& session) const {
    const Json boxes = Json::Array();
    for (Json box : _state["boxes"]) boxes.Append(Describe(box));
    return Event("sync_box_game", Json::Object({{"boxes", boxes}, {"keys", ListIn(session, "keys")}}));
  }

  // Tells the others, and gives the event for the player himself.
  Json Take(const Json& box, const Json& key) {
    box.Set("player", _casino.player);
    box.Set("user_uuid", UuidOf(_casino));
    box.Set("bet", key["bet"]);
    const Json event =
        Event("take_box",
              Json::Object({{"user_uuid", box["user_uuid"]}, {"key_id", key["id"]}, {"box", Describe(box)}}));
    _casino.Relay(_room.Channel(), event);
    if (Free().empty()) PlayBonus();
    return event;
  }

  void TakeAsGuest(const Json& box) {
    Take(box, Json::Object({{"id", "house"}, {"bet", AnyOf(_casino.random, _zone.bets)}}));
  }

  bool AreGuestsResting() const { return _casino.Clock() < FromJson<double>(_state["rest_until"]); }
  void SetNextRounds(const Json& rounds) { _state.Set("next_rounds", rounds.Copy()); }

 private:
  static Json Describe(const Json& box) { return Pick(box, {"index", "id", "user_uuid", "bet"}); }

  void FreeAll() {
    const Json boxes = Json::Array();
    for (Json round : _room.Rules()["chests"]) {
      for (int64_t pick = 0; pick < round["picks"].Integer(); ++pick) {
        const std::string id = "box" + std::to_string(_casino.NextId("box"));
        boxes.Append(Json::Object({{"index", boxes.Size()}, {"id", id}, {"user_uuid", nullptr}, {"bet", 0}}));
      }
    }
    _state.Set("boxes", boxes);
  }

  Json DrawRounds() {
    std::vector<Json> order;
    for (Json box : _state["boxes"]) order.push_back(Pick(box, {"index"}));
    std::ranges::shuffle(order, _casino.random);
    const Json rounds = Json::Array();
    auto next = order.begin();
    for (Json round : _room.Rules()["chests"]) {
      const Json steps = Json::Array();
      while (steps.Size() < FromJson<size_t>(round["picks"])) steps.Append(*next++);
      rounds.Append(steps);
    }
    return rounds;
  }

  // The chests of round r lie on the sectors from r on. Each box gets its "boost".
  Json TurnWheels(const Json& rounds) {
    const Json wheels = Json::Array();
    for (Json box : _state["boxes"]) box.Set("boost", 1);
    for (size_t round = 0; round < rounds.Size(); ++round) {
      auto wheel = FromJson<std::vector<int>>(_room.Rules()["chests"][round]["boosts"]);
      std::ranges::shuffle(wheel, _casino.random);
      size_t sector = round;
      for (Json step : rounds[round]) {
        int& boost = wheel.at(sector++);
        if (!step["boost"].IsNone()) boost = FromJson<int>(step["boost"]);
        step.Set("boost", boost);
        _state["boxes"][FromJson<size_t>(step["index"])].Set("boost", boost);
      }
      wheels.Append(ToJson(wheel));
    }
    return wheels;
  }

  // Holds each owner's win back for him, and gives the event that tells of all.
  Json AwardOwners() {
    std::map<PlayerId, Json> byOwner;
    for (Json box : _state["boxes"]) {
      const Json award = byOwner.try_emplace(box["player"].Integer(), Pick(box, {"user_uuid"})).first->second;
      ListIn(award, "bets").Append(Json::Array({box["bet"], box["boost"]}));
      award.Set("total_win",
                FromJson<int64_t>(award["total_win"]) + box["bet"].Integer() * box["boost"].Integer());
    }
    std::vector<Json> awards;
    const Json ids = Json::Object(), rows = Json::Array();
    for (const auto& [owner, award] : byOwner) {
      awards.push_back(award);
      if (IsOfTheHouse(_casino, owner)) continue;
      const std::string id = "award" + std::to_string(_casino.NextId("room_award"));
      ids.Set(award["user_uuid"].Text(), id);
      _casino.As(owner)
          .Kept("room_awards")
          .Set(id, Json::Object({{"bet_type", _zone.currency}, {"amount", award["total_win"]}}));
    }
    std::ranges::stable_sort(awards, std::greater(),
                             [](const Json& each) { return each["total_win"].Integer(); });
    for (const Json& award : awards) rows.Append(award);
    return Event("room_bonus_result", Json::Object({{"result", rows}, {"pending_win_ids", ids}}));
  }

  void PlayBonus() {
    const Json rounds = _state["next_rounds"].IsNone() ? DrawRounds() : _state["next_rounds"];
    _state.RemoveMember("next_rounds");
    const Json wheels = TurnWheels(rounds);
    Json best = _state["boxes"][0];
    for (Json box : _state["boxes"]) {
      if (box["boost"].Integer() > best["boost"].Integer()) best = box;
    }
    const Json show = Json::Object(
        {{"rounds", rounds}, {"boosts", wheels}, {"best_luck", Pick(best, {"user_uuid", "bet", "boost"})}});
    // The show takes long, so they ask how things stand when it is over.
    _casino.PushOn(_room.Channel(),
                   Json::Array({Event("bonus_result", show), Event("need_sync"), AwardOwners()}));
    FreeAll();
    _state.Set("rest_until", _casino.Clock() + restAfterBonus);
  }

  Casino& _casino;
  Room _room;
  Zone _zone;
  Json _state;
};

bool HasChests(Casino& casino, int64_t zone) { return !Room(casino, zone).Rules()["chests"].IsNone(); }

// Who comes too late, or without that key, sees how things stand.
Json TakeBox(Casino& casino, const Call& call) {
  const Json session = FindSession(casino, call.Part(1));
  if (Room::Of(casino, session).Rules()["chests"].IsNone()) throw Refusal(422, "this room has no chests");
  const std::string keyId = call.Field("key_id"), boxId = call.Field("box_id");
  const Json before = FindBy(session["keys_used"], "id", keyId)["event"];
  if (before["box"]["id"] == Json(boxId)) return Events({before});

  Chests chests(casino, session["zone"].Integer());
  const Json key = FindBy(session["keys"], "id", keyId);
  for (const Json& box : chests.Free()) {
    if (key.IsNone() || box["id"] != Json(boxId)) continue;
    session["keys"].RemoveElement(key);
    const Json event = chests.Take(box, key);
    RememberOfKeys(session, "keys_used", keyId, event);
    return Events({event});
  }
  return Events({chests.SyncEvent(session)});
}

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
  for (auto [id, award] : casino.Kept("room_awards").Members()) PayAward(casino, award);
  casino.Forget("room_awards");
}

void ShowChests(Casino& casino, const Occasion& synced) {
  const int64_t zone = synced.about["zone"].Integer();
  if (HasChests(casino, zone)) synced.events.Append(Chests(casino, zone).SyncEvent(synced.about));
}

Json FillChests(Casino& casino, const Call& script) {
  const int64_t zone = script.Number("zone");
  const auto spared = FromJson<std::vector<int64_t>>(script.fields["free"]);
  Chests chests(casino, zone);
  const Json owners = Room(casino, zone).Rules()["guests"];
  if (owners.Size() == 0) throw Refusal(422, "this room has no guests");
  if (!script.fields["rounds"].IsNone()) chests.SetNextRounds(script.fields["rounds"]);
  for (const Json& box : chests.Free()) {
    const int64_t index = box["index"].Integer();
    if (std::ranges::count(spared, index) == 0)
      Chests(casino.As(owners[static_cast<size_t>(index) % owners.Size()].Integer()), zone).TakeAsGuest(box);
  }
  return Json::Object();
}

}  // namespace

void BookKeys(Casino& casino, const Json& session, const Json& result) {
  const Json keys = Json::Array();
  while (keys.Size() < FromJson<size_t>(result["collect"]["item_amount"])) {
    const std::string id = "key" + std::to_string(casino.NextId("key"));
    const Json key = Json::Object({{"id", id}, {"bet", session["bet"]}, {"user_uuid", UuidOf(casino)}});
    keys.Append(key);
    ListIn(session, "keys").Append(key);
  }
  if (keys.Size() == 0) return;
  const Json won =
      Json::Object({{"user_uuid", UuidOf(casino)}, {"instance_id", result["id"]}, {"keys", keys}});
  RememberOfKeys(session, "keys_won", result["id"], Event("add_keys", won));
}

void TellOfKeys(const Json& session, const Json& records, const Json& events) {
  for (Json record : records) {
    const Json won = FindBy(session["keys_won"], "id", record["id"].Text());
    if (!won.IsNone()) events.Append(won["event"]);
  }
}

void SpinForChest(Casino& guest, int64_t zone) {
  if (!HasChests(guest, zone)) return;
  Chests chests(guest, zone);
  if (chests.AreGuestsResting() || !Happens(guest.random, guestsKeyChance)) return;
  chests.TakeAsGuest(AnyOf(guest.random, chests.Free()));
}

void AddChests(Features& features) {
  features.Add("PUT game_sessions/*/perform take_box", TakeBox);
  features.Add("PUT game_sessions/*/perform commit_pending_win", CommitPendingWin);
  features.Add("script chests", FillChests);
  features.On(Moment::synced, ShowChests);
  features.On(Moment::left, PayAllAwards);
  features.On(Moment::signingIn, PayAllAwards);
}

}  // namespace tidewheel::server
