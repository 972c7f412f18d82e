#pragma once

#include "engine/animate/animator.h"
#include "engine/props/path_mover.h"
#include "slots/legacy/machine/slots.h"
#include "slots/titles/common/motion/flight.h"

namespace tidewheel::marzipan_meadow {

// Stands beside the reels. It gathers the wilds that land, and gives them back in showers.
class RiZaZaWildCollector : public Component {
 public:
  void RenderCollect(Vector3 startPos);

  struct Wild {
    core::IntVector2 cell;
    std::string name;
  };
  // They take the place of what lies in their cells.
  Task<> SpawnWildBatch(Ref<legacy::Slots> machine, std::vector<Wild> wilds);  // all together, off a rainbow
  Task<> SpawnWilds(Ref<legacy::Slots> machine, std::vector<Wild> wilds);      // one after the other

 private:
  Ref<Object> _flier, _wild;  // what flies to the collector, and to the cells
  Ref<Object> _collectorPoint, _spawnPoint;
  legacy::Flight collecting, falling;
  Ref<PathMover> _thrown;   // a wild as well
  Ref<WaypointPath> _path;  // from the collector to the cell: its ends are moved there
  Ref<Animator> _collectorAnim, _rainBowAnim;

  BOOST_DESCRIBE_CLASS(RiZaZaWildCollector, (Component), (), (),
                       (_flier, _wild, _collectorPoint, _spawnPoint, collecting, falling, _thrown, _path,
                        _collectorAnim, _rainBowAnim))
};

}  // namespace tidewheel::marzipan_meadow
