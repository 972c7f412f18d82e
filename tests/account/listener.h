/*
 * Turns each call about a lacking currency, item or VIP level into a short text and keeps the
 * texts in the order in which they came, so that a test can compare them with what it expects.
 */
#pragma once

#include "account/items/inventory_data_source.h"
#include "account/levels/current_user_vip.h"
#include "account/money/current_user_balance.h"

namespace tidewheel::account {

// Notes what the player is told that he lacks.
struct Listener : ICurrentUserBalanceListener, ICurrentUserVipListener, INotEnoughListener_Item {
  void OnNotEnoughCoin_HasBox() override { told.emplace_back("coin, has box"); }
  void OnNotEnoughCoin_NoBox() override { told.emplace_back("coin, no box"); }
  void OnNotEnoughGem() override { told.emplace_back("gem"); }
  void OnNotEnoughBox() override { told.emplace_back("box"); }
  void OnNotEnoughChip() override { told.emplace_back("chip"); }
  void OnNotVip() override { told.emplace_back("vip"); }
  void OnNotReachVip(int vipLevel) override { told.push_back("vip " + std::to_string(vipLevel)); }
  void OnNotEnoughItem(std::string_view itemName) override { told.emplace_back(itemName); }

  // Empties the list as it hands it over, so that the next check sees only what came later.
  std::vector<std::string> Take() { return std::exchange(told, {}); }

  std::vector<std::string> told;
};

}  // namespace tidewheel::account
