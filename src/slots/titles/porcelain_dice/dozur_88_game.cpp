/*
 * Runs a slot game whose free games are played on reels or with dice. Whether _bonusGame is open
 * decides which: StartSpinAsync then rolls instead of spinning, and the big win and boost shows
 * are left out. CheckDiceGame opens it, at the start or once the dice are chosen, and
 * RenderFreeSpinEnd closes it. The events registered in Started drive the choice, the rolls, the
 * prizes and the end.
 */
#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/framework/wins/new_super_win.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/win_frames.h"
#include "slots/titles/common/modes/free_mode_choice.h"
#include "slots/titles/common/motion/running_light.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/porcelain_dice/dice_bonus.h"

namespace tidewheel::porcelain_dice {

using namespace legacy;

namespace {

constexpr int diceMode = 5, mysteryMode = 6;

// What is drawn for the mystery: a light leaps about, and stays where the server says.
struct MysteryRow {
  // To be asked before DrawAsync, which indexes the marks without a check. The -1 that stands for
  // a missing field fails here.
  bool Has(int place) const { return place >= 0 && place < std::ssize(drawn); }
  Task<> DrawAsync(int place) const {
    co_await cursor->Run(WayAtRandom(cursor->PlaceCount(), 9, place), [](int, int) {
      return LightStep{0, 1};
    });
    SetActive(drawn[place], true);
    FireAudioEventSafely("cursor_stop");
    co_await Seconds(3);
  }
  void Reset() const {
    cursor->PutOut();
    SetActive(drawn, false);
  }

