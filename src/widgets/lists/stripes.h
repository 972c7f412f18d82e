#pragma once

#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::widgets {

// A row that is tinted by turns, and may say which one it is, from 1 on.
class StripedRow : public Component {
 public:
  void SetIndex(int index);

 private:
  Ref<Image> bg;
  Ref<Text> number;  // may be missing
  Color even{0, 0, 0, 0.2f}, odd{0, 0, 0, 0.15f};

  BOOST_DESCRIBE_CLASS(StripedRow, (Component), (), (), (bg, number, even, odd))
};

// Tells the striped rows of the recycling list before it on its object where they stand.
class RowStripes : public Component {
 private:
  void LateUpdate() override;

  BOOST_DESCRIBE_CLASS(RowStripes, (Component), (), (), ())
};

}  // namespace tidewheel::widgets
