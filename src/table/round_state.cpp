#include "table/round_state.h"

#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/stream/timers.h"
#include "table/base/codes.h"

namespace tidewheel::table {

void StateCountdown::Created() {
  _count.Values().Subscribe([this](int count) { text->SetText(std::to_string(count) + "S"); }).EndWith(*this);
}

void StateCountdown::Set(int seconds) {
  _count.Set(seconds);
  _timer = Every(1).TakeWhile([this](int64_t) { return _count.Current() >= 1; }).Subscribe([this] {
    _count.Set(_count.Current() - 1);
  });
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
