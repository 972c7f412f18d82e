#pragma once

#include <functional>
#include <map>
#include <string>
#include <typeindex>

#include "engine/base/log.h"
#include "engine/base/type_name.h"
#include "engine/task/scope.h"

namespace tidewheel::legacy {

// Where the parts of one title's scene find each other, by type and key. What is gone is there no more.
class WidgetLocator : public Scoped {
 public:
  template <class T>
  void Register(T& widget, const std::string& key) {
    if (ContainsKey<T>(key)) {
      LogWarning("WidgetLocator", "Replacing the origin widget. Key : {} . Type : {}", key,
                 TypeName(typeid(T)));
    }
    RegisterFunction<T>([weak = Ref<T>(widget)] { return weak.Get(); }, key);
  }
  // One that is looked for each time.
  template <class T>
  void RegisterFunction(std::function<T*()> find, const std::string& key) {
    _widgets[{typeid(T), key}] = std::move(find);
  }
  template <class T>
  void UnRegister(const std::string& key) {
    _widgets.erase({typeid(T), key});
  }

  template <class T>
  bool ContainsKey(const std::string& key) const {
    return Find(typeid(T), key);
  }
  // Throws std::out_of_range where there is none.
  template <class T>
  T& Resolve(const std::string& key) const {
    if (void* widget = Find(typeid(T), key)) return *static_cast<T*>(widget);
    throw std::out_of_range("there is no " + TypeName(typeid(T)) + " \"" + key + "\"");
  }

 private:
  void* Find(std::type_index type, const std::string& key) const {
    auto found = _widgets.find({type, key});
    return found == _widgets.end() ? nullptr : found->second();
  }

  std::map<std::pair<std::type_index, std::string>, std::function<void*()>> _widgets;
};

}  // namespace tidewheel::legacy
