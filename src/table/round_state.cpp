#include "table/round_state.h"

#include <algorithm>

#include "core/time/server_time.h"
#include "core/utils.h"
#include "table/base/codes.h"

namespace tidewheel::table {

void StateCountdown::Created() {
  _count.Values().Subscribe([this](int count) { text->SetText(std::to_string(count) + "S"); }).EndWith(*this);
}

void StateCountdown::Set(int seconds) {
  _count.Set(seconds);
  const core::ServerTime& time = core::Utils::ServerTime();
  _timer = time.ObserveLeft(time.Now() + seconds)
               .TakeWhile([this](int64_t) { return _count.Current() >= 1; })
               .Subscribe([this](int64_t left) { _count.Set(static_cast<int>(std::max<int64_t>(left, 0))); });
}

Stream<bool> StateCountdown::IsTimeUp() const {
  return _count.Values().Map([](int count) { return count < 1; }).Distinct();
}

void GameStateController::Created() {
  _events->Register("render_baccarat_match_status",
                    {*this, [this](const Json& event) { SyncGameState(event); }});
}

void GameStateController::SyncGameState(const Json& event) {
  const int64_t end = NeededNumber(event, "end_at");
  if (Needed(event, "status").Text() == "betting") {
    betController->EnableBet();
  } else {
    betController->DisableBet();
  }
  countdown->Set(static_cast<int>(core::Utils::ServerTime().Left(end)));
}

}  // namespace tidewheel::table
