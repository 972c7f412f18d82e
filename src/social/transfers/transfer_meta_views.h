#pragma once

#include "account/people/user_profile_entrance.h"
#include "widgets/looks/value_views.h"

// What a package's window tells of where it comes from.

namespace tidewheel::social {

class TransferSenderView : public widgets::MetaDataView {
 public:
  void SetData(const Json& metadata) override;

 private:
  Ref<account::UserProfileEntrance> sender;

  BOOST_DESCRIBE_CLASS(TransferSenderView, (widgets::MetaDataView), (), (), (sender))
};

// A place in a ranking: a cup for the first ones, else its number.
class TransferRankView : public widgets::MetaDataView {
 public:
  void SetData(const Json& metadata) override;

 private:
  Ref<Text> rank;
  Ref<Image> cup;
  std::vector<Sprite> cups;

  BOOST_DESCRIBE_CLASS(TransferRankView, (widgets::MetaDataView), (), (), (rank, cup, cups))
};

// A day of a member card. Its template shows all but the tag of today.
class MemberCardTransferItem : public Component {
 public:
  enum State { NoBonus = -1, Expired, Collected, Unclaimed };

  // Once. A state that it doesn't know hides nothing.
  void Set(int date, int state, bool isToday);

 private:
  Ref<Object> check, expired, dimmer, bonus, today;
  Ref<Text> day;

  BOOST_DESCRIBE_CLASS(MemberCardTransferItem, (Component), (), (),
                       (check, expired, dimmer, bonus, today, day))
};

// A month of a member card's daily bonuses. Today is the first that is still to be collected.
class TransferMemberCardView : public widgets::MetaDataView {
 public:
  void SetData(const Json& metadata) override;

 private:
  std::vector<Ref<MemberCardTransferItem>> CardItems;
  Ref<Text> month;

  BOOST_DESCRIBE_CLASS(TransferMemberCardView, (widgets::MetaDataView), (), (), (CardItems, month))
};

}  // namespace tidewheel::social
