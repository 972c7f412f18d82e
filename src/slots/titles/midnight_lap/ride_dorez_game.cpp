/*
 * Joins the reels to the panels for free spins and jackpots. Four events are bound to coroutines
 * when the component starts, and the inherited data source supplies the counts and sums that they
 * show. Beginning and adding free spins share one panel, on which one of two objects is switched
 * on to say which it is. A player who returns during free spins gets the held wilds laid over the
 * reels again.
 */
#include "core/text/localize_manager.h"
#include "engine/base/log.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/midnight_lap/ride_dorez_slots.h"

namespace tidewheel::midnight_lap {

namespace {

// Its free spins and jackpots have panels of their own. Who comes back finds the wilds that he held.
class RideDorezGame : public legacy::AdaptLegacySlotGame {
  // The base class keeps a reference of its own to the reels, which is filled from the more exact
  // one here.
  void Created() override { _legacySlots = _mainSlots.Get(); }

  void Started() override {
    auto on = [this](const char* type, Task<> (RideDorezGame::*render)(Json)) {
      _methodMap->Register(type,
                           {*this, [this, render](const Json& event) { return (this->*render)(event); }});
    };
    on("freespin_begin", &RideDorezGame::RenderFreeBegin);
    on("more_freespin", &RideDorezGame::RenderMoreFree);
    on("freespin_end", &RideDorezGame::RenderFreeEnd);
    on("jackpot", &RideDorezGame::RenderJackpot);
  }

  void Initialize(const slots::SpinResult& lastRunSpinResult) override {
    // Hold passes over a cell without a symbol, so it has to follow what the base sets up.
    AdaptLegacySlotGame::Initialize(lastRunSpinResult);
    if (DataSource->IsInFree().Current())
      _mainSlots->Hold(lastRunSpinResult.FindEvent("spin")["all_sticky_symbols"], "W");
  }

  TweenSequence RenderFreeAdd(const Json& event, bool isBegin) {
    legacy::SetActive(_freeBegin, isBegin);
    legacy::SetActive(_freeMore, !isBegin);
    // Used when the event has no "times": with 12 free spins in the result and 4 left, 8 were
    // added. This holds only as long as FreeLeft does not yet include the new ones.
    const int added = DataSource->SpinResult().FreeSpins() - DataSource->FreeLeft();
    return _freeAdd.Show(core::GetLong(event, "times", added));
  }
  Task<> RenderFreeBegin(Json event) {
    co_await RenderFreeAdd(event, true);
    // The look changes after the panel is done, so the free spins' scene does not appear behind it
    // early.
    _look->Show(legacy::anyFreeMode);
  }
  Task<> RenderMoreFree(Json event) { co_await RenderFreeAdd(event, false); }
  Task<> RenderFreeEnd(Json) {
    // The result is taken over first, and PendingWin is read after that; keep this order.
    DataSource->UpdateFreeFromSpinResult();
    co_await _freeEnd.Show(DataSource->PendingWin());
    _look->ShowNormal();
  }

  Task<> RenderJackpot(Json event) {
    const auto title = _titleMap.find(event["result"].Text());
    if (title == _titleMap.end())
      LogError("RideDorezGame", "there is no jackpot \"{}\"", event["result"].Text());
    // An unknown type is logged and gets the general title "total_win", so the panel still shows
    // the amount under a heading that fits.
    _title->SetText(core::Localized(title == _titleMap.end() ? "total_win" : title->second));
    co_await _jackpot.Show(DataSource->GetRealWin(core::GetLongAttr(event, "jackpot_win")));
  }

  Ref<RideDorezSlots> _mainSlots;
  Ref<legacy::PlayLook> _look;
  Ref<Object> _freeBegin, _freeMore;  // what the panel of free spins says
  legacy::CountingPanel _freeAdd, _freeEnd, _jackpot;
  Ref<Text> _title;                              // of the jackpot
  std::map<std::string, std::string> _titleMap;  // its terms
  Injected<net::EventHandleMethodMap> _methodMap;

  BOOST_DESCRIBE_CLASS(RideDorezGame, (AdaptLegacySlotGame), (), (),
                       (_mainSlots, _look, _freeBegin, _freeMore, _freeAdd, _freeEnd, _jackpot, _title,
                        _titleMap, _methodMap))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<RideDorezSlots>();
  types.Add<RideDorezGame>();
}

}  // namespace tidewheel::midnight_lap
