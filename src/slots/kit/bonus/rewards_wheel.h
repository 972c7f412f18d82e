#pragma once

#include <map>

#include "engine/inject/injected.h"
#include "engine/props/prize_wheel.h"
#include "engine/ui/graphics/text.h"
#include "slots/framework/game_data_source.h"

namespace tidewheel::legacy {

// On a segment of a RewardsWheel: it flies out, says what it brings, and flies back.
class RewardCollectEffect : public Component {
 public:
  // Whether the reward of this name is paid in coins; of others, the count is a number of things.
  static bool IsCoinWin(std::string_view name);
  Task<> ShowResult(std::string name, int64_t count);

 private:
  void Created() override;
  Task<> AwardResult(std::string name, int64_t count);

  float _normalScale = 1, _bigScale = 3;
  Vector3 _collectEulerAngle, _collectPosition;  // in the world
  Ref<Object> _collectEffect, _resultPanel, _mask;
  Ref<Text> _resultText, _countText;
  float _collectInterval = 1, _moveOutInterval = 0.5f, _awardInterval = 1.5f;  // seconds

  BOOST_DESCRIBE_CLASS(RewardCollectEffect, (Component), (), (),
                       (_normalScale, _bigScale, _collectEulerAngle, _collectPosition, _collectEffect,
                        _resultPanel, _mask, _resultText, _countText, _collectInterval, _moveOutInterval,
                        _awardInterval))
};

// A prize wheel whose segments are made from a template for each name.
class RewardsWheel : public Component {
 public:
  // In place of those that it has. Nothing when the weights, if there are any, aren't one for each.
  void Initialize(std::vector<std::string> rewardNames, const std::vector<int>& probability = {});
  const std::vector<std::string>& RewardNames() const { return _rewardNames; }
  Object& GetElement(int index) const { return _prizeWheel->Element(index); }
  // Any of those that have it; none when none has.
  std::optional<int> GetIndexWithReward(std::string_view rewardName) const;

  void Spin(std::optional<int> forceReward = {}, bool clockWise = true);
  void MakeUsable(bool usable);
  void SetRespinAble();  // with a hint
  bool Spinable() const { return _spinable; }

  Signal OnSpinFinished;

 private:
  void Created() override;

  Ref<PrizeWheel> _prizeWheel;
  Ref<Object> _elementBoxTransform;  // its board
  std::map<std::string, Ref<Object>> _elementPrefabs;
  std::vector<std::string> _rewardNames;  // of the segments
  Ref<Object> _pointer, _rollHint;
  float _rollHintShowDuration = 1.8f;  // seconds
  InjectedIfBound<slots::GameDataSource> _game;
  bool _spinable = false;

  BOOST_DESCRIBE_CLASS(RewardsWheel, (Component), (), (),
                       (_prizeWheel, _elementBoxTransform, _elementPrefabs, _rewardNames, _pointer, _rollHint,
                        _rollHintShowDuration, _game))
};

// Rounds on such a wheel that the server has decided: each spin lands on the next reward. The
// SwitchAnimations beside it bring it in and take it away. "slots/kit/preset_wheel" is one.
class ResultsSetUppedWheelGame : public Component {
 public:
  // A round whose reward isn't on the wheel, or has no amount, is logged and left out.
  void Initial(const std::vector<std::string>& resultInfos, const std::vector<int64_t>& resultNumbers);
  // Ends when all rounds are played, and it has gone.
  Task<> Enter();
  // Nothing while the wheel isn't to be spun.
  void SpinOnce(bool clockwise = true);
  void SpinBySwipe(float angle) { SpinOnce(angle < 0); }  // see SwipeRecognizer: clockwise to the left

  SceneEvent<> OnEntered, OnExited;

 private:
  struct Round {
    std::string name;
    int64_t count;
    int segment;
  };

  Ref<RewardsWheel> _wheel;
  std::vector<Round> _rounds;
  size_t _curRound = 0;

  BOOST_DESCRIBE_CLASS(ResultsSetUppedWheelGame, (Component), (SpinBySwipe, OnEntered, OnExited), (),
                       (_wheel))
};

}  // namespace tidewheel::legacy
