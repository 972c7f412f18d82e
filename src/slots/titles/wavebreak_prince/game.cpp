/*
 * Plays the free spins as a battle, driven by three events that Started registers. freespin_begin
 * runs an introduction, shrinks the reels and lines up four enemies; battle lets newcomers join,
 * then has the princes strike or the prince fall; freespin_end clears the field, shows the total
 * and brings the reels back. The enemies live in battleField, and the pay tables read their count
 * from there, so they have to be rendered again after a change. A game that opens during free
 * spins rebuilds the scene from its record, and a battle waits until that is done.
 */
#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"
#include "net/events/event_handle_method_map.h"
#include "slots/framework/wins/win_shows.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/wavebreak_prince/battle_field.h"
#include "slots/titles/wavebreak_prince/multiplier_table.h"
#include "slots/titles/wavebreak_prince/prince_attacks.h"
#include "slots/titles/wavebreak_prince/super_win.h"

namespace tidewheel::wavebreak_prince {

using namespace legacy;

namespace {

using Cells = std::vector<core::IntVector2>;

// A field that is none gives an empty list, so callers can go on without asking.
std::vector<std::string> Enemies(const Json& names) {
  return names.IsNone() ? std::vector<std::string>() : core::ToStringList(names);
}

// Which free spin is played, on both sides of the reels.
class FreeSpinCounter : public Component {
 public:
  void Show() { SetActive({Left, Right}, true); }
  void Hide() { SetActive({Left, Right}, false); }

 private:
  void Started() override {
    // Before the first spin is counted Played may be 0, and the text still says 1; from then on it
    // is the number itself.
    _gameDataSource->FreeTimes()
        .Values()
        .Subscribe([this](slots::FreeTimes times) {
          for (const Ref<Text>& each : {LeftCounter, RightCounter})
            each->SetText(std::to_string(std::max(1, times.Played)));
        })
        .EndWith(*this);
  }

  Ref<Text> LeftCounter, RightCounter;
  Ref<Object> Left, Right;
  Injected<slots::GameDataSource> _gameDataSource;

  BOOST_DESCRIBE_CLASS(FreeSpinCounter, (Component), (), (),
                       (LeftCounter, RightCounter, Left, Right, _gameDataSource))
};

// Its free spins are a battle above the reels: what lands on them joins the enemies, or strikes them.
class TheThirdPrinceGame : public AdaptLegacySlotGame, public slots::ISuperWinRenderer {
  Task<> RenderMegaWin(int64_t win) override { co_await superWin->ShowMega(win); }
  Task<> RenderBigWin(int64_t win) override { co_await superWin->ShowBig(win); }

  // Read before a zoom can move the reels: ZoomSlots measures from this height, so repeated zooms
  // do not add up.
  void Created() override { _height = SlotObject->LocalPosition().y; }
  void Started() override {
    // Binds an event type to a method of this game. The handlers take their Json by value, since
    // they are coroutines and still read it after their first wait.
    auto on = [this](const char* type, Task<> (TheThirdPrinceGame::*render)(Json)) {
      _eventMap->Register(type, {*this, [this, render](Json event) { return (this->*render)(event); }});
    };
    on("freespin_begin", &TheThirdPrinceGame::RenderBattleSpinBegin);
    on("freespin_end", &TheThirdPrinceGame::RenderBattleSpinEnd);
    on("battle", &TheThirdPrinceGame::RenderBattle);
    // The task is kept so that RenderBattle can wait for it; otherwise InitEnemies could replace a
    // line-up that a battle is already changing.
    if (_look->IsFree()) _entering = ReturnToBattle(Enemies(_record->GetAttr("enemies")));
  }

  // Takes the list by value, as it is used after the zoom, when the caller's temporary is gone.
  Task<> ReturnToBattle(std::vector<std::string> enemies) {
    co_await ZoomSlots(true);
    battleField->InitEnemies(enemies);
    ShowBattleSigns();
  }

  // -- The scene

