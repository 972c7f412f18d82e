/*
 * Keeps the money reel's symbols in step with the play mode, and its lights with its use.
 */
#include "slots/titles/tulip_gale/money_reel.h"

namespace tidewheel::tulip_gale {

void MoneyReel::Started() {
  _look->Mode()
      .Values()
      .Subscribe([this](const std::string&) { SetReelMode(_look->IsFree()); })
      .EndWith(*this);
  SetStatus(false);
}

void MoneyReel::SetReelMode(bool isFree) {
  const std::vector<std::string> low{"A1", "A2", "A3", "A4"}, high{"A5", "A6", "A7", "A8"};
  // Undoes the last mode's choice first. Otherwise, after one change of mode, both halves would be
  // disabled.
  reel->EnableAllSymbols();
  reel->DisableSymbols(isFree ? low : high);
  reel->Reset(isFree ? high : low);
}

void MoneyReel::SetStatus(bool isActive) {
  legacy::SetActive(Dimmer, !isActive);
  legacy::SetActive(Indicator, isActive);
}

void MoneyReel::SetResult(const Json& result) {
  // The result goes in before the stop, which lands on it.
  reel->SetResult(FromJson<std::vector<std::string>>(result));
  reel->Stop();
}

}  // namespace tidewheel::tulip_gale
