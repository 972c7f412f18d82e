#include "club/window/club_window.h"

#include "core/data/json_fields.h"

namespace tidewheel::club {

void ClubWindow::Install(Container& container) {
  for (auto* page : GetObject().GetAllInChildren<ClubPage>(true))
    container.BindInstance(*page).As<widgets::IPage>();
  container.Bind<widgets::PageNavigator>();
}

void ClubWindow::Created() {
  _events->Register("render_leave_club", {*this, [this](const Json& event) {
                                            _dialogs->CreateOk(core::GetStringAttr(event, "message"));
                                          }});
  _clubs->IsInClub()
      .Values()
      .Subscribe([this](bool isIn) {
        _navigator->Reset();
        _navigator->Open(isIn ? "InClubPanel" : "NotInClubPanel");
      })
      .EndWith(*this);
}

void ClubWindow::Back() {
  _navigator->StackedPagesCount().Current() < 2 ? GetObject().Destroy() : _navigator->Back();
}

}  // namespace tidewheel::club
