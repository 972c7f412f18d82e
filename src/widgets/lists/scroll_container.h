#pragma once

#include "engine/lists/list_view.h"
#include "engine/lists/recycling_list.h"

namespace tidewheel::widgets {

// A list of any length whose items are shown on cells of one kind:
//
//   class RoomListItemView : public Component {
//    public:
//     void SetData(const GameRoomInfo& room);
//     …
//   class RoomList : public ScrollContainer<RoomListItemView> {
//     BOOST_DESCRIBE_CLASS(RoomList, (ScrollContainer), (), (), ())
//   };
//
// What is in view keeps its place while items come and go.
template <class View>
class ScrollContainer : public Component, public IListSource {
 public:
  using Item = typename ListView<View>::Item;

  const std::vector<Item>& Data() const { return _data; }

  // Begins at the start. What was asked for is no longer awaited.
  void Set(std::vector<Item> data) {
    _requestedEnd.reset();
    _data = std::move(data);
    scroller->ReloadAt(0);
  }
  void Clear() { Set({}); }
  // At the end; what is equal to one that is there is left out.
  void AddRange(const std::vector<Item>& data) {
    for (const Item& item : data) {
      if (std::ranges::find(_data, item) == _data.end()) _data.push_back(item);
    }
    scroller->Reload();
  }
  void Add(const Item& item) { AddRange({item}); }
  void Remove(const std::vector<Item>& data) {
    for (const Item& item : data) {
      auto place = std::ranges::find(_data, item);
      if (place == _data.end()) continue;
      int index = static_cast<int>(place - _data.begin());
      _data.erase(place);
      scroller->Removed(index);
    }
  }
  void Remove(const Item& item) { Remove(std::vector{item}); }
  // Shows all anew: the items are the same, but not what is to be seen of them.
  void Refresh() { scroller->Reload(); }

  // The player has pulled the list beyond an end, to see more: from which place on, and how many items. It
  // wants an answer, if only without items: until then no more is asked for.
  Stream<std::tuple<int, int>> OnRequestData() const {
    return _pulled.Map([](bool* isHeard) {
      *isHeard = true;
      return std::tuple(0, 10);
    });
  }
  // At which end, until the answer comes.
  std::optional<ScrollEnd> RequestedEnd() const { return _requestedEnd; }
  // The answer, whenever it comes: puts the items in at that end, and brings them into view. Items that
  // nobody has asked for come last. Without any, the list stays where it is.
  void HandleNewData(const std::vector<Item>& datas) {
    bool isAtHead = std::exchange(_requestedEnd, std::nullopt) == ScrollEnd::Start;
    if (datas.empty()) return;
    int count = static_cast<int>(datas.size()), place = isAtHead ? 0 : static_cast<int>(_data.size());
    int inView = scroller->LastShown() - scroller->FirstShown() + 1;
    _data.insert(_data.begin() + place, datas.begin(), datas.end());
    scroller->Inserted(place, count);
    scroller->ScrollToCell(isAtHead ? std::max(count - inView, 0) : place);
  }

  int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(_data.size()); }
  float GetCellViewSize(RecyclingList& list, int index) override {
    return Along(TemplateOf(_data[index]).GetObject().Size(), list.Direction());
  }
  Object& GetCellView(RecyclingList& list, int index) override {
    Object& cell = list.GetCell(TemplateOf(_data[index]).GetObject());
    SetData(*cell.Get<View>(), _data[index]);
    return cell;
  }

 protected:
  void Created() override {
    if (!cellView->GetObject().IsTemplate()) cellView->GetObject().SetActive(false);
    scroller->SetSource(this);
    scroller->PulledBeyond()
        .Subscribe([this](ScrollEnd end) {
          if (_requestedEnd) return;
          _requestedEnd = end;
          bool isHeard = false;
          _pulled.Send(&isHeard);
          if (!isHeard) _requestedEnd.reset();
        })
        .EndWith(*this);
  }
  // Which cell is copied for an item, and how it shows it.
  virtual View& TemplateOf(const Item&) { return *cellView; }
  virtual void SetData(View& view, const Item& item) { view.SetData(item); }

  Ref<RecyclingList> scroller;
  Ref<View> cellView;  // what each cell is copied from

 private:
  std::vector<Item> _data;
  std::optional<ScrollEnd> _requestedEnd;
  Subject<bool*> _pulled;  // whoever hears of it says so there

  BOOST_DESCRIBE_CLASS(ScrollContainer, (Component), (), (scroller, cellView), ())
};

}  // namespace tidewheel::widgets
