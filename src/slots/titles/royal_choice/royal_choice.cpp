#include "engine/task/waits.h"
#include "slots/titles/common/modes/free_mode_choice.h"

namespace tidewheel::royal_choice {

namespace {

// The player chooses a king for his free games, which have a fourth row: the hall makes room for it when the
// choice has closed.
class RoyalChoiceGame : public Component {
  void Started() override {
    look->FollowFreeSpins({*this, [this](const Json& event) { return RenderFreeSpinBegin(event); }},
                          {*this, [this](const Json& event) { return RenderFreeSpinEnd(event); }});
  }

  Task<> RenderFreeSpinBegin(Json event) {
    co_await choice->RenderAsync(event, {*this, [this](int mode) { return Remember(mode); }});
    co_await Seconds(0.5);
    look->Show(_chosen);
    co_await Seconds(1);
  }
  Task<> Remember(int mode) {
    _chosen = mode;
    co_return;
  }

  Task<> RenderFreeSpinEnd(Json event) {
    co_await look->RenderFreeSpinEnd(event);
    co_await Seconds(1);
  }

  Ref<legacy::FreeModeChoice> choice;
  Ref<legacy::PlayLook> look;
  int _chosen = 1;

  BOOST_DESCRIBE_CLASS(RoyalChoiceGame, (Component), (), (), (choice, look))
};

}  // namespace

void AddTypes(Types& types) { types.Add<RoyalChoiceGame>(); }

}  // namespace tidewheel::royal_choice
