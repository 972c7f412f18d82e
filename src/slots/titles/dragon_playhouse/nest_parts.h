#pragma once

#include "engine/animate/animator.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/particles/particles.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "slots/titles/dragon_playhouse/stagecraft.h"

// What is seen in the dragon's nest.
namespace tidewheel::dragon_playhouse {

// A scroll that unrolls to tell the player what happens next.
class RollController : public Component {
 public:
  Task<> Unfold(std::string type, float duration);
  Task<> Fold(float duration);
  // It closes, and opens with another hint.
  Task<> Announce(std::string type);

 private:
  Tween Resize(float width, float duration);

  float foldWidth = 0, unfoldWidth = 0;
  std::vector<std::pair<std::string, Ref<Object>>> _hints;  // by type

  Tween _rolling;

  BOOST_DESCRIBE_CLASS(RollController, (Component), (), (), (foldWidth, unfoldWidth, _hints))
};

// The multiplier in force. Each dragon brings the next of its sequence.
class MultiplierTextController : public Component {
 public:
  void SetMultiplierSequence(std::vector<int> sequence);
  int CurrentMultiplier() const { return _multiplierSequence.at(_multiplierIndex); }
  void Increase();
  // What has been increased comes in, and then takes the place of the old one.
  void PlayIncreaseAnimation();
  void OnAnimationFinish() { Show(*currentMultiplier, *currentMultiplierFlash); }

 private:
  void Show(Image& image, Particles& flash) const;

  Ref<Image> currentMultiplier, nextMultiplier;
  Ref<Particles> currentMultiplierFlash, nextMultiplierFlash;
  Ref<Animator> animator;
  std::shared_ptr<const SpriteAtlas> multipliers;  // by their digits

  std::vector<int> _multiplierSequence;
  size_t _multiplierIndex = 0;

  BOOST_DESCRIBE_CLASS(MultiplierTextController, (Component), (OnAnimationFinish), (),
                       (currentMultiplier, nextMultiplier, currentMultiplierFlash, nextMultiplierFlash,
                        animator, multipliers))
};

class DragonNestCoin : public Component {
 public:
  Ref<Button> GetButton() const { return GetObject().Get<Button>(); }
  // Out of sight and face down: in the metal of that stage, and the colour of that egg, if it is one.
  void Reset(size_t roundIndex, int selection);
  void FlyOut() { coinAnimator->Play("CoinFlyOut"); }
  // To a pay ratio, or "D" for a dragon; in grey, if it was left over.
  Task<> Pick(std::string result, bool flipRest);

  // For its clips.
  void ShowDragon() { breathFireDragon->SetActive(true); }
  void HideDragon() { breathFireDragon->SetActive(false); }
  void PlayMultiplierIncreaseAnimation() { multiplierController->PlayIncreaseAnimation(); }

 private:
  void SetFace(const Sprite& sprite);

  Ref<Text> originalResultText, multiplierText, finalResultText;
  Ref<Image> floatingCoin;
  Ref<Image> constantBg, transitionBg;  // its face, and what flares up as that comes
  std::vector<Sprite> stageCoins, eggBgs;
  Sprite dragon;
  Ref<Object> breathFireDragon;
  Ref<Animator> coinAnimator;
  Ref<MultiplierTextController> multiplierController;
  Injected<IStakes> _stakes;

  BOOST_DESCRIBE_CLASS(DragonNestCoin, (Component), (ShowDragon, HideDragon, PlayMultiplierIncreaseAnimation),
                       (),
                       (originalResultText, multiplierText, finalResultText, floatingCoin, constantBg,
                        transitionBg, stageCoins, eggBgs, dragon, breathFireDragon, coinAnimator,
                        multiplierController, _stakes))
};

class DragonNestEgg : public Component {
 public:
  const Ref<Button>& GetButton() const { return selectBtn; }
  void SetSelected();
  void SetDeselected() { SetGrey(true); }
  void Reset();

 private:
  void Created() override;
  void Disabled() override;
  void SetGrey(bool isGrey);

  Ref<Object> selectedEffect;
  Ref<Graphic> image, multiplier;
  Ref<Button> selectBtn;

  BOOST_DESCRIBE_CLASS(DragonNestEgg, (Component), (), (), (selectedEffect, image, multiplier, selectBtn))
};

}  // namespace tidewheel::dragon_playhouse
