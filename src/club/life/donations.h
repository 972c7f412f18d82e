#pragma once

#include "club/club_service.h"
#include "club/widgets/amount_views.h"
#include "net/events/event_handle_method_map.h"
#include "shell/resources/game_object_entrance.h"

namespace tidewheel::club {

// What a member may donate, and when. The server takes the coins, and tells the balance.
class DonationManager : public Scoped {
 public:
  DonationManager(ClubService& service, net::EventHandleMethodMap& events);

  int64_t DonateUnit() const { return _unit; }
  int32_t MaxDonateUnits() const { return _maxUnits; }
  // The seconds until the next donation, at each tick of the clock; none from 0 down.
  Stream<int64_t> CoolDown() const;
  const ReadOnlyProperty<bool>& IsDonating() const { return _isDonating; }

  Task<> DonateAsync(int64_t coins);

 private:
  ClubService& _service;
  int64_t _unit = 0;
  int32_t _maxUnits = 0;
  Property<int64_t> _canDonateTime;
  Property<bool> _isDonating;
};

// The button, which counts down while the player has to wait.
class DonationView : public shell::GameObjectEntrance {
 private:
  void Created() override;

  Ref<Text> label;
  Injected<DonationManager> _donations;

  BOOST_DESCRIBE_CLASS(DonationView, (shell::GameObjectEntrance), (), (), (label, _donations))
};

class DonationPopUpWindow : public Component {
 private:
  void Created() override;

  Ref<AmountSlider> amount;
  Ref<Object> singleSelection, multiSelection;
  Ref<Button> donate;
  Injected<DonationManager> _donations;

  BOOST_DESCRIBE_CLASS(DonationPopUpWindow, (Component), (), (),
                       (amount, singleSelection, multiSelection, donate, _donations))
};

}  // namespace tidewheel::club
