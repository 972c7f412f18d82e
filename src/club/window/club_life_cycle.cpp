/*
 * Founds a club, edits its settings and buys its next level. Founding and editing both go through
 * ClubSettingsForm, whose Read gives settings to send, or none after showing a hint.
 * CreateClubManager keeps the price that the server last announced, and needs it again to book the
 * payment when the outcome of a founding is unclear.
 */
#include "club/window/club_life_cycle.h"

#include "club/club_default_settings.h"
#include "core/data/json_fields.h"
#include "core/text/localize_manager.h"
#include "core/text/text_length.h"

namespace tidewheel::club {
namespace {

constexpr int longestName = 40, longestDescription = 240;    // as the server measures them
constexpr double hintWhenFounding = 5, hintWhenEditing = 3;  // seconds

}  // namespace

CreateClubManager::CreateClubManager(ClubService& service, MyClubManager& club, account::CurrentUser& user,
                                     net::EventHandleMethodMap& events)
    : _service(service), _club(club), _user(user) {
  events.Register("sync_create_club_cost",
                  {*this, [this](const Json& event) {
                     _cost = {core::GetStringAttr(event, "currency_type"), core::GetLongAttr(event, "cost")};
                   }});
}

void CreateClubManager::Create(const std::string& clubName, const ClubSettings& settings) {
  auto callbacks = net::RunFromServerCallbacks().OnUnclear({*this, [this] { return FindOutAsync(); }});
  _service.Create(clubName, settings, callbacks);
}

// True means that the club exists, false that it doesn't, and none that the lookup gave no answer
// either.
Task<std::optional<bool>> CreateClubManager::FindOutAsync() {
  // Taken before the lookup waits, so that the payment is booked as of then, not as of the answer.
  const net::Booking founding = net::Booking::Present();
  const auto club = co_await _club.LookUpAsync();
  if (!club) co_return std::nullopt;
  // The price is a negative gain, and the player's assets call "box" what a club calls "coffer": a
  // cost of 500 coffer becomes box -500.
  const net::Assets price = {{_cost.type == "coffer" ? "box" : _cost.type, -_cost.amount}};
  if (*club != 0) _user.GainAsync(price, {}, founding).Forget();
  co_return *club != 0;
}

void ClubSettingsForm::Created() {
  guard->Options = ClubDefaultSettings::ClubGuardOptions();
  levelLimit->Options = ClubDefaultSettings::ClubMemberLevelLimitOptions();
  selectBadge->Clicked()
      .Subscribe([this] {
        // Must come before the selector is made active, since its Enabled shows what is selected
        // by then.
        crestSelector->SelectCrest(crest->CurrentCrest());
        crestSelector->GetObject().SetActive(true);
      })
      .EndWith(*this);
  crestSelector->OnCrestChosen()
      .Subscribe([this](const ClubCrest& chosen) { crest->Set(chosen); })
      .EndWith(*this);
}

void ClubSettingsForm::Show(const ClubSettings& settings) {
  description->SetText(settings.description);
  // Read back from the field, so that Read compares the field's text with itself, even if the
  // field alters what it is given.
  _shownDescription = description->GetText();
  crest->Set(settings.crest);
  guard->SetValue(settings.guardDays);
  accessibility->SetValue(settings.joinType);
  levelLimit->SetValue(settings.joinLevel);
}

std::optional<ClubSettings> ClubSettingsForm::Read(double hintSeconds) {
  const std::string text(core::TrimWhiteSpace(description->GetText()));
  // A text that is too long passes while it is untouched: with a description of 300, the guard
  // days can still be changed, but once the text is edited it must fit into 240.
  const bool isTooLong =
      core::Utf16Length(text) > longestDescription && description->GetText() != _shownDescription;
  if (!text.empty() && !isTooLong)
    return ClubSettings{text, crest->CurrentCrest(), guard->Value(), accessibility->Value(),
                        levelLimit->Value()};
  descriptionHint->Show(core::Localized(isTooLong ? "messenger_content_too_long" : "Club/description_empty"),
                        hintSeconds);
  return std::nullopt;
}

void CreateClubView::Created() {
  form->ShowDefaults();
  cost->Set(_manager->CreateClubCost());
  create->Clicked().Subscribe([this] { Create(); }).EndWith(*this);
}

void CreateClubView::Create() {
  const std::string clubName(core::TrimWhiteSpace(name->GetText()));
  const bool isTooLong = core::Utf16Length(clubName) > longestName;
  if (clubName.empty() || isTooLong)
    nameHint->Show(core::Localized(isTooLong ? "messenger_content_too_long" : "Club/name_empty"),
                   hintWhenFounding);
  // Read even if the name won't do, so that the hints for both can show at once.
  const std::optional<ClubSettings> settings = form->Read(hintWhenFounding);
  if (settings && !clubName.empty() && !isTooLong) _manager->Create(clubName, *settings);
}

void EditClubView::Created() {
  save->Clicked().Subscribe([this] { return SaveAsync(); }).EndWith(*this);
}

void EditClubView::Open(const Json& arguments) {
  ClubPage::Open(arguments);
  const std::optional<ClubDescription>& club = _club->Description().Current();
  // The exchange stores the new id and compares the old one: for club 7, first 0 against 7, which
  // fills the form, then 7 against 7, which leaves it alone.
  if (club && std::exchange(_clubId, club->ClubId) != club->ClubId) form->Show(club->Settings());
}

Task<> EditClubView::SaveAsync() {
  const std::optional<ClubSettings> settings = form->Read(hintWhenEditing);
  if (!settings) co_return;
  // Asked after the wait, as the view may have ended meanwhile. If the update fails, the page
  // stays open.
  if (co_await _club->UpdateAsync(*settings) && IsRunning()) _navigator->Back();
}

void ClubUpgradeView::Created() {
  const ClubDescription club = _club->Description().Current().value_or(ClubDescription());
  const std::string& type = club.UpgradeCurrencyType;
  cost->Set({type, club.UpgradeCost});
  memberGain->SetText(fmt::format("+{}", int64_t{club.NextLevelMaxMember} - club.MaxMember));
  // Guards the balance lookup that follows: for a currency outside these three, confirm stays
  // disabled.
  const bool isOfBank = type == "coffer" || type == "chip" || type == "coin";
  confirm->SetInteractable(isOfBank && _bank->Balances().Current().Of(type) >= club.UpgradeCost);
  confirm->Clicked()
      .Take(1)
      .Subscribe([this] {
        _club->Upgrade();
        GetObject().Destroy();
      })
      .EndWith(*this);
}

}  // namespace tidewheel::club
