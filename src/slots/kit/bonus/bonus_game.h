#pragma once

#include <map>

#include "shell/resources/game_object_factory.h"
#include "slots/legacy/common_view.h"

namespace tidewheel::legacy {

// A game within the game, in a window of its own that is made for each event.
class BonusGame : public Component {
 public:
  // Shows the window of this name, and ends 0.8 s after that has gone. One that can't be had, or can't begin,
  // is logged.
  static Task<> RenderAsync(Ref<shell::GameObjectFactory> objects, std::string name, Json event);

 protected:
  virtual void Setup() {}            // its event is there
  void RenderEnd(double delay = 3);  // it goes after so many seconds

  Json resultData;

  BOOST_DESCRIBE_CLASS(BonusGame, (Component), (), (), ())
};

// Puts such windows into the scene's BonusGames, but for types that the title has a game of its own for.
class BonusGameWindows : public Component {
  void Created() override;

  std::map<std::string, std::string> windows;  // by "game_type"
  Injected<BonusGames> _games;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(BonusGameWindows, (Component), (), (), (windows, _games, _objects))
};

// Tells the game, if there is one, that the player has chosen something in a bonus, or his free spins.
void RaiseBonusOrFreeSelected();

// An amount for a label that draws it from sprites: each character by its place among the glyphs.
std::string AmountAsSprites(std::string_view amount, std::string_view glyphs = "0123456789,");

}  // namespace tidewheel::legacy
