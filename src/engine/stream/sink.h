#pragma once

#include <functional>
#include <optional>

#include "engine/stream/call.h"
#include "engine/stream/receiver.h"

namespace tidewheel {

template <class T>
class Stream;

template <class T>
class TypedReceiver : public Receiver {
 public:
  virtual void Receive(const T& value) = 0;
};

template <class T, class F, class C>
class FunctionReceiver final : public TypedReceiver<T> {
 public:
  FunctionReceiver(F next, C completed) : _functions({std::move(next), std::move(completed)}) {}

  void Receive(const T& value) override {
    this->Run([&] { _functions->next(value); });
  }

 private:
  void Completed() override { _functions->completed(); }
  void Clear() override { _functions.reset(); }

  struct Functions {
    F next;
    [[no_unique_address]] C completed;
  };
  std::optional<Functions> _functions;
};

// The way to one subscriber, for whoever makes a stream's values. When its last copy goes, the subscription
// ends without having completed.
template <class T>
class Sink {
 public:
  explicit Sink(TypedReceiver<T>& receiver) : _receiver(receiver) { receiver.AddSender(); }
  Sink(const Sink& other) : Sink(*other._receiver) {}
  Sink& operator=(const Sink&) = delete;
  ~Sink() { _receiver->RemoveSender(); }

  void Send(const T& value) const { _receiver->Receive(value); }
  void Complete() const { _receiver->Complete(); }

  // The subscriber has gone, or the stream has completed.
  bool HasEnded() const { return _receiver->HasEnded(); }
  // Runs this when that happens: at once, if it has.
  void AtEnd(std::function<void()> run) const { _receiver->Own(Subscription::AtEnd(std::move(run))); }

  // Receives from another stream on the subscriber's behalf, for as long as that is there.
  template <class U, class F, class C>
  void Follow(const Stream<U>& source, F next, C completed) const {
    source.Begin(std::move(next), std::move(completed),
                 [this](Subscription step) { _receiver->Own(std::move(step)); });
  }
  // The same, and completes with the other stream.
  template <class U, class F>
  void Follow(const Stream<U>& source, F next) const {
    Follow(source, std::move(next), [out = *this] { out.Complete(); });
  }

  TypedReceiver<T>& GetReceiver() const { return *_receiver; }

 private:
  Shared<TypedReceiver<T>> _receiver;
};

// What stands behind a stream, for all of its subscribers.
template <class T>
class Source : public Counted {
 public:
  // May send at once.
  virtual void Connect(const Sink<T>& out) = 0;
};

}  // namespace tidewheel
