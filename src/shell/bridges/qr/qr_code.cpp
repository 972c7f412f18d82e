/*
 * Makes the picture of a QR code from a text with libqrencode, and reads a text out of a picture
 * with ZXing. Both use four bytes per pixel and keep nothing between calls.
 */
#include "shell/bridges/qr/qr_code.h"

#include <qrencode.h>

#include <memory>
#include <stdexcept>

#define ZX_USE_UTF8 1
#include <ZXing/ReadBarcode.h>

namespace tidewheel::shell {

Pixels EncodeQrCode(const std::string& text, int pixelsPerModule) {
  constexpr int margin = 4;
  // The length goes along, so zero bytes within the text are kept. Version 0 lets the library pick
  // the smallest size that fits.
  std::unique_ptr<QRcode, decltype(&QRcode_free)> code(
      QRcode_encodeData(static_cast<int>(text.size()), reinterpret_cast<const unsigned char*>(text.data()), 0,
                        QR_ECLEVEL_M),
      QRcode_free);
  if (!code) throw std::length_error("this text doesn't fit into a QR code");
  // A code of 21 modules at 8 pixels gives (21 + 8) * 8 = 232 pixels a side.
  int side = (code->width + 2 * margin) * pixelsPerModule;
  Pixels picture{side, side, std::vector<uint8_t>(size_t{4} * side * side, 255)};
  for (int y = 0; y < side; ++y) {
    for (int x = 0; x < side; ++x) {
      // With 8 pixels per module, x = 31 gives column -1, still margin, and x = 32 gives column 0.
      int column = x / pixelsPerModule - margin, row = y / pixelsPerModule - margin;
      bool isOutside = std::min(column, row) < 0 || std::max(column, row) >= code->width;
      // The lowest bit of a module's byte is its colour, 1 for black; the other bits tell its role
      // in the code.
      if (isOutside || !(code->data[row * code->width + column] & 1)) continue;
      // Three bytes turn black; the fourth, alpha, stays 255.
      std::fill_n(&picture.rgba[(size_t{4} * side * y) + size_t{4} * x], 3, 0);
    }
  }
  return picture;
}

std::optional<std::string> DecodeQrCode(const Pixels& picture) {
  ZXing::DecodeHints hints;
  hints.setFormats(ZXing::BarcodeFormat::QRCode);
  ZXing::ImageView view(picture.rgba.data(), picture.width, picture.height, ZXing::ImageFormat::RGBX);
  ZXing::Result result = ZXing::ReadBarcode(view, hints);
  if (!result.isValid()) return std::nullopt;
  return result.text();
}

}  // namespace tidewheel::shell
