#pragma once

#include "slots/titles/common/wheels/looping_list.h"

namespace tidewheel::legacy {

class BaseWheelBonusItemView : public Component {
 public:
  // The wheel has landed on it.
  virtual Task<> RenderSelected() = 0;

  BOOST_DESCRIBE_CLASS(BaseWheelBonusItemView, (Component), (), (), ())
};

// A wheel seen from its edge, with the steps that a title puts together to a spin.
class BaseWheelBonusController : public LoopingList {
 protected:
  // On by so many cells, one at a time: it sets off in the jump's time, and takes half of that for each
  // other.
  Task<> EmptyRoll(int rounds, Jump jump);
  // It arrives slowly, whatever ease the jump has.
  virtual Task<> JumpToResultIndex(int dataIndex, Jump jump);
  virtual Task<> RenderResult(int dataIndex);

  Ref<Object> _selectedEffect;
  bool _useParentSelectedEffect = true;  // else the cell shows that it is the one

  BOOST_DESCRIBE_CLASS(BaseWheelBonusController, (LoopingList), (),
                       (_selectedEffect, _useParentSelectedEffect), ())
};

}  // namespace tidewheel::legacy
