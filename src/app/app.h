#pragma once

#include <memory>

#include "app/options.h"
#include "engine/content/catalog.h"
#include "engine/content/fault_view.h"
#include "engine/controls/input.h"
#include "engine/draw/display.h"
#include "engine/object/world.h"
#include "engine/platform/audio.h"
#include "engine/platform/folder.h"
#include "engine/platform/preferences.h"
#include "engine/platform/speaker.h"
#include "engine/text/font_set.h"
#include "engine/tween/tweens.h"
#include "engine/ui/stage.h"

namespace tidewheel::app {

// Lets scenes name every component that the game has.
void AddAllTypes(Types& types);

// The folder with the content that came with the program, looked for from where the program lies upwards.
Folder PackagedContent();

// Everything that lives as long as the program does, and the frames. A test makes one, plays, and ends it.
class App {
 public:
  explicit App(const Options& options);
  ~App();
  App(const App&) = delete;

  // Opens the first scene.
  void Start();

  // Frames as time passes, until the player closes the window or somebody asks to quit.
  void Run();
  // One frame: what the player did, the game, the picture. Sleeps until it is time for it.
  void PacedFrame();
  // Frames of the virtual clock as quickly as they can, undrawn, until this holds.
  void RunUntil(const std::function<bool()>& done);
  void Quit() { _quits = true; }
  bool Quits() const { return _quits; }

  const Options& GetOptions() const { return _options; }
  Display& GetDisplay() { return *_display; }
  Input& GetInput() { return *_input; }
  Stage& GetStage() { return *_stage; }

  // What the frames since the last call have cost.
  struct Meter {
    int64_t frames = 0, drawn = 0;
    double update = 0, draw = 0;  // seconds
  };
  Meter TakeMeter() { return std::exchange(_meter, {}); }

 private:
  void Bind();
  void Handle(const InputEvent& event);
  void Measure();

  Options _options;
  AppFolders _folders;
  Loop _loop;
  Tweens _tweens{_loop};
  Types _types;
  std::unique_ptr<Display> _display;
  FontSet _fonts;
  Preferences _preferences;
  std::unique_ptr<ISpeaker> _speaker;
  Owned<Audio> _audio;
  Container _container;
  std::unique_ptr<World> _world;
  std::unique_ptr<Stage> _stage;
  std::unique_ptr<Input> _input;
  Owned<Catalog> _catalog;
  std::unique_ptr<FaultView> _faults;

  std::vector<std::unique_ptr<Loop::Step>> _steps;
  Meter _meter;
  double _frameBegan = 0, _drawBegan = 0;
  bool _quits = false;
};

}  // namespace tidewheel::app
