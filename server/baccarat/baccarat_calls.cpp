#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/baccarat/table.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/games/game_sessions.h"
#include "server/lobby/lobby.h"

namespace tidewheel::server {
namespace {

constexpr double timeToComeBack = 5;  // seconds in which he finds his squeeze

Json TableLevels(Casino& casino) { return casino.data["games"]["baccarat"]["info"]["game_levels"]; }

Json ListTables(Casino& casino, const Call&) {
  const Json rooms = Json::Array();
  for (Json level : TableLevels(casino)) {
    rooms.Append(Json::Object({{"level_id", FromJson<int>(level["id"])},
                               {"min_chip", level["bets"][0]},
                               {"bets", level["bets"]},
                               {"vip_lock", 0}}));
  }
  return Events({Event("render_baccarat_rooms", Json::Object({{"rooms", rooms}}))});
}

Json GoToTable(Casino& casino, const Call& call) {
  return EnterZone(casino, FindBy(TableLevels(casino), "id", call.Field("level_id"))["game_zone_id"].Text());
}

Json SitAtTable(Casino& casino, const Json& session, const Zone& zone) {
  BaccaratTable(casino, zone.id).HelpOut();
  return Events({Event("load_scene", Json::Object({{"scene", zone.game}})),
                 Event("set_game_session_id", Pick(session, {"id"}))});
}

bool IsAtTable(const Occasion& occasion) { return occasion.about["game"] == "baccarat"; }

void OpenTable(Casino& casino, const Occasion& entered) {
  if (IsAtTable(entered)) BaccaratTable(casino, entered.about["zone"].Integer()).Open();
}

void NoteLeave(Casino& casino, const Occasion& left) {
  if (IsAtTable(left)) casino.After(timeToComeBack, "baccarat/absence", left.about["zone"]);
}

void ShowTable(Casino& casino, const Occasion& synced) {
  if (!IsAtTable(synced)) return;
  BaccaratTable(casino, synced.about["zone"].Integer()).Describe(synced.events);
  synced.events.Append(BalanceEvent(casino, "sync_balance_values"));
}

// Work at the table of the room that a message came from, or that a timer was set for.
Features::Handler AtTable(void (*work)(BaccaratTable& table, const Call& call)) {
  return [work](Casino& casino, const Call& call) {
    BaccaratTable table(casino,
                        FromJson<int64_t>(call.channel.IsNone() ? call.fields : call.channel["room"]));
    work(table, call);
    return Events({});
  };
}

Json StackShoes(Casino& casino, const Call& call) {
  for (Json level : TableLevels(casino))
    BaccaratTable(casino, FromJson<int64_t>(level["game_zone_id"])).Stack(call.fields["shoe"]);
  return Json::Object();
}

}  // namespace

void AddBaccarat(Features& features) {
  using Table = BaccaratTable;
  features.AddKind("baccarat", {.enter = SitAtTable});
  features.Add("GET baccarat/rooms", ListTables);
  features.Add("POST rooms/enter_baccarat", GoToTable);
  features.Add("message RoomChannel/bet", AtTable([](Table& table, const Call& call) {
                 table.Bet(call.Field("bet_side"), call.Number("bet"));
               }));
  features.Add("message RoomChannel/packed_bet",
               AtTable([](Table& table, const Call& call) { table.BetPacked(call.Field("mode")); }));
  features.Add("message RoomChannel/squeeze", AtTable([](Table& table, const Call& call) {
                 table.Squeeze(call.fields["card_index"], call.fields["data"]);
               }));
  features.Add("timer baccarat/step", AtTable([](Table& table, const Call&) { table.GoOn(); }));
  features.Add("timer baccarat/absence",
               AtTable([](Table& table, const Call&) { table.EndSqueezeOfWhoIsGone(); }));
  features.Add("timer baccarat/guest", AtTable([](Table& table, const Call&) { table.BetAsGuest(); }));
  features.Add("script baccarat", StackShoes);
  features.On(Moment::entered, OpenTable);
  features.On(Moment::synced, ShowTable);
  features.On(Moment::left, NoteLeave);
}

}  // namespace tidewheel::server
