#pragma once

#include <deque>

#include "engine/object/world.h"
#include "engine/tween/tween.h"

namespace tidewheel::table {

// What lies on the table and is used again: a card, a chip. It has one motion at a time.
class Piece : public Component {
 public:
  // The one under way jumps to its end.
  Tween Move(const Tween& motion) {
    std::exchange(_motion, motion).Complete();
    return motion;
  }
  Tween Motion() const { return _motion; }

 private:
  Tween _motion;

  BOOST_DESCRIBE_CLASS(Piece, (Component), (), (), ())
};

// Pieces of one kind, hidden below `home` while they aren't used.
template <std::derived_from<Piece> T>
class Pool {
 public:
  Pool(Object& home, std::function<T&()> make, int initialSize) : _home(&home), _make(std::move(make)) {
    for (int i = 0; i < initialSize; ++i) Despawn(_make());
  }

  // The one that has waited longest, or a new one; shown, upright and at rest.
  T& Spawn() {
    if (_queue.empty()) return _make();
    T& piece = *_queue.front();
    _queue.pop_front();
    piece.GetObject().SetActive(true);
    return piece;
  }

  // Nothing happens to one that is here already.
  void Despawn(T& piece) {
    Object& object = piece.GetObject();
    if (!object.IsActive()) return;
    object.SetActive(false);
    piece.Motion().Kill();
    object.SetParent(_home.Get(), Object::Keep::LocalPlace);
    object.SetLocalRotation({});
    object.SetLocalScale({1, 1, 1});
    _queue.emplace_back(&piece);
  }

  // Those that wait; the others may still come back.
  void DestroyQueued() {
    for (const Ref<T>& piece : std::exchange(_queue, {})) piece->GetObject().Destroy();
  }

 private:
  Ref<Object> _home;
  std::function<T&()> _make;
  std::deque<Ref<T>> _queue;
};

}  // namespace tidewheel::table
