#include "slots/titles/common/bonus/chest_game.h"
#include "slots/titles/common/modes/free_mode_choice.h"

namespace tidewheel::treasure_choice {

namespace {

// The player chooses one of five treasures for his free spins: the only high symbol that they then have.
class TreasureChoiceGame : public legacy::ChestGame {
  void Started() override {
    ChestGame::Started();
    look->FollowFreeSpins({*this, [this](const Json& event) { return choice->RenderAsync(event); }});
  }

  Ref<legacy::FreeModeChoice> choice;

  BOOST_DESCRIBE_CLASS(TreasureChoiceGame, (legacy::ChestGame), (), (), (choice))
};

}  // namespace

void AddTypes(Types& types) { types.Add<TreasureChoiceGame>(); }

}  // namespace tidewheel::treasure_choice
