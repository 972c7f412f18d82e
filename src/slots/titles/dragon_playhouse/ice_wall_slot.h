#pragma once

#include "engine/ui/graphics/image.h"
#include "slots/titles/dragon_playhouse/act_slots.h"

namespace tidewheel::dragon_playhouse {

// A wild that rides on the middle reel, and covers two of its cells.
class Elevator : public Component {
 public:
  // By its lower cell. A multiplier without a sprite isn't shown.
  void Set(int row, int multiplier);
  TweenSequence Lift(int row, int multiplier);  // a second for each row
  int Row() const { return _currentRow; }
  bool IsInPosition(int reel, int row) const {
    return reel == 2 && (row == _currentRow || row - 1 == _currentRow);
  }

 private:
  void ShowMultiplier(int multiplier);

  Ref<Image> _wildMultiplier;
  float _symbolHeight = 0;
  std::shared_ptr<const SpriteAtlas> _wildMultiplierSprites;  // by their digits

  int _currentRow = 0;

  BOOST_DESCRIBE_CLASS(Elevator, (Component), (), (),
                       (_wildMultiplier, _symbolHeight, _wildMultiplierSprites))
};

// The state "ice_wall". Ice covers each reel from its "ice_line" up. When that rises, the ice cracks and
// falls, and the view draws back.
class ZuvIceWallSlot : public ActSlots {
 public:
  std::string Name() const override { return "ice_wall"; }
  void RenderInitial(const Json& initialData) override;
  slots::RenderTaskRef RenderResult(const Json& data) override;

 private:
  static constexpr int columns = 5, rows = 10, middleRow = 5;  // of the ice
  using IceLine = std::array<int, columns>;
  static IceLine ReadIceLine(const Json& data);
  int ElevatorRow(const Json& data) const;

  void Destroyed() override { _fall.Kill(); }
  Object* StandIn(int reel, int row) const override;
  Task<> RenderIceLine(IceLine line);
  Task<> CrackAsync(Ref<Image> original, Vector2 cell);
  void LetIceFall();
  void SetIceLine(const IceLine& line);
  Vector2 PlaceOf(Vector2 cell) const;  // from the middle of the ice's left edge
  static Vector3 ZoomFor(const IceLine& line);

  Ref<Object> _slot;  // what is zoomed, and shaken
  Ref<Elevator> _elevator;
  Ref<Image> _crackH, _crackV;  // templates: along a column's line, and up a step between two
  Ref<Object> _crackEffect;     // a template, for each of these
  Ref<Object> _crackAllEffect, _iceDropEffect;
  Ref<Object> _iceGroup;
  std::vector<Ref<Object>> _ices;

  IceLine _iceLine{middleRow, middleRow, middleRow, middleRow, middleRow};
  std::vector<Ref<Object>> _cracks;
  TweenSequence _lift, _fall;

  BOOST_DESCRIBE_CLASS(ZuvIceWallSlot, (ActSlots), (), (),
                       (_slot, _elevator, _crackH, _crackV, _crackEffect, _crackAllEffect, _iceDropEffect,
                        _iceGroup, _ices))
};

}  // namespace tidewheel::dragon_playhouse
