#pragma once

#include <functional>
#include <memory>

#include "app/game_server.h"
#include "app/options.h"
#include "core/utils.h"
#include "engine/content/catalog.h"
#include "engine/controls/touch/input.h"
#include "engine/draw/display.h"
#include "engine/object/world.h"
#include "engine/platform/audio_manager.h"
#include "engine/platform/folder.h"
#include "engine/platform/preferences.h"
#include "engine/platform/secrets.h"
#include "engine/platform/speaker.h"
#include "engine/text/font_set.h"
#include "engine/tween/tweens.h"
#include "engine/ui/stage.h"
#include "shell/launcher.h"

namespace tidewheel::app {

// Lets scenes name every component that the game has.
void AddAllTypes(Types& types);
// Binds the services of all folders: those of the game from its start to its end, or to a reboot.
void InstallAll(Container& game);

// The content that came with the program.
Folder PackagedContent();

// Everything that lives as long as the program does, and the frames. A test makes one, plays, and ends it.
class App {
 public:
  // `install` binds the services of each start.
  explicit App(const Options& options, Folder content = PackagedContent(),
               std::function<void(Container& game)> install = InstallAll);
  ~App();
  App(const App&) = delete;

  // Opens the first scene.
  void Start();

  // Frames until the player closes the window or somebody asks to quit.
  void Run();
  // Frames until this holds, which is asked before each. Ends without it when the game is to quit.
  void RunUntil(const std::function<bool()>& done);
  // One frame. On the real clock, sleeps until it is time for it.
  void Frame();
  // What the window system has to tell, without a frame: the wish to end the game, too.
  void TakeInput();

  void Quit() { _quits = true; }
  bool Quits() const { return _quits; }
  // The player turns to another app, and comes back. The frames go on.
  void SetPaused(bool paused);

  const Options& GetOptions() const { return _options; }
  Types& GetTypes() { return _types; }
  Display& GetDisplay() { return *_display; }
  Input& GetInput() { return *_input; }
  ISpeaker& GetSpeaker() { return *_speaker; }
  Stage& GetStage() { return *_stage; }
  GameServer& GetServer() { return *_server; }
  // What there is besides the game: see BindPlatform.
  Container& GetPlatform() { return _container; }

  // What a frame costs, in seconds: the mean of those since the last call. `update` is the work of the main
  // thread without drawing. Where frames go by undrawn, one is drawn now for its cost.
  struct Cost {
    double update = 0, draw = 0;
  };
  Cost TakeCost();

 private:
  void BindPlatform(Folder content);
  void BindServer();
  // Needs nobody but the server.
  bool IsAlone() const { return _options.drive || _options.server.empty(); }
  void Handle(const InputEvent& event);
  double Draw();  // gives how long it took
  template <class Frames>
  void Measure(const Frames& run);

  Options _options;
  AppFolders _folders;
  std::shared_ptr<void> _keepsData;
  Loop _loop;
  Tweens _tweens{_loop};
  Types _types;
  std::unique_ptr<Display> _display;
  FontSet _fonts;
  Preferences _preferences;
  std::optional<Secrets> _secrets;  // read when they are first needed
  std::unique_ptr<ISpeaker> _speaker;
  Owned<AudioManager> _audio;
  Owned<GameServer> _server;
  Container _container;
  std::unique_ptr<World> _world;
  std::unique_ptr<Stage> _stage;
  std::unique_ptr<Input> _input;
  Owned<Catalog> _catalog;
  std::optional<core::Utils> _utils;
  Subscription _letterForms;  // they follow the language
  Owned<shell::Launcher> _launcher;
  std::unique_ptr<Loop::Step> _drawing, _panels;

  bool _quits = false, _isPaused = false;
  double _frameBegan = 0;
  int64_t _frames = 0, _drawn = 0;
  Cost _spent;  // by these
};

}  // namespace tidewheel::app
