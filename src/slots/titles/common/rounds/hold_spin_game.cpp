/*
 * Connects the hold and spin machine with the effects around it. Created gives the machine the
 * sequence it plays before its sticky rounds; Started weights the symbols on the strips and
 * registers the two win events. Their handlers build sequences: "bolt_win" counts the held cells
 * up one by one, and "bolt_grand_jackpot" shows its panel with springing coins.
 */
#include "slots/titles/common/rounds/hold_spin_game.h"

#include "core/data/amounts.h"
#include "core/data/json_fields.h"
#include "core/scene/running_number.h"
#include "slots/framework/spins/render_task.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {

void RiduradevEdezGame::Created() {
  _legacySlots = _slots.Get();
  _slots->BeforeStickyRounds = [start = HoldSpinStartEffect] {
    return start.Show().Prepend([] { FireAudioEventSafely("hold_spin_start"); });
  };
}

void RiduradevEdezGame::Started() {
  std::vector<SymbolWeight> weights;
  // GetWeight is virtual, so a derived title can change the weights without touching this loop.
  for (const std::string& name : symbolNames) weights.push_back({name, GetWeight(name)});
  for (const Ref<Reel>& each : _slots->Reels()) each->SetSymbolWeights(weights);

  _events->Register("bolt_win", {*this, [this](const Json& event) {  // the player can hurry it
                                   return _fastSpin->RunAsync(
                                       slots::render_task::CreateSpeedUpByComplete(RenderBoltWin(event)));
                                 }});
  _events->Register("bolt_grand_jackpot",
                    {*this, [this](const Json& event) { return RenderGrandJackpot(event); }});
}

int RiduradevEdezGame::GetWeight(std::string_view symbolName) const {
  // "W" weighs 100 and "S2&5" weighs 1.
  return symbolName.find('&') == symbolName.npos ? 100 : 1;
}

TweenSequence RiduradevEdezGame::RenderBoltWin(const Json& event) {
  // An incomplete event throws before the sequence is built, so the total's panel never opens for
  // it.
  for (const char* key : {"positions", "scores", "total_win"}) {
    if (event[key].IsNone()) throw std::runtime_error(std::string("bolt_win has no ") + key);
  }
  const slots::Positions cells = core::ToIntVector2List(event["positions"]);
  const std::vector<int64_t> scores = core::ToLongList(event["scores"]);
  // The loop below reads a score for each cell; scores beyond the last cell are ignored.
  if (scores.size() < cells.size()) throw std::runtime_error("bolt_win has fewer scores than positions");

  // Runs when the sequence plays, not while it is being built.
  auto begin = [this] {
    DataSource->SetWin(0);
    _totalWinNumberText->SetText("");
    SetActive(_riduradevEdezTotalWin, true);
  };
  TweenSequence show = MakeSequence().Append({*this, begin});
  int64_t total = 0;
  for (size_t i = 0; i < cells.size(); ++i) {
    // Summed while building, so each count has its own fixed target: scores of 100 and 250 count
    // to 100, then to 350.
    total = core::Sum(total, scores[i]);
    show.Wait(0.2);
    // A cell without a reel gets no bolt, but its score still counts.
    if (const Ref<Reel> reel = _slots->FindReel(cells[i]))
      show.Append(
          _lightningEffect->RenderLightning([reel, row = cells[i].y] { return reel->CellCenter(row); }));
    show.Wait(0.2)
        .Append([] { FireAudioEventSafely("coin_increase"); })
        .Append(core::TwThousandNumber(_totalWinNumberText, total, 0.3))
        .Wait(0.5);
  }
  auto end = [this] { DataSource->UpdateFreeFromSpinResult(); };
  return show.Append(Hiding(_riduradevEdezTotalWin)).Append({*this, end});
}

TweenSequence RiduradevEdezGame::RenderGrandJackpot(const Json& event) {
  // Here "scores" is read as a single number, whereas "bolt_win" has a list.
  const int64_t win = core::ToLong(event["scores"]);
  // Inserted at 0, the coins start together with the panel instead of after it.
  return _boltGrandJackpotWin.Show(win).Insert(
      0, CoinSpringEffect(coinSpringPoint, _boltGrandJackpotWin.count, coinSpringRate));
}

}  // namespace tidewheel::legacy
