#include "slots/titles/common/bonus/chest_game.h"
#include "slots/titles/common/modes/free_mode_choice.h"

namespace tidewheel::treasure_choice {

namespace {

// The player chooses one of five treasures for his free spins: the only high symbol that they then have.
class TreasureChoiceGame : public legacy::ChestGame {
  void Started() override {
    ChestGame::Started();
    look->FollowFreeSpins({*this, [this](const Json& event) { return RenderFreeSpinBegin(event); }});
  }

  // Who still has some gets more of the same.
  Task<> RenderFreeSpinBegin(const Json& event) {
    const bool areMore = event["type"].Text() == "free_respin" && _game->SpinResult().FreeSpins() > 0;
    return areMore ? _commonView->RenderMoreFreeSpin(event) : choice->RenderAsync(event);
  }

  Ref<legacy::FreeModeChoice> choice;
  Injected<slots::GameDataSource> _game;
  Injected<slots::ICommonView> _commonView;

  BOOST_DESCRIBE_CLASS(TreasureChoiceGame, (legacy::ChestGame), (), (), (choice, _game, _commonView))
};

}  // namespace

void AddTypes(Types& types) { types.Add<TreasureChoiceGame>(); }

}  // namespace tidewheel::treasure_choice
