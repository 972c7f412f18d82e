/*
 * Writes small files into a folder and reads assets from them by key. A key is a file's name
 * without its endings, a name in an atlas after #, or an emoji. Failure has two ways out: problem
 * says why an asset can't be had, while faults lists mistakes inside a file whose asset is still
 * given. The same key gives the same asset again, which lets materials share a texture that is
 * drawn to.
 */
#include "engine/content/asset_reader.h"

#include "engine/animate/clip.h"
#include "engine/draw/pictures.h"
#include "engine/draw/render_target.h"
#include "tests/engine/content/stage.h"

namespace tidewheel {
namespace {

class Assets : public ContentTest {
 protected:
  // The type decides which kind of file the key stands for. After a failure the asset is left as
  // an empty T, and problem always belongs to the latest call.
  template <class T>
  T Get(std::string_view key) {
    T asset{};
    problem = reader.Read(&typeMark<T>, key, &asset);
    return asset;
  }
  // Opaque white, four bytes a pixel. Beginning with size_t keeps the product out of int.
  void WritePicture(std::string_view name, int width, int height) {
    folder.Write(name, EncodePng({width, height, std::vector<uint8_t>(size_t{4} * width * height, 255)}));
  }

  // The reader holds on to the files and faults, so they are declared before it.
  ContentFiles files{folder};
  std::vector<ContentFault> faults;
  AssetReader reader{files, faults};
  std::string problem;
};

TEST_F(Assets, SpritesComeFromPicturesDrawingsAtlasesAndEmoji) {
  WritePicture("coin.png", 30, 20);
  WritePicture("ui/frame.png", 10, 10);
  folder.Write("ui/frame.sprite.json", R"({"border": [1, 2, 3, 4], "pixelsPerUnit": 50, "pivot": [0, 1]})");
  folder.Write("button.sprite.json", R"({"size": [60, 30], "shape": {"radius": 10, "shadow": 4}})");
  WritePicture("icons.png", 64, 32);
  folder.Write("icons.atlas.json",
               R"({"sprites": {"bell": [32, 0, 32, 32], "cherry": "emoji:🍒", "gold": "coin",
      "big": {"area": [0, 0, 64, 32], "pixelsPerUnit": 200}}})");

  struct {
    const char* key;
    // Pixels divided by the pixels per unit, which are 100 unless the file says otherwise: the
    // coin is 30 / 100 wide, and the big icon 64 / 200.
    Vector2 size;  // in the world
    Vector2 pivot;
    Sprite::Border border;
  } cases[] = {
      {"coin", {0.3f, 0.2f}, {0.5f, 0.5f}, {}},           {"ui/frame", {0.2f, 0.2f}, {0, 1}, {1, 2, 3, 4}},
      {"button", {0.6f, 0.3f}, {0.5f, 0.5f}, {}},         {"icons#bell", {0.32f, 0.32f}, {0.5f, 0.5f}, {}},
      {"icons#big", {0.32f, 0.16f}, {0.5f, 0.5f}, {}},    {"icons#gold", {0.3f, 0.2f}, {0.5f, 0.5f}, {}},
      {"icons#cherry", {1.36f, 1.28f}, {0.5f, 0.5f}, {}}, {"emoji:🍒", {1.36f, 1.28f}, {0.5f, 0.5f}, {}},
  };
  for (auto& c : cases) {
    Sprite sprite = Get<Sprite>(c.key);
    EXPECT_EQ(problem, "") << c.key;
    EXPECT_FLOAT_EQ(sprite.Place().width, c.size.x) << c.key;
    EXPECT_FLOAT_EQ(sprite.Place().height, c.size.y) << c.key;
    EXPECT_EQ(sprite.pivot, c.pivot) << c.key;
    // Only a border that the table names is compared, since a drawn sprite may have one of its
    // own.
    if (c.border != Sprite::Border()) EXPECT_EQ(sprite.border, c.border) << c.key;
    EXPECT_EQ(Get<Sprite>(c.key), sprite) << c.key << " is there once";
  }
  // The atlas keeps its sprites in the order in which they are written.
  EXPECT_EQ(Get<std::shared_ptr<const SpriteAtlas>>("icons")->sprites[1].name, "cherry");
  EXPECT_TRUE(faults.empty());

  for (const char* key : {"nothing", "../coin", "icons#nothing", "nothing#bell", "emoji:x", "emoji:", "#"}) {
    EXPECT_FALSE(Get<Sprite>(key)) << key;
    EXPECT_NE(problem, "") << key;
  }
  // An empty key means no sprite on purpose, so it is no problem either.
  EXPECT_FALSE(Get<Sprite>(""));
  EXPECT_EQ(problem, "");
}

