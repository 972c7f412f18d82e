/*
 * Opens a list by copying one item for each option, and closes it by destroying the copies;
 * whether any copies exist is what says that it is open. While it is open, an invisible button
 * across the root canvas catches taps elsewhere. Both ways of closing go through Close, which also
 * puts the list's box back.
 */
#include "engine/controls/dropdown.h"

#include "engine/controls/button.h"
#include "engine/controls/overlay.h"
#include "engine/object/world.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/layout/arranger.h"

namespace tidewheel {

void Dropdown::Created() {
  // A copy of an open dropdown brings item copies along; they go first, so it starts closed.
  RemoveItems();
  if (list) list->SetActive(false);
  if (item) item->GetObject().SetActive(false);
  ShowValue();
}

void Dropdown::Disabled() {
  Control::Disabled();
  Close();
}

void Dropdown::SetValue(int index) {
  // With 3 options, 7 becomes 2 and -5 becomes -1; with none, both bounds are -1.
  index = std::clamp(index, -1, static_cast<int>(options.size()) - 1);
  if (std::exchange(value, index) == index) return;
  ShowValue();
  changed.Raise(index);
}

void Dropdown::ShowValue() {
  bool isOne = value >= 0 && value < static_cast<int>(options.size());
  if (label) label->SetText(isOne ? options[value] : "");
}

void Dropdown::PointerClicked(const PointerEvent&) {
  if (IsOpen()) {
    Close();
  } else if (IsInteractable()) {
    Open();
  }
}

void Dropdown::Open() {
  if (IsOpen() || !list || !item || options.empty()) return;
  // Kept before the box may be mirrored below, so that Close can restore it.
  _listBox = list->GetBox();
  for (int i = 0; i < static_cast<int>(options.size()); ++i) AddItem(i);
  list->SetActive(true);
  PutOnTop(*list, GetObject(), 1);

  Canvas* root = RootCanvas(GetObject());
  if (!root) return;
  Object& around = World::Get().Make("Around", &root->GetObject());
  _around = around;
  around.SetBox({.anchorMin = {0, 0}, .anchorMax = {1, 1}});
  around.Add<Image>().SetAlpha(0);
  around.Add<Button>().Clicked().Subscribe([this] { Close(); }).EndWith(_choices);
  PutOnTop(around, GetObject(), 0);

  // Where there is no room below, it opens upwards.
  Arranger::RunIn(*list);
  Rect room = root->GetObject().LocalRect();
  Vector3 end = root->GetObject().PointToLocal(list->PointToWorld({0, list->LocalRect().y}));
  if (end.y >= room.y) return;
  CanvasBox box = _listBox;
  box.size = list->GetBox().size;
  // Mirrors the box from top to bottom: anchors at 0, pivot 1 and position -4 become anchors at 1,
  // pivot 0 and position 4.
  box.anchorMin.y = 1 - box.anchorMin.y;
  box.anchorMax.y = 1 - box.anchorMax.y;
  box.pivot.y = 1 - box.pivot.y;
  box.position.y = -box.position.y;
  list->SetBox(box);
}

void Dropdown::AddItem(int index) {
  Toggle& copy = World::Get().Copy(*item, item->GetObject().Parent());
  _items.emplace_back(copy.GetObject());
  copy.GetObject().SetActive(true);
  // Set before subscribing, so that marking the current option can't count as a choice.
  copy.SetStatus(index == value);
  if (auto* text = copy.GetObject().GetInChildren<Text>(true)) text->SetText(options[index]);
  copy.ValueChanged().Subscribe([this, index] { Choose(index); }).EndWith(_choices);
}

void Dropdown::RemoveItems() {
  for (const Ref<Object>& each : std::exchange(_items, {})) {
    if (each) each->Destroy();
  }
}

void Dropdown::Choose(int index) {
  // Closed first, so that whoever hears of the change finds the list shut.
  Close();
  SetValue(index);
}

void Dropdown::Close() {
  if (!IsOpen()) return;
  _choices.Clear();
  RemoveItems();
  if (_around) _around->Destroy();
  if (!list) return;
  list->SetActive(false);
  list->SetBox(_listBox);
}

}  // namespace tidewheel
