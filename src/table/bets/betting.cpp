#include "table/bets/betting.h"

#include "core/text/number_text.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/platform/audio_manager.h"
#include "engine/stream/timers.h"
#include "engine/tween/sequence.h"
#include "table/base/codes.h"

namespace tidewheel::table {
namespace {

constexpr double longestWaitForPacked = 10;  // seconds: a refusal may come without a word

// For each chip of [{"side": "tie", "values": {"100": 3, "1000": 1}}], in that order.
void ForEachChip(const Json& packed, const std::function<void(const std::string& side, int64_t value)>& lay) {
  for (Json entry : packed) {
    const std::string side = Needed(entry, "side").Text();
    for (auto [value, count] : entry["values"].Members()) {
      for (int left = FromJson<int>(count); left > 0; --left) lay(side, core::ToLong(value));
    }
  }
}

}  // namespace

void BetController::Started() {
  betAreasController->OnBet().Subscribe([this](const std::string& side) { Bet(side); }).EndWith(*this);
  chipBox->SelectedChip().Values().Subscribe([this] { OpenAreas(); }).EndWith(*this);

  auto placed = [this](const Json& event) {
    if (NeededNumber(event, "user_id") == _user->Id()) OpenPacked();
  };
  _events->AddOnStart("render_packed_bets", {*this, placed});
  for (const char* refusal : {"error", "render_error", "render_dialog", "render_no_enough_chip"})
    _events->AddOnStart(refusal, {*this, [this] { OpenPacked(); }});
  // What a broken line has lost, the table shows that is told behind it.
  _channel->IsReconnecting().Changes().Subscribe([this] { _hasLostPackedAnswer = true; }).EndWith(*this);
  _events->AddOnFinish("sync_baccarat_game", {*this, [this] {
                                                if (_hasLostPackedAnswer) OpenPacked();
                                              }});
}

void BetController::OpenAreas() {
  const bool hasChip = chipBox->SelectedChip().Current() != nullptr;
  betAreasController->SetAreasInteractable(_canBet && hasChip);
  noChip->SetActive(!hasChip);
}

void BetController::EnableBet() {
  _canBet = true;
  chipBox->Show();
  OpenAreas();
}

void BetController::DisableBet() {
  _canBet = false;
  chipBox->Hide();
  OpenAreas();
  OpenPacked();
}

void BetController::Bet(const std::string& areaName) {
  const Ref<SelectableChip> chip = chipBox->SelectedChip().Current();
  if (!chip) return LogError("BetController", "selected chip == null");
  _channel->Send("bet", Json::Object({{"bet_side", areaName}, {"bet", chip->Value()}}));
}

void BetController::BetPacked(std::string_view mode) {
  for (const Ref<Button>& button : packedButtons) button->SetInteractable(false);
  _hasLostPackedAnswer = false;
  _packedLimit = After(longestWaitForPacked).Subscribe([this] { OpenPacked(); });
  _channel->Send("packed_bet", Json::Object({{"mode", mode}}));
}

void BetController::OpenPacked() {
  _packedLimit.End();
  for (const Ref<Button>& button : packedButtons) button->SetInteractable(true);
}

void BetInitializer::Created() {
  auto initialize = [this](const Json& config) {
    const auto values = FromJson<std::vector<int64_t>>(Needed(config, "bets"));
    if (std::exchange(_values, values) == values) return;  // the chip that he has picked stays so
    betController->InitBetInfo(values);
    chipPool->InitByValues(values);
  };
  _events->Register("sync_baccarat_bet_config", {*this, initialize});
}

void BetRenderer::Created() {
  auto one = [this](const Json& event) {
    if (ComesWithSync(event)) return;
    Pay(event, NeededNumber(event, "bet"));
    RenderBet(event, Needed(event, "bet_side").Text(), NeededNumber(event, "bet"));
    core::Utils::AudioManager().PlaySound("chip");
  };
  auto packed = [this](const Json& event) {
    if (ComesWithSync(event)) return;
    int64_t all = 0;
    ForEachChip(event["bets"], [&](const std::string&, int64_t value) { all += value; });
    Pay(event, all);
    ForEachChip(event["bets"],
                [&](const std::string& side, int64_t value) { RenderBet(event, side, value); });
    core::Utils::AudioManager().PlaySound("chip");
  };
  _events->Register("render_bet", {*this, one});
  _events->Register("render_packed_bets", {*this, packed});
}

// The first one, which is late, brings all that lies on the table. Another may have overtaken this bet: then
// as many chips lie there as it says.
bool BetRenderer::ComesWithSync(const Json& bet) const {
  const Json lying = bet["chips"];
  return chipPool->IsEmpty() || (!lying.IsNone() && lying.Integer() <= betAreasController->CountChips());
}

slots::Seat& BetRenderer::SeatOf(const Json& bettor) const {
  slots::Seat* seat = seats->Find(FromJson<int>(Needed(bettor, "seat_index")));
  if (!seat) throw std::out_of_range("there is no seat " + bettor["seat_index"].Text());
  return *seat;
}

Chip& BetRenderer::Lay(const slots::Seat& seat, BetArea& area, int64_t value) {
  Chip& chip = chipPool->Spawn(value);
  chip.Owner = seat.Occupant().Current();
  chip.GetObject().SetParent(&GetObject(), Object::Keep::LocalPlace);
  area.Take(chip);
  return chip;
}

void BetRenderer::Pay(const Json& bettor, int64_t chips) {
  if (NeededNumber(bettor, "user_id") != _user->Id()) return;
  net::Booking booking = net::Booking::Present();
  if (!bettor["chips"].IsNone()) {  // no sync holds it, as one might hold what a late message tells
    booking = {};
    booking.Send();
    booking.End();
  }
  _balance->Spend({.chip = chips}, booking);
}

void BetRenderer::RenderBet(const Json& bettor, const std::string& side, int64_t value) {
  const slots::Seat& seat = SeatOf(bettor);
  BetArea& area = betAreasController->Named(side);
  Chip& chip = Lay(seat, area, value);
  Object* object = &chip.GetObject();
  object->SetPosition(seat.GetObject().Position());
  chip.Look().SetAlpha(0);
  chip.Move(MakeSequence()
                .Append(TweenPosition(object, area.RandomPoint(), 0.8).SetEase(Ease::OutCubic))
                .Join(TweenRotation(object, Quaternion::FromAngles({0, 0, Random::Float(0, 360)}), 0.8))
                .Join(TweenAlpha(Ref<AlphaGroup>(&chip.Look()), 1.f, 0.8).SetEase(Ease::OutExpo)));
}

// Chips of one value are alike, so one that lies there already stays, whoever's it was.
void BetRenderer::ShowExactly(const Json& betsOfSeats) {
  std::multimap<std::pair<BetArea*, int64_t>, Ref<Chip>> before;
  for (const Ref<BetArea>& area : betAreasController->Areas()) {
    for (const Ref<Chip>& chip : area->DiscardAllChips())
      before.emplace(std::pair(area.Get(), chip->Value()), chip);
  }
  const Subscription end = Subscription::AtEnd([&] {
    for (const auto& [place, chip] : before) chipPool->Despawn(*chip);
    betAreasController->ShowTotals();
  });
  for (Json bettor : betsOfSeats) {
    const slots::Seat& seat = SeatOf(bettor);
    ForEachChip(bettor["bets"], [&](const std::string& side, int64_t value) {
      BetArea& area = betAreasController->Named(side);
      if (auto same = before.extract(std::pair(&area, value))) {
        same.mapped()->Owner = seat.Occupant().Current();
        area.Take(*same.mapped());
      } else {
        Lay(seat, area, value).GetObject().SetPosition(area.RandomPoint());
      }
    });
  }
}

}  // namespace tidewheel::table
