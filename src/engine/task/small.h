#pragma once

#include <cstddef>
#include <new>

namespace tidewheel {

// Memory for coroutine frames and other small things of the main thread that come and go all the time. What
// is given back is kept for the next of its size.
#if defined(__has_feature) && __has_feature(address_sanitizer)
// The sanitizers watch each piece of memory by itself.
inline void* TakeSmall(size_t size) { return ::operator new(size); }
inline void GiveSmall(void* memory, size_t) { ::operator delete(memory); }
#else
struct SmallMemory {
  static constexpr size_t step = 32, sizes = 32;
  SmallMemory* next;
  static inline SmallMemory* free[sizes];
};

inline void* TakeSmall(size_t size) {
  size_t index = (size - 1) / SmallMemory::step;
  if (index >= SmallMemory::sizes) return ::operator new(size);
  SmallMemory* memory = SmallMemory::free[index];
  if (!memory) return ::operator new((index + 1) * SmallMemory::step);
  SmallMemory::free[index] = memory->next;
  return memory;
}

inline void GiveSmall(void* memory, size_t size) {
  size_t index = (size - 1) / SmallMemory::step;
  if (index >= SmallMemory::sizes) return ::operator delete(memory);
  SmallMemory::free[index] = new (memory) SmallMemory{SmallMemory::free[index]};
}
#endif

}  // namespace tidewheel
