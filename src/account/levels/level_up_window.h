#pragma once

#include "engine/animate/animator.h"
#include "engine/controls/button.h"
#include "engine/tween/sequence.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::account {

struct RenderLevelUpData {
  int64_t FromLevel = 0, ToLevel = 0;
  int64_t CoinAward = 0, GemAward = 0;
  int64_t FromMaxBet = 0, ToMaxBet = 0;
};

// Celebrates a new level. The player may skip to the end of the show; there he takes the award, or it is
// taken for him after a while.
class LevelUpWindow : public Component {
 public:
  static constexpr const char *prefab = "account/level_up", *nameInLog = "level up";

  // Ends with the show, before the window goes.
  TweenSequence Render(const RenderLevelUpData& data);

 private:
  void Created() override;
  void Destroyed() override { _showing.Kill(); }
  void SetUpUI();
  void RenderLevelUp(const TweenSequence& sequence);
  void ShowResult();
  Task<> CloseLaterAsync();
  void Skip();
  void Close() { GetObject().Destroy(); }

  Ref<Button> rewardButton, skipButton;
  Ref<Text> levelText, coinAward, gemAward, maxBet;
  Ref<Animator> levelUpAnimator;    // gets the trigger "knock" when the level rises
  std::vector<std::string> sounds;  // that a skip stops
  float autoReceive = 5;            // seconds until it closes by itself
  RenderLevelUpData _data;
  TweenSequence _showing;

  BOOST_DESCRIBE_CLASS(LevelUpWindow, (Component), (), (),
                       (rewardButton, skipButton, levelText, coinAward, gemAward, maxBet, levelUpAnimator,
                        sounds, autoReceive))
};

}  // namespace tidewheel::account
