#pragma once

#include "engine/base/random.h"
#include "engine/stream/combine.h"
#include "engine/stream/observable_list.h"

// More that can be done with collections that tell how they change.
namespace tidewheel::core {

template <class T>
void AddRange(ObservableList<T>& list, std::vector<T> items) {
  for (T& item : items) list.Add(std::move(item));
}

// The first for which the condition holds; -1 when there is none.
template <class T, class P>
int FindIndex(const ObservableList<T>& list, P condition) {
  auto place = std::ranges::find_if(list.Current(), condition);
  return place == list.Current().end() ? -1 : static_cast<int>(place - list.Current().begin());
}
template <class T, class P>
bool Exists(const ObservableList<T>& list, P condition) {
  return FindIndex(list, condition) >= 0;
}

// Gives how many there were.
template <class T, class P>
int RemoveAll(ObservableList<T>& list, P condition) {
  std::vector<T> found;
  std::ranges::copy_if(list.Current(), std::back_inserter(found), condition);
  for (const T& item : found) list.Remove(item);
  return static_cast<int>(found.size());
}

// Sends at each change, and when the count has followed it.
template <class Items, class Change>
Stream<Nothing> ObserveChange(const Collection<Items, Change>& collection) {
  auto nothing = [] { return Nothing(); };
  return Merge(collection.Changes().Map(nothing), collection.Count().Changes().Map(nothing));
}

// Keeps the same items in another list, in whatever order: new ones come last, and it may be sorted.
template <class T>
Subscription Mirror(const ObservableList<T>& source, ObservableList<T>& into) {
  into.Clear();
  return source.Values().Subscribe([&into](const ListChange<T>& change) {
    if (change.kind == ChangeKind::Reset) into.Clear();
    if (change.kind == ChangeKind::Removed) into.Remove(change.item);
    if (change.kind == ChangeKind::Replaced) into.Remove(change.before);
    if (change.kind == ChangeKind::Added || change.kind == ChangeKind::Replaced) into.Add(change.item);
  });
}

// One of a list, each as likely as the others. There must be one.
template <class List>
auto RandomItem(const List& list) {
  return list.at(static_cast<size_t>(Random::Int(0, static_cast<int64_t>(list.size()))));
}
// Takes the first out of a list.
template <class List>
auto Dequeue(List& list) {
  auto first = std::move(list.at(0));
  list.erase(list.begin());
  return first;
}

}  // namespace tidewheel::core
