#pragma once

#include "core/scene/scene_objects.h"
#include "engine/ui/graphics/text.h"
#include "store/products.h"

namespace tidewheel::store {

// Shows what a purchase has brought. There is no line for what it hasn't.
class PurchaseResultWindow : public Component {
 public:
  static constexpr const char* prefab = "store/purchase_result";

  void Set(int64_t coin, int64_t gem) {
    core::SetThousandFormatLongAndVisible(*coinText, coin);
    core::SetThousandFormatLongAndVisible(*gemText, gem);
  }

 private:
  Ref<Text> coinText, gemText;

  BOOST_DESCRIBE_CLASS(PurchaseResultWindow, (Component), (), (), (coinText, gemText))
};

// The same for a new VIP grade.
class VipUpRewardWindow : public PurchaseResultWindow {
 public:
  static constexpr const char* prefab = "store/vip_up_reward";

  void Set(const BalanceDataWithMessage& reward) {
    PurchaseResultWindow::Set(reward.coin, reward.gem);
    message->SetText(reward.message);
  }

 private:
  Ref<Text> message;

  BOOST_DESCRIBE_CLASS(VipUpRewardWindow, (PurchaseResultWindow), (), (), (message))
};

}  // namespace tidewheel::store
