/*
 * Sells one more spin after a bet and shows what it brings. AskDoubleWin fills a window with the
 * server's latest symbols and the prices, then lets SellAsync repeat choice and purchase until one
 * succeeds or the window is closed. After a sale, the gain is given the task of the result's show.
 */
#include "slots/framework/offers/double_win.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/task/waits.h"

namespace tidewheel::slots {

using core::Localized;

void DoubleWinManager::Initialize() {
  _events.Register("set_double_win_symbol",
                   {*this, [this](const DoubleWinSymbolData& data) { _symbolData.Set(data); }});
}

Task<std::optional<net::DoubleWinResultData>> DoubleWinManager::AskDoubleWin(net::CurrencyType betType) {
  auto window = co_await _objects.CreateTaskAsync<DoubleWinWindow>();
  if (!window) co_return std::nullopt;
  window->SetSymbol(_symbolData);
  window->SetData(_game.PendingWin(), _game.DoubleWinCost);

  // The purchase step writes this anew at each try, through a reference; that holds because
  // SellAsync is awaited here before the function goes on.
  net::Booking sale;        // of the latest try
  const net::Booking draw;  // of all of them
  auto won = co_await SellAsync<net::DoubleWinResultData>(
      window, &_user,
      [=, this, &sale](net::CostInfo price) {
        sale = net::Booking::Present();
        draw.Send();
        // The reels turn before the server has answered. When it refuses, AbortSpin stops them
        // before the player chooses again.
        window->Spin();
        return _game.DoubleWinAsync(std::move(price));
      },
      [=] { return window->AbortSpin(); });
  if (!won) {
    _game.DoubleWinCost.Cancel();
    co_return won;
  }
  draw.End(sale.Ended());
  won->booking = sale;
  won->draw = draw;
  net::Assets others = won->prize;
  // What is in the bet's currency stays in `won` for the caller and isn't gained here. For a bet
  // in chips, a prize of chips and gems leaves only the gems in `others`.
  std::erase_if(others, [=](const auto& asset) { return account::CurrencyOf(asset.first) == betType; });
  // The window may have been closed during the purchase: then there is no show, but the prize is
  // still gained.
  co_await _user.GainAsync(others, window ? window->ShowSpinResult(*won) : Task<>(), draw);
  co_return won;
}

void DoubleWinWindow::SetSymbol(const ReadOnlyProperty<DoubleWinSymbolData>& data) {
  data.Values()
      .Subscribe([this](const DoubleWinSymbolData& now) {
        std::vector<IBonusReels::Symbol> symbols;
        for (const auto& [asset, labels] : now.symbol) {
          Sprite icon = _assetProvider->GetIconByAssetName(asset);
          for (const auto& [name, label] : labels) symbols.push_back({name, label, icon});
        }
        // Until the server has sent symbols the list is empty, and the reels keep what they have.
        if (!symbols.empty()) Reels().SetSymbols(symbols);
      })
      .EndWith(*this);
}

void DoubleWinWindow::SetData(int64_t originWin, Task<PriceList> prices) {
  win->SetText(Localized("bonus_spin_offer_base_coin", {{"{N}", core::ToThousandFormatString(originWin)}}));
  SetPrices(std::move(prices));
}

void DoubleWinWindow::Spin() {
  if (spinAni) spinAni->Play("spin");
  Reels().Spin();
}

Task<> DoubleWinWindow::ShowSpinResult(net::DoubleWinResultData data) {
  // Buying and closing are shut off before the first wait, so that neither can cut into the
  // result.
  spendButtonGroup->DisableButtons();
  closeButton->SetActive(false);
  co_await Reels().StopAsync(data.spin, data.offset);
  co_await Seconds(1);
  resultPanel->SetActive(true);
  // An empty prize is a loss: the texts change, and `prize` isn't set.
  bool hasWon = !data.prize.empty();
  result->SetText(Localized(hasWon ? "bonus_spin_result" : "good_luck_next_time"));
  receiveText->SetText(Localized(hasWon ? "aclaim" : "ok"));
  if (hasWon) prize->Set(data.prize);
  co_await receive->Clicked().First();
  GetObject().Destroy();
}

}  // namespace tidewheel::slots
