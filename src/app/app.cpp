/*
 * Puts the program together and drives its frames. The constructor builds what outlives a reboot,
 * such as the display, the sound, the world and the platform's services; the launcher calls back
 * at each start of the game to bind the server and the game's own services. Frames go through
 * Measure, either on the real clock with sleeps between them or, with `fast`, without waiting and
 * without a drawing step. Measure and the drawing step add to the same sums, which TakeCost
 * averages and clears.
 */
#include "app/app.h"

#include <ctime>
#include <filesystem>
#include <limits>
#include <thread>

#include "core/device.h"
#include "core/text/localize_manager.h"
#include "engine/base/random.h"
#include "engine/content/fault_view.h"
#include "engine/content/remote_content.h"
#include "engine/panels/panel_ui.h"
#include "engine/platform/kept_folder.h"
#include "engine/platform/own_key.h"
#include "engine/platform/sdl_speaker.h"
#include "engine/platform/url_opener.h"
#include "engine/web/network.h"
#include "engine/web/web_client.h"
#include "engine/web/web_socket.h"
#include "net/calls/cipher_keys.h"
#include "net/channel/action_cable_manager.h"
#include "net/server_settings.h"
#include "net/session/game_remote_api_other.h"
#include "shell/app_info.h"
#include "shell/bridges/simulated/simulated_phone.h"
#include "video/recording/video_recording_manager.h"

