#pragma once

#include "engine/lists/recycling_list_view.h"
#include "tournaments/match_summary.h"
#include "tournaments/tournament_data_source.h"
#include "widgets/lists/list_status.h"

namespace tidewheel::tournaments {

class TournamentSignUpItemView : public ListCell<TournamentGameInfo> {
 public:
  void SetData(const TournamentGameInfo& match) override;

 private:
  Ref<TournamentInfoDetailsBaseView> summary;
  Ref<Button> checkInfo;  // the cell's `button`; off once the match is over

  BOOST_DESCRIBE_CLASS(TournamentSignUpItemView, (ListCell<TournamentGameInfo>), (), (), (summary, checkInfo))
};

// The list of matches, which it asks for each time it opens. Each leads to its details.
class TournamentSignUpWindow : public RecyclingListView<TournamentGameInfo> {
 private:
  void Started() override;

  Ref<widgets::ListStatus> status;
  Injected<TournamentDataSource> _dataSource;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(TournamentSignUpWindow, (RecyclingListView<TournamentGameInfo>), (), (),
                       (status, _dataSource, _objects))
};

}  // namespace tidewheel::tournaments
