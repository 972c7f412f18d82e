#pragma once

#include "club/widgets/club_crest_view.h"
#include "engine/controls/slider.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::club {

// An amount in its short form, with the icon of its currency.
class CurrencyAmountView : public Component {
 public:
  void Set(const ClubAmount& value);

 private:
  Ref<ClubSpriteImage> icon;
  Ref<Text> amount;
  bool isInFull = false;

  BOOST_DESCRIBE_CLASS(CurrencyAmountView, (Component), (), (), (icon, amount, isInFull))
};

// Those of a bank side by side.
class ClubAmountsView : public Component {
 public:
  void Set(const ClubAmounts& amounts);

 private:
  Ref<CurrencyAmountView> coffer, chip, coin;
  bool hidesZero = false;

  BOOST_DESCRIBE_CLASS(ClubAmountsView, (Component), (), (), (coffer, chip, coin, hidesZero))
};

// Lets the player choose an amount in whole units.
class AmountSlider : public Component {
 public:
  // It ends at as many units as fit into `most`; at 0 when there is no unit. It begins at 0.
  void SetRange(int64_t unit, int64_t most);
  // From so many units to so many. It begins at the fewest.
  void SetUnits(int64_t unit, int64_t fewest, int64_t most);
  void SetAmount(int64_t value);
  // What its text shows, which may be rounded, but never more than exactly lies at its end.
  int64_t Amount() const;
  // The units at which it stands, however they are shown.
  int64_t ExactAmount() const;
  void SetInteractable(bool value) { slider->SetInteractable(value); }

 private:
  void Created() override;
  std::string Written(int64_t value) const;
  std::string ShownText() const { return Written(ExactAmount()); }
  void Show();

  Ref<Slider> slider;
  Ref<Text> amount;
  Ref<Text> tooltip, remaining;  // may be missing
  bool isPlain = false;          // all digits, in place of the short form
  int64_t _unit = 0, _units = 0, _most = 0;

  BOOST_DESCRIBE_CLASS(AmountSlider, (Component), (), (), (slider, amount, tooltip, remaining, isPlain))
};

}  // namespace tidewheel::club
