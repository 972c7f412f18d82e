#include "server/base/features.h"

#include <algorithm>
#include <sstream>

namespace tidewheel::server {
namespace {

bool Matches(std::string_view path, std::string_view pattern) {
  size_t star = pattern.find('*');
  if (star == std::string_view::npos) return path == pattern;
  if (path.substr(0, star) != pattern.substr(0, star)) return false;
  path.remove_prefix(star);
  return Matches(path.substr(std::min(path.find('/'), path.size())), pattern.substr(star + 1));
}

}  // namespace

void Features::Add(std::string_view call, Handler handler) { Insert(call, std::move(handler), false); }
void Features::AddOpen(std::string_view call, Handler handler) { Insert(call, std::move(handler), true); }

void Features::Insert(std::string_view call, Handler handler, bool isOpen) {
  Entry entry{.handler = std::move(handler), .isOpen = isOpen};
  // A missing action stays empty, which Find takes as fitting any `perform`.
  std::istringstream(std::string(call)) >> entry.method >> entry.path >> entry.action;
  for (const Entry& other : _entries) {
    if (other.method != entry.method || other.path != entry.path || other.action != entry.action) continue;
    throw std::logic_error("two features answer " + std::string(call));
  }
  auto stars = [](const Entry& each) { return std::count(each.path.begin(), each.path.end(), '*'); };
  // Goes before the first entry with more stars, so equals stay in the order they were added. Of
  // two with the same path, one without an action that was added earlier takes the call first.
  auto place = std::find_if(_entries.begin(), _entries.end(),
                            [&](const Entry& other) { return stars(other) > stars(entry); });
  _entries.insert(place, std::move(entry));
}

const Features::Entry* Features::Find(const Call& call) const {
  for (const Entry& entry : _entries) {
    if (call.method != entry.method || !Matches(call.path, entry.path)) continue;
    if (entry.action.empty() || call.Field("perform") == entry.action) return &entry;
  }
  return nullptr;
}

std::vector<std::string> Features::Calls() const {
  std::vector<std::string> calls;
  for (const Entry& each : _entries) {
    calls.push_back(each.method + " " + each.path);
    if (!each.action.empty()) calls.back() += " " + each.action;
  }
  return calls;
}

Answer Features::Run(Casino& casino, const Call& call) const {
  const Entry* entry = Find(call);
  // Comes before the 404, so nobody gets a 401 even for an unknown call with a version.
  if (call.version && casino.player == nobody && !(entry && entry->isOpen)) {
    throw Refusal(401, "nobody has signed in", call.farewell);
  }
  if (!entry) throw Refusal(404, "no such call: " + call.method + " " + call.path);
  return entry->handler(casino, call);
}

void Features::Tell(Moment moment, Casino& casino, const Occasion& occasion) const {
  // A multimap keeps equal keys in the order they were added, and so the hooks act in that order.
  for (auto [hook, end] = _hooks.equal_range(moment); hook != end; ++hook) hook->second(casino, occasion);
}

const GameKind& Features::Kind(const std::string& name) const {
  const auto kind = _kinds.find(name);
  if (kind == _kinds.end()) throw std::runtime_error("there is no kind of game named " + name);
  return kind->second;
}

}  // namespace tidewheel::server
