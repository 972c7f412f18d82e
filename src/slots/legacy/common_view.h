#pragma once

#include "slots/framework/common_popups.h"
#include "slots/framework/spins/spin_flow.h"
#include "slots/legacy/machine/slots.h"

namespace tidewheel::legacy {

// The games within a game, by the "game_type" of the event that begins one. Titles add theirs.
class BonusGames : public Scoped {
 public:
  // It ends when the player has played it.
  using Game = Handler<void(Json event)>;
  void Register(std::string gameType, Game game) { _games[std::move(gameType)] = std::move(game); }
  const Game* Find(std::string_view gameType) const;

 private:
  std::map<std::string, Game, std::less<>> _games;
};

// The common announcement of a bonus game, with the pauses before and after it.
Task<> AnnounceBonusAsync(Ref<slots::BonusGameCommonUI::Factory> announcement);

class CommonView : public slots::ICommonView, public Scoped {
 public:
  CommonView(slots::GameDataSource& game, const BonusGames& bonusGames,
             slots::FreeSpinBeginCommonUI::Factory& freeSpinBegin,
             slots::FreeSpinOrBonusGameEndCommonUI::Factory& freeSpinEnd,
             slots::BonusGameCommonUI::Factory& bonus)
      : _game(game),
        _bonusGames(bonusGames),
        _freeSpinBegin(freeSpinBegin),
        _freeSpinEnd(freeSpinEnd),
        _bonus(bonus) {}

  // The machine whose scatters play when free spins begin.
  void SetSlots(Slots* machine) { _machine = machine; }

  Task<> RenderFreeSpinBegin(Json event) override;
  Task<> RenderMoreFreeSpin(Json event) override { return RenderFreeSpinBegin(std::move(event)); }
  Task<> RenderFreeSpinEnd(Json event) override;
  Task<> RenderBonusGame(Json event) override;

 private:
  Ref<Slots> _machine;
  slots::GameDataSource& _game;
  const BonusGames& _bonusGames;
  slots::FreeSpinBeginCommonUI::Factory& _freeSpinBegin;
  slots::FreeSpinOrBonusGameEndCommonUI::Factory& _freeSpinEnd;
  slots::BonusGameCommonUI::Factory& _bonus;
};

// Tells the common screens which machine is meant. Of several, the one that was created last counts.
class MachineController : public Component {
 protected:
  void Created() override;

  Ref<Slots> slots;  // none: the one on its own object

 private:
  InjectedIfBound<CommonView> _commonView;

  BOOST_DESCRIBE_CLASS(MachineController, (Component), (), (slots), (_commonView))
};

}  // namespace tidewheel::legacy
