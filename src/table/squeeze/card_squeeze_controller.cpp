#include "table/squeeze/card_squeeze_controller.h"

#include "engine/base/log.h"
#include "engine/tween/sequence.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::table {

void CardSqueezeController::Created() {
  _events->Register("start_squeeze_card", {*this, [this](const Json& event) { StartSqueeze(event); }});
  _events->Register("squeeze", {*this, [this](const Json& event) { Watch(event); }});
  _events->Register("end_squeeze_card", {*this, [this] { EndSqueeze(); }});
  _events->AddOnFinish("render_flip_card", {*this, [this] { EndIfOpen(); }});
}

void CardSqueezeController::StartSqueeze(const Json& event) {
  if (!_shown.empty() && event == _told) return;  // told again, it goes on
  EndSqueeze();
  _told = event.Copy();
  const std::vector<Ref<Card>> cards = HandOf(event).Cards();
  const int64_t hand = NeededNumber(event, "hand");
  const Mode mode = NeededNumber(event, "mode") == 0 ? Mode::Active : Mode::Passive;
  if (hand == 1 && cards.size() == 3) {
    Add(*cards[2], mode, 0);
  } else if (hand == 0 && cards.size() == 2) {
    Add(*cards[0], mode, -2);
    Add(*cards[1], mode, 2);
  } else {
    LogError("CardSqueezeController", "Squeeze data doesn't match the hand data! SqueezeHand = {}", hand);
  }
}

void CardSqueezeController::Add(const Card& card, Mode mode, float x) {
  Object& copy = World::Get().Copy(
      mode == Mode::Active ? *activeSqueezableCardPref : *passiveSqueezableCardPref, &GetObject());
  copy.SetPosition(card.GetObject().Position());
  SqueezableCard* squeezable = copy.GetInChildren<SqueezableCard>();
  squeezable->cardIndex = static_cast<int>(_shown.size());
  squeezable->GetPaper().SetCardTexture(card.FrontTexture(), card.BackTexture());
  MakeSequence()
      .Append(TweenPosition(&copy, Vector3(x, 0, 0), 1))
      .Join(TweenScale(&copy, Vector3(2, 2, 1), 1))
      .OnComplete({*squeezable, [squeezable] { squeezable->Arrive(); }});
  _shown.emplace_back(&copy);
  shade->SetActive(true);
}

void CardSqueezeController::Watch(const Json& event) {
  const auto index = static_cast<size_t>(NeededNumber(event, "card_index"));
  if (index >= _shown.size()) return;  // that squeeze is over
  if (auto* card = _shown[index]->GetInChildren<PassiveSqueezableCard>()) card->AddFrames(event["data"]);
}

// A server needn't say that a squeeze is over: the last flip of the hand tells it.
void CardSqueezeController::EndIfOpen() {
  auto isOpen = [](const Ref<Card>& card) { return card->IsFaceUp(); };
  if (!_shown.empty() && std::ranges::all_of(HandOf(_told).Cards(), isOpen)) EndSqueeze();
}

void CardSqueezeController::EndSqueeze() {
  for (const Ref<Object>& card : std::exchange(_shown, {})) card->Destroy();
  shade->SetActive(false);
}

}  // namespace tidewheel::table
