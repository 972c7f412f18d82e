#pragma once

#include "engine/object/world.h"
#include "engine/stream/observable_list.h"

namespace tidewheel {

namespace detail {

template <class View, class Data>
std::remove_cvref_t<Data> DataOf(void (View::*)(Data));

}  // namespace detail

// Shows each item of an observable list on a view of its own, side by side in their order. The views come and
// go with the items; a layout above them places them.
//
//   class FriendRow : public Component {
//    public:
//     void SetData(const FriendInfo& info);
//     …
//   class FriendListView : public ListView<FriendRow> { … };
template <class View>
class ListView : public Component {
 public:
  using Item = decltype(detail::DataOf(&View::SetData));

  // In place of what it has shown. When the list ends, its last views stay.
  void SetItems(const ObservableList<Item>& items) {
    Clear();
    items.Values().Subscribe([this](const ListChange<Item>& change) { Apply(change); }).EndWith(_items);
  }
  void Clear() {
    _items.Clear();
    for (const Ref<View>& each : std::exchange(_views, {})) Remove(each);
  }

  int Count() const { return static_cast<int>(_views.size()); }
  View& ViewAt(int index) const { return *_views.at(index); }

 protected:
  void Created() override {
    if (view) view->GetObject().SetActive(false);
  }
  // Gives a view its data, or those that have replaced them.
  virtual void SetData(View& view, const Item& item) { view.SetData(item); }

 private:
  void Apply(const ListChange<Item>& change) {
    auto at = _views.begin() + (change.kind == ChangeKind::Reset ? 0 : change.index);
    switch (change.kind) {
      case ChangeKind::Added:
        return Add(change);
      case ChangeKind::Removed:
        Remove(*at);
        _views.erase(at);
        return;
      case ChangeKind::Replaced:
        if (*at) SetData(**at, change.item);
        return;
      case ChangeKind::Moved: {
        Ref<View> moved = _views[change.from];
        _views.erase(_views.begin() + change.from);
        _views.insert(_views.begin() + change.index, moved);
        return Place(change.index);
      }
      case ChangeKind::Reset:
        for (const Ref<View>& each : std::exchange(_views, {})) Remove(each);
        return;
    }
  }

  void Add(const ListChange<Item>& change) {
    Object& original = view->GetObject();
    View& copy = World::Get().Copy(*view, original.IsTemplate() ? &GetObject() : original.Parent());
    _views.insert(_views.begin() + change.index, copy);
    Place(change.index);
    copy.GetObject().SetActive(true);
    SetData(copy, change.item);
  }
  // Among its siblings, behind the view before it.
  void Place(int index) {
    if (!_views[index]) return;
    Object& object = _views[index]->GetObject();
    size_t own = object.Index(), place = own;
    if (index > 0 && _views[index - 1]) {
      place = _views[index - 1]->GetObject().Index();
      if (own > place) ++place;
    } else if (index + 1 < Count() && _views[index + 1]) {
      place = _views[index + 1]->GetObject().Index();
      if (own < place) --place;
    }
    if (place != own) object.SetIndex(place);
  }
  static void Remove(const Ref<View>& view) {
    if (view) view->GetObject().Destroy();
  }

  Ref<View> view;  // hidden: what each is copied from, beside it

  std::vector<Ref<View>> _views;  // a field, so that a copy knows its own
  Subscriptions _items;

  BOOST_DESCRIBE_CLASS(ListView, (Component), (), (), (view, _views))
};

}  // namespace tidewheel
