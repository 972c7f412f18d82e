#include "slots/titles/common/modes/play_look.h"

#include "engine/base/log.h"
#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

namespace {

template <class T>
T OfMode(const std::vector<T>& byMode, size_t mode) {
  return byMode.empty() ? T() : byMode[std::min(mode, byMode.size() - 1)];
}

}  // namespace

void PlayLook::Started() {
  Change(StoredMode(), 0);
  if (!followsFreeSpins) return;
  _game->IsInFree()
      .Values()
      .Subscribe([this](bool isInFree) {
        if (isInFree != (_mode > 0)) Show(isInFree);
      })
      .EndWith(*this);
}

int PlayLook::StoredMode() const {
  if (_record->GetInteger("freespins") < 1) return 0;
  return _record->ContainsKey(modeKey)
             ? std::clamp(_record->GetInteger(modeKey), 0, freeModes - modeOffset) + modeOffset
             : 1;
}

void PlayLook::Show(int mode) {
  if (mode < 0 || mode > freeModes) return LogError("PlayLook", "there is no mode {}", mode);
  Change(mode, fadeSeconds);
}

void PlayLook::Change(int mode, double seconds) {
  _mode = mode;
  if (slots) SetStrips(*slots, strips, mode);
  for (const Picture& each : pictures) each.image->SetSprite(OfMode(each.sprites, mode));
  SetActive(onlyNormal, mode == 0);
  SetActive(onlyFree, mode > 0);
  Tweens::Kill(*this);
  for (const Ref<AlphaGroup>& each : fadesInFree)
    TweenAlpha(each, mode > 0 ? 0.f : 1.f, seconds).SetTag(*this);
  FireAudioEventSafely(OfMode(music, mode));
}

Task<> PlayLook::RenderFreeSpinBegin(Json event) {
  co_await _commonView->RenderFreeSpinBegin(std::move(event)).WhenEnded();
  Show(1);
}

Task<> PlayLook::RenderFreeSpinEnd(Json event) {
  co_await _commonView->RenderFreeSpinEnd(std::move(event)).WhenEnded();
  Show(0);
}

}  // namespace tidewheel::legacy
