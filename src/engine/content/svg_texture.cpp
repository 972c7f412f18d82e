#include "engine/content/svg_texture.h"

#include "engine/base/log.h"
#include "engine/task/loop.h"
#include "engine/task/worker.h"

namespace tidewheel {
namespace {

// Between these sizes, a picture looks as sharp as at the one that it was painted for.
constexpr float leastSharp = 0.75f, mostSharp = 1.25f;
// A picture that still grows is not painted anew for each step.
constexpr int steadyFrames = 6;

}  // namespace

SvgTexture::SvgTexture(std::string file, Svg svg, TextureFilter filter, TextureWrap wrap)
    : Texture(svg.Width(), svg.Height(), nullptr, filter, wrap),
      _file(std::move(file)),
      _svg(std::make_shared<const Svg>(std::move(svg))) {
  _isScalable = true;
}

Task<> SvgTexture::PaintAhead(float density) {
  _isAhead = true;
  BeginPainting(density);
  return _painting;
}

void SvgTexture::WillShow(float density) const {
  density = std::min(density, float{Svg::largestSide} / static_cast<float>(std::max(Width(), Height())));
  if (density > _largest * 1.02f) {
    _largest = density;
    _grewIn = Time::Frame();
  }
  bool isSharp = _largest >= _density * leastSharp && _largest <= _density * mostSharp;
  if (isSharp || _isDamaged || _largest == 0) return;
  if (!_isAhead)
    _isDue = true;
  else if (!_painting.IsRunning() && Time::Frame() >= _grewIn + steadyFrames)
    const_cast<SvgTexture&>(*this).BeginPainting(_largest);
}

void SvgTexture::Make() const {
  auto& self = const_cast<SvgTexture&>(*this);
  self.Replace({{1, 1, {0, 0, 0, 0}}});
  if (_isAhead) return;
  try {
    self._density = _largest > 0 ? _largest : 1;
    self.Replace(WithSmallerCopies(_svg->Paint(_density)));
  } catch (const std::exception& failure) {
    self.Fail(failure);
  }
}

void SvgTexture::BeginPainting(float density) {
  Scope::Enter lasting(Scope::Root());  // it is shared: who asked for it first may go
  _density = density;
  _painting = PaintAsync();
}

Task<> SvgTexture::PaintAsync() {
  try {
    Replace(co_await OnWorker(
        [svg = _svg, density = _density] { return WithSmallerCopies(svg->Paint(density)); }));
  } catch (const std::runtime_error& failure) {
    Fail(failure);
  }
}

void SvgTexture::Fail(const std::exception& failure) {
  _isDamaged = true;
  LogError("SvgTexture", "{}: {}", _file, failure.what());
}

}  // namespace tidewheel
