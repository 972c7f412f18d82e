#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/raw_image.h"
#include "shell/bridges/gallery.h"
#include "shell/dialogs/dialog_window.h"
#include "widgets/buttons/copy_button.h"

namespace tidewheel::shell {

// A QR code, and a button that saves it to the player's pictures with what lies around it.
class QrPicture : public Component {
 public:
  // That of a text, or a picture that lies at this address. Until one is there, nothing is saved.
  void Encode(const std::string& text);
  Task<> FetchAsync(std::string url);

 private:
  void Created() override;
  void Show(std::shared_ptr<const Texture> code);
  Task<> SaveAsync();

  Ref<RawImage> picture;
  Ref<Object> loading;  // until it is there, or can't be had; may be missing
  Ref<Button> save;     // may be missing
  Ref<Object> area;     // what is saved of the screen
  Ref<widgets::CopyHintDialog> savedHint;
  Injected<IGallery> _gallery;
  Injected<DialogWindow::Factory> _dialogs;

  BOOST_DESCRIBE_CLASS(QrPicture, (Component), (), (),
                       (picture, loading, save, area, savedHint, _gallery, _dialogs))
};

}  // namespace tidewheel::shell
