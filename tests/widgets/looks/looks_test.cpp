/*
 * Checks components that change how things look or how they react to touch. Scenes are loaded from
 * text, then tapped, dragged or set directly, and the outcome is read from the objects, from hit
 * tests or from drawn pixels. The gradient test draws the same scene with the effect on and off,
 * so that the same points can be compared.
 */
#include "engine/ui/graphics/sprite_renderer.h"
#include "tests/widgets/widgets.h"
#include "widgets/buttons/toggle_looks.h"
#include "widgets/looks/enhanced_image.h"
#include "widgets/looks/gradient.h"
#include "widgets/looks/locale_setters.h"
#include "widgets/message_resolver.h"
#include "widgets/motion/dragable_object.h"

namespace tidewheel::widgets {
namespace {

using LooksTest = WidgetsTest;

// A tab as a scene writes it: all that changes with it is linked to one event.
TEST_F(LooksTest, FollowTheirToggle) {
  // The toggle's event calls methods on three objects: the tab itself, the label inside it, and
  // Order, which moves the tab among its siblings. Of the three boxes, Back, Tab and Order, 0 is
  // the first place and 2 the last.
  Load(Box("Back", {0, 0, 10, 10}) + "," +
       Box("Tab", {0, 100, 50, 20},
           R"(,"widgets.ToggleExtension":{"_toggle":"."},"Image":{},)"
           R"("Toggle":{"changed":["Tab.DoMove","Tab.SetColor","Label.Set","Order.Set"]})" +
               Children(Box("Label", {0, 0, 10, 10},
                            R"(,"Text":{},"widgets.ToggleGraphicColor":)"
                            R"({"Graphic":".","OnColor":"#ff0000","OffColor":"#00ff00"})"))) +
       "," +
       Box("Order", {0, 0, 0, 0},
           R"(,"widgets.ToggleRectTransformSiblingIndex":)"
           R"({"RectTransform":"Tab","OnSiblingIndex":2,"OffSiblingIndex":0})"));
  Object& tab = Find("Tab");
  for (bool isOn : {true, false, true}) {
    Tap("Tab");
    // The scene gives ToggleExtension neither a distance nor colours, so the step of 40 units and
    // the half grey are its defaults.
    EXPECT_EQ(tab.AnchoredPosition().y, isOn ? 140 : 100);
    EXPECT_EQ(tab.Get<Image>()->GetColor(), isOn ? Color() : Color({0.5f, 0.5f, 0.5f}));
    EXPECT_EQ(Get<Text>("Label").GetColor(), isOn ? Color({1, 0, 0}) : Color({0, 1, 0}));
    EXPECT_EQ(tab.Index(), isOn ? 2u : 0u);
  }
}

TEST_F(LooksTest, ASwitchIsHeardWhenItCanBeUsed) {
  audio.AddGroup({.name = "button_clicked", .files = {"click"}});
  Load(Box("Switch", {0, 0, 50, 20}, R"(,"Image":{},"widgets.SwitchWithSprite":{})"));
  auto& sound = Get<SwitchWithSprite>("Switch");
  Tap("Switch");
  EXPECT_TRUE(sound.IsOn());
  sound.SetStatus(false);
  sound.SetInteractable(false);
  Tap("Switch");
  EXPECT_FALSE(sound.IsOn());
  // The one sound is that of the first tap: neither SetStatus nor the tap on the locked switch may
  // add another.
  EXPECT_EQ(speaker.played.size(), 1);
}

TEST_F(LooksTest, FollowsTheFingerThatDragsIt) {
  Load(Box("Chip", {0, 0, 20, 20}, R"(,"Image":{},"widgets.DragableObject":{})"));
  Object& chip = Find("Chip");
  auto drag = [&](Vector2 to) {
    // The middle is looked up for each drag, since the chip has moved after the first.
    Press(Middle("Chip"));
    Move(to);
    Release(to);
    return chip.AnchoredPosition();
  };
  EXPECT_EQ(drag({100, 80}), Vector2(100, 80));
  chip.Get<DragableObject>()->Moveable = false;
  EXPECT_EQ(drag({10, 10}), Vector2(100, 80));
}

TEST_F(LooksTest, TouchesPassWhereNothingShows) {
  Load(Box("Below", {0, 0, 100, 100}) + "," +
       Box("Star", {0, 0, 100, 100}, R"(,"widgets.EnhancedImage":{})"));
  // The left half is all but transparent.
  auto texture = std::make_shared<Texture>(Pixels{2, 1, {255, 255, 255, 20, 255, 255, 255, 255}});
  auto& star = Get<EnhancedImage>("Star");
  star.SetSprite(Sprite(texture));
  EXPECT_EQ(stage.ObjectsAt({25, 50}).front()->Name(), "Below");
  EXPECT_EQ(stage.ObjectsAt({75, 50}).front()->Name(), "Star");
  // Filled to 0.6, the star ends at x = 60. The point at 75 now lies outside it, though the pixel
  // there is opaque.
  star.SetFillAmount(0.6f);
  star.SetKind(ImageKind::Filled);
  EXPECT_EQ(stage.ObjectsAt({75, 50}).front()->Name(), "Below");
}

TEST_F(LooksTest, ColoursFlowFromTopToBottom) {
  const std::string gradient = R"("widgets.Gradient":{"topColor":"#ff0000","bottomColor":"#0000ff"})";
  // In place of their own colour.
  Load(Box("Picture", {0, 0, 100, 180}, R"(,"Image":{"color":"#00ffff"},)" + gradient) + "," +
       Box("Text", {100, 0, 200, 180},
           R"(,"Text":{"text":"8","size":150,"outline":6,"color":"#00ffff"},)" + gradient));
  stage.Draw();
  Pixels shown = display.Read();
  // Red has to be more than twice the blue. The components' own colour, #00ffff, has no red at
  // all, so it can't pass for the top of the gradient.
  auto isRed = [&](int x, int y) {
    const uint8_t* pixel = &shown.rgba[(y * shown.width + x) * 4];
    return pixel[0] > 2 * pixel[2];
  };
  EXPECT_TRUE(isRed(50, 20));
  EXPECT_FALSE(isRed(50, 160));
  // The rings of the figure, below their black edge.
  auto first = [&](int x) {
    int y = 0;
    while (shown.rgba[(y * shown.width + x) * 4 + 2] < 20) ++y;
    return y;
  };
  // The text starts at x = 100, the left side of its box, so half its width further on the column
  // runs through the middle of the 8.
  int middle = 100 + static_cast<int>(Get<Text>("Text").WantedWidth() / 2);
  EXPECT_TRUE(isRed(middle, first(middle) + 4));
  Find("Text").Get<Gradient>()->SetOn(false);
  Find("Picture").Get<Gradient>()->SetOn(false);
  stage.Draw();
  shown = display.Read();
  EXPECT_FALSE(isRed(50, 20));
  EXPECT_FALSE(isRed(middle, first(middle) + 4));
}

TEST_F(LooksTest, ASceneThatLeavesOutWhatTheyNeedGoesOn) {
  // The object has neither a text to write to nor a graphic to colour. Resolve reports this by
  // throwing, while the gradient has to bear being switched off.
  Load(Box("Empty", {0, 0, 10, 10}, R"(,"widgets.Gradient":{},"widgets.TextMessageResolver":{})"));
  EXPECT_THROW(Get<TextMessageResolver>("Empty").Resolve("Hello"), std::runtime_error);
  Find("Empty").SetActive(false);
}

TEST_F(LooksTest, PicturesSpeakThePlayersLanguage) {
  Load(
      R"({"name":"Title","Image":{},"SpriteRenderer":{},"widgets.LocaleImageSetter":{"Name":"title",)"
      R"("_localeImagesMap":{"title[en]":"emoji:🍒","title[zh-CN]":"emoji:🔔","other[zh-CN]":"emoji:🐉"}}})");
  // For zh-TW there is no title picture, and the English one is taken rather than that for zh-CN.
  struct {
    const char* language;
    const char* item;
    const char* picture;
  } cases[] = {
      {"zh-CN", "title", "🔔"},
      {"zh-TW", "title", "🍒"},
      {"zh-CN", "other", "🐉"},
      {"en", "other", "🐉"},  // there is none: the one before stays
  };
  for (auto& c : cases) {
    // The language is set before the item, because Set looks for the two together, as in
    // title[zh-CN].
    core::Utils::LocalizeManager().SetCurrentLanguageCode(c.language);
    Get<LocaleImageSetter>("Title").Set(c.item);
    EXPECT_EQ(Get<Image>("Title").GetSprite(), stage.EmojiSprite(c.picture)) << c.language << c.item;
    EXPECT_EQ(Get<SpriteRenderer>("Title").GetSprite(), stage.EmojiSprite(c.picture));
  }
}

}  // namespace
}  // namespace tidewheel::widgets
