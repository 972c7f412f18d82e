/*
 * Finds, makes and ends services. A request picks an entry by contract and receiver, here or in a
 * parent, and the container that owns the entry resolves it: it hands out the living shared object
 * or makes one, which asks for its own dependencies the same way. Made objects are kept in the
 * order in which their construction finished, so going backwards ends a service before those its
 * constructor needed. Start makes first and initialises afterwards; End stops the making, but
 * shared objects that still live can be had.
 */
#include "engine/inject/container.h"

#include <algorithm>

#include "engine/task/guard.h"

namespace tidewheel {
namespace {

// Has a type of its own so that Make passes it on unchanged: its message already names the whole
// way round.
class CircleError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Runs a step of a service in its own scope. Its failure is logged.
template <class Run>
void Guarded(Scoped* service, const char* what, Run run) {
  Scope::Enter enter(service ? service->GetScope() : Scope::Root());
  try {
    run();
  } catch (...) {
    LogFailure(service ? service->LogName() : "Container", what);
  }
}

}  // namespace

// The services that are being made right now, each for the one before, in whatever containers.
struct Container::Making {
  // Links itself in and, also when a constructor throws, out again. The list has no lock and
  // serves all containers, so services are made on one thread at a time.
  explicit Making(const Entry& entry) : entry(entry), outer(std::exchange(innermost, this)) {}
  ~Making() { innermost = outer; }

