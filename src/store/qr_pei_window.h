#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "store/pay_manager.h"

namespace tidewheel::store {

// Lets the player choose how he pays. It closes when he has paid, or ordered in a channel.
class QRPeiWindow : public Component {
 public:
  static constexpr const char* prefab = "store/pay_methods";

  void Set(const ProductInfo& product, const std::vector<std::string>& currentPays,
           const PeiDescription& descriptions, Handler<bool()> payByNative);

 private:
  struct Row {
    Ref<Button> button;
    Ref<Text> description;

    BOOST_DESCRIBE_CLASS(Row, (), (button, description), (), ())
  };

  Row native;
  std::map<std::string, Row> channels;
  Injected<PayManager> _payManager;

  BOOST_DESCRIBE_CLASS(QRPeiWindow, (Component), (), (), (native, channels, _payManager))
};

}  // namespace tidewheel::store
