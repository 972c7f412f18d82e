#pragma once

#include <cstddef>
#include <unordered_map>

namespace tidewheel {

class Component;
class Object;

// Where objects and components of a copied tree have gone.
class CopyMap {
 public:
  void Add(const void* original, void* copy);
  // What is outside of the copied tree stays itself.
  Object* Of(Object* original) const { return static_cast<Object*>(Find(original)); }
  Component* Of(Component* original) const { return static_cast<Component*>(Find(original)); }

 private:
  void* Find(void* original) const;
  std::unordered_map<const void*, void*> _copies;
};

}  // namespace tidewheel
