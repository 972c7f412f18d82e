#pragma once

#include "engine/animate/animator.h"
#include "engine/ui/graphics/text.h"
#include "shell/resources/game_object_factory.h"
#include "slots/framework/wins/super_win_show.h"
#include "slots/framework/wins/win_shows.h"

namespace tidewheel::slots {

// The show that titles have unless they bring their own: after its introduction, the pictures of the throwing
// effect fly in bursts of one interval each.
class NewSuperWin : public SuperWinShow {
 public:
  static constexpr const char* prefab = "slots/wins/super_win";

 private:
  void SetPrize(const Sprite& prize, net::CurrencyType) override;
  TweenSequence RenderAnimation(const std::string& kind, float duration) override;

  Ref<Text> _amount;
  Ref<Animator> _winAnimator;  // gets the trigger "big" or "mega"

  BOOST_DESCRIBE_CLASS(NewSuperWin, (SuperWinShow), (), (), (_amount, _winAnimator))
};

// Lets developers see both shows, in the scene "slots/super_win_demo".
class NewSuperWinDemo : public Component {
 public:
  void ShowBigWin() { Show(&NewSuperWin::RenderBigWin, 30); }
  void ShowMegaWin() { Show(&NewSuperWin::RenderMegaWin, 50); }

 private:
  void Show(SuperWinShow::Kind render, float ratio);

  Ref<NewSuperWin> show;  // a template

  BOOST_DESCRIBE_CLASS(NewSuperWinDemo, (Component), (ShowBigWin, ShowMegaWin), (), (show))
};

class SuperWinRendererDefault : public ISuperWinRenderer, public Scoped {
 public:
  SuperWinRendererDefault(shell::GameObjectFactory& objects, BetManager& bet, GameDataSource& game)
      : _objects(objects), _bet(bet), _game(game) {}

  Task<> RenderMegaWin(int64_t win) override { return Render(win, &NewSuperWin::RenderMegaWin); }
  Task<> RenderBigWin(int64_t win) override { return Render(win, &NewSuperWin::RenderBigWin); }

 private:
  Task<> Render(int64_t win, SuperWinShow::Kind kind);

  shell::GameObjectFactory& _objects;
  BetManager& _bet;
  GameDataSource& _game;
};

class WinBoostRendererEmpty : public IWinBoostRenderer, public Scoped {
 public:
  Task<> RenderWinBoost(int) override { co_return; }
};

}  // namespace tidewheel::slots
