#pragma once

#include "engine/ui/graphics/image.h"

namespace tidewheel::widgets {

// Takes the pointer only where something of its picture is to be seen.
class EnhancedImage : public Image {
 public:
  bool Hit(Vector2 local) const override;

 private:
  bool IsOpaque(Vector2 uv) const;

  // The pixels of its texture, read once from the graphics device.
  mutable std::vector<bool> _opaque;
  mutable std::weak_ptr<Texture> _read;

  BOOST_DESCRIBE_CLASS(EnhancedImage, (Image), (), (), ())
};

}  // namespace tidewheel::widgets
