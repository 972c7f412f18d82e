#include "shell/dialogs/rate_window.h"

#include "core/text/localize_manager.h"
#include "engine/base/log.h"
#include "shell/dialogs/open_page.h"

namespace tidewheel::shell {

void RateWindow::Created() {
  for (size_t i = 0; i < btnStars.size(); ++i) {
    btnStars[i]->Clicked().Subscribe([this, i] { Rate(static_cast<int>(i) + 1); }).EndWith(*this);
  }
  btnRate->Clicked().Subscribe([this] { ConfirmRate(); }).EndWith(*this);
  Rate(defaultStar);
}

void RateWindow::Render(std::string url, std::string serviceId) {
  _url = std::move(url);
  _serviceId = std::move(serviceId);
}

void RateWindow::Rate(int stars) {
  _rateStars = stars;
  Guide->SetActive(stars == 0);
  for (size_t i = 0; i < btnStars.size(); ++i) {
    btnStars[i]->GetObject().GetNeeded<Image>().SetSprite(sprChoices.at(static_cast<int>(i) < stars ? 1 : 0));
  }
}

void RateWindow::ConfirmRate() {
  if (_rateStars == static_cast<int>(btnStars.size())) return GoToStore();
  if (_rateStars == 0) return;
  _dialog->CreateOk(core::Localized("contact_us"), core::Localized("contact_us_discription"),
                    [this] { _customerService->OpenChat(_serviceId); });
}

void RateWindow::GoToStore() {
  if (_url.empty()) {
    LogWarning("RateWindow", "Unable to open URL, invalid OS");
  } else if (OpenPage(*_urls, *_dialog, _url)) {
    _rateManager->SetHasRate();
  }
  GetObject().Destroy();
}

}  // namespace tidewheel::shell
