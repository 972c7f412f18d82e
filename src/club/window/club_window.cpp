/*
 * Gives the navigator the window's pages, and starts again from the fitting first page when the
 * player's membership changes.
 */
#include "club/window/club_window.h"

namespace tidewheel::club {

void ClubWindow::Install(Container& container) {
  for (auto* page : GetObject().GetAllInChildren<ClubPage>(true))
    container.BindInstance(*page).As<widgets::IPage>();
  container.Bind<widgets::PageNavigator>();
}

void ClubWindow::Created() {
  _clubs->IsInClub()
      .Values()
      .Subscribe([this](bool isIn) {
        talk->SlideOut();
        // Clears the stack first, so that Back can't lead to a page of the former state.
        _navigator->Reset();
        _navigator->Open(isIn ? "InClubPanel" : "NotInClubPanel");
      })
      .EndWith(*this);
}

void ClubWindow::Back() {
  _navigator->StackedPagesCount().Current() < 2 ? GetObject().Destroy() : _navigator->Back();
}

}  // namespace tidewheel::club
