#pragma once

#include "engine/tween/sequence.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::widgets {

// Base of texts that move through a window, which is the mask around them. They begin anew whenever the text
// or the window takes another width.
class Marquee : public Component {
 public:
  // Shows it from its beginning. What is hidden begins when it shows.
  void Render(const std::string& content);

 protected:
  // The movement of a text of this width, placed in the middle, through a window of that width.
  virtual TweenSequence Roll(float text, float window) = 0;
  void Place(float x);
  bool HasRendered() const { return _hasRendered; }

  void Created() override;
  void LateUpdate() override;
  void Destroyed() override { _rolling.Kill(); }

  Ref<Text> _text;
  Ref<Object> _mask;

 private:
  bool _hasRendered = false;
  Vector2 _widths{-1, -1};  // of both, as they are shown now
  Tween _rolling;

  BOOST_DESCRIBE_CLASS(Marquee, (Component), (Render), (_text, _mask), ())
};

// Shows both ends of a text that is too long, in turn; one that fits stands still in the middle.
class TextRoller : public Marquee {
 private:
  TweenSequence Roll(float text, float window) override;

  float _speed = 250;  // units a second
  float _waitTime = 1;
  Ease _rollerTypeEase = Ease::InOutCubic;
  LoopKind _rollerLoopType = LoopKind::BackAndForth;

  BOOST_DESCRIBE_CLASS(TextRoller, (Marquee), (), (), (_speed, _waitTime, _rollerTypeEase, _rollerLoopType))
};

// News that run through a banner from right to left, again and again, in letters as high as it is. Until
// there are any, the scene's own text stands still.
class MoveBanner : public Marquee {
 private:
  TweenSequence Roll(float text, float window) override;
  void LateUpdate() override;

  BOOST_DESCRIBE_CLASS(MoveBanner, (Marquee), (), (), ())
};

}  // namespace tidewheel::widgets
