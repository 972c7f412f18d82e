#pragma once

#include "fishing/game/fish.h"
#include "fishing/game/scene_prelude.h"

namespace tidewheel::fishing {

// A prelude in which fish swim in a pattern. It ends when its script does, or at its time limit; then the
// fish that are left are cleared, and it goes with all below it.
class Formation : public ScenePrelude {
 public:
  void Go() final;

  float TimeLimit;  // 0: none

 protected:
  explicit Formation(float timeLimit) : TimeLimit(timeLimit) {}

  // Inside Go, before anything of it has moved or made a fish.
  virtual void SetUp() {}
  // The script; it begins in the frame after Go. As a rule its last step is EmptySeaAsync.
  virtual Task<> RunAsync() = 0;
  // Only the first call counts.
  void EndPrelude();
  // Ends when no fish is alive; at once when none is.
  static Task<> EmptySeaAsync();
  // The same for those whose fish trickle in: first there must have been more than two.
  static Task<> FilledAndEmptySeaAsync();

  // A fish below this that only the formation steers. It stands until it is told to go.
  Fish& MakeFish(const Fish& prefab, float speed);
  // The same, swimming from a place of the world, at an angle.
  Fish& SendFish(const Fish& prefab, float speed, Vector3 from, float angle);

 private:
  Task<> RunToEndAsync();
  Task<> LimitTimeAsync();

  bool _isEnded = false;

  BOOST_DESCRIBE_CLASS(Formation, (ScenePrelude), (TimeLimit), (), ())
};

// Beside a prelude: tells it of a freeze.
class ScenePreludeEx_Freeezebomb : public Component {
 private:
  void Created() override;

  BOOST_DESCRIBE_CLASS(ScenePreludeEx_Freeezebomb, (Component), (), (), ())
};

// Stands for a fish in a shoal, and makes way for it when it comes near the world. The fish doesn't swim by
// itself; all that are made so move their fins in step.
class FishGenerateWhenEnterWorld : public Component {
 public:
  // Components beside it get the fish too, in their operation
  // Msg_FishGenerateWhenEnterWorld_Generated(Ref<Fish>).
  Event<Fish&> EvtFishGenerated;

  Ref<Fish> Prefab_Fish;
  bool IsClearAI = true;
  float BornDimScaleE = 3;  // so many of the fish's radii outside

 private:
  void Started() override;
  void Update() override;

  Rect _bornArea;

  BOOST_DESCRIBE_CLASS(FishGenerateWhenEnterWorld, (Component), (Prefab_Fish, IsClearAI, BornDimScaleE), (),
                       ())
};

}  // namespace tidewheel::fishing
