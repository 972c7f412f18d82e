#pragma once

#include "engine/animate/animator.h"
#include "slots/titles/bunting_square/vote_slot.h"
#include "slots/titles/common/room/best_luck.h"

namespace tidewheel::bunting_square {

// The rounds of a bonus with what they are worth, and a light on the one that is played.
class VotingGameBonusRoundIndicator : public Component {
 public:
  // Rounds that it has no place for are left out. One shows when it has its text.
  void Set(size_t round, bool isActive);
  void SetText(size_t round, const std::string& text);
  void Reset();

 private:
  void Created() override { Reset(); }

  std::vector<Ref<Image>> bgs;  // by round, as all lists here
  std::vector<Ref<Text>> texts;
  Sprite activeBg, inactiveBg;
  Color activeColor, inactiveColor;
  Ref<Object> particle;

  BOOST_DESCRIBE_CLASS(VotingGameBonusRoundIndicator, (Component), (), (),
                       (bgs, texts, activeBg, inactiveBg, activeColor, inactiveColor, particle))
};

// Shows how the winners' votes are paid: in each round bars run around their grid, and stop at the lines that
// the round takes. The cell that is left in the end has the best luck. It decides nothing, and pays nothing.
class VotingGameBonus : public Component {
 public:
  // However it ends, nothing of it stays.
  Task<> ShowAsync(ShowBonusData data);

 private:
  // One end of a line, where a bar can stand.
  struct BarInfo {
    std::string type;  // "Col_T", "Row_R", "Col_B", "Row_L"
    int index = 0;     // of the column or row
    bool isUsed = false;

    bool IsColumn() const { return type.starts_with("Col"); }
  };

  void Created() override;
  void Reset();
  void Prepare(const ShowBonusData& data);
  Task<> ShowBannerAsync(std::string text);
  void SetRound(size_t round, bool isActive);

  Task<> RoundAsync(BonusRoundData round);
  // The way of a bar through so many free ends, the last of which is its target.
  std::vector<BarInfo*> WayTo(size_t target, int64_t steps);
  Task<> MoveBarAsync(double ratio, std::vector<BarInfo*> way);
  Object& ShowBar(double ratio, const BarInfo& info);
  std::vector<Ref<VoteSlot>> CellsOf(const BarInfo& info) const;
  Task<> ShowBestLuckAsync(double ratio);

  Ref<Object> bonusPanel;
  Ref<Animator> animator;                           // "<group>Win"
  std::map<std::string, Sprite> voteSlotBgSprites;  // by group
  std::vector<Ref<VotingGameBonusRoundIndicator>> roundIndicators;
  std::vector<int> colRow{0, 0};  // how many of them
  std::vector<Ref<VoteSlot>> voteSlots;
  Ref<Object> roundPanel;
  Ref<Text> roundText;
  Ref<Object> barParent;
  legacy::Objects barPrefabs;  // named as the ends are, each with a "Text"
  Ref<slots::BestLuckView> bestLuckPanel;

  std::vector<BarInfo> _barInfos;  // all ends, clockwise

  BOOST_DESCRIBE_CLASS(VotingGameBonus, (Component), (), (),
                       (bonusPanel, animator, voteSlotBgSprites, roundIndicators, colRow, voteSlots,
                        roundPanel, roundText, barParent, barPrefabs, bestLuckPanel))
};

}  // namespace tidewheel::bunting_square
