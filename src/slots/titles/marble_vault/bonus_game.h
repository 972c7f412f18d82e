#pragma once

#include "engine/animate/animator.h"
#include "engine/particles/particles.h"
#include "engine/ui/graphics/text.h"
#include "slots/titles/marble_vault/wheel.h"

namespace tidewheel::marble_vault {

// Three wheels above three buckets. One wheel after the other stops and lets a ball fall, and a chute between
// them leads it into the bucket that the server has named. A lid over the buckets then tells what they have
// brought.
//
// Drops are triples [wheel, slot, bucket]. One that names something that isn't there is logged and left out.
class DurizOdirOdozevaBonusGame : public Component {
 public:
  // The balls stay in the buckets, for one of the others.
  Task<> PerformSkyBallBonus(Json drops);
  Task<> PerformCashInRoll(int freeTimes) { return CloseLid("Cash", freeTimes, {-lidOffset, 0, 0}); }
  Task<> PerformFastLineRoll(int freeTimes) { return CloseLid("Line", freeTimes, {lidOffset, 0, 0}); }
  // The balls come back with multipliers on them, fall once more, and the win is counted.
  Task<> PerformBonusMoney(Json drops, int64_t win);

  // What the jackpots are worth then.
  void SetBet(int64_t bet);

 private:
  struct BallDropInfo {
    int WheelIndex, BallIndex, BucketIndex;
  };
  static constexpr float lidOffset = 2000, blockerOffset = 500;

  void Created() override;
  std::vector<BallDropInfo> ReadDrops(const Json& drops) const;
  void ResetAll();
  void SetLightBandAnimation(int state);
  void SetLidTitle(std::string_view name, int freeTimes);
  // The face of each ball, by its wheel and slot.
  void SetFaces(const std::function<std::string(int, int)>& nameOf);

  Task<> DropBallsRoutine(std::vector<BallDropInfo> drops);
  TweenSequence RotateBlockerToBucket(int target);
  float TurnBlockerToNext();
  Task<> MoveOutBlockerRoutine();
  void OnBlockerCollisionEnter();
  Task<> CloseLid(std::string title, int freeTimes, Vector3 from);
  Task<> ChangeToMoney();
  Task<> MoveInWinText(int64_t win);

  std::vector<Ref<DurizOdirOdozevaWheel>> _wheels;
  Ref<Object> _lid;      // its titles are "Content/Main", "Content/Cash" and "Content/Line"
  Ref<Object> _blocker;  // the chute; the triggers below it are its walls
  Ref<Object> _buckets;  // each is a child; what else they have comes after those
  Ref<Image> _lightBand;
  Ref<Animator> _circleLightBand;
  std::vector<Sprite> _lightTextures;  // for each wheel, for the start of a bonus, and for its win
  Ref<Object> _winPanelCanvas, _winPanelRawImage;  // the one that rocks, in the one that comes and goes
  Ref<Text> _winText;
  Ref<Particles> _gold;
  Ref<Object> _bucketsBg, _bottomNormal, _bottomJackpot;
  std::map<std::string, Sprite> _ballTextures;  // by what stands on the ball
  Ref<Text> _megaText, _majorText, _miniText;

  std::vector<Subscription> _collisions;
  int _currentBucketIndex = 1, _step = -1;
  bool _canBlockerPunch = false;

  BOOST_DESCRIBE_CLASS(DurizOdirOdozevaBonusGame, (Component), (), (),
                       (_wheels, _lid, _blocker, _buckets, _lightBand, _circleLightBand, _lightTextures,
                        _winPanelCanvas, _winPanelRawImage, _winText, _gold, _bucketsBg, _bottomNormal,
                        _bottomJackpot, _ballTextures, _megaText, _majorText, _miniText))
};

}  // namespace tidewheel::marble_vault
