/*
 * Runs a bonus wheel from event data. Render turns the JSON cells into a list that repeats them,
 * and places it at the start; Spin then returns a sequence that rolls forward and shows the
 * outcome. Indexes in _landed and _won count through the repeated list, so two copies of one cell
 * are told apart, and the remainder by _cells.size() leads back to the data. Render has to run
 * before Spin, and the sequences must play in the order they were built.
 */
#include "slots/titles/common/wheels/wheel_bonus_controller.h"

#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

namespace {

constexpr int wheelCopies = 6, firstSpins = 3;

WheelBonusCellData ReadWheelCell(const Json& cell, const slots::GameDataSource* game) {
  std::string type = core::GetStringAttr(cell, "type"), bg = core::GetStringAttr(cell, "bg");
  if (type == "add_spins") return {type, 603.871f, 0, bg, core::GetIntegerAttr(cell, "add_spins")};
  if (type != "credit") return {"collect_back", 304.2581f, 0, bg};
  int64_t credit = core::GetLongAttr(cell, "credit");
  return {type, 152.129f, game ? game->GetRealWin(credit) : credit, bg};
}

}  // namespace

void WheelBonusCellView::SetData(const WheelBonusCellData& data) {
  const bool isCredit = data.Type == "credit", isMore = data.Type == "add_spins";
  auto picture = _spriteMap.find(isMore ? fmt::format("{}_{}", data.Bg, data.AddSpins) : data.Bg);
  const bool isPlain = picture == _spriteMap.end();
  if (isPlain) picture = _spriteMap.find(isCredit || isMore ? "plain" : "back");
  _bg->SetSprite(picture == _spriteMap.end() ? Sprite() : picture->second);
  // For more spins the text shows just where no picture has their name, as "+2" over "plain".
  _credit->GetObject().SetActive(isCredit || (isMore && isPlain));
  _credit->SetText(isMore ? fmt::format("+{}", data.AddSpins)
                          : core::ToShortNumber(static_cast<double>(data.Credit)));
}

void WheelBonusCellView::SetIsWon(bool isWon) {
  _bgCover->SetActive(isWon);
  _credit->SetColor(isWon ? _winColor : _normalColor);
}

void WheelBonusCellView::PlayCreditAnimation() {
  core::Utils::AudioManager().PlaySound("wheel_selected");
  SetIsWon(true);
  TweenShakeScale(_credit->GetObject(), {.strength = {1, 1, 1}}, 0.5);
}

void WheelBonusController::Render(const Json& wheelBonusData) {
  _cells.clear();
  for (const Json& each : wheelBonusData["initial"])
    _cells.push_back(ReadWheelCell(each, _gameDataSource ? &*_gameDataSource : nullptr));
  std::vector<float> sizes;
  for (size_t i = 0; i < wheelCopies * _cells.size(); ++i) sizes.push_back(_cells[i % _cells.size()].Height);
  _won.clear();
  _hasSpun = false;
  SetCells(sizes);
  _landed = Wrapped(core::GetIntegerAttr(wheelBonusData["start"], "index"));
  JumpTo(_landed, {});
  _introductionPanel->Render(firstSpins).OnComplete({*this, [this] {
                                                       // A spin may begin before the introduction ends; the
                                                       // counter is then left as it is.
                                                       if (!_hasSpun) _remainTimes->Show(1, firstSpins);
                                                     }});
}

Object& WheelBonusController::MakeCell(RecyclingList& list, int index) {
  auto& view = *list.GetCell(*_cellView).Get<WheelBonusCellView>();
  view.SetData(_cells[index % _cells.size()]);
  // Set either way, since a reused view may still be covered from another cell.
  view.SetIsWon(std::ranges::find(_won, index) != _won.end());
  return view.GetObject();
}

// The first copy of that cell behind the one that the wheel shows.
int WheelBonusController::CalculateDataIndex(int index) const {
  const int wanted = Wrapped(index), count = static_cast<int>(_cells.size());
  // With 10 cells and _landed 23, a wanted 5 gives 5 + 10 * (18 / 10 + 1) = 25; from 25 it gives
  // 35, a whole lap on. Past the end of the 60 it wraps: from 57 it is 65, so 5.
  return _landed < wanted ? wanted : Wrapped(wanted + count * ((_landed - wanted) / count + 1));
}

TweenSequence WheelBonusController::Spin(const Json& roundData) {
  // Moved while the sequence is built, so a further Spin can be lined up before this one plays;
  // the step keeps its own index for that reason.
  _landed = CalculateDataIndex(core::GetIntegerAttr(roundData, "index"));
  auto roll = [this, index = _landed] {
    _hasSpun = true;
    core::Utils::AudioManager().PlaySound("wheel_running");
    JumpTo(index, {.ease = Ease::InOutExpo, .seconds = _duration, .direction = Direction::Forward});
  };
  TweenSequence steps = MakeSequence().Append({*this, roll}).Wait(_duration + 0.5);
  RenderResult(core::GetStringAttr(roundData, "type"), steps, _landed,
               core::GetIntegerAttr(roundData, "result"));
  return steps;
}

void WheelBonusController::RenderResult(std::string_view type, const TweenSequence& steps, int dataIndex,
                                        int result) {
  if (type == "add_spins") {
    steps.Append(_spinTimeShowEffect->Render(result));
  } else if (type == "collect_back") {
    steps.Wait(0.5);
    // From index 1 of 60, a result of 3 collects 0, 59 and 58. The limit is one lap of the
    // repeated list.
    for (int back = 1; back <= std::min(result, wheelCopies * static_cast<int>(_cells.size())); ++back) {
      auto collect = [this, index = Wrapped(dataIndex - back)] {
        // Jumps first, because Collect finds the view just while the cell is in sight. _landed
        // stays, so the next spin is counted from the collecting cell.
        JumpTo(index, {});
        Collect(index);
      };
      steps.Append({*this, collect}).Wait(0.5);
    }
  } else {
    steps.Append({*this, [this, dataIndex] { Collect(dataIndex); }});
  }
}

void WheelBonusController::Collect(int dataIndex) {
  // Kept so that MakeCell can show the cell as won later; the credit below is added even where no
  // view is there to animate.
  _won.push_back(dataIndex);
  if (Object* view = ViewOf(dataIndex)) {
    view->Get<WheelBonusCellView>()->PlayCreditAnimation();
  } else {
    LogWarning("WheelBonusController", "Not containsKey: {}", dataIndex);
  }
  if (_gameDataSource) _gameDataSource->AddWin(_cells[dataIndex % _cells.size()].Credit);
}

void WheelBonusController::ResetCellViews() {
  _won.clear();
  scroller->Reload();
}

}  // namespace tidewheel::legacy
