/*
 * Shows the collected items in a row and lets the player scroll it or drag an item out. The list
 * follows its source and hands each item to a view; the drag support reads the item back from the
 * view beside it and gives it to the preview. A finished drag marks the view's preference as
 * known, which ends the hint that a ready item in the first place shows by itself.
 */
#include "slots/titles/common/room/collected_item_list.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "engine/platform/own_key.h"
#include "engine/task/waits.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::slots {

void CollectedItemView::Created() {
  if (button) button->Clicked().Subscribe([this] { ShowHint(); }).EndWith(*this);
}

void CollectedItemView::SetData(const CollectedItem& item) {
  _item = item;
  legacy::SetActive(ready, item.IsReady());
  legacy::SetActive(loading, !item.IsReady());
  bet->SetText(core::ToShortNumber(static_cast<double>(item.bet)));
}

void CollectedItemView::ShowHint() {
  if (!_toolTipFactory) return LogWarning("CollectedItemView", "there are no tool tips here");
  _toolTipFactory->Create(widgets::TipType::BottomMiddleLeft).Render(core::Localized(hint), GetObject(), 1.5);
}

bool CollectedItemView::IsKnown() const { return _preferences->Has(OwnKey(*_preferences, knownBy)); }

void CollectedItemView::SetKnown() {
  if (IsKnown()) return;
  _preferences->SetText(OwnKey(*_preferences, knownBy), "true");
  _preferences->Save();
}

void CollectedItemDragSupport::DragBegun(const PointerEvent& event) {
  ScrollArea* row = GetObject().GetInParents<ScrollArea>();
  // The row takes the drag only if it has something to scroll and wants this gesture; otherwise
  // the item sets out at once.
  if (!row || row->Range() <= 0 || !row->WantsDrag(event)) return DragSupport::DragBegun(event);
  _scrolled = row;
  row->DragBegun(event);
}

void CollectedItemDragSupport::Dragged(const PointerEvent& event) {
  if (!_scrolled) return DragSupport::Dragged(event);
  const std::optional<Vector2> at = PointOn(_scrolled->GetObject(), event.screen);
  // A finger that can't be placed on the row's plane counts as having left it.
  if (at && _scrolled->GetObject().LocalRect().Contains(*at)) return _scrolled->Dragged(event);
  // The row's drag ends before the item's begins. Clearing _scrolled sends the events that follow
  // to the item's drag.
  std::exchange(_scrolled, nullptr)->DragEnded(event);
  DragSupport::DragBegun(event);
}

void CollectedItemDragSupport::DragEnded(const PointerEvent& event) {
  const Ref<ScrollArea> row = std::exchange(_scrolled, nullptr);
  row ? row->DragEnded(event) : DragSupport::DragEnded(event);
}

CollectedItem CollectedItemDragSupport::GetData() {
  return GetObject().GetNeeded<CollectedItemView>().Item();
}

void CollectedItemDragSupport::SetDragInfoData(Object& shown, const CollectedItem& item) {
  shown.GetNeeded<CollectedItemView>().SetData(item);
}

void CollectedItemDragSupport::InitDrag() { GetObject().GetNeeded<AlphaGroup>().SetAlpha(0.3f); }

// A drop that fails counts as well: the player has learned to drag.
void CollectedItemDragSupport::Dropped(bool) {
  GetObject().GetNeeded<AlphaGroup>().SetAlpha(1);
  GetObject().GetNeeded<CollectedItemView>().SetKnown();
}

void CollectedItemList::Created() {
  ListView::Created();
  SetItems(_source->Items());
  _source->Items().Values().Subscribe([this] { legacy::SetActive(noItems, Count() == 0); }).EndWith(*this);
}

void CollectedItemList::SetData(CollectedItemView& view, const CollectedItem& item) {
  view.SetData(item);
  if (&view == &ViewAt(0) && item.IsReady() && !view.IsKnown()) HintAsync(view).Forget();
}

Task<> CollectedItemList::HintAsync(Ref<CollectedItemView> view) {
  co_await NextFrame();  // a new one has its place then
  // The view may be gone after the wait.
  if (view) view->ShowHint();
}

}  // namespace tidewheel::slots