  TweenSequence ZoomSlots(bool isInBattle) {
    // Both targets are absolute. With the defaults, battle means scale 0.9 and y at _height - 21;
    // out of battle it is scale 1 and _height.
    const float scale = isInBattle ? BATTLE_MODE_SCALE : 1;
    const float height = _height + (isInBattle ? battleHeight : 0);
    return MakeSequence()
        .Append(TweenScale(SlotObject, Vector3(scale, scale, 1), 1))
        .Join(TweenLocalY(SlotObject, height, 1));
  }

  void SetReelBackGround(bool isInBattle) {
    // The edge switches at once, while the background takes half a second to fade, which nobody
    // waits for.
    SetActive(ShinningEdge, isInBattle);
    TweenAlpha(ReelBackGround, isInBattle ? 1.f : 0.f, 0.5);
  }

  void ShowBattleSigns() {
    BattleCounter->Show();
    ShowDragonKings();
  }
  void ShowDragonKings() {
    for (const Ref<DragonKingMultiplier>& each : DragonKingPayTable)
      each->Render(battleField->EnemyCountByName("A1"));
  }

  // -- Free spins

  // From beyond the left edge of the screen to beyond the right one.
  TweenSequence RunAcross(const Ref<Object>& who, const char* sound) {
    // Half of both widths puts the runner just out of sight: in a parent 1000 wide, one of 200
    // goes from -600 to 600.
    const float way = (who->Parent()->Size().x + who->Size().x) / 2;
    const float height = who->LocalPosition().y;
    return MakeSequence()
        .Append([who, way, height] {
          // Placed before it is switched on, so that it does not flash up where the last run
          // ended.
          who->SetLocalPosition({-way, height, 0});
          who->SetActive(true);
        })
        .Wait(0.1)
        .Append([sound] { core::Utils::AudioManager().PlaySound(sound); })
        .Append(TweenLocalX(who, way, 0.8).SetEase(Ease::Linear))
        .Append(Hiding(who));
  }

  Task<> RenderBattleSpinBegin(Json event) {
    const Json scatters = event["scatters"];
    // Without scatters the spins come as a lucky gift, with a panel for 3 s; with them, the
    // scatters on the reels are shown instead.
    if (scatters.IsNone()) {
      co_await RunAcross(He, "he");
      FireAudioEventSafely("LuckyFreeSpin");
      SetActive(LuckFreeSpinPanel, true);
      co_await Seconds(3);
      SetActive(LuckFreeSpinPanel, false);
    } else {
      co_await RunAcross(Qiang, "sou");
      Machine().RenderScatter(scatters);
    }
    FireAudioEventSafely("freespin_start");
    co_await Seconds(1.5);

    freeSpinStart->GetObject().SetActive(true);
    // The last introduction faded this to 0, so it has to be made opaque again.
    freeSpinStart->SetAlpha(1);
    _look->Show(anyFreeMode);
    FireAudioEventSafely("i_am_here");
    co_await Seconds(2);
    co_await ZoomSlots(true);

    FireAudioEventSafely("free_spin");
    battleField->InitEnemies({"A1", "A2", "A3", "A4"});
    // The fade of 1 s is not awaited; it ends well within the 2.5 s before the object is switched
    // off.
    TweenAlpha(freeSpinStart, 0, 1);
    co_await Seconds(2.5);
    freeSpinStart->GetObject().SetActive(false);
    co_await Seconds(1);

    // The free spin data is brought up to date before the counter comes into sight.
    DataSource->UpdateFreeFromSpinResult();
    ShowBattleSigns();
    co_await Seconds(0.5);
  }

  Task<> RenderBattleSpinEnd(Json event) {
    co_await Seconds(1);
    // The battle is cleared away before the total is shown; the normal look and size return only
    // after that panel has ended.
    battleField->Hide();
    BattleCounter->Hide();
    for (const Ref<DragonKingMultiplier>& each : DragonKingPayTable) each->Hide();
    co_await freeSpinEnd.Show(core::GetLongAttr(event, "total_win"));
    _look->ShowNormal();
    co_await ZoomSlots(false);
    DataSource->UpdateFreeFromSpinResult();
    FireAudioEventSafely("normal_spin");
  }

