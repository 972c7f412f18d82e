#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/platform/url_opener.h"
#include "engine/ui/graphics/image.h"
#include "shell/customer_service.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/dialogs/rate_manager.h"

namespace tidewheel::shell {

// Lets the player choose up to five stars. Those who choose all are led to the store, others to the customer
// service.
class RateWindow : public Component {
 public:
  static constexpr const char* prefab = "shell/rate_window";

  // Where the store is, and the player who is the customer service.
  void Render(std::string url, std::string serviceId);

 private:
  void Created() override;
  void Rate(int stars);
  void ConfirmRate();
  void GoToStore();

  Ref<Object> Guide;  // what to do, while no star is chosen
  Ref<Button> btnRate;
  std::vector<Ref<Button>> btnStars;
  std::vector<Sprite> sprChoices;  // of a star: not chosen, chosen
  int defaultStar = 5;
  Injected<DialogWindow::Factory> _dialog;
  Injected<ICustomerService> _customerService;
  Injected<RateManager> _rateManager;
  Injected<IUrlOpener> _urls;
  std::string _url, _serviceId;
  int _rateStars = 0;

  BOOST_DESCRIBE_CLASS(RateWindow, (Component), (), (),
                       (Guide, btnRate, btnStars, sprChoices, defaultStar, _dialog, _customerService,
                        _rateManager, _urls))
};

}  // namespace tidewheel::shell
