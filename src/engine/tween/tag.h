#pragma once

#include <concepts>
#include <string>
#include <string_view>

#include "engine/base/ref.h"

namespace tidewheel {

// The object that a tween writes to. Once it is gone, or if it never was there, nothing is written.
class TweenTarget {
 public:
  TweenTarget() = default;
  TweenTarget(const Tracked& object) : _life(object.GetLife()) {}
  template <class T>
  TweenTarget(const Ref<T>& object) : _life(object.GetLife()) {}

  bool IsGone() const { return _life.IsOver(); }
  friend bool operator==(const TweenTarget&, const TweenTarget&) = default;

 private:
  Tracked::Life _life;
};

// What tweens are found by: a text or an object. An empty text, or an object that was never set, is no tag.
class TweenTag {
 public:
  TweenTag() = default;
  template <std::convertible_to<std::string_view> Text>
  TweenTag(const Text& text) : _text(std::string_view(text)) {}
  template <std::convertible_to<TweenTarget> Object>
  TweenTag(const Object& object) : _object(object) {}

  bool IsEmpty() const { return _text.empty() && _object == TweenTarget(); }
  friend bool operator==(const TweenTag&, const TweenTag&) = default;

 private:
  std::string _text;
  TweenTarget _object;
};

}  // namespace tidewheel