  // -- The battle

  Task<> RenderBattle(Json event) {
    if (_entering.IsRunning()) co_await _entering.WhenEnded();
    const Cells princes = core::ToIntVector2List(event["nezha_pos"]);
    const Cells joining = core::ToIntVector2List(event["new_enemy_pos"]);
    // "lose" skips the fight, "win" adds the prince's triumph after it, and another result means a
    // fight without triumph.
    const bool isLost = event["result"].Text() == "lose";
    {
      // Undoes the battle's looks when the block is left: sound, background, blinking and the lift
      // that Fight gives a prince. It holds its own copies of the cells.
      const slots::PutBack calm(*this, [this, princes, joining] {
        core::Utils::AudioManager().StopPlay("luogu");
        SetReelBackGround(false);
        SetAllSymbosBlinkStatus(princes, false);
        SetAllSymbosBlinkStatus(joining, false);
        for (core::IntVector2 each : princes) LiftSymbol(Machine(), each, false);
      });
      SetReelBackGround(true);
      // Compared before the newcomers join, so this list has to be the line-up without them.
      if (!event["enemy"].IsNone()) battleField->CheckEnemy(core::ToStringList(event["enemy"]));
      battleField->ReturnPrince();
      core::Utils::AudioManager().PlaySound("luogu");
      co_await Seconds(0.5);
      // The princes present themselves one by one: two of them take 2 s.
      for (core::IntVector2 each : princes) {
        ShowNazha(each);
        co_await Seconds(1);
      }
      co_await Seconds(1);
      // Brings the running symbol tweens to their end before the newcomers start to blink.
      Tweens::Complete(symbolRendering);

      SetAllSymbosBlinkStatus(joining, true);
      co_await Seconds(0.5);
      co_await AddEnemies(Enemies(event["new_enemy"]), joining);
      if (isLost) battleField->RenderFail();
      co_await Seconds(0.5);
      if (!isLost) co_await FightAll(princes, core::ToLongList(event["win"]));
      if (event["result"].Text() == "win") {
        battleField->RenderWin();
        co_await Seconds(0.5);
      }
    }
    // Stands outside the block, so this pause comes after the looks are put back.
    if (!isLost) co_await Seconds(0.5);
  }

  // Starts the pulse of 0.4 s and returns; the caller's wait of 1 s for each prince covers it. A
  // cell without a symbol is passed over.
  void ShowNazha(core::IntVector2 cell) {
    Symbol* prince = Machine().GetSymbol(cell.x, cell.y);
    if (!prince) return;
    prince->RenderEffect("Blink");
    core::Utils::AudioManager().PlaySound("nazha");
    MakeSequence()
        .Append(TweenScale(&prince->GetObject(), Vector3(1.2f, 1.2f, 1), 0.2))
        .Append(TweenScale(&prince->GetObject(), Vector3(1, 1, 1), 0.2));
  }

  void SetAllSymbosBlinkStatus(const Cells& cells, bool blinks) {
    for (Symbol* each : Machine().GetSymbols(cells)) each->RenderEffect(blinks ? "Blink" : "NoBlink");
  }

  // Those that find a place.
  Task<> AddEnemies(std::vector<std::string> names, Cells cells) {
    // With 14 standing and 3 coming, places is 2 and the last name is dropped. The line-up is
    // taken to hold at most mostEnemies, as the difference is stored unsigned.
    const size_t places = BattleField::mostEnemies - battleField->TotalEnemyCount();
    if (names.size() > places) {
      LogInfo("TheThirdPrinceGame", "{} enemies come, and there is room for {}", names.size(), places);
      names.resize(places);
    }
    for (size_t i = 0; i < names.size(); ++i) {
      // Names and cells belong together by index. A name without a cell or symbol still joins, and
      // comes from the reels as a whole.
      Symbol* symbol = i < cells.size() ? Machine().GetSymbol(cells[i].x, cells[i].y) : nullptr;
      const Object& from = symbol ? symbol->GetObject() : *SlotObject;
      battleField->AddEnemy(names[i], from.Position(), BATTLE_MODE_SCALE);
      if (symbol) symbol->RenderEffect("NoBlink");
      // Read straight after AddEnemy, so the tables move while the newcomer is on its way; the
      // wait below then lasts as long as its coming.
      ShowDragonKings();
      co_await Seconds(1.5);
    }
  }

