#pragma once

#include <map>

#include "engine/ui/graphics/image.h"
#include "slots/legacy/machine/symbol.h"

namespace tidewheel::first_snow {

// A symbol behind two doors. They are shut when it comes onto a reel: by its tag "reset".
class ChangeSymbol : public legacy::SymbolEffect {
 public:
  // One that there is no picture of is logged, and the doors stay shut.
  void Open(const std::string& symbol);
  TweenSequence Render(const Json& data = {}) override;

 private:
  Ref<Object> LeftDoor, RightDoor;
  float openWay = 60;  // of each door
  float OpenDoorTime = 0.3f;
  std::map<std::string, Sprite> Symbols;
  std::map<std::string, Color> colors;  // of grey ones
  Ref<Image> SelectedSymbol;

  BOOST_DESCRIBE_CLASS(ChangeSymbol, (legacy::SymbolEffect), (), (),
                       (LeftDoor, RightDoor, openWay, OpenDoorTime, Symbols, colors, SelectedSymbol))
};

}  // namespace tidewheel::first_snow
