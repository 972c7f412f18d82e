#pragma once

#include <functional>

#include "engine/stream/event.h"
#include "engine/ui/graphics/text.h"
#include "fishing/table/language_item.h"

// Values that a page steps while Left or Right is held. Past one end comes the other.
namespace tidewheel::fishing {

class OptionControl : public Component {
 public:
  virtual void UpdateText() = 0;
  void StopChange();

  float IntervalCoroChange = 0.3f;  // between two steps

 protected:
  void Show(const std::string& text);

 private:
  Ref<Text> mText;  // none: the first of its object, or below

  BOOST_DESCRIBE_CLASS(OptionControl, (Component), (IntervalCoroChange), (), (mText))
};

class Ctrl_OptionNum : public OptionControl {
 public:
  using Func_GetChangeValue = std::function<int64_t(int64_t current)>;

  int64_t NumViewing() const { return _number; }
  // One that is beyond a bound, however far, becomes the other bound.
  void SetNumViewing(int64_t number);
  void UpdateText() override;
  // Adds this at once, and again until it is stopped.
  void StartChangeNumViewing(int64_t advance);
  void StartChangeNumViewing(Func_GetChangeValue advance);

  int64_t NumMax = 10, NumMin = 1;
  std::string ViewTextFormat = "{0:d}";

 private:
  int64_t _number = 0;

  BOOST_DESCRIBE_CLASS(Ctrl_OptionNum, (OptionControl), (NumMax, NumMin, ViewTextFormat), (), ())
};

class Ctrl_OptionText : public OptionControl {
 public:
  int ViewIdx() const { return _index; }
  // One that is beyond the list is logged, and becomes the nearest.
  void SetViewIdx(int index);
  void UpdateText() override;
  // Steps at once, and again until it is stopped.
  void StartChange(bool advance);

  Event<bool> EvtAdvanceing;  // after each step

 private:
  void Started() override { UpdateText(); }

  std::vector<Ref<LanguageItem>> Text_SelectableL;
  int _index = 0;

  BOOST_DESCRIBE_CLASS(Ctrl_OptionText, (OptionControl), (), (), (Text_SelectableL))
};

}  // namespace tidewheel::fishing
