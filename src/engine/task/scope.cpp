#include "engine/task/scope.h"

#include "engine/base/type_name.h"
#include "engine/task/task.h"

namespace tidewheel {

Scope::Scope(const Scoped* owner) : _owner(owner) {}
Scope::~Scope() = default;

Scope& Scope::Root() {
  static ScopeRef& root = *new ScopeRef(*new Scope(nullptr));  // never freed: its tasks may never end
  return *root;
}

void Scope::End() {
  ScopeRef keep(*this);
  _ended = true;
  // A task that goes on here may end the scope once more, and then expect that all others have ended.
  while (RunningTask* task = _waiting.Last()) task->CancelInnermostWait();
  if (_source) _source->Cancel();
  _owner = nullptr;
}

CancelToken Scope::Token() {
  if (!_source) {
    _source = std::make_unique<CancelSource>();
    if (_ended) _source->Cancel();
  }
  return _source->Token();
}

std::string Scope::Name() const {
  if (_owner) return _owner->LogName();
  return _ended ? "ended" : "App";
}

Scoped::~Scoped() {
  if (!_scope) return;
  _scope->End();
  _scope->Release();
}

Scope& Scoped::MakeScope() const {
  _scope = new Scope(this);
  ++_scope->_references;
  return *_scope;
}

void Scoped::EndScope() { GetScope().End(); }

std::string Scoped::LogName() const {
  std::string name = TypeName(typeid(*this));
  size_t space = name.rfind("::");
  return space == std::string::npos ? name : name.substr(space + 2);
}

}  // namespace tidewheel
