#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "shell/lobby/games/game_asset_provider.h"
#include "shell/lobby/games/game_info.h"

namespace tidewheel::slots {

// In a title's scene: the picture in front of which its best moments are shown.
class TitleStage : public Component {
 public:
  const Sprite& Picture() const { return picture->GetSprite(); }

 private:
  Ref<Image> picture;  // which may change

  BOOST_DESCRIBE_CLASS(TitleStage, (Component), (), (), (picture))
};

// On the backdrop of a screen that all titles have, such as that of a big win: it is that of the title, if
// the title has one.
class TitleStageView : public Component {
  void Created() override;

  Color color{0.6f, 0.55f, 0.68f};  // the title's picture is dimmer there

  BOOST_DESCRIBE_CLASS(TitleStageView, (Component), (), (), (color))
};

// On such a screen, too: all that shows a game here shows the one that is played. Hidden where that has no
// picture.
class TitleEmblem : public Component {
  void Created() override;

  InjectedIfBound<shell::GameInfo> _game;
  Injected<shell::GameAssetProvider> _assets;

  BOOST_DESCRIBE_CLASS(TitleEmblem, (Component), (), (), (_game, _assets))
};

}  // namespace tidewheel::slots
