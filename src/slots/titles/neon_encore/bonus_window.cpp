/*
 * Opens a window for a bonus event, sounds its audio event and awaits Play, while a guard is left
 * to restore and close it.
 */
#include "slots/titles/neon_encore/bonus_window.h"

#include "core/data/json_fields.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::neon_encore {

Task<> ZandrellesBonusWindow::Render(Json event) {
  const slots::PutBack closed(*this, [this] {
    Restore();
    OpenOrClose(false);
  });
  OpenOrClose(true);
  legacy::FireAudioEventSafely(soundEvent);
  co_await Play(std::move(event));
}

void ZandrellesBonusWindow::OpenOrClose(bool open) {
  // Without a canvas group the whole object is switched; with one it stays active and just turns
  // invisible and takes no input.
  if (!_canvasGroup) return GetObject().SetActive(open);
  _canvasGroup->SetAlpha(open ? 1 : 0);
  _canvasGroup->SetInteractable(open);
  _canvasGroup->SetTakesPointer(open);
}

int64_t ZandrellesBonusWindow::RealWin(const Json& event, std::string_view key) const {
  return _gameDataSource->GetRealWin(core::GetLong(event, key, 0));
}

}  // namespace tidewheel::neon_encore
