#pragma once

#include "engine/animate/animator.h"
#include "slots/legacy/effects/step_effect.h"
#include "slots/legacy/scenery/showing.h"

// What a prince does when he strikes: looks of his symbol.
namespace tidewheel::wavebreak_prince {

// On the battle field: he rises to his full size, and shrinks again.
class NazhaAttack2 : public legacy::StepEffect {
 public:
  void RenderRestore() override;

 protected:
  void Created() override { RenderRestore(); }
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::PutBack; }

  Ref<Animator> animator;
  Ref<Object> nazha;

  BOOST_DESCRIBE_CLASS(NazhaAttack2, (legacy::StepEffect), (), (animator, nazha), ())
};

// On the reels: with a flash, and his battle cry.
class NazhaAttack : public NazhaAttack2 {
 public:
  void RenderRestore() override;

 private:
  void AddSteps(const TweenSequence& steps) override;

  Ref<Object> effect, battle_title;

  BOOST_DESCRIBE_CLASS(NazhaAttack, (NazhaAttack2), (), (), (effect, battle_title))
};

}  // namespace tidewheel::wavebreak_prince
