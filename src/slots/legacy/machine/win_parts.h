#pragma once

#include "engine/inject/injected.h"
#include "engine/stream/subject.h"
#include "engine/tween/sequence.h"
#include "engine/ui/graphics/image.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/reels/win_positions.h"

// What a machine may show of a win beside its symbols. Any machine can have them: they stand on its object.
namespace tidewheel::legacy {

class WinPart : public Component {
 public:
  // Lines are lists of positions: in a list, or by their numbers in an object.
  virtual void ShowWin(const Json& lines) = 0;
  virtual void EndWin() = 0;

  BOOST_DESCRIBE_CLASS(WinPart, (Component), (), (), ())
};

// The backgrounds of the reels blink, and are hidden at other times.
class ReelBlink : public WinPart {
 public:
  void ShowWin(const Json& lines) override;
  void EndWin() override;

 private:
  std::vector<Ref<Image>> ReelBGS;
  Tween _blink;

  BOOST_DESCRIBE_CLASS(ReelBlink, (WinPart), (), (), (ReelBGS))
};

// The lines light up, in turn or together: those that the scene has drawn, and whatever a title shows with
// them.
class WinLines : public WinPart {
 public:
  struct Line {
    int number;  // from 1
    slots::Positions cells;
  };

  void ShowWin(const Json& lines) override;
  void EndWin() override;

  // Each time when a line lights up.
  Subject<Line> LineShown;

 private:
  void Created() override { SetActive(winLines, false); }
  Ref<Object> Drawn(const Line& line) const;
  void Light(const Line& line);

  Objects winLines;         // that of line 1 is the first; where there are some, the others don't count
  float BlinkPeriodic = 2;  // seconds for each, or for all of them
  float pause = 0;          // seconds from one to the next
  bool areTogether = false;
  bool areRepeated = true;  // until the next spin
  Tween _show;

  BOOST_DESCRIBE_CLASS(WinLines, (WinPart), (), (),
                       (winLines, BlinkPeriodic, pause, areTogether, areRepeated))
};

}  // namespace tidewheel::legacy