  // One attack against each group, while there are princes.
  Task<> FightAll(Cells princes, std::vector<int64_t> wins) {
    // Counted once before the first blow, since each attack fells one group: 3 princes against 2
    // groups make 2 attacks.
    const int groups = battleField->EnemyGroupCount();
    if (std::ssize(princes) > groups) {
      LogInfo("TheThirdPrinceGame", "{} princes come, and there are {} groups to fight", princes.size(),
              groups);
      princes.resize(groups);
    }
    // Gives each attack a win to index: {500} for two princes becomes {500, 0}, and surplus wins
    // are dropped.
    wins.resize(princes.size());
    for (size_t i = 0; i < princes.size(); ++i) {
      Fight(princes[i]);
      // The win is added 2.2 s into the attack, and the pay tables follow 1.8 s later, when they
      // read what is left in the line-up.
      co_await Seconds(2.2);
      DataSource->AddWin(wins[i]);
      co_await Seconds(1.8);
      ShowDragonKings();
    }
  }

  void Fight(core::IntVector2 cell) {
    core::Utils::AudioManager().PlaySound("fight");
    // Without a symbol in the cell just the show on the reels is left out; the group on the battle
    // field is struck all the same.
    if (Symbol* prince = Machine().GetSymbol(cell.x, cell.y)) {
      prince->RenderEffect("NoBlink");
      // The prince stays lifted after his attack, until RenderBattle puts the looks back.
      LiftSymbol(Machine(), cell, true);
      prince->RenderEffect("attack");
    }
    battleField->Fight();
  }

  Ref<Object> SlotObject;  // the reels with their frame, which are smaller in battle
  float BATTLE_MODE_SCALE = 0.9f;
  float battleHeight = -21;  // and stand so much higher
  Ref<FreeSpinCounter> BattleCounter;
  Ref<BattleField> battleField;
  Ref<AlphaGroup> ReelBackGround;  // in battle
  Ref<Object> ShinningEdge;
  Ref<AlphaGroup> freeSpinStart;
  CountingPanel freeSpinEnd;
  Ref<ThirdPrinceSuperWin> superWin;
  Ref<Object> LuckFreeSpinPanel;
  std::vector<Ref<DragonKingMultiplier>> DragonKingPayTable;
  Ref<Object> Qiang, He;  // run across the screen when free spins begin, with scatters and without
  Ref<PlayLook> _look;
  // Asked once, in Started, for the enemies of a battle that was under way.
  Injected<GameSessionRecord> _record;
  Injected<net::EventHandleMethodMap> _eventMap;
  float _height = 0;  // of the reels out of battle
  // The return to a battle that was under way; it is not started when the game opens in normal
  // play.
  Task<> _entering;

  BOOST_DESCRIBE_CLASS(TheThirdPrinceGame, (AdaptLegacySlotGame), (), (),
                       (SlotObject, BATTLE_MODE_SCALE, battleHeight, BattleCounter, battleField,
                        ReelBackGround, ShinningEdge, freeSpinStart, freeSpinEnd, superWin, LuckFreeSpinPanel,
                        DragonKingPayTable, Qiang, He, _look, _record, _eventMap))
};

}  // namespace

// Registers the component types of this title, including those of its other files. It stands here
// because FreeSpinCounter and TheThirdPrinceGame are in this file's unnamed namespace and cannot
// be named elsewhere.
void AddTypes(Types& types) {
  types.Add<BattleField, DragonKingMultiplier, FreeSpinCounter, NazhaAttack, NazhaAttack2, TheThirdPrinceGame,
            ThirdPrinceSuperWin>();
}

}  // namespace tidewheel::wavebreak_prince
