#pragma once

#include <array>

#include "slots/reel_set/single_slots.h"

namespace tidewheel::dragon_playhouse {

// The state "main": three groups of five reels. The first two are rival machines that share their columns:
// the house "house_one" has the lower one, and the other hangs from the top. Whatever the server sends for it
// is a list by group, and names columns within the group.
class ZUVMainSlots : public slots::SingleSlots {
 public:
  static constexpr int columns = 5, rows = 3;
  static constexpr int upperRow = 2;  // the lowest that the upper machine shows, unless it has grown
  static int GroupOf(const Json& house) { return house.Text() == "house_one" ? 0 : 1; }

  // Reels that it doesn't name stay as they are.
  void RenderInitial(const Json& layout) override;

  const Ref<slots::Reel>& ReelAt(int group, int column) const;  // throws where there is none
  float CellHeight() const { return Reels()[0]->Pool().LocalCellHeight(); }
  // The lower machine gets so many cells of each column from the upper one, in 2 s.
  TweenSequence ResizeWindows(const std::array<int, columns>& cells) const;

  bool Expanded = false;  // a battle has left the windows so

  BOOST_DESCRIBE_CLASS(ZUVMainSlots, (slots::SingleSlots), (), (), ())
};

// Also brings the windows back to their size.
class ZUVMainSlotsBeforeSpinRenderNode : public slots::SingleSlotsBeforeSpinRenderNode {
 public:
  slots::RenderTaskRef Render(slots::SingleSlots& slots, const Json& data) override;

  BOOST_DESCRIBE_CLASS(ZUVMainSlotsBeforeSpinRenderNode, (slots::SingleSlotsBeforeSpinRenderNode), (), (), ())
};

// Gives the reels their "result", and plays the "feature" while they still turn.
class ZUVMainSlotsBeforeStopRenderNode : public slots::SingleSlotsResultRenderNode {
 public:
  slots::RenderTaskRef Render(slots::SingleSlots& slots, const Json& data) override;

 private:
  Task<> RenderFeatureAsync(Ref<ZUVMainSlots> main, Json feature);

  std::vector<slots::StringRenderNodePair> renderNodes;  // by the feature's "type"

  BOOST_DESCRIBE_CLASS(ZUVMainSlotsBeforeStopRenderNode, (slots::SingleSlotsResultRenderNode), (), (),
                       (renderNodes))
};

// Lights "lines" and "scatters"; the latter are looked at for 2 s.
class ZUVMainSlotsWinningRenderNode : public slots::SingleSlotsResultRenderNode {
 public:
  slots::RenderTaskRef Render(slots::SingleSlots& slots, const Json& data) override;

  BOOST_DESCRIBE_CLASS(ZUVMainSlotsWinningRenderNode, (slots::SingleSlotsResultRenderNode), (), (), ())
};

}  // namespace tidewheel::dragon_playhouse
