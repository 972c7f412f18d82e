#include "club/widgets/club_crest_view.h"

#include "core/scene/scene_objects.h"

namespace tidewheel::club {

void ClubSpriteImage::Set(const std::string& name) {
  _name = name;
  const Sprite* sprite = clubIcons ? clubIcons->Find(name) : nullptr;
  auto& image = core::GetNeeded<Image>(GetObject());
  image.SetSprite(sprite ? *sprite : Sprite());
  image.SetOn(sprite);
}

void ClubCrestView::Set(const std::optional<ClubCrest>& crest) {
  background->Set(crest ? crest->Background : "");
  foreground->Set(crest ? crest->Foreground : "");
  unknownFlag->SetActive(!crest);
}

}  // namespace tidewheel::club
