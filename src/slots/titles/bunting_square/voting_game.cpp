#include "slots/titles/bunting_square/voting_game.h"

#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::bunting_square {

void VotingGame::Started() {
  for (const Ref<VoteSlot>& cell : voteSlots) {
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
  _dataSource->ShowBonusResult = {*this, [this](const slots::BonusAwardsInfo& info) {
                                    slots::ShowAwards(*_gameObjectFactory, _bonusResultWindowPrefabName,
                                                      info);
                                  }};
}

void VotingGame::Show(const std::vector<VoteSlotData>& slots) {
  for (const Ref<VoteSlot>& cell : voteSlots) {
    const auto own = FindNamed(slots, [&](const VoteSlotData& each) { return cell->IsFor(each); });
    cell->Set(own, own && own->user_uuid == _currentUserInfo->UuId());
  }
}

}  // namespace tidewheel::bunting_square
