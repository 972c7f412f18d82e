/*
 * Looks a picture up by its name and the current language, and sets it on the components beside it
 * that can show it.
 */
#include "widgets/looks/locale_setters.h"

#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/ui/graphics/sprite_renderer.h"

namespace tidewheel::widgets {
namespace {

// For "title" and the code "de" it tries "title[de]", then "title[en]". Null means that neither is
// there, and the setters then change nothing. The result points into the map, so it is good only
// while that entry stays.
template <class T>
const T* Find(const std::map<std::string, T>& pictures, const std::string& name) {
  auto found = pictures.find(name + "[" + core::Utils::LocalizeManager().CurrentLanguageCode() + "]");
  if (found == pictures.end()) found = pictures.find(name + "[en]");
  return found == pictures.end() ? nullptr : &found->second;
}

}  // namespace

void LocaleImageSetter::Set(const std::string& itemName) {
  const Sprite* sprite = Find(_localeImagesMap, itemName);
  if (!sprite) return;
  if (auto* image = GetObject().Get<Image>()) image->SetSprite(*sprite);
  if (auto* renderer = GetObject().Get<SpriteRenderer>()) renderer->SetSprite(*sprite);
}

void LocaleTextureSetter::Set(const std::string& itemName) {
  const auto* texture = Find(_localeImagesMap, itemName);
  auto* image = GetObject().Get<RawImage>();
  if (texture && image) image->SetTexture(*texture);
}

}  // namespace tidewheel::widgets
