/*
 * Shows a QR code made from a text or fetched from an address, and saves the part of the screen
 * around it. Both ways end in Show, and SaveAsync does nothing until that has set a texture.
 */
#include "shell/bridges/qr/qr_picture.h"

#include "core/pictures/sprite_manager.h"
#include "core/screen/screen_capture.h"
#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/ui/stage.h"
#include "shell/bridges/qr/qr_code.h"

namespace tidewheel::shell {

void QrPicture::Created() {
  picture->SetOn(false);
  if (save) save->Clicked().Subscribe([this] { return SaveAsync(); }).EndWith(*this);
}

void QrPicture::Encode(const std::string& text) { Show(std::make_shared<Texture>(EncodeQrCode(text))); }

Task<> QrPicture::FetchAsync(std::string url) {
  Show(co_await core::Utils::SpriteManager().GetTextureAsync(core::WebAddressOnly(url)));
}

void QrPicture::Show(std::shared_ptr<const Texture> code) {
  // This comes for a null texture too, so the loading sign doesn't stay when there is no picture
  // to show.
  if (loading) loading->SetActive(false);
  // Compared before the move below, which leaves code empty.
  picture->SetOn(code != nullptr);
  picture->SetTexture(std::move(code));
}

Task<> QrPicture::SaveAsync() {
  if (!picture->GetTexture()) co_return;
  // Captured before the player is asked for permission, so the question can't get into the saved
  // picture.
  Pixels shot = co_await core::CaptureByRectAsync(Stage::Get().ViewOf(*area).ToScreen(*area));
  const bool isAllowed = _gallery->HasPermission() || co_await _gallery->RequestPermissionAsync();
  if (!isAllowed || !_gallery->SaveImageToGallery(shot))
    co_return _dialogs->CreateOk(core::Localized("picture_not_saved"));
  savedHint->Show();
}

}  // namespace tidewheel::shell
