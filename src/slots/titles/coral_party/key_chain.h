#pragma once

#include "engine/controls/button.h"
#include "engine/controls/touch/drag_support.h"
#include "engine/inject/injected.h"
#include "engine/lists/list_view.h"
#include "engine/platform/preferences.h"
#include "slots/titles/coral_party/key_box_game.h"
#include "widgets/hints/tool_tip.h"

namespace tidewheel::coral_party {

// One key. A tap tells what it is for.
class NewUnderseaKeyItemView : public Component {
 public:
  const KeyInfo& Item() const { return _item; }
  void SetData(const KeyInfo& key);
  void ShowHint();

 private:
  void Created() override;

  Ref<Object> loading, ready;
  Ref<Text> bet;
  Ref<Button> button;  // the preview of a drag has none
  InjectedIfBound<widgets::ToolTip::Factory> _toolTipFactory;
  KeyInfo _item;

  BOOST_DESCRIBE_CLASS(NewUnderseaKeyItemView, (Component), (), (),
                       (loading, ready, bet, button, _toolTipFactory))
};

// Beside a key's view, and an AlphaGroup. Only a key that is ready can be dragged.
class NewUnderseaKeyItemDragSupport : public DragSupport<KeyInfo> {
 private:
  KeyInfo GetData() override;
  void SetDragInfoData(Object& shown, const KeyInfo& key) override;
  bool CanDrag() override { return GetData().IsReady(); }
  void InitDrag() override;
  void Dropped(bool success) override;

  Injected<Preferences> _preferences;

  BOOST_DESCRIBE_CLASS(NewUnderseaKeyItemDragSupport, (DragSupport<KeyInfo>), (), (), (_preferences))
};

// The player's keys. The first tells what it is for when it is ready, until he has once dragged one.
class NewUnderseaKeyChain : public ListView<NewUnderseaKeyItemView> {
 private:
  void Created() override;
  void SetData(NewUnderseaKeyItemView& item, const KeyInfo& key) override;
  Task<> HintAsync(Ref<NewUnderseaKeyItemView> item);

  Ref<Object> noKeys;  // says where they come from
  Injected<KeyBoxGameManager> _keyBoxGameManager;
  Injected<Preferences> _preferences;

  BOOST_DESCRIBE_CLASS(NewUnderseaKeyChain, (ListView<NewUnderseaKeyItemView>), (), (),
                       (noKeys, _keyBoxGameManager, _preferences))
};

}  // namespace tidewheel::coral_party
