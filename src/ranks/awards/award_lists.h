#pragma once

#include <map>

#include "account/current_user_info.h"
#include "account/people/user_profile_entrance.h"
#include "engine/lists/recycling_list_view.h"
#include "ranks/awards/featured_award_service.h"
#include "widgets/looks/place_view.h"

namespace tidewheel::ranks {

// A row of these lists: an award, or one of the entries of its ranking.
struct AwardRow {
  size_t index = 0;  // in its list
  std::shared_ptr<const FeaturedCategory> category;

  const RankItem& Entry() const { return category->RankItems[index]; }
};

// One of its rows is chosen: at first the first, then that which was tapped.
class AwardListView : public RecyclingListView<AwardRow> {
 public:
  void ShowCategories(const std::vector<FeaturedCategory>& categories);
  void ShowEntries(const std::shared_ptr<const FeaturedCategory>& category);

  // Also the first of new rows.
  const Stream<AwardRow>& Chosen() const { return _chosen; }

 private:
  void Created() override;
  void SetRows(const std::vector<AwardRow>& rows);
  void Choose(const AwardRow& row);

  Subject<AwardRow> _chosen;

  BOOST_DESCRIBE_CLASS(AwardListView, (RecyclingListView<AwardRow>), (), (), ())
};

class FeaturedCategoryListItemView : public ListCell<AwardRow> {
 public:
  void SetData(const AwardRow& row) override;

 private:
  Ref<Text> _name, _description;

  BOOST_DESCRIBE_CLASS(FeaturedCategoryListItemView, (ListCell<AwardRow>), (), (), (_name, _description))
};

class FeaturedRankListItemView : public ListCell<AwardRow> {
 public:
  void SetData(const AwardRow& row) override;

 private:
  Ref<widgets::PlaceView> place;
  Ref<account::UserProfileEntrance> userProfileEntrance;
  Ref<Object> ownLook;  // on the player's own row, chosen or not
  Ref<Text> _txtCategory, _txtDiaplayValue;
  Ref<Image> _typeIcon;
  std::map<std::string, Sprite> _typeIconMap;  // by SpecialValue
  Injected<account::CurrentUserInfo> _currentUserInfo;

  BOOST_DESCRIBE_CLASS(FeaturedRankListItemView, (ListCell<AwardRow>), (), (),
                       (place, userProfileEntrance, ownLook, _txtCategory, _txtDiaplayValue, _typeIcon,
                        _typeIconMap, _currentUserInfo))
};

// One of the rankings in the hall of fame.
class HallofFameListView : public Component {
 public:
  // One without entries is still to come.
  void SetCurrentRank(const FeaturedCategory& data);

 private:
  Ref<Text> _titleName;
  Ref<AwardListView> list;

  BOOST_DESCRIBE_CLASS(HallofFameListView, (Component), (), (), (_titleName, list))
};

}  // namespace tidewheel::ranks
