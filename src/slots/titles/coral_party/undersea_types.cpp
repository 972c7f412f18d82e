#include "engine/controls/touch/input.h"
#include "engine/object/scene_reader.h"
#include "slots/titles/coral_party/slots_controller.h"

namespace tidewheel::coral_party {
namespace {

// With --dev, keys play events as if the server had sent them: R fills the chests, B shows a bonus, E lets
// somebody in, and O is an event that nothing here takes.
class NewUnderseaTestHelper : public Component {
  void Update() override {
    if (!IsLogInfoOn()) return;
    for (const auto& [key, events] : {std::pair(KeyCode::R, testInitializeData),
                                      {KeyCode::B, testBonusData},
                                      {KeyCode::E, testEnterData},
                                      {KeyCode::O, testChestData}}) {
      if (Input::Get().WentDown(key)) _eventQueueRunner->RunAsync(events.Copy()).Forget();
    }
  }

  Json testInitializeData, testBonusData, testEnterData, testChestData;
  Injected<net::EventQueueRunner> _eventQueueRunner;

  BOOST_DESCRIBE_CLASS(NewUnderseaTestHelper, (Component), (), (),
                       (testInitializeData, testBonusData, testEnterData, testChestData, _eventQueueRunner))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<Chest, NewUnderseaBonusRenderer, NewUnderseaChestsController, NewUnderseaKeyDropSupport,
            NewUnderseaLightController, NewUnderseaRoundIndicator, NewUnderseaSlotsController,
            NewUnderseaTestHelper, NewUnderseaWheel, NewUnderseaWheelController>();
}

}  // namespace tidewheel::coral_party
