/*
 * Asks a stage of 8 by 4 pixels which objects lie under a point and compares their names, in
 * order, with what is expected. Each case goes the same way: a scene is loaded and laid out by one
 * frame, the point is looked up, and the scene is unloaded before the next. As names are single
 * letters, one joined string checks both which objects are found and which is in front.
 */
#include "tests/engine/ui/stage.h"

namespace tidewheel {
namespace {

using HitTest = StageTest;

TEST_F(HitTest, FindsWhatTakesThePointer) {
  // The camera draws in the right half of the screen, 4 by 4 pixels for 4 units of height, so the
  // ball has its middle at pixel (6, 2) and a radius of 1. The point (6.5, 2.5) is 0.7 away and
  // hits; (6.9, 2.9) is 1.27 away and misses, though a square would hold it.
  std::string ball = R"({"name":"Camera","Camera":{"halfHeight":2,"part":[0.5,0,0.5,1]}},
      {"name":"A","Collider":{"shape":"Circle","size":[2,2]}})";
  struct {
    const char* what;
    std::string scene;
    Vector2 at;
    const char* found;  // names, the front-most first
  } cases[] = {
      {"what lies over others comes first",
       CanvasWith(Box('A', {0, 0, 4, 4}, Children(Box('B', {1, 1, 2, 2}))) + "," + Box('C', {2, 0, 2, 4})),
       {2.5f, 1.5f},
       "CBA"},
      {"what has an order of its own comes by that",
       CanvasWith(Box('A', {0, 0, 4, 4}, R"(,"Canvas":{"ownOrder":true,"order":1})") + "," +
                  Box('B', {0, 0, 4, 4})),
       {1, 1},
       "AB"},
      {"masks cut what is below them",
       CanvasWith(Box('A', {0, 0, 2, 4}, R"(,"Mask":{})" + Children(Box('B', {0, 0, 8, 4})))),
       {3, 1},
       ""},
      {"but not a part with its own order",
       CanvasWith(Box('A', {0, 0, 2, 4},
                      R"(,"Mask":{})" + Children(Box('B', {0, 0, 8, 4}, R"(,"Canvas":{"ownOrder":true})")))),
       {3, 1},
       "B"},
      {"groups let it through, for all below that don't ignore them",
       CanvasWith(Box('A', {0, 0, 4, 4}) + "," +
                  Box('B', {0, 0, 4, 4},
                      R"(,"AlphaGroup":{"takesPointer":false})" +
                          Children(Box('C', {0, 0, 4, 4}) + "," +
                                   Box('D', {0, 0, 4, 4}, R"(,"AlphaGroup":{"ignoresParents":true})")))),
       {1, 1},
       "DA"},
      {"hidden and switched off ones are not there, invisible ones are",
       CanvasWith(Box('A', {0, 0, 4, 4}, R"(,"active":false)") + "," +
                  Box('B', {0, 0, 4, 4}, R"(,"AlphaGroup":{"alpha":0})")),
       {1, 1},
       "B"},
      {"turned and shrunk ones where they are",
       CanvasWith(
           R"({"name":"A","turn":90,"size":[4,1],"Image":{}},{"name":"B","scale":[0,1,1],"size":[8,4],"Image":{}},{"name":"C","turn":[0,90,0],"size":[8,4],"Image":{}})"),
       {4, 3.5f},
       "A"},
      {"colliders where their camera shows them, below canvases on the screen",
       ball + "," + CanvasWith(Box('B', {6, 0, 2, 4})),
       {6.5f, 2.5f},
       "BA"},
      {"a circle has no corners", ball, {6.9f, 2.9f}, ""},
      {"nothing shows there", ball, {2, 2}, ""},
  };
  for (auto& c : cases) {
    Scene& scene = Load(c.scene);
    std::string found;
    // An empty string means that nothing was hit.
    for (Object* object : stage.ObjectsAt(c.at)) found += object->Name();
    EXPECT_EQ(found, c.found) << c.what;
    // Otherwise the objects of this case would be found in the next one too.
    world.Unload(scene);
  }
}

}  // namespace
}  // namespace tidewheel
