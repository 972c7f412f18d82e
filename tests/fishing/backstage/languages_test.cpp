/*
 * Checks that components which keep one value per language take the one for the language in use.
 * The test sets the language and raises its event, then reads size, position, scale, image and
 * child together. Objects that are on change at once, while one that is off keeps its old values
 * and catches up when it is switched on.
 */
#include "engine/ui/graphics/image.h"
#include "tests/fishing/backstage/backstage.h"

namespace tidewheel::fishing {
namespace {

using LanguageSwitches = SeaTest;

TEST_F(LanguageSwitches, FollowAtOnceOrWhenTheyAreShownAgain) {
  Dive(R"(, {"name": "All", "Image": {}, "fishing.CursorDimLocation": {},
    "fishing.SliceSpriteDim_LanguageAutoSelect": {"Dims": [[10, 10], [20, 20]]},
    "fishing.SpriteID_LanguageAutoSelect": {"SpriteNames": ["cabinet/signs/red", "cabinet/signs/blue"]},
    "fishing.CusorDimEx_LanguageAutoSelect": {"Prefab_DimsByLangauge": [[1, 0, 0], [2, 0, 0]]},
    "fishing.ObjectEx_LanguageAutoSelect": {"Prefab_GoInstanceByLangauge": ["@cabinet/label", "@cabinet/backstage/parts/row"]},
    "fishing.LocalPos_LanguageAutoSelect": {"LocalPosition": [[3, 0, 0], [4, 0, 0]]},
    "fishing.LocalScale_LanguageAutoSelect": {"LocalScales": [[5, 1, 1], [6, 1, 1]]}},
    {"name": "Short", "fishing.LocalPos_LanguageAutoSelect": {"LocalPosition": [[7, 0, 0]]}},
    {"name": "Empty", "Text": {"text": "as given"}, "fishing.TextMeshEx_LanguageAutoSelect": {}})");
  // One complaint is due, that of Empty, whose component is given no data; its text then stays as
  // given.
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("its data is not set")));
  Object& all = *Find("All");
  auto look = [&] {
    return fmt::format("{} {} {} {} {} {}", all.Size().x, all.Get<CursorDimLocation>()->Dimension.x,
                       all.LocalPosition().x, all.LocalScale().x, all.Children().size(),
                       all.Children()[0]->Name());
  };
  // The value is set before the event is raised, so that a listener which reads it finds the new
  // language.
  auto speak = [](Language language) {
    Game().BSSetting().LaguageUsing.SetVal(language);
    Game().EvtLanguageChange.Raise(language);
  };
  const Sprite chinese = all.Get<Image>()->GetSprite();
  EXPECT_EQ(look(), "10 1 3 5 1 Label");

  speak(Language::En);
  EXPECT_EQ(look(), "20 2 4 6 1 Row");
  EXPECT_NE(all.Get<Image>()->GetSprite(), chinese);
  // Short has no second entry for English, so it keeps the position of its first.
  EXPECT_EQ(Find("Short")->LocalPosition().x, 7);
  EXPECT_EQ(TextOf("Empty"), "as given");

  all.SetActive(false);
  speak(Language::Cn);
  EXPECT_EQ(look(), "20 2 4 6 1 Row");
  all.SetActive(true);
  EXPECT_EQ(look(), "10 1 3 5 1 Label");
}

}  // namespace
}  // namespace tidewheel::fishing
