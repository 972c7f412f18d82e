/*
 * Measures what a frame of a slot machine costs inside this process: updating it while the reels
 * turn, the slowest frame of a change of state, drawing it beside a minimal OpenGL loop, and
 * recording it. Every benchmark first builds a Spinning, which starts the app, plays its way to
 * the machine and leaves drawing off, so that frames can then be stepped by hand. Scenes and the
 * loop are reached through globals, so the Spinning has to be there before they are used. Where
 * only a part of the loop's body counts, the benchmark takes the time itself and hands it over.
 */
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <chrono>
#include <optional>

#include "app/driver.h"
#include "net/events/event_queue_runner.h"
#include "slots/framework/spins/spin_flow.h"
#include "slots/legacy/record.h"
#include "slots/titles/thousand_kites/zedurezev_slots.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/tour.h"
#include "video/recording/video_recording_manager.h"

namespace tidewheel::app {
namespace {

// A slot machine with its bars and all that is about it. Its reels turn without end.
class Spinning {
 public:
  // `prepare` is done before they begin to turn.
  explicit Spinning(const std::string& game, void (*prepare)() = nullptr) {
    // Looks up _driver at each call, so the tour goes on working after the second Start has
    // replaced it.
    Tour tour([this](const Json& command) { return _driver->Do(command); });
    Start();
    tour.BecomeARegular();
    // Starts again on the same data folder, so the app comes up with what the first run stored
    // there.
    Start();
    // Goes past Do, which would throw when there is no panel to close.
    _driver->Do(Json::Parse(R"({"do":"tap","on":{"path":"Panel/Close"}})"));  // if there is news
    tour.Pass(1);
    tour.Enter(game);
    Do(R"({"do":"wait","for":{"path":"SpinControls"}})");
    tour.Pass(5);
    // Needs the machine's scene, so it comes after entering, and before the spin so that the reels
    // start in the layout it makes.
    if (prepare) prepare();
    World::Get().ActiveScene().GetContainer().Get<slots::ISlotsGame>().StartSpinAsync().Forget();
    Do(R"({"do":"advance","seconds":1})");
    shownObjects = static_cast<double>(Do(R"({"do":"tree"})")["objects"].Size());
    // From here on Frame only updates; a benchmark that wants pictures draws them itself or turns
    // this on again.
    app->GetStage().SetDrawsFrames(false);
  }
  // The step is fixed, however long the frame took, so the same number of frames is the same
  // stretch of play.
  void Frame() { Loop::Get().Frame(1 / 60.); }

  std::optional<App> app;
  double shownObjects = 0;

 private:
  // The driver refers to the app and so goes first; the old app is gone before a new one opens the
  // same folder.
  void Start() {
    _driver = {};
    app.reset();
    app.emplace(Options{.drive = true, .data = _data.path, .fast = true, .seed = 5, .recording = false});
    app->Start();
    _driver = MakeOwned<Driver>(*app);
    Do(R"({"do":"wait","for":{"path":"TopBar"}})");
    Do(R"({"do":"advance","seconds":3})");
  }

  Json Do(const std::string& command) {
    Json answer = _driver->Do(Json::Parse(command));
    // A step that fails stops the run here, before a wrong scene could be timed.
    if (answer["ok"] != Json(true)) throw std::runtime_error(command + answer.Write());
    return answer;
  }

  TemporaryFolder _data;
  // Declared after app, so it is destroyed before the app it refers to.
  Owned<Driver> _driver;
};

// As in free games with many envelopes, where three columns of each turn.
void ShowFourBoards() {
  // Fills in the record before asking for the layout. It needs a scene with a ZedurezevSlots,
  // which is why only thousand_kites is given it.
  Scene& game = World::Get().ActiveScene();
  game.GetContainer().Get<legacy::GameSessionRecord>().Update(
      Json::Object({{"id", 1}, {"freespins", 5}, {"red_envelopes", 14}}));
  game.FindFirst<thousand_kites::ZedurezevSlots>()->GroupLayout();
}

void SpinningMachine(benchmark::State& state, const char* game, void (*prepare)() = nullptr) {
  Spinning machine(game, prepare);
  const Object& strip = *World::Get().FindByName("Strip");
  float before = strip.LocalPosition().y;
  for (auto _ : state) machine.Frame();
  // Guards against timing reels that stand still. Over 1200 frames the strip has to sink by at
  // least 50000, about 42 a frame, so a smaller number of iterations needs a smaller limit.
  if (strip.LocalPosition().y > before - 50000) state.SkipWithError("the reels stand");
  state.counters["objects"] = machine.shownObjects;
  state.SetLabel("a frame without drawing; aim: under 0.4 ms");
}
BENCHMARK_CAPTURE(SpinningMachine, lucky_harbor, "lucky_harbor")
    ->Iterations(1200)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SpinningMachine, glowcap_grotto, "glowcap_grotto")
    ->Iterations(1200)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SpinningMachine, thousand_kites, "thousand_kites", ShowFourBoards)
    ->Iterations(1200)
    ->Unit(benchmark::kMillisecond);

