#pragma once

#include "engine/controls/button.h"
#include "engine/controls/touch/drag_support.h"
#include "engine/inject/injected.h"
#include "engine/lists/list_view.h"
#include "engine/lists/scroll_area.h"
#include "engine/platform/preferences.h"
#include "slots/titles/common/room/collected_items.h"
#include "widgets/hints/tool_tip.h"

// The row of what the player has collected in a room. He drags it to places for it: IDropTargets of
// CollectedItem.
namespace tidewheel::slots {

// One of them. A tap tells what it is for.
class CollectedItemView : public Component {
 public:
  const CollectedItem& Item() const { return _item; }
  void SetData(const CollectedItem& item);

  void ShowHint();
  // Whether the player has once dragged one, on this device.
  bool IsKnown() const;
  void SetKnown();

 private:
  void Created() override;

  Ref<Object> loading, ready;  // either may be missing
  Ref<Text> bet;
  Ref<Button> button;   // the preview of a drag has none
  std::string hint;     // a term
  std::string knownBy;  // the preference that keeps this
  InjectedIfBound<widgets::ToolTip::Factory> _toolTipFactory;
  Injected<Preferences> _preferences;
  CollectedItem _item;

  BOOST_DESCRIBE_CLASS(CollectedItemView, (Component), (), (),
                       (loading, ready, bet, button, hint, knownBy, _toolTipFactory, _preferences))
};

// Beside that view, and an AlphaGroup. What is ready can be dragged. Where the row is longer than its
// ScrollArea, a finger that sets out along it scrolls, until it leaves the row: then it takes the item with
// it.
class CollectedItemDragSupport : public DragSupport<CollectedItem> {
 public:
  void DragBegun(const PointerEvent& event) override;
  void Dragged(const PointerEvent& event) override;
  void DragEnded(const PointerEvent& event) override;

 private:
  CollectedItem GetData() override;
  void SetDragInfoData(Object& shown, const CollectedItem& item) override;
  bool CanDrag() override { return GetData().IsReady(); }
  void InitDrag() override;
  void Dropped(bool success) override;

  Ref<ScrollArea> _scrolled;  // while it goes along that

  BOOST_DESCRIBE_CLASS(CollectedItemDragSupport, (DragSupport<CollectedItem>), (), (), ())
};

// All of them. The first tells what it is for when it is ready, until the player knows.
class CollectedItemList : public ListView<CollectedItemView> {
 private:
  void Created() override;
  void SetData(CollectedItemView& view, const CollectedItem& item) override;
  Task<> HintAsync(Ref<CollectedItemView> view);

  Ref<Object> noItems;  // says where they come from; may be missing
  Injected<ICollectedItems> _source;

  BOOST_DESCRIBE_CLASS(CollectedItemList, (ListView<CollectedItemView>), (), (), (noItems, _source))
};

}  // namespace tidewheel::slots
