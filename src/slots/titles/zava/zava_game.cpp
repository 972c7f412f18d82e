#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "net/events/event_handle_method_map.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/common_view.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::zava {

namespace {

using legacy::SetActive;

// Its bonus: coins rain out of the treasure box, and the player picks among twelve. Its reels are
// TreasureSlots.
class ZavaGame : public Component {
 public:
  void HideEffect() { SetActive(BonusEffects, false); }

 private:
  void Started() override {
    _events->Register("bonus_game", {*this, [this](const Json& event) { return RenderBonusGame(event); }});
  }

  Task<> RenderBonusGame(Json event) {
    co_await legacy::AnnounceBonusAsync(*_factory);
    SetActive(BonusEffects, true);
    SetActive(tresurebox, false);
    InitlizeFallingCoins();
    co_await Seconds(5);
    co_await RenderShower();
    co_await legacy::BonusGame::RenderAsync(*_objects, "ZavaPickingBonusGame", event).WhenEnded();
    SetActive(tresurebox, true);
    HideEffect();
    co_await Seconds(0.3);
  }

  void InitlizeFallingCoins() {
    for (const Ref<Object>& coin : Coins) {
      coin->SetPosition(EffectTresurebox->Position());
      coin->SetLocalScale({0.01f, 0.01f, 1});
    }
  }

  TweenSequence RenderShower() {
    TweenSequence shower = MakeSequence();
    for (size_t i = 0; i < Coins.size(); ++i) {
      shower.Insert(0, TweenPosition(Coins[i], topPos->Position(), 1).SetEase(Ease::OutQuad))
          .Insert(1, TweenPosition(Coins[i], CoinsDestination.at(i)->Position(), 1).SetEase(Ease::InQuad))
          .Insert(0, TweenScale(Coins[i], Vector3(1, 1, 1), 2));
    }
    return shower;
  }

  legacy::Objects Coins, CoinsDestination;
  Ref<Object> EffectTresurebox, topPos;  // where they start, and the top of their arcs
  Ref<Object> tresurebox;                // beside the reels, while there is no bonus
  Ref<Object> BonusEffects;
  Injected<slots::BonusGameCommonUI::Factory> _factory;
  Injected<shell::GameObjectFactory> _objects;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(ZavaGame, (Component), (HideEffect), (),
                       (Coins, CoinsDestination, EffectTresurebox, topPos, tresurebox, BonusEffects, _factory,
                        _objects, _events))
};

}  // namespace

void AddTypes(Types& types) { types.Add<ZavaGame>(); }

}  // namespace tidewheel::zava
