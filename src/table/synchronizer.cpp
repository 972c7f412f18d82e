#include "table/synchronizer.h"

namespace tidewheel::table {

void BaccaratSynchronizer::Created() {
  _events->Register("sync_baccarat_game", {*this, [this](const Json& snapshot) { Sync(snapshot); }});
}

void BaccaratSynchronizer::Sync(const Json& snapshot) {
  betRenderer->ShowExactly(snapshot["bets"]);
  dealer->ShowExactly(snapshot["cards"]);
}

void LegacyEventsConverter::Created() {
  _events->Register("sync_baccarat_result",
                    {*this, [this](const Json& result) { return ConvertAsync(result); }});
}

Task<> LegacyEventsConverter::ConvertAsync(const Json& result) {
  const Json events = Json::Array();
  auto cardsOf = [&](const std::string& side) { return result[side + "_hands"]; };
  auto deal = [&](const char* side, size_t slot) {
    if (slot >= cardsOf(side).Size()) throw JsonError("a hand has at least two cards");
    events.Append(
        Json::Object({{"type", "deal_card"}, {"card", cardsOf(side)[slot]}, {"side", side}, {"slot", slot}}));
  };
  auto flip = [&](const char* side, size_t slot) {
    events.Append(Json::Object({{"type", "flip_card"}, {"side", side}, {"slot", slot}}));
  };
  const auto sides = {"player", "banker"};
  for (size_t slot : {0, 1}) {
    for (const char* side : sides) deal(side, slot);
  }
  for (const char* side : sides) {
    for (size_t slot : {0, 1}) flip(side, slot);
  }
  for (const char* side : sides) {
    if (cardsOf(side).Size() <= 2) continue;
    deal(side, 2);
    flip(side, 2);
  }
  events.Append(Json::Object({{"type", "render_winning"}, {"win", result["winner"]}}));
  return _runner->RunAsync(events);
}

}  // namespace tidewheel::table
