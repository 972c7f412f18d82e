#pragma once

#include "engine/animate/animator.h"
#include "shell/resources/game_object_factory.h"
#include "slots/room/neighbours.h"
#include "slots/titles/common/room/best_luck.h"
#include "slots/titles/coral_party/bonus_props.h"

namespace tidewheel::coral_party {

// Shows the event "bonus_result", which all in the room see at the same time. It decides nothing, and pays
// nothing.
class NewUnderseaBonusRenderer : public Component, public slots::IBonusStatus {
 public:
  const ReadOnlyProperty<bool>& IsRendering() const override { return _isRendering; }

  // Waits for a show that runs. What can't be shown is logged and left out; however it ends, the room is as
  // before, with all chests closed.
  Task<> RenderBonusResult(Json event);

 private:
  void Created() override;
  Task<> ShowAsync(Json event);
  Task<> ShowRoundAsync(int round, Json steps, Json boosts);
  std::vector<PickedChest> ReadPicks(int round, const Json& steps) const;
  void ShowBestLuck(const Json& bestLuck);
  void MoveSeaFloors(const char* state, const char* sound);

  Ref<NewUnderseaChestsController> chestsController;
  Ref<NewUnderseaWheelController> wheelController;
  Ref<NewUnderseaLightController> lightController;
  Ref<Animator> mermaidAnimator;                              // "ShowUp", "WalkOff"
  Ref<Animator> leftSeaFloorAnimator, rightSeaFloorAnimator;  // "MoveSide", "MoveIn"
  Ref<Object> keyChain;                                       // makes room for the wheel
  Ref<Object> bestLuckWindowPref;
  Injected<shell::GameObjectFactory> _objects;
  Injected<net::EventHandleMethodMap> _events;
  Ref<slots::BestLuckView> _bestLuck;
  Property<bool> _isRendering;

  BOOST_DESCRIBE_CLASS(NewUnderseaBonusRenderer, (Component), (), (),
                       (chestsController, wheelController, lightController, mermaidAnimator,
                        leftSeaFloorAnimator, rightSeaFloorAnimator, keyChain, bestLuckWindowPref, _objects,
                        _events))
};

}  // namespace tidewheel::coral_party