  const Entry& entry;
  Making* outer;
  static inline Making* innermost = nullptr;
};

Container::Container(Container* parent) : _parent(parent) {
  if (!parent) return;
  for (const Entry& entry : parent->_entries) {
    if (!entry.intoChildren) continue;
    Entry& own = _entries.emplace_back(entry);
    own.index = _entries.size();
    // Without this the child would hand out the parent's object instead of making its own.
    own.shared = nullptr;
    for (const auto& contract : own.contracts) _contracts[contract.mark].push_back({&own, contract.cast});
  }
}

Container::~Container() {
  End();
  // They stay in the list, so that whoever asks for one in a destructor learns that it is gone.
  for (size_t i = _made.size(); i-- > 0;) {
    if (_made[i].destroy) _made[i].destroy(_made[i].object);
  }
}

Container::Entry& Container::Add(const std::type_info& type, std::function<Made(Container&)> make) {
  Entry& entry = _entries.emplace_back();
  entry.type = &type;
  entry.make = std::move(make);
  entry.index = _entries.size();
  return entry;
}

// Kept twice: the entry's list serves IsShadowed and the copies for children, the map serves
// lookups.
void Container::AddContract(Entry& entry, TypeMark mark, void* (*cast)(void*)) {
  entry.contracts.push_back({mark, cast});
  _contracts[mark].push_back({&entry, cast});
}

void Container::Start() {
  if (_started || _ended) return;
  // Services bound while others are made take part too.
  for (size_t i = 0; i < _entries.size(); ++i) {
    Entry& entry = _entries[i];
    if (!entry.atStart || IsShadowed(entry)) continue;
    Guarded(nullptr, "a service that is made at the start", [&] { Resolve(entry); });
  }
  // Set only now, or Resolve would initialise services while others are still to be made.
  _started = true;
  std::vector<Made*> made;
  for (Made& each : _made) made.push_back(&each);
  // Dependencies are constructed first: if A is bound before B and needs it, B is made first, yet
  // A is initialised first.
  std::ranges::stable_sort(made, {}, [](Made* each) { return each->entry->index; });
  for (Made* each : made) Initialize(*each);
}

void Container::Initialize(Made& made) {
  // Marked before it runs, so an Initialize that throws isn't tried again.
  if (!made.initializable || std::exchange(made.initialized, true)) return;
  Guarded(made.scoped, "initialising", [&] { made.initializable->Initialize(); });
}

void Container::End() {
  if (std::exchange(_ended, true)) return;
  for (size_t i = _made.size(); i-- > 0;) {
    Made& each = _made[i];
    if (each.disposable && !each.IsGone())
      Guarded(each.scoped, "disposing", [&] { each.disposable->Dispose(); });
  }
  // A second pass, so that no scope ends here before all have been disposed. What lives elsewhere
  // keeps its scope.
  for (size_t i = _made.size(); i-- > 0;) {
    if (_made[i].destroy && _made[i].scoped) _made[i].scoped->EndScope();
  }
}

bool Container::IsShadowed(const Entry& entry) const {
  return entry.ifMissing && std::ranges::any_of(entry.contracts, [&](const auto& contract) {
           return Lookup(contract.mark, nullptr).entry != &entry;
         });
}

Container::Found Container::Lookup(TypeMark contract, TypeMark receiver) const {
  auto found = _contracts.find(contract);
  if (found == _contracts.end()) return {};
  Found best;
  // One for this very receiver beats a general one, and that beats a spare. Among equals the later
  // wins: ranks 2, 3, 2 give the second, ranks 2, 2 the last.
  auto rank = [](const Found& each) { return each.entry->ifMissing ? 1 : each.entry->receiver ? 3 : 2; };
  for (const Found& each : found->second) {
    if (each.entry->IsFor(receiver) && (!best.entry || rank(each) >= rank(best))) best = each;
  }
  return best;
}

Container::Service Container::Find(TypeMark contract, TypeMark receiver) {
  if (contract == &typeMark<Container>) return {this, {}};
  auto take = [](Container& owner, const Found& found) -> Service {
    const Made& made = owner.Resolve(*found.entry);
    return {found.cast(made.object), made.life};
  };
  Found spare;
  Container* spareOwner = nullptr;
  for (Container* container = this; container; container = container->_parent) {
    Found found = container->Lookup(contract, receiver);
    if (!found.entry) continue;
    // A spare gives way even to a parent's ordinary binding; the nearest spare is taken when no
    // container has one.
    if (!found.entry->ifMissing) return take(*container, found);
    if (!spare.entry) spare = found, spareOwner = container;
  }
  return spare.entry ? take(*spareOwner, spare) : Service();
}

Container::Service Container::Get(TypeMark contract, const std::type_info& type, TypeMark receiver) {
  Service found = Find(contract, receiver);
  if (!found.object) throw std::runtime_error("nothing is bound as " + TypeName(type));
  return found;
}

void Container::AddAll(TypeMark contract, TypeMark receiver, bool forChild, std::vector<void*>& all) {
  if (_parent) _parent->AddAll(contract, receiver, true, all);
  auto found = _contracts.find(contract);
  if (found == _contracts.end()) return;
  // Goes through a copy, since resolving may bind more and make the vector grow.
  for (const Found& each : std::vector(found->second)) {
    bool childHasOwn = forChild && each.entry->intoChildren;
    if (each.entry->IsFor(receiver) && !IsShadowed(*each.entry) && !childHasOwn)
      all.push_back(each.cast(Resolve(*each.entry).object));
  }
}

bool Container::Has(TypeMark contract) const {
  return Lookup(contract, nullptr).entry || (_parent && _parent->Has(contract));
}

const Container::Made& Container::Resolve(Entry& entry) {
  if (entry.shared && !entry.shared->IsGone()) return *entry.shared;
  if (_ended)
    throw std::runtime_error(TypeName(*entry.type) + " is asked for after the end of its container");
  Made made = Make(entry);
  made.entry = &entry;
  Made& kept = _made.emplace_back(std::move(made));
  // Shared before it is initialised, so that an Initialize which asks for this service gets this
  // object and not a second one.
  if (!entry.eachTime) entry.shared = &kept;
  if (_started) Initialize(kept);
  return kept;
}

Container::Made Container::Make(Entry& entry) {
  std::string way;
  // Goes from the innermost outwards and puts each name in front: with A needing B and B needing
  // A, the message reads "A needs B needs A again".
  for (Making* each = Making::innermost; each; each = each->outer) {
    way = TypeName(*each->entry.type) + " needs " + way;
    if (&each->entry == &entry)
      throw CircleError(way + TypeName(*entry.type) + " again: one of them has to take a Lazy");
  }
  Making making(entry);
  // What a constructor subscribes to or starts belongs to nobody else; the service has its own scope later.
  Scope::Enter enter(Scope::Root());
  try {
    Made made = entry.make(*this);
    if (!made.object) throw std::runtime_error("it isn't there");
    return made;
  } catch (const CircleError&) {
    throw;
  } catch (const std::exception& e) {
    throw std::runtime_error(TypeName(*entry.type) + ": " + e.what());
  }
}

}  // namespace tidewheel
