#pragma once

#include "engine/ui/graphics/text.h"

namespace tidewheel::widgets {

enum class UnreadHintType { Dot, Number };
BOOST_DESCRIBE_ENUM(UnreadHintType, Dot, Number)

// The badge of what has not been read. It is there only when there is something.
class UnreadHint : public Component {
 public:
  void SetUnreadCount(int count);

 private:
  Ref<Text> text;  // for a number
  UnreadHintType type = UnreadHintType::Dot;

  BOOST_DESCRIBE_CLASS(UnreadHint, (Component), (SetUnreadCount), (), (text, type))
};

}  // namespace tidewheel::widgets
