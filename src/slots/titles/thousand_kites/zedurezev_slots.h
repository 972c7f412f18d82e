#pragma once

#include "engine/ui/graphics/image.h"
#include "slots/legacy/machine/slots.h"
#include "slots/legacy/record.h"

namespace tidewheel::thousand_kites {

// Four groups of five reels. One plays alone; in free spins there are two at least, and with what has been
// collected come more, and wilds that stand in their last columns.
class ZedurezevSlots : public legacy::Slots {
 public:
  void Spin() override;
  void RenderInitial(const slots::Layout& layout) override;

  struct Board {
    int groups = 0, wildColumns = 0;
    friend bool operator==(const Board&, const Board&) = default;
  };
  // The one that the session's record asks for. Whether that is another than before.
  bool GroupLayout();
  const ReadOnlyProperty<Board>& Shown() const { return _board; }

 protected:
  // A column of all groups together, and then the next.
  legacy::StopPlan PlanStops() const override;

 private:
  static constexpr int columns = 5, fixedColumns = 2;  // of a group; the first of them never turn wild
  Board WantedBoard() const;
  bool IsWild(int column) const { return column >= columns - _board.Current().wildColumns; }

  std::vector<Ref<Object>> ReelGroups;  // where they stand when there are several
  float groupScale = 0.45f;
  std::vector<Sprite> ReelBGs;  // for one, and for several
  Ref<Image> mainReelsBG;
  legacy::ScatterNames wild{{"W"}, legacy::ScatterNames::Match::AllCells};
  Injected<legacy::GameSessionRecord> _record;

  Property<Board> _board;
  Vector3 _place;          // of the first group among several
  slots::Layout _entered;  // what lay on the reels when the player came in, but for columns of wilds

  BOOST_DESCRIBE_CLASS(ZedurezevSlots, (legacy::Slots), (), (),
                       (ReelGroups, groupScale, ReelBGs, mainReelsBG, wild, _record))
};

}  // namespace tidewheel::thousand_kites
