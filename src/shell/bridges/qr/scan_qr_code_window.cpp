/*
 * Looks for a QR code in two ways side by side: a loop over camera pictures, and a picture picked
 * from the gallery. Both decode on a worker and hand a text to ScanFinished, which sends it, ends
 * the stream and destroys the window. Update draws the camera's view apart from that loop. Until
 * the camera has started, _isActive holds back drawing and the torch.
 */
#include "shell/bridges/qr/scan_qr_code_window.h"

#include "core/sound/vibrate_manager.h"
#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/draw/pictures.h"
#include "engine/task/waits.h"
#include "engine/task/worker.h"
#include "shell/bridges/qr/qr_code.h"

namespace tidewheel::shell {
namespace {

// Bytes that can't be read as a picture count as a picture without a code, so TakePhotoAsync
// answers both with the same dialog.
std::optional<std::string> CodeIn(std::string_view picture) {
  try {
    return DecodeQrCode(DecodePicture(picture));
  } catch (const std::runtime_error& error) {
    LogWarning("ScanQRCodeWindow", "this picture can't be read: {}", error.what());
    return std::nullopt;
  }
}

}  // namespace

void ScanQRCodeWindow::Started() {
  _torchBtn->Clicked().Subscribe([this] { ToggleTorch(); }).EndWith(*this);
  _openAlbumBtn->Clicked().Subscribe([this] { return TakePhotoAsync(); }).EndWith(*this);
  ScanAsync().Forget();
}

Task<> ScanQRCodeWindow::ScanAsync() {
  _isActive = co_await _camera->StartAsync();
  if (!_isActive) co_return _dialogs->CreateOk(core::Localized("camera_not_allowed"));
  // The pause follows a try without a result, so this loop decodes one picture at a time, however
  // long that takes.
  for (;; co_await Seconds(0.1)) {
    // The capture takes the picture before the work is handed over, so the worker doesn't touch
    // the camera.
    auto text = co_await OnWorker([picture = _camera->TakePicture()] { return DecodeQrCode(picture); });
    if (text) co_return ScanFinished(*text);
  }
}

void ScanQRCodeWindow::Update() {
  if (!_isActive) return;
  Pixels picture = _camera->TakePicture();
  // One texture is filled again each frame, which works because the camera's pictures are all of
  // one size.
  if (_picture) return _picture->Update(picture);
  _picture = std::make_shared<Texture>(picture);
  _view->SetTexture(_picture);
}

Task<> ScanQRCodeWindow::TakePhotoAsync() {
  std::string bytes = co_await _gallery->PickImageAsync();
  if (bytes.empty()) co_return;
  auto text = co_await OnWorker([bytes = std::move(bytes)] { return CodeIn(bytes); });
  text ? ScanFinished(*text) : _dialogs->CreateOk(core::Localized("no_code_in_picture"));
}

void ScanQRCodeWindow::ScanFinished(const std::string& text) {
  _onScanResult.Send(text);
  _onScanResult.Complete();  // the window is still there in this frame, and may find another
  GetObject().Destroy();
  core::Utils::VibrateManager().Vibrate();
}

void ScanQRCodeWindow::ToggleTorch() {
  if (!_isActive) return;
  _isTorchOn = !_isTorchOn;
  _torchImage->SetSprite(_isTorchOn ? _torchOnSprite : _torchOffSprite);
  _camera->SetTorch(_isTorchOn);
}

}  // namespace tidewheel::shell
