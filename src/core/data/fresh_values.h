#pragma once

#include <map>

#include "engine/task/waits.h"

namespace tidewheel::core {

// What the server has told, for as long as it needn't be asked again: a key is forgotten so many seconds of
// the game after each time that it was kept.
template <class Key, class Value>
class FreshValues : public Scoped {
 public:
  explicit FreshValues(double seconds) : _seconds(seconds) {}

  void Keep(const Key& key, Value value) {
    _values[key] = std::move(value);
    ForgetAsync(key).Forget();
  }
  // Good until the next wait; none when there is none.
  const Value* Find(const Key& key) const {
    auto kept = _values.find(key);
    return kept == _values.end() ? nullptr : &kept->second;
  }
  const std::map<Key, Value>& All() const { return _values; }

 private:
  Task<> ForgetAsync(Key key) {
    co_await Seconds(_seconds);
    _values.erase(key);
  }

  double _seconds;
  std::map<Key, Value> _values;
};

}  // namespace tidewheel::core