namespace tidewheel::app {
namespace {

constexpr const char* version = "1.0.0";
constexpr int apiVersion = 2;  // of the game server

double Seconds(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}
// Goes on while the machine sleeps, as the server's time does.
double Now() { return Seconds(CLOCK_BOOTTIME); }
// Of this thread: whatever else keeps the machine busy is not the game's cost.
double Work() { return Seconds(CLOCK_THREAD_CPUTIME_ID); }

std::unique_ptr<Display> OpenDisplay(const Options& options) {
  Display::Options display{.width = options.width, .height = options.height, .window = !options.drive};
  try {
    return std::make_unique<Display>(display);
  } catch (const std::runtime_error& failure) {
    if (options.drive) throw;
    throw std::runtime_error(std::string("The game can't open its window: ") + failure.what() +
                             ".\nWith --drive it needs none, and is played by commands.");
  }
}

std::unique_ptr<ISpeaker> MakeSpeaker(const Options& options) {
  if (options.drive) return std::make_unique<SilentSpeaker>();
  return std::make_unique<SdlSpeaker>();
}

// A cabinet keeps its scores under the same keys as the app, and would pay out the player's balance.
AppFolders FindFolders(const Options& options) {
  AppFolders folders = AppFolders::Find(options.data);
  // Only the default folder is divided; one that was given with --data is used as it is, for a
  // cabinet too.
  if (options.cabinet && options.data.empty()) folders.data = folders.data.Within("cabinet");
  return folders;
}

// Each writes all that it keeps, and two would undo each other's.
std::shared_ptr<void> KeepData(const AppFolders& folders) {
  if (std::shared_ptr<void> kept = KeepFolder(folders.data)) return kept;
  throw std::runtime_error(
      "Tidewheel is running already.\nWith --data DIR it opens once more, for the player of that folder.");
}

// What the build puts beside the program.
Folder ProgramFolder() {
  // The link leads to the running executable, so the folder is found whatever the working
  // directory is.
  return Folder(std::filesystem::read_symlink("/proc/self/exe").parent_path().string());
}

}  // namespace

Folder PackagedContent() { return ProgramFolder().Within("content"); }

// The initializers run in the order in which the header declares the members. The data folder is
// claimed before the preferences and the server get it, so a second program on the same folder
// throws before it has made either.
App::App(const Options& options, Folder content, std::function<void(Container& game)> install)
    : _options(options),
      _folders(FindFolders(options)),
      _keepsData(KeepData(_folders)),
      _display(OpenDisplay(options)),
      _preferences(_folders.data),
      _speaker(MakeSpeaker(options)),
      _audio(MakeOwned<AudioManager>(*_speaker, _preferences)),
      _server(options.cabinet ? MakeOwned<GameServer>()
                              : MakeOwned<GameServer>(options.server, content, _folders.data, options.seed)) {
  if (options.seed) Random::Seed(*options.seed);
  SetPlayer(_preferences, {});
  if (options.recording) video::SetIsRecordingEnabled(_preferences, *options.recording);
  AddAllTypes(_types);
  _world = std::make_unique<World>(_loop, _container);
  _stage = std::make_unique<Stage>(_loop, *_world, *_display, _fonts);
  _stage->SetDrawsFrames(false);
  _stage->SetLayers({"Default", "Screen"});  // the second covers all else, windows too
  if (!options.fast) {
    _drawing = _loop.Add(Phase::Draw, [this] {
      double work = Work();
      _spent.draw += Draw();
      ++_drawn;
      // Measure counts the whole frame, this step included, so the thread's work on drawing is
      // taken off again here: 5 ms in all with 2 ms of drawing leaves 3 ms for `update`.
      _spent.update -= Work() - work;
    });
  }
  _input = std::make_unique<Input>(_loop, *_stage, *_display);
  _panels = RunPanelsIn(_loop);
  // Taken now, because the next line moves `content` away.
  std::string texts = content.PathOf("texts");
  BindPlatform(std::move(content));
  _utils.emplace(_container, std::move(texts));
  const core::LocalizeManager& language = core::Utils::LocalizeManager();
  _letterForms = language.CurrentLanguageObservable().Subscribe(
      [&](core::GameLanguage) { _fonts.SetLanguage(language.CurrentLanguageCode()); });
  _launcher = MakeOwned<shell::Launcher>(shell::Launcher::Game{.firstScene = options.scene,
                                                               .install =
                                                                   [this, install](Container& game) {
                                                                     BindServer();
                                                                     if (_options.dev)
                                                                       game.Bind<FaultView>().AtStart();
                                                                     install(game);
                                                                   },
                                                               .quit = [this] { Quit(); }});
}

// The world is told of the end while everything still stands. It is then reset by hand, after the
// launcher, because by the order of the members it would outlive the stage, the input, the catalog
// and the utils, which are declared after it.
App::~App() {
  _world->SendQuitting();
  _launcher = {};
  _world.reset();
}

// What outlives reboots. All of it is the app's own, or a part of the machine.
void App::BindPlatform(Folder content) {
  _container.BindValue(shell::AppInfo{version, ProgramFolder().Read("GitCommitHash").value_or("")});
  _container.BindValue(core::Device::Read());
  _container.BindValue(_folders);
  _container.BindInstance(_preferences);
  // The desktop's keyring is opened only for the default data folder. A game with a folder of its
  // own gets null in its place.
  _container.BindFrom<Secrets>([this](Container&) {
    return &_secrets.emplace(_folders.data, _options.data.empty() ? OpenDesktopKeyring() : nullptr);
  });
  _container.BindInstance(*_audio);
  shell::InstallSimulatedPhone(_container, AppFolders::FindPictures(_options.data));
  _container.Bind<WebClient>().As<IWebClient>();
  _container.Bind<WebSocket>().As<IWebSocket>();
  if (_options.drive) {
    _container.Bind<SimulatedUrlOpener>().As<IUrlOpener>();
  } else {
    _container.Bind<UrlOpener>().As<IUrlOpener>();
  }
  if (IsAlone()) {
    _container.Bind<SimulatedNetwork>().As<INetwork>();
  } else {
    _container.Bind<Network>().As<INetwork>();
  }

  _container.Bind<RemoteContent>();
  _container.BindValue(_folders.cache.Within("content")).For<RemoteContent>();
  _catalog = MakeOwned<Catalog>(_types, std::move(content), &_container.Get<RemoteContent>());
  if (!_options.fast) _catalog->PaintAhead();
  if (_options.dev) _catalog->WatchFiles();
  _container.BindInstance(*_catalog);

  _container.BindValue(net::GameApiVersion{apiVersion});
  Json settings = _catalog->GetData("server/settings");
  _container.BindValue(FromJson<net::CipherKeys>(settings));
  _container.BindValue(FromJson<net::ActionCableManager::Settings>(settings));
}

// For each start of the game: it may have had no room before.
void App::BindServer() {
  _server->Open();
  net::ServerSettings::Values server{
      .url = _server->Url(), .name = _server->Name(), .apiVersion = apiVersion};
  if (IsAlone()) server.probeUrl = server.url;  // it can be reached from everywhere
  _container.BindValue(server);
}

void App::Start() {
  _container.Start();
  // Done before the launcher starts, so the first scene already finds the client and the socket
  // set up for `fast`.
  if (_options.fast) {
    _server->TellTime(_container.Get<WebClient>());
    _container.Get<WebSocket>().HoldUntilRead();
  }
  _launcher->Start();
}

void App::Handle(const InputEvent& event) {
  switch (event.type) {
    case InputEvent::Type::CloseAsked:
      return Quit();
    case InputEvent::Type::Paused:
      return SetPaused(true);
    case InputEvent::Type::Resumed:
      return SetPaused(false);
    case InputEvent::Type::FocusGained:
      return _world->SendFocused(true);
    case InputEvent::Type::FocusLost:
      _world->SendFocused(false);
      return _input->Handle(event);
    default:
      return _input->Handle(event);
  }
}

void App::SetPaused(bool paused) {
  // The exchange gives the old value, so a second Paused in a row sends nothing to the world.
  if (std::exchange(_isPaused, paused) != paused) _world->SendPaused(paused);
}

void App::TakeInput() {
  while (auto event = _display->PollInput()) Handle(*event);
}

void App::Run() {
  RunUntil([] { return false; });
}

void App::RunUntil(const std::function<bool()>& done) {
  // Input is taken first, so that a wish to quit which has just come in counts at once; `done`
  // isn't asked any more after that.
  auto ends = [&] {
    TakeInput();
    return _quits || done();
  };
  if (_options.fast) {
    Measure([&] { _loop.RunUntil(ends, std::numeric_limits<double>::infinity()); });
  } else {
    while (!ends()) Frame();
  }
}

void App::Frame() {
  if (_options.fast) return Measure([&] { _loop.Advance(1.0 / 60); });
  // At 60 frames a second, a frame begun at 100.000 makes the next one due at about 100.017, so at
  // 100.010 this sleeps for some 7 ms. A late frame doesn't sleep, and its whole delay goes into
  // `passed`. Before the first frame `_frameBegan` is 0, and 1/60 stands in for the time passed.
  double now = Now(), due = _frameBegan + 1.0 / Time::TargetFrameRate();
  if (now < due) {
    std::this_thread::sleep_for(std::chrono::duration<double>(due - now));
    // Read again, since a sleep can last longer than asked.
    now = Now();
  }
  double passed = _frameBegan ? now - _frameBegan : 1.0 / 60;
  _frameBegan = now;
  Measure([&] { _loop.Frame(passed); });
}

// Frames are counted by the change of Time::Frame and not by calls, because with `fast` RunUntil
// runs all its frames within one call.
template <class Frames>
void App::Measure(const Frames& run) {
  int64_t frame = Time::Frame();
  double began = Work();
  run();
  _spent.update += Work() - began;
  _frames += Time::Frame() - frame;
}

// Measured in real time, unlike `update`, so waiting inside Present counts too.
double App::Draw() {
  double began = Now();
  _stage->Draw();
  _display->Present();
  return Now() - began;
}

App::Cost App::TakeCost() {
  if (_drawn == 0) {
    Draw();  // takes its pictures over, which only happens once
    // Assigned, where the drawing step adds: the second drawing alone is the cost.
    _spent.draw = Draw();
    _drawn = 1;
  }
  // With no frame since the last call, `update` is 0 instead of a division by zero. With 0.3 s
  // spent over 60 frames it is 0.005.
  Cost mean{_frames ? _spent.update / static_cast<double>(_frames) : 0,
            _spent.draw / static_cast<double>(_drawn)};
  _spent = {};
  _frames = _drawn = 0;
  return mean;
}

}  // namespace tidewheel::app
