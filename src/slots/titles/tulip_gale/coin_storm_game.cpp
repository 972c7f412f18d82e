/*
 * Plays a bonus in which coins fly from the reels to a money reel, which spins and sends the
 * amount it lands on back to every coin's cell. The game takes two events, one for this bonus and
 * one for the winning lines. The steps of the bonus are kept in time by fixed waits, not by the
 * ends of the flights or of the spin, so a change to one animation may need another wait here.
 */
#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/motion/flight.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/tulip_gale/money_reel.h"

namespace tidewheel::tulip_gale {

namespace {

// Its wins come in an event of their own.
class CoinStormSlots : public legacy::Slots {
 public:
  // Opens the rendering of wins to the game, which calls it when "show_lines" comes.
  void RenderLines(const Json& lines) { RenderWinning(lines); }

  BOOST_DESCRIBE_CLASS(CoinStormSlots, (legacy::Slots), (), (), ())
};

// Coins on the reels are worth what the money reel stops at.
class CoinStormGame : public Component {
  void Started() override {
    auto on = [this](const char* type, auto render) { _events->Register(type, {*this, std::move(render)}); };
    _look->FollowFreeSpins();
    on("bonus_game", [this](const Json& event) { return RenderBonusGame(event); });
    on("show_lines", [this](const Json& event) { return RenderLines(event); });
  }

  Task<> RenderLines(Json event) {
    // Without lines there is neither a sound nor a wait.
    if (event["lines"].Size() == 0) co_return;
    core::Utils::AudioManager().PlaySound("check");
    slots->RenderLines(event["lines"]);
    co_await Seconds(1);
  }

  Task<> RenderBonusGame(Json event) {
    const std::vector<core::IntVector2> cells = core::ToIntVector2List(event["bonus_pos"]);
    // No other line here puts the money reel back to rest. That is left to this callback, whose
    // holder lives as long as the coroutine.
    const slots::PutBack after(*this, [this] { moneyReel->SetStatus(false); });
    moneyReel->SetStatus(true);
    co_await Seconds(0.5);
    // Counted from the start, the coins leave at 0.5 seconds, the reel spins at 2.3, gets its
    // result at 5.3, and the amounts fly back at 7.3.
    for (legacy::Symbol* each : slots->GetSymbols(cells)) there.Fly(&each->GetObject(), moneyReel->Place());
    core::Utils::AudioManager().PlaySound("dollarsound");
    co_await Seconds(1.8);
    moneyReel->Spin();
    co_await Seconds(3);
    moneyReel->SetResult(event["result"]);
    co_await Seconds(2);
    for (core::IntVector2 each : cells) FlyBack(each);
    core::Utils::AudioManager().PlaySound("symbolsound");
    co_await Seconds(1.5);
  }

  void FlyBack(core::IntVector2 cell) {
    legacy::Symbol *amount = moneyReel->Centre(), *coin = slots->GetSymbol(cell.x, cell.y);
    if (!amount || !coin) return;
    // The name is taken as the flight begins, so the coin turns into the amount that was sent,
    // whatever the money reel shows on landing.
    back.Fly(&amount->GetObject(), coin->GetObject().Position())
        .Append(
            {*this, [this, cell, name = amount->Name()] { legacy::SwapSymbol(*slots, cell, name, 0.2); }});
  }

  Ref<CoinStormSlots> slots;
  Ref<legacy::PlayLook> _look;
  Ref<MoneyReel> moneyReel;
  legacy::Flight there, back;  // between the reels and the money reel
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(CoinStormGame, (Component), (), (), (slots, _look, moneyReel, there, back, _events))
};

}  // namespace

void AddTypes(Types& types) { types.Add<CoinStormGame, CoinStormSlots, MoneyReel>(); }

}  // namespace tidewheel::tulip_gale
