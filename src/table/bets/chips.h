#pragma once

#include <map>

#include "engine/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "slots/room/player.h"
#include "table/base/pool.h"
#include "widgets/motion/slide.h"

namespace tidewheel::table {

class Chip : public Piece {
 public:
  Ref<slots::Player> Owner;  // none: it is nobody's

  int64_t Value() const { return _value; }
  void SetValue(int64_t value, const Sprite& picture);
  // All of it, with its number.
  AlphaGroup& Look() const { return GetObject().GetOrAdd<AlphaGroup>(); }

 private:
  Ref<Text> valueText;  // may be missing
  Ref<Image> image;
  int64_t _value = 0;

  BOOST_DESCRIBE_CLASS(Chip, (Piece), (), (), (valueText, image))
};

// In the tray, beside its button.
class SelectableChip : public Chip {
 public:
  SceneEvent<>& OnSelect() { return GetObject().Get<Button>()->Clicked(); }
  void SetSelectable(bool is) { GetObject().Get<Button>()->SetInteractable(is); }
  void SetIsSelected(bool is) { GetObject().SetLocalScale(is ? Vector3(1.2f, 1.2f, 1) : Vector3(1, 1, 1)); }

 private:
  BOOST_DESCRIBE_CLASS(SelectableChip, (Chip), (), (), ())
};

// The tray from which the player picks what he bets next.
class ChipBox : public Component {
 public:
  // In place of those before, the smallest first. None of them is selected.
  void InitChips(std::vector<int64_t> values);
  const ReadOnlyProperty<Ref<SelectableChip>>& SelectedChip() const { return _selected; }

  // Chips can be picked only while it is all the way in.
  void Show();
  void Hide();
  void SetChipsSelectable(bool selectable);
  void SetMaxBetChipValue(int64_t value);

 private:
  void Select(SelectableChip& chip);
  void FitRow() const;

  float showAnchorPosY = 0, hideAnchorPosY = 0;
  Ref<SelectableChip> chipPrefab;
  std::vector<Sprite> chipSprites;
  Ref<Object> row;  // where the chips stand, in a layout
  std::vector<Ref<SelectableChip>> _chips;
  Property<Ref<SelectableChip>> _selected;
  int64_t _maxBetChipValue = 0;
  bool _isSelectable = true;
  widgets::Slide _slide;

  BOOST_DESCRIBE_CLASS(ChipBox, (Component), (), (),
                       (showAnchorPosY, hideAnchorPosY, chipPrefab, chipSprites, row))
};

// The chips that lie on the table.
class ChipPool : public Component {
 public:
  // A value that was named before, and isn't now, can still be had.
  void InitByValues(std::vector<int64_t> values);
  bool IsEmpty() const { return _pools.empty(); }
  // Opaque, and nobody's. A value that was never named throws.
  Chip& Spawn(int64_t value);
  void Despawn(Chip& chip) { _pools.at(chip.Value()).Despawn(chip); }

 private:
  Ref<Chip> chipPrefab;
  int initialSizePerValuedChip = 1;
  std::vector<Sprite> chipSprites;
  std::map<int64_t, Pool<Chip>> _pools;
  std::map<int64_t, Sprite> _pictures;

  BOOST_DESCRIBE_CLASS(ChipPool, (Component), (), (), (chipPrefab, initialSizePerValuedChip, chipSprites))
};

}  // namespace tidewheel::table
