/*
 * Exchanges boxes for chips and back with a single slider. The offer turns the slider's place into
 * a signed number of boxes, and the window previews that number and hands it to the manager, which
 * checks the balance and pays through the server. Each change of the box or chip balance refreshes
 * the offer and puts the slider back to the middle.
 */
#include "store/bank/box_chip.h"

#include "core/data/amounts.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"

namespace tidewheel::store {
namespace {

// Whole hundreds and the remainder are taken apart so that large amounts don't overflow in the
// multiplication. The result is still the exact share rounded down: 50 percent of 12345 is 123 *
// 50 + 45 * 50 / 100 = 6150 + 22 = 6172.
int64_t PercentOf(int64_t amount, int percent) {
  return amount / 100 * percent + amount % 100 * percent / 100;
}

}  // namespace

void BoxChipManager::ChangeBoxToChip(int64_t box, Handler<void()> onSucceeded) {
  Change("/games/exchange_chip", "box", box, std::move(onSucceeded));
}

void BoxChipManager::ChangeChipToBox(int64_t chip, Handler<void()> onSucceeded) {
  Change("/games/exchange_box", "chip", chip, std::move(onSucceeded));
}

void BoxChipManager::Change(const char* api, const char* currency, int64_t amount,
                            Handler<void()> onSucceeded) {
  auto complain = [this] { _dialogs.CreateOk(core::Localized("unknown_error")); };
  // Nothing is sent to the server when the balance falls short.
  if (!_user.Balance.ValidateEnough(amount, *account::CurrencyOf(currency), complain)) return;
  _user
      .PayAsync(
          {{currency, amount}},
          {.api = api, .httpMethod = "PUT", .parameters = {{"num", std::to_string(amount)}}, .isBusy = true},
          net::RunFromServerCallbacks().OnSucceeded(std::move(onSucceeded)))
      .Forget();
}

int64_t BoxChipOffer::BoxesAt(int place) const {
  // This also keeps a rate of 0 away from the divisions below.
  if (!HasAnything()) return 0;
  if (place < middle) {
    const int64_t chosen = PercentOf(chips / rate * rate, middle - place);
    return chosen > rate ? -(chosen / rate) : 0;
  }
  // Bounded by the boxes above the minimum and by the room left for chips. With 50 boxes, 70,000
  // chips and the default limits, that is min(40, 30) = 30, and place 150 gives half of it, 15.
  const int64_t most = std::min(core::Difference(boxes, minBoxes), core::Difference(maxChips, chips) / rate);
  // He may have chips to exchange but fewer boxes than the minimum, which makes the bound
  // negative; it counts as 0.
  return PercentOf(std::max<int64_t>(0, most), place - middle);
}

void BoxChipWindow::Started() {
  // Without data of the hall the defaults of the offer stay. This comes before the subscriptions
  // because Initialize fills in only the balances.
  if (const auto& hall = _games->VipLobbyDataCache())
    _offer = {hall->exchange_base, hall->max_chip, hall->min_box};
  helpText->SetText(core::Localized(
      "Widgets/box_to_chip_tip1",
      {{"{N}", std::to_string(_offer.minBoxes)}, {"{M}", core::ToThousandFormatString(_offer.maxChips)}}));
  helpButton->Clicked().Subscribe([this] { helpPanel->SetActive(!helpPanel->IsActive()); }).EndWith(*this);
  exchangeButton->Clicked().Subscribe([this] { Exchange(); }).EndWith(*this);
  // With the middle at 100, the distance from it is the percentage to exchange, up to 100 on
  // either side.
  slider->SetRange(0, 2 * BoxChipOffer::middle);
  slider->ValueChanged().Subscribe([this] { Preview(); }).EndWith(*this);
  _balance->Box().Values().Subscribe([this] { Initialize(); }).EndWith(*this);
  _balance->Chip().Values().Subscribe([this] { Initialize(); }).EndWith(*this);
}

void BoxChipWindow::Initialize() {
  _offer.boxes = _balance->Box().Current();
  _offer.chips = _balance->Chip().Current();
  // Set silently, as Preview is called below anyway, once the slider's state is complete.
  slider->SetSilently(BoxChipOffer::middle);
  slider->SetInteractable(_offer.HasAnything());
  Preview();
}

void BoxChipWindow::Preview() {
  const int64_t given = ChosenBoxes();
  // One formula serves both directions, since a negative number adds boxes and takes chips: -2
  // means 2 boxes more and 2,000 chips fewer at the default rate.
  boxText->SetText(core::ToThousandFormatString(core::Difference(_offer.boxes, given)));
  chipText->SetText(core::ToThousandFormatString(core::Sum(_offer.chips, given * _offer.rate)));
  exchangeButton->SetInteractable(given != 0);

  const std::string boxes = core::ToThousandFormatString(std::abs(given));
  const std::string chips = core::ToThousandFormatString(std::abs(given) * _offer.rate);
  if (given > 0) {
    notifyText->SetText(core::Localized("Widgets/box_to_chip_notify", {{"{N}", boxes}, {"{M}", chips}}));
  } else if (given < 0) {
    // {N} is what he gives and {M} what he gets, so the two change places here.
    notifyText->SetText(core::Localized("Widgets/chip_to_box_notify", {{"{N}", chips}, {"{M}", boxes}}));
  } else {
    notifyText->SetText(_offer.HasAnything() ? "" : core::Localized("Widgets/nothing_to_exchange"));
  }
}

void BoxChipWindow::Exchange() {
  auto done = [this] {
    _dialogs->CreateOk(core::Localized("Widgets/exchange_success"));
    GetObject().Get<widgets::CloseAble>()->Close();
  };
  // Read once for both tests: paying changes the balance, which moves the slider back to the
  // middle. At 0 neither exchange starts.
  const int64_t given = ChosenBoxes();
  if (given > 0) _manager->ChangeBoxToChip(given, {*this, done});
  if (given < 0) _manager->ChangeChipToBox(-given * _offer.rate, {*this, done});
}

}  // namespace tidewheel::store
