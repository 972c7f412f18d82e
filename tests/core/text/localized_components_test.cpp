/*
 * Loads one scene in which texts, a picture, a help text and a tab bar depend on the language,
 * then sets three languages in turn and reads what is shown. The files are written before the
 * scene that names them is loaded, and one frame passes before the first look. The scene is not
 * loaded again, so each switch must reach the components that are already there.
 */
#include "core/text/localized_components.h"

#include "tests/core/stage.h"

namespace tidewheel::core {
namespace {

using LocalizedComponentsTest = CoreTest;

TEST_F(LocalizedComponentsTest, FollowTheLanguage) {
  // The red of each picture, 10 to 12, tells later which flag the image shows.
  for (int i = 0; i < 3; ++i) folder.Write(std::string("content/flag") + "012"[i] + ".png", Png(10 + i));
  folder.Write("content/help_en.json", R"("Spin.")");
  folder.Write("content/help_sc.json", R"("旋转。")");
  folder.Write("content/main.scene.json", R"({"children":[{"name":"Canvas","Canvas":{},"children":[
      {"name":"Retry","Text":{},"core.LocalizedText":{"term":"retry"}},
      {"name":"Seven","Text":{"text":"7"},"core.LocalizedText":{}},
      {"name":"Flag","Image":{},
       "core.SpriteLocalizeImageSetter":{"target":".","spriteLocalize":{"En":"flag0","Sc":"flag1","Tc":"flag2"}}},
      {"name":"Help","Text":{"text":"…"},"core.ResourceTextLoader":{"resourceName":"help","_considerLanguage":true}},
      {"name":"Tabs","core.TabsIconsLocalizer":{"tabsIcons":"."},
       "TabBar":{"tabs":[{"name":"ok"},{"name":"cancel"}],"defaultTab":"cancel","button":"Tabs/Tab"},
       "children":[{"name":"Tab","Toggle":{},"children":[{"name":"Name","Text":{}}]}]}
    ]}]})");
  catalog.LoadSceneAloneAsync("main").Forget();
  for (const ContentFault& fault : catalog.Faults().Current()) ADD_FAILURE() << fault.Text();
  loop.Frame(0.01);
  struct {
    const char *language, *retry;
    int flag;
    const char *help, *tab;
  } cases[] = {{"en", "Retry", 10, "Spin.", "Cancel"},
               {"zh-CN", "重试", 11, "旋转。", "取消"},
               {"zh-TW", "重試", 12, "旋转。", "取消"}};  // no help in that one
  for (auto& c : cases) {
    Utils::LocalizeManager().SetCurrentLanguageCode(c.language);
    EXPECT_EQ(Get<Text>("Retry").GetText(), c.retry);
    // Without a term, the text keeps what the scene wrote.
    EXPECT_EQ(Get<Text>("Seven").GetText(), "7");
    EXPECT_EQ(RedOf(Get<Image>("Flag").GetSprite()), c.flag);
    EXPECT_EQ(Get<Text>("Help").GetText(), c.help);
    EXPECT_EQ(Find("Tabs").Children().back()->GetInChildren<Text>()->GetText(), c.tab);
    // New names must not move the choice: cancel, the default, stays selected at index 1.
    EXPECT_EQ(Get<TabBar>("Tabs").Selected(), 1);
  }
  // The language is still zh-TW, so the new term has to replace 重試 at once, without a frame or
  // another switch.
  Get<LocalizedText>("Retry").SetTerm("ok");
  EXPECT_NE(Get<Text>("Retry").GetText(), "重試");
}

}  // namespace
}  // namespace tidewheel::core
