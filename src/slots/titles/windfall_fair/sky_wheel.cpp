#include "slots/titles/windfall_fair/sky_wheel.h"

#include "core/data/json_fields.h"
#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::windfall_fair {

namespace {

void PlayDang() { core::Utils::AudioManager().PlaySound("dang"); }

// Where it has no such prize, it stays as it is.
void SpinTo(PrizeWheel& wheel, int index) {
  if (index >= 0 && index < wheel.Count()) {
    wheel.Spin(index);
  } else {
    LogError("CashCatchWheel", "there is no prize {}", index);
  }
}

}  // namespace

Task<> CashCatchWheel::RenderAsync(Json result) {
  Show(result);
  co_await Seconds(3);
  SpinTo(*BigWheel, core::GetIntegerAttr(result, "wheel_index"));
  co_await Seconds(5);
  PlayDang();
  const std::string type = result["bonus_type"].Text();
  if (type == "credit") {
    co_await RenderSmallWheel(core::GetIntegerAttr(result, "multiplier_index"), false);
  } else if (type == "money_catch") {
    co_await RenderSmallWheel(core::GetIntegerAttr(result, "money_catch_index"), true);
    co_await Hide();
    co_await MoneyCatchGame->PlayAsync(core::ToLongList(result["money_array"]));
  }
}

void CashCatchWheel::Show(const Json& result) {
  SlideIn();
  SmallWheelCover->SetFillAmount(1);
  SmallWheelSelector->SetActive(false);
  const Json jackpots = result["jackpots"], credits = result["bonus_wheel"];
  auto write = [](const Ref<Text>& label, const Json& amount) {
    label->SetText(amount.IsNone() ? "" : core::ToThousandFormatString(core::ToLong(amount)));
  };
  write(JackpotMini, jackpots[0]);
  write(JackpotMinor, jackpots[1]);
  write(JackpotMajor, jackpots[2]);
  write(JackpotGrand, jackpots[3]);
  for (size_t i = 0; i < InstantWinText.size(); ++i) write(InstantWinText[i], credits[2 * i]);
}

Task<> CashCatchWheel::RenderSmallWheel(int index, bool isCatch) {
  legacy::SetActive(MoneyCatchElements, isCatch);
  legacy::SetActive(InstantWinElements, !isCatch);
  co_await TweenFill(SmallWheelCover, 0.f, 1);
  SmallWheelSelector->SetActive(true);
  SpinTo(*SmallWheel, index);
  co_await Seconds(3);
  PlayDang();
}

}  // namespace tidewheel::windfall_fair
