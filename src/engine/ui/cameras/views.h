#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/renderer.h"
#include "engine/ui/cameras/view.h"

namespace tidewheel {

class Camera;

// Who shows the current frame: the cameras in their order, and at last the screen itself, for canvases
// without a camera. Sets of them are bits, the lowest for the first.
class Views {
 public:
  struct Shown {
    const Camera* camera;  // none for the screen itself
    View view;
    bool isOnScreen;  // else it draws a picture
  };

  // The lowest first; "Default" is put below them if it is not among them.
  void SetLayers(std::vector<std::string> names);
  const std::vector<std::string>& GetLayers() const { return _layers; }
  // That of "Default" for a name that is none, which is logged once.
  size_t LayerOf(std::string_view name);

  void Update(const std::vector<Camera*>& cameras, const View& screen);
  const std::vector<Shown>& All() const { return _all; }
  uint32_t OfLayer(size_t layer) const { return _ofLayers[layer]; }
  uint32_t OfCamera(const Camera* camera) const;  // or of the screen; none when it isn't shown
  void AddTo(Renderer& renderer) const;

 private:
  static constexpr size_t most = 32;

  std::vector<Shown> _all;
  std::vector<std::string> _layers{"Default"};
  std::vector<std::string> _unknown;  // names that were asked for
  std::vector<uint32_t> _ofLayers;
  size_t _lastLayer = 0;
  bool _isOverfull = false;
};

}  // namespace tidewheel
