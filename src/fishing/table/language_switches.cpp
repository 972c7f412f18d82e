#include "fishing/table/language_switches.h"

#include "engine/object/world.h"
#include "fishing/table/cursor_location.h"

namespace tidewheel::fishing {

void SliceSpriteDim_LanguageAutoSelect::Apply(size_t entry) {
  if (GetObject().Get<Image>()) GetObject().SetSize(Dims[entry]);
}

size_t SpriteID_LanguageAutoSelect::NumEntries() const {
  return GetObject().Get<Image>() ? SpriteNames.size() : 0;
}

void SpriteID_LanguageAutoSelect::Apply(size_t entry) {
  GetObject().Get<Image>()->SetSprite(SpriteNames[entry]);
}

size_t CusorDimEx_LanguageAutoSelect::NumEntries() const {
  return GetObject().Get<CursorDimLocation>() ? Prefab_DimsByLangauge.size() : 0;
}

void CusorDimEx_LanguageAutoSelect::Apply(size_t entry) {
  GetObject().Get<CursorDimLocation>()->Dimension = Prefab_DimsByLangauge[entry];
}

void ObjectEx_LanguageAutoSelect::Apply(size_t entry) {
  if (_child) _child->DestroyNow();
  _child = World::Get().Copy(*Prefab_GoInstanceByLangauge[entry]);
  _child->SetParent(&GetObject(), Object::Keep::WorldPlace);
  _child->SetLocalPosition({});
}

}  // namespace tidewheel::fishing
