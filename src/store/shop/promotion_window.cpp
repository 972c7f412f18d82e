/*
 * Shows an offer and follows its data. Each value for `giftName` goes through `UpdateAll`, which
 * destroys the window when there is none and otherwise sets the end time, the items and the extra
 * view anew. A click goes from the item through `ClickPurchase` to the window, which buys through
 * the purchase manager and raises its events. Item and window count down separately: the one locks
 * its button, the other swaps the time for the hint.
 */
#include "store/shop/promotion_window.h"

#include <ctime>

#include "core/data/json_fields.h"
#include "core/scene/stream_binding.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "core/time/date_time.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "widgets/lists/fixed_row.h"
#include "widgets/time/time_left.h"

namespace tidewheel::store {
namespace {

using core::ToThousandFormatString;

void WriteIfThere(const Ref<Text>& label, const std::string& text) {
  if (label) label->SetText(text);
}

}  // namespace

void PromotionItem::SetData(const PromotionProductInfo& info, int64_t endTime) {
  Scope::Enter own(GetScope());
  // `SetData` runs again whenever the offer changes. Were the old bindings kept, one click would
  // start a purchase for each time it has run, and an old countdown could lock the button.
  _bindings.Clear();
  if (txtPrice) core::SubscribeToText(_purchaseManager->PriceObservable(info), *txtPrice).EndWith(_bindings);
  ShowAmounts(info);
  WriteIfThere(txtVP, std::to_string(info.vip));
  WriteIfThere(txtSales, info.sales);
  for (const Ref<Text>& label : txtItemSales) WriteIfThere(label, info.sales);

  purcahseBtn->SetInteractable(true);  // the server may have given more time
  purcahseBtn->Clicked().Subscribe([this, info] { ClickPurchase(info).Forget(); }).EndWith(_bindings);
  // An offer without an end keeps its price and its click; only the lock needs a time.
  if (endTime <= 0) return;
  widgets::CountDownTo(endTime, countdown, [this] {
    purcahseBtn->SetInteractable(false);
  }).EndWith(_bindings);
}

void PromotionItem::ShowAmounts(const PromotionProductInfo& info) {
  if (assets.empty()) {
    WriteIfThere(txtCoinCount, ToThousandFormatString(info.coin));
    WriteIfThere(txtOriginCoinCount, ToThousandFormatString(info.coin_amount_before));
    WriteIfThere(txtGemCount, ToThousandFormatString(info.gem));
    WriteIfThere(txtOriginGemCount, ToThousandFormatString(info.gem_amount_before));
  }
  for (const account::GiftAssets& row : assets) {
    // Rows are matched by name, not by place. A row that the product has nothing for gets a
    // default asset, so it doesn't keep the numbers of the product before.
    auto found = std::ranges::find(info.assets, row.tagName, &GiftAssetInfo::name);
    GiftAssetInfo asset = found == info.assets.end() ? GiftAssetInfo() : *found;
    row.Set(ToThousandFormatString(asset.amount), ToThousandFormatString(asset.amount_before));
  }
}

void PromotionWindow::Started() {
  _source->ObservePromotionGiftData(giftName)
      .Subscribe([this](const auto& data) { UpdateAll(data); })
      .EndWith(*this);
}

void PromotionWindow::UpdateAll(const std::optional<PurchaseGiftData>& data) {
  if (!data) {
    LogWarning("PromotionWindow", " {} data is null, close promotion window.", giftName);
    return GetObject().Destroy();
  }
  ShowEnd(data->EndTime);
  widgets::LayOver(promotionItems, data->Infos, [&](PromotionItem& item, const PromotionProductInfo& info) {
    item.SetData(info, data->EndTime);
    // The item looks this handler up when it is clicked, so it may be set after `SetData`.
    item.ClickPurchase = [this](PromotionProductInfo chosen) { return PurchaseAsync(std::move(chosen)); };
  });
  if (metaDataView) metaDataView->SetData(data->metadata);
}

void PromotionWindow::ShowEnd(int64_t endTime) {
  // The former countdown has to end first, or it would show the hint at the old time though the
  // offer now runs longer.
  _countDown.End();
  // With `endTime` 0 neither text nor hint is shown. Otherwise exactly one of the two states
  // holds: nothing or more left counts as running, less than nothing as over.
  bool ends = endTime > 0, isOver = ends && core::Utils::ServerTime().Left(endTime) < 0;
  auto show = [this](bool isCounting, bool isExpired) {
    if (countDownText) countDownText->GetObject().SetActive(isCounting);
    if (expiredHint) expiredHint->SetActive(isExpired);
  };
  show(ends && !isOver, isOver);
  if (ends && countDownText)
    _countDown = widgets::CountDownTo(endTime, countDownText, [show] { show(false, true); });
}

Task<> PromotionWindow::PurchaseAsync(PromotionProductInfo info) {
  if (co_await _purchaseManager->PurchaseAsync(info, [this] { purchaseCompleted.Raise(); })) {
    purchaseEventsRunCompleted.Raise();
  }
}

void BankruptOfferMetaView::SetData(const Json& metadata) {
  std::tm best = core::ToDateTime(core::GetLong(metadata, "peek_time", 0));
  char when[64] = "";
  bool isEnglish = core::Utils::LocalizeManager().CurrentLanguageAcronym() == "en";
  // The "-" drops leading zeros: five past nine in the evening reads "9:05:00 PM" in English and
  // "21:05:00" elsewhere. It is an extension of the C library, not standard C++.
  std::strftime(when, sizeof when, isEnglish ? "%-m/%-d/%Y %-I:%M:%S %p" : "%Y/%-m/%-d %-H:%M:%S", &best);
  std::string coins = ToThousandFormatString(core::GetLong(metadata, "peek_coin", 0));
  description->SetText(core::Localized("Dialog/bankrupt_offer_des", {{"{N1}", when}, {"{N2}", coins}}));
}

}  // namespace tidewheel::store
