#pragma once

#include "club/bank/club_bank_manager.h"
#include "club/my_club_manager.h"
#include "club/widgets/amount_views.h"
#include "club/widgets/club_crest_select_view.h"
#include "club/window/club_window.h"
#include "engine/controls/typing/input_field.h"
#include "widgets/hints/fade_text.h"

// Founding a club, changing it, and making it larger.
namespace tidewheel::club {

// Knows what a new club costs, and founds it. Where no answer comes, it looks whether there is one.
class CreateClubManager : public Scoped {
 public:
  CreateClubManager(ClubService& service, MyClubManager& club, account::CurrentUser& user,
                    net::EventHandleMethodMap& events);
  const ClubAmount& CreateClubCost() const { return _cost; }
  void Create(const std::string& clubName, const ClubSettings& settings);

 private:
  Task<std::optional<bool>> FindOutAsync();

  ClubService& _service;
  MyClubManager& _club;
  account::CurrentUser& _user;
  ClubAmount _cost;
};

// Where a club's settings are chosen.
class ClubSettingsForm : public Component {
 public:
  // As they are, also those that can't be chosen here.
  void Show(const ClubSettings& settings);
  // Those that a new club begins with, and a random crest.
  void ShowDefaults() { Show({.crest = crestSelector->GetSelectedCrest()}); }
  // None when there is no description: then a hint says so for so many seconds.
  std::optional<ClubSettings> Read(double hintSeconds);

 private:
  void Created() override;

  Ref<InputField> description;
  Ref<widgets::FadeText> descriptionHint;
  Ref<ClubCrestView> crest;
  Ref<Button> selectBadge;
  Ref<ClubCrestSelectView> crestSelector;
  Ref<OptionsSpinner> guard, levelLimit;
  Ref<ClubAccessibilitySpinner> accessibility;
  std::string _shownDescription;  // which may be longer than what can be written here

  BOOST_DESCRIBE_CLASS(ClubSettingsForm, (Component), (), (),
                       (description, descriptionHint, crest, selectBadge, crestSelector, guard, levelLimit,
                        accessibility))
};

class CreateClubView : public Component {
 private:
  void Created() override;
  void Create();

  Ref<InputField> name;
  Ref<widgets::FadeText> nameHint;
  Ref<ClubSettingsForm> form;
  Ref<CurrencyAmountView> cost;
  Ref<Button> create;
  Injected<CreateClubManager> _manager;

  BOOST_DESCRIBE_CLASS(CreateClubView, (Component), (), (), (name, nameHint, form, cost, create, _manager))
};

// Opened again for the same club, it shows what it last held.
class EditClubView : public ClubPage {
 public:
  void Open(const Json& arguments) override;

 private:
  void Created() override;
  Task<> SaveAsync();

  Ref<ClubSettingsForm> form;
  Ref<Button> save;
  Injected<MyClubManager> _club;
  Injected<widgets::PageNavigator> _navigator;
  int64_t _clubId = 0;

  BOOST_DESCRIBE_CLASS(EditClubView, (ClubPage), (), (), (form, save, _club, _navigator))
};

// The window that offers the next level, for the bank's money.
class ClubUpgradeView : public Component {
 private:
  void Created() override;

  Ref<CurrencyAmountView> cost;
  Ref<Text> memberGain;
  Ref<Button> confirm;
  Injected<MyClubManager> _club;
  Injected<ClubBankManager> _bank;

  BOOST_DESCRIBE_CLASS(ClubUpgradeView, (Component), (), (), (cost, memberGain, confirm, _club, _bank))
};

}  // namespace tidewheel::club
