/*
 * Ends receivers and takes them out of their list. Ending and completing both set _ended first, so
 * whichever comes first is the one that lets go, and only completing runs Completed. A list owns
 * its members through their _self; during a walk leavers stay linked, and DropLeavers takes them
 * out.
 */
#include "engine/stream/receiver.h"

#include "engine/task/guard.h"

namespace tidewheel {

void Receiver::End() {
  if (_ended) return;
  _ended = true;
  LetGo();
}

void Receiver::Complete() {
  if (_ended) return;
  Shared<Receiver> keep(*this);
  _ended = true;
  if (!_scope->HasEnded()) RunNow([this] { Completed(); });
  LetGo();
}

void Receiver::LetGo() {
  // Leaving the list gives up its share, which may be the last, while members are still used
  // below.
  Shared<Receiver> keep(*this);
  --_live;
  if (_list) _list->Remove(*this);
  _onScopeEnd = nullptr;
  std::exchange(_owned, {}).clear();
  if (_running == 0) Clear();
}

void Receiver::Own(Subscription other) {
  if (!_ended) _owned.push_back(std::move(other));
}

void Receiver::EndWith(Scope& scope) {
  if (_ended) return;
  if (scope.HasEnded()) return End();
  _onScopeEnd = scope.Token().OnCancel([self = Shared<Receiver>(*this)] { self->End(); });
}

void Receiver::LogFailure() const { tidewheel::LogFailure(_scope->Name(), "a subscriber"); }

void ReceiverList::Add(Receiver& receiver) {
  if (_closed || receiver._ended) return;
  _members.Add(receiver);
  receiver._list = this;
  receiver._self = Shared<Receiver>(receiver);
  receiver.AddSender();
}

void ReceiverList::Clear() {
  ForEach([](Receiver& each) {
    each.End();
    return true;
  });
}

void ReceiverList::Close() {
  _closed = true;
  Clear();
}

void ReceiverList::Remove(Receiver& receiver) {
  if (_walks == 0) {
    Drop(receiver);
  } else {
    _hasLeavers = true;
  }
}

void ReceiverList::DropLeavers() {
  _hasLeavers = false;
  for (Receiver* each = _members.First(); each;) {
    // Fetched first, because dropping unlinks the receiver and may delete it.
    Receiver* next = _members.After(*each);
    if (each->_ended) Drop(*each);
    each = next;
  }
}

void ReceiverList::Drop(Receiver& receiver) {
  receiver.Unlink();
  receiver._list = nullptr;
  // Keeps the receiver alive until RemoveSender has returned.
  Shared<Receiver> last = std::exchange(receiver._self, {});
  receiver.RemoveSender();
}

}  // namespace tidewheel
