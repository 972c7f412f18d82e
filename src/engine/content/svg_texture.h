#pragma once

#include "engine/content/svg.h"
#include "engine/draw/texture.h"
#include "engine/task/task.h"

namespace tidewheel {

// An SVG picture that can be drawn. Its width and height are units; it has as many pixels as it needs to be
// sharp where it has been shown largest. One that is shown at about its own size is painted only once.
//
// It is painted when it is first drawn, so a run that draws nothing paints nothing. A failure is logged once,
// and it stays empty.
class SvgTexture : public Texture {
 public:
  SvgTexture(std::string file, Svg svg, TextureFilter filter, TextureWrap wrap);
  ~SvgTexture() override { _painting.Cancel(); }

  // Paints it on a worker, for a screen with this many pixels a unit, and ends when it can be shown. From now
  // on no frame waits for it: it shows as it was painted last, and not at all before that.
  Task<> PaintAhead(float density);

  void WillShow(float density) const override;

 private:
  void Make() const override;
  void BeginPainting(float density);
  Task<> PaintAsync();
  void Fail(const std::exception& failure);

  std::string _file;
  std::shared_ptr<const Svg> _svg;
  Task<> _painting;
  bool _isAhead = false, _isDamaged = false;
  float _density = 0;           // that it is painted with
  mutable float _largest = 0;   // that it was shown with
  mutable int64_t _grewIn = 0;  // the frame
};

}  // namespace tidewheel
