/*
 * Derives the played bet from the origin bet and the boost. The single value and the stream share
 * one formula, so they agree, and the boost is read from the data source rather than kept here.
 */
#pragma once

#include <fmt/format.h>

#include "core/data/amounts.h"
#include "engine/stream/combine.h"
#include "slots/framework/game_data_source.h"

namespace tidewheel::slots {

// Plays at the chosen bet times the boost that the player has chosen.
class CacheModeManagerBoost : public ICacheModeManager, public Scoped {
 public:
  explicit CacheModeManagerBoost(GameDataSource& game) : _game(game) {}

  int64_t GetModeBet(int64_t originBet) const override { return Boosted(originBet, _game.Boost().Current()); }
  Stream<int64_t> GetBetObservable(Stream<int64_t> originBet) const override {
    return CombineLatest(originBet, _game.Boost().Values()).Map(&Boosted);
  }
  bool IsNeedUpdateCache() const override { return _game.IsBoostChanged(); }
  std::string UpdateCacheOptionsJson() const override {
    // Doubled braces stand for single ones: a boost of 1.5 gives {"boost":1.5}.
    return fmt::format(R"({{"boost":{}}})", _game.Boost().Current());
  }

 private:
  static int64_t Boosted(int64_t bet, double boost) {
    // A bet of 20,000 at 1.5 becomes 30,000.
    return core::ToAmount(static_cast<double>(bet) * boost);
  }

  GameDataSource& _game;
};

}  // namespace tidewheel::slots
