/*
 * Leads the player from a button through the list of gifts to the window that sends one. Each step
 * asks GiftWindows to open the next and passes on the receiver's id, until SendGiftDetailWindow
 * calls GiftManager and closes. What the buttons there allow depends on the player's balance and,
 * for a round, on who is in the room.
 */
#include "social/gifts/gift_windows.h"

#include "core/data/amounts.h"
#include "core/scene/scene_objects.h"
#include "engine/task/waits.h"
#include "slots/room/room.h"

namespace tidewheel::social {

void GiftWindows::OpenList(int64_t receiverId) {
  auto fill = [receiverId](GiftListWindow& window) { window.SetReceiverId(receiverId); };
  _objects.ShowTaskAsync<GiftListWindow>(fill).Forget();
}

void GiftWindows::OpenDetail(const GiftInfo& gift, bool isTreat, int64_t receiverId) {
  const char* name = isTreat ? "social/gifts/treat_detail" : "social/gifts/give_detail";
  auto fill = [=](SendGiftDetailWindow& window) { window.SetData(gift, isTreat, receiverId); };
  _objects.ShowTaskAsync<SendGiftDetailWindow>(name, fill).Forget();
}

void GiftGivingEntrance::Created() {
  button->Clicked()
      .Subscribe([this] {
        // Looked up at the click, as the receiver may be set after this subscription is made.
        if (_receiverId) _windows->OpenList(*_receiverId);
      })
      .EndWith(*this);
}

void GiftListWindow::Created() {
  tabs->SetActive(_server->CurrentRegion() != net::Region::Cn);
  Offer(*treatTreatGifts, _gifts->TreatGifts(), true);
  Offer(*giveTreatGifts, _gifts->GiveGifts(), false);
}

void GiftListWindow::Offer(GiftTileView& tiles, const ObservableList<GiftInfo>& gifts, bool areTreats) {
  tiles.SetItems(gifts);
  tiles.Tapped()
      .Subscribe([this, areTreats](const GiftInfo& gift) {
        // Reads _receiverId at the tap and not when the lists are bound, so it may be set after
        // Created.
        _windows->OpenDetail(gift, areTreats, _receiverId);
        GetObject().Destroy();
      })
      .EndWith(*this);
}

void SendGiftDetailWindow::SetData(const GiftInfo& gift, bool isTreat, int64_t receiverId) {
  view->SetData(gift);
  // A treat counts as untaxed, whatever its Tax says. This is judged once, as the window is
  // filled, unlike the button for a round.
  send->SetInteractable(CanPay(gift.Cost(), isTreat ? 0 : gift.Tax));
  core::SetOnClickListener(*send, {*this, [this, gift, receiverId] {
                                     _gifts->SendGift(gift, receiverId);
                                     GetObject().Destroy();
                                   }});
  if (isTreat) OfferRoundAsync(gift).Forget();
}

// Others come and go meanwhile, and so does his money. He pays for as many as the price on the button is for.
Task<> SendGiftDetailWindow::OfferRoundAsync(GiftInfo gift) {
  const Ref<slots::Room> room = GetObject().GetScene()->FindFirst<slots::Room>(true);
  // Leaves out the player himself: 5 in the room give 4, and no room or an empty one gives 0.
  auto count = [room] { return room ? std::max(static_cast<int>(room->Info().players.size()) - 1, 0) : 0; };
  for (;;) {
    const int others = count();
    const GiftAmount forAll = gift.Cost().Times(others);
    const bool canPay = CanPay(forAll, 0);
    sendRound->GetObject().SetActive(others > 0);
    sendRound->SetInteractable(canPay);
    roundPrize->Set(forAll);
    // Captures the count of this pass, so a press sends to as many as forAll was worked out for.
    core::SetOnClickListener(*sendRound, {*this, [this, gift, others] {
                                            _gifts->SendRound(others, gift);
                                            GetObject().Destroy();
                                          }});
    // Waits until the count changes or the price becomes payable or stops being so; a balance that
    // moves without crossing the price changes nothing here.
    co_await Until([=, this] { return count() != others || CanPay(forAll, 0) != canPay; });
  }
}

bool SendGiftDetailWindow::CanPay(GiftAmount price, int64_t tax) const {
  // Tax comes out of the gems in either case: 100 coins with a tax of 3 need 100 coins and 3 gems,
  // but 50 gems with that tax need 53 gems.
  return _balance->Coin().Current() >= (price.isCoin ? price.amount : 0) &&
         _balance->Gem().Current() >= core::Sum(price.isCoin ? 0 : price.amount, tax);
}

}  // namespace tidewheel::social
