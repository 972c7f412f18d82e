#pragma once

#include "account/people/user_profile_entrance.h"
#include "engine/controls/touch/drag_support.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/bunting_square/game_data_source.h"

namespace tidewheel::bunting_square {

// One cell of a grid. It takes a vote while the server has named it and it is free.
class VoteSlot : public Component, public IDropTarget<VoteData> {
 public:
  Event<VoteData> OnVote;

  const std::optional<VoteSlotData>& Data() const { return _data; }
  int Col() const { return coordinate.at(0); }
  int Row() const { return coordinate.at(1); }
  bool IsAt(const VoteSlotData& data) const { return data.col == Col() && data.row == Row(); }
  bool IsFor(const VoteSlotData& data) const { return data.group == group && IsAt(data); }
  void Set(const std::optional<VoteSlotData>& data, bool isMine);
  void SetBg(const Sprite& sprite) { bg->SetSprite(sprite); }

  // In the bonus: a line has taken it.
  bool Selected() const { return _selected; }
  void SetUnSelected();
  Task<> ShowSelected();
  Task<> ShowSelectEffect(double seconds);

  bool CanReceiveDrop(const VoteData& vote) override;
  void Drop(const VoteData& vote) override;
  void DropCanceled(const VoteData& vote) override;

 private:
  bool IsFree() const { return _data && _data->IsAvailable(); }

  std::string group;
  std::vector<int> coordinate{0, 0};  // column and row, from the lower left one
  Ref<Object> content;                // while it holds a vote
  Ref<Image> bg;
  Ref<account::UserProfileEntrance> userProfileEntrance;
  Ref<Text> bet;
  Ref<Object> mine, dropIndicator;           // may be missing, where nobody votes
  Ref<Object> selectedEffect, selectedMask;  // may be missing, where no bonus is shown
  std::optional<VoteSlotData> _data;
  bool _selected = false;

  BOOST_DESCRIBE_CLASS(VoteSlot, (Component), (), (),
                       (group, coordinate, content, bg, userProfileEntrance, bet, mine, dropIndicator,
                        selectedEffect, selectedMask))
};

}  // namespace tidewheel::bunting_square
