/*
 * Restarts a text's movement from LateUpdate when the text or its mask has another width than in
 * the frame before. Render forces this by resetting the stored widths, so a new text of equal
 * width starts anew too. Roll places the text at its start and returns an endless sequence, or an
 * empty one if nothing is to move.
 */
#include "widgets/motion/marquee.h"

#include "engine/ui/show_tweens.h"

namespace tidewheel::widgets {

void Marquee::Created() {
  _text->alignX = TextAlignX::Center;
  _text->wrap = false;
}

void Marquee::Render(const std::string& content) {
  _text->SetText(content);
  _hasRendered = true;
  _widths = {-1, -1};
}

void Marquee::Place(float x) {
  Object& text = _text->GetObject();
  text.SetAnchoredPosition({x, text.AnchoredPosition().y});
}

void Marquee::LateUpdate() {
  Vector2 widths{_text->WantedWidth(), _mask->Size().x};
  if (widths == std::exchange(_widths, widths)) return;
  _rolling.Kill();
  _rolling = Roll(widths.x, widths.y);
}

TweenSequence TextRoller::Roll(float text, float window) {
  float way = std::max(text - window, 0.f);
  // A text of 400 in a window of 300 has a way of 100: it starts at 50, with its left end in view,
  // and moves to -50 in 0.4 seconds.
  Place(way / 2);
  if (way == 0) return {};
  Tween move = TweenAnchoredX(_text->GetObject(), -way / 2, way / _speed).SetEase(_rollerTypeEase);
  return MakeSequence().Wait(_waitTime).Append(move).Wait(_waitTime).SetLoops(Tween::endless,
                                                                              _rollerLoopType);
}

void MoveBanner::LateUpdate() {
  // This comes before the base measures the text, whose width depends on the size.
  _text->size = std::floor(_mask->Size().y);
  if (HasRendered()) Marquee::LateUpdate();
}

TweenSequence MoveBanner::Roll(float text, float window) {
  constexpr float crossing = 5;  // seconds for its own width
  // At this distance from the middle the text is just out of sight. A text of 200 in a window of
  // 400 goes from 300 to -300 in 7.5 seconds, so longer texts take longer but run no faster.
  float outside = (text + window) / 2;
  Place(outside);
  if (window <= 0) return {};
  Tween move =
      TweenAnchoredX(_text->GetObject(), Between(outside, -outside), crossing * 2 * outside / window);
  return MakeSequence().Wait(0.2).Append(move.SetEase(Ease::Linear)).Wait(1).SetLoops(Tween::endless);
}

}  // namespace tidewheel::widgets
