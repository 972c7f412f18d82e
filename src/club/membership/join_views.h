#pragma once

#include "club/membership/club_detail_window.h"
#include "club/widgets/options_spinner.h"
#include "engine/controls/range_slider.h"
#include "engine/controls/typing/input_field.h"
#include "widgets/lists/status_list.h"

// Looking for a club.
namespace tidewheel::club {

class ClubListItemView : public ListCell<ClubDescription> {
 public:
  void SetData(const ClubDescription& club) override { description->Set(club); }

 private:
  Ref<ClubDescriptionView> description;

  BOOST_DESCRIBE_CLASS(ClubListItemView, (ListCell<ClubDescription>), (), (), (description))
};

// A tap on a row opens its club. Each shows whether the player has asked to join it.
class ClubListView : public widgets::StatusList<ClubDescription> {
 public:
  // Those that it has already keep their place, and so does who looks through them.
  void SetClubs(const std::vector<ClubDescription>& clubs) { _clubs.Fill(clubs); }

 protected:
  void Created() override;

 private:
  Injected<JoinClubManager> _manager;
  Injected<shell::GameObjectFactory> _objects;
  JoinClubManager::List _clubs;

  BOOST_DESCRIBE_CLASS(ClubListView, (widgets::StatusList<ClubDescription>), (), (), (_manager, _objects))
};

class ClubInvitationView : public ClubListView {
 private:
  void Created() override;
  void Enabled() override;
  void Show();

  Injected<ClubInvitationManager> _invitations;

  BOOST_DESCRIBE_CLASS(ClubInvitationView, (ClubListView), (), (), (_invitations))
};

// How many members a club is to have.
class ClubMemberRange : public RangeSlider {
 private:
  void Started() override;
  void ShowValues();

  Ref<Text> minValueTooltip, maxValueTooltip;  // may be missing

  BOOST_DESCRIBE_CLASS(ClubMemberRange, (RangeSlider), (), (), (minValueTooltip, maxValueTooltip))
};

class JoinClubAdvancedSearchView : public Component {
 public:
  ClubFilter Filter() const;

 private:
  void Created() override;

  Ref<ClubMemberRange> membersRange;
  Ref<OptionsSpinner> minLevelToJoin, minClubLevel;
  Ref<ClubAccessibilitySpinner> clubType;

  BOOST_DESCRIBE_CLASS(JoinClubAdvancedSearchView, (Component), (), (),
                       (membersRange, minLevelToJoin, minClubLevel, clubType))
};

// Lists the clubs that are recommended, or what was searched for last. A pull at its end brings the former
// anew.
class JoinClubView : public Component {
 private:
  void Created() override;
  void ShowAdvancedSearch(bool isShown);
  void UpdateRecommendClubs();
  Task<> RecommendAsync();
  void Search(Task<ClubService::Found> search);
  Task<> ShowAsync(Task<ClubService::Found> search);

  Ref<ClubListView> list;
  Ref<InputField> name;
  Ref<Button> search, showAdvancedSearch, hideAdvancedSearch, advancedSearch;
  Ref<JoinClubAdvancedSearchView> advancedSearchView;
  Injected<ClubService> _service;
  Injected<JoinClubManager> _manager;
  Injected<MyClubManager> _club;
  Task<> _asking;  // only the latest counts

  BOOST_DESCRIBE_CLASS(JoinClubView, (Component), (), (),
                       (list, name, search, showAdvancedSearch, hideAdvancedSearch, advancedSearch,
                        advancedSearchView, _service, _manager, _club))
};

}  // namespace tidewheel::club
