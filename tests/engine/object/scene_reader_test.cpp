/*
 * Checks how JSON texts become template objects, and which faults are told when they are wrong.
 * The fixture is itself the source that the reader asks: a template that a text names is looked up
 * in the files map and read at that moment, so one Read may set off others. Faults gather in a
 * shared list that the reader writes to and the tests empty. What was read is a template; the
 * tests copy it into the world where they need running components.
 */
#include "engine/object/scene_reader.h"

#include <gtest/gtest.h>

#include <map>
#include <random>

#include "engine/object/scene_event.h"

namespace tidewheel {
namespace {

struct Picture {
  std::string key;
};

}  // namespace

// A specialisation has to stand in a namespace that encloses its template, and an unnamed one does
// not, so the unnamed namespace is closed here and opened again below.
template <>
struct Field<Picture> : AssetField<Picture> {};

namespace {

class Image : public Component {
 public:
  Picture picture;
  Color color;
  BOOST_DESCRIBE_CLASS(Image, (Component), (picture, color), (), ())
};

class Window : public Component {
 public:
  Ref<Image> icon;
  Ref<Window> next;
  SceneEvent<> closed;
  int rows = 1;
  void Close() {}
  // Close is listed with the fields so that a scene can name it as an operation. "Open" is not in
  // the list, and a test below counts on the fault for that.
  BOOST_DESCRIBE_CLASS(Window, (Component), (icon, next, closed, rows, Close), (), ())
};

// Files as a catalog keeps them: each is read when somebody first asks for it.
class Content : public testing::Test, protected ISceneSource {
 protected:
  Content() { types.Add<Image, Window>(); }

  Object& Read(const std::string& key) {
    Object& root = reader.Read(key + ".json", Json::Parse(files[key]), key);
    // The template is entered only after the reader has returned. Until then FindTemplate does not
    // find it here, even while files that it refers to are being read. Reading a key again
    // replaces its entry.
    templates[key] = &root;
    return root;
  }
  Object* FindTemplate(std::string_view name) override {
    std::string key(name);
    if (templates.contains(key)) return templates[key];
    // A name without a file gives null, which the reader reports as a template that is not there.
    return files.contains(key) ? &Read(key) : nullptr;
  }
  std::string ReadAsset(TypeMark type, const Json& value, void* asset) override {
    static_cast<Picture*>(asset)->key = value.Text();
    // The key is stored even when a fault is returned. The cast holds because Picture is the one
    // asset type among these components.
    return type == &typeMark<Picture> && value.Text() == "none" ? "there is no such picture" : "";
  }
  std::string Faults() {
    std::string text;
    for (ContentFault& fault : faults) {
      // The line is worked out here from the text and the fault's path. The key is what stands
      // before the first dot, "shop" for "shop.json", so keys in files must have no dot
      // themselves.
      fault.line = LineOf(files[fault.file.substr(0, fault.file.find('.'))], fault.path);
      text += fault.Text() + "\n";
    }
    faults.clear();
    return text;
  }

