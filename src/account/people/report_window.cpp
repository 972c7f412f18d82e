/*
 * Runs a report form of two pages, with a category on the first and a subcategory on the second.
 * Changes of toggles and pages both end in ShowButtons, which decides from the current choices
 * which buttons are there. Submitting posts both choices as one text about the user given to
 * SetUserId, and success closes the window. Without a user id nothing is sent.
 */
#include "account/people/report_window.h"

#include <fmt/core.h>

#include "core/text/localize_manager.h"
#include "engine/controls/toggle.h"
#include "engine/ui/show_tweens.h"
#include "net/calls/server_calls.h"

namespace tidewheel::account {
namespace {

// What the toggle says that is on; empty when none is.
std::string ChosenOf(const ToggleGroup& group) {
  // The group may have no toggle on, so the pointer needs the check before its text is read.
  Toggle* chosen = group.Current();
  return chosen ? chosen->GetObject().GetInChildren<Text>()->GetText() : "";
}

}  // namespace

void ReportWindow::Created() {
  next->Clicked().Subscribe([this] { JumpTo(true); }).EndWith(*this);
  previous->Clicked().Subscribe([this] { JumpTo(false); }).EndWith(*this);
  submit->Clicked().Subscribe([this] { return ReportAsync(); }).EndWith(*this);
  Watch(*categories);
  Watch(*subcategories);
  // The subscriptions tell only of later changes, so the first page's texts and buttons are set
  // here.
  ShowPage();
}

void ReportWindow::Watch(ToggleGroup& group) {
  for (Toggle* toggle : group.GetObject().GetAllInChildren<Toggle>(true)) {
    toggle->ValueChanged().Subscribe([this] { ShowButtons(); }).EndWith(*this);
  }
}

void ReportWindow::JumpTo(bool isSecondPage) {
  _isSecondPage = isSecondPage;
  // The container is as wide as both pages, so half its width is one page: at a width of 2000 the
  // second page shows at x = -1000, the first at 0.
  TweenAnchoredX(container, isSecondPage ? -container->Size().x / 2 : 0, 0.5);
  ShowPage();
}

void ReportWindow::ShowPage() {
  std::string page = _isSecondPage ? "Widgets/report_field" : "Widgets/report_category";
  title->SetText(core::Localized(page + "_title"));
  subtitle->SetText(core::Localized(page + "_subtitle"));
  ShowButtons();
}

void ReportWindow::ShowButtons() {
  bool hasCategory = categories->Current(), hasSubcategory = subcategories->Current();
  next->GetObject().SetActive(!_isSecondPage && hasCategory);
  previous->GetObject().SetActive(_isSecondPage);
  submit->GetObject().SetActive(hasCategory && hasSubcategory);
}

Task<> ReportWindow::ReportAsync() {
  if (!_userId) co_return;
  // The two toggle texts are joined with a dash: "Cheating" and "Table" are sent as
  // "Cheating-Table".
  const auto isTaken = co_await net::AskAsync<Json>(
      *_httpClient,
      {.api = fmt::format("/users/{}/report", _userId),
       .httpMethod = "POST",
       .parameters = {{"content", ChosenOf(*categories) + "-" + ChosenOf(*subcategories)}},
       .isBusy = true},
      "report_ok");
  // Without success the window stays open with its choices kept, so the player can submit again.
  if (!isTaken) co_return;
  _dialogs->CreateOk(core::Localized("Widgets/report"), core::Localized("Widgets/report_ok"), {});
  GetObject().Destroy();
}

}  // namespace tidewheel::account
