/*
 * Answers four kinds of event with what the player sees of free spins and jackpots. The component
 * registers a coroutine for each when it starts; the coroutine lets the reels or the shared view
 * play their part and then awaits a panel with a number. The amounts come from the event or from
 * the game's data source. AddTypes makes this component known together with the reels and the
 * collector of wilds.
 */
#include "core/text/localized_components.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/common_view.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/marzipan_meadow/rizaza_slots.h"

namespace tidewheel::marzipan_meadow {

namespace {

// What the title tells about its free spins, and its jackpots.
class RiZaZaGame : public Component {
  void Started() override {
    // The handlers take their Json by value: a coroutine keeps its parameters in its own frame, so
    // the event is still there after the first co_await.
    auto on = [this](const char* type, Task<> (RiZaZaGame::*render)(Json)) {
      _events->Register(type, {*this, [this, render](const Json& event) { return (this->*render)(event); }});
    };
    on("freespin_begin", &RiZaZaGame::RenderFreeBegin);
    on("more_freespin", &RiZaZaGame::RenderMoreFree);
    on("freespin_end", &RiZaZaGame::RenderFreeEnd);
    on("jackpot", &RiZaZaGame::RenderJackpot);
  }

  Task<> RenderFreeBegin(Json event) {
    co_await _slots->RenderScatter(event["scatter_pos"]);
    co_await _freeBegin.Show(core::GetLong(event, "times", 0));
  }

  Task<> RenderMoreFree(Json event) {
    co_await _slots->RenderScatter(event["scatter_pos"]);
    co_await _commonView->RenderMoreFreeSpin(event);
  }

  // The event itself is not read; the sum is the pending win of the data source.
  Task<> RenderFreeEnd(Json) { co_await _freeEnd.Show(_game->PendingWin()); }

  Task<> RenderJackpot(Json event) {
    _slots->RenderJackpotSymbolAnim();
    // The symbols' animation is started and not awaited, so this wait gives it time before the
    // panel comes.
    co_await Seconds(2);
    const std::string type = event["result"].Text();
    // A type that the map lacks leaves picture and title as they were, and the amount is shown all
    // the same. A missing "jackpot_win" counts as 0.
    if (const auto picture = _jackpotMap.find(type); picture != _jackpotMap.end()) {
      _jackpotPicture->SetSprite(picture->second);
      _title->SetTerm("Bonus/" + type);
    } else {
      LogError("RiZaZaGame", "there is no jackpot \"{}\"", type);
    }
    co_await _jackpot.Show(_game->GetRealWin(core::GetLong(event, "jackpot_win", 0)));
  }

  Ref<RiZaZaSlots> _slots;
  legacy::CountingPanel _freeBegin, _freeEnd, _jackpot;
  Ref<core::LocalizedText> _title;  // of the jackpot
  Ref<Image> _jackpotPicture;
  std::map<std::string, Sprite> _jackpotMap;
  Injected<slots::GameDataSource> _game;
  Injected<slots::ICommonView> _commonView;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(RiZaZaGame, (Component), (), (),
                       (_slots, _freeBegin, _freeEnd, _jackpot, _title, _jackpotPicture, _jackpotMap, _game,
                        _commonView, _events))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<RiZaZaWildCollector>();
  types.Add<RiZaZaSlots>();
  types.Add<RiZaZaGame>();
}

}  // namespace tidewheel::marzipan_meadow
