/*
 * Runs a Catalog over a temporary folder in which each test writes the JSON it needs. A test loads
 * scenes or templates through Await, which turns the loop until the task ends, and then looks at
 * the objects, at the faults in force or at the drawn screen. A shared_ptr from GetTemplate keeps
 * a template, while a Ref only watches it and turns false when it goes; the tests of release rest
 * on that difference.
 */
#include "engine/content/catalog.h"

#include "engine/content/fault_view.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "tests/engine/content/stage.h"

namespace tidewheel {
namespace {

// Opens a window that is a template.
class Opener : public Component {
 public:
  Ref<Object> window;
  std::shared_ptr<const Texture> texture;
  // The copy becomes a child of this object, which is why the tests find what was opened under
  // Children().
  void Open() { World::Get().Copy(*window, &GetObject()); }
  // JSON fields and Call("Open") find their members by the names listed here.
  BOOST_DESCRIBE_CLASS(Opener, (Component), (window, texture, Open), (), ())
};

class CatalogTest : public ContentTest {
 protected:
  CatalogTest() { types.Add<Opener>(); }
  std::string Faults() {
    std::string text;
    for (const ContentFault& fault : catalog.Faults().Current()) text += fault.Text() + "\n";
    return text;
  }
  // It exists before the constructor's body adds Opener, and one test adds a type later still, so
  // it must see types that are added after it.
  Catalog catalog{types, folder};
};

TEST_F(CatalogTest, TemplatesStayWhileSomethingNeedsThem) {
  folder.Write("lobby.scene.json", R"({"children": [
      {"template": "ui/bar", "name": "Bar", "Opener": {"window": "@shop"}}, {"name": "Other"}]})");
  folder.Write("ui/bar.template.json", R"({"size": [300, 40], "Image": {"color": "#ff0000"}})");
  // Shop names offer and offer names shop. Neither may keep the other for good once nothing
  // outside the circle needs them.
  folder.Write("shop.template.json", R"({"Opener": {"window": "@offer"}})");
  folder.Write("offer.template.json", R"({"children": [{"Opener": {"window": "@shop"}}]})");
  folder.Write("held.template.json", "{}");

  Ref<Scene> scene = Await(catalog.LoadSceneAsync("lobby"));
  EXPECT_EQ(&world.ActiveScene(), &*scene);
  Ref<Object> bar = scene->Roots()[0];
  EXPECT_EQ(bar->Size(), Vector2(300, 40));
  Ref<Object> shop = bar->Get<Opener>()->window;
  std::shared_ptr<Object> held = catalog.GetTemplate("held");
  // These two only watch, so that the end can tell whether the templates are gone.
  Ref<Object> barTemplate = *catalog.GetTemplate("ui/bar"), heldTemplate = *held;

  // The scene goes, but the bar is to survive; its window, and what that opens, are still needed.
  bar->SetScene(world.Lasting());
  world.Unload(*scene);
  catalog.ReleaseUnused();
  loop.Frame(0);
  // Bar opens a copy of shop as its child, and that copy opens a copy of offer below itself. The
  // Opener on that one's child must still point at the very template seen at the start, not at one
  // read anew.
  bar->Call("Open");
  bar->Children()[0]->Call("Open");
  EXPECT_EQ(bar->Children()[0]->Children()[0]->Children()[0]->Get<Opener>()->window, shop);

  // Takes the opened copies along, and the next line drops the last owner of "held"; from here
  // nothing needs a template.
  bar->DestroyNow();
  held = nullptr;
  catalog.ReleaseUnused();
  loop.Frame(0);
  EXPECT_FALSE(shop || barTemplate || heldTemplate);
  EXPECT_EQ(world.ObjectCount(), 0u);
  EXPECT_TRUE(Await(catalog.InstantiateAsync("shop"))->Get<Opener>()->window);
}

// Has a template, as services and windows do.
class Keeper : public Component {
 public:
  // Not in the described lists, so no JSON can set it; the test fills it by hand.
  std::shared_ptr<Object> kept;
  BOOST_DESCRIBE_CLASS(Keeper, (Component), (), (), ())
};

TEST_F(CatalogTest, TheNextSceneLetsGoWhatTheOneBeforeHasKept) {
  types.Add<Keeper>();
  folder.Write("shop.scene.json", R"({"children": [{"name": "Shop", "Keeper": {}}]})");
  folder.Write("lobby.scene.json", "{}");
  folder.Write("offer.template.json", "{}");
  Await(catalog.LoadSceneAsync("shop"));
  Ref<Object> offer = *(world.FindByName("Shop")->Get<Keeper>()->kept = catalog.GetTemplate("offer"));
  // ReleaseUnused isn't called here: the old scene takes its Keeper along, and the load itself
  // must let the template go.
  Await(catalog.LoadSceneAloneAsync("lobby"));
  loop.Frame(0);
  EXPECT_FALSE(offer);
}

TEST_F(CatalogTest, EveryMistakeIsToldAndTheGameGoesOn) {
  folder.Write("shop.scene.json", R"({"children": [
    {"name": "Buy",
     "Image": {"sprite": "button", "colour": "#ffffff"},
     "Buton": {}},
    {"template": "cut"},
    {"template": "huge", "name": "Huge"},
    {"Image": {"sprite": "damaged", "fill": 3}, "Opener": {"window": "Offer"}}
  ]})");
  // Ends after 23 characters, so the fault points at column 24.
  folder.Write("cut.template.json", R"({"children": [{"name": )");
  folder.Write("huge.template.json", "{\"name\": \"" + std::string(50 << 20, 'x') + "\"}");
  folder.Write("button.sprite.json", R"({"size": [40, 20],
    "shape": {"radus": 8}})");
  // The first four bytes are those of a PNG, but the rest of the signature isn't, which gives the
  // message about ASCII conversion.
  folder.Write("damaged.png", "\x89PNG, but no more than that");

  FaultView view(catalog);
  loop.Frame(0.01);
  Pixels before = display.Read();
  Await(catalog.LoadSceneAsync("shop"));
  // A file's own fault comes before that of the line which uses it.
  EXPECT_EQ(Faults(), R"(shop.scene.json:4: shop/Buy: Buton: there is no such component
cut.template.json: JSON, line 1, column 24: Invalid value.
shop.scene.json:5: shop: children[1].template: template "cut": cut.template.json can't be read
huge.template.json: it has 50 MB; 10 is the most that such a file may have
shop.scene.json:6: shop: children[2].template: template "huge": huge.template.json can't be read
button.sprite.json:2: shape.radus: there is no such field
shop.scene.json:3: shop/Buy: Image.colour: there is no such field
damaged.png: PNG picture: PNG file corrupted by ASCII conversion
shop.scene.json:7: shop/Object: Image.sprite: damaged.png can't be read
shop.scene.json:7: shop/Object: Image.fill: needs an object with named fields
shop.scene.json:7: shop/Object: Opener.window: there is no object "Offer"
)");
  // A template that can't be read still leaves an object in its place, so all four children are
  // there.
  EXPECT_EQ(world.ActiveScene().Roots().size(), 4u);
  loop.Frame(0.01);
  EXPECT_NE(display.Read().rgba, before.rgba);

  // A load that fails must leave the present scene standing.
  EXPECT_THROW(Await(catalog.LoadSceneAloneAsync("nowhere")), std::runtime_error);
  EXPECT_THROW(Await(catalog.LoadSceneAloneAsync("../shop")), std::runtime_error);
  EXPECT_EQ(world.Scenes().size(), 1u);
}

