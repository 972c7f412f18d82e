#pragma once

#include <algorithm>

#include "club/widgets/club_crest_view.h"
#include "engine/controls/button.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::club {

// Goes round and round through its options, by two buttons.
template <class T>
class OptionsSpinnerBase : public Component {
 public:
  std::vector<T> Options;

  T Value() const { return _value.value_or(T()); }
  // It needn't be among the options. The same again changes nothing.
  void SetValue(const T& value) {
    if (_value == value) return;
    _value = value;
    UpdateDisplay();
    _changed.Send(value);
  }
  const Stream<T>& OnValueChanged() const { return _changed; }

  // From a value that is no option, to the first and to the last.
  void Plus() {
    if (Options.empty()) return;
    auto at = std::ranges::find(Options, Value());
    SetValue(Options.end() - at > 1 ? at[1] : Options.front());
  }
  void Minus() {
    if (Options.empty()) return;
    auto at = std::ranges::find(Options, Value());
    SetValue(at == Options.begin() ? Options.back() : at[-1]);
  }

 private:
  void Created() override {
    plusButton->Clicked().Subscribe([this] { Plus(); }).EndWith(*this);
    minusButton->Clicked().Subscribe([this] { Minus(); }).EndWith(*this);
  }
  virtual void UpdateDisplay() = 0;

  Ref<Button> plusButton, minusButton;
  std::optional<T> _value;
  Subject<T> _changed;

  BOOST_DESCRIBE_CLASS(OptionsSpinnerBase, (Component), (Options), (), (plusButton, minusButton))
};

// Of numbers, such as levels.
class OptionsSpinner : public OptionsSpinnerBase<int> {
 protected:
  Ref<Text> display;

 private:
  void UpdateDisplay() override { display->SetText(std::to_string(Value())); }

  BOOST_DESCRIBE_CLASS(OptionsSpinner, (OptionsSpinnerBase<int>), (), (display), ())
};

// Of days.
class ClubGuardSpinner : public OptionsSpinner {
 private:
  void UpdateDisplay() override;

  BOOST_DESCRIBE_CLASS(ClubGuardSpinner, (OptionsSpinner), (), (), ())
};

class ClubAccessibilitySpinner : public OptionsSpinnerBase<ClubJoinType> {
 public:
  ClubAccessibilitySpinner();

 private:
  void UpdateDisplay() override { display->SetText(TextOf(Value())); }

  Ref<Text> display;

  BOOST_DESCRIBE_CLASS(ClubAccessibilitySpinner, (OptionsSpinnerBase<ClubJoinType>), (), (), (display))
};

// Of the clubs' pictures, by name.
class SpriteOptionsSpinner : public OptionsSpinnerBase<std::string> {
 private:
  void UpdateDisplay() override { display->Set(Value()); }

  Ref<ClubSpriteImage> display;

  BOOST_DESCRIBE_CLASS(SpriteOptionsSpinner, (OptionsSpinnerBase<std::string>), (), (), (display))
};

}  // namespace tidewheel::club
