/*
 * Fills the choice of ways to pay: a fixed row for the phone's store and a row for each entry of
 * `channels`. A channel is shown only when `currentPays` names it, and a name without a row shows
 * nothing. The first row waits for `payByNative`; the others give the pay manager the product and
 * a handler that closes the window.
 */
#include "store/qr_pei_window.h"

#include <algorithm>

#include "core/scene/scene_objects.h"
#include "core/text/localize_manager.h"

namespace tidewheel::store {

void QRPeiWindow::Set(const ProductInfo& product, const std::vector<std::string>& currentPays,
                      const PeiDescription& descriptions, Handler<bool()> payByNative) {
  native.description->SetText(core::Localized("Dialog/googleplay_pay"));
  // After false the window stays, so that he can try again or choose another channel.
  core::SetOnClickListener(*native.button, {*this, [=, this]() -> Task<> {
                                              if (co_await payByNative()) GetObject().Destroy();
                                            }});

  // As JSON, a description is found by the channel's name, the key that also finds its row.
  Json texts = ToJson(descriptions);
  Handler<void()> close(*this, [this] { GetObject().Destroy(); });
  for (const auto& [channel, row] : channels) {
    row.button->GetObject().SetActive(std::ranges::count(currentPays, channel) > 0);
    core::SetTextAndVisible(*row.description, texts[channel].Text());
    core::SetOnClickListener(*row.button, {*this, [this, channel = channel, product, close] {
                                             _payManager->Order(channel, product, close);
                                           }});
  }
}

}  // namespace tidewheel::store
