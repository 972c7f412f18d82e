#pragma once

#include "engine/object/object.h"
#include "engine/stream/event.h"

namespace tidewheel::fishing {

// What happens in a new scene before its normal period. The kinds are in fishing/preludes.
class ScenePrelude : public Component {
 public:
  virtual void Go() {}
  virtual void Pause() {}
  virtual void Resume() {}

  Event<> Evt_PreludeEnd;  // once, and never inside Go

  BOOST_DESCRIBE_CLASS(ScenePrelude, (Component), (), (), ())
};

class ScenePreludeManager : public Component {
 public:
  // Makes the next one and lets it go.
  ScenePrelude& DoPrelude();

  std::vector<Ref<ScenePrelude>> Prefab_preludes;
  bool IsRandomPrelude = true;
  int PreludeIdxStart = 0;  // the next, when they come in turn

  BOOST_DESCRIBE_CLASS(ScenePreludeManager, (Component), (Prefab_preludes, IsRandomPrelude, PreludeIdxStart),
                       (), ())
};

// After each sweep, lets go of the templates and pictures that nothing needs any more.
class GC_WhenFinishChangedScene : public Component {
 private:
  void Started() override;

  BOOST_DESCRIBE_CLASS(GC_WhenFinishChangedScene, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
