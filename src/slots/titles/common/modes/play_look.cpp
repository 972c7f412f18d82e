/*
 * Keeps the look of the game in step with its mode: strips, objects, faded layers and music. Show
 * checks a mode's name and fades, while Started sets the first one without fading; both go through
 * Change, which stores the mode last and so tells those who follow it. The free mode comes from
 * the record, and the handlers for free spins switch after the common screens have ended. A
 * ModeView follows a look and applies what it has for the mode.
 */
#include "slots/titles/common/modes/play_look.h"

#include "engine/animate/animator.h"
#include "engine/base/log.h"
#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

namespace {

// Hands each thing to `show`, with whether it belongs to the mode. One that is listed for several modes is
// switched once, so nothing flickers that stays.
template <class T, class F>
void ForEach(const ByMode<std::vector<T>>& list, const std::string& mode, F show) {
  // Null if the mode lists nothing; then everything is switched off.
  const std::vector<T>* shown = OfMode(list, mode);
  for (const auto& [name, things] : list) {
    for (const T& each : things) show(each, shown && std::ranges::find(*shown, each) != shown->end());
  }
}

}  // namespace

void PlayLook::Started() {
  Change(_record->GetInteger("freespins") > 0 ? StoredFreeMode() : normalMode, 0);
  if (!followsFreeSpins) return;
  _game->IsInFree()
      .Values()
      .Subscribe([this](bool isInFree) {
        // Skips a change that the look has made already, so that music and fades don't start
        // again.
        if (isInFree != IsFree()) Show(isInFree ? StoredFreeMode() : normalMode);
      })
      .EndWith(*this);
}

std::string PlayLook::StoredFreeMode() const {
  // A record without the key gives the first free mode silently; an unknown name gives it too, but
  // is logged. So there has to be at least one.
  if (!_record->ContainsKey(modeKey)) return freeModes.at(0);
  std::string stored = _record->GetString(modeKey);
  if (std::ranges::count(freeModes, stored)) return stored;
  LogError("PlayLook", "there is no free mode \"{}\"", stored);
  return freeModes.at(0);
}

void PlayLook::Show(const std::string& mode) {
  if (mode != normalMode && !std::ranges::count(freeModes, mode))
    return LogError("PlayLook", "there is no mode \"{}\"", mode);
  Change(mode, fadeSeconds);
}

void PlayLook::Change(const std::string& mode, double seconds) {
  // What has won has left the reels, and doesn't change with them.
  if (slots && mode != _mode.Current()) slots->StopWinRendering();
  if (slots) SetStrips(*slots, strips, mode);
  ForEach(only, mode, [](const Ref<Object>& each, bool isShown) { SetActive(each, isShown); });
  // The fades carry this object as their tag. One that still runs has to go, or it would write its
  // alpha against the new one.
  Tweens::Kill(*this);
  ForEach(layers, mode, [&](const Ref<AlphaGroup>& each, bool isShown) {
    TweenAlpha(each, isShown ? 1.f : 0.f, seconds).SetTag(*this);
  });
  // Comes after the comparison above, which needs the old mode, and before the music, which reads
  // the new one.
  _mode.Set(mode);
  PlayMusic();
}

void PlayLook::PlayMusic() const {
  if (const std::string* event = OfMode(music, _mode.Current())) FireAudioEventSafely(*event);
}

void PlayLook::HintOnStrips(const std::vector<StripRule>& lines) {
  // With no lines the strips stay as they are; with some, `slots` has to be set.
  if (lines.empty()) return;
  std::vector<StripRule> all = strips;
  all.insert(all.end(), lines.begin(), lines.end());
  SetStrips(*slots, all, _mode.Current());
  // Puts the plain strips back after the spin, for the mode that holds then, which may have
  // changed since.
  slots->OnceSpinFinished({*this, [this] { SetStrips(*slots, strips, _mode.Current()); }});
}

Task<> PlayLook::RenderFreeSpinBegin(Json event) {
  // However the common screen ends, the look changes afterwards, so it can't stay in the wrong
  // mode.
  co_await _commonView->RenderFreeSpinBegin(std::move(event)).WhenEnded();
  Show(StoredFreeMode());
}

Task<> PlayLook::RenderFreeSpinEnd(Json event) {
  co_await _commonView->RenderFreeSpinEnd(std::move(event)).WhenEnded();
  ShowNormal();
}

void PlayLook::FollowFreeSpins(net::EventHandler begin, net::EventHandler end) {
  // A title may pass its own handlers; an empty one gets the default. Begin serves two event types
  // and is therefore copied, while end can be moved.
  if (!begin) begin = {*this, [this](const Json& event) { return RenderFreeSpinBegin(event); }};
  if (!end) end = {*this, [this](const Json& event) { return RenderFreeSpinEnd(event); }};
  for (const char* type : {"freespin_begin", "free_respin"}) _events->Register(type, begin);
  _events->Register("freespin_end", std::move(end));
}

void ModeView::Created() {
  if (!_look) return;
  _look->Mode().Values().Subscribe([this](const std::string& mode) { Show(mode); }).EndWith(*this);
}

void ModeView::Show(const std::string& mode) {
  // A mode without a sprite, colour or value keeps that of the mode before; children are
  // different, and go off if the mode has none.
  if (const Sprite* sprite = OfMode(sprites, mode)) GetObject().Get<Image>()->SetSprite(*sprite);
  if (const Color* color = OfMode(colors, mode)) GetObject().Get<Graphic>()->SetColor(*color);
  if (const float* number = OfMode(values, mode)) GetObject().Get<Animator>()->SetValue(value, *number);
  const Ref<Object>* shown = OfMode(children, mode);
  // Compares the objects and not the names, so a child listed for two modes stays on in both.
  for (const auto& [name, each] : children) SetActive(each, shown && *shown == each);
}

}  // namespace tidewheel::legacy
