#pragma once

#include "engine/controls/tab_bar.h"
#include "engine/lists/recycling_list_view.h"
#include "shell/lobby/entering/game_entrance_click_handler.h"
#include "tournaments/match_summary.h"
#include "tournaments/tournament_data_source.h"
#include "widgets/looks/place_view.h"
#include "widgets/windows/close_able.h"

namespace tidewheel::tournaments {

struct PlaceAwards {
  int place = 0;  // from 1 on
  net::Assets assets;
};

class TournamentAwardsItemView : public ListCell<PlaceAwards> {
 public:
  void SetData(const PlaceAwards& awards) override;

 private:
  Ref<widgets::PlaceView> place;
  Ref<account::AssetsView> assets;

  BOOST_DESCRIBE_CLASS(TournamentAwardsItemView, (ListCell<PlaceAwards>), (), (), (place, assets))
};

class TournamentAwardsListView : public RecyclingListView<PlaceAwards> {
  BOOST_DESCRIBE_CLASS(TournamentAwardsListView, (RecyclingListView<PlaceAwards>), (), (), ())
};

// A match with the awards of its rankings, a tab for each, the button that signs up, and for those who have,
// the way to its game. It follows what the server tells of the match, so the player pays what he sees.
class TournamentInfoDialog : public Component {
 public:
  static constexpr const char* prefab = "tournaments/details";

  void SetData(const TournamentGameInfo& match);

 private:
  void Created() override;
  void ShowTabs();
  void ShowAwards(int tab);
  void ShowButtons();
  Task<> SignUpAsync();

  Ref<widgets::CloseAble> window;
  Ref<TournamentInfoDetailsBaseView> summary;
  Ref<TabBar> tabs;
  Ref<TournamentAwardsListView> awards;
  Ref<Button> signUp;
  Ref<Text> signUpText;
  Ref<Button> play;  // while the match lasts
  Ref<shell::GameEntranceClickHandler> way;
  Injected<TournamentDataSource> _dataSource;
  TournamentGameInfo _match;
  bool _isPaying = false;

  BOOST_DESCRIBE_CLASS(TournamentInfoDialog, (Component), (), (),
                       (window, summary, tabs, awards, signUp, signUpText, play, way, _dataSource))
};

}  // namespace tidewheel::tournaments
