#include "engine/task/waits.h"
#include "engine/tween/tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/bonus/chest_game.h"
#include "slots/titles/common/modes/free_mode_choice.h"

namespace tidewheel::treasure_choice {

namespace {

using legacy::FireAudioEventSafely;
using legacy::SetActive;

// The player chooses one of five treasures for his free spins: the only high symbol that they then have.
class TreasureChoiceGame : public legacy::ChestGame {
  void Started() override {
    ChestGame::Started();
    _events->Register("freespin_begin", {*this, [this] { return RenderFreeSpinBegin(); }});
    _events->Register("freespin_end",
                      {*this, [this](const Json& event) { return look->RenderFreeSpinEnd(event); }});
  }

  Task<> RenderFreeSpinBegin() {
    constexpr double beforeChoice = 4, afterChoice = 5.8;  // seconds
    core::Utils::AudioManager().PlaySound("dingding");
    FireAudioEventSafely("freespin_begin");
    co_await Seconds(beforeChoice);

    SetActive(selectedEffect, false);
    SetActive(ItemEffects, true);
    Tweens::Complete(legacy::symbolRendering);
    int mode = co_await choice->ChooseAsync();
    HightLight(mode);
    look->Show(mode);
    _game->UpdateFreeFromSpinResult();

    co_await Seconds(afterChoice);
    choice->Close();
    FireAudioEventSafely("free_spin_selected");
  }

  void HightLight(int mode) {
    SetActive(ItemEffects, false);
    selectedEffect->SetActive(true);
    selectedEffect->SetLocalPosition(choice->ButtonOf(mode).GetObject().Parent()->LocalPosition());
  }

  Ref<legacy::FreeModeChoice> choice;
  legacy::Objects ItemEffects;  // of the treasures, while he may choose
  Ref<Object> selectedEffect;
  Injected<slots::GameDataSource> _game;

  BOOST_DESCRIBE_CLASS(TreasureChoiceGame, (legacy::ChestGame), (), (),
                       (choice, ItemEffects, selectedEffect, _game))
};

}  // namespace

void AddTypes(Types& types) { types.Add<TreasureChoiceGame>(); }

}  // namespace tidewheel::treasure_choice
