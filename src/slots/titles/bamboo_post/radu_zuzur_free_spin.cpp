/*
 * Plays the beginning and end of free spins and keeps the wild letters in step with them. The
 * shared state is _letters: it is filled from the session record at the start and again when free
 * spins begin, then read by the cutscene, by the lasting hint when the look's mode changes, and by
 * SetStrips when a spin starts. Both event handlers build a tween sequence and await it, so an
 * event isn't over before its show is.
 */
#include "core/data/json_fields.h"
#include "engine/animate/animator.h"
#include "engine/controls/button.h"
#include "engine/ui/show_tweens.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/bamboo_post/radu_zuzur_slots.h"
#include "slots/titles/common/modes/play_look.h"

namespace tidewheel::bamboo_post {

namespace {

// In free spins some letters are wild: pandas bring them, a hint over the reels tells them, and the turning
// strips have wilds in their place.
class RaduZuzurFreeSpin : public Component {
  void Started() override {
    _events->Register("freespin_begin",
                      {*this, [this](const Json& event) { return RenderFreeSpinBegin(event); }});
    _events->Register("freespin_end",
                      {*this, [this](const Json& event) { return RenderFreeSpinEnd(event); }});
    _slots->onSpinStart.Subscribe(*this, [this] { SetStrips(); }).EndWith(*this);
    // Read before the subscription below, whose handler uses the letters. A session resumed within
    // free spins finds them in its record.
    _letters = LettersOf(_record->Data());
    _look->Mode()
        .Values()
        .Subscribe([this](const std::string&) {
          if (_look->IsFree()) _constantReplaceHintController->SetLetters(_letters);
        })
        .EndWith(*this);
  }

  static std::vector<std::string> LettersOf(const Json& data) {
    return core::Get(data, "replace_symbols", core::ToStringList, std::vector<std::string>());
  }

  // The look's own are for normal play, and for free spins without letters.
  void SetStrips() {
    if (_look->IsFree()) {
      legacy::StripRule rule;
      // Letters A and K give the weights {A: 0, K: 0}, which keeps both off the turning strips.
      for (const std::string& each : _letters) rule.weights[each] = 0;
      _look->HintOnStrips({rule});
    } else if (!LettersOf(_record->GetAttr("next")).empty()) {
      _look->HintOnStrips({{.weights = {{_specialSymbols, 0}}}});
    }
  }

  Task<> RenderFreeSpinBegin(Json event) {
    // Must come before the scene plays, as its steps read _letters. An event without the symbols
    // falls back on the record.
    _letters = LettersOf(event["replace_symbols"].IsNone() ? _record->Data() : event);
    const TweenSequence scene = MakeCutscene(event);
    // The subscription lives as long as this coroutine, so a tap counts only while the scene
    // plays.
    const Subscription skip = _tapToSpin->Clicked().Subscribe([scene] { scene.Complete(); });
    co_await scene;
  }

  TweenSequence MakeCutscene(const Json& event) {
    const float cell = _slots->Reels().at(0)->LocalCellHeight();
    auto begin = [this, cell, scatters = core::ToIntVector2List(event["scatters"])] {
      core::Utils::AudioManager().PlaySound("dingding");
      _game->UpdateFreeFromSpinResult();
      _animateReplaceHintController->SetLetters(_letters);
      for (size_t i = 0; i < _panda.size(); ++i) {
        // Row 1 is the middle, at height 0. With cells 100 high, a scatter in row 2 puts its panda
        // at 100 and one in row 0 at -100. Pandas and scatters are paired by their order; a panda
        // left over is placed as for row 0.
        const int aboveMiddle = (i < scatters.size() ? scatters[i].y : 0) - 1;
        _panda[i]->SetLocalPosition(
            {_panda[i]->LocalPosition().x, cell * static_cast<float>(aboveMiddle), 0});
      }
      _cutsceneAnimator->GetObject().SetActive(true);
    };
    auto leaveReels = [this] {
      _slots->StopWinRendering();
      legacy::SetActive(_slotsRoot, false);
      legacy::FireAudioEventSafely("freespin_cutscene");
    };
    auto enter = [this] {
      _cutsceneAnimator->GetObject().SetActive(false);
      legacy::SetActive(_slotsRoot, true);
      // The change of mode makes the handler from Started pass the letters to the lasting hint.
      _look->Show(legacy::anyFreeMode);
    };
    TweenSequence gathering = MakeSequence();
    // All are inserted at 0, so the pandas move to the middle together, not in turn.
    for (const Ref<Object>& each : _panda) gathering.Insert(0, TweenLocalY(each, 0.f, 1.8));
    // Unskipped, this takes 1.5 + 1.8 + 9 + 1 = 13.3 seconds. The pandas are placed over the
    // scatters while the reels can still be seen.
    return MakeSequence()
        .Append({*this, begin})
        .Wait(1.5)
        .Append({*this, leaveReels})
        .Append(gathering)
        .Append({*this, [this] { _cutsceneAnimator->Play("Spawn"); }})
        .Wait(9)
        .Append({*this, enter})
        .Wait(1);
  }

  Task<> RenderFreeSpinEnd(Json event) {
    const Ref<Object> frame = &_winningFrame->GetObject();
    auto begin = [this, frame, win = core::GetLong(event, "total_win", 0)] {
      frame->SetActive(true);
      _winningFrame->Show(win);
      _game->UpdateFreeFromSpinResult();
      legacy::FireAudioEventSafely("freespin_end");
    };
    auto end = [this, frame] {
      frame->SetActive(false);
      _look->ShowNormal();
    };
    // The frame is up for 3 + 1 seconds, and the curtain call starts in the last of them. No tap
    // cuts this short, unlike the beginning.
    co_await MakeSequence()
        .Append({*this, begin})
        .Wait(3)
        .Append({*this, [this] { _curtainCallAnimator->Play("Start"); }})
        .Wait(1)
        .Append({*this, end});
  }

  Ref<RaduZuzurSlots> _slots;
  Ref<legacy::PlayLook> _look;
  legacy::Objects _panda;      // each rises from a scatter
  legacy::Objects _slotsRoot;  // hidden meanwhile
  Ref<Animator> _cutsceneAnimator, _curtainCallAnimator;
  Ref<legacy::ReplaceHintController> _animateReplaceHintController, _constantReplaceHintController;
  Ref<legacy::RaduZuzurWinningFrameController> _winningFrame;
  Ref<Button> _tapToSpin;
  std::string _specialSymbols;  // none of these turn by when letters are about to change
  Injected<legacy::GameSessionRecord> _record;
  Injected<slots::GameDataSource> _game;
  Injected<net::EventHandleMethodMap> _events;
  std::vector<std::string> _letters;  // that are wild in free spins

  BOOST_DESCRIBE_CLASS(RaduZuzurFreeSpin, (Component), (), (),
                       (_slots, _look, _panda, _slotsRoot, _cutsceneAnimator, _curtainCallAnimator,
                        _animateReplaceHintController, _constantReplaceHintController, _winningFrame,
                        _tapToSpin, _specialSymbols, _record, _game, _events))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<RaduZuzurSlots>();
  types.Add<RaduZuzurFreeSpin>();
}

}  // namespace tidewheel::bamboo_post
