/*
 * Moves a slot game between its normal and its free look and keeps the panel's count up to date.
 * The mode of the look drives both classes: a change slides the placed objects, and shows either
 * the count or the normal strips. During free spins the reels raise onCollected, and the count is
 * then read from the session's record.
 */
#include "core/screen/orientation.h"
#include "engine/task/waits.h"
#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/sunflower_barn/prairie_slots.h"

namespace tidewheel::sunflower_barn {

namespace {

// Slides its object to another place for free spins, and back.
class PrairiePlace : public core::OrientationFollower {
  struct Places {
    Vector2 normal, free;
    BOOST_DESCRIBE_CLASS(Places, (), (normal, free), (), ())
  };

  void Started() override {
    _look->Mode()
        .Values()
        .Subscribe([this](const std::string&) {
          // The slide is tagged with this component so that Kill finds it. When the mode changes
          // during a slide, the old one is dropped, as two at once would pull the object to
          // different places.
          Tweens::Kill(*this);
          TweenAnchoredPosition(&GetObject(), Place(), 1).SetTag(*this);
        })
        .EndWith(*this);
  }
  void Adjust(bool isLandscape) override {
    _isLying = isLandscape;
    // A turned screen gets its place at once. A slide still under way would carry the object on to
    // its place in the other orientation.
    Tweens::Kill(*this);
    GetObject().SetAnchoredPosition(Place());
  }
  Vector2 Place() const {
    const Places& places = _isLying ? lying : standing;
    return _look->IsFree() ? places.free : places.normal;
  }

  Places lying, standing;
  Injected<legacy::PlayLook> _look;
  bool _isLying = true;

  BOOST_DESCRIBE_CLASS(PrairiePlace, (core::OrientationFollower), (), (), (lying, standing, _look))
};

// In free spins the reels make room for a panel that counts what is collected.
class PrairieGame : public Component {
  void Started() override {
    _events->Register("freespin_add",
                      {*this, [this](const Json& event) { return RenderFreespinAdd(event); }});
    look->FollowFreeSpins({*this, [this](const Json& event) { return RenderFreeSpinBegin(event); }});
    auto count = [this] {
      // While the record has no such count, the panel stays as it is.
      if (_record->ContainsKey("collections")) RenderStatus();
    };
    slots->onCollected.Subscribe(*this, count).EndWith(*this);
    look->Mode().Values().Subscribe([this](const std::string&) { ShowMode(); }).EndWith(*this);
  }

  void ShowMode() {
    if (look->IsFree()) {
      // This sets the strips as well, by the goals reached, so only the other branch has to do it
      // itself.
      RenderStatus();
    } else {
      BonusGame->SetStrips(legacy::normalMode);
    }
    core::Utils::AudioManager().PlaySound(look->IsFree() ? "show_bonus" : "hide_bonus");
  }

  // The count is read from the record each time, so that no second copy here can drift from it.
  void RenderStatus() { BonusGame->RenderStatus(_record->GetInteger("collections")); }

  Task<> RenderFreespinAdd(Json event) {
    // Without positions there is neither an effect nor the pause.
    if (event["pos"].Size() == 0) co_return;
    co_await legacy::RenderOneByOne(*slots, event["pos"], "addfree");
    co_await Seconds(1);
  }

  Task<> RenderFreeSpinBegin(Json event) {
    // Awaited before the count is set to 0: should the mode change meanwhile, ShowMode writes the
    // record's count, and the 0 has to come after it.
    co_await look->RenderFreeSpinBegin(event);
    BonusGame->RenderStatus(0);  // also when they have begun anew
    co_await Seconds(1);
  }

  Ref<PrairieSlots> slots;
  Ref<legacy::PlayLook> look;
  Ref<PrairieBonusGame> BonusGame;
  Injected<legacy::GameSessionRecord> _record;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(PrairieGame, (Component), (), (), (slots, look, BonusGame, _record, _events))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<PrairieSlots>();
  types.Add<PrairieBonusGame>();
  types.Add<PrairiePlace>();
  types.Add<PrairieGame>();
}

}  // namespace tidewheel::sunflower_barn
