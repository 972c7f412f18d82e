#include <algorithm>

#include "engine/json/record.h"
#include "server/room/room_game.h"

// Keys and chests. A "room" has them by its "chests", which are the rounds of its bonus:
//
//   "chests": [{"picks": 6, "boosts": [2, 3, …]}, …]       twelve boosts in each; as many chests as picks
//
// When the last is taken all in the room see the bonus, in which each chest wins the bet of its key times a
// boost. Tests and the driver can have the house take all chests but some, and say what the next bonus picks.
// Chests that it leaves out win their bet.
//
//   {"on": "chests", "zone": 23, "free": [4], "rounds": [[{"index": 4, "boost": 3}], …]}
namespace tidewheel::server {
namespace {

class Chests : public RoomGame {
 public:
  Chests(Casino& casino, int64_t zone)
      : RoomGame(casino, zone, {"chests", "box", "boxes", "sync_box_game", "take_box", "room_bonus_result"}) {
    Open();
  }

 private:
  std::vector<Json> MakePlaces() const override {
    std::vector<Json> boxes;
    for (Json round : Rules()) {
      for (int64_t pick = 0; pick < round["picks"].Integer(); ++pick)
        boxes.push_back(Json::Object({{"index", boxes.size()}}));
    }
    return boxes;
  }

  Json DrawRounds(const std::vector<Json>& boxes) override {
    std::vector<Json> order;
    for (const Json& box : boxes) order.push_back(Pick(box, {"index"}));
    std::ranges::shuffle(order, _casino.random);
    const Json rounds = Json::Array();
    auto next = order.begin();
    for (Json round : Rules()) {
      const Json steps = Json::Array();
      while (steps.Size() < FromJson<size_t>(round["picks"])) steps.Append(*next++);
      rounds.Append(steps);
    }
    return rounds;
  }

  Json ShowBonus(const std::vector<Json>& boxes, const Json& rounds) override {
    const Json wheels = TurnWheels(boxes, rounds);
    const Json best = std::ranges::max(boxes, {}, [](const Json& box) { return box["boost"].Integer(); });
    return Event("bonus_result", Json::Object({{"rounds", rounds},
                                               {"boosts", wheels},
                                               {"best_luck", Pick(best, {"user_uuid", "bet", "boost"})}}));
  }

  // The chests of round r lie on the sectors from r on.
  Json TurnWheels(const std::vector<Json>& boxes, const Json& rounds) {
    const Json wheels = Json::Array();
    for (size_t round = 0; round < rounds.Size(); ++round) {
      auto wheel = FromJson<std::vector<int>>(Rules()[round]["boosts"]);
      std::ranges::shuffle(wheel, _casino.random);
      size_t sector = round;
      for (Json step : rounds[round]) {
        int& boost = wheel.at(sector++);
        if (!step["boost"].IsNone()) boost = FromJson<int>(step["boost"]);
        step.Set("boost", boost);
        boxes.at(FromJson<size_t>(step["index"])).Set("boost", boost);
      }
      wheels.Append(ToJson(wheel));
    }
    return wheels;
  }
};

}  // namespace

std::unique_ptr<RoomGame> MakeChests(Casino& casino, int64_t zone) {
  return std::make_unique<Chests>(casino, zone);
}

}  // namespace tidewheel::server
