/*
 * Small components that let a scene try the kit's pieces without a running game. Each wraps one
 * kind of piece and offers plain methods that start it, with data from a catalog file, from the
 * component's own fields or from an event that is handed in. The two machine demos load their
 * results in Started and step through them spin by spin, using the stored task to tell whether a
 * spin is still being shown.
 */
#include "slots/kit/gallery/gallery.h"

#include "account/money/balance_top_bar.h"
#include "core/data/json_fields.h"
#include "engine/content/catalog.h"
#include "engine/tween/tweens.h"
#include "slots/framework/install_slots.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/kit/bonus/rewards_wheel.h"
#include "slots/kit/bonus/treasure_bonus_game.h"
#include "slots/kit/gallery/win_line_test.h"
#include "slots/kit/reel_layouts.h"
#include "slots/legacy/scenery/progress_indicators.h"
#include "slots/legacy/scenery/scene_effects.h"
#include "slots/legacy/scenery/title_indicators.h"
#include "slots/legacy/widget_locator.h"
#include "slots/reel_set/single_slots.h"

namespace tidewheel::legacy {
namespace {

// What of a game's services the kit needs.
class GalleryInstaller : public Component, public Installer {
 public:
  // SceneryDemo gets its FreeSpinIndicator from the binding made here.
  void Install(Container& scene) override {
    scene.Bind<WidgetLocator>();
    scene.Bind<FreeSpinIndicator>();
    scene.Bind<net::GameSyncService>();
    slots::InstallResults(scene);
    slots::BindFactory<slots::FreeSpinOrBonusGameEndCommonUI::Factory>(scene, "slots/free_spin_end");
  }

  BOOST_DESCRIBE_CLASS(GalleryInstaller, (Component), (), (), ())
};

// Plays the first look of a symbol. To end it completes that, and plays the symbol's "reset" looks.
class LookDemo : public Component {
 public:
  void Play() {
    // A sticky effect is started by a call of its own and leaves no tween under this component's
    // tag, so the Complete in End doesn't reach it.
    if (auto* sticky = dynamic_cast<StickyEffect*>(&Look())) return sticky->RenderStickyEffect();
    // The look must be a SymbolEffect here, or the cast throws std::bad_cast. The tag is how End
    // finds the tween again.
    dynamic_cast<SymbolEffect&>(Look()).Render(data).SetTag(*this);
  }
  void End() {
    // Completed before the resets, since a tween that still ran could change the symbol after
    // them.
    Tweens::Complete(*this);
    for (const char* tag : {"reset", "clear_floating"}) symbol->RenderEffect(tag);
  }

 private:
  void Created() override {
    auto nameOf = [](const Component& look) {
      // Cuts off what stands before the first dot: "a.Shake" becomes "Shake". Without a dot, find
      // gives npos, npos + 1 wraps to 0, and the whole name stays.
      return look.Type().name.substr(look.Type().name.find('.') + 1);
    };
    GetObject().SetName(nameOf(Look()));
    const Component& last = *symbol->GetObject().Components().back();
    // A second line names the last component, unless that is the look itself.
    label->SetText(nameOf(Look()) + (&last == &Look() ? "" : "\n" + nameOf(last)));
  }
  // The look is the second component on the symbol's object, so the order of the components in the
  // scene decides what is played.
  Component& Look() const { return *symbol->GetObject().Components().at(1); }

  Ref<Symbol> symbol;
  Ref<Text> label;
  Json data;

  BOOST_DESCRIBE_CLASS(LookDemo, (Component), (Play, End), (), (symbol, label, data))
};

// Spins a machine to the next result of a file: the data of events "spin". While it spins, it hurries that.
class MachineDemo : public Component {
 public:
  void Spin() {
    // _spin is set before _shown starts, so while _shown runs there is a task to hurry.
    if (_shown.IsRunning()) return _spin->SpeedUp();
    machine->StartSpin();
    // _next only grows and the remainder brings it round: three results play as 0, 1, 2, 0. The
    // file must hold at least one.
    _spin = machine->RenderSpinAsync(_results[_next++ % _results.Size()]);
    _shown = _spin->Render();
  }

