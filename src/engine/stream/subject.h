#pragma once

#include "engine/stream/stream.h"

namespace tidewheel {

// A source that tells the same to all who are subscribed.
template <class T>
class Hub : public Source<T> {
 public:
  void Connect(const Sink<T>& out) override {
    if (_completed) {
      out.Complete();
    } else {
      _receivers.Add(out.GetReceiver());
    }
  }

  void Send(const T& value) {
    if (_completed) return;
    Shared<Hub> keep(*this);
    _receivers.ForEach([&](Receiver& each) {
      static_cast<TypedReceiver<T>&>(each).Receive(value);
      return true;
    });
  }
  void Complete() {
    Shared<Hub> keep(*this);
    _completed = true;
    _receivers.ForEach([](Receiver& each) {
      each.Complete();
      return true;
    });
  }
  // Ends all subscriptions, without completing them.
  void Clear() {
    Shared<Hub> keep(*this);
    _receivers.Clear();
  }
  // The same, and takes no more: its owner goes.
  void Close() {
    Shared<Hub> keep(*this);
    _receivers.Close();
  }

 protected:
  bool HasCompleted() const { return _completed; }

  ReceiverList _receivers;

 private:
  bool _completed = false;
};

// A stream that one sends into. Its subscriptions end with it.
template <class T>
class Subject : public Stream<T> {
 public:
  Subject() : Subject(*new Hub<T>) {}
  Subject(const Subject&) = delete;
  ~Subject() { _hub.Close(); }

  // Calls the subscribers in the order of subscribing; who subscribes meanwhile gets the next value. What one
  // of them sends goes out at once, before the rest have got the first.
  void Send(T value) { _hub.Send(value); }
  // Nothing comes any more; whoever subscribes from now on learns so at once.
  void Complete() { _hub.Complete(); }

  // Ends all subscriptions, without completing them.
  void Clear() { _hub.Clear(); }

 private:
  explicit Subject(Hub<T>& hub) : Stream<T>(Shared<Source<T>>(hub)), _hub(hub) {}
  Hub<T>& _hub;
};

class Signal : public Subject<Nothing> {
 public:
  void Send() { Subject::Send({}); }
};

}  // namespace tidewheel
