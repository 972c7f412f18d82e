/*
 * Writes a fraction as a rounded percentage: 0.256 becomes 26%.
 */
#include "widgets/looks/value_views.h"

namespace tidewheel::widgets {

void ProgressTextSetter::Set(float progress) {
  text->SetText(std::to_string(std::lround(progress * 100)) + "%");
}

}  // namespace tidewheel::widgets
