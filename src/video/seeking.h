#pragma once

#include "engine/controls/slider.h"
#include "engine/video/video_player.h"

// The two ways in which a finger moves through a film.
namespace tidewheel::video {

// A slider that tells when it is taken hold of, and let go.
class SeekSlider : public Slider {
 public:
  void PointerPressed(const PointerEvent& event) override {
    pressed.Raise();
    Slider::PointerPressed(event);
  }
  void PointerReleased(const PointerEvent& event) override {
    Slider::PointerReleased(event);
    released.Raise();
  }

 private:
  SceneEvent<> pressed, released;

  BOOST_DESCRIBE_CLASS(SeekSlider, (Slider), (), (), (pressed, released))
};

// Lies on the area over a film. While a finger that began there moves, the film is paused and winds with it:
// the faster, the farther the finger has come. When it lifts, the film plays.
class SwapHelper : public Component, public IPointerPress, public IPointerDrag {
 public:
  void PointerPressed(const PointerEvent& event) override;
  void PointerReleased(const PointerEvent& event) override;
  void Dragged(const PointerEvent& event) override;

 private:
  Ref<VideoPlayer> video;
  float _beforeX = 0;  // where the finger was, at most a tenth of a second ago
  double _sampledAt = 0;

  BOOST_DESCRIBE_CLASS(SwapHelper, (Component), (), (), (video))
};

}  // namespace tidewheel::video
