/*
 * Times the end of a freeze, and gives the hit processor the multiplier of same-type bombs. Both
 * hang on the game's events or hooks and end with their component.
 */
#include "fishing/fish/bomb_rules.h"

#include "engine/task/waits.h"
#include "fishing/fish/fish_extensions.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void FreezeBombRecover::Created() {
  Game().EvtFreezeBombActive.Subscribe([this] { RecoverLaterAsync().Forget(); }).EndWith(*this);
}

Task<> FreezeBombRecover::RecoverLaterAsync() {
  co_await Seconds(Defines::FreezeBombTime);
  Recover();
}

void FreezeBombRecover::Recover() {
  // Cleared before the event, so that its listeners already find the game running.
  Game().IsMainProcessPause = false;
  Game().EvtFreezeBombDeactive.Raise();
}

void Module_FishTypeBomb2::Started() {
  auto multiply = [](Player&, Bullet&, Fish& fish,
                     Fish& causer) -> std::optional<HitProcessor::OperatorOddFix> {
    // The causer is asked first, so its multiplier wins if both are such bombs. A bomb without
    // FishEx_OddsMulti counts once, and other fish get no operator.
    for (const Fish* bomb : {&causer, &fish}) {
      if (bomb->HittableTypeS != "SameTypeBomb") continue;
      const auto* multi = bomb->GetObject().Get<FishEx_OddsMulti>();
      return {{HitProcessor::Operator::LastModule, multi ? multi->OddsMulti : 1}};
    }
    return {};
  };
  Game().Hits.AddFunc_Odd(*this, multiply, multiply);
}

}  // namespace tidewheel::fishing