// Each file has one mistake, and the fault must lead to it by its path: in c.sprite.json the
// second colour of the second shape is wrong, hence shape[1].fill[1].
TEST_F(Assets, WhatIsWrongInTheirFilesIsTold) {
  WritePicture("icons.png", 8, 8);
  struct {
    const char *file, *text, *fault;
  } cases[] = {
      {"a.sprite.json", R"({"size": [9000, 9000], "shape": {}})",
       "size: a picture is from 1 to 4096 pixels wide and high"},
      {"b.sprite.json", R"({"size": [0, 10], "shape": [{}]})",
       "size: a picture is from 1 to 4096 pixels wide and high"},
      {"c.sprite.json", R"({"shape": [{}, {"fill": ["#123456", "blue"]}]})",
       "shape[1].fill[1]: \"blue\" is no colour: #rrggbb or #rrggbbaa"},
      {"icons.atlas.json", R"({"sprites": {"x": [0, 0, 9, 8]}})", "sprites.x: this goes beyond the picture"},
      {"open.clip.json", R"({"tracks": {"Lid": {"turn": [[0]]}}})",
       "tracks.Lid.turn[0]: needs a time and a value"},
      {"d.atlas.json", R"({"sprites": {"x": "icons#x"}})",
       "sprites.x: an atlas can't take pictures out of another one"},
      {"e.material.json", R"({"like": "add", "values": {"amount": 1}})",
       "values.amount: shader default has no value amount"},
      {"f.target.json", R"({"size": "big"})", "size: needs a list of 2 numbers"},
  };
  for (auto& c : cases) {
    folder.Write(c.file, c.text);
    // The key ends at the first dot, so a.sprite.json is read as a.
    std::string key(c.file, strchr(c.file, '.'));
    faults.clear();
    std::string_view name = c.file;
    // The ending chooses the type to ask for. In each case an asset must come back in spite of the
    // fault, so that one mistake doesn't take away the whole picture or clip.
    if (name.ends_with(".sprite.json")) EXPECT_TRUE(Get<Sprite>(key)) << key;
    if (name.ends_with(".atlas.json")) EXPECT_TRUE(Get<std::shared_ptr<const SpriteAtlas>>(key)) << key;
    if (name.ends_with(".material.json")) EXPECT_TRUE(Get<std::shared_ptr<const Material>>(key)) << key;
    if (name.ends_with(".target.json")) EXPECT_TRUE(Get<std::shared_ptr<RenderTarget>>(key)) << key;
    if (name.ends_with(".clip.json")) EXPECT_TRUE(Get<std::shared_ptr<const Clip>>(key)) << key;
    // Stops here if there is no fault, as the next line reads the first one.
    ASSERT_EQ(faults.size(), 1u) << c.file << ": " << problem;
    EXPECT_EQ(faults[0].Text(), std::string(c.file) + ": " + c.fault);
  }
}

TEST_F(Assets, MaterialsAndTargets) {
  // The material has to be known to the renderer before hot, which is made like it, is read.
  stage.GetRenderer().AddMaterial("glow", Material(std::make_shared<Shader>("glow", R"(
      uniform float amount; uniform vec4 tint; uniform sampler2D noise;
      void main() { result = texture(picture, uv) * color * tint * amount * texture(noise, uv); })")));
  folder.Write("hot.material.json",
               R"({"like": "glow", "values": {"amount": 0.5, "tint": "#ff000080", "noise": "map"}})");
  folder.Write("map.target.json", R"({"size": [32, 16]})");

  auto target = Get<std::shared_ptr<RenderTarget>>("map");
  // Asked for as a texture, the target must be the same object and no copy, so that what is drawn
  // into it shows in the material that has it as noise.
  EXPECT_EQ(Get<std::shared_ptr<const Texture>>("map"), target);
  auto hot = Get<std::shared_ptr<const Material>>("hot");
  EXPECT_EQ(hot->Get("amount")[0], 0.5f);
  // The colour is turned into numbers from 0 to 1 for the shader, so ff becomes 1.
  EXPECT_EQ(hot->Get("tint")[0], 1);
  EXPECT_TRUE(std::ranges::any_of(hot->Values(), [&](auto& value) { return value.texture == target; }));
  EXPECT_EQ(Get<std::shared_ptr<const Material>>("grey"), stage.GetRenderer().GetMaterial("grey"));
  // A wrong name gives no material and, as the next line shows, no fault: there is no file to
  // blame.
  EXPECT_FALSE(Get<std::shared_ptr<const Material>>("grye"));
  EXPECT_TRUE(faults.empty());
}

}  // namespace
}  // namespace tidewheel
