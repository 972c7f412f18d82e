#pragma once

#include "engine/text/font_set.h"

// Opening the fonts takes longer than most tests: they share one set.
inline tidewheel::FontSet& Fonts() {
  static tidewheel::FontSet fonts;
  return fonts;
}
