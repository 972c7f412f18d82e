/*
 * Measures 2000 moving sprites: first a frame of the loop without drawing, then the stage's
 * drawing beside a bare OpenGL loop with as many triangles. Scenery builds the world, and its
 * Mover components change the sprites' places in each frame. BareLoop copies corners and takes the
 * texture from a finished Scenery, so it must be made after it, and from then on moves its
 * vertices by itself.
 */
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/base/random.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/stage.h"
#include "tests/engine/text/fonts.h"

namespace tidewheel {
namespace {

constexpr int sprites = 2000;

class Mover : public Component {
  void Update() override {
    Vector3 place = GetObject().LocalPosition();
    // Wraps round past 600, so the sprites keep moving within the same range however long the
    // benchmark runs.
    GetObject().SetLocalPosition({place.x > 600 ? -600 : place.x + 1, place.y, 0});
  }
  BOOST_DESCRIBE_CLASS(Mover, (Component), (), (), ())
};

struct Scenery {
  explicit Scenery(float side) {
    world.AddScene("Scene");
    Object& canvas = world.Make("Canvas");
    canvas.Add<Canvas>();
    for (int i = 0; i < sprites; ++i) {
      Object& object = world.Make("Sprite", &canvas);
      object.SetBox({.position = {Random::Float(-600, 600), Random::Float(-300, 300)}, .size = {side, side}});
      object.Add<Image>().SetSprite(picture);
      object.Add<Mover>();
    }
    // Frames then only update, so DrawMovingSprites can time Draw by itself.
    stage.SetDrawsFrames(false);
    loop.Frame(1 / 60.);
  }

  // The order matters: World takes loop and app, and the stage takes what is above it, so they are
  // made from top to bottom and destroyed in reverse.
  Loop loop;
  Container app;
  World world{loop, app};
  Display display{{.window = false}};
  Stage stage{loop, world, display, Fonts()};
  Sprite picture = stage.EmojiSprite("🐟");
};

void MovingSprites(benchmark::State& state) {
  Scenery scenery(48);
  for (auto _ : state) scenery.loop.Frame(1 / 60.);
  state.SetLabel("a frame without drawing; aim: under 0.5 ms");
}
BENCHMARK(MovingSprites)->Unit(benchmark::kMillisecond);

// The least that has to be done for the same triangles: to write, hand over and draw them.
class BareLoop {
 public:
  explicit BareLoop(const Scenery& scenery) : _texture(scenery.picture.texture->Name()) {
    const Object& canvas = *scenery.world.FindByName("Canvas");
    Rect area = scenery.picture.area;
    float width = static_cast<float>(scenery.picture.texture->Width()),
          height = static_cast<float>(scenery.picture.texture->Height());
    // The area's y counts from the top of the picture and a box's from its bottom, so the lower
    // corners get bottom.
    float left = area.x / width, right = left + area.width / width, top = area.y / height,
          bottom = top + area.height / height;
    std::vector<uint32_t> indices;
    for (const Object* object : canvas.Children()) {
      auto first = static_cast<uint32_t>(_vertices.size());
      Rect box = object->LocalRect();
      auto add = [&](float x, float y, Vector2 uv) {
        _vertices.push_back({object->PointToWorld({x, y}), uv, {}});
      };
      add(box.x, box.y, {left, bottom});
      add(box.x, box.y + box.height, {left, top});
      add(box.x + box.width, box.y + box.height, {right, top});
      add(box.x + box.width, box.y, {right, bottom});
      // Two triangles share the corners 0 and 2; the second sprite gets 4, 5, 6, 4, 6, 7.
      for (uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
    }
    glGenVertexArrays(1, &_array);
    glBindVertexArray(_array);
    unsigned buffers[2];
    glGenBuffers(2, buffers);
    glBindBuffer(GL_ARRAY_BUFFER, _buffer = buffers[0]);
    // This binding is stored in the vertex array, which is why that is bound first and Draw
    // needn't bind the indices again.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 4), indices.data(),
                 GL_STATIC_DRAW);
    for (unsigned attribute : {0, 1, 2}) glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), nullptr);
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                          reinterpret_cast<void*>(offsetof(Vertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                          reinterpret_cast<void*>(offsetof(Vertex, color)));
  }

  void Draw() {
    for (Vertex& vertex : _vertices) vertex.position.x += 0.01f;
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _buffer);
    // Sends all vertices anew, as each of them has just been moved.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(_vertices.size() * sizeof(Vertex)),
                 _vertices.data(), GL_STREAM_DRAW);
    // A scissor rectangle left on would limit glClear too.
    glDisable(GL_SCISSOR_TEST);
    glClear(GL_COLOR_BUFFER_BIT);
    glUseProgram(_shader.Program());
    // GL_TRUE transposes the matrix on the way, as OpenGL expects columns.
    glUniformMatrix4fv(_shader.ViewLocation(), 1, GL_TRUE, _projection.m.data());
    glBindTexture(GL_TEXTURE_2D, _texture);
    glDrawElements(GL_TRIANGLES, 6 * sprites, GL_UNSIGNED_INT, nullptr);
  }

 private:
  Shader _shader{"bare", "void main() { result = texture(picture, uv) * color; }"};
  Projection _projection = Projection::Orthographic(3.6f, 1280 / 720.f, -10, 10);
  std::vector<Vertex> _vertices;
  unsigned _texture, _array = 0, _buffer = 0;
};

void DrawMovingSprites(benchmark::State& state) {
  Scenery scenery(static_cast<float>(state.range()));
  BareLoop bare(scenery);
  auto time = [](const auto& draw) {
    auto began = std::chrono::steady_clock::now();
    draw();
    // Waits until the drawing is done; otherwise little more than the handing over of commands
    // would be timed.
    glFinish();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
  };
  double ours = 0, least = 0;
  for (auto _ : state) {
    scenery.loop.Frame(1 / 60.);
    double now = time([&] { scenery.stage.Draw(); });
    least += time([&] { bare.Draw(); });
    ours += now;
    // Only the stage's drawing counts as the benchmark's time; updating and the bare loop stay out
    // of it.
    state.SetIterationTime(now);
  }
  state.counters["bare_ms"] = least * 1000 / static_cast<double>(state.iterations());
  state.counters["ratio"] = ours / least;
  state.SetLabel("beside a bare loop; aim: a ratio of at most 1.2");
}
// At 6 pixels a side there is 64 times less to fill than at 48, so the cost of each sprite itself
// weighs more.
BENCHMARK(DrawMovingSprites)
    ->ArgName("pixels")
    ->Arg(48)
    ->Arg(6)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tidewheel
