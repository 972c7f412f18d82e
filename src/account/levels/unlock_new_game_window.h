#pragma once

#include "engine/animate/animator.h"
#include "engine/controls/button.h"

namespace tidewheel::account {

// Presents a game that the player can play from now on. It closes by itself when its animation is over. The
// NodeViews beside it show the game.
class UnlockNewGameWindowV1 : public Component {
 public:
  static constexpr const char *prefab = "account/unlock_new_game", *nameInLog = "unlock new game";

  void Render(const std::string& gameName);

 private:
  void Created() override;
  Task<> CloseLaterAsync();
  void Close() { GetObject().Destroy(); }

  Ref<Button> closeBtn;
  Ref<Animator> animator;

  BOOST_DESCRIBE_CLASS(UnlockNewGameWindowV1, (Component), (), (), (closeBtn, animator))
};

}  // namespace tidewheel::account
