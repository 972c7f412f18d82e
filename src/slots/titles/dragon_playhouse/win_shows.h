/*
 * Declares the win shows that ZuvSlotsGame binds to their interfaces. One renderer answers big and
 * mega wins with copies of a prefab; the other is taken by the manager of states and runs before a
 * transition.
 */
#pragma once

#include "engine/particles/particles.h"
#include "engine/ui/graphics/text.h"
#include "slots/framework/common_popups.h"
#include "slots/framework/wins/super_win_show.h"
#include "slots/framework/wins/win_shows.h"
#include "slots/titles/dragon_playhouse/states.h"

namespace tidewheel::dragon_playhouse {

// Prizes in three dimensions rain on the stage.
class ZuvSuperWin : public slots::SuperWinShow {
 private:
  // Gems and coins differ in mesh and size as well as in the sprite.
  void SetPrize(const Sprite& prize, net::CurrencyType currencyType) override;
  // The kind is "big" or "mega"; it selects the title, and with "_win" added it names the sound.
  TweenSequence RenderAnimation(const std::string& kind, float duration) override;

  Ref<Object> bigWinTitle, megaWinTitle;
  Ref<Text> amount;
  // It comes on top of the duration, so a longer delay makes the whole show longer.
  float soundDelay = 0;  // seconds

  BOOST_DESCRIBE_CLASS(ZuvSuperWin, (slots::SuperWinShow), (), (),
                       (bigWinTitle, megaWinTitle, amount, soundDelay))
};

// Makes one for each big win.
class ZuvSuperWinRenderer : public slots::ISuperWinRenderer, public Scoped {
 public:
  ZuvSuperWinRenderer(const Ref<ZuvSuperWin>& prefab, slots::BetManager& bet, slots::GameDataSource& game)
      : _superWinPrefab(prefab), _bet(bet), _game(game) {}

  // Both kinds take the same path and differ just in the method that is run on the copy.
  Task<> RenderMegaWin(int64_t win) override { return Render(win, &ZuvSuperWin::RenderMegaWin); }
  Task<> RenderBigWin(int64_t win) override { return Render(win, &ZuvSuperWin::RenderBigWin); }

 private:
  // Makes the copy during the call itself; the task that it returns ends when the copy is
  // destroyed.
  Task<> Render(int64_t win, ZuvSuperWin::Kind kind);

  // A template, copied for each show.
  Ref<ZuvSuperWin> _superWinPrefab;
  // Held by reference, so both must outlive this renderer.
  slots::BetManager& _bet;
  slots::GameDataSource& _game;
};

// On the way back to the main state, all that the bet has won is counted up.
class ZuvWinningRenderer : public IWinningRenderer, public Scoped {
 public:
  ZuvWinningRenderer(slots::FreeSpinOrBonusGameEndCommonUI::Factory& windows, slots::GameDataSource& game)
      : _windows(windows), _game(game) {}

  // Opens its window only if toState is "main", and ends when that window is done.
  Task<> RenderWinning(std::string fromState, std::string toState) override;

 private:
  // These too are references to objects that must live longer than the renderer.
  slots::FreeSpinOrBonusGameEndCommonUI::Factory& _windows;
  slots::GameDataSource& _game;
};

}  // namespace tidewheel::dragon_playhouse
