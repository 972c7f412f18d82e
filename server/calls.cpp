/*
 * Finds the handler for a call by its method, path and, where an entry has one, action. Entries
 * are tried in the order they were added, and the first that fits answers.
 */
#include "server/calls.h"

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

void Calls::Add(std::string_view call, Handler handler) {
  Entry entry{.handler = handler};
  // With only two words the action stays empty, and Run then doesn't look at `perform`.
  std::istringstream(std::string(call)) >> entry.method >> entry.path >> entry.action;
  _entries.push_back(std::move(entry));
}

Json Calls::Run(Casino& casino, const Call& call) const {
  for (const Entry& entry : _entries) {
    if (call.method != entry.method || !Matches(call.path, entry.path)) continue;
    if (entry.action.empty() || call.Field("perform") == entry.action) return entry.handler(casino, call);
  }
  throw Refusal(404, "no such call: " + call.method + " " + call.path);
}

}  // namespace tidewheel::server
