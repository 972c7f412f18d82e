#pragma once

#include "engine/controls/button.h"
#include "engine/stream/property.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::widgets {

// A whole number from 0 on, between a button for less and one for more.
class NumberSpinner : public Component {
 public:
  const ReadOnlyProperty<int>& Value() const { return _value; }
  void SetMax(int most);

 private:
  void Created() override;
  void Set(int value);

  Ref<Text> label;
  Ref<Button> less, more;
  int max = 9;
  Property<int> _value;

  BOOST_DESCRIBE_CLASS(NumberSpinner, (Component), (), (), (label, less, more, max))
};

}  // namespace tidewheel::widgets
