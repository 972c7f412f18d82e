#pragma once

#include <fmt/core.h>
#include <gmock/gmock.h>

#include "engine/controls/control_types.h"
#include "engine/controls/touch/input.h"
#include "engine/tween/tweens.h"
#include "engine/ui/graphic_types.h"
#include "engine/ui/stage.h"
#include "tests/engine/object/written_scene.h"
#include "tests/engine/text/fonts.h"

namespace tidewheel {

// A screen of 320 × 180 units, a pixel for each, with scenes that are written in the test. Objects are placed
// by their lower left corners; what has a size shows a picture, unless it says otherwise.
class ControlsTest : public testing::Test, private ISceneSource {
 protected:
  ControlsTest() {
    AddGraphicTypes(types);
    AddControlTypes(types);
    stage.SetDrawsFrames(false);
  }

  // What lies on the canvas, in { }, with commas between.
  void Load(const std::string& objects) {
    std::string canvas =
        R"({"name":"Canvas","Canvas":{"referenceSize":[320,180]},"children":[)" + objects + "]}";
    if (Time::Now() > 0)
      loop.Frame(1);  // a quick tap would be taken for a second one on what was there before
    world.LoadAlone("Scene", ReadScene(types, *this, canvas));
    loop.Frame(0.01);
  }
  Object& Find(std::string_view name) { return *world.FindByName(name); }
  template <class T>
  T& Get(std::string_view name) {
    return *Find(name).Get<T>();
  }

  // Each is followed by a frame.
  using Type = InputEvent::Type;
  void Do(const InputEvent& event) {
    input.Handle(event);
    loop.Frame(0.01);
  }
  void Press(Vector2 at, int finger = 0) {
    Do({.type = Type::PointerDown, .position = at, .finger = finger});
  }
  void Move(Vector2 at, int finger = 0) { Do({.type = Type::PointerMove, .position = at, .finger = finger}); }
  void Release(Vector2 at, int finger = 0) {
    Do({.type = Type::PointerUp, .position = at, .finger = finger});
  }
  void Tap(Vector2 at) {
    Press(at);
    Release(at);
  }
  Vector2 Middle(std::string_view name) {
    Vector2 middle = stage.ViewOf(Find(name)).ToScreen(Find(name)).Center();
    return {std::round(middle.x), std::round(middle.y)};
  }
  // As soon as it isn't taken for such a second one.
  void Tap(std::string_view name) {
    while (!input.Reaches(Middle(name))) loop.Frame(0.1);
    Tap(Middle(name));
  }

  Loop loop;
  Container app;
  World world{loop, app};
  Tweens tweens{loop};
  Display display{{.width = 320, .height = 180, .window = false}};
  Stage stage{loop, world, display, Fonts()};
  Input input{loop, stage, display};
  Types types;

 private:
  Object* FindTemplate(std::string_view) override { return nullptr; }
  std::string ReadAsset(TypeMark, const Json&, void*) override { return "not in these tests"; }
};

// An object on the canvas by its lower left corner, with what it has besides, after a comma.
inline std::string Box(std::string_view name, Rect place, const std::string& more = R"(,"Image":{})") {
  return fmt::format(R"({{"name":"{}","anchors":[0,0],"pivot":[0,0],"at":[{},{}],"size":[{},{}]{}}})", name,
                     place.x, place.y, place.width, place.height, more);
}
inline std::string Children(const std::string& objects) { return ",\"children\":[" + objects + "]"; }

}  // namespace tidewheel
