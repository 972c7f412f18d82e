#include "engine/base/ref.h"

#include <vector>

namespace tidewheel {
namespace {

// Slot 0 is never given out: it is always over. The tables live as long as the process, since objects with
// static storage may be tracked too.
struct Lives {
  std::vector<uint32_t> generations{1};
  std::vector<uint32_t> free;
};

Lives& TheLives() {
  static Lives* lives = new Lives;
  return *lives;
}

}  // namespace

Tracked::Tracked() {
  Lives& lives = TheLives();
  if (lives.free.empty()) {
    _slot = static_cast<uint32_t>(lives.generations.size());
    lives.generations.push_back(0);
    _generations = lives.generations.data();
  } else {
    _slot = lives.free.back();
    lives.free.pop_back();
  }
}

Tracked::~Tracked() { EndLife(); }

void Tracked::EndLife() {
  if (_slot == 0) return;
  Lives& lives = TheLives();
  ++lives.generations[_slot];
  lives.free.push_back(_slot);
  _slot = 0;
}

Tracked::Life Tracked::GetLife() const { return {_slot, _slot == 0 ? 0 : _generations[_slot]}; }

}  // namespace tidewheel
