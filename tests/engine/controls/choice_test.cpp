#include "engine/controls/dropdown.h"
#include "engine/controls/tab_bar.h"
#include "tests/engine/controls/controls.h"

namespace tidewheel {
namespace {

using testing::ElementsAre;

class ChoiceTest : public ControlsTest {
 protected:
  Subscriptions all;
  std::vector<int> told;
};

class DropdownTest : public ChoiceTest {
 protected:
  // 100 wide and 20 high, its list below it, with rows of 20.
  void Show(Vector2 at) {
    Load(
        Box("Rate", {at.x, at.y, 100, 20},
            R"(,"Image":{},"Dropdown":{"options":["30","60","120"],"value":1,"label":"Label","list":"List","item":"List/Item"})" +
                Children(
                    R"({"name":"Label","Text":{}},
                        {"name":"List","anchors":[0.5,0],"pivot":[0.5,1],"size":[100,0],"Image":{},
                         "VerticalLayout":{"fitHeight":true},"children":[
                           {"name":"Item","size":[100,20],"Image":{},"Toggle":{},"children":[{"name":"Option","Text":{}}]}]})")) +
        "," + Box("Over", {0, 0, 320, 180}, R"(,"Image":{"takesPointer":false})"));
    dropdown = Get<Dropdown>("Rate");
    dropdown->ValueChanged().Subscribe([this](int value) { told.push_back(value); }).EndWith(all);
  }
  Ref<Dropdown> dropdown;
};

TEST_F(DropdownTest, OpensAListToChooseFrom) {
  Show({100, 100});
  EXPECT_EQ(Get<Text>("Label").GetText(), "60");
  Tap("Rate");
  EXPECT_TRUE(dropdown->IsOpen());
  Tap({150, 50});  // the third row
  EXPECT_FALSE(dropdown->IsOpen());
  EXPECT_EQ(Get<Text>("Label").GetText(), "120");
  Tap("Rate");
  Tap({150, 50});
  EXPECT_FALSE(dropdown->IsOpen()) << "the same one again";
  EXPECT_THAT(told, ElementsAre(2));

  Tap("Rate");
  Tap({10, 10});
  EXPECT_FALSE(dropdown->IsOpen()) << "a tap beside the list closes it";
  size_t objects = world.ObjectCount();
  Tap("Rate");
  Find("Rate").SetActive(false);
  loop.Frame(0.01);
  EXPECT_EQ(world.ObjectCount(), objects) << "nothing is left of a list whose dropdown goes";
}

TEST_F(DropdownTest, OpensUpwardsWhereThereIsNoRoomBelow) {
  Show({100, 10});
  for (int i = 0; i < 2; ++i) {
    Tap("Rate");
    Tap({150, 80});  // the first row
    EXPECT_EQ(dropdown->GetValue(), 0);
    dropdown->SetValue(-1);
    EXPECT_EQ(Get<Text>("Label").GetText(), "");
  }
  dropdown->SetValue(7);
  EXPECT_EQ(dropdown->GetValue(), dropdown->GetOptions().size() - 1);
  EXPECT_THAT(told, ElementsAre(0, -1, 0, -1, dropdown->GetValue()));
}

TEST_F(DropdownTest, TheCopyOfAnOpenOneIsClosed) {
  Show({100, 100});
  Tap("Rate");
  Dropdown& copy = world.Copy(*dropdown, &Find("Canvas"));
  EXPECT_FALSE(copy.IsOpen());
  loop.Frame(0.01);
  EXPECT_EQ(copy.GetObject().FindChild("List")->Children().size(), 1u);
}

class TabBarTest : public ChoiceTest {
 protected:
  void Show(const std::string& fields) {
    Load(Box("Bar", {0, 0, 300, 20},
             R"(,"HorizontalLayout":{},"TabBar":{"button":"Tab")" + fields + "}" +
                 Children(
                     R"({"name":"Tab","size":[100,20],"Image":{},"Toggle":{},"children":[{"Text":{}}]})")) +
         R"(,{"name":"1","active":false},{"name":"2","active":false},{"name":"3","active":false})");
    bar = Get<TabBar>("Bar");
  }
  std::string Contents() {
    std::string shown;
    for (const char* name : {"1", "2", "3"}) shown += Find("Canvas").FindChild(name)->IsActive() ? name : "";
    return shown;
  }
  Ref<TabBar> bar;
};

TEST_F(TabBarTest, ShowsTheContentOfTheChosenTab) {
  Show(
      R"(,"defaultTab":"Two","tabs":[{"name":"One","content":"1"},{"name":"Two","content":"2"},{"name":"Three"}])");
  bar->TabSelected().Subscribe([this](int index) { told.push_back(index); }).EndWith(all);
  EXPECT_EQ(Contents(), "2");
  Tap({50, 10});
  Tap({50, 10});
  EXPECT_EQ(Contents(), "1");
  EXPECT_TRUE(Find("Bar").Children()[1]->Get<Toggle>()->IsOn()) << "a second tap doesn't switch it off";
  bar->SelectByName("Three");
  bar->SelectByName("Four");
  EXPECT_EQ(Contents(), "");
  EXPECT_THAT(told, ElementsAre(0, 2));

  bar->SetDefault("C");
  bar->SetTabs({{"A", Find("Canvas").FindChild("3"), ""}});
  loop.Frame(0.01);
  EXPECT_EQ(Contents(), "3") << "without the default one, the first";
  EXPECT_THAT(told, ElementsAre(0, 2, 0));
  EXPECT_EQ(Find("Bar").Children().size(), 2);
  bar->SetTabs({});
  EXPECT_EQ(Contents(), "");
  EXPECT_EQ(bar->Selected(), -1);
}

TEST_F(TabBarTest, ACopyHasItsOwnTabs) {
  Show(R"(,"tabs":[{"name":"One"},{"name":"Two"}])");
  bar = world.Copy(*bar, &Find("Canvas"));
  loop.Frame(0.01);
  EXPECT_EQ(bar->GetObject().Children().size(), 3u);
  Tap({150, 10});
  EXPECT_EQ(bar->Selected(), 1);
}

}  // namespace
}  // namespace tidewheel
