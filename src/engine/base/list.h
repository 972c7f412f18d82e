#pragma once

namespace tidewheel {

// A place in an intrusive list. Leaves its list when it goes.
class Link {
 public:
  Link() = default;
  Link(const Link&) = delete;
  Link& operator=(const Link&) = delete;
  ~Link() { Unlink(); }

  bool IsLinked() const { return _next; }
  void Unlink() {
    if (!_next) return;
    _previous->_next = _next;
    _next->_previous = _previous;
    _previous = _next = nullptr;
  }

 private:
  template <class>
  friend class List;
  Link* _previous = nullptr;
  Link* _next = nullptr;
};

// An intrusive list in the order of adding. T derives from Link; the list owns nothing. Members may leave, or
// end, at any time: walk a list that may change by taking the first until none is left.
template <class T>
class List {
 public:
  List() = default;
  List(const List&) = delete;
  List& operator=(const List&) = delete;
  ~List() {
    while (!IsEmpty()) First()->Link::Unlink();
    _head._next = nullptr;
  }

  bool IsEmpty() const { return !_head._next || _head._next == &_head; }
  T* First() const { return IsEmpty() ? nullptr : static_cast<T*>(_head._next); }
  T* Last() const { return IsEmpty() ? nullptr : static_cast<T*>(_head._previous); }
  T* After(const T& member) const {
    Link* next = static_cast<const Link&>(member)._next;
    return next == &_head ? nullptr : static_cast<T*>(next);
  }

  void Add(T& member) {
    Link& link = member;
    link.Unlink();
    if (!_head._next) Clear();
    link._previous = _head._previous;
    link._next = &_head;
    _head._previous->_next = &link;
    _head._previous = &link;
  }

  // Puts all members of the other list behind the own ones.
  void Take(List& other) {
    if (other.IsEmpty()) return;
    if (!_head._next) Clear();
    _head._previous->_next = other._head._next;
    other._head._next->_previous = _head._previous;
    other._head._previous->_next = &_head;
    _head._previous = other._head._previous;
    other.Clear();
  }

 private:
  void Clear() { _head._next = _head._previous = &_head; }

  Link _head;  // points to itself once something has been added
};

}  // namespace tidewheel