// The slowest frame from when the curtains close until the state is there.
void ChangeOfState(benchmark::State& state, const char* name) {
  Spinning machine("dragon_playhouse");
  auto change = [&](const char* to) {
    const Json event = Json::Object({{"type", "switch_state"}, {"state", to}});
    auto& runner = World::Get().ActiveScene().GetContainer().Get<net::EventQueueRunner>();
    const Task<> changing = runner.RunAsync(Json::Array({event}));
    std::chrono::duration<double> slowest{};
    // The task only moves on as frames are run, so the loop steps them until it is done and keeps
    // the longest, not the sum.
    while (changing.IsRunning()) {
      const auto began = std::chrono::steady_clock::now();
      machine.Frame();
      slowest = std::max<std::chrono::duration<double>>(slowest, std::chrono::steady_clock::now() - began);
    }
    return slowest.count();
  };
  // One untimed round, so that work done only on a first visit stays out of the figures.
  change(name);
  change("main");
  for (auto _ : state) state.SetIterationTime(std::max(change(name), change("main")));
  state.SetLabel("the slowest frame there and back, without drawing; aim: under 16 ms");
}
// With manual time the result is the mean of the five values handed over, not the length of the
// whole change.
BENCHMARK_CAPTURE(ChangeOfState, bonus, "bonus")
    ->UseManualTime()
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ChangeOfState, ice_wall, "ice_wall")
    ->UseManualTime()
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ChangeOfState, bay_battle, "bay_battle")
    ->UseManualTime()
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ChangeOfState, dragon_nest, "dragon_nest")
    ->UseManualTime()
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);

// The least that has to be done for the triangles that were submitted: to hand them over, and to draw them.
class BareLoop {
 public:
  BareLoop() {
    // The vertex array remembers the attributes and the index buffer, so Draw need only bind it
    // again. Each attribute is tied to the array buffer bound when it is set, so the buffers come
    // first.
    glGenVertexArrays(1, &_array);
    glBindVertexArray(_array);
    glGenBuffers(2, _buffers);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    for (unsigned attribute : {0, 1, 2}) glEnableVertexAttribArray(attribute);
    auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), nullptr);
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, uv)));
    // GL_TRUE scales the bytes to the range 0 to 1, so 255 reaches the shader as 1.0.
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
  }

  void Take(const DrawList& list, const Display& display) {
    // Copies only the first vertexCount vertices, as the list's storage may be longer. Copying and
    // planning happen here to keep them out of the time taken for Draw.
    _vertices.assign(list.vertices.begin(), list.vertices.begin() + list.vertexCount);
    _plan.Make(list, display.Width(), display.Height());
  }
  void Draw() const {
    auto fill = [](GLenum target, const auto& data) {
      glBufferData(target, static_cast<GLsizeiptr>(data.size() * sizeof(data[0])), data.data(),
                   GL_STREAM_DRAW);
    };
    glBindVertexArray(_array);
    // The array buffer binding is not part of the vertex array, so it has to be set again before
    // filling.
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    fill(GL_ARRAY_BUFFER, _vertices);
    fill(GL_ELEMENT_ARRAY_BUFFER, _plan.Indices());
    glUseProgram(_shader.Program());
    glEnable(GL_BLEND);
    // This blending expects colours that are already multiplied by their alpha.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (const DrawPlan::ViewPart& view : _plan.Views()) {
      // The scissor would also limit glClear, so it is off until the view has been cleared.
      glDisable(GL_SCISSOR_TEST);
      if (view.view->clear) glClear(GL_COLOR_BUFFER_BIT);
      glEnable(GL_SCISSOR_TEST);
      glUniformMatrix4fv(_shader.ViewLocation(), 1, GL_TRUE, view.projection.m.data());
      for (size_t i = view.firstStep; i < view.endStep; ++i) {
        const DrawPlan::Step& step = _plan.Steps()[i];
        glScissor(step.box.left, step.box.bottom, step.box.right - step.box.left,
                  step.box.top - step.box.bottom);
        // A step without a texture gets the white pixel, which leaves its colour unchanged when
        // the shader multiplies the two.
        glBindTexture(GL_TEXTURE_2D, (step.texture ? *step.texture : _white).Name());
        // The offset is in bytes: a step that begins at index 6 starts at byte 24.
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(step.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(step.firstIndex * sizeof(uint32_t)));
      }
    }
  }
  const DrawPlan& Plan() const { return _plan; }

 private:
  Shader _shader{"bare", "void main() { result = texture(picture, uv) * color; }"};
  Texture _white{Pixels{1, 1, {255, 255, 255, 255}}};
  std::vector<Vertex> _vertices;
  DrawPlan _plan;
  unsigned _array = 0, _buffers[2];
};

