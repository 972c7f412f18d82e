/*
 * Puts a table of small objects into one scene, starts the game on it once, and runs
 * app::Proofread on each object by itself. An object is named by its place in the table, which is
 * how the second loop finds what the first one wrote. A case with words expects exactly one fault
 * that contains them, and a case with nullptr expects none, so a needless second fault fails the
 * test as well.
 */
#include "app/proofreader.h"

#include <fmt/format.h>

#include "core/text/localize_manager.h"
#include "tests/whole_game.h"

namespace tidewheel {
namespace {

using ProofreaderTest = WholeGameTest;

TEST_F(ProofreaderTest, FindsWhatIsWrongAndNothingElse) {
  // Some cases differ from their neighbour in one value and show where a fault begins. Two buttons
  // 60 wide are at fault when the second stands 20 aside, where they share 40, and pass at 40
  // aside, where they share 20. A window 700 high fits the screen, one of 740 does not.
  const struct {
    const char *object, *fault;
  } cases[] = {
      {R"("Text": {"text": "好运"})", nullptr},
      {R"("Text": {"text": "好运好运好运好运"})", "runs out of its box"},
      {R"("Text": {"text": "好运好运好运好运", "wrap": true})", "runs out of its box"},
      {R"("Text": {"text": "好运好运好运好运", "overflow": "Ellipsis"})", "is cut"},
      {R"("Text": {"text": "Baron_Finn the Second", "overflow": "Ellipsis", "tags": false})", nullptr},
      {R"("Text": {"text": "好运好运好运好运好运好运", "smallest": 4, "largest": 28})",
       "is too small to read"},
      {R"("Text": {"text": "好运"}, "scale": 0.3)", "is too small to read"},
      {R"("Text": {"text": "好运"}, "at": [660, 0])", "runs out of the screen"},
      {R"("Text": {"size": 14}, "core.LocalizedText": {"term": "no_term"})", "is a key"},
      {R"("Text": {"size": 14}, "core.LocalizedText": {"term": "Dialog/none"})", "is a key"},
      {R"("Text": {"text": "{0}倍"})", "has an unfilled place"},
      {R"("Text": {"text": "Send"})", "is not translated"},
      {R"("Text": {"text": "Send"}, "AlphaGroup": {"alpha": 0})", nullptr},
      {R"("Text": {"text": "好运"}, "children": [{"size": [100, 40], "Text": {"text": "大奖"}}])", "lies on"},
      {R"("Text": {"text": "好运"},
          "children": [{"size": [100, 40], "Image": {}}, {"size": [100, 40], "Text": {"text": "大奖"}}])",
       nullptr},
      {R"("children": [{"size": [100, 40], "Text": {"text": "好运"}},
                       {"at": [-40, 0], "size": [60, 60], "Image": {}, "Button": {}}])",
       "lies under"},
      {R"("Image": {}, "Button": {}, "children": [{"at": [80, 0], "size": [60, 60], "Image": {}, "Button": {}}])",
       nullptr},
      {R"("children": [{"size": [60, 60], "Image": {}, "Button": {}},
                       {"at": [20, 0], "size": [60, 60], "Image": {}, "Button": {}}])",
       "lies under"},
      {R"("children": [{"size": [60, 60], "Image": {}, "Button": {}},
                       {"at": [40, 0], "size": [60, 60], "Image": {}, "Button": {}}])",
       nullptr},
      {R"("children": [{"size": [60, 40], "Text": {"text": "好运"}}, {"at": [0, 80], "size": [100, 160], "Image": {}, "slots.WideBar": {"width": 100}}])",
       "lies under"},
      {R"("children": [{"Canvas": {"ownOrder": true}, "size": [60, 40], "Text": {"text": "好运"}},
                       {"at": [0, 80], "size": [100, 160], "Image": {}, "slots.WideBar": {"width": 100}}])",
       nullptr},
      {R"("children": [{"template": "widgets/window", "change": {"Panel": {"size": [680, 700]}, "Panel/Title": {"Text": {"text": "好"}}}}])",
       nullptr},
      {R"("children": [{"template": "widgets/window", "change": {"Panel": {"size": [680, 740]}, "Panel/Title": {"Text": {"text": "好"}}}}])",
       "runs out of the screen"},
  };
  std::string objects;
  // A case has no braces of its own, since it goes in after the name and the size. Only i = 0
  // leaves out the comma, so the list begins with {"name": "0", "size": [100, 40], and the first
  // case.
  for (int i = 0; auto& c : cases)
    objects += fmt::format(R"({}{{"name": "{}", "size": [100, 40], {}}})", i ? "," : "", i, c.object), ++i;
  WriteContent("page.scene.json", R"({"children": [{"Canvas": {}, "children": [)" + objects + "]}]}");
  Start("page");
  ASSERT_TRUE(Comes("0"));
  // Goes before the pass of a second, in which the texts can follow the language before they are
  // looked at.
  Get<core::LocalizeManager>().SetCurrentLanguageCode("zh-CN");
  Pass(1);

  for (int i = 0; auto& c : cases) {
    const auto faults = app::Proofread(Find(std::to_string(i++)));
    if (c.fault)
      EXPECT_THAT(faults, testing::ElementsAre(testing::HasSubstr(c.fault))) << c.object;
    else
      EXPECT_THAT(faults, testing::IsEmpty()) << c.object;
  }
}

}  // namespace
}  // namespace tidewheel
