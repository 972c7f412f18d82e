#pragma once

#include "slots/legacy/machine/reel.h"

namespace tidewheel::legacy {

// Its rows go from left to right. It always lands with "reel_stop", and nothing that sticks to it shows that.
class HorizontalReel : public Reel {
 public:
  Symbol* PlaceFloatingSymbol(int row, std::string name) override;

 protected:
  Vector3 Axis() const override { return {1, 0, 0}; }
  std::string GeneratePlaceholderName() override;
  void RenderFinalMove() override;

  BOOST_DESCRIBE_CLASS(HorizontalReel, (Reel), (), (), ())
};

// Lets the player hear how the scatters stand, as its machine has told it before it stops.
class OneScatterReel : public Reel {
 public:
  // On this reel and those before it; and whether the wait for the next reel may be heard.
  void SetAppeared(int scatters, bool playNextExpectSound);
  // It lands a scatter that the player has waited for.
  void SetWillAppear(bool willAppear) { _willAppear = willAppear; }
  // What is heard of the scatters that it lands, in place of that.
  void SetScatterSounds(std::vector<std::string> sounds) { _scatterSounds = std::move(sounds); }
  void Restore();
  int ScatterCount() const { return _scatterCount; }

 protected:
  void RenderFinalMove() override;
  void FinishSpin() override;

 private:
  int _maxIndex = 5;                  // from this reel on, no wait follows: that of the last
  bool differentScatterStop = false;  // each reel has its own sound

  int _scatterCount = 0;
  std::vector<std::string> _scatterSounds;
  bool _willAppear = false, _playNextExpectSound = true;

  BOOST_DESCRIBE_CLASS(OneScatterReel, (Reel), (), (), (_maxIndex, differentScatterStop))
};

}  // namespace tidewheel::legacy
