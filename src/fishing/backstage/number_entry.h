#pragma once

#include <span>

#include "engine/stream/event.h"
#include "engine/ui/graphics/text.h"
#include "fishing/backstage/key_listener.h"

namespace tidewheel::fishing {

// The entry of so many digits: Up and Down change one, Left and Right go to another. Cancel is its owner's
// business. It is empty each time it is shown.
class Ctrl_InputNum : public KeyListener {
 public:
  using Digits = std::vector<int>;  // the most significant first

  static uint64_t DigitToInt(std::span<const int> digits);

  int Num() const { return mNum; }
  // Another number of digits empties it.
  void SetNum(int count);
  void ResetDigits();

  Event<Digits> EvtConfirm;  // only when all are entered
  Event<> EvtDisable;
  Ref<Text> Text_Tile;
  bool IsSecret = false;  // the whole room sees the screen: only the digit that is being changed shows

 private:
  void Shown() override { ResetDigits(); }
  void Hidden() override;
  void Pressed(YorInputKey key) override;
  void Released(YorInputKey key) override;
  void StartChangingDigit(int step);
  void MoveCursor(int step);
  void UpdateCursor();

  // The digits before, at and behind the one that is changed, all from the same origin; and the dash. The two
  // that blink have an Ef_RendererFlash.
  Ref<Text> Text_ViewFront, Text_ViewCurrent, Text_ViewBack, Text_Cursor;
  Ref<Object> Places;  // behind the digits; it is made as wide as all of them
  float PlaceWidth = 0;
  int mNum = 8;
  Digits _digits;  // those entered so far
  int _cursor = 0;
  bool _isEditing = false, _isKeyHeld = false;

  BOOST_DESCRIBE_CLASS(Ctrl_InputNum, (KeyListener), (Text_Tile, IsSecret), (),
                       (Text_ViewFront, Text_ViewCurrent, Text_ViewBack, Text_Cursor, Places, PlaceWidth,
                        mNum))
};

}  // namespace tidewheel::fishing
