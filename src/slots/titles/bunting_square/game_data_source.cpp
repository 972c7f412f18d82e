/*
 * Turns the server's voting events into the state that the views observe: the cells of all grids,
 * the player's votes and whether a bonus is running. Apart from "collect", the events go through
 * the shared queue, so votes that arrive during a bonus change nothing until its show has ended.
 * Vote merely sends a request; the cell and the vote change when the "vote" event comes back.
 */
#include "slots/titles/bunting_square/game_data_source.h"

#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::bunting_square {

VotingGameDataSource::VotingGameDataSource(net::EventHandleMethodMap& events, net::GameSyncService& session,
                                           slots::GameDataSource& game, account::CurrentUserInfo& user,
                                           net::EventQueue& queue)
    : _session(session), _user(user), _votes(game, user) {
  // Registered directly and not through the queue, so it is handled even while a bonus is shown.
  events.Register("collect", {*this, [this](const Json& event) { _votes.Collect(event); }});
  auto on = [&](const char* type, auto handle) { HandleInTurn(type, events, queue, {*this, handle}); };
  on("sync_voting_game", [this](const SyncData& data) {
    _voteSlots.Set(data.vote_slots);
    _votes.Sync(data.votes);
  });
  on("add_votes", [this](const AddVotesData& data) {
    if (data.user_uuid == _user.UuId()) _votes.Confirm(data.instance_id, data.votes);
  });
  on("vote", [this](const UseVoteData& data) { OnUseVote(data); });
  // Hands its task back, unlike the handlers above, so that the queue has something to wait for.
  on("voting_game_bonus", [this](const BonusData& data) { return OnBonus(data); });
  on("voting_game_bonus_result",
     [this](const slots::BonusAwardsInfo& info) { return ShowBonusResult(info); });
}

void VotingGameDataSource::Vote(const VoteData& vote, const VoteSlotData& slot) {
  _session.Perform(
      {.name = "vote", .parameters = {{"vote_id", vote.id}, {"vote_slot_id", slot.id}}, .isBusy = true});
}

void VotingGameDataSource::OnUseVote(const UseVoteData& data) {
  // Comes before the look at the cell, so the player's vote is used up even if the cell is unknown
  // or already as the event says. In those cases there is no update and no sound, for instance
  // when a sync has brought the same cell before.
  if (data.user_uuid == _user.UuId()) _votes.Use(data.vote_id);
  std::vector<VoteSlotData> slots = _voteSlots.Current();
  const auto found = std::ranges::find(slots, data.vote_slot.id, &VoteSlotData::id);
  if (found == slots.end() || *found == data.vote_slot) return;
  *found = data.vote_slot;
  _voteSlots.Set(std::move(slots));
  legacy::FireAudioEventSafely("vote");
}

Task<> VotingGameDataSource::OnBonus(BonusData data) {
  const slots::PutBack after(*this, [this] { _isInBonus.Set(false); });
  _isInBonus.Set(true);
  // The show gets its own copy of the cells, cut down to the winning group, so later changes of
  // the grids don't reach it.
  ShowBonusData shown{data.win_group, data.rounds, _voteSlots.Current()};
  std::erase_if(shown.VoteSlots, [&](const VoteSlotData& slot) { return slot.group != data.win_group; });
  const Task<> show = ShowBonus(std::move(shown));
  co_await show.WhenEnded();
  // It was broken off with the whole room: what waits behind it must not find half of that.
  if (show.Status() == TaskStatus::Cancelled) co_await NextFrame();
  // The wait above just sees the show end; this one passes a failure or cancellation on.
  co_await show;
}

}  // namespace tidewheel::bunting_square
