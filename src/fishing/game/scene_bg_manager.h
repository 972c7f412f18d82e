#pragma once

#include "engine/object/object.h"

namespace tidewheel::fishing {

// The backgrounds of the sea, and the wave that brings the next one.
class SceneBGManager : public Component {
 public:
  // At once. The index goes round; below 0, any.
  void NewBG(int bgIdx = -1);
  // A wave crosses the world in UseTime, with the next background behind it; then all fish are gone, and it
  // fades for a second. Two screens get one from each side.
  void Sweep() { SweepAsync().Forget(); }
  // An object "BG" with a copy for each screen.
  Object& CreateBG(const Object& prefab);

  Object* CurrentBG() const { return _currentBG.Get(); }

  int CurrentBGIdx = 0;
  float UseTime = 3;
  bool IsNewBGWhenStartGame = true;
  std::vector<Ref<Object>> Prefab_BackGrounds;  // each fills a screen, and lies at depths from 0 to 9

 private:
  // A wave, and the part of the next background that it has uncovered.
  struct Front {
    Ref<Object> wave, curtain, background;
    float from, to;  // x
  };

  void Started() override;
  Task<> SweepAsync();
  Front MakeFront(float from, float to);
  static void Move(const Front& front, float part);

  Ref<Object> Prefab_Wave;       // the water's surface; may be none
  Ref<Object> Prefab_TsSweeper;  // runs along its right axis
  Ref<Object> _currentBG, _surface;

  BOOST_DESCRIBE_CLASS(SceneBGManager, (Component), (UseTime, IsNewBGWhenStartGame, Prefab_BackGrounds), (),
                       (Prefab_Wave, Prefab_TsSweeper))
};

}  // namespace tidewheel::fishing
