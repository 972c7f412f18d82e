#pragma once

#include "slots/kit/cell_grid.h"
#include "slots/legacy/machine/slots.h"

// Where reels and their symbols stand. Lengths are those in the world at the machine's full size; they shrink
// with it.
namespace tidewheel::legacy {

// Puts the reels of the machine beside it in a row about the middle, as high as the first.
class SlotsLayout : public Component {
 protected:
  virtual void SetupPosition(const Slots& machine);
  // The first there, and each so far from the one before.
  static void PlaceInRow(std::span<const Ref<Reel>> reels, Vector3 first, float apart);

  float reelWidth = 1.93f;

 private:
  void Started() override;

  BOOST_DESCRIBE_CLASS(SlotsLayout, (Component), (), (reelWidth), ())
};

// Two banks of five: each goes on as its first two reels stand.
class ColossalSlotsLayout : public SlotsLayout {
  void SetupPosition(const Slots& machine) override;

  BOOST_DESCRIBE_CLASS(ColossalSlotsLayout, (SlotsLayout), (), (), ())
};

// A grid of cells about its object.
class RectReelAreaLayout : public Component {
 public:
  Vector3 GetLocalGridPos(int column, int row) const;
  // In the world.
  Vector3 GetGridAbsolutePos(int column, int row) const;
  std::vector<Vector3> GetPositions(const std::vector<Vector2>& cells) const;

 private:
  float _areaWidth = 0, _cellWidth = 0, _frameWidth = 0, _reelHeight = 0, _cellHeight = 0;

  BOOST_DESCRIBE_CLASS(RectReelAreaLayout, (Component), (), (),
                       (_areaWidth, _cellWidth, _frameWidth, _reelHeight, _cellHeight))
};

// On a symbol of three reels: they look like drums. Towards the ends of a band it grows smaller, and on the
// outer reels its picture leans inwards.
class ClasicSlotsAutoScale : public Component {
  void Created() override;
  void Update() override;

  float yPosEnd = 2.343512f, yPosBegin = -4.101f;  // from the middle of the machine
  float minimumScale = 0.85f, maximumScale = 1;
  Ref<Object> symbolImage;

  Ref<Symbol> _symbol;
  Ref<Slots> _machine;
  float _restingX = 0;  // of the picture

  BOOST_DESCRIBE_CLASS(ClasicSlotsAutoScale, (Component), (), (),
                       (yPosEnd, yPosBegin, minimumScale, maximumScale, symbolImage))
};

}  // namespace tidewheel::legacy
