#pragma once

#include "slots/titles/common/panels/counting_panel.h"

// Panels of a title with a wheel: its wins, and how its spins stand.
namespace tidewheel::legacy {

// Its own shows of a big and a mega win, and the totals of its bonus games.
class ZandrellesSuperWin : public Component {
 public:
  TweenSequence ShowBig(int64_t amount) const {
    return Celebrate(_bigWin, amount, _bigWinDuration, "big_win");
  }
  TweenSequence ShowMega(int64_t amount) const {
    return Celebrate(_megaWin, amount, _megaWinDuration, "mega_win");
  }
  TweenSequence ShowWheelWin(int64_t amount) const { return ShowTotal(_wheelWin, amount); }
  TweenSequence ShowBottleWin(int64_t amount) const { return ShowTotal(_bottleWin, amount); }
  TweenSequence ShowHeartWin(int64_t amount) const { return ShowTotal(_heartWin, amount); }

 private:
  static TweenSequence Celebrate(CountingPanel panel, int64_t amount, float seconds, const char* sound);
  TweenSequence ShowTotal(CountingPanel panel, int64_t amount) const;

  CountingPanel _bigWin, _megaWin, _wheelWin, _bottleWin, _heartWin;  // each with its panel and its label
  float _bigWinDuration = 3, _megaWinDuration = 5;                    // seconds of counting
  float _normalWinDuration = 3;                                       // seconds that a total stays

  BOOST_DESCRIBE_CLASS(ZandrellesSuperWin, (Component), (ShowBig, ShowMega, ShowWheelWin), (),
                       (_bigWin, _megaWin, _wheelWin, _bottleWin, _heartWin, _bigWinDuration,
                        _megaWinDuration, _normalWinDuration))
};

// Slides to a place, and back to where it stood before it first moved.
class SlidingSign : public Component {
 protected:
  Tween SlideIn();
  Tween SlideOut();

  Vector3 _targetPos;

 private:
  Vector3 Home();

  std::optional<Vector3> _home;

  BOOST_DESCRIBE_CLASS(SlidingSign, (Component), (), (_targetPos), ())
};

// "2 of 5", in digits that are sprites. Either label may be missing.
class ZandrellesRemainTimesPanel : public SlidingSign {
 public:
  void Show(int times, int total);
  void Hide();
  bool IsShown() const { return _isShown; }  // from Show to Hide
  static std::string IntToTextMesh(int value);

 private:
  Ref<Text> _remains, _totals;
  Tween _sliding;
  bool _isShown = false;

  BOOST_DESCRIBE_CLASS(ZandrellesRemainTimesPanel, (SlidingSign), (), (), (_remains, _totals))
};

// A badge that flies out to show a number, which is one sprite, and flies back.
class ZandrellesAddFreeSpinEffect : public SlidingSign {
 public:
  TweenSequence Render(int times);

 private:
  Ref<Text> _times;  // may be missing

  BOOST_DESCRIBE_CLASS(ZandrellesAddFreeSpinEffect, (SlidingSign), (), (), (_times))
};

}  // namespace tidewheel::legacy