  Loop loop;
  Container app;
  World world{loop, app};
  Types types;
  std::map<std::string, std::string> files;
  std::map<std::string, Object*> templates;
  std::vector<ContentFault> faults;
  SceneReader reader{types, *this, faults};
};

TEST_F(Content, TemplatesContainTemplatesAndChangeThem) {
  files["row"] = R"({"size": [100, 20], "at": [1, 2, 3], "tags": ["row"], "Image": {"picture": "row"},
    "children": [{"name": "Icon", "active": false, "turn": 90,
                  "components": [{"Image": {"picture": "a"}}, {"Image": {"picture": "b", "on": false}}]}]})";
  files["list"] = R"({"Window": {"icon": "First/Icon", "closed": "Close"}, "children": [
    {"template": "row", "name": "First"},
    {"template": "row", "name": "Second", "scale": 2, "Image": {"color": "#ff0000"},
     "change": {"Icon": {"active": true, "components": [{"Image": {}}, {"Image": {"picture": "c"}}],
                         "Window": {"next": "list", "icon": "First"}}}}]})";
  Object& list = Read("list");
  EXPECT_EQ(Faults(), "");

  Object& copy = world.Copy(list);
  Object &first = *copy.FindChild("First"), &second = *copy.FindChild("Second");
  // References inside a template must lead to the copy's own objects after copying, not back into
  // the template.
  EXPECT_EQ(copy.Get<Window>()->icon, first.FindChild("Icon")->Get<Image>());
  EXPECT_EQ(first.Get<Image>()->color, Color());
  EXPECT_EQ(second.Get<Image>()->color, Color(1, 0, 0));
  EXPECT_EQ(second.Get<Image>()->picture.key, "row");
  EXPECT_EQ(second.Size(), Vector2(100, 20));
  EXPECT_EQ(second.LocalPosition(), Vector3(1, 2, 3));
  EXPECT_TRUE(second.HasTag("row"));
  auto icons = second.FindChild("Icon")->GetAll<Image>();
  ASSERT_EQ(icons.size(), 2u);
  // Entries of a changed component list are matched by position: the empty first one leaves "a" as
  // it was, and the second turns "b" into "c" but keeps its "on": false.
  EXPECT_EQ(icons[0]->picture.key + icons[1]->picture.key, "ac");
  EXPECT_TRUE(icons[0]->IsRunning() && !icons[1]->IsRunning());
  // The change was made to Second alone, so the other copy of the row keeps its hidden icon.
  EXPECT_FALSE(first.FindChild("Icon")->IsActive());
  Window* inner = second.FindChild("Icon")->Get<Window>();
  // The row's icon had no Window, so the change added one. Its paths are looked up in the whole
  // list, where "list" is the root.
  EXPECT_EQ(inner->next, copy.Get<Window>());
  EXPECT_EQ(inner->icon, first.Get<Image>());
}

TEST_F(Content, AllMistakesOfAFileAreReportedWithTheirPlaces) {
  files["row"] = R"({"Image": {"picture": "none"}})";
  files["shop"] = R"({
  "Window": {"rows": {}, "closed": "Sound.Play"},
  "children": [
    {"name": "Offer",
     "sise": [1, 2],
     "Imge": {},
     "children": [{"template": "row"}, {
        "Image": {
          "sprite": "x",
          "color": "blue"
        }, "Window": {"icon": "Missing", "next": "@nowhere", "closed": "Open"}}]},
    {"name": "Row", "template": "rwo", "change": {"A/B": {}}, "at": "top"}, 5]
})";
  Read("shop");
  // The order is part of the check. Faults in the shape of the tree come first, and those in
  // component fields follow, even the one from row.json, which was read on the way. A mistake does
  // not hide later ones: Row is still made without its template, so its "change" and "at" are
  // judged too. An object without a name is shown as "Object".
  EXPECT_EQ(Faults(),
            R"(shop.json:5: shop/Offer: sise: objects have no such member
shop.json:6: shop/Offer: Imge: there is no such component
shop.json:12: shop: children[1].template: template "rwo": there is none of that name
shop.json:12: shop/Row: change["A/B"]: there is no such child
shop.json:12: shop/Row: at: needs a list of 2 or 3 numbers
shop.json:12: shop/Object: needs an object in { }
shop.json:2: shop: Window.rows: expected a number, got an object
shop.json:2: shop: Window.closed: there is no object "Sound"
row.json:1: row: Image.picture: there is no such picture
shop.json:9: shop/Offer/Object: Image.sprite: there is no such field
shop.json:10: shop/Offer/Object: Image.color: "blue" is no colour: #rrggbb or #rrggbbaa
shop.json:11: shop/Offer/Object: Window.icon: there is no object "Missing"
shop.json:11: shop/Offer/Object: Window.next: template "nowhere": there is none of that name
shop.json:11: shop/Offer/Object: Window.closed: there is no operation "Open"
)");
}

