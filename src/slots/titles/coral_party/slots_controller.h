#pragma once

#include "slots/framework/common_popups.h"
#include "slots/reel_set/round_nodes.h"
#include "slots/room/current_player_controller.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/common/room/room_slots_game.h"
#include "slots/titles/coral_party/bonus_renderer.h"
#include "widgets/motion/slide.h"

namespace tidewheel::coral_party {

// A lamp for each round that a spin has won.
class NewUnderseaRoundIndicator : public slots::CountingRoundIndicator {
  void Show(int round) override;
  void Created() override { Reset(); }

  legacy::Objects indicators;

  BOOST_DESCRIBE_CLASS(NewUnderseaRoundIndicator, (slots::CountingRoundIndicator), (), (), (indicators))
};

// The game that bets are played on. Its reels are up while the player sits and no bonus runs; he can spin
// when they have arrived. It binds the title's services.
class NewUnderseaSlotsController : public slots::RoomSlotsGame {
 public:
  void Install(Container& scene) override;

  void Initialize(const slots::SpinResult& last) override;

 private:
  void Created() override;
  Stream<bool> IsAtPlay() const { return slots::IsAtPlay(*_currentPlayerController, bonus.Get()); }

  Task<> RenderMoreFreeSpin(Json event);
  // After this banner, and once the player is at play, the reels dive and come up in the other look.
  Task<> HideAndShow(Task<> banner, bool isFree);
  Task<> ShowSlots();
  Task<> HideSlots();
  // False when a later one has taken its place.
  Task<bool> SlideAsync(float y, double seconds);

  Ref<legacy::PlayLook> look;
  Ref<Object> constantBackground;  // while the reels are up
  Ref<NewUnderseaRoundIndicator> roundIndicator;
  Ref<NewUnderseaBonusRenderer> bonus;
  Injected<slots::GameDataSource> _dataSource;
  Injected<slots::CurrentPlayerController> _currentPlayerController;
  Injected<net::EventHandleMethodMap> _events;
  Injected<slots::ICommonView> _commonView;
  Injected<slots::FreeSpinBeginCommonUI::Factory> _freeSpinBegin;
  widgets::Slide _slotsMovement;
  int _slides = 0;

  BOOST_DESCRIBE_CLASS(NewUnderseaSlotsController, (slots::RoomSlotsGame), (), (),
                       (look, constantBackground, roundIndicator, bonus, _dataSource,
                        _currentPlayerController, _events, _commonView, _freeSpinBegin))
};

}  // namespace tidewheel::coral_party