 private:
  void Started() override {
    _results = _catalog->GetData(results);
    // Begins with the last result on the reels, so the first spin, to result 0, follows it just as
    // in later rounds.
    machine->RenderInitial(ToLayout(_results[_results.Size() - 1]["result"]));
  }

  Ref<Slots> machine;
  std::string results;
  Injected<Catalog> _catalog;
  Json _results;
  size_t _next = 0;
  RenderTaskRef _spin;
  Task<> _shown;

  BOOST_DESCRIBE_CLASS(MachineDemo, (Component), (Spin), (), (machine, results, _catalog))
};

// The same with a reel set, which shows its spins by nodes.
class ReelSetDemo : public Component {
 public:
  void Spin() {
    // Unlike MachineDemo, a call during a spin does nothing.
    if (!_shown.IsRunning()) _shown = SpinAsync();
  }

 private:
  void Started() override {
    _results = _catalog->GetData(results);
    machine->RenderInitial(_results[_results.Size() - 1]["result"]);
  }
  Task<> SpinAsync() {
    co_await machine->StartRender();
    // The reels have to be started before they get a result. The local reference holds the task
    // until its rendering has ended.
    const slots::RenderTaskRef result = machine->RenderResult(_results[_next++ % _results.Size()]);
    co_await result->Render();
  }

  Ref<slots::SingleSlots> machine;
  std::string results;
  Injected<Catalog> _catalog;
  Json _results;
  size_t _next = 0;
  Task<> _shown;

  BOOST_DESCRIBE_CLASS(ReelSetDemo, (Component), (Spin), (), (machine, results, _catalog))
};

// Each takes the event that a server would send.
class BonusDemo : public Component {
 public:
  void PlayCoinPick(const Json& event) { coinPick->RenderAsync(event).Forget(); }
  void PlayThreeWheels(const Json& event) {
    BonusGame::RenderAsync(*_objects, "TripleWheelBonus", event).Forget();
  }
  void PlayPresetWheel(const Json& event) {
    std::vector<std::string> names;
    std::vector<int64_t> counts;
    // Fills two lists in step: the name and the count of a round share an index, and Initial takes
    // both before the wheel enters.
    for (const Json& round : event["rounds"]) {
      names.push_back(round["result"].Text());
      counts.push_back(core::ToLong(round["count"]));
    }
    presetWheel->Initial(names, counts);
    presetWheel->Enter().Forget();
  }

 private:
  Ref<TreasureBonusGame> coinPick;
  Ref<ResultsSetUppedWheelGame> presetWheel;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(BonusDemo, (Component), (PlayCoinPick, PlayThreeWheels, PlayPresetWheel), (),
                       (coinPick, presetWheel, _objects))
};

// Plays what stands about the reels.
class SceneryDemo : public Component {
 public:
  void Collect(int symbols) { collection->Render(symbols); }
  void MarkWild() { wilds->RenderWild(cells->GetPositions({{0, 1}, {1, 0}, {2, 2}})); }
  void ShowBalance() { balance->RenderWinCoins(1'250'000, {}); }
  void UseFreeSpin() {
    // Counts down by one and starts over after zero: 3 gives 8 % 6 = 2, and 0 gives 5.
    _freeSpins->SetFreeLeft((_freeSpins->FreeLeft() + 5) % 6);
    _freeSpins->Show();
  }

 private:
  Ref<CollectionIndicator> collection;
  Ref<RectReelAreaLayout> cells;
  Ref<WildCollectTrigger> wilds;
  Ref<account::BalanceTopBar> balance;
  Injected<FreeSpinIndicator> _freeSpins;

  BOOST_DESCRIBE_CLASS(SceneryDemo, (Component), (Collect, MarkWild, ShowBalance, UseFreeSpin), (),
                       (collection, cells, wilds, balance, _freeSpins))
};

}  // namespace

// Apart from WinLineTest, these classes are local to this source file, so they can be added only
// here. A new demo has to join the list before a scene can name it.
void AddGalleryTypes(Types& types) {
  types.Add<BonusDemo, GalleryInstaller, LookDemo, MachineDemo, ReelSetDemo, SceneryDemo, WinLineTest>();
}

}  // namespace tidewheel::legacy
