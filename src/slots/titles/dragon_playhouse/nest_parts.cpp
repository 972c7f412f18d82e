/*
 * Drives what is seen in the nest: the scroll with its hints, the multiplier, the coins and the
 * eggs. A picked dragon moves the multiplier's index at once, while the picture follows later,
 * when the coin's clip calls PlayMultiplierIncreaseAnimation and OnAnimationFinish settles the new
 * figure. Number coins read the index as they turn, so the order of picks decides what they pay.
 * SetMultiplierSequence has to come before the first pick.
 */
#include "slots/titles/dragon_playhouse/nest_parts.h"

#include <algorithm>

#include "core/data/amounts.h"
#include "core/text/number_text.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/platform/audio_manager.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::dragon_playhouse {

// -- The scroll

Task<> RollController::Unfold(std::string type, float duration) {
  // Each hint is set on or off, so a type that isn't in the list leaves the scroll blank.
  for (const auto& [name, hint] : _hints) hint->SetActive(name == type);
  FireAudioEventSafely("roll_unfold");
  co_await Resize(unfoldWidth, duration);
}

Task<> RollController::Fold(float duration) {
  FireAudioEventSafely("roll_fold");
  co_await Resize(foldWidth, duration);
}

Task<> RollController::Announce(std::string type) {
  co_await Fold(0.5);
  co_await Unfold(std::move(type), 2);
}

Tween RollController::Resize(float width, float duration) {
  // A fold that starts during an unfold would otherwise fight it over the width. The new tween is
  // kept so that the next call can stop it in turn.
  _rolling.Kill();
  return _rolling = TweenSize(&GetObject(), Vector2(width, GetObject().Size().y), duration);
}

// -- The multiplier

void MultiplierTextController::SetMultiplierSequence(std::vector<int> sequence) {
  if (sequence.empty()) throw std::runtime_error("the pick has no multipliers");
  _multiplierSequence = std::move(sequence);
  _multiplierIndex = 0;
  // Shows the first multiplier straight away, with no clip.
  OnAnimationFinish();
}

void MultiplierTextController::Increase() {
  // Keeps the index within the list: a sequence of three allows two dragons, and the next one
  // throws before anything changes.
  if (_multiplierIndex + 1 == _multiplierSequence.size())
    throw std::runtime_error("there are more dragons than multipliers");
  ++_multiplierIndex;
}

void MultiplierTextController::PlayIncreaseAnimation() {
  // Reads the index as it is now, so Increase must have run before.
  Show(*nextMultiplier, *nextMultiplierFlash);
  animator->Play("increase");
}

void MultiplierTextController::Show(Image& image, Particles& flash) const {
  const Sprite* sprite = multipliers->Find(std::to_string(CurrentMultiplier()));
  // With no sprite for the number the image is switched off, and the flash doesn't play.
  image.SetOn(sprite);
  if (!sprite) return;
  image.SetSprite(*sprite);
  flash.SetSprite(*sprite);
  flash.Play();
}

// -- Coins

void DragonNestCoin::Reset(size_t roundIndex, int selection) {
  GetButton()->SetInteractable(false);
  coinAnimator->Play("Away");
  // Past the last stage the coin keeps the metal it had.
  if (roundIndex < stageCoins.size()) floatingCoin->SetSprite(stageCoins[roundIndex]);
  for (const Ref<Text>& each : {originalResultText, multiplierText, finalResultText}) each->SetText("");
  // A selection such as -1 leaves the old face on and is logged.
  if (selection >= 0 && selection < std::ssize(eggBgs)) return SetFace(eggBgs[selection]);
  LogError("DragonNestCoin", "no such constant background for selection {}", selection);
}

Task<> DragonNestCoin::Pick(std::string result, bool flipRest) {
  constexpr std::string_view glyphs = "0123456789.KMBTPE万亿萬億";
  constexpr std::array multipliers{2, 3, 4, 5, 6, 8, 15, 25, 50};  // in the order of their glyphs
  // Set in both cases, so a coin that was grey in one round gets its colours back in the next.
  for (Graphic* each : constantBg->GetObject().GetAllInChildren<Graphic>(true)) each->SetGrey(flipRest);
  if (result == "D") {
    SetFace(dragon);
    if (!flipRest) {
      // A leftover dragon is only shown. It must not raise the multiplier, which would also run
      // past the end of the sequence.
      multiplierController->Increase();
      FireAudioEventSafely("flip_dragon_result");
    }
  } else {
    const int64_t base = _stakes->GetRealWinFromPays(core::ToFloat(result));
    const int times = multiplierController->CurrentMultiplier();
    // The text needs the position in the list, not the number: 8 is sixth and gives "<sprite=5>".
    // A multiplier that isn't listed, such as 7, leaves the text empty.
    const auto glyph = std::ranges::find(multipliers, times);
    originalResultText->SetText(ShortAmountAsSprites(base, glyphs));
    multiplierText->SetText(
        glyph == multipliers.end() ? "" : fmt::format("<sprite={}>", glyph - multipliers.begin()));
    finalResultText->SetText(ShortAmountAsSprites(core::ToAmount(static_cast<double>(base) * times), glyphs));
  }
  // A leftover dragon plays "CoinFlipDragonRest", a picked number "CoinFlipNumberResult".
  coinAnimator->Play(
      fmt::format("CoinFlip{}{}", result == "D" ? "Dragon" : "Number", flipRest ? "Rest" : "Result"));
  co_await Seconds(coinAnimator->Length());
}

void DragonNestCoin::SetFace(const Sprite& sprite) {
  // Both get the same picture, so that the flare matches the face that it brings.
  constantBg->SetSprite(sprite);
  transitionBg->SetSprite(sprite);
}

// -- Eggs

void DragonNestEgg::Created() {
  // Eggs can't be tapped until other code enables the button. The subscription ends with the egg.
  selectBtn->SetInteractable(false);
  selectBtn->Clicked().Subscribe([] { FireAudioEventSafely("egg_selected"); }).EndWith(*this);
}

// The sound is stopped by its name, so an egg that is hidden while selected doesn't leave it
// playing.
void DragonNestEgg::Disabled() { core::Utils::AudioManager().StopPlay("egg_fire"); }

void DragonNestEgg::SetSelected() {
  selectedEffect->SetActive(true);
  core::Utils::AudioManager().PlaySound("egg_fire");
}

void DragonNestEgg::Reset() {
  SetGrey(false);
  selectedEffect->SetActive(false);
  core::Utils::AudioManager().StopPlay("egg_fire");
}

void DragonNestEgg::SetGrey(bool isGrey) {
  image->SetGrey(isGrey);
  multiplier->SetGrey(isGrey);
}

}  // namespace tidewheel::dragon_playhouse
