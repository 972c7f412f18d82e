#include "tournaments/match_summary.h"

#include <fmt/core.h>

#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "widgets/time/time_left.h"

namespace tidewheel::tournaments {

void TournamentInfoDetailsBaseView::SetData(const TournamentGameInfo& match, Handler<void()> ended) {
  Scope::Enter enter(GetScope());
  machine->SetName(match.GameNameMapAssets());
  signedStatus->SetText(fmt::format("{}/{}", match.registered_number, match.upper_number));
  registeredMark->SetActive(match.registered);
  totalAwards->Set(match.total_rewards);
  cost->Set(match.cost);

  if (core::Utils::ServerTime().Now() >= match.start_at) return CountDownToEnd(match.end_at, ended);
  timeLeftLabel->SetText(core::Localized("Widgets/tournament_start"));
  _countDown = widgets::CountDownTo(match.start_at, countDown,
                                    [this, endAt = match.end_at, ended] { CountDownToEnd(endAt, ended); });
}

void TournamentInfoDetailsBaseView::CountDownToEnd(int64_t endAt, Handler<void()> ended) {
  timeLeftLabel->SetText(core::Localized("Widgets/tournament_end"));
  _countDown = widgets::CountDownTo(endAt, countDown, [this, ended] {
    countDown->SetText(core::Localized("Widgets/expired"));
    return ended();
  });
}

}  // namespace tidewheel::tournaments
