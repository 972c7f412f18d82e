#pragma once

#include "engine/animate/animator.h"
#include "engine/controls/button.h"
#include "engine/stream/subject.h"
#include "engine/tween/sequence.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::store {

// One of the boxes that the player picks from.
class Box : public Component {
 public:
  Stream<Nothing> OnTap() const;  // only while it is closed
  bool IsTap() const { return _isTap; }
  void ChangeTapState(bool enable) { button->SetInteractable(enable); }
  // One that isn't `mark`ed as won is grey.
  TweenSequence RenderOpen(int bonus, bool mark);

 private:
  Ref<Button> button;
  Ref<Text> bonusText;
  Ref<Image> bonusImage;
  Ref<Animator> animator;
  bool _isTap = false;

  BOOST_DESCRIBE_CLASS(Box, (Component), (), (), (button, bonusText, bonusImage, animator))
};

class BankBoxs : public Component {
 public:
  size_t Count() const { return boxes.size(); }
  // Lets the player tap, until he has tapped one that is closed.
  Task<Ref<Box>> PickAsync();
  // Opens all that are closed, in any order.
  void AutoTap(const std::function<int()>& nextBonus);

 private:
  void ChangeState(bool enable);

  std::vector<Ref<Box>> boxes;

  BOOST_DESCRIBE_CLASS(BankBoxs, (Component), (), (), (boxes))
};

}  // namespace tidewheel::store
