#pragma once

#include "net/events/event_queue_runner.h"
#include "slots/titles/dragon_playhouse/states.h"

// For developers, in the scene "games/dragon_playhouse/rehearsal": all states without a server.
namespace tidewheel::dragon_playhouse {

// The bet is 1,000, and every egg is accepted.
class ZuvMockInstaller : public Component, public Installer {
 public:
  void Install(Container& scene) override;

  BOOST_DESCRIBE_CLASS(ZuvMockInstaller, (Component), (), (), ())
};

// Runs one event or the other, as if the server had sent it.
class SwitchStateTest : public Component {
 public:
  void RenderEnter() { _eventQueueRunner->RunAsync(Json::Array({enterData})).Forget(); }
  void RenderSwitch() { _eventQueueRunner->RunAsync(Json::Array({switchData})).Forget(); }

 private:
  Json enterData, switchData;
  Injected<net::EventQueueRunner> _eventQueueRunner;

  BOOST_DESCRIBE_CLASS(SwitchStateTest, (Component), (RenderEnter, RenderSwitch), (),
                       (enterData, switchData, _eventQueueRunner))
};

// Spins the present state, and 2 s later shows the next of the results that it has for it.
class ZuvSlotsTestSpin : public Component {
 public:
  void TestSpin();

 private:
  Task<> SpinAsync(slots::IGameStateRenderer* state);
  bool IsSpunStillShown() const { return _spun && _spun->IsRunning(); }

  Ref<GameStateRendererManager> _states;
  Json _mockData;  // by state, a list of events "spin"

  size_t _spins = 0;
  Ref<Component> _spun;
  Task<> _spin;

  BOOST_DESCRIBE_CLASS(ZuvSlotsTestSpin, (Component), (TestSpin), (), (_states, _mockData))
};

}  // namespace tidewheel::dragon_playhouse
