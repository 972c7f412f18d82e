/*
 * Keeps the matches that the server lists, merges pushed updates into them, and takes the player
 * through signing up. A sign-up passes the level check, then the ticket check, then the payment,
 * and the registration is sent from within the payment. When its outcome is unclear, the list is
 * asked for anew to see whether the player is in.
 */
#include "tournaments/tournament_data_source.h"

#include <algorithm>

#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "net/calls/server_calls.h"

namespace tidewheel::tournaments {
namespace {

constexpr std::string_view ticket = "ticket#0";

}  // namespace

TournamentDataSource::TournamentDataSource(net::EventQueueHttpClient& httpClient,
                                           net::EventHandleMethodMap& events, account::CurrentUser& user,
                                           shell::GameInfoDataSource& games,
                                           shell::GameObjectFactory& objects,
                                           shell::DialogWindow::Factory& dialogs)
    : _httpClient(httpClient),
      _data(
          [&httpClient] {
            return net::AskAsync<TournamentData>(httpClient, {.api = "tournaments", .isBusy = true},
                                                 "render_matches_info");
          },
          0),
      _user(user),
      _games(games),
      _objects(objects),
      _dialogs(dialogs) {
  events.Register("update_matches_info", {*this, [this](const TournamentData& data) { UpdateData(data); }});
}

std::vector<shell::ITournaments::Match> TournamentDataSource::Matches() const {
  std::vector<Match> matches;
  for (const TournamentGameInfo& each : List()) {
    // A match drops out at the very second it ends: with an end of 500 it is given at 499, and no
    // longer at 500.
    if (core::Utils::ServerTime().Left(each.end_at) > 0) matches.push_back({each.game_name, each.start_at});
  }
  return matches;
}

Stream<Nothing> TournamentDataSource::Changed() const {
  return _data.Changes().Map([] { return Nothing(); });
}

void TournamentDataSource::UpdateData(const TournamentData& update) {
  _data.Overtake();
  // Without a list there is nothing to merge into, so the update is dropped.
  if (!_data.IsDataReady().Current()) return;
  TournamentData data = _data.Current();
  for (const TournamentGameInfo& match : update.matches) {
    auto known = std::ranges::find(data.matches, match.id, &TournamentGameInfo::id);
    // Replaced whole and in place, which keeps the server's order. With ids 4, 7 and 9 known, an
    // update of 7 and 12 changes the second entry alone.
    if (known != data.matches.end()) *known = match;
  }
  _data.Tell(std::move(data));
}

// To play that game when the match begins, or now, be it in the lobby or in the VIP hall.
int TournamentDataSource::LevelNeeded(const TournamentGameInfo& match) const {
  const auto game = _games.GetLobbyGameInfo(match.game_name);
  // A match that starts at 1000 is judged by 1000 while it is 900, and by the present once it is
  // 1200.
  const int64_t begin = std::max(match.start_at, core::Utils::ServerTime().Now());
  // 0 lets everybody through, since the caller refuses only a level below the result.
  if (!game || game->paid_for_unlock || begin < game->public_until) return 0;
  const auto inHall = _games.GetVipGameInfo(match.game_name);
  // A VIP rank that opens the game in the hall makes the lobby's level irrelevant; a game that the
  // hall lacks keeps it.
  return inHall && _user.Vip.IsReachVip(inHall->vip_locked_until) ? 0 : game->level_locked_until;
}

Task<bool> TournamentDataSource::RequestSignUpAsync(TournamentGameInfo match) {
  // Comes before the cost, so a locked player isn't sent to get tickets in vain. At a needed level
  // of 5, level 4 is refused and 5 passes.
  if (const int level = LevelNeeded(match); _user.Level() < level) {
    _dialogs.CreateOk(core::Localized("locked"),
                      core::Localized("locked_until_level_N", {{"{N}", std::to_string(level)}}), {});
    co_return false;
  }
  for (const auto& [name, amount] : match.cost) {
    if (name == ticket && !_user.Inventory.ValidateEnough(amount, ticket, *this)) co_return false;
  }
  // The lambda may refer to `match`, because it is this coroutine's own copy and outlives the
  // wait.
  if (!co_await _user.PayForAsync(match.cost, [&] { return RegisterAsync(match.id); })) co_return false;
  _dialogs.CreateOk(core::Localized("Widgets/registered_succeed"));
  co_return true;
}

Task<bool> TournamentDataSource::RegisterAsync(int matchId) {
  // Gives nullopt when the list can't be had or lacks the match, so that not knowing isn't taken
  // for not being registered.
  auto isIn = [this, matchId]() -> Task<std::optional<bool>> {
    _data.Expire();  // a list that is on its way may be older
    const std::optional<TournamentData> data = co_await _data.GetAsync();
    if (!data) co_return std::nullopt;
    const auto match = std::ranges::find(data->matches, matchId, &TournamentGameInfo::id);
    if (match == data->matches.end()) co_return std::nullopt;
    co_return match->registered;
  };
  return net::RunFromServer(_httpClient,
                            {.api = "tournaments/register_match",
                             .httpMethod = "POST",
                             .parameters = {{"match_id", std::to_string(matchId)}},
                             .isBusy = true,
                             .isSentOnce = true},
                            net::RunFromServerCallbacks().OnUnclear({*this, isIn}))
      .played;
}

void TournamentDataSource::OnNotEnoughItem(std::string_view) {
  // The name can be ignored: tickets are all that is validated with this listener.
  _objects.ShowTaskAsync("tournaments/tickets").Forget();
}

}  // namespace tidewheel::tournaments
