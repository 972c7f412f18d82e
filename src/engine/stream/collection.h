#pragma once

#include <vector>

#include "engine/stream/property.h"

namespace tidewheel {

enum class ChangeKind { Added, Removed, Replaced, Moved, Reset };

// The items of a collection and those who follow its changes. A change made while another is being told waits
// until everyone has got that one.
template <class Items, class Change>
class CollectionHub final : public Hub<Change> {
 public:
  Items items;

  bool IsClosed() const { return this->_receivers.IsClosed(); }

  void Tell(Change change) {
    if (Receiver* last = this->_receivers.Last()) {
      _untold.push_back({std::move(change), last});
      TellAfter([] {});
    }
  }

  void ConnectWithCurrent(const Sink<Change>& out) {
    if (IsClosed()) return;
    this->Connect(out);
    TellAfter([&] {
      Items now = items;
      for (size_t i = 0; i < now.size() && !out.HasEnded(); ++i) out.Send(Change::AddedAt(now, i));
    });
  }

 private:
  struct Untold {
    Change change;
    Receiver* last;  // whoever subscribed later has seen its outcome
  };

  template <class F>
  void TellAfter(const F& first) {
    Shared<CollectionHub> keep(*this);
    ReceiverList::Walk walk(this->_receivers);  // each `last` stays in its place
    bool isOutermost = !std::exchange(_isTelling, true);
    first();
    if (!isOutermost) return;
    for (size_t i = 0; i < _untold.size(); ++i) {
      Untold next = std::move(_untold[i]);
      this->_receivers.ForEachUpTo(*next.last, [&](Receiver& each) {
        static_cast<TypedReceiver<Change>&>(each).Receive(next.change);
        return true;
      });
    }
    _untold.clear();
    _isTelling = false;
  }

  std::vector<Untold> _untold;
  bool _isTelling = false;
};

// Base of the observable collections.
//
// Subscribers get the changes in the order in which they were made, each before the next, also those that one
// of them makes meanwhile: whoever applies them one by one ends with the same items. Until then, what they
// read here may be ahead of what they were told.
template <class Items, class Change>
class Collection {
 public:
  const Items& Current() const { return _hub->items; }
  // The items that are there now, each as added, then each change.
  Stream<Change> Values() const {
    return Stream<Change>([hub = _hub](const Sink<Change>& out) { hub->ConnectWithCurrent(out); });
  }
  // Only the changes.
  Stream<Change> Changes() const { return Stream<Change>(Shared<Source<Change>>(_hub)); }

  // How many there are; told after the change.
  const ReadOnlyProperty<int>& Count() const { return _count; }

 protected:
  Collection() : _hub(*new CollectionHub<Items, Change>) {}
  ~Collection() { _hub->Close(); }

  Items& Mutable() { return _hub->items; }
  void Tell(Change change) {
    auto hub = _hub;
    hub->Tell(std::move(change));
    // A subscriber may have destroyed this.
    if (!hub->IsClosed()) _count.Set(static_cast<int>(hub->items.size()));
  }

 private:
  Shared<CollectionHub<Items, Change>> _hub;
  Property<int> _count;
};

}  // namespace tidewheel
