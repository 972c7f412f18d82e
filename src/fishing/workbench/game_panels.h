#pragma once

#include "fishing/fish/generator_plugins.h"
#include "fishing/hunts/gun_locker.h"
#include "widgets/looks/value_views.h"

namespace tidewheel::fishing {

// Overrides the game's own pace and luck for as long as it is in the scene.
class GameTestOption : public Component {
 private:
  void Created() override;
  void Started() override;
  void FixedUpdate() override;
  void Destroyed() override;

  float TimeNormalScene = 300, GameSpeed = 1;
  Ref<FishGeneratConfig> FishGenerateNew;  // may be none
  bool FishGenerate_IsEmitFish = true;
  bool Prelude_IsRandom = true;
  int Prelude_StartIdx = 0;
  float RatioGet_Lizi = 0.0033f;

  BOOST_DESCRIBE_CLASS(GameTestOption, (Component), (), (),
                       (TimeNormalScene, GameSpeed, FishGenerateNew, FishGenerate_IsEmitFish,
                        Prelude_IsRandom, Prelude_StartIdx, RatioGet_Lizi))
};

// Plays unattended: all seats lock on to one fish after the other, and fire until it has gone.
class Test_PlayerAutoLockFish : public Component {
 public:
  int OddsMin = 50;  // of plain fish

 private:
  void Started() override;
  void Panel() override;
  Task<> ScanAsync();
  Task<> AllPlayerLockAsync(Ref<Fish> fish);
  Fish* FindLockableFish();
  bool IsWorthIt(const Fish& fish) const;

  Ref<Fish> TargetFish;                   // none: any kind
  Ref<Module_GunLocker> ModuleGunLocker;  // none: that of the scene
  bool IsTargetSameTypeBomb = false;      // and then any kind too
  size_t _nextKind = 0;

  BOOST_DESCRIBE_CLASS(Test_PlayerAutoLockFish, (Component), (OddsMin), (),
                       (TargetFish, ModuleGunLocker, IsTargetSameTypeBomb))
};

// Holds all fire keys down between two clicks, and logs how fast a seat fires.
class Test_NumGunFire : public Component {
 private:
  void Started() override;
  void Panel() override;

  std::optional<double> _countsSince;
  int64_t _shots = 0;

  BOOST_DESCRIBE_CLASS(Test_NumGunFire, (Component), (), (), ())
};

// Live values in a window that can be dragged.
class ValueWindow : public Component {
 protected:
  explicit ValueWindow(std::string title) : _title(std::move(title)) {}
  virtual std::vector<std::string> Lines() const = 0;

 private:
  void Panel() override;

  Rect windowRect{20, 20, 120, 50};
  std::string _title;

  BOOST_DESCRIBE_CLASS(ValueWindow, (Component), (), (), (windowRect))
};

class Test_ViewCurrentGainRatio : public ValueWindow {
 public:
  Test_ViewCurrentGainRatio() : ValueWindow("当前抽水率") {}

 private:
  std::vector<std::string> Lines() const override;

  BOOST_DESCRIBE_CLASS(Test_ViewCurrentGainRatio, (ValueWindow), (), (), ())
};

class Test_ViewFishNum : public ValueWindow {
 public:
  Test_ViewFishNum() : ValueWindow("鱼数") {}

 private:
  std::vector<std::string> Lines() const override;

  BOOST_DESCRIBE_CLASS(Test_ViewFishNum, (ValueWindow), (), (), ())
};

class Test_LogFishGenerator : public Component {
 private:
  void Panel() override;

  BOOST_DESCRIBE_CLASS(Test_LogFishGenerator, (Component), (), (), ())
};

class test_TempChangeLanguage : public Component {
 private:
  void Panel() override;

  BOOST_DESCRIBE_CLASS(test_TempChangeLanguage, (Component), (), (), ())
};

// Lets the kinds of a set swim off from its place, in turn.
class Test_FishInstanceAndDestroy : public Component {
 private:
  void Started() override { SpawnAsync().Forget(); }
  Task<> SpawnAsync();

  Ref<widgets::SceneObjectSet> GoFishSet;
  float IntervalGenerate = 0.1f;

  BOOST_DESCRIBE_CLASS(Test_FishInstanceAndDestroy, (Component), (), (), (GoFishSet, IntervalGenerate))
};

}  // namespace tidewheel::fishing
