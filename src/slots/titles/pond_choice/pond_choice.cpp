#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "net/events/event_handle_method_map.h"
#include "slots/titles/common/cells/win_frames.h"
#include "slots/titles/common/modes/free_mode_choice.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/pond_choice/frog_panels.h"

namespace tidewheel::pond_choice {

namespace {

using legacy::FireAudioEventSafely;

// The player chooses one of six frogs for his free games. In the super bonus these frogs then get more free
// games, and lose some of their multipliers.
class PondChoiceGame : public Component {
  void Started() override {
    SetIsSuper(_record->GetBool("is_super"));
    ShowLight();
    look->FollowFreeSpins({*this, [this](const Json& event) { return RenderFreeSpinBegin(event); }},
                          {*this, [this](const Json& event) { return RenderFreeSpinEnd(event); }});
    _events->Register("more_freespin",
                      {*this, [this](const Json& event) { return RenderMoreFreeSpin(event); }});
  }

  void SetIsSuper(bool isSuper) {
    _isSuper = isSuper;
    legacy::SetActive(onlyNormal, !isSuper);
    legacy::SetActive(onlySuper, isSuper);
  }

  // Free games of the super bonus have a light of their own, whichever frog was chosen.
  void ShowLight() {
    const bool isSuper = _isSuper && look->IsFree();
    TweenAlpha(SuperFreeBG, isSuper ? 1.f : 0.f, look->FadeSeconds());
  }

  Task<> RenderFreeSpinBegin(Json event) {
    SetIsSuper(event["bonus_type"].Text() != "normal");
    const slots::PutBack bright(*this, [this] {
      superDimmer->SetAlpha(0);
      legacy::SetActive({imgAddFreeGame, imgRemoveMultipliers, superStartSymbol}, false);
    });
    co_await choice->RenderAsync(event,
                                 {*this, [this, event](int mode) { return RenderChosenAsync(event, mode); }});
    FireAudioEventSafely(_isSuper ? "super_free_spin" : "free_spin");
  }

  Task<> RenderChosenAsync(Json event, int mode) {
    ShowLight();
    const int chosen = mode - 1;
    const bool isMystery = choices[chosen] == mysteryChoice;
    mysteryChoice->SetMysteryChoice(event["mystery_choice"][isMystery ? 0 : 1]);
    if (!_isSuper) co_return;

    const TweenSequence least = MakeSequence().Wait(superSeconds);
    const Json feature = event["super_feature"];
    co_await Seconds(3.5);
    co_await AddFreeGame(feature["times_add"], chosen);
    co_await RemoveMultipliersAsync(feature["boosts_remove"]);
    superStartSymbol->SetActive(true);
    co_await TweenAlpha(superDimmer, 1, 2);
    co_await least;
  }

  // What comes near, is seen for a moment, and gone.
  static TweenSequence ShowBanner(const Ref<Object>& banner) {
    const Ref<AlphaGroup> group = banner->Get<AlphaGroup>();
    banner->SetActive(true);
    banner->SetLocalScale({1.5f, 1.5f, 1});
    group->SetAlpha(0);
    return MakeSequence()
        .Wait(1)
        .Append(TweenScale(banner, Vector3(1, 1, 1), 1))
        .Join(TweenAlpha(group, 1, 1))
        .Append(legacy::Hiding(banner));
  }

  // For each frog there is a pair: what it gets if it was chosen, and if it wasn't.
  TweenSequence AddFreeGame(const Json& additions, int chosen) {
    TweenSequence counting = MakeSequence();
    for (int i = 0; i < std::ssize(choices); ++i) {
      const Json games = additions[i][i == chosen ? 0 : 1];
      if (games.IsNone()) {
        LogError("PondChoiceGame", "nothing is added to frog {}", i);
        continue;
      }
      counting.Join(choices[i]->AddFreeGames(FromJson<int>(games), 6.5));
    }
    return ShowBanner(imgAddFreeGame)
        .Append([] { FireAudioEventSafely("add_free_times"); })
        .Wait(0.5)
        .Append(counting);
  }

  Task<> RemoveMultipliersAsync(Json pairs) {
    if (pairs.Size() == 0) co_return;
    co_await ShowBanner(imgRemoveMultipliers);
    for (const Json& each : pairs) {
      const int frog = FromJson<int>(each[0]);
      if (frog < 0 || frog >= std::ssize(choices)) {
        LogError("PondChoiceGame", "there is no frog {}", frog);
        continue;
      }
      FireAudioEventSafely("shot");
      choices[frog]->RemoveMultiplier(FromJson<int>(each[1]));
      co_await Seconds(1);
    }
  }

  Task<> RenderMoreFreeSpin(Json event) {
    if (event["scatters"].Size() > 0) slots->RenderScatter(event["scatters"]);
    co_await _freeGameCount->Render();
  }

  Task<> RenderFreeSpinEnd(Json event) {
    _total->Show(core::GetLongAttr(event, "total_win"));
    co_await _lastWin.Show();
    _game->UpdateFreeFromSpinResult();
    look->ShowNormal();
    ShowLight();
  }

  Ref<legacy::Slots> slots;
  Ref<legacy::PlayLook> look;  // stands before this in the scene, and so knows its mode first
  Ref<legacy::FreeModeChoice> choice;
  std::vector<Ref<PondChoiceBonusChoice>> choices;  // the frogs, by mode
  Ref<PondChoiceMysteryChoice> mysteryChoice;       // one of them
  legacy::Objects onlyNormal, onlySuper;            // by the kind of the last bonus
  float superSeconds = 20.8f;                       // from the answer until the window closes, at least
  Ref<Object> imgAddFreeGame, imgRemoveMultipliers, superStartSymbol;
  Ref<AlphaGroup> superDimmer, SuperFreeBG;
  Ref<legacy::FreeGamesBadge> _freeGameCount;
  legacy::CountingPanel _lastWin;
  Ref<legacy::WinningFrameController> _total;
  Injected<legacy::GameSessionRecord> _record;
  Injected<slots::GameDataSource> _game;
  Injected<net::EventHandleMethodMap> _events;
  bool _isSuper = false;

  BOOST_DESCRIBE_CLASS(PondChoiceGame, (Component), (), (),
                       (slots, look, choice, choices, mysteryChoice, onlyNormal, onlySuper, superSeconds,
                        imgAddFreeGame, imgRemoveMultipliers, superStartSymbol, superDimmer, SuperFreeBG,
                        _freeGameCount, _lastWin, _total, _record, _game, _events))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<PondChoiceBonusChoice>();
  types.Add<PondChoiceMysteryChoice>();
  types.Add<PondChoiceGame>();
}

}  // namespace tidewheel::pond_choice
