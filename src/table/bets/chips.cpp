#include "table/bets/chips.h"

#include "core/text/number_text.h"
#include "engine/ui/layout/layout.h"

namespace tidewheel::table {

void Chip::SetValue(int64_t value, const Sprite& picture) {
  _value = value;
  image->SetSprite(picture);
  if (valueText) valueText->SetText(core::ToShortNumber(static_cast<double>(value)));
}

void ChipBox::InitChips(std::vector<int64_t> values) {
  _selected.Set(nullptr);
  for (const Ref<SelectableChip>& chip : std::exchange(_chips, {})) chip->GetObject().DestroyNow();
  std::ranges::sort(values);
  for (int64_t value : values) {
    SelectableChip& chip = World::Get().Copy(*chipPrefab, row.Get());
    chip.SetValue(value, chipSprites[_chips.size() % chipSprites.size()]);
    chip.OnSelect().Subscribe([this, &chip] { Select(chip); }).EndWith(chip);
    _chips.emplace_back(&chip);
  }
  if (!values.empty()) SetMaxBetChipValue(values.back());
  FitRow();
}

// Many chips are smaller, so that each can be picked.
void ChipBox::FitRow() const {
  Arranger::RunIn(*row);
  const float needed = row->Get<Layout>()->WantedSize().x, scale = std::min(1.f, row->Size().x / needed);
  row->SetLocalScale({scale, scale, 1});
}

void ChipBox::Select(SelectableChip& chip) {
  for (const Ref<SelectableChip>& each : _chips) each->SetIsSelected(each.Get() == &chip);
  _selected.Set(&chip);
}

void ChipBox::Show() {
  _slide.ToY(GetObject(), showAnchorPosY, 0.5).OnComplete({*this, [this] { SetChipsSelectable(true); }});
}

void ChipBox::Hide() {
  SetChipsSelectable(false);
  _slide.ToY(GetObject(), hideAnchorPosY, 0.5);
}

void ChipBox::SetChipsSelectable(bool selectable) {
  _isSelectable = selectable;
  for (const Ref<SelectableChip>& chip : _chips)
    chip->SetSelectable(selectable && chip->Value() <= _maxBetChipValue);
}

void ChipBox::SetMaxBetChipValue(int64_t value) {
  _maxBetChipValue = value;
  SetChipsSelectable(_isSelectable);
}

void ChipPool::InitByValues(std::vector<int64_t> values) {
  std::ranges::sort(values);
  auto make = [this]() -> Chip& { return World::Get().Copy(*chipPrefab, &GetObject()); };
  for (size_t i = 0; i < values.size(); ++i) {
    if (auto before = _pools.find(values[i]); before != _pools.end()) before->second.DestroyQueued();
    _pools.insert_or_assign(values[i], Pool<Chip>(GetObject(), make, initialSizePerValuedChip));
    _pictures[values[i]] = chipSprites[i % chipSprites.size()];
  }
}

Chip& ChipPool::Spawn(int64_t value) {
  if (!_pools.contains(value)) throw std::out_of_range("there are no chips of " + std::to_string(value));
  Chip& chip = _pools.at(value).Spawn();
  chip.SetValue(value, _pictures.at(value));
  chip.Owner = nullptr;
  chip.Look().SetAlpha(1);
  return chip;
}

}  // namespace tidewheel::table
