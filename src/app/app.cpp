#include "app/app.h"

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/base/random.h"
#include "engine/platform/sdl_speaker.h"

namespace tidewheel::app {
namespace {

constexpr const char* firstScene = "demo/main";

double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

std::unique_ptr<ISpeaker> MakeSpeaker(const Options& options) {
  if (options.drive) return std::make_unique<SilentSpeaker>();
  return std::make_unique<SdlSpeaker>();
}

}  // namespace

Folder PackagedContent() {
  // The build puts it beside the program.
  return Folder((std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content").string());
}

App::App(const Options& options)
    : _options(options),
      _folders(AppFolders::Find(options.data)),
      _display(std::make_unique<Display>(
          Display::Options{.width = options.width, .height = options.height, .window = !options.drive})),
      _preferences(_folders.data),
      _speaker(MakeSpeaker(options)),
      _audio(MakeOwned<Audio>(*_speaker, _preferences)) {
  if (options.seed) Random::Seed(*options.seed);
  AddAllTypes(_types);
  Bind();
  _world = std::make_unique<World>(_loop, _container);
  _steps.push_back(_loop.Add(Phase::Draw, [this] { _drawBegan = Now(); }));
  _stage = std::make_unique<Stage>(_loop, *_world, *_display, _fonts);
  _steps.push_back(_loop.Add(Phase::Draw, [this] { _display->Present(); }));
  _steps.push_back(_loop.Add(Phase::Draw, [this] { _meter.draw += Now() - _drawBegan; }));
  _input = std::make_unique<Input>(_loop, *_stage, *_display);
  _catalog = MakeOwned<Catalog>(_types, PackagedContent());
  _faults = std::make_unique<FaultView>(_catalog->Faults());
  _stage->SetDrawsFrames(!options.fast);
}

App::~App() {
  _world->SendQuitting();
  _faults.reset();
  _world.reset();
}

void App::Bind() {
  _container.BindInstance(*this);
  _container.BindInstance(_preferences);
  _container.BindInstance(*_audio);
}

void App::Start() {
  _container.Start();
  _catalog->LoadSceneAloneAsync(firstScene).Forget();
}

void App::Handle(const InputEvent& event) {
  switch (event.type) {
    case InputEvent::Type::CloseAsked:
      return Quit();
    case InputEvent::Type::FocusGained:
      return _world->SendFocused(true);
    case InputEvent::Type::FocusLost:
      return _world->SendFocused(false);
    default:
      return _input->Handle(event);
  }
}

void App::Run() {
  while (!_quits) PacedFrame();
}

void App::PacedFrame() {
  double now = Now(), due = _frameBegan + 1.0 / Time::TargetFrameRate();
  if (now < due) {
    std::this_thread::sleep_for(std::chrono::duration<double>(due - now));
    now = Now();
  }
  double passed = _frameBegan ? now - _frameBegan : 1.0 / 60;
  _frameBegan = now;
  double drawn = _meter.draw;
  while (auto event = _display->PollInput()) Handle(*event);
  _loop.Frame(passed);
  _meter.update += Now() - now - (_meter.draw - drawn);
  ++_meter.frames;
}

void App::RunUntil(const std::function<bool()>& done) {
  int64_t frame = Time::Frame();
  double began = Now(), drawn = _meter.draw;
  _loop.RunUntil(done, std::numeric_limits<double>::infinity());
  _meter.update += Now() - began - (_meter.draw - drawn);
  _meter.frames += Time::Frame() - frame;
}

}  // namespace tidewheel::app
