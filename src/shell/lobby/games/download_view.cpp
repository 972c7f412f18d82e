/*
 * Shows whether a scene must be downloaded and how far that is, and takes the clicks that belong
 * to it. SetScene follows the downloads of one scene, Show draws the state each time one is
 * reported, and HandleClick starts a download or lets the click pass.
 */
#include "shell/lobby/games/download_view.h"

#include <cmath>

#include "core/text/localize_manager.h"

namespace tidewheel::shell {

void DownloadView::SetScene(const std::string& scene) {
  if (scene == _scene) return;
  _scene = scene;
  // The old subscription ends first, so a late report of the previous scene can't draw over the
  // new one.
  _download.End();
  Show(nullptr);
  if (scene.empty()) return;
  _download = _sceneLoader->ObserveDownloadProgress(scene).Subscribe(
      *this, [this](const SceneDownload& running) { Show(running); });
}

void DownloadView::Show(const SceneDownload& running) {
  // A running download shows the size it began with; otherwise the loader is asked what is
  // missing, and no scene counts as 0.
  int64_t missing = running          ? running->SizeWhenStart
                    : _scene.empty() ? 0
                                     : _sceneLoader->IsNeedDownload(_scene);
  _isRunning = running != nullptr;
  needDownload->SetActive(!running && missing > 0);
  downloading->SetActive(_isRunning);
  size->SetText(missing > 0 ? ToSizeWithUnit(missing) : "");
  _progress.End();
  if (!running) return;
  _progress =
      running->Progress.Values().Subscribe(*this, [this](float part) { progress->SetFillAmount(part); });
}

bool DownloadView::HandleClick() {
  // Taken without effect, so that a second click neither starts another download nor enters the
  // game.
  if (_isRunning) return true;
  int64_t bytes = _scene.empty() ? 0 : _sceneLoader->IsNeedDownload(_scene);
  if (bytes == 0) return false;
  if (!ensureDownload) {
    _sceneLoader->Download(_scene);
  } else {
    // The name is copied into the callback, as the view may have another scene by the time the
    // player agrees.
    _dialogFactory->CreateOkCancel(
        core::Localized("resources_downloading_needed_title"),
        core::Localized("scene_downlaod_content", {{"{M}", ToSizeWithUnit(bytes)}}),
        [this, scene = _scene] { _sceneLoader->Download(scene); });
  }
  return true;
}

// The unit is chosen before rounding: 1536 bytes give "2KB", and 1048575 give "1024KB", not "1MB".
std::string ToSizeWithUnit(int64_t bytes) {
  if (bytes < 1024) return std::to_string(bytes) + "B";
  bool isLarge = bytes >= 1 << 20;
  double count = static_cast<double>(bytes) / (isLarge ? 1 << 20 : 1 << 10);
  return std::to_string(std::llrint(count)) + (isLarge ? "MB" : "KB");
}

}  // namespace tidewheel::shell
