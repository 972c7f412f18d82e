#pragma once

#include "slots/legacy/effects/step_effect.h"
#include "slots/legacy/scenery/showing.h"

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
  void Hide() { SetActive(BlinkingGroups, false); }
  void Show() { SetActive(BlinkingGroups, true); }
  void RenderRestore() override { Show(); }

 private:
  void AddSteps(const TweenSequence& steps) override;

  Objects BlinkingGroups;

  BOOST_DESCRIBE_CLASS(ObjectsBlinkingEffect, (StepEffect), (Hide, Show), (), (BlinkingGroups))
};

// Shows them for good, unless somebody calls RenderRestore.
class ShowObject : public StepEffect {
 public:
  void RenderRestore() override { SetActive(symbols, false); }

 protected:
  void AddSteps(const TweenSequence& steps) override { steps.Append({*this, Showing(symbols)}); }
  Then AfterSteps() const override { return Then::Leave; }

  Objects symbols;

  BOOST_DESCRIBE_CLASS(ShowObject, (StepEffect), (RenderRestore), (symbols), ())
};

// Shows them until it is completed.
class ShowObject2 : public ShowObject {
  Then AfterSteps() const override { return Then::Hold; }

  BOOST_DESCRIBE_CLASS(ShowObject2, (ShowObject), (), (), ())
};

// The same of objects about it, which Stop hides at any time.
class ObjectsActiveEffect : public StepEffect {
 public:
  void Stop() { SetActive(sceneObjects, false); }
  void RenderRestore() override { Stop(); }

 private:
  void AddSteps(const TweenSequence& steps) override { steps.Append({*this, Showing(sceneObjects)}); }
  Then AfterSteps() const override { return Then::Hold; }

  Objects sceneObjects;

  BOOST_DESCRIBE_CLASS(ObjectsActiveEffect, (StepEffect), (Stop), (), (sceneObjects))
};

// Hides them for good.
class HideObject : public StepEffect {
  void AddSteps(const TweenSequence& steps) override { steps.Append({*this, Hiding(symbols)}); }
  Then AfterSteps() const override { return Then::Leave; }

  Objects symbols;

  BOOST_DESCRIBE_CLASS(HideObject, (StepEffect), (), (), (symbols))
};

// Shows some in the place of others: with Loop until it is completed, else for a moment.
class ShowHideObject : public StepEffect {
 public:
  void RenderRestore() override;

 private:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Loop ? Then::Hold : Then::PutBack; }

  Objects ShowSymbols, HideSymbols;
  bool ifResetoreStatus = false;  // else they stay so

  BOOST_DESCRIBE_CLASS(ShowHideObject, (StepEffect), (), (), (ShowSymbols, HideSymbols, ifResetoreStatus))
};

}  // namespace tidewheel::legacy
