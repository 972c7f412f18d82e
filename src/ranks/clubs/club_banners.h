#pragma once

#include "account/people/user_profile_entrance.h"
#include "club/membership/club_detail_window.h"
#include "club/widgets/rank_widgets.h"
#include "ranks/clubs/club_rank_info.h"

// The clubs that fight for a level, above its list of players.
namespace tidewheel::ranks {

// A club with its best players, as many as it has pictures for.
class ClubRankSummaryClubItemView : public Component, public club::IRankedClubView {
 public:
  void SetClub(const club::ClubInfoInClubRank& info,
               const std::vector<club::ClubRankContributor>& users) override;
  void SetNameColor(Color color) { clubName->SetColor(color); }
  void ShowName(bool isShown) { clubName->GetObject().SetActive(isShown); }

 private:
  Ref<club::ClubDetailEntrance> clubDetailEntrance;
  std::vector<Ref<account::UserProfileEntrance>> _profileEntrances;
  Ref<Text> clubName;
  Ref<Text> clubScore;  // may be missing

  BOOST_DESCRIBE_CLASS(ClubRankSummaryClubItemView, (Component), (), (),
                       (clubDetailEntrance, _profileEntrances, clubName, clubScore))
};

// The champion in its slot, the level's prize, and the clubs along a strip, which follows its width.
class ClubBanner : public Component {
 public:
  void SetRankInfo(const ClubRankInfo& rankInfo);

 protected:
  // On a strip that has been emptied.
  virtual void Draw(const ClubRankInfo& level, float width) = 0;

  // A copy of this template on the strip, until that is drawn anew.
  template <class T>
  T& Put(const Ref<T>& original) {
    return *Take(original->GetObject()).template Get<T>();
  }
  // The cell of one of the level's clubs, behind those that are there.
  ClubRankSummaryClubItemView& PutClub(const ClubRankInfo& level, const club::ClubInfoInClubRank& club);

 private:
  struct Copy {
    Ref<Object> original, object;
  };
  void LateUpdate() override;
  void Redraw();
  Object& Take(Object& original);

  Ref<Object> banner;
  Ref<club::ChampionCrest> championCrest;
  Ref<Text> prize;
  Ref<ClubRankSummaryClubItemView> itemPrefab;
  ClubRankInfo _level;
  float _width = 0;
  std::vector<Copy> _pool;  // it only grows; what is hidden is free

  BOOST_DESCRIBE_CLASS(ClubBanner, (Component), (), (), (banner, championCrest, prize, itemPrefab))
};

// A bar for each club, as long as its share of the level's total score.
class ClubRankSummaryView : public ClubBanner {
 public:
  enum class ItemArrangement { LeftToRight, RightToLeft };
  enum class ItemAlignment { Left, Center, Right };  // of cell and percentage, over their bar
  BOOST_DESCRIBE_NESTED_ENUM(ItemArrangement, LeftToRight, RightToLeft)
  BOOST_DESCRIBE_NESTED_ENUM(ItemAlignment, Left, Center, Right)

 private:
  void Draw(const ClubRankInfo& level, float width) override;

  ItemArrangement itemArrangement = ItemArrangement::LeftToRight;
  ItemAlignment itemAlignment = ItemAlignment::Center;
  bool addChampionClubToBanner = false, addPercentageText = true;
  Ref<club::ColorBar> barPrefab;
  Ref<Text> occupationPercentageTextPrefab;
  Ref<Image> seperatorPrefab;
  Color championColor, otherColor, championTextColor, otherTextColor;

  BOOST_DESCRIBE_CLASS(ClubRankSummaryView, (ClubBanner), (), (),
                       (itemArrangement, itemAlignment, addChampionClubToBanner, addPercentageText, barPrefab,
                        occupationPercentageTextPrefab, seperatorPrefab, championColor, otherColor,
                        championTextColor, otherTextColor))
};

// A race towards the required score, at the right end: the further a club is behind, the further left.
class ClubRankSummaryViewV1 : public ClubBanner {
 private:
  void Draw(const ClubRankInfo& level, float width) override;

  float minDistance = 100;  // between two cells

  BOOST_DESCRIBE_CLASS(ClubRankSummaryViewV1, (ClubBanner), (), (), (minDistance))
};

}  // namespace tidewheel::ranks
