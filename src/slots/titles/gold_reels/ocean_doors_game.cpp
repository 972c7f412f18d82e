/*
 * Plays the prizes and free games that the events of a spin bring, and keeps the ends of golden
 * blocks drawn. OceanDoorsGame registers a handler for each event type; the prize and picking
 * handlers mark the columns, show their window, add the win and start the music again. The marks
 * are shared by these handlers, so each puts them out when it is done. GoldSymbolCheck works apart
 * from that, on single symbols, whenever one is placed on a reel.
 */
#include "core/data/json_fields.h"
#include "core/scene/scene_objects.h"
#include "core/text/localize_manager.h"
#include "engine/animate/animator.h"
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/kit/bonus/treasure_bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/modes/free_mode_choice.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/gold_reels/ocean_doors_slots.h"

namespace tidewheel::gold_reels {

using namespace legacy;

namespace {

// Gold that fills columns brings prizes: a smaller one, a jackpot, or the hall behind the doors.
class OceanDoorsGame : public Component {
  void Started() override {
    auto on = [this](const char* type, auto render) { _events->Register(type, {*this, std::move(render)}); };
    _look->FollowFreeSpins({*this, [this](const Json& event) { return _choice->RenderAsync(event); }});
    on("more_freespin", [this](const Json& event) { return RenderFreeSpinAdd(event); });
    on("red_packet", [this](const Json& event) { return RenderRedPacket(*slots, event); });
    on("picking_jackpot", [this](const Json& event) { return RenderPickingGame(event); });
    on("reel_jackpot", [this](const Json& event) { return RenderPrize(_goldReelJackpot, event); });
    on("bonus", [this](const Json& event) {
      // Only this prize is moved to its columns, and that happens before its window is shown.
      PlacePrize(core::ToIntegerList(event["reels"]));
      return RenderPrize(_bonusPrize, event);
    });
  }

  Task<> RenderFreeSpinAdd(Json event) {
    if (event["scatters"].Size() > 0) slots->RenderScatter(event["scatters"]);
    // Either the badge or the panel tells of the added games, not both. The data source is updated
    // after whichever it was has finished.
    if (_freeGameCount) {
      co_await _freeGameCount->Render();
    } else {
      FireAudioEventSafely("addfreespin");
      co_await _addedFreeSpins.Show(core::GetLongAttr(event, "times"));
    }
    _game->UpdateFreeFromSpinResult();
  }

  // It stands over the three columns side by side that have brought it.
  void PlacePrize(const std::vector<int>& columns) {
    if (columns.empty()) return;
    // The prize goes to the middle one of three neighbours. With 5 marks, first is at most 2, so a
    // first column of 4 still gives mark 3. There must be at least three marks, since std::clamp
    // needs bounds in order.
    const int first = std::clamp(columns[0], 0, static_cast<int>(_marks.size()) - 3);
    _prizePlace->SetAnchoredPosition(_marks[first + 1]->AnchoredPosition());
  }

  // The window and the event are taken by value, so they live in the task across its waits.
  Task<> RenderPrize(CountingPanel window, Json event) {
    // This local lasts as long as the task does, so the marks stay lit through every wait below.
    const slots::PutBack dark(*this, [this] { SetActive(_marks, false); });
    const int64_t win = core::GetLongAttr(event, "win");
    FireAudioEventSafely("bonus_game_begin");
    Mark(event["reels"]);
    // The window runs alongside the marks. The win is added after 4.2 + 2 = 6.2 seconds, and the
    // task then waits for what is left of the window.
    const Tween shown = window.Show(win);
    co_await Seconds(4.2);
    FireAudioEventSafely("bonus_collect");
    for (const Ref<Object>& each : _marks) {
      // Columns that didn't bring the prize are inactive and have nothing to collect.
      if (each->IsActive()) each->Get<Animator>()->Play("Collected");
    }
    co_await Seconds(2);
    _game->AddWin(win);
    co_await shown;
    _look->PlayMusic();
  }

