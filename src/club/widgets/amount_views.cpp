#include "club/widgets/amount_views.h"

#include "core/data/amounts.h"
#include "core/text/number_text.h"

namespace tidewheel::club {

void CurrencyAmountView::Set(const ClubAmount& value) {
  icon->Set(value.type);
  amount->SetText(isInFull ? core::ToThousandFormatString(value.amount)
                           : core::ToShortNumber(static_cast<double>(value.amount)));
}

void ClubAmountsView::Set(const ClubAmounts& amounts) {
  for (auto [view, type] : {std::pair(coffer, "coffer"), {chip, "chip"}, {coin, "coin"}}) {
    view->Set({type, amounts.Of(type)});
    view->GetObject().SetActive(!hidesZero || amounts.Of(type) != 0);
  }
}

void AmountSlider::Created() {
  slider->ValueChanged().Subscribe([this] { Show(); }).EndWith(*this);
}

// Beyond this, a text that is rounded up could be more than any amount.
constexpr int64_t largestOnASlider = core::largestAmount / 2;

void AmountSlider::SetRange(int64_t unit, int64_t most) {
  _most = most;
  SetUnits(unit, 0, unit > 0 ? most / unit : 0);
}

void AmountSlider::SetUnits(int64_t unit, int64_t fewest, int64_t most) {
  _unit = unit;
  _units = unit > 0 ? std::clamp<int64_t>(most, 0, largestOnASlider / unit) : 0;
  slider->SetWhole(true);
  slider->SetRange(static_cast<float>(std::min(fewest, _units)), static_cast<float>(_units));
  SetAmount(0);
}

void AmountSlider::SetAmount(int64_t value) {
  slider->SetSilently(_unit > 0 ? static_cast<float>(value / _unit) : 0);
  Show();
}

int64_t AmountSlider::Amount() const { return std::min(core::ParseShortNumber(ShownText()), _units * _unit); }

std::string AmountSlider::Written(int64_t value) const {
  return isPlain ? std::to_string(value) : core::ToShortNumber(static_cast<double>(value));
}

// The slider's own numbers are not exact where they are large.
int64_t AmountSlider::ExactAmount() const {
  const float at = slider->GetValue();
  return _unit * (at < slider->GetMax() ? std::min(core::ToAmount(at), _units) : _units);
}

void AmountSlider::Show() {
  amount->SetText(ShownText());
  if (tooltip) tooltip->SetText(amount->GetText());
  if (remaining) remaining->SetText(Written(_most - Amount()));
}

}  // namespace tidewheel::club
