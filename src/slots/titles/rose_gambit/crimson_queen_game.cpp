/*
 * Plays a bonus in which the player taps one of several covered buttons, and keeps symbols in
 * shape while their reels are scaled. On the event, the buttons are shuffled among the places they
 * had at the start and covered, and a tap or a time-out ends the wait. Only then is the prize put
 * under a button, so that it agrees with the event.
 */
#include "engine/base/random.h"
#include "engine/controls/button.h"
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/framework/common_popups.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/common_view.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/common/panels/tap_or_time_out.h"
#include "slots/titles/rose_gambit/crimson_queen_slots.h"

namespace tidewheel::rose_gambit {

namespace {

// On a symbol: its picture isn't squeezed with the reels, but gets smaller.
class KeepsShape : public Component {
  void LateUpdate() override {
    const Vector3 around = GetObject().Parent()->WorldScale(), own = GetObject().LocalScale();
    // The symbol's width is own.x * around.x and its height own.y * around.y, so x is chosen to
    // make the two factors equal. With reels at (1, 0.5) and an own y of 1, x becomes 0.5, and the
    // symbol is half as large both ways. The parent's x scale must not be zero.
    const Vector3 even{own.y * around.y / around.x, own.y, own.z};
    if (even != own) GetObject().SetLocalScale(even);
  }

  BOOST_DESCRIBE_CLASS(KeepsShape, (Component), (), (), ())
};

// Its bonus is a pick of five: the server has decided whether the player finds the prize.
class CrimsonQueenGame : public Component {
  void Started() override {
    auto on = [this](const char* type, auto render) { _events->Register(type, {*this, std::move(render)}); };
    _look->FollowFreeSpins();
    on("bonus_game", [this](const Json& event) { return RenderBonusGame(event); });
    // Has to come before the first shuffle, which moves the buttons.
    for (const Ref<Button>& each : btnChoices) _places.push_back(each->GetObject().AnchoredPosition());
  }

  Task<> RenderBonusGame(Json event) {
    co_await legacy::AnnounceBonusAsync(*_factory);
    const slots::PutBack after(*this, [this] {
      bonusChoice->SetActive(false);
      _look->PlayMusic();
    });
    legacy::FireAudioEventSafely("bonus_game");
    PlaceButtons();
    bonusChoice->SetActive(true);
    // A time-out counts as a tap on the button with index 0, wherever the shuffle has put it.
    const size_t tapped = (co_await slots::TapOrTimeOutAsync(btnChoices)).value_or(0);
    legacy::RaiseBonusOrFreeSelected();
    Reveal(event["result"].Text() == "1" ? tapped : AnyBut(tapped));
    co_await Seconds(2.8);
  }

  void PlaceButtons() {
    for (size_t i = 0; i < btnChoices.size(); ++i) {
      // A Fisher-Yates shuffle: place i is swapped with itself or a later one and isn't touched
      // again in this loop, so button i can take it at once and no two buttons share a place.
      std::swap(_places[i], _places[Random::Int(i, _places.size())]);
      btnChoices[i]->GetObject().SetAnchoredPosition(_places[i]);
      Show(i, true, false);
    }
  }
  void Reveal(size_t prize) {
    legacy::FireAudioEventSafely("bonus_out");
    for (size_t i = 0; i < btnChoices.size(); ++i) Show(i, false, i == prize);
  }
  void Show(size_t choice, bool isCovered, bool hasPrize) {
    btnChoices[choice]->GetObject().FindChild("Cover")->SetActive(isCovered);
    btnChoices[choice]->GetObject().FindChild("Prize")->SetActive(hasPrize);
  }
  size_t AnyBut(size_t tapped) const {
    // Goes 1 to 4 buttons on from the tapped one when there are five, and wraps around: from 3, a
    // step of 4 gives 7 % 5 = 2. A step of 5 would lead back to the tapped one, so the upper bound
    // must stay exclusive.
    return (tapped + Random::Int(1, btnChoices.size())) % btnChoices.size();
  }

  Ref<legacy::PlayLook> _look;
  Ref<Object> bonusChoice;
  std::vector<Ref<Button>> btnChoices;
  Injected<slots::BonusGameCommonUI::Factory> _factory;
  Injected<net::EventHandleMethodMap> _events;
  std::vector<Vector2> _places;

  BOOST_DESCRIBE_CLASS(CrimsonQueenGame, (Component), (), (),
                       (_look, bonusChoice, btnChoices, _factory, _events))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<KeepsShape>();
  types.Add<CrimsonQueenSlots>();
  types.Add<CrimsonQueenGame>();
}

}  // namespace tidewheel::rose_gambit
