/*
 * Finds pictures by name for an image, and puts a crest together from two of them.
 */
#include "club/widgets/club_crest_view.h"

namespace tidewheel::club {

void ClubSpriteImage::Set(const std::string& name) {
  _name = name;
  const Sprite* sprite = clubIcons ? clubIcons->Find(name) : nullptr;
  auto& image = GetObject().GetNeeded<Image>();
  image.SetSprite(sprite ? *sprite : Sprite());
  image.SetOn(sprite);
}

void ClubCrestView::Set(const std::optional<ClubCrest>& crest) {
  background->Set(crest ? crest->Background : "");
  foreground->Set(crest ? crest->Foreground : "");
  // A crest with empty names still counts as known here.
  unknownFlag->SetActive(!crest);
}

}  // namespace tidewheel::club
