#pragma once

#include "engine/task/handler.h"

namespace tidewheel::slots {

// Puts a scene back when a show ends: at its end, when a step fails, and when it is broken off. The first
// thing that the task of the show declares:
//
//   const PutBack after(*this, [this] { window->SetActive(false); });
class PutBack {
 public:
  // Once the owner is gone, there is nothing to put back.
  template <class F>
  PutBack(const Scoped& owner, F putBack) : _putBack(owner, std::move(putBack)) {}
  template <class F>
  explicit PutBack(F putBack) : _putBack(std::move(putBack)) {}
  PutBack(const PutBack&) = delete;
  ~PutBack() { _putBack().Forget(); }

 private:
  Handler<void()> _putBack;
};

}  // namespace tidewheel::slots
