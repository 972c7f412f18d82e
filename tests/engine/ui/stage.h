#pragma once

#include <fmt/core.h>
#include <gmock/gmock.h>

#include "engine/ui/graphic_types.h"
#include "engine/ui/stage.h"
#include "tests/engine/object/written_scene.h"
#include "tests/engine/text/fonts.h"

namespace tidewheel {

// The screen as letters, "." for black. Each letter is a colour.
using Rows = std::vector<std::string>;

// An object on a canvas: a box of one letter, by its lower left corner in that of its parent. `more` are
// further members, each with a comma before it.
inline std::string Box(char letter, Rect place, const std::string& more = "") {
  return fmt::format(
      R"({{"name":"{}","anchors":[0,0],"pivot":[0,0],"at":[{},{}],"size":[{},{}],"Image":{{"color":"#{:x}0000"}}{}}})",
      letter, place.x, place.y, place.width, place.height, letter, more);
}
inline std::string Children(const std::string& objects) { return ",\"children\":[" + objects + "]"; }
// One that covers the screen, a unit for each pixel.
inline std::string CanvasWith(const std::string& objects, const std::string& fields = "") {
  return R"({"name":"Canvas","Canvas":{"referenceSize":[8,4])" + fields + "}" + Children(objects) + "}";
}

// A small stage for scenes that are written in the test.
class StageTest : public testing::Test, private ISceneSource {
 protected:
  StageTest() { AddGraphicTypes(types); }

  // The scene's objects in { }, with commas between.
  Scene& Load(const std::string& objects) {
    Scene& scene = world.Load("Scene", ReadScene(types, *this, objects));
    loop.Frame(0.01);
    return scene;
  }
  Object& Find(std::string_view name) { return *world.FindByName(name); }
  template <class T>
  T& Get(std::string_view name) {
    return *Find(name).Get<T>();
  }

  Rows Shown() {
    loop.Frame(0.01);
    Pixels picture = display.Read();
    Rows rows(picture.height);
    for (size_t i = 0; i < picture.rgba.size(); i += 4) {
      rows[i / 4 / picture.width] += picture.rgba[i] ? static_cast<char>(picture.rgba[i]) : '.';
    }
    return rows;
  }

  Loop loop;
  Container app;
  World world{loop, app};
  Display display{{.width = 8, .height = 4, .window = false}};
  Stage stage{loop, world, display, Fonts()};
  Types types;

 private:
  Object* FindTemplate(std::string_view) override { return nullptr; }
  // Sprites are pictures of letters, a row after the other: "AB/CD".
  std::string ReadAsset(TypeMark type, const Json& value, void* asset) override {
    if (type != &typeMark<Sprite>) return "not in these tests";
    std::string text = value.Text();
    int width = static_cast<int>(std::min(text.find('/'), text.size()));
    Pixels picture{width, static_cast<int>((text.size() + 1) / (width + 1)), {}};
    for (char letter : text) {
      if (letter == '/') continue;
      uint8_t alpha = letter == ' ' ? 0 : 255;
      picture.rgba.insert(picture.rgba.end(), {static_cast<uint8_t>(letter), 0, 0, alpha});
    }
    *static_cast<Sprite*>(asset) = Sprite(std::make_shared<Texture>(picture, TextureFilter::Nearest));
    return {};
  }
};

}  // namespace tidewheel
