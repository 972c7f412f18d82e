/*
 * Connects the slots of this title with the row of free spin multipliers, and handles the events
 * for the start and end of free spins and for the jackpot. The slots fill the row during hold and
 * spin; here it is rewound before the free spins, emptied after them, and rebuilt when the game
 * opens in the middle of them.
 */
#include "core/data/json_fields.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/firebird_hall/phoenix_hall_slots.h"

namespace tidewheel::firebird_hall {

namespace {

// Its free spins go along the row of collected multipliers.
class PhoenixHallGame : public legacy::AdaptLegacySlotGame {
  // The base class gets the same slots object through its own pointer.
  void Created() override { _legacySlots = _slots.Get(); }

  void Started() override {
    auto on = [this](const char* type, Task<> (PhoenixHallGame::*render)(Json)) {
      _methodMap->Register(type,
                           {*this, [this, render](const Json& event) { return (this->*render)(event); }});
    };
    on("freespin_begin", &PhoenixHallGame::RenderFreeBegin);
    on("freespin_end", &PhoenixHallGame::RenderFreeEnd);
    on("jackpot", &PhoenixHallGame::RenderJackpot);
  }

  void Initialize(const slots::SpinResult& lastRunSpinResult) override {
    AdaptLegacySlotGame::Initialize(lastRunSpinResult);
    // The row isn't kept between sessions, so it is filled again from the multipliers listed in
    // the last spin.
    if (DataSource->IsInFree().Current())
      _freeCollectorView->Resume(lastRunSpinResult.FindEvent("spin")["remain_free_multiplier"]);
  }

  Task<> RenderFreeBegin(Json event) {
    co_await _commonView->RenderFreeSpinBegin(event).WhenEnded();
    // Collecting has left the index behind the last filled place. It goes back to the first, and
    // the multipliers stay, unlike with Restore.
    _freeCollectorView->BeginAgain();
  }
  Task<> RenderFreeEnd(Json event) {
    co_await _commonView->RenderFreeSpinEnd(event).WhenEnded();
    _freeCollectorView->Restore();
  }
  Task<> RenderJackpot(Json event) {
    _title->SetText(core::GetStringAttr(event, "jackpot_type"));
    co_await _jackpot.Show(DataSource->GetRealWin(core::GetLongAttr(event, "jackpot_win")));
  }

  Ref<PhoenixHallSlots> _slots;
  Ref<PhoenixHallFreeCollectorView> _freeCollectorView;
  legacy::CountingPanel _jackpot;
  Ref<Text> _title;  // of that panel
  Injected<slots::ICommonView> _commonView;
  Injected<net::EventHandleMethodMap> _methodMap;

  BOOST_DESCRIBE_CLASS(PhoenixHallGame, (AdaptLegacySlotGame), (), (),
                       (_slots, _freeCollectorView, _jackpot, _title, _commonView, _methodMap))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<PhoenixHallFreeCollectorSymbol>();
  types.Add<PhoenixHallFreeCollectorView>();
  types.Add<PhoenixHallSlots>();
  types.Add<PhoenixHallGame>();
}

}  // namespace tidewheel::firebird_hall
