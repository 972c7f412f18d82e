/*
 * Connects the voting data source with the cells of the grids and with the view of the bonus. A
 * vote dropped on a cell goes to the source together with the data of that cell, and the lists of
 * slots that come back are dealt out to the cells by group, column and row. The source also gets
 * two handlers here, for showing a bonus and its awards.
 */
#include "slots/titles/bunting_square/voting_game.h"

#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::bunting_square {

void VotingGame::Started() {
  for (const Ref<VoteSlot>& cell : voteSlots) {
    // The cell raises OnVote only while it is free, and for that it must have data, so the
    // optional isn't empty here.
    cell->OnVote.Subscribe([this, cell](const VoteData& vote) { _dataSource->Vote(vote, *cell->Data()); })
        .EndWith(*this);
  }
  _dataSource->VoteSlots()
      .Values()
      .Subscribe([this](const std::vector<VoteSlotData>& slots) { Show(slots); })
      .EndWith(*this);
  _dataSource->ShowBonus = {*this, [this](ShowBonusData data) {
                              core::Utils::AudioManager().PlaySound("dingding");
                              legacy::FireAudioEventSafely("show_bonus");
                              return bonus->ShowAsync(std::move(data));
                            }};
  _dataSource->ShowBonusResult = {*this,
                                  [this](slots::BonusAwardsInfo info) { return ShowAwardsAsync(info); }};
}

// What comes next would lie over it or behind it. Who is away finds the game going on.
Task<> VotingGame::ShowAwardsAsync(slots::BonusAwardsInfo info) {
  const double until = Time::Now() + 15;
  auto fill = [self = Ref(this), info](slots::NewUnderseaAwardWindow& window) {
    window.RenderAward(info);
    if (self) self->_awards = &window;
  };
  const Task<> shown =
      _gameObjectFactory->ShowTaskAsync<slots::NewUnderseaAwardWindow>(_bonusResultWindowPrefabName, fill);
  // Waits until the window is done, but for 15 seconds at most. If it is still there then, its
  // awards are received without a tap.
  co_await Until([&] { return !shown.IsRunning() || Time::Now() > until; });
  if (_awards) _awards->ReceiveUnasked();
}

void VotingGame::Show(const std::vector<VoteSlotData>& slots) {
  for (const Ref<VoteSlot>& cell : voteSlots) {
    // A cell that the list doesn't name gets no data, so it looks empty and refuses votes.
    const auto own = FindNamed(slots, [&](const VoteSlotData& each) { return cell->IsFor(each); });
    cell->Set(own, own && own->user_uuid == _currentUserInfo->UuId());
  }
}

}  // namespace tidewheel::bunting_square
