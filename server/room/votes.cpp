#include <algorithm>

#include "engine/json/record.h"
#include "server/base/luck.h"
#include "server/room/room_game.h"

// Votes and their grids. Each of a room's "groups" (room.h) has a grid when the "room" has "votes":
//
//   "votes": {"columns": 3, "rows": 3, "rounds": [{"ratio": 1.5, "lines": 2}, …, {"ratio": 10}]}
//
// The group whose grid is full first wins, and the grid is empty again. Its bonus takes so many whole columns
// and rows in each round, until one cell is left for the last ratio. Each cell wins the bet of its vote times
// the ratio of the round that takes it. A player may vote for any group.
//
// Tests and the driver can have the house fill a grid but for some cells, counted by rows from the lower left
// one, and say what the next bonus takes:
//
//   {"on": "votes", "zone": 50111, "group": "bakers", "free": [4],
//    "rounds": [{"ratio": 1.5, "infos": [{"col": 0}, {"row": 2}]}, …, {"ratio": 10}]}
namespace tidewheel::server {
namespace {

class Votes : public RoomGame {
 public:
  Votes(Casino& casino, int64_t zone)
      : RoomGame(
            casino, zone,
            {"votes", "vote_slot", "vote_slots", "sync_voting_game", "vote", "voting_game_bonus_result"}),
        _groups(Room(casino, zone).Rules()["groups"]) {
    Open();
  }

 private:
  int64_t Columns() const { return Rules()["columns"].Integer(); }
  int64_t Rows() const { return Rules()["rows"].Integer(); }

  std::vector<Json> MakePlaces() const override {
    std::vector<Json> cells;
    for (auto [group, seats] : _groups.Members()) {
      for (int64_t index = 0; index < Columns() * Rows(); ++index) {
        cells.push_back(Json::Object(
            {{"index", index}, {"group", group}, {"col", index % Columns()}, {"row", index / Columns()}}));
      }
    }
    return cells;
  }

  bool AreTogether(const Json& cell, const Json& other) const override {
    return cell["group"] == other["group"];
  }

  // All lines but one column and one row, which cross in the last cell.
  Json DrawRounds(const std::vector<Json>&) override {
    std::vector<Json> lines;
    for (auto [way, count] : {std::pair("col", Columns()), {"row", Rows()}}) {
      const int64_t spared = std::uniform_int_distribution<int64_t>(0, count - 1)(_casino.random);
      for (int64_t line = 0; line < count; ++line) {
        if (line != spared) lines.push_back(Json::Object({{way, line}}));
      }
    }
    std::ranges::shuffle(lines, _casino.random);
    const Json rounds = Json::Array();
    for (Json rule : Rules()["rounds"]) {
      const Json round = Json::Object({{"ratio", rule["ratio"]}, {"infos", Json::Array()}});
      for (int64_t left = FromJson<int64_t>(rule["lines"]); left > 0 && !lines.empty(); --left) {
        round["infos"].Append(lines.back());
        lines.pop_back();
      }
      rounds.Append(round);
    }
    return rounds;
  }

  Json ShowBonus(const std::vector<Json>& grid, const Json& rounds) override {
    std::vector<Json> left = grid;
    auto award = [&](const Json& ratio, auto isTaken) {
      std::erase_if(left, [&](const Json& cell) {
        if (isTaken(cell)) cell.Set("boost", ratio);
        return isTaken(cell);
      });
    };
    for (Json round : rounds) {
      for (Json line : round["infos"]) {
        const char* way = line["col"].IsNone() ? "row" : "col";
        award(round["ratio"], [&](const Json& cell) { return cell[way] == line[way]; });
      }
    }
    award(rounds[rounds.Size() - 1]["ratio"], [](const Json&) { return true; });
    return Event("voting_game_bonus",
                 Json::Object({{"win_group", grid.front()["group"]}, {"rounds", rounds}}));
  }

  Json _groups;
};

}  // namespace

std::unique_ptr<RoomGame> MakeVotes(Casino& casino, int64_t zone) {
  return std::make_unique<Votes>(casino, zone);
}

}  // namespace tidewheel::server
