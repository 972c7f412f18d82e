#pragma once

#include "engine/json/json.h"

// What handles point to; for the sources of this folder only. A long text's characters stand behind its Node.
namespace tidewheel {

// Memory that the nodes of one parsed text share. It is given back when the last of them is gone.
struct Json::Block {
  size_t uses, size;
  Block* next;  // among the spare ones

  static constexpr size_t usualSize = 65536;
  static Block* New(size_t size);
  void Leave() {
    if (--uses == 0) Delete();
  }

 private:
  void Delete();
};

// Gives nodes their memory: from blocks of a size, or, where that is 0 or a node is large, memory of its own.
class Json::Space {
 public:
  explicit Space(size_t blockSize = 0) : _blockSize(blockSize) {}
  Space(const Space&) = delete;
  ~Space() {
    if (_block) _block->Leave();
  }

  // With uses 1 and as many bytes behind it as are asked for.
  template <class N>
  N* New(size_t size, size_t bytesBehind) {
    Block* block = nullptr;
    N* node = new (Take(sizeof(N) + bytesBehind, block)) N;
    node->uses = 1;
    node->size = static_cast<uint32_t>(size);
    node->block = block;
    return node;
  }
  static void Delete(Node* node);

 private:
  void* Take(size_t bytes, Block*& block);

  size_t _blockSize;
  Block* _block = nullptr;
  char *_next = nullptr, *_end = nullptr;
};

// An array's elements, or an object's names and values in turn. They stand behind the node until they need
// more room than they had at first.
struct Json::List : Node {
  Json* items;
  uint32_t room;

  // Takes the items over from where they are.
  static List* New(Space& space, Json* from, size_t count);
  void Delete();

  void Insert(size_t at, Json item);
  void Remove(size_t at);

  // The place of the value with that name; size when there is none.
  size_t Find(std::string_view name) const;

 private:
  Json* FirstItems() { return reinterpret_cast<Json*>(this + 1); }
};

inline Json::List& Json::Items() const { return *static_cast<List*>(Load<Node*>()); }

}  // namespace tidewheel
