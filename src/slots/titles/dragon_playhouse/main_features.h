#pragma once

#include "slots/titles/dragon_playhouse/main_slots.h"

// What may happen in the main state while its reels turn. The wilds float over them until the next spin.
namespace tidewheel::dragon_playhouse {

// A node that gets the "feature" of a result. It can't be hurried.
class FeatureRenderNode : public slots::SingleSlotsResultRenderNode {
 public:
  slots::RenderTaskRef Render(slots::SingleSlots& slots, const Json& feature) override;

 private:
  virtual Task<> RenderAsync(Ref<ZUVMainSlots> main, Json feature) = 0;

  BOOST_DESCRIBE_CLASS(FeatureRenderNode, (slots::SingleSlotsResultRenderNode), (), (), ())
};

// Wilds appear on the machine that they come "from", and their copies slide over to the other.
class ZUVMainSlotsCopyWildRenderNode : public FeatureRenderNode {
 private:
  Task<> RenderAsync(Ref<ZUVMainSlots> main, Json feature) override;

  std::vector<Ref<Object>> lanes;  // for each column, at the foot of the lower machine

  BOOST_DESCRIBE_CLASS(ZUVMainSlotsCopyWildRenderNode, (FeatureRenderNode), (), (), (lanes))
};

enum class Direction { BottomToTop, TopToBottom };

// Of one column.
class Fire : public Component {
 public:
  void LightUp(Direction direction);
  void PutOut(Direction direction) { Look(direction).SetActive(false); }

 private:
  Object& Look(Direction direction) const {
    return direction == Direction::TopToBottom ? *topToBottom : *bottomToTop;
  }

  Ref<Object> topToBottom, bottomToTop;

  BOOST_DESCRIBE_CLASS(Fire, (Component), (), (), (topToBottom, bottomToTop))
};

// What it shows goes by itself, some time after these have ended.
class BreathFireDragon : public Component {
 public:
  Task<> ShowUp();
  // Ends when it is time for the wilds.
  Task<> BreathFire(int slotIndex, Direction direction);

 private:
  Ref<Object> showUpDragon, topToBottomDragon, bottomToTopDragon;
  std::vector<Ref<Fire>> fires;
  Ref<Object> dragonPivot;  // over the column that it flies along
  float slotWidth = 0;
  float showTime = 8;                                // seconds of its entrance,
  float duration = 6, addWildDelay = 4;              // from the beginning of a fire,
  float bottomToTopDelay = 2, topToBottomDelay = 0;  // and of a flight until then

  BOOST_DESCRIBE_CLASS(BreathFireDragon, (Component), (), (),
                       (showUpDragon, topToBottomDragon, bottomToTopDragon, fires, dragonPivot, slotWidth,
                        showTime, duration, addWildDelay, bottomToTopDelay, topToBottomDelay))
};

// The dragon flies up one column and down the next, and leaves wilds on both machines.
class ZUVMainSlotsDragonFireRenderNode : public FeatureRenderNode {
 private:
  Task<> RenderAsync(Ref<ZUVMainSlots> main, Json feature) override;

  Ref<BreathFireDragon> dragon;

  BOOST_DESCRIBE_CLASS(ZUVMainSlotsDragonFireRenderNode, (FeatureRenderNode), (), (), (dragon))
};

// All other reels stop; then the "victor" takes cells from the loser, and gets wilds.
class ZUVMainSlotsReelsBattleRenderNode : public FeatureRenderNode {
 private:
  Task<> RenderAsync(Ref<ZUVMainSlots> main, Json feature) override;

  BOOST_DESCRIBE_CLASS(ZUVMainSlotsReelsBattleRenderNode, (FeatureRenderNode), (), (), ())
};

}  // namespace tidewheel::dragon_playhouse
