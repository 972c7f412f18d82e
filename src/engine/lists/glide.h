#pragma once

namespace tidewheel {

// How something goes on by itself after a finger has let it go: it slows down, and where it goes beyond an
// end it is drawn back. It takes the same way at any frame rate.
struct Glide {
  float position = 0, velocity = 0;

  // `range` is the last position that is no pull; the first is 0.
  void Advance(float seconds, float range);
  bool IsAtRest(float range) const { return velocity == 0 && position >= 0 && position <= range; }

 private:
  float SlowDown(float seconds, float range);
  void DrawBack(float seconds, float pull);
};

// A finger pulls ever harder beyond an end, and never further than the length of the view. What it would be
// without that, and back.
float Pulled(float position, float range, float view);
float Unpulled(float position, float range, float view);

}  // namespace tidewheel
