/*
 * Joins the server's events to what the player sees in one slot game. The game object registers a
 * handler for each event type as it starts. The wheel event runs through the scatters, the wheel's
 * window and the music in turn, while the free spin and jackpot events each return a banner that
 * shows a count, a diamond or a win. The reels are a component of their own and meet the handlers
 * only through the machine.
 */
#include "core/data/json_fields.h"
#include "net/events/event_handle_method_map.h"
#include "slots/kit/scatter_slots.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/prairie_diamond/mill_wheel.h"

namespace tidewheel::prairie_diamond {

namespace {

// A spin only lands and shows its win. Each "F" greets the player as its reel stops.
class PrairieDiamondSlots : public legacy::ScatterCountSlots {
  Steps CreateSpinRenderTasks() override {
    return {Step(&PrairieDiamondSlots::Next_RenderResult), Step(&PrairieDiamondSlots::Next_RenderWin)};
  }
  void OnReelStop(int reel) override {
    ScatterCountSlots::OnReelStop(reel);
    for (legacy::Symbol* each : reels[reel]->GetVisibleSymbols()) {
      if (each->Name() == "F") each->RenderEffect("free");
    }
  }

  BOOST_DESCRIBE_CLASS(PrairieDiamondSlots, (legacy::ScatterCountSlots), (), (), ())
};

// Its banners, in place of the common screens.
class PrairieDiamondBonusView : public Component {
 public:
  // So many free spins; or with a "multiplier" of 2 or more, its diamond.
  TweenSequence RenderFree(const Json& event) {
    const int multiplier = core::GetInt(event, "multiplier", 1);
    // The keys are decimal strings, so a multiplier of 3 looks for "3". One without a sprite falls
    // back to the plain banner with its count rather than showing an empty picture.
    auto diamond = _stringSprite.find(std::to_string(multiplier));
    const bool isPlain = multiplier < 2 || diamond == _stringSprite.end();
    // Both are set on every call, because the banner is used again and would otherwise keep the
    // look of the event before.
    _normal->SetActive(isPlain);
    _diamondImg->GetObject().SetActive(!isPlain);
    if (isPlain) {
      _freeTimes->SetText(std::to_string(core::GetInt(event, "times", 0)));
    } else {
      _diamondImg->SetSprite(diamond->second);
    }
    return _freeAdd.Show();
  }
  TweenSequence RenderWin(int64_t value) { return _freeEnd.Show(value); }

 private:
  legacy::CountingPanel _freeAdd, _freeEnd;
  Ref<Object> _normal;
  Ref<Text> _freeTimes;
  Ref<Image> _diamondImg;
  std::map<std::string, Sprite> _stringSprite;  // by multiplier

  BOOST_DESCRIBE_CLASS(PrairieDiamondBonusView, (Component), (), (),
                       (_freeAdd, _freeEnd, _normal, _freeTimes, _diamondImg, _stringSprite))
};

class PrairieDiamondGame : public legacy::AdaptLegacySlotGame {
  void Started() override {
    // The type of the handler is left open, since they differ: one returns a task and the others a
    // tween, and the one for "freespin_end" takes no event.
    auto on = [this](const char* type, auto render) {
      _methodMap->Register(type, {*this, std::move(render)});
    };
    on("wheel_bonus", [this](const Json& event) { return RenderWheelBonus(event); });
    for (const char* type : {"freespin_begin", "more_freespin"})
      on(type, [this](const Json& event) { return _bonus->RenderFree(event); });
    // The win is read when the event is handled, not when the handler is registered.
    on("freespin_end", [this] { return _bonus->RenderWin(DataSource->PendingWin()); });
    on("jackpot", [this](const Json& event) {
      return _bonus->RenderWin(DataSource->GetRealWin(core::GetLongAttr(event, "jackpot_win")));
    });
  }

  // The event is taken by value: the coroutine still reads it after its first wait, when a
  // reference might have lost its object.
  Task<> RenderWheelBonus(Json event) {
    core::Utils::AudioManager().PlaySound("dingding");
    co_await Machine().RenderScatter(event["bonus_pos"]);
    co_await _bonusGame->Render(event);
    legacy::FireAudioEventSafely("normal_spin");
  }

  Ref<PrairieDiamondBonusGame> _bonusGame;
  Ref<PrairieDiamondBonusView> _bonus;
  Injected<net::EventHandleMethodMap> _methodMap;

  BOOST_DESCRIBE_CLASS(PrairieDiamondGame, (legacy::AdaptLegacySlotGame), (), (),
                       (_bonusGame, _bonus, _methodMap))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<PrairieDiamondBonusGame, PrairieDiamondBonusView, PrairieDiamondGame, PrairieDiamondSlots,
            PrairieDiamondWheelController, PrairieDiamondWheelItemView>();
}

}  // namespace tidewheel::prairie_diamond
