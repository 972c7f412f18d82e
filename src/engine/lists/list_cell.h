#pragma once

#include "engine/controls/button.h"
#include "engine/object/object.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel {

template <class T>
class RecyclingListView;

// Shows one item of a RecyclingListView, and later another one: it keeps nothing that has to last.
template <class T>
class ListCell : public Component {
 public:
  // These two are asked of the template, which has no services: whether this is the cell for an item, and how
  // high it has to be for it in a list of that width.
  virtual bool Shows(const T&) const { return true; }
  virtual float HeightFor(const T&, float width) const { return GetObject().GetBox().size.y; }

  // In place of all that it has shown and followed.
  virtual void SetData(const T& item) = 0;

  virtual void SetSelected(bool isSelected) {
    if (selectedLook) selectedLook->SetActive(isSelected);
  }

 private:
  friend class RecyclingListView<T>;

  Ref<Button> button;        // a tap on it is one on the item; may be missing
  Ref<Object> selectedLook;  // may be missing
  Subscription _tap;

  BOOST_DESCRIBE_CLASS(ListCell, (Component), (), (), (button, selectedLook))
};

// The room that a label would need for this text, in lines no wider than that; 0 sets no limit.
Vector2 SizeOfText(const Text& label, std::string_view text, float width);

}  // namespace tidewheel
