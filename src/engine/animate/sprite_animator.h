#pragma once

#include <string>
#include <vector>

#include "engine/stream/event.h"
#include "engine/ui/assets.h"
#include "engine/ui/graphics/sprite_renderer.h"

namespace tidewheel {

// Pictures that are shown one after the other.
struct SpriteClip {
  // Is told whenever its frame comes.
  struct FrameEvent {
    int frame = 0;
    float value = 0;
  };

  std::string name;
  std::vector<Sprite> frames;
  float fps = 12;
  bool loops = true;
  std::vector<FrameEvent> events;

  float Length() const { return static_cast<float>(frames.size()) / fps; }
};
BOOST_DESCRIBE_STRUCT(SpriteClip::FrameEvent, (), (frame, value))
BOOST_DESCRIBE_STRUCT(SpriteClip, (), (name, frames, fps, loops, events))

// Plays sprite clips on the SpriteRenderer beside it. The first is its default clip, which begins anew
// whenever it is shown.
class SpriteAnimator : public Component {
 public:
  // These show the frame of that time at once. A name that no clip has throws std::invalid_argument.
  void Play(const std::string& clip) { PlayFrom(clip, 0); }
  void PlayFrom(const std::string& clip, double seconds);
  void PlayDefault(double fromSeconds = 0);
  void Stop() { _isPlaying = false; }

  const SpriteClip& GetClip(const std::string& name) const { return clips[IndexOf(name)]; }
  bool IsPlaying(const std::string& clip) const { return _isPlaying && clips[_clip].name == clip; }
  double ClipTime() const { return _time; }
  SpriteRenderer& GetRenderer() const { return *_renderer; }

  // Of frames that a long step has skipped too, in their order.
  Event<const SpriteClip::FrameEvent&> FrameReached;
  // A clip that doesn't loop has ended; its last frame stays.
  Event<> Completed;

 private:
  void Created() override { _renderer = GetObject().Get<SpriteRenderer>(); }
  void Enabled() override;
  void Update() override;
  size_t IndexOf(const std::string& name) const;
  void Begin(size_t clip, double seconds);
  void Show(int64_t frame);

  std::vector<SpriteClip> clips;
  bool playsAtOnce = true;
  Ref<SpriteRenderer> _renderer;
  size_t _clip = 0;
  double _time = 0;
  int64_t _frame = 0;  // counts on through loops
  int _plays = 0;
  bool _isPlaying = false;

  BOOST_DESCRIBE_CLASS(SpriteAnimator, (Component), (Play, Stop), (), (clips, playsAtOnce))
};

}  // namespace tidewheel
