/*
 * Shows the player's keys and lets him drag those that are ready. The view holds the key; the drag
 * support reads it from there and hands it to the preview's view. A saved preference joins the two
 * halves: the end of the first drag writes it, and from then on the list gives no hint unasked.
 */
#include "slots/titles/coral_party/key_chain.h"

#include "core/scene/scene_objects.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/task/waits.h"

namespace tidewheel::coral_party {
namespace {

// Only its presence counts, not its value.
constexpr const char* keyDropped = "undersea_key_dropped";

}  // namespace

void NewUnderseaKeyItemView::Created() {
  if (button) button->Clicked().Subscribe([this] { ShowHint(); }).EndWith(*this);
}

void NewUnderseaKeyItemView::SetData(const KeyInfo& key) {
  _item = key;
  ready->SetActive(key.IsReady());
  loading->SetActive(!key.IsReady());
  bet->SetText(core::ToShortNumber(static_cast<double>(key.bet)));
}

void NewUnderseaKeyItemView::ShowHint() {
  if (!_toolTipFactory) return LogWarning("NewUnderseaKeyItemView", "===tooltip factory null=====");
  _toolTipFactory->Create(widgets::TipType::BottomMiddleLeft)
      .Render(core::Localized("Games/undersea_key_tooltip"), GetObject(), 1.5);
}

KeyInfo NewUnderseaKeyItemDragSupport::GetData() {
  return core::GetNeeded<NewUnderseaKeyItemView>(GetObject()).Item();
}

void NewUnderseaKeyItemDragSupport::SetDragInfoData(Object& shown, const KeyInfo& key) {
  core::GetNeeded<NewUnderseaKeyItemView>(shown).SetData(key);
}

// The key in the list stays in place, faded, until Dropped restores it.
void NewUnderseaKeyItemDragSupport::InitDrag() { core::GetNeeded<AlphaGroup>(GetObject()).SetAlpha(0.3f); }

// Whether the drop succeeded doesn't matter: a key let go beside the chests ends the hints too.
// Later drags find the preference and save nothing.
void NewUnderseaKeyItemDragSupport::Dropped(bool) {
  core::GetNeeded<AlphaGroup>(GetObject()).SetAlpha(1);
  if (!_preferences || _preferences->Has(keyDropped)) return;
  _preferences->SetText(keyDropped, "true");
  _preferences->Save();
}

void NewUnderseaKeyChain::Created() {
  ListView::Created();
  const ObservableList<KeyInfo>& keys = _keyBoxGameManager->KeyChain();
  SetItems(keys);
  keys.Values().Subscribe([this] { noKeys->SetActive(Count() == 0); }).EndWith(*this);
}

void NewUnderseaKeyChain::SetData(NewUnderseaKeyItemView& item, const KeyInfo& key) {
  item.SetData(key);
  // Asked each time the first view gets a key, so the hint can come again until a key has been
  // dragged.
  if (&item == &ViewAt(0) && key.IsReady() && !_preferences->Has(keyDropped)) HintAsync(item).Forget();
}

// Takes a Ref, since the view may be gone when the frame is over.
Task<> NewUnderseaKeyChain::HintAsync(Ref<NewUnderseaKeyItemView> item) {
  co_await NextFrame();  // a new one has its place then
  if (item) item->ShowHint();
}

}  // namespace tidewheel::coral_party
