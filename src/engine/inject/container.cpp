#include "engine/inject/container.h"

#include <cxxabi.h>

#include <cstdlib>
#include <stdexcept>

#include "engine/base/log.h"

namespace tidewheel {

std::string TypeName(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, decltype(&std::free)> text(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &std::free);
  return text ? text.get() : type.name();
}

Container::Container(Container* parent) : _parent(parent) {
  if (!parent) return;
  for (const Entry& entry : parent->_entries) {
    if (!entry.intoChildren) continue;
    Entry& own = Add(*entry.type, entry.make);
    own.atStart = entry.atStart;
    own.eachTime = entry.eachTime;
    own.intoChildren = true;
    for (const auto& contract : entry.contracts) AddContract(own, contract.mark, contract.cast);
  }
}

Container::~Container() { End(); }

Container::Entry& Container::Add(const std::type_info& type, std::function<Made(Container&)> make) {
  Entry& entry = _entries.emplace_back();
  entry.type = &type;
  entry.make = std::move(make);
  return entry;
}

void Container::AddContract(Entry& entry, TypeMark mark, void* (*cast)(void*)) {
  entry.contracts.push_back({mark, cast});
  _contracts[mark].push_back({&entry, cast});
}

void Container::Start() {
  // Services bound while others are made take part too.
  for (size_t i = 0; i < _entries.size(); ++i) {
    Entry& entry = _entries[i];
    if (entry.atStart && !IsShadowed(entry)) Resolve(entry);
  }
  _started = true;
  std::vector<Made> made;
  for (Entry& entry : _entries) {
    for (const Made& each : _made) {
      if (each.object == entry.shared && each.initializable) made.push_back(each);
    }
  }
  for (const Made& each : made) {
    try {
      each.initializable->Initialize();
    } catch (...) {
      LogError("Container", "a service failed to initialise: {}",
               tidewheel::Describe(std::current_exception()));
    }
  }
}

void Container::End() {
  if (_ended) return;
  _ended = true;
  for (size_t i = _made.size(); i-- > 0;) {
    try {
      if (_made[i].disposable) _made[i].disposable->Dispose();
    } catch (...) {
      LogError("Container", "a service failed to dispose: {}", tidewheel::Describe(std::current_exception()));
    }
  }
  for (size_t i = _made.size(); i-- > 0;) {
    if (_made[i].scoped) _made[i].scoped->EndScope();
  }
  while (!_made.empty()) {
    Made last = std::move(_made.back());
    _made.pop_back();
    if (last.destroy) last.destroy();
  }
}

bool Container::IsShadowed(const Entry& entry) const {
  if (!entry.ifMissing) return false;
  for (const auto& contract : entry.contracts) {
    if (Lookup(contract.mark, nullptr).entry != &entry) return true;
  }
  return false;
}

Container::Found Container::Lookup(TypeMark contract, TypeMark receiver) const {
  auto found = _contracts.find(contract);
  Found spare;
  if (found != _contracts.end()) {
    Found best;
    for (const Found& each : found->second) {
      if (each.entry->receiver && each.entry->receiver != receiver) continue;
      if (each.entry->ifMissing) {
        spare = each;
      } else if (!best.entry || !best.entry->receiver || each.entry->receiver) {
        best = each;
      }
    }
    if (best.entry) return best;
  }
  return spare;
}

void* Container::Find(TypeMark contract, const std::type_info& type, TypeMark receiver, bool must) {
  Found spare;
  Container* spareOwner = nullptr;
  for (Container* container = this; container; container = container->_parent) {
    Found found = container->Lookup(contract, receiver);
    if (!found.entry) continue;
    if (found.entry->ifMissing) {
      if (!spare.entry) spare = found, spareOwner = container;
      continue;
    }
    return found.cast(container->Resolve(*found.entry));
  }
  if (spare.entry) return spare.cast(spareOwner->Resolve(*spare.entry));
  if (must) throw std::runtime_error("nothing is bound as " + TypeName(type));
  return nullptr;
}

std::vector<void*> Container::All(TypeMark contract) {
  std::vector<void*> all;
  if (_parent) all = _parent->All(contract);
  auto found = _contracts.find(contract);
  if (found == _contracts.end()) return all;
  for (const Found& each : std::vector(found->second)) {
    if (!each.entry->receiver && !IsShadowed(*each.entry)) all.push_back(each.cast(Resolve(*each.entry)));
  }
  return all;
}

bool Container::Has(TypeMark contract) const {
  return Lookup(contract, nullptr).entry || (_parent && _parent->Has(contract));
}

void* Container::Resolve(Entry& entry) {
  if (entry.shared) return entry.shared;
  if (entry.making) throw std::runtime_error("needs itself, by what it needs: " + TypeName(*entry.type));
  entry.making = true;
  Made made;
  try {
    made = entry.make(*this);
  } catch (const std::exception& e) {
    entry.making = false;
    throw std::runtime_error(TypeName(*entry.type) + ": " + e.what());
  }
  entry.making = false;
  if (!made.object) throw std::runtime_error("there is no " + TypeName(*entry.type));
  if (!entry.eachTime) entry.shared = made.object;
  _made.push_back(std::move(made));
  return _made.back().object;
}

}  // namespace tidewheel
