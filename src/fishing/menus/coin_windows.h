#pragma once

#include "fishing/menus/menu_window.h"
#include "fishing/menus/server_news.h"

namespace tidewheel::fishing {

// Shows which of seven days is reached, and pays its reward while that waits.
class Module_Registration : public Component {
 public:
  void Handle_Registration();

 private:
  void Started() override;
  void queding_Click();

  Ref<Object> Prefab_Registration;
  Ref<ServerNews> News;
  MenuWindow _window;

  BOOST_DESCRIBE_CLASS(Module_Registration, (Component), (Handle_Registration), (),
                       (Prefab_Registration, News))
};

// A window with options, of which the chosen one grows a little. No money changes hands.
class OptionWindow : public Component {
 public:
  std::optional<size_t> Selected() const { return _selected; }

 protected:
  // The options are children of the window.
  OptionWindow(std::vector<std::string> options, float restScale)
      : _options(std::move(options)), _restScale(restScale) {}

  void Show(const Object& prefab, std::vector<MenuWindow::Action> actions);
  void Hide() { _window.Hide(); }
  void ShrinkAll();
  // With the backdrop, and nothing stays chosen.
  void Back_Click();

  std::optional<size_t> _selected;

 private:
  Task<> HighlightAsync(size_t option);

  std::vector<std::string> _options;
  float _restScale;
  MenuWindow _window;
  Task<> _highlight;

  BOOST_DESCRIBE_CLASS(OptionWindow, (Component), (), (), ())
};

// How to pay; it leads on to the shop.
class Module_Recharge : public OptionWindow {
 public:
  Module_Recharge() : OptionWindow({"话费充值", "信用卡充值", "支付宝", "其他支付"}, 1) {}
  void Handle_GameRecharge();

 private:
  void Started() override;
  void OK_Click();

  Ref<Object> Prefab_Recharge;

  BOOST_DESCRIBE_CLASS(Module_Recharge, (OptionWindow), (Handle_GameRecharge), (), (Prefab_Recharge))
};

// How much. Without a window it only takes the backdrop away again.
class shop : public OptionWindow {
 public:
  shop() : OptionWindow({"2元", "6元", "20元", "50元", "100元", "500元"}, 0.8f) {}
  void Handle_Shop();

 private:
  void Started() override;
  void Buy_Click();

  Ref<Object> go_shop;  // its template, with the buttons "goumai" and "fanhui"; may be none

  BOOST_DESCRIBE_CLASS(shop, (OptionWindow), (Handle_Shop), (), (go_shop))
};

}  // namespace tidewheel::fishing
