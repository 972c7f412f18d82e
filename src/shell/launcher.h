#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/inject/container.h"

namespace tidewheel::shell {

// Starts the game when the app opens, and starts it anew when that is asked for. Each time it gets services
// of its own, whose container is the parent of every scene's; they can use those of core::Utils, which stay.
class Launcher : public Scoped {
 public:
  struct Game {
    std::string firstScene;                        // its key
    std::function<void(Container& game)> install;  // binds the services
    std::function<void()> quit;                    // ends the app
  };
  explicit Launcher(Game game) : _game(std::move(game)) {}
  ~Launcher() override;

  // Between frames only.
  void Start();
  // At the beginning of the next frame, ends all scenes, what lasts beyond them, and all services, and
  // starts.
  void Reboot();
  const std::string& FirstScene() const { return _game.firstScene; }
  void Quit() { _game.quit(); }

 private:
  Game _game;
  std::unique_ptr<Container> _services;
  bool _isRebooting = false;
};

}  // namespace tidewheel::shell
