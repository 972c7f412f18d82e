#pragma once

#include "engine/stream/event.h"
#include "engine/ui/graphics/image.h"
#include "fishing/backstage/key_listener.h"
#include "fishing/table/cursor_location.h"

namespace tidewheel::fishing {

// The place that is `steps` on from this one, in a ring of so many.
inline int AroundRing(int place, int steps, std::ptrdiff_t count) {
  return static_cast<int>((place + steps + count) % count);
}

// Which of several entries is chosen. The menus' one cursor shows it.
class Selection {
 public:
  using Places = std::vector<Ref<CursorDimLocation>>;

  // They stay the owner's.
  explicit Selection(const Places& places) : _places(places) {}

  int Index() const { return _index; }
  // False, and no change, where there is no such entry.
  bool SetIndex(int index);
  void ShowCursor() const;
  // To the next entry (1) or the one before (-1), around the ends and past those whose place is hidden; with
  // cursor and key sound.
  void Step(int direction);

 private:
  const Places& _places;
  int _index = 0;
};

// Rows, of which Up and Down choose one.
class Wnd_OptionMoveAble : public KeyListener {
 public:
  int SelectedRow() const { return _row.Index(); }

  Event<int> EvtSelectChanged, EvtConfirm;
  bool IsControlable = true;  // off while something in front of it has the keys

 private:
  void Shown() override { _row.ShowCursor(); }
  void Pressed(YorInputKey key) override;

  Selection::Places CursorLocals;
  Selection _row{CursorLocals};

  BOOST_DESCRIBE_CLASS(Wnd_OptionMoveAble, (KeyListener), (IsControlable), (), (CursorLocals))
};

// Buttons, of which Left and Right choose one. Cancel hides the box; after Confirm, that is up to its owner.
class Ctrl_MsgBox : public KeyListener {
 public:
  // For its next showing.
  void SetSelectIdx(int button) { _button.SetIndex(button); }

  Event<int> EvtResult;
  Event<> EvtDisable;

 private:
  void Shown() override;
  void Hidden() override;
  void Pressed(YorInputKey key) override;

  Selection::Places LocalButtoms;
  Selection _button{LocalButtoms};
  Ref<Graphic> _pointer;  // of the cursor, which is only a frame here

  BOOST_DESCRIBE_CLASS(Ctrl_MsgBox, (KeyListener), (), (), (LocalButtoms))
};

}  // namespace tidewheel::fishing
