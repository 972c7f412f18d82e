#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/alpha_group.h"
#include "slots/framework/game_data_source.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/panels/counter_panels.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::neon_encore {

// A game within the game, in a window over the reels. The server has decided it before; the player sets its
// pace. What each prize adds to the meter shows when it is revealed.
class ZandrellesBonusWindow : public Component {
 public:
  // Plays it, and ends when the window has closed: that it does on every way out.
  Task<> Render(Json event);

 protected:
  virtual Task<> Play(Json event) = 0;
  virtual void Restore() {}  // all is as before the game

  int64_t RealWin(const Json& event, std::string_view key) const;  // at the player's bet; 0 without one

  std::string soundEvent;  // when it opens
  Injected<slots::GameDataSource> _gameDataSource;

 private:
  void OpenOrClose(bool open);

  Ref<AlphaGroup> _canvasGroup;  // none: it is shown and hidden itself

  BOOST_DESCRIBE_CLASS(ZandrellesBonusWindow, (Component), (), (soundEvent, _gameDataSource), (_canvasGroup))
};

}  // namespace tidewheel::neon_encore
