/*
 * Shows the frames of a clip by the time that has passed. Begin() sets the time and shows the
 * frame that belongs to it, Update() catches up frame by frame, and Show() sets the picture and
 * raises the events of that frame. Playing needs at least one frame and a rate above 0, which also
 * keeps the remainder in Show() from dividing by 0.
 */
#include "engine/animate/sprite_animator.h"

#include <algorithm>
#include <stdexcept>

#include "engine/task/loop.h"

namespace tidewheel {

size_t SpriteAnimator::IndexOf(const std::string& name) const {
  auto found = std::ranges::find(clips, name, &SpriteClip::name);
  if (found == clips.end()) throw std::invalid_argument(LogName() + " has no clip \"" + name + '"');
  return found - clips.begin();
}

void SpriteAnimator::Enabled() {
  if (playsAtOnce) PlayDefault();
}

void SpriteAnimator::PlayFrom(const std::string& clip, double seconds) { Begin(IndexOf(clip), seconds); }

void SpriteAnimator::PlayDefault(double fromSeconds) {
  if (!clips.empty()) Begin(0, fromSeconds);
}

void SpriteAnimator::Begin(size_t index, double seconds) {
  const SpriteClip& clip = clips[index];
  // Tells a running loop in Update() that a handler has begun a clip, even if it is the same one.
  ++_plays;
  _clip = index;
  _time = std::max(seconds, 0.0);
  _isPlaying = !clip.frames.empty() && clip.fps > 0;
  if (!_isPlaying) return;
  // At 12 frames a second, 0.25 seconds give frame 3. A looping clip keeps the full count; another
  // stops at its last frame.
  auto frame = static_cast<int64_t>(_time * clip.fps);
  Show(clip.loops ? frame : std::min(frame, std::ssize(clip.frames) - 1));
}

void SpriteAnimator::Update() {
  if (!_isPlaying) return;
  const SpriteClip& clip = clips[_clip];
  _time += Time::Delta();
  const auto due = static_cast<int64_t>(_time * clip.fps);
  // A handler may begin another clip, or stop this one.
  for (const int play = _plays; _frame < due && _isPlaying && play == _plays;) {
    if (clip.loops || _frame + 1 < std::ssize(clip.frames)) {
      Show(_frame + 1);
    } else {
      // Cleared before the event, so that a clip begun by a handler goes on playing.
      _isPlaying = false;
      Completed.Raise();
    }
  }
}

void SpriteAnimator::Show(int64_t frame) {
  const SpriteClip& clip = clips[_clip];
  _frame = frame;
  const int64_t index = frame % std::ssize(clip.frames);
  if (_renderer) _renderer->SetSprite(clip.frames[index]);
  for (const SpriteClip::FrameEvent& event : clip.events) {
    if (event.frame == index) FrameReached.Raise(event);
  }
}

}  // namespace tidewheel
