#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/raw_image.h"
#include "shell/bridges/gallery.h"
#include "shell/bridges/qr/camera.h"
#include "shell/dialogs/dialog_window.h"

namespace tidewheel::shell {

// Looks through the camera for a QR code, or in a picture that the player has. It closes with the first that
// it finds. Without the camera, his pictures are left.
class ScanQRCodeWindow : public Component {
 public:
  static constexpr const char* prefab = "shell/qr_reader";

  // The text of the code.
  Stream<std::string> OnScanResult() const { return _onScanResult; }

 private:
  void Started() override;
  void Update() override;
  void Destroyed() override { _camera->Stop(); }

  Task<> ScanAsync();
  Task<> TakePhotoAsync();
  void ScanFinished(const std::string& text);
  void ToggleTorch();

  Ref<RawImage> _view;  // what the camera sees
  Ref<Button> _torchBtn, _openAlbumBtn;
  Ref<Image> _torchImage;
  Sprite _torchOnSprite, _torchOffSprite;
  Injected<ICamera> _camera;
  Injected<IGallery> _gallery;
  Injected<DialogWindow::Factory> _dialogs;
  std::shared_ptr<Texture> _picture;
  Subject<std::string> _onScanResult;
  bool _isActive = false, _isTorchOn = false;

  BOOST_DESCRIBE_CLASS(ScanQRCodeWindow, (Component), (), (),
                       (_view, _torchBtn, _openAlbumBtn, _torchImage, _torchOnSprite, _torchOffSprite,
                        _camera, _gallery, _dialogs))
};

}  // namespace tidewheel::shell
