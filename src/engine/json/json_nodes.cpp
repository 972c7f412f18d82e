/*
 * Gives the nodes behind JSON handles their memory and keeps the items of arrays and objects. A
 * Space cuts nodes out of a Block, whose count has one use for the Space and one for each node, so
 * the block goes back when all of them are done. A list's items begin right behind its node and
 * move elsewhere when they outgrow that room.
 */
#include "engine/json/json_nodes.h"

#include <algorithm>
#include <memory>
#include <mutex>
#include <new>
#include <utility>

namespace tidewheel {
namespace {

// Blocks of the usual size wait here for the next text: into memory fresh from the system, parsing has taken
// three times as long.
struct Spare {
  std::mutex mutex;
  void* first = nullptr;
  int count = 0;
};
Spare spare;
constexpr int mostSpare = 32;

}  // namespace

Json::Block* Json::Block::New(size_t size) {
  if (size == usualSize) {
    std::lock_guard lock(spare.mutex);
    if (spare.first) {
      Block* block = static_cast<Block*>(spare.first);
      spare.first = block->next;
      --spare.count;
      block->uses = 1;
      return block;
    }
  }
  return new (::operator new(size)) Block{1, size, nullptr};
}

void Json::Block::Delete() {
  if (size == usualSize) {
    std::lock_guard lock(spare.mutex);
    if (spare.count < mostSpare) {
      next = static_cast<Block*>(std::exchange(spare.first, this));
      ++spare.count;
      return;
    }
  }
  ::operator delete(this);
}

void* Json::Space::Take(size_t bytes, Block*& block) {
  bytes = (bytes + 7) / 8 * 8;
  // With a block size of 0 every request ends here. block then stays null, by which Delete knows
  // that the node has memory of its own.
  if (bytes > _blockSize / 8) return ::operator new(bytes);
  if (static_cast<size_t>(_end - _next) < bytes) {
    Block* fresh = Block::New(_blockSize);
    // The space gives up only its own use; nodes in the full block still keep it.
    if (_block) _block->Leave();
    _block = fresh;
    _next = reinterpret_cast<char*>(_block + 1);
    _end = reinterpret_cast<char*>(_block) + _blockSize;
  }
  block = _block;
  ++block->uses;
  return std::exchange(_next, _next + bytes);
}

void Json::Space::Delete(Node* node) {
  if (node->block)
    node->block->Leave();
  else
    ::operator delete(node);
}

Json::List* Json::List::New(Space& space, Json* from, size_t count) {
  List* list = space.New<List>(count, count * sizeof(Json));
  list->items = list->FirstItems();
  list->room = list->size;
  std::uninitialized_move_n(from, count, list->items);
  return list;
}

void Json::List::Delete() {
  std::destroy_n(items, size);
  if (items != FirstItems()) ::operator delete(items);
  Space::Delete(this);
}

void Json::List::Insert(size_t at, Json item) {
  if (size == room) {
    uint32_t more = std::max(4u, room * 2);
    Json* roomier = static_cast<Json*>(::operator new(more * sizeof(Json)));
    std::uninitialized_move_n(items, size, roomier);
    if (items != FirstItems()) ::operator delete(items);
    items = roomier;
    room = more;
  }
  // move_backward assigns, so the slot past the end must hold a live handle first.
  new (items + size) Json;
  std::move_backward(items + at, items + size, items + size + 1);
  items[at] = std::move(item);
  ++size;
}

void Json::List::Remove(size_t at) {
  // Held to the end, so that the value is released only when the list is closed up and counted
  // again.
  Json gone = std::move(items[at]);
  std::move(items + at + 1, items + size, items + at);
  --size;
}

size_t Json::List::Find(std::string_view name) const {
  // From the back, so that the last of equal names wins: with size 4 the name at 2 is tried first
  // and gives 3.
  for (size_t i = size; i > 0; i -= 2) {
    if (items[i - 2].View() == name) return i - 1;
  }
  return size;
}

}  // namespace tidewheel
