/*
 * Adds to a treasure slot game wilds that fill a reel, an animator that cheers at wins, and flying
 * coins. Each spin goes through a fixed list of render steps; the filling comes after the respin
 * and before collecting and winning, so that those are shown on the changed reels. The cheering
 * starts with the winning lines and ends with the next spin. The coins belong to a component of
 * their own, which plays them when it is enabled.
 */
#include "core/screen/screen_manager.h"
#include "core/utils.h"
#include "engine/animate/animator.h"
#include "engine/base/log.h"
#include "engine/platform/audio_manager.h"
#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"
#include "slots/kit/scatter_slots.h"
#include "slots/titles/common/motion/flight.h"

namespace tidewheel::divadiz_ada {

namespace {

// Five reels of four rows. A "WS" fills its reel with wilds, which come out of it.
class DivadizAdaSlots : public legacy::TreasureSlots {
  void Started() override {
    onSpinStart.Subscribe([this] { Cheer("End"); }).EndWith(*this);
  }

  void RenderWinning(const Json& lines) override {
    TreasureSlots::RenderWinning(lines);
    // An "End" set at the start of the spin may still be pending, and could cut the new cheer
    // short.
    if (_animator) _animator->ResetTrigger("End");
    Cheer("Start");
  }
  void Cheer(const char* trigger) {
    if (_animator) _animator->SetTrigger(trigger);
  }

  Steps CreateSpinRenderTasks() override {
    return {Step(&DivadizAdaSlots::Next_RenderResult),      Step(&DivadizAdaSlots::Next_RenderRespin),
            Step(&DivadizAdaSlots::Next_RenderIfTransform), Step(&DivadizAdaSlots::Next_RenderCollect),
            Step(&DivadizAdaSlots::Next_RenderWin),         Step(&DivadizAdaSlots::Next_RenderSpinFinish)};
  }

  legacy::RenderTaskRef Next_RenderIfTransform() {
    // The positions only tell that there is something to fill; which reels are filled depends on
    // the results of the reels themselves.
    if (Data()["nuding_pos"].Size() == 0) return nullptr;
    auto fill = [this] {
      for (const Ref<legacy::Reel>& each : reels) FillWithWilds(*each);
    };
    // The filling starts at 0.1 s and its tweens take 0.5 s, so they are over before the sequence
    // ends at 0.7 s. They run outside it, though: when it is hurried to its end, the last call
    // takes them to theirs as well.
    return slots::render_task::CreateSpeedUpByComplete(
        MakeSequence()
            .Append([] { core::Utils::AudioManager().PlaySound("replace"); })
            .Wait(0.1)
            .Append({*this, fill})
            .Wait(0.6)
            .Append([] { Tweens::Complete(filling); }));
  }

  // The "WS" stays where it has landed.
  static void FillWithWilds(legacy::Reel& reel) {
    const std::vector<std::string>& landed = reel.Result();
    // With {"A", "WS", "B", "C"} the source is row 1, and rows 0, 2 and 3 get a "WG". A "WS"
    // beyond the visible rows fills nothing.
    const int source = static_cast<int>(std::ranges::find(landed, "WS") - landed.begin());
    const legacy::Symbol* wild = source < reel.VisibleRows() ? reel.GetSymbol(source) : nullptr;
    if (!wild) return;
    for (int row = 0; row < reel.VisibleRows(); ++row) {
      if (row == source) continue;
      reel.DestroySymbol(row);
      legacy::Symbol* grown = reel.TryPlaceSymbol(row, "WG", true);
      if (!grown) {
        LogError("DivadizAdaSlots", "no \"WG\" on row {} of reel {}", row, reel.Index());
        continue;
      }
      Object& object = grown->GetObject();
      // The new wild already sits in its own cell. That place is read before it is moved onto the
      // source, since the tween has to bring it back there.
      const Vector3 place = object.LocalPosition();
      object.SetLocalPosition(wild->GetObject().LocalPosition());
      grown->RenderEffect("replace");
      TweenLocalPosition(&object, place, 0.5).SetTag(filling);
    }
  }

  static constexpr const char* filling = "divadiz_ada_filling";

  Ref<Animator> _animator;  // of whoever is glad about wins

  BOOST_DESCRIBE_CLASS(DivadizAdaSlots, (legacy::TreasureSlots), (), (), (_animator))
};

// Beside what a symbol shows when it is collected. Where the reels fill the screen's width, and so the heap
// lies below them, a coin flies up from it and falls onto the heap.
class DivadizAdaCollectEffect : public Component {
  void Enabled() override {
    if (!core::Utils::ScreenManager().IsPortrait()) return;
    const Vector3 from = GetObject().Position();
    // Takes the height of the place but keeps the coin's own x and z, so that it flies straight up
    // and down. From (3, 1), with heights 5 and -4, it goes to (3, 5) and then to (3, -4).
    const auto above = [&](const Ref<Object>& place) { return Vector3(from.x, place->Position().y, from.z); };
    const Vector3 top = above(topPos), target = above(targetPos);
    MakeSequence()
        .Wait(0.1)
        .Append(rise.Fly(CoinTemplate, from, top))
        .Append(fall.Fly(CoinTemplate, top, target));
  }

  Ref<Object> CoinTemplate, topPos, targetPos;
  legacy::Flight rise{.seconds = 0.8, .ease = Ease::OutQuad}, fall{.seconds = 0.8, .ease = Ease::InQuad};

  BOOST_DESCRIBE_CLASS(DivadizAdaCollectEffect, (Component), (), (),
                       (CoinTemplate, topPos, targetPos, rise, fall))
};

}  // namespace

void AddTypes(Types& types) { types.Add<DivadizAdaSlots, DivadizAdaCollectEffect>(); }

}  // namespace tidewheel::divadiz_ada
