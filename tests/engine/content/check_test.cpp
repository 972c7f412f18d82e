/*
 * Runs CheckContent over a temporary folder and compares all that it prints, then reads the index
 * that it leaves there. The first half is content without a mistake, whose index must list what
 * each file needs directly; the second half spoils nearly every kind of file and expects one line
 * for each fault. Both halves share the folder, so the files of the first are still there in the
 * second.
 */
#include "engine/content/check.h"

#include <sstream>

#include "engine/content/sound_key.h"
#include "engine/draw/pictures.h"
#include "engine/platform/content_index.h"
#include "engine/ui/film.h"
#include "tests/engine/content/stage.h"

namespace tidewheel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Bell : public Component {
  SoundKey sound;
  Film film;
  // The last list is for private members, which JSON can set all the same.
  BOOST_DESCRIBE_CLASS(Bell, (Component), (), (), (sound, film))
};

class CheckTest : public ContentTest {
 protected:
  CheckTest() { types.Add<Bell>(); }
  // The lines that it prints, without the folder.
  std::string Check() {
    std::ostringstream out;
    CheckContent(folder.path, types, true, out);
    std::string text = out.str();
    // Each pass cuts out one mention of the folder, so the loop ends when none is left.
    for (size_t at; (at = text.find(folder.path + "/")) != text.npos;) text.erase(at, folder.path.size() + 1);
    return text;
  }
};

TEST_F(CheckTest, ReadsEveryFileAndWritesTheIndexWhenAllIsWell) {
  std::string picture = EncodePng({2, 2, std::vector<uint8_t>(16)});
  folder.Write("a.scene.json", R"({"children": [{"template": "ui/b"}, {"Image": {"sprite": "d"}}]})");
  folder.Write(
      "ui/b.template.json",
      R"({"Image": {"sprite": "ui/c"}, "Text": {"icons": "e"}, "Bell": {"sound": "f", "film": "g"}})");
  folder.Write("ui/c.sprite.json", R"({"pivot": [0, 0]})");
  folder.Write("ui/c.png", picture);
  folder.Write("d.jpg", EncodeJpeg({2, 2, std::vector<uint8_t>(16)}));
  folder.Write("e.atlas.json", R"({"sprites": {"c": "ui/c"}})");
  folder.Write("f.ogg", "OggS");
  // The length is given because the text starts with zero bytes, at which a plain literal would
  // end. It is in two pieces because \x20 would otherwise take the f of "ftyp" as one more hex
  // digit.
  folder.Write("g.mp4", std::string("\0\0\0\x20"
                                    "ftypisom",
                                    12));
  folder.Write("texts/en.json", "{}");
  folder.Write("notes.txt", "not for the game");
  EXPECT_EQ(Check(), "10 files, 0 faults\n");
  // The index that the first run wrote must not count as an eleventh file.
  EXPECT_EQ(Check(), "10 files, 0 faults\n");
  ContentIndex index = ContentIndex::Read(*folder.Read(ContentIndex::name));
  EXPECT_EQ(index.files.size(), 10u);
  EXPECT_THAT(index.files["a.scene.json"].needs, ElementsAre("d.jpg", "ui/b.template.json"));
  // "ui/c" leads to the sprite's description, not to the picture of the same name; the picture is
  // a need of the description.
  EXPECT_THAT(index.files["ui/b.template.json"].needs,
              ElementsAre("e.atlas.json", "f.ogg", "g.mp4", "ui/c.sprite.json"));
  EXPECT_THAT(index.files["ui/c.sprite.json"].needs, ElementsAre("ui/c.png"));
  EXPECT_THAT(index.files["e.atlas.json"].needs, ElementsAre("ui/c.sprite.json"));
  EXPECT_THAT(index.files["ui/c.png"].needs, IsEmpty());

  // On top of all that, and never read without it.
  folder.Write("server/offered/g.scene.json", R"({"children": [{"template": "ui/b"}, {"template": "h"}]})");
  folder.Write("server/offered/h.template.json", R"({"Image": {"sprite": "i"}})");
  EXPECT_EQ(Check(),
            R"(server/offered/h.template.json:1: h: Image.sprite: picture "i": there is none of that name
12 files, 1 faults
)");
  folder.Remove("server");

  std::string before = *folder.Read(ContentIndex::name);
  // Names are looked up whole and by kind: there is a "ui/b" but no "b", and "d" is a picture but
  // no sound.
  folder.Write("a.scene.json", R"({"children": [
{"template": "b"}, {"Imge": {}},
{"Image": {"sprite": "x"}},
{"Bell": {"sound": "d"}}]})");
  folder.Write("d.jpg", EncodeJpeg({2, 2, std::vector<uint8_t>(16)}).substr(0, 300));
  folder.Write("f.ogg", "<html>");
  folder.Write("g.mp4", "<html>");
  folder.Write("g.sprite.json", "{}");
  folder.Write("ui/c.png", picture.substr(0, 60));
  folder.Write("texts/en.json", "{\"a\": }");
  EXPECT_EQ(Check(), R"(a.scene.json:2: a: children[0].template: template "b": there is none of that name
a.scene.json:2: a/Object: Imge: there is no such component
a.scene.json:3: a/Object: Image.sprite: picture "x": there is none of that name
a.scene.json:4: a/Object: Bell.sound: sound "d": there is none of that name
d.jpg: the JPEG picture is cut short
f.ogg: this is neither an OGG nor a WAV sound
g.mp4: this is no MP4 film
g.sprite.json: picture "g": g.sprite.json has no "shape", and there is no picture beside it
texts/en.json: JSON, line 1, column 7: Invalid value.
ui/c.png: PNG picture: it is cut short
11 files, 10 faults
)");
  // A run that finds faults leaves the last index as it was.
  EXPECT_EQ(*folder.Read(ContentIndex::name), before);
}

}  // namespace
}  // namespace tidewheel
