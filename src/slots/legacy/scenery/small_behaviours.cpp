/*
 * Small components that act once at their start or follow a value of the game. Those that follow
 * the bet or the boost tie their subscription to themselves with EndWith.
 */
#include "slots/legacy/scenery/small_behaviours.h"

#include "core/scene/sequences.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

void GameSoundEvent::Started() {
  // Without a data source it counts as a normal spin.
  bool isInFree = _gameDataSource && _gameDataSource->FreeLeft() > 0;
  FireAudioEventSafely(isInFree ? "free_spin" : "normal_spin");
}

void DisableWhileSpinning::Started() {
  _gameDataSource->IsBetting()
      .Values()
      .Subscribe([this](bool isBetting) {
        GetObject().Get<Control>()->SetInteractable(!isBetting);
        if (_coverBtn) _coverBtn->SetActive(isBetting);
      })
      .EndWith(*this);
}

void SymbolChangeByBoost::Started() {
  _gameDataSource->Boost()
      .Values()
      .Subscribe([this](double boost) { turbo->SetActive(boost >= target); })
      .EndWith(*this);
}

Task<> SwitchAnimation::Show(std::string state) {
  // The animator that was set goes before the object's own.
  Ref<Animator> animator = _animation ? _animation : GetObject().Get<Animator>();
  animator->Play(state);
  co_await Seconds(animator->Length());
}

void DelayActive::Started() {
  actedObj->SetActive(false);
  core::Delay(delay, {*this, [this] { Active(); }});
}

void LittleAnimation::Created() {
  // Made once; Enabled and Disabled then just play and pause this endless tween.
  _animation = TweenLocalY(&GetObject(), By{BottomHeight}, 1).SetLoops(Tween::endless);
}

}  // namespace tidewheel::legacy
