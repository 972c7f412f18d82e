#include "club/life/donations.h"

#include "core/data/json_fields.h"
#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/time/time_text.h"
#include "core/utils.h"
#include "engine/stream/combine.h"

namespace tidewheel::club {

DonationManager::DonationManager(ClubService& service, net::EventHandleMethodMap& events)
    : _service(service) {
  events.Register("set_club_donation", {*this, [this](const Json& event) {
                                          _unit = core::GetLongAttr(event, "unit");
                                          _maxUnits = core::GetIntegerAttr(event, "max_num");
                                          _canDonateTime.Set(core::GetLongAttr(event, "can_donate_time"));
                                        }});
}

Stream<int64_t> DonationManager::CoolDown() const {
  return _canDonateTime.Values()
      .Map([](int64_t time) { return core::Utils::ServerTime().ObserveLeft(time); })
      .Switch();
}

Task<> DonationManager::DonateAsync(int64_t coins) {
  _isDonating.Set(true);
  co_await _service.DonateAsync(coins).WhenEnded();
  _isDonating.Set(false);
}

void DonationView::Created() {
  CombineLatest(_donations->CoolDown(), _donations->IsDonating().Values())
      .Subscribe([this](int64_t left, bool isDonating) {
        entrance->SetInteractable(left < 1 && !isDonating);
        label->SetText(left < 1 ? core::Localized("donate") : core::ToAutoFormatCountdownText(left));
      })
      .EndWith(*this);
}

void DonationPopUpWindow::Created() {
  const int32_t most = _donations->MaxDonateUnits();
  singleSelection->SetActive(most == 1);
  multiSelection->SetActive(most != 1);
  amount->SetUnits(_donations->DonateUnit(), 1, most);
  donate->Clicked()
      .Take(1)
      .Subscribe([this] {
        _donations->DonateAsync(amount->ExactAmount()).Forget();
        GetObject().Destroy();
      })
      .EndWith(*this);
}

}  // namespace tidewheel::club
