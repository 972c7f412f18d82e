/*
 * Paints the picture that the simulated camera sees: a brown table, with a QR code in the middle
 * if there is a text for one. It is drawn once for each Set, and every TakePicture until the next
 * returns the same pixels.
 */
#include "shell/bridges/simulated/simulated_camera.h"

#include "shell/bridges/qr/qr_code.h"

namespace tidewheel::shell {

void SimulatedCamera::Set(const Manner& manner) {
  _isAllowed = manner.isAllowed;
  _picture = Draw(manner.code);
}

Pixels SimulatedCamera::Draw(const std::string& code) {
  constexpr int width = 640, height = 480;
  Pixels table{width, height, {}};
  for (int i = 0; i < width * height; ++i) {
    // The first two rows of each twelve are 14 darker, so red is 108 there instead of 122.
    int grain = (i / width) % 12 < 2 ? 14 : 0;
    for (int part : {122 - grain, 82 - grain, 54 - grain, 255})
      table.rgba.push_back(static_cast<uint8_t>(part));
  }
  if (code.empty()) return table;
  Pixels paper = EncodeQrCode(code, 6);
  int left = (width - paper.width) / 2, top = (height - paper.height) / 2;
  // A paper 500 high would give a top of -10, and the copy below would write outside the table.
  if (left < 0 || top < 0) throw std::length_error("this code doesn't fit on the table");
  for (int y = 0; y < paper.height; ++y) {
    std::copy_n(&paper.rgba[size_t{4} * y * paper.width], 4 * paper.width,
                &table.rgba[size_t{4} * ((top + y) * width + left)]);
  }
  return table;
}

}  // namespace tidewheel::shell