void DrawSpinningMachine(benchmark::State& state, const char* game, void (*prepare)() = nullptr) {
  Spinning machine(game, prepare);
  Stage& stage = machine.app->GetStage();
  // Makes OpenGL objects at once, so it has to come after the machine.
  BareLoop bare;
  auto time = [](const auto& draw) {
    auto began = std::chrono::steady_clock::now();
    draw();
    // Waits for the drawing to be finished, or only the handing over of commands would be timed.
    glFinish();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
  };
  // On the fast clock the frame that first draws a picture paints it; in a game, workers have done that.
  for (int frame = 0; frame < 120; ++frame) {
    machine.Frame();
    stage.Draw();
  }
  glFinish();  // or the first frame that is timed would wait for these
  double ours = 0, least = 0;
  for (auto _ : state) {
    machine.Frame();
    double now = time([&] { stage.Submit(); });
    // Takes the list that Submit has just made, between the two timed parts, so that the copying
    // counts for neither side.
    bare.Take(stage.GetRenderer().Submitted(), machine.app->GetDisplay());
    now += time([&] { stage.GetRenderer().DrawFrame(); });
    least += time([&] { bare.Draw(); });
    ours += now;
    state.SetIterationTime(now);
  }
  state.counters["bare_ms"] = least * 1000 / static_cast<double>(state.iterations());
  // Both sums cover the same frames, so they can be divided as they are. The draws and triangles
  // below are those of the last frame alone.
  state.counters["ratio"] = ours / least;
  state.counters["draws"] = static_cast<double>(bare.Plan().Steps().size());
  state.counters["triangles"] = static_cast<double>(bare.Plan().Indices().size()) / 3;
  state.SetLabel("beside a bare loop; aim: a ratio of at most 1.2");
}
BENCHMARK_CAPTURE(DrawSpinningMachine, lucky_harbor, "lucky_harbor")
    ->UseManualTime()
    ->Iterations(120)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawSpinningMachine, glowcap_grotto, "glowcap_grotto")
    ->UseManualTime()
    ->Iterations(120)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawSpinningMachine, thousand_kites, "thousand_kites", ShowFourBoards)
    ->UseManualTime()
    ->Iterations(120)
    ->Unit(benchmark::kMillisecond);

// By the processor time of this thread, in turns of a second, so that both see the same machine.
void RecordSpinningMachine(benchmark::State& state) {
  Spinning machine("lucky_harbor");
  TemporaryFolder folder;
  auto recorder = MakeOwned<ScreenRecorder>(folder.PathOf("film.mp4"), video::FormatFor({1280, 720}));
  // Spinning left drawing off, but the frames compared here have to be drawn.
  machine.app->GetStage().SetDrawsFrames(true);
  auto read = [](clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
  };
  double waited = 0;  // also for the graphics driver, whose threads are the processor's without a display
  auto frame = [&](bool records) {
    recorder->SetPaused(!records);
    const double work = read(CLOCK_THREAD_CPUTIME_ID), wall = read(CLOCK_MONOTONIC);
    // Sixty steps of 1/60 make a second of play; the results are divided by 60 to give the cost of
    // one frame.
    for (int i = 0; i < 60; ++i) {
      machine.Frame();
      glFinish();
    }
    // Turns with recording add and those without subtract, so each pair leaves the difference: 5
    // ms against 4 ms adds 1 ms.
    waited += (records ? 1 : -1) * (read(CLOCK_MONOTONIC) - wall) / 60;
    return (read(CLOCK_THREAD_CPUTIME_ID) - work) / 60;
  };
  frame(true);
  // The first turn only warms up, and without a partner to subtract it would distort the sum.
  waited = 0;
  for (auto _ : state) {
    const double with = frame(true);
    // The turn with recording is over before the one without begins. Noise can make the difference
    // zero or negative, so the time handed over is kept just above zero.
    state.SetIterationTime(std::max(1e-9, with - frame(false)));
  }
  state.counters["wall_ms"] = waited * 1000 / static_cast<double>(state.iterations());
  state.SetLabel("what recording adds to a drawn frame; aim: under 1 ms");
}
BENCHMARK(RecordSpinningMachine)->UseManualTime()->Iterations(4)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tidewheel::app
