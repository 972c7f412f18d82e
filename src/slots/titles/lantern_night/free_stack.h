#pragma once

#include <deque>

#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "engine/ui/layout/line_layout.h"
#include "slots/framework/game_data_source.h"

namespace tidewheel::lantern_night {

// The label of one round of free spins.
class ZidAveFreeStackElement : public Component {
 public:
  void SetTriggerWin(int64_t win);

 private:
  Ref<Text> triggerWin;

  BOOST_DESCRIBE_CLASS(ZidAveFreeStackElement, (Component), (), (), (triggerWin))
};

// The rounds of free spins that are still to be played: a label for each, with the win that has brought it.
// The row ends at its anchor. A `stack` has those wins as multiples of the bet.
class ZidAveFreeStack : public Component {
 public:
  size_t Count() const { return _stack.size(); }

  // In this order, in place of all.
  void Initialize(const Json& stack);
  // Each before all others.
  Task<> Add(Json stack);
  // The label that has come first leaves, wherever it stands. Fails when there is none.
  Task<> Pop();
  void Clear();

 private:
  void Created() override { stackContainer->SetSpacing(spacing); }
  Object& MakeLabel(const Json& pays);
  float Width() const;

  Ref<HorizontalLayout> stackContainer;
  Ref<ZidAveFreeStackElement> stackElementPrefab;
  float spacing = 0;
  Injected<slots::GameDataSource> _betDataSource;
  std::deque<Ref<Object>> _stack;  // the oldest first

  BOOST_DESCRIBE_CLASS(ZidAveFreeStack, (Component), (), (),
                       (stackContainer, stackElementPrefab, spacing, _betDataSource))
};

}  // namespace tidewheel::lantern_night
