#pragma once

#include "engine/ui/graphics/image.h"
#include "fishing/table/language_item.h"

// Looks that differ by language. Each list is by Language.
namespace tidewheel::fishing {

// The size of the picture beside it.
class SliceSpriteDim_LanguageAutoSelect : public LanguageAutoSelect {
 private:
  size_t NumEntries() const override { return Dims.size(); }
  void Apply(size_t entry) override;

  std::vector<Vector2> Dims;

  BOOST_DESCRIBE_CLASS(SliceSpriteDim_LanguageAutoSelect, (LanguageAutoSelect), (), (), (Dims))
};

// The sprite of the picture beside it.
class SpriteID_LanguageAutoSelect : public LanguageAutoSelect {
 private:
  size_t NumEntries() const override;
  void Apply(size_t entry) override;

  std::vector<Sprite> SpriteNames;

  BOOST_DESCRIBE_CLASS(SpriteID_LanguageAutoSelect, (LanguageAutoSelect), (), (), (SpriteNames))
};

// The size that the operator's cursor takes when it next comes to the CursorDimLocation beside it.
class CusorDimEx_LanguageAutoSelect : public LanguageAutoSelect {
 private:
  size_t NumEntries() const override;
  void Apply(size_t entry) override;

  std::vector<Vector3> Prefab_DimsByLangauge;

  BOOST_DESCRIBE_CLASS(CusorDimEx_LanguageAutoSelect, (LanguageAutoSelect), (), (), (Prefab_DimsByLangauge))
};

// One child, made anew from a template.
class ObjectEx_LanguageAutoSelect : public LanguageAutoSelect {
 private:
  size_t NumEntries() const override { return Prefab_GoInstanceByLangauge.size(); }
  void Apply(size_t entry) override;

  std::vector<Ref<Object>> Prefab_GoInstanceByLangauge;
  Ref<Object> _child;

  BOOST_DESCRIBE_CLASS(ObjectEx_LanguageAutoSelect, (LanguageAutoSelect), (), (),
                       (Prefab_GoInstanceByLangauge))
};

class LocalPos_LanguageAutoSelect : public LanguageAutoSelect {
 private:
  size_t NumEntries() const override { return LocalPosition.size(); }
  void Apply(size_t entry) override { GetObject().SetLocalPosition(LocalPosition[entry]); }

  std::vector<Vector3> LocalPosition;

  BOOST_DESCRIBE_CLASS(LocalPos_LanguageAutoSelect, (LanguageAutoSelect), (), (), (LocalPosition))
};

class LocalScale_LanguageAutoSelect : public LanguageAutoSelect {
 private:
  size_t NumEntries() const override { return LocalScales.size(); }
  void Apply(size_t entry) override { GetObject().SetLocalScale(LocalScales[entry]); }

  std::vector<Vector3> LocalScales;

  BOOST_DESCRIBE_CLASS(LocalScale_LanguageAutoSelect, (LanguageAutoSelect), (), (), (LocalScales))
};

}  // namespace tidewheel::fishing
