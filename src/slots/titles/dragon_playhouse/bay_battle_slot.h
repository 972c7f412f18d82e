#pragma once

#include <map>

#include "slots/titles/dragon_playhouse/act_slots.h"

namespace tidewheel::dragon_playhouse {

// The state "bay_battle". "fire_wilds" gather in three rows above the reels. The middle reel stops first, and
// a tall symbol there may let the wilds of one row fall; they stay until the next spin.
class ZuvBayBattleSlot : public ActSlots {
 public:
  std::string Name() const override { return "bay_battle"; }
  void RenderInitial(const Json& initialData) override;
  Task<> Spin() override;
  slots::RenderTaskRef RenderResult(const Json& data) override;

 private:
  using Cell = std::pair<int, int>;  // reel and row
  static constexpr int middleReel = 2;

  Object* StandIn(int reel, int row) const override;
  Task<> DropAsync(Json drop);
  TweenSequence MoveDownWilds(int topRow, const std::vector<int>& landingRows);
  void ShowFireWilds();
  Object& PutOnTop(const Object& original, Cell cell, double fadeSeconds);

  Ref<Object> _topArea;  // has a child for each of its cells: "2-0"
  Ref<Object> _wildPrefab;
  float _symbolHeight = 79;
  Ref<Object> _fireWildsEffect;  // its children: particles, and an animator with "stretch"

  Json _fireWilds;  // for each top row, its reels
  std::map<Cell, Ref<Object>> _topSymbols;
  std::multimap<Cell, Ref<Object>> _droppedWilds;

  BOOST_DESCRIBE_CLASS(ZuvBayBattleSlot, (ActSlots), (), (),
                       (_topArea, _wildPrefab, _symbolHeight, _fireWildsEffect))
};

}  // namespace tidewheel::dragon_playhouse
