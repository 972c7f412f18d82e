#include "fishing/backstage/options.h"

#include "engine/base/log.h"
#include "fishing/backstage/selection.h"

namespace tidewheel::fishing {

void OptionControl::StopChange() { StopRepeating(*this); }

void OptionControl::Show(const std::string& text) {
  if (!mText) mText = GetObject().GetInChildren<Text>();
  mText->SetText(text);
}

void Ctrl_OptionNum::SetNumViewing(int64_t number) {
  _number = number > NumMax ? NumMin : number < NumMin ? NumMax : number;
  UpdateText();
}

void Ctrl_OptionNum::UpdateText() { Show(fmt::format(fmt::runtime(ViewTextFormat), _number)); }

void Ctrl_OptionNum::StartChangeNumViewing(int64_t advance) {
  StartChangeNumViewing([advance](int64_t) { return advance; });
}

void Ctrl_OptionNum::StartChangeNumViewing(Func_GetChangeValue advance) {
  StartRepeating(*this, IntervalCoroChange, [this, advance] { SetNumViewing(_number + advance(_number)); });
}

void Ctrl_OptionText::SetViewIdx(int index) {
  _index = std::clamp(index, 0, static_cast<int>(Text_SelectableL.size()) - 1);
  if (_index != index) {
    LogWarning("Ctrl_OptionText", "{}: the index {} is {}", GetObject().Name(), index,
               index < 0 ? "below 0" : "beyond the list");
  }
  UpdateText();
}

void Ctrl_OptionText::UpdateText() { Show(Text_SelectableL.at(_index)->CurrentText()); }

void Ctrl_OptionText::StartChange(bool advance) {
  StartRepeating(*this, IntervalCoroChange, [this, advance] {
    SetViewIdx(AroundRing(_index, advance ? 1 : -1, std::ssize(Text_SelectableL)));
    EvtAdvanceing.Raise(advance);
  });
}

}  // namespace tidewheel::fishing