TEST_F(Content, TemplatesMayReferToEachOtherButNotContainThemselves) {
  files["shop"] = R"({"Window": {"next": "@profile", "rows": 7}})";
  files["profile"] = R"({"Window": {"next": "@shop"}, "children": [{"template": "shop", "name": "Inner"}]})";
  Object& shop = Read("shop");
  EXPECT_EQ(Faults(), "");
  // Only shop was asked for; profile came in through the reference, while shop was still being
  // read, and yet its Inner has the rows that shop sets.
  Object& profile = *templates["profile"];
  Window* inner = profile.FindChild("Inner")->Get<Window>();
  EXPECT_EQ(shop.Get<Window>()->next, profile.Get<Window>());
  EXPECT_EQ(profile.Get<Window>()->next, shop.Get<Window>());
  EXPECT_EQ(inner->next, profile.Get<Window>());
  EXPECT_EQ(inner->rows, 7);

  files["a"] = R"({"children": [{"template": "b"}]})";
  files["b"] = R"({"template": "c", "children": [{"name": "kept"}]})";
  files["c"] = R"({"children": [{"template": "a"}, {}]})";
  // The refused "a" leaves an object in its place. With the empty one beside it and "kept" from
  // b.json that makes three.
  EXPECT_EQ(Read("a").Children()[0]->Children().size(), 3u);
  EXPECT_EQ(
      Faults(),
      "c.json:1: c: children[0].template: template \"a\": it contains itself: a.json > b.json > c.json > "
      "a.json\n");
}

TEST_F(Content, NoFileIsTooBad) {
  std::string text = R"({"name": "W", "at": [1, 2], "Window": {"icon": "A", "rows": 3, "closed": ["Close"]},
    "children": [{"name": "A", "size": [1, 2], "anchors": [[0, 0], [1, 1]], "Image": {"color": "#00ff00"}},
                 {"template": "x", "change": {"B": {"active": false}}}], "components": [{"Image": {}}]})";
  files["x"] = R"({"children": [{"name": "B"}]})";
  files["deep"] = "{}";
  for (int i = 0; i < 240; ++i) files["deep"] = R"({"Image":{},"children":[)" + files["deep"] + "]}";
  EXPECT_EQ(LineOf(files["deep"], "children[0].children[0]"), 1);

  // The seed is fixed, so the generator gives the same numbers in each run and a failing round can
  // be met again.
  std::mt19937 random(1);
  const std::string_view parts[] = {"{",    "}",    "[",  "]",    "\"",     ",",
                                    "null", "1e99", "-1", "\"\"", "\"@x\"", "."};
  int read = 0;
  for (int round = 0; round < 3000; ++round) {
    std::string bad = text;
    if (round % 10 == 0) bad.resize(random() % bad.size());
    // Up to three edits, each taking out at most 7 characters. The check for an empty text comes
    // before each, because the remainder by a size of zero is undefined.
    for (size_t i = random() % 4; i > 0 && !bad.empty(); --i) {
      // Values change places with others, and with what they can't be.
      size_t at = random() % bad.size(), from = random() % text.size();
      std::string_view part = parts[random() % std::size(parts)];
      bad.replace(at, random() % 8, random() % 2 ? std::string(part) : text.substr(from, random() % 8));
    }
    files["bad"] = bad;
    try {
      Object& root = Read("bad");
      world.Copy(root).DestroyNow();
      // Counted only when the text was read and its copy destroyed. Text that is no JSON may throw
      // JsonError; another exception fails the test.
      ++read;
    } catch (const JsonError&) {
    }
    // Even in a text that was cut short each fault must lead to a line.
    for (const ContentFault& fault : faults) EXPECT_GT(LineOf(bad, fault.path), 0);
    faults.clear();
    if (round % 100 == 0) loop.Frame(0.01);
  }
  // Without this the test would also pass if nearly all the texts were refused at once and the
  // reader had hardly run.
  EXPECT_GT(read, 300);
  world.Copy(Read("deep")).Destroy();
  EXPECT_EQ(Faults(), "");

  // Each is twenty of the one before.
  files["0"] = "{}";
  for (int i = 1; i <= 4; ++i) {
    std::string inner = "{\"template\": \"" + std::to_string(i - 1) + "\"}";
    // Appends the first entry again, 19 times. The files then hold 1, 21, 421 and 8421 objects,
    // and the last would have 168421. The reader has to give up within the sixth child and say so
    // once.
    for (int k = 1; k < 20; ++k) inner += ", " + inner.substr(0, inner.find('}') + 1);
    files[std::to_string(i)] = "{\"children\": [" + inner + "]}";
  }
  Read("4");
  EXPECT_EQ(Faults(),
            "4.json:1: 4: children[5].template: these are too many objects; the rest is left out\n");
}

}  // namespace
}  // namespace tidewheel
