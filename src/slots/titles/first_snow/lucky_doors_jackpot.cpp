/*
 * Runs a pick in which turned coins fill a table of jackpots with marks. Setup writes the amounts
 * and hands the steps to the pick, then PlayAsync waits for the coins to be turned, animates the
 * winners and creates the end window.
 */
#include "slots/titles/first_snow/lucky_doors_jackpot.h"

#include "core/data/json_fields.h"
#include "core/text/number_text.h"
#include "engine/task/waits.h"

namespace tidewheel::first_snow {

using namespace legacy;

void LuckyDoorsJackpot::Setup() {
  const std::vector<int64_t> amounts = core::ToLongList(resultData["jackpots"]);
  // The shorter list sets the count: with 3 amounts and 4 items, the fourth item keeps its text.
  for (size_t i = 0; i < std::min(amounts.size(), Items.size()); ++i)
    Items[i].value->SetText(core::ToThousandFormatString(amounts[i]));
  _pick.Begin(resultData["steps"], Coins->Count());
  // A pick with nothing left to turn removes itself, and no end window is created.
  _pick.IsOver() ? GetObject().Destroy() : PlayAsync(core::GetLongAttr(resultData, "win")).Forget();
}

Task<> LuckyDoorsJackpot::PlayAsync(int64_t win) {
  auto flip = [this](int coin, const std::string& jackpot) {
    constexpr int highestBoost = 5;  // it reaches them all
    Coins->RenderFlip(coin, jackpot, highestBoost);
    if (auto number = JackpotNumber(jackpot)) Mark(Items.at(*number));
  };
  co_await TurnCoinsAsync(Coins->OnTapCoin, flip);
  Coins->RenderAnimation(_pick.Winners());
  RenderEnd(3);
  co_await Seconds(1);
  _endWindow->Create(win).Forget();
}

void LuckyDoorsJackpot::Mark(const JackpotTableItem& item) {
  auto isFree = [](const Ref<Object>& mark) { return !mark->IsActive(); };
  auto next = std::ranges::find_if(item.marks, isFree);
  // Marks light up in list order, and once all are active a further one changes nothing.
  if (next != item.marks.end()) (*next)->SetActive(true);
}

}  // namespace tidewheel::first_snow
