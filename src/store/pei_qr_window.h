#pragma once

#include "engine/ui/graphics/text.h"
#include "shell/bridges/qr/qr_picture.h"
#include "store/pay_manager.h"

namespace tidewheel::store {

// An order that is paid by scanning its code with another app.
class PeiQRWindow : public Component {
 public:
  struct Order {
    std::string id, hint, price;
    std::string qr_code;  // its text, or the address of its picture
    int64_t coin = 0, gems = 0;
  };
  void Set(const Order& order);

 private:
  bool _canCancelOrder = false, _canSaveToAlbum = false;
  bool _generateQRCode = true;  // else it is fetched
  Ref<shell::QrPicture> _qr;
  Ref<Text> _peiHintTxt, _coin, _gem, _price;
  Ref<Button> _cancelOrderBtn, _confirmBtn, _saveToAlbumBtn;
  Injected<PayManager> _payManager;

  BOOST_DESCRIBE_CLASS(PeiQRWindow, (Component), (), (),
                       (_canCancelOrder, _canSaveToAlbum, _generateQRCode, _qr, _peiHintTxt, _coin, _gem,
                        _price, _cancelOrderBtn, _confirmBtn, _saveToAlbumBtn, _payManager))
};
BOOST_DESCRIBE_STRUCT(PeiQRWindow::Order, (), (id, hint, price, qr_code, coin, gems))

}  // namespace tidewheel::store
