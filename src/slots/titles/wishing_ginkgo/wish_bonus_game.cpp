#include "slots/titles/wishing_ginkgo/wish_bonus_game.h"

#include "core/data/json_fields.h"
#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::wishing_ginkgo {

using namespace legacy;

namespace {

constexpr int itemCount = 56, jackpotItem = 28, wildItem = 27;
constexpr float itemWidth = 116;
constexpr double spinDelay = 7;  // seconds

}  // namespace

void LuckyReel::Started() { SetCells(std::vector<float>(itemCount, itemWidth)); }

Object& LuckyReel::MakeCell(RecyclingList& list, int index) {
  Object& cell = list.GetCell(*_cellViewPrefab);
  cell.Get<Image>()->SetSprite(_imageSource[index % _imageSource.size()]);
  return cell;
}

Task<> LuckyReel::SpinAsync(std::string_view type) {
  _panel->SetActive(true);
  _panel->SetAnchoredPosition(selecorHidePos);
  co_await TweenAnchoredPosition(_panel, Vector2(), 1);
  core::Utils::AudioManager().PlaySound("horizonal_reel");
  co_await JumpTo(type == "jackpot" ? jackpotItem : wildItem,
                  {.ease = Ease::InOutCirc, .seconds = spinDelay, .direction = Direction::Forward});
}

void LuckyReel::Reset() {
  if (!_panel->IsActive()) return;
  TweenAnchoredPosition(_panel, selecorHidePos, 1).OnComplete({*this, [this] { _panel->SetActive(false); }});
}

Task<> ZararezUraRozarezBonusGame::RenderAsync(Json event) {
  const std::string type = event["bonus_type"].Text();
  const int won = JackpotOf(event["result"]);
  {
    const slots::PutBack away(*_luckyReel, [reel = _luckyReel] { reel->Reset(); });
    co_await _luckyReel->SpinAsync(type);
    core::Utils::AudioManager().PlaySound("dingding");
    co_await Seconds(1);
  }
  if (type == "wild") {
    co_await RenderWildBonus(event);
  } else if (won >= 0) {
    co_await RenderWheelAsync(event, won);
  } else {
    LogError("ZararezUraRozarezBonusGame", "there is no jackpot {}", event["result"].Write());
  }
}

int ZararezUraRozarezBonusGame::JackpotOf(const Json& result) const {
  const auto found = std::ranges::find(_jackpots, result.Text(), &Jackpot::name);
  return found == _jackpots.end() ? -1 : static_cast<int>(found - _jackpots.begin());
}

Task<> ZararezUraRozarezBonusGame::RenderWildBonus(Json event) {
  for (core::IntVector2 each : core::ToIntVector2List(event["wild_pos"])) {
    SwapSymbol(*slots, each, "W");
    core::Utils::AudioManager().PlaySound("dang");
    co_await Seconds(0.5);
  }
  if (event["lines"].Size() == 0) co_return;
  slots->RenderLins(event["lines"]);
  co_await Seconds(1);
}

Task<> ZararezUraRozarezBonusGame::RenderWheelAsync(Json event, int won) {
  FireAudioEventSafely("bonus_game");
  InitializePrizeWheel(event["jackpots"]);
  _window->SetActive(true);
  co_await Seconds(1);
  const std::vector<int> placed = co_await PlaceAllAsync();
  co_await SpinAsync(placed, won);
  core::Utils::AudioManager().PlaySound("dang");
  co_await Seconds(1.5);
  SetActive(BonusMask, true);
  co_await _show.Fly(_jackpots[won].item, BonusMask->Position());
}

void ZararezUraRozarezBonusGame::Close() {
  _window->SetActive(false);
  SetActive(BonusMask, false);
}

void ZararezUraRozarezBonusGame::InitializePrizeWheel(const Json& amounts) {
  _prizeWheel->Reset();
  for (const Slot& each : _slots) {
    each.button->SetInteractable(false);
    SetActive({&each.picture->GetObject(), each.mega}, false);
    SetActive(each.notice, true);
  }
  for (size_t i = 0; i < _jackpots.size(); ++i)
    _jackpots[i].amount->SetText(core::ToThousandFormatString(core::ToLong(amounts[i])));
  Light(-1);
  btnStart->GetObject().SetActive(false);
}

// Of the eight pictures, the greatest comes first. What lies in each slot then.
Task<std::vector<int>> ZararezUraRozarezBonusGame::PlaceAllAsync() {
  const int random = static_cast<int>(Random::Int(0, static_cast<int>(_jackpots.size())));
  std::vector<int> placed(_slots.size(), -1);
  const Ref<Object> next = &_next->GetObject();
  const slots::PutBack hidden(*this, [next, this] { SetActive({next, _notice}, false); });
  _notice->SetActive(true);
  for (int jackpot : {4, 3, 2, 1, random, 0, 0, 0}) {
    next->SetAnchoredPosition({});
    _next->SetSprite(_jackpots[jackpot].picture);
    next->SetActive(true);

    std::vector<int> empty;
    std::vector<Ref<Button>> buttons;
    for (int i = 0; i < std::ssize(_slots); ++i) {
      if (placed[i] >= 0) continue;
      empty.push_back(i);
      buttons.push_back(_slots[i].button);
    }
    const int chosen = empty.at(*co_await slots::TapOrTimeOutAsync(buttons));
    const Slot& slot = _slots[chosen];
    placed[chosen] = jackpot;
    core::Utils::AudioManager().PlaySound("placed");
    co_await TweenPosition(next, slot.picture->GetObject().Position(), 1);
    slot.picture->SetSprite(_jackpots[jackpot].picture);
    slot.picture->GetObject().SetActive(true);
    SetActive(slot.notice, false);
    SetActive(slot.mega, jackpot == 4);
  }
  co_return placed;
}

Task<> ZararezUraRozarezBonusGame::SpinAsync(std::vector<int> placed, int won) {
  txtSpin->SetTerm("spin");
  btnStart->GetObject().SetActive(true);
  co_await slots::TapOrTimeOutAsync({btnStart});
  RaiseBonusOrFreeSelected();
  txtSpin->SetTerm("good_luck");
  const Subscription passed =
      _prizeWheel->KnotPassed().Subscribe([this, placed](int) { Light(placed[_prizeWheel->Selected()]); });
  co_await _prizeWheel->Spin(static_cast<int>(std::ranges::find(placed, won) - placed.begin()));
  Light(won);
}

void ZararezUraRozarezBonusGame::Light(int jackpot) {
  for (int i = 0; i < std::ssize(_jackpots); ++i) SetActive(_jackpots[i].light, i == jackpot);
}

}  // namespace tidewheel::wishing_ginkgo