  // The light's places and the marks go by the same index, so there has to be a mark for each
  // place it can stop at.
  Ref<RunningLight> cursor;
  Objects drawn;  // a mark for each place
};
BOOST_DESCRIBE_STRUCT(MysteryRow, (), (cursor, drawn))

// Six kinds of free games: one has dice in place of the reels, and one is drawn before the player's eyes.
class Dozur88Game : public AdaptLegacySlotGame,
                    public slots::ISuperWinRenderer,
                    public slots::IWinBoostRenderer {
 public:
  // After a roll there is no layout to show.
  void Initialize(const slots::SpinResult& lastRunSpinResult) override {
    if (lastRunSpinResult.SlotsLayoutList().empty()) return Machine().RenderInitial({});
    AdaptLegacySlotGame::Initialize(lastRunSpinResult);
  }

  Task<> StartSpinAsync() override {
    if (!_bonusGame->IsOpen()) {
      Machine().StartSpin();
    } else {
      // The record still counts the roll that is about to start: with 8 in it, the panel shows 7
      // once the player has tapped.
      co_await _bonusGame->ClickRollAsync(_record->GetInteger("freespins") - 1);
    }
  }

  // The dice have shown what they win.
  Task<> RenderMegaWin(int64_t win) override {
    if (!_bonusGame->IsOpen()) co_await _superWinDefault->RenderMegaWin(win);
  }
  Task<> RenderBigWin(int64_t win) override {
    if (!_bonusGame->IsOpen()) co_await _superWinDefault->RenderBigWin(win);
  }

  Task<> RenderWinBoost(int winBoost) override {
    // A boost of 1 or less changes nothing worth showing.
    if (winBoost < 2 || _bonusGame->IsOpen()) co_return;
    const slots::PutBack dark(*this, [this] { _fireworks->SetActive(false); });
    _fireworks->SetActive(true);
    core::Utils::AudioManager().PlaySound("bianpao");
    co_await Seconds(2);
    // Kept and not awaited, so that the game can go on while the number is seen. RenderFreeSpinEnd
    // waits for it before it shows the total.
    _shownBoost = _multiplier.Show(winBoost);
  }

 private:
  // Binds the renderer that _superWinDefault is injected with.
  void InstallBindings(Container& scene) override { scene.Bind<slots::SuperWinRendererDefault>(); }

  void Started() override {
    auto on = [this](const char* type, auto render) { _events->Register(type, {*this, std::move(render)}); };
    on("freespin_begin", [this](const Json& event) { return RenderChooseFreeGame(event); });
    on("freespin_end", [this] { return RenderFreeSpinEnd(); });
    // Only the count of free games is brought up to date; this event has no show of its own.
    on("free_in_free", [this] { DataSource->UpdateFreeFromSpinResult(); });
    on("random_prize", [this](const Json& event) { return ShowFrame(core::GetLongAttr(event, "amount")); });
    on("roll", [this](const Json& event) { return _bonusGame->RenderRoll(event); });
    // Opens the dice at once if the record still has prizes, so that a bonus left in the middle
    // goes on.
    CheckDiceGame();
  }

  // The record has the prizes for as long as there are rolls.
  void CheckDiceGame() {
    std::vector<int64_t> prizes;
    // The record's prizes are turned into real wins before the table gets them. An empty list
    // leaves the dice closed, and the reels are played.
    for (const Json& each : _record->GetAttr("bonus_pay_table"))
      prizes.push_back(DataSource->GetRealWin(core::ToLong(each)));
    if (!prizes.empty()) _bonusGame->Open(std::move(prizes), _record->GetInteger("freespins"));
  }

  Task<> RenderChooseFreeGame(Json event) {
    // Wins of the last spin must not go on showing behind the choice.
    Machine().StopWinRendering();
    co_await _choice->RenderAsync(event, {*this, [this, event](int mode) -> Task<> {
                                            // The record is read again here, and the dice open
                                            // only if it has prizes. Modes other than these two
                                            // have nothing more to show.
                                            if (mode == diceMode) CheckDiceGame();
                                            if (mode == mysteryMode)
                                              co_await MysteryFreespin(event["mystery_choice"]);
                                          }});
  }

  // Without what is to be drawn, there is nothing to see.
  Task<> MysteryFreespin(Json mystery) {
    const int times = core::GetInt(mystery, "times_group", -1);
    const int boost = core::GetInt(mystery, "boosts_group", -1);
    // Both places are checked before anything on the scene changes, so a bad pair leaves the
    // choice as it was.
    if (!_times.Has(times) || !_boosts.Has(boost)) {
      LogError("Dozur88Game", "the mystery can't be {}", mystery.Write());
      co_return;
    }
    // Clears the marks as well, so that the next mystery starts with none of them lit.
    const slots::PutBack away(*this, [this] {
      _mystery->SetActive(false);
      _mysteryChoiceTitle->SetActive(true);
      _times.Reset();
      _boosts.Reset();
    });
    _mystery->SetActive(true);
    _mysteryChoiceTitle->SetActive(false);
    // One after the other: the number of games is drawn and stays for three seconds before the
    // light for the boosts starts.
    co_await _times.DrawAsync(times);
    co_await _boosts.DrawAsync(boost);
  }

  Task<> RenderFreeSpinEnd() {
    co_await _shownBoost;
    FireAudioEventSafely("freespin_end");
    co_await ShowFrame(DataSource->Win());
    // Closed after the total, so the dice stay in place while it is shown. It has to be done
    // before the next spin, as StartSpinAsync would otherwise roll again.
    _bonusGame->Close();
    // The count is updated before the look goes back to normal.
    DataSource->UpdateFreeFromSpinResult();
    _look->ShowNormal();
  }

  // Shows an amount for three seconds and returns when the frame is hidden again. Random prizes
  // and the total of the free games share it.
  Task<> ShowFrame(int64_t amount) {
    const slots::PutBack hidden(*this, [this] { _winningFrame->GetObject().SetActive(false); });
    _winningFrame->GetObject().SetActive(true);
    _winningFrame->Show(amount);
    co_await Seconds(3);
  }

  Ref<FreeModeChoice> _choice;
  Ref<PlayLook> _look;
  Ref<Dozur88BonusGame> _bonusGame;
  Ref<WinningFrameController> _winningFrame;
  Ref<Object> _fireworks;
  CountingPanel _multiplier;
  Tween _shownBoost;
  Ref<Object> _mystery, _mysteryChoiceTitle;  // what is drawn, and the sign that asks him to choose
  MysteryRow _times, _boosts;
  Injected<GameSessionRecord> _record;
  Injected<slots::SuperWinRendererDefault> _superWinDefault;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(Dozur88Game, (AdaptLegacySlotGame), (), (),
                       (_choice, _look, _bonusGame, _winningFrame, _fireworks, _multiplier, _mystery,
                        _mysteryChoiceTitle, _times, _boosts, _record, _superWinDefault, _events))
};

}  // namespace

void AddTypes(Types& types) { types.Add<Dice, Dozur88BonusGame, Dozur88BonusPayTable, Dozur88Game>(); }

}  // namespace tidewheel::porcelain_dice
