#pragma once

#include "engine/animate/animator.h"
#include "shell/resources/game_object_factory.h"
#include "slots/framework/game_data_source.h"
#include "slots/framework/offers/offer_window.h"

// More play for the bet that has just ended: free spins, or rounds.
namespace tidewheel::slots {

class ReFreeManager : public Scoped {
 public:
  ReFreeManager(account::CurrentUser& user, GameDataSource& game, shell::GameObjectFactory& objects)
      : _user(user), _game(game), _objects(objects) {}

  // Whether the player has bought it: he has to have its price and the bet that comes with it.
  Task<bool> AskReFree(net::BalanceData bet);

 private:
  account::CurrentUser& _user;
  GameDataSource& _game;
  shell::GameObjectFactory& _objects;
};

class ReSpinManager : public Scoped {
 public:
  ReSpinManager(account::CurrentUser& user, GameDataSource& game, shell::GameObjectFactory& objects,
                const shell::GameInfo& gameInfo)
      : _user(user), _game(game), _objects(objects), _gameInfo(gameInfo) {}

  // The same; each of its rounds costs the bet.
  Task<bool> AskReSpin(net::CurrencyType betType);

 private:
  account::CurrentUser& _user;
  GameDataSource& _game;
  shell::GameObjectFactory& _objects;
  const shell::GameInfo& _gameInfo;
};

// Offers rounds, beside somebody from the game.
class ReSpinWindow : public OfferWindow {
 public:
  static constexpr const char* prefab = "slots/offers/re_spin";

  struct GameRoleAniPair {
    std::string gameName, aniName;
  };
  void ShowRole(std::string_view gameName);

 private:
  Ref<Animator> roleAni;
  std::vector<GameRoleAniPair> gameRoleAniPairs;  // for all others, "default"

  BOOST_DESCRIBE_CLASS(ReSpinWindow, (OfferWindow), (), (), (roleAni, gameRoleAniPairs))
};
BOOST_DESCRIBE_STRUCT(ReSpinWindow::GameRoleAniPair, (), (gameName, aniName))

}  // namespace tidewheel::slots
