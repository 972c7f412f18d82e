/*
 * Plays the start and the end of a slot game's free spins. Started hands both renderers to the
 * look as callbacks bound to this component. The start shows the scatter, then the race, and
 * changes the strips after that; the end shows the total win before the normal look comes back.
 */
#include "core/data/json_fields.h"
#include "engine/animate/animator.h"
#include "engine/task/waits.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/common/panels/counting_panel.h"

namespace tidewheel::derby {

namespace {

// Three reels. Its free spins begin with a race, whose winners, the server's "free_wild", fill the strips.
class DerbyModesGame : public Component {
  void Started() override {
    look->FollowFreeSpins({*this, [this](const Json& event) { return RenderFreeSpinBegin(event); }},
                          {*this, [this](const Json& event) { return RenderFreeSpinEnd(event); }});
  }

  Task<> RenderFreeSpinBegin(Json event) {
    const int race = core::GetIntegerAttr(event, "free_wild");
    // The index comes from the server, so it is checked against the animations there are. With
    // four names, 0 to 3 are known; 4 or -1 skips the race, logs an error and takes look 0, so
    // that the free spins still begin.
    const bool isKnown = race >= 0 && race < std::ssize(animationNames);
    if (legacy::Symbol* middle = slots->GetSymbol(1, 1)) middle->RenderEffect("scatter");
    co_await Seconds(scatterShowTime);
    if (isKnown) {
      bonusPanel->SetActive(true);
      co_await Seconds(0.2);
      bonusAnimation->Play(animationNames[race]);
      co_await Seconds(bonusStartShowTime);
      bonusPanel->SetActive(false);
    } else {
      LogError("DerbyModesGame", "there is no race {}", race);
    }
    look->Show(isKnown ? race : 0);
    _game->UpdateFreeFromSpinResult();
  }

  Task<> RenderFreeSpinEnd(Json event) {
    _game->UpdateFreeFromSpinResult();
    // The normal look waits for the panel to end. A total of 0 shows no panel.
    if (int64_t total = core::GetLongAttr(event, "total_win"); total > 0) co_await bonusEnd.Show(total);
    look->ShowNormal();
  }

  Ref<legacy::Slots> slots;
  Ref<legacy::PlayLook> look;
  Ref<Object> bonusPanel;
  Ref<Animator> bonusAnimation;
  std::vector<std::string> animationNames;            // its states, by "free_wild"
  float scatterShowTime = 4, bonusStartShowTime = 6;  // seconds
  legacy::CountingPanel bonusEnd;
  Injected<slots::GameDataSource> _game;

  BOOST_DESCRIBE_CLASS(DerbyModesGame, (Component), (), (),
                       (slots, look, bonusPanel, bonusAnimation, animationNames, scatterShowTime,
                        bonusStartShowTime, bonusEnd, _game))
};

}  // namespace

void AddTypes(Types& types) { types.Add<DerbyModesGame>(); }

}  // namespace tidewheel::derby
