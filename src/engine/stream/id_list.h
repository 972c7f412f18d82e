#pragma once

#include <set>

#include "engine/stream/sorted_list.h"

namespace tidewheel {

// Records that somebody else keeps and tells of: all at once, or one by one. No id is there twice, however
// often it is told.
//
//   IdList<FriendInfo, &FriendInfo::Id> friends;
template <class T, auto idOf>
class IdList : private SortedList<T> {
  using List = SortedList<T>;

 public:
  using Id = std::remove_cvref_t<std::invoke_result_t<decltype(idOf), const T&>>;

  using List::List;
  using List::operator const ObservableList<T>&;
  using List::Changes, List::Clear, List::Count, List::Current, List::RemoveAll, List::Values;

  // Good until the list changes; none when it isn't there.
  const T* Find(const Id& id) const {
    int index = List::FindIndex(Has(id));
    return index < 0 ? nullptr : &Current()[index];
  }

  // In place of all that it has. What stays keeps its place, and so does who looks through the list. Of
  // several with one id the first counts.
  void Fill(std::vector<T> items) {
    std::set<Id> ids;
    std::erase_if(items, [&](const T& item) { return !ids.insert(std::invoke(idOf, item)).second; });
    auto isGone = [&](const T& item) { return !ids.contains(std::invoke(idOf, item)); };
    if (std::ranges::all_of(Current(), isGone)) Clear();  // who shows it begins anew
    RemoveAll(isGone);
    List::Become(std::move(items), [](const T& item) { return Has(std::invoke(idOf, item)); });
  }

  // In place of the one with its id; says whether there was one.
  bool Update(const T& item) {
    int index = List::FindIndex(Has(std::invoke(idOf, item)));
    if (index >= 0) List::Replace(index, item);
    return index >= 0;
  }

  // The same, or as a new one.
  void Put(const T& item) {
    if (!Update(item)) List::Add(item);
  }

  // Says whether it was there.
  bool Remove(const Id& id) { return RemoveAll(Has(id)) > 0; }

 private:
  static auto Has(Id id) {
    return [id = std::move(id)](const T& item) { return std::invoke(idOf, item) == id; };
  }
};

}  // namespace tidewheel
