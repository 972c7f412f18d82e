#pragma once

#include <memory>
#include <vector>

#include "engine/base/list.h"
#include "engine/stream/subscription.h"

namespace tidewheel {

class ReceiverList;

// Who receives from a stream: a subscriber's function, or one step of an operator. It is live until its
// handle goes, its stream completes, or nobody is left who could send to it; then it lets go of its function.
class Receiver : public Link, public Counted {
 public:
  void End();
  bool HasEnded() const { return _ended; }
  // The last notice, then the end.
  void Complete();

  // Ends the other one with this one: at once, if this has ended.
  void Own(Subscription other);
  void EndWith(Scope& scope);

  void AddSender() { ++_senders; }
  void RemoveSender() {
    if (--_senders == 0) End();
  }

  static int LiveCount() { return _live; }

 protected:
  Receiver() { ++_live; }

  virtual void Completed() {}
  // Lets go of the function, if that is still there. Never called while it runs.
  virtual void Clear() = 0;

  // Runs a part of the function, in the scope that was current at the making. Its failure is logged. Once
  // that scope has ended, so has this.
  template <class F>
  void Run(const F& call) {
    if (_ended) return;
    if (_scope->HasEnded()) return End();
    RunNow(call);
  }
  // The same, whatever has ended.
  template <class F>
  void RunNow(const F& call) {
    Shared<Receiver> keep(*this);
    Scope::Enter enter(*_scope);
    ++_running;
    try {
      call();
    } catch (...) {
      LogFailure();
    }
    if (--_running == 0 && _ended) Clear();
  }

 private:
  friend class ReceiverList;

  void LetGo();
  void LogFailure() const;

  static inline int _live = 0;

  ScopeRef _scope;
  ReceiverList* _list = nullptr;
  Shared<Receiver> _self;  // while it is in a list
  std::vector<Subscription> _owned;
  std::unique_ptr<CancelCallback> _onScopeEnd;
  uint32_t _senders = 0;
  uint32_t _running = 0;
  bool _ended = false;
};

// The receivers of one source, in the order of adding. They may come and go while they are being told.
class ReceiverList {
 public:
  ReceiverList() = default;
  ReceiverList(const ReceiverList&) = delete;

  void Add(Receiver& receiver);
  Receiver* Last() const { return _members.Last(); }

  // Ends all.
  void Clear();
  // Ends all, and from now on takes no more.
  void Close();
  bool IsClosed() const { return _closed; }

  // Keeps the places of members that leave until it goes.
  class Walk {
   public:
    explicit Walk(ReceiverList& list) : _list(list) { ++_list._walks; }
    Walk(const Walk&) = delete;
    ~Walk() {
      if (--_list._walks == 0 && _list._hasLeavers) _list.DropLeavers();
    }

   private:
    ReceiverList& _list;
  };

  // Calls `tell` for each up to `last`, while it returns true. Those that are added meanwhile are left out.
  template <class F>
  void ForEach(const F& tell) {
    Walk walk(*this);
    if (Receiver* last = Last()) ForEachUpTo(*last, tell);
  }
  // The same, up to one that was the last at some time since the current walk began.
  template <class F>
  void ForEachUpTo(const Receiver& last, const F& tell) {
    for (Receiver* each = _members.First(); tell(*each) && each != &last;) each = _members.After(*each);
  }

 private:
  friend class Receiver;
  void Remove(Receiver& receiver);
  static void Drop(Receiver& receiver);
  void DropLeavers();

  List<Receiver> _members;
  uint32_t _walks = 0;
  bool _hasLeavers = false;
  bool _closed = false;
};

}  // namespace tidewheel
