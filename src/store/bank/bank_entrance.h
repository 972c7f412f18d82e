/*
 * Holds two buttons that open windows. One leads to the bank; the other opens the window named in
 * its field, and then shows or hides a button of the first kind within it.
 */
#pragma once

#include "store/bank/bank_window.h"

namespace tidewheel::store {

class BankEntrance1 : public Component {
 private:
  void Started() override;

  Ref<Button> button;
  Injected<BankWindowV1::Factory> _banks;

  BOOST_DESCRIBE_CLASS(BankEntrance1, (Component), (), (), (button, _banks))
};

// Opens the window that tells what boxes are.
class BoxInfoWindowEntrance : public Component {
 private:
  void Started() override;
  Task<> OpenAsync();

  Ref<Button> button;
  std::string window = "store/bank/box_info";
  net::SystemStatus::Type status = net::SystemStatus::Type::All;
  // False hides the BankEntrance1 found inside the opened window; the window itself opens all the
  // same.
  bool showEnterBankBtn = true;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(BoxInfoWindowEntrance, (Component), (), (),
                       (button, window, status, showEnterBankBtn, _objects))
};

}  // namespace tidewheel::store
