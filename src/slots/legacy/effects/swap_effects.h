#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "slots/legacy/effects/visibility_effects.h"
#include "slots/legacy/record.h"

// Looks that put other pictures and parts in the place of a symbol's own, and those that take that back:
// under the tag "reset", these make a symbol as new when it comes out of the pool.
namespace tidewheel::legacy {

class ChangeImageEffect : public StepEffect {
 public:
  void RenderRestore() override { Change(false); }

 protected:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Hold; }
  virtual void Change(bool isChanged) { imgage->SetSprite(imageSprite.at(isChanged)); }

  Ref<Image> imgage;
  std::vector<Sprite> imageSprite;  // the usual one, and the other

  BOOST_DESCRIBE_CLASS(ChangeImageEffect, (StepEffect), (), (imgage, imageSprite), ())
};

// The same, with another size.
class ChangeRotateImageEffect : public ChangeImageEffect {
  void Change(bool isChanged) override;

  Vector2 defaultSize, wildSize;

  BOOST_DESCRIBE_CLASS(ChangeRotateImageEffect, (ChangeImageEffect), (), (), (defaultSize, wildSize))
};

// Fades over to the picture that the "name" of its data stands for, for good. Without one, it does nothing.
class TransformEffect : public StepEffect {
 public:
  struct TransformTable {
    std::string Name;
    Ref<Image> SymbolImage;
  };
  TweenSequence Render(const Json& data = {}) override;
  void RenderRestore() override;

 private:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::PutBack; }

  Ref<Image> symbolImage;
  std::vector<TransformTable> transformTable;
  Ref<Image> transformImage;  // the one that was chosen last

  BOOST_DESCRIBE_CLASS(TransformEffect, (StepEffect), (), (), (symbolImage, transformTable, transformImage))
};
BOOST_DESCRIBE_STRUCT(TransformEffect::TransformTable, (), (Name, SymbolImage))

// Shows a picture with a gong, and lets it fade.
class AddFreeGameEffect : public StepEffect {
 public:
  void RenderRestore() override { AddImage->GetObject().SetActive(false); }

 private:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::PutBack; }

  Ref<Image> AddImage;

  BOOST_DESCRIBE_CLASS(AddFreeGameEffect, (StepEffect), (), (), (AddImage))
};

// The symbol whirls, while one picture fades over to another.
class ReplaceEffect : public StepEffect {
 public:
  void RenderRestore() override;

 protected:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Hold; }

  Ref<Image> imgOrigin, imgReplace;
  int _rotateRound = 5;
  float _rotateTime = 2;  // seconds

  BOOST_DESCRIBE_CLASS(ReplaceEffect, (StepEffect), (), (imgOrigin, imgReplace, _rotateRound, _rotateTime),
                       ())
};

// At once.
class ResetReplaceEffect : public ReplaceEffect {
  void AddSteps(const TweenSequence&) override { RenderRestore(); }
  Then AfterSteps() const override { return Then::Leave; }

  BOOST_DESCRIBE_CLASS(ResetReplaceEffect, (ReplaceEffect), (), (), ())
};

// Shows some parts in the place of others, until it is completed.
class ReplaceEffect2 : public StepEffect {
 public:
  void RenderRestore() override;

 protected:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Hold; }

  Objects originObjects, newObjects;

  BOOST_DESCRIBE_CLASS(ReplaceEffect2, (StepEffect), (RenderRestore), (originObjects, newObjects), ())
};

// For good.
class ReplaceEffect3 : public ReplaceEffect2 {
  Then AfterSteps() const override { return Then::Leave; }

  BOOST_DESCRIBE_CLASS(ReplaceEffect3, (ReplaceEffect2), (), (), ())
};

// Only puts back what was there first.
class ResetReplaceEffect3 : public ReplaceEffect2 {
  void AddSteps(const TweenSequence&) override {}
  Then AfterSteps() const override { return Then::PutBack; }

  BOOST_DESCRIBE_CLASS(ResetReplaceEffect3, (ReplaceEffect2), (), (), ())
};

class ResetShowHideObject : public StepEffect {
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Leave; }

  Objects ShowSymbols, HideSymbols;

  BOOST_DESCRIBE_CLASS(ResetShowHideObject, (StepEffect), (), (), (ShowSymbols, HideSymbols))
};

class ResetHideObject : public ShowObject {
  BOOST_DESCRIBE_CLASS(ResetHideObject, (ShowObject), (), (), ())
};

// Shows the picture of the session's "free_mode".
class ResetFreeModeEffect : public StepEffect {
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Leave; }

  Ref<Image> symbolImage;
  std::vector<Sprite> wildSymbols;  // by mode
  Injected<GameSessionRecord> _session;

  BOOST_DESCRIBE_CLASS(ResetFreeModeEffect, (StepEffect), (), (), (symbolImage, wildSymbols, _session))
};

}  // namespace tidewheel::legacy
