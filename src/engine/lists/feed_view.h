#pragma once

#include "engine/lists/recycling_list_view.h"

namespace tidewheel {

// A list whose newest item is its last, as in a chat. It begins at its end, and goes on to a new item for a
// player who is there, or whose own it is. Older items that come leave him where he is.
template <class T>
class FeedView : public RecyclingListView<T> {
 public:
  // The player pulls at the top.
  Stream<ScrollEnd> OlderWanted() {
    return this->PulledBeyond().Map([](ScrollEnd end) { return end; }).Filter([](ScrollEnd end) {
      return end == ScrollEnd::Start;
    });
  }

 protected:
  virtual bool IsOwn(const T&) const { return false; }

  void LateUpdate() override {
    // A screen that is turned keeps the newest in view.
    Vector2 size = this->GetObject().Size();
    if (std::exchange(_size, size) != size && _wasAtEnd) _due = Way::Jump;
    RecyclingListView<T>::LateUpdate();
    if (Way way = std::exchange(_due, Way::None); way != Way::None) {
      _scroll = this->ScrollToCell(this->ItemCount() - 1, 1, way == Way::Jump ? 0 : 0.25);
    }
    _wasAtEnd = this->Position() >= this->Range() - 1;
  }

 private:
  enum class Way { None, Scroll, Jump };

  void Begun() override {
    this->SetPosition(this->Range());
    _due = Way::Jump;
  }

  void Appended(const T& item) override {
    if (_due != Way::None) return;
    bool isAtEnd = this->ItemCount() - this->LastShown() <= 2 || _scroll.IsActive();
    if (isAtEnd || IsOwn(item)) _due = this->CellCount() == 0 ? Way::Jump : Way::Scroll;
  }

  bool KeepsPlaceAtTop() const override { return true; }

  Way _due = Way::None;
  Tween _scroll;
  Vector2 _size;
  bool _wasAtEnd = true;

  BOOST_DESCRIBE_CLASS(FeedView, (RecyclingListView<T>), (), (), ())
};

}  // namespace tidewheel
