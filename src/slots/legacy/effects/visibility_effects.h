#pragma once

#include "slots/legacy/effects/step_effect.h"

// Looks that show and hide parts of a symbol.
namespace tidewheel::legacy {

// The symbol itself blinks.
class BlinkingEffect : public StepEffect {
 public:
  void RenderRestore() override { GetObject().SetActive(true); }

 private:
  void AddSteps(const TweenSequence& steps) override;

  BOOST_DESCRIBE_CLASS(BlinkingEffect, (StepEffect), (), (), ())
};

// Parts of it do.
class ObjectsBlinkingEffect : public StepEffect {
 public:
  void Hide();
  void Show();
  void RenderRestore() override { Show(); }

 private:
  void AddSteps(const TweenSequence& steps) override;

  std::vector<Ref<Object>> BlinkingGroups;

  BOOST_DESCRIBE_CLASS(ObjectsBlinkingEffect, (StepEffect), (Hide, Show), (), (BlinkingGroups))
};

// Base of those that show some objects, or hide them, and do no more.
class SwitchEffect : public StepEffect {
 protected:
  using Objects = std::vector<Ref<Object>>;
  static void SetActive(const Objects& objects, bool active);

  BOOST_DESCRIBE_CLASS(SwitchEffect, (StepEffect), (), (), ())
};

// Shows them for good, unless somebody calls RenderRestore.
class ShowObject : public SwitchEffect {
 public:
  void RenderRestore() override { SetActive(symbols, false); }

 protected:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Leave; }

  Objects symbols;

  BOOST_DESCRIBE_CLASS(ShowObject, (SwitchEffect), (RenderRestore), (symbols), ())
};

// Shows them until it is completed.
class ShowObject2 : public ShowObject {
  Then AfterSteps() const override { return Then::Hold; }

  BOOST_DESCRIBE_CLASS(ShowObject2, (ShowObject), (), (), ())
};
class ObjectsActiveEffect : public SwitchEffect {
 public:
  void Stop() { SetActive(sceneObjects, false); }
  void RenderRestore() override { Stop(); }

 private:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Hold; }

  Objects sceneObjects;

  BOOST_DESCRIBE_CLASS(ObjectsActiveEffect, (SwitchEffect), (Stop), (), (sceneObjects))
};

// Hides them for good.
class HideObject : public SwitchEffect {
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Leave; }

  Objects symbols;

  BOOST_DESCRIBE_CLASS(HideObject, (SwitchEffect), (), (), (symbols))
};

// Shows some in the place of others: with Loop until it is completed, else for a moment.
class ShowHideObject : public SwitchEffect {
 public:
  void RenderRestore() override;

 private:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Loop ? Then::Hold : Then::PutBack; }

  Objects ShowSymbols, HideSymbols;
  bool ifResetoreStatus = false;  // else they stay so

  BOOST_DESCRIBE_CLASS(ShowHideObject, (SwitchEffect), (), (), (ShowSymbols, HideSymbols, ifResetoreStatus))
};

}  // namespace tidewheel::legacy
