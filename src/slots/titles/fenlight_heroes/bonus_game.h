#pragma once

#include "engine/ui/graphics/text.h"
#include "slots/legacy/machine/slots.h"
#include "slots/titles/common/motion/running_light.h"

namespace tidewheel::fenlight_heroes {

// The small reels of the bonus, four in a row. Their looks have a tag of their own, so the machine goes on
// showing its win meanwhile.
class MarshHeroesBonusSlots : public legacy::Slots {
 public:
  // They turn for a while, land on this event "spin", and show what it has won.
  Task<> PlayAsync(Json spin);
  // What the light has won there steps forward, instead.
  Task<> RenderMarqueeWinPos(Json lines);
  void Restore();

 private:
  void Started() override { RenderInitial({}); }
  Steps CreateSpinRenderTasks() override;
  void BeforeSpin() override;
  void RenderWinning(const Json& lines) override;
  void Disabled() override { Restore(); }

  std::map<std::string, Ref<Object>> _effectMap;  // seen while a symbol of this name wins

  BOOST_DESCRIBE_CLASS(MarshHeroesBonusSlots, (legacy::Slots), (), (), (_effectMap))
};

// A ring of pictures, around which a light runs: it gathers speed, races, and slows down.
class MarqueeGame : public Component {
 public:
  // To one of the places with this name, whichever. Without one, it comes to rest where it stands.
  TweenSequence Render(std::string_view target);
  void Reset() { _light->PutOut(); }

 private:
  int FindTarget(std::string_view name) const;
  double StepSeconds(int steps, int step) const;

  Ref<legacy::RunningLight> _light;
  std::vector<std::string> _names;  // of its places; several may share one
  int RunSteps = 100;               // at the least
  float _maxSpeed = 0.03f;          // seconds of a step when it races
  float _minSpeed = 0.5f;           // and of the slowest

  BOOST_DESCRIBE_CLASS(MarqueeGame, (Component), (), (), (_light, _names, RunSteps, _maxSpeed, _minSpeed))
};

// In each round the small reels turn while the light runs. Where it stops, it pays once more for the symbols
// of that name, or it takes one of the chances.
class MarshHeroesBonusGame : public Component {
 public:
  Task<> PlayAsync(Json bonus);

 private:
  Task<> PlayRoundAsync(Json round);
  Task<> SpinAsync(Json spin);
  void HideResult();

  Ref<MarshHeroesBonusSlots> _slots;
  Ref<MarqueeGame> _marqueeGame;
  Ref<Text> _betTxt, _winTxt, _freeTimes;
  legacy::Objects _spinResultEffect;  // four that win; three from the first reel on; three from the second
  std::map<std::string, Ref<Object>> _effectMap;  // by the place where the light wins
  int _remainTimes = 0;
  Injected<slots::GameDataSource> _game;

  BOOST_DESCRIBE_CLASS(MarshHeroesBonusGame, (Component), (), (),
                       (_slots, _marqueeGame, _betTxt, _winTxt, _freeTimes, _spinResultEffect, _effectMap,
                        _game))
};

}  // namespace tidewheel::fenlight_heroes
