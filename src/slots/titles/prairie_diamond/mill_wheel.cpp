/*
 * Plays a bonus on a wheel made of a recycling list that scrolls to its result. The bonus game
 * opens the window between two effects and gives the same event to the wheel twice: Initial builds
 * _items from it, and Render waits for the button and spins to the item that matches. An index
 * into _items is also the index of a cell, so Initial has to come before Render.
 */
#include "slots/titles/prairie_diamond/mill_wheel.h"

#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::prairie_diamond {

// Cells of different kinds share this view, and each part is filled only if the cell has it.
void PrairieDiamondWheelItemView::SetData(const PrairieDiamondWheelItem& item) {
  if (_jackpot) _jackpot->SetText(core::ToThousandFormatString(item.Score));
  if (_freeTimes) _freeTimes->SetText(legacy::AmountAsSprites(std::to_string(item.FreeTimes)));
  if (!_diamondImg) return;
  auto sprite = _spriteStringMap.find(item.Type);
  // Cells are used again for other items, so the picture has to be turned off for a type without a
  // sprite, or the last one would stay.
  _diamondImg->SetOn(sprite != _spriteStringMap.end());
  if (_diamondImg->IsOn()) _diamondImg->SetSprite(sprite->second);
}

Task<> PrairieDiamondWheelItemView::RenderSelected() {
  _effect->SetActive(true);
  co_await Seconds(2);
  _effect->SetActive(false);
}

void PrairieDiamondWheelController::Initial(const Json& event) {
  constexpr float height = 154.2601f;
  _items.clear();
  for (const Json& cell : event["initial_config"]) {
    PrairieDiamondWheelItem item{core::GetStringAttr(cell, "type")};
    // An item reads only the field of its own kind: credits, turned into a real win, for a
    // jackpot, and free games for all others.
    if (item.Type == "jackpot") {
      item.Score = _gameDataSource->GetRealWin(core::GetLongAttr(cell, "credits"));
    } else {
      item.FreeTimes = core::GetIntegerAttr(cell, "free_times");
    }
    _items.push_back(std::move(item));
  }
  SetCells(std::vector(_items.size(), height));
  // An empty wheel has no cell to jump to. The offset is the one that Spin uses, so the first cell
  // stands where the result will stop.
  if (!_items.empty()) JumpTo(0, {.viewOffset = _scrollerOffset});
}

Object& PrairieDiamondWheelController::MakeCell(RecyclingList& list, int index) {
  const PrairieDiamondWheelItem& item = _items.at(index);
  // The order of _cellView matters: 0 is for the jackpot, 2 for "normal_free" and 1 for all other
  // types.
  Object& cell = list.GetCell(*_cellView.at(item.Type == "jackpot" ? 0 : item.Type == "normal_free" ? 2 : 1));
  cell.Get<PrairieDiamondWheelItemView>()->SetData(item);
  return cell;
}

std::optional<int> PrairieDiamondWheelController::CalculateDataIndex(const Json& event) const {
  const std::string type = core::GetStringAttr(event, "bonus_type");
  auto found = std::ranges::find_if(_items, [&](const PrairieDiamondWheelItem& item) {
    // Free games must also match in number: for a result of 10, a "normal_free" cell with 8 is
    // passed over. For other types the first cell of that type is taken.
    return item.Type == type &&
           (type != "normal_free" || item.FreeTimes == core::GetInt(event, "bonus_result", 0));
  });
  return found == _items.end() ? std::nullopt : std::optional(static_cast<int>(found - _items.begin()));
}

Task<> PrairieDiamondWheelController::Render(Json event) {
  legacy::FireAudioEventSafely("water_mill_bgm");
  co_await WaitForStartAsync();
  // A result that isn't on the wheel is logged and nothing spins, so the bonus still goes on to
  // its end.
  if (std::optional<int> index = CalculateDataIndex(event)) {
    co_await Spin(*index);
  } else {
    LogError("PrairieDiamondWheelController", "the wheel has no cell \"{}\" {}", event["bonus_type"].Text(),
             event["bonus_result"].Text());
  }
}

Task<> PrairieDiamondWheelController::WaitForStartAsync() {
  _button->GetObject().SetActive(true);
  co_await slots::TapOrTimeOutAsync({_button}, 5);
  _button->GetObject().SetActive(false);
}

Task<> PrairieDiamondWheelController::Spin(int dataIndex) {
  Jump jump{.viewOffset = _scrollerOffset, .seconds = _duration, .direction = Direction::Forward};
  core::Utils::AudioManager().PlaySound("water_mill");
  co_await EmptyRoll(_emptyRollRounds, jump);
  // The last stretch, which stops at the result, takes one second longer than _duration.
  jump.seconds = _duration + 1;
  co_await JumpToResultIndex(dataIndex, jump);
  // The sound runs through both stretches and has to be stopped here, before the chosen cell
  // lights up.
  legacy::StopAudioEventSafely("water_mill");
  co_await RenderResult(dataIndex);
}

Task<> PrairieDiamondBonusGame::Render(Json event) {
  _startBonusEffect->SetActive(true);
  co_await Seconds(3);
  // The window appears while the start effect is still on, so the effect covers the change. At the
  // end the window goes halfway through the end effect in the same way.
  _window->SetActive(true);
  _startBonusEffect->SetActive(false);
  co_await PlayWheelAsync(event).WhenEnded();
  _endEffect->SetActive(true);
  co_await Seconds(0.5);
  _window->SetActive(false);
  co_await Seconds(0.5);
  _endEffect->SetActive(false);
}

Task<> PrairieDiamondBonusGame::PlayWheelAsync(Json event) {
  _wheel->Initial(event);
  co_await _wheel->Render(event);
}

}  // namespace tidewheel::prairie_diamond
