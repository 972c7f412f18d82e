/*
 * Plays a note's whole life in one coroutine, which ends by destroying its object.
 */
#include "engine/lists/notification.h"

#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel {

Task<> Notification::ShowAsync() {
  constexpr double turning = 0.25;
  Object& note = GetObject();
  const Vector3 whole = note.LocalScale(), flat{whole.x, 0, whole.z};
  note.SetLocalScale(flat);
  TweenScale(note, whole, turning);
  // The opening isn't awaited, so its quarter of a second counts towards `seconds`: with 5, the
  // note is whole for 4.75.
  co_await Seconds(seconds);
  TweenSize(note, Vector2(note.Size().x, 0), turning);
  co_await TweenScale(note, flat, turning);
  note.Destroy();
}

}  // namespace tidewheel
