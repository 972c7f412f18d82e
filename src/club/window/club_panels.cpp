/*
 * Runs the club window's tabbed pages and the controls for the club as a whole. Tabs, title and
 * buttons follow the streams of MyClubManager, so a changed role or club record shows without
 * reopening.
 */
#include "club/window/club_panels.h"

#include "core/text/localize_manager.h"
#include "engine/stream/combine.h"

namespace tidewheel::club {

void ClubTabsPanel::Created() {
  _all = tabs->GetTabs();
  // Labelled once in the full list, from which ExcludeTabs copies, so a tab that was taken away
  // can come back.
  for (Tab& each : _all) each.label = core::Localized(each.name);
  ExcludeTabs({});
}

void ClubTabsPanel::Open(const Json& arguments) {
  ClubPage::Open(arguments);
  if (Json name = arguments[size_t{0}]; name.Kind() == JsonKind::Text) tabs->SelectByName(name.View());
}

void ClubTabsPanel::ExcludeTabs(const std::vector<std::string>& names) {
  // The chosen tab is kept by name, because its index may shift when others go. A negative index
  // means that none is chosen.
  if (tabs->Selected() >= 0) tabs->SetDefault(tabs->GetTabs()[tabs->Selected()].name);
  std::vector<Tab> shown = _all;
  std::erase_if(shown, [&](const Tab& each) { return std::ranges::count(names, each.name) > 0; });
  tabs->SetTabs(std::move(shown));
}

void InClubPanel::Created() {
  // Has to come first: it fills the list of tabs that ExcludeTabs below starts from.
  ClubTabsPanel::Created();
  _club->KnownMyself()
      .Map([](const ClubMember& me) { return me.Role == RoleInClub::Member; })
      .Distinct()
      .Subscribe([this](bool isPlain) { isPlain ? ExcludeTabs({"Club/club_requests"}) : ExcludeTabs({}); })
      .EndWith(*this);
}

void ClubTitleView::Created() {
  _club->KnownDescription().Subscribe([this](const ClubDescription& club) { Set(club); }).EndWith(*this);
}

void ClubActionsView::Created() {
  edit->Clicked().Subscribe([this] { _navigator->Open("EditClub"); }).EndWith(*this);
  settings->Clicked().Subscribe([this] { settingPanel->SetActive(true); }).EndWith(*this);
  CombineLatest(_club->KnownMyself(), _club->KnownDescription())
      .Subscribe([this](const ClubMember& me, const ClubDescription& club) {
        const bool leads = me.Role == RoleInClub::Leader;
        edit->GetObject().SetActive(leads);
        // At level 5 of 5 there is nothing left to buy, so even the leader doesn't see it.
        upgrade->SetActive(leads && club.Level < club.MaxLevel);
      })
      .EndWith(*this);
}

void ClubSettingPanel::Created() {
  quit->Clicked().Subscribe([this] { return QuitAsync(); }).EndWith(*this);
  backToLobby->Clicked()
      .Subscribe([this] { GetObject().GetInParents<ClubWindow>()->GetObject().Destroy(); })
      .EndWith(*this);
  dimmer->Clicked().Subscribe([this] { GetObject().SetActive(false); }).EndWith(*this);
}

Task<> ClubSettingPanel::QuitAsync() {
  using core::Localized;
  // Counted when quit is clicked, and decides just which warning is shown.
  const bool isLast = _club->Members().Current().size() == 1;
  const char* warning = isLast ? "Club/leave_last_warning" : "Club/leave_club_warning";
  if (!co_await _dialogs->CreateOkCancelAsync(Localized("Club/leave_club"), Localized(warning),
                                              Localized("yes"), Localized("cancel")))
    co_return;
  _club->Quit();
  GetObject().SetActive(false);
}

}  // namespace tidewheel::club
