/*
 * Drives small displays by coroutines and by values of the game. The clock and the boost notice
 * hold their running coroutine in a field and cancel it before they start another, so two runs
 * don't write to the same panel. The free spin indicator keeps its count itself and passes calls
 * on to a view if there is one.
 */
#include "slots/legacy/scenery/title_indicators.h"

#include <charconv>

#include "core/text/number_text.h"
#include "core/time/time_text.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel::legacy {

void CountDownClock::Created() {
  if (_autoSpin) _autoSpin->Stopped().Subscribe([this] { CloseTimer(); }).EndWith(*this);
}

void CountDownClock::StartTimer(int seconds, Handler<void()> onTimeUp) {
  // The callback of a countdown that is cancelled here isn't called.
  _counting.Cancel();
  _counting = CountAsync(seconds, std::move(onTimeUp));
}

void CountDownClock::CloseTimer() {
  _counting.Cancel();
  panel->SetActive(false);
}

Task<> CountDownClock::CountAsync(int seconds, Handler<void()> onTimeUp) {
  panel->SetActive(true);
  Show(seconds, seconds);
  co_await NextFrame();
  // For 3 seconds it shows 3 for one frame, then 2, 1 and 0 for a second each. While the game is
  // covered, it waits after the current second before going on.
  for (int left = seconds - 1; left >= 0; --left) {
    Show(left, seconds);
    co_await Seconds(1);
    if (_status) co_await _status->IsCovered().First([](bool isCovered) { return !isCovered; });
  }
  txtTimeLeft->SetText("0");
  imgClock->SetFillAmount(1);
  panel->SetActive(false);
  onTimeUp().Forget();
}

void CountDownClock::Show(int left, int total) {
  txtTimeLeft->SetText(core::TimeText(left));
  // With 4 of 10 left the face is 0.6 full. The max keeps a total of 0 from dividing by zero.
  imgClock->SetFillAmount(1 - static_cast<float>(left) / static_cast<float>(std::max(total, 1)));
}

void FreeSpinIndicator::SetFreeLeft(int value) {
  LogInfo("FreeSpinIndicator", "free spin : {}", value);
  _freeLeft = value;
  if (View) View->SetFreeLeft(value);
}

void FreeSpinIndicator::Show() {
  if (View) View->Show();
}

void FreeSpinIndicator::Hide() {
  if (View) View->Hide();
}

void FreeSpinIndicatorView::Created() { _indicator->View = this; }

void MagicReelBoostNotify::Started() {
  _gameDataSource->Boost()
      .Values()
      .Subscribe([this](double boost) {
        _showing.Cancel();
        _showing = ShowAsync(boost);
      })
      .EndWith(*this);
}

Task<> MagicReelBoostNotify::ShowAsync(double boost) {
  txtBoost->SetText(Json(boost).Text());
  for (size_t i = 0; i < topEffect.size(); ++i) {
    // Entry i stands for a boost of i + 1: 2.5 lights the first two effects and leaves the flags
    // of the others.
    bool isReached = boost >= static_cast<double>(i + 1);
    topEffect[i]->SetActive(isReached);
    for (const auto* flags : {&TopReelFlags, &BottomReelFlags}) {
      if (i < flags->size()) (*flags)[i]->SetActive(!isReached);
    }
  }
  panel->SetActive(true);
  co_await Seconds(MaxShowTime);
  panel->SetActive(false);
}

void AwardCaculator::Enabled() {
  auto* label = GetObject().GetInChildren<Text>(true);
  const std::string& name = GetObject().Get<Symbol>()->Name();
  size_t start = name.find('&');
  if (!label || start == name.npos) return;
  // The award ends at the next '&' or '[', or with the name: "coin&50[x" gives "50".
  std::string award = name.substr(start + 1, name.find_first_of("&[", start + 1) - start - 1);
  int multiple = 0;
  auto [end, error] = std::from_chars(award.data(), award.data() + award.size(), multiple);
  // The whole text must be a number; "50x" is written as it is.
  bool isNumber = error == std::errc() && end == award.data() + award.size();
  int64_t bet = _gameDataSource ? _gameDataSource->Bet() : 0;
  label->SetText(isNumber ? core::ToShortNumber(static_cast<double>(bet) * multiple) : award);
}

}  // namespace tidewheel::legacy