  Task<> RenderPickingGame(Json event) {
    const slots::PutBack shut(*this, [this] {
      SetActive(_marks, false);
      _doors->SetActive(false);
    });
    FireAudioEventSafely("bonus_game_begin");
    Mark(event["reels"]);
    // The title is filled in before the doors become active, so they don't appear with the text of
    // an earlier event.
    core::SetText(*_doors, "Title/Columns",
                  core::Localized("GoldReels/full", {{"{N}", std::to_string(event["reels"].Size())}}));
    _doors->SetActive(true);
    co_await Seconds(delayAfterAnimation);
    FireAudioEventSafely("bonus_game");
    // The win is added only once the picking game has ended.
    co_await _pickingGame->RenderAsync(event).WhenEnded();
    _game->AddWin(core::GetLongAttr(event, "win"));
    _look->PlayMusic();
  }

  // The columns that have brought it; all of them where the event names none.
  void Mark(const Json& columns) {
    if (columns.IsNone()) return SetActive(_marks, true);
    for (int each : core::ToIntegerList(columns)) {
      // A column outside the marks is logged and skipped, and the others are still lit.
      if (each >= 0 && each < std::ssize(_marks)) {
        SetActive(_marks[each], true);
      } else {
        LogError("OceanDoorsGame", "there is no column {}", each);
      }
    }
  }

  Ref<OceanDoorsSlots> slots;
  Ref<FreeModeChoice> _choice;
  Ref<PlayLook> _look;
  Ref<FreeGamesBadge> _freeGameCount;  // it tells of more free games, or this panel does
  CountingPanel _addedFreeSpins;
  CountingPanel _bonusPrize, _goldReelJackpot;
  Ref<Object> _prizePlace;          // what moves of the first of these
  std::vector<Ref<Object>> _marks;  // of the columns
  Ref<Object> _doors;               // its clip shuts and opens them
  float delayAfterAnimation = 9.9f;
  Ref<TreasureBonusGame> _pickingGame;
  Injected<slots::GameDataSource> _game;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(OceanDoorsGame, (Component), (), (),
                       (slots, _choice, _look, _freeGameCount, _addedFreeSpins, _bonusPrize, _prizePlace,
                        _goldReelJackpot, _marks, _doors, delayAfterAnimation, _pickingGame, _game, _events))
};

// On the symbols of the golden strips. Where a block of gold begins and ends, it shows that; the blank
// between blocks has neither end.
class GoldSymbolCheck : public Component {
  void Created() override {
    GetObject().Get<Symbol>()->OnPlacedToReel.Subscribe([this] { Check(); }).EndWith(*this);
  }

  void Check() {
    // A symbol that arrives can change the ends of the ones below and above it, so all three are
    // looked at again, row 0 being the symbol itself.
    for (int row : {-1, 0, 1}) {
      if (GoldSymbolCheck* each = Neighbour(row)) each->ShowEnds();
    }
  }
  void ShowEnds() {
    // A blank is known by having no lowerEnd. A missing neighbour doesn't count as one, so a block
    // that runs out of the reel shows no end there. From the bottom, blank, gold, gold, blank
    // gives the first gold its lower end and the second its upper.
    auto isBlank = [](const GoldSymbolCheck* symbol) { return symbol && !symbol->lowerEnd; };
    SetActive(lowerEnd, isBlank(Neighbour(-1)));
    SetActive(upperEnd, isBlank(Neighbour(1)));
  }
  GoldSymbolCheck* Neighbour(int rowsAbove) const {
    const Reel* reel = GetObject().GetInParents<Reel>();
    // Before the symbol is under a reel, or where the reel has no symbol in that row, there is no
    // neighbour.
    Symbol* symbol = reel ? reel->GetSymbol(GetObject().Get<Symbol>()->FirstRow + rowsAbove) : nullptr;
    return symbol ? symbol->GetObject().Get<GoldSymbolCheck>() : nullptr;
  }

  Ref<Object> lowerEnd, upperEnd;

  BOOST_DESCRIBE_CLASS(GoldSymbolCheck, (Component), (), (), (lowerEnd, upperEnd))
};

}  // namespace

void AddTypes(Types& types) { types.Add<GoldSymbolCheck, OceanDoorsGame, OceanDoorsSlots>(); }

}  // namespace tidewheel::gold_reels
