#pragma once

#include <memory>
#include <vector>

#include "engine/stream/subject.h"

namespace tidewheel {

// A value and those who follow its changes.
template <class T>
class PropertyHub final : public Hub<T> {
 public:
  PropertyHub(T value, bool isSet) : _value(std::make_unique<T>(std::move(value))), _isSet(isSet) {}

  const T& Current() const { return *_value; }

  void Set(T value, bool always) {
    if (_isSet && !always && IsSame(*_value, value)) return;
    Shared<PropertyHub> keep(*this);
    _isSet = true;
    if (_tellings == 0) {
      *_value = std::move(value);
    } else {
      _toldStill.push_back(std::exchange(_value, std::make_unique<T>(std::move(value))));
    }
    Telling telling(*this);
    uint32_t change = ++_changes;
    const T& current = *_value;
    this->_receivers.ForEach([&](Receiver& each) {
      static_cast<TypedReceiver<T>&>(each).Receive(current);
      return change == _changes;
    });
  }

  void ConnectWithCurrent(const Sink<T>& out) {
    if (this->_receivers.IsClosed()) return;
    Telling telling(*this);
    bool completed = this->HasCompleted();
    if (!completed) this->Connect(out);  // first, so that it also hears of what it sets itself
    if (_isSet) out.Send(*_value);
    if (completed) out.Complete();
  }

 private:
  // Values stay in their place until nobody is being told of them any more.
  class Telling {
   public:
    explicit Telling(PropertyHub& hub) : _hub(hub) { ++hub._tellings; }
    ~Telling() {
      if (--_hub._tellings == 0 && !_hub._toldStill.empty()) std::exchange(_hub._toldStill, {}).clear();
    }

   private:
    PropertyHub& _hub;
  };

  std::unique_ptr<T> _value;
  std::vector<std::unique_ptr<T>> _toldStill;
  uint32_t _tellings = 0;
  uint32_t _changes = 0;
  bool _isSet;
};

// A value that others may watch. What is the same as before is no change; see IsSame.
//
// Its subscribers are called in the order of subscribing. If one of them sets it, all are told at once, and
// the rest never hear of the value before: the last that each gets is the current one.
template <class T>
class ReadOnlyProperty {
 public:
  // Follows the stream for as long as it lives, whatever scope made it. Until the first value comes, it reads
  // as the empty value, and subscribers hear nothing.
  explicit ReadOnlyProperty(const Stream<T>& source) : ReadOnlyProperty(T(), false) { Follow(source); }
  // The same, with a value to begin with.
  ReadOnlyProperty(const Stream<T>& source, T first) : ReadOnlyProperty(std::move(first), true) {
    Follow(source);
  }
  ReadOnlyProperty(const ReadOnlyProperty&) = delete;
  ~ReadOnlyProperty() { _hub->Close(); }

  const T& Current() const { return _hub->Current(); }
  // The current value, then each change.
  Stream<T> Values() const {
    return Stream<T>([hub = _hub](const Sink<T>& out) { hub->ConnectWithCurrent(out); });
  }
  // Only the changes.
  Stream<T> Changes() const { return Stream<T>(Shared<Source<T>>(_hub)); }

 protected:
  ReadOnlyProperty(T value, bool isSet) : _hub(*new PropertyHub<T>(std::move(value), isSet)) {}

  Shared<PropertyHub<T>> _hub;

 private:
  void Follow(const Stream<T>& source) {
    Scope::Enter enter(Scope::Root());
    source.Begin([hub = _hub](const T& value) { hub->Set(value, false); }, [hub = _hub] { hub->Complete(); },
                 [this](Subscription begun) { _source = std::move(begun); });
  }

  Subscription _source;
};

template <class T>
class Property : public ReadOnlyProperty<T> {
 public:
  explicit Property(T value = T()) : ReadOnlyProperty<T>(std::move(value), true) {}

  void Set(T value) { this->_hub->Set(std::move(value), false); }
  // Tells the subscribers even if the value is the same as before.
  void SetAndTell(T value) { this->_hub->Set(std::move(value), true); }
};

}  // namespace tidewheel
