#include "table/table_types.h"

#include "engine/object/scene_reader.h"
#include "shell/scenes/game_leave_manager.h"
#include "table/entrance.h"
#include "table/roads/roads.h"
#include "table/round_state.h"
#include "table/synchronizer.h"

namespace tidewheel::table {
namespace {

// In the table's scene, beside the room's installer.
class TableInstaller : public Component, public Installer {
 public:
  void Install(Container& scene) override {
    shell::InstallGameSession(scene);
    scene.Bind<RoadData>().AtStart();
  }

  BOOST_DESCRIBE_CLASS(TableInstaller, (Component), (), (), ())
};

}  // namespace

void AddTableTypes(Types& types) {
  types.Add<ActiveSqueezableCard, BaccaratDealer, BaccaratEntranceTemp, BaccaratHand, BaccaratSynchronizer,
            BeadRoad, BetArea, BetAreasController, BetController, BetInitializer, BetRenderer, BigRoad,
            BonusText, Card, CardPool, CardSqueezeController, Chip, ChipBox, ChipPool, FakeCard, FakeCardPool,
            GameStateController, LegacyEventsConverter, Paper, PassiveSqueezableCard, RoadCell,
            SelectableChip, Shoe, StateCountdown, TableInstaller>();
}

}  // namespace tidewheel::table
