#pragma once

#include "slots/legacy/scenery/showing.h"
#include "slots/titles/coral_party/chests.h"

// What the room's bonus is shown with.
namespace tidewheel::coral_party {

// A light that runs over the chests, and stays on those that a round picks.
class NewUnderseaLightController : public Component {
 public:
  // Only the first three rounds have lights. A chest without a place for one is logged and left out.
  Task<> RenderSelect(int round, std::vector<PickedChest> picked);
  // Puts out those of all rounds.
  void Reset();

 private:
  Object& Light(int round, size_t number);

  std::vector<Vector3> lightPositions;  // in its own object, by the chests' indices
  legacy::Objects lightPrefs;           // hidden, by round
  float blinkInterval = 0.1f;           // seconds
  std::set<int> _selected;
  std::map<int, legacy::Objects> _lights;  // by round; they serve all shows

  BOOST_DESCRIBE_CLASS(NewUnderseaLightController, (Component), (), (),
                       (lightPositions, lightPrefs, blinkInterval))
};

// A disk of multipliers. It begins anywhere, and stops with the first at sector 0, the second at 1, and so
// on.
class NewUnderseaWheel : public Component {
 public:
  void RenderInitial(const std::vector<int>& boosts);
  Tween Spin();

 private:
  std::vector<Ref<Text>> multipliers;  // clockwise, as the sectors are
  Ref<Object> disk;
  int64_t _randomOffset = 0;

  BOOST_DESCRIBE_CLASS(NewUnderseaWheel, (Component), (), (), (multipliers, disk))
};

class NewUnderseaWheelController : public Component {
 public:
  bool HasSector(int sector) const {
    return sector < std::ssize(lights) && sector < std::ssize(sectorPointers);
  }

  void RenderInitial(const std::vector<int>& boosts);
  Tween Show(double seconds);
  // Spins, and lights the sectors of these.
  Task<> Render(std::vector<PickedChest> picked);
  Task<> Hide(double seconds);
  // Hidden at once.
  void Reset();

 private:
  Ref<NewUnderseaWheel> wheel;
  legacy::Objects lights, sectorPointers;  // by sector
  Ref<Object> bgMask, startIndicator, spinningIndicator;

  BOOST_DESCRIBE_CLASS(NewUnderseaWheelController, (Component), (), (),
                       (wheel, lights, sectorPointers, bgMask, startIndicator, spinningIndicator))
};

}  // namespace tidewheel::coral_party