TEST_F(CatalogTest, ChangedFilesAreReadAnewWhileWatched) {
  auto textOf = [&] {
    // Gives the catalog a frame in which to notice the changed file before the window is made.
    loop.Frame(0.01);
    return Await(catalog.InstantiateAsync("window"))->GetInChildren<Text>()->GetText();
  };
  folder.Write("window.template.json", R"({"children": [{"template": "title"}]})");
  folder.Write("title.template.json", R"({"Text": {"text": "Shop"}})");
  catalog.WatchFiles();
  EXPECT_EQ(textOf(), "Shop");
  std::shared_ptr<Object> window = catalog.GetTemplate("window");

  folder.Write("title.template.json", R"({"Text": {"text": })");
  loop.Frame(0.01);
  EXPECT_EQ(Await(catalog.InstantiateAsync("window"))->Children().size(), 1u);
  EXPECT_EQ(catalog.Faults().Current().size(), 2u) << Faults();
  folder.Write("title.template.json", R"({"Text": {"text": "Store"}})");
  EXPECT_EQ(textOf(), "Store");
  // Faults of a file go once it is mended.
  EXPECT_EQ(Faults(), "");
  // A change makes a new template; one that is held stays as it was.
  EXPECT_EQ(window->GetInChildren<Text>(true)->GetText(), "Shop");
}

}  // namespace
}  // namespace tidewheel
