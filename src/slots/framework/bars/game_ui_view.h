#pragma once

#include "engine/inject/injected.h"
#include "shell/lobby/games/game_info.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::slots {

// Puts the bars into a game's scene that suit the screen, as the player holds it, and the currency: those of
// the VIP games are others.
class GameUiView : public Component {
 public:
  struct UiGroup {
    Ref<Object> bottom, top;  // each may be missing
  };
  const UiGroup& Group() const { return _group; }  // those that are shown

 private:
  void Created() override;
  void Show(bool isLandscape);

  UiGroup landscape, landscapeVip, portrait, portraitVip;
  Injected<shell::GameObjectFactory> _factory;
  Injected<shell::GameInfo> _gameInfo;
  UiGroup _group;

  BOOST_DESCRIBE_CLASS(GameUiView, (Component), (), (),
                       (landscape, landscapeVip, portrait, portraitVip, _factory, _gameInfo))
};
BOOST_DESCRIBE_STRUCT(GameUiView::UiGroup, (), (bottom, top))

}  // namespace tidewheel::slots
