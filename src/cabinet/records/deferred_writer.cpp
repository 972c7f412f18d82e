#include "cabinet/records/deferred_writer.h"

#include "engine/base/log.h"
#include "engine/object/world.h"

namespace tidewheel::cabinet {

void PersistentDataCoroWriter::CommitWriteRequest(std::function<void()> write) {
  static Ref<PersistentDataCoroWriter> writer;
  if (!writer) writer = World::Get().Make("PersistentDataCoroWriter").Add<PersistentDataCoroWriter>();
  _waiting.push_back(std::move(write));
}

void PersistentDataCoroWriter::SaveAllRequestImm() {
  while (!_waiting.empty()) {
    std::function<void()> write = std::move(_waiting.front());
    _waiting.pop_front();
    try {
      write();
    } catch (...) {
      LogError("PersistentDataCoroWriter", "a write has failed: {}", Describe(std::current_exception()));
    }
  }
}

}  // namespace tidewheel::cabinet
