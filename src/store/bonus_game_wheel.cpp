#include "store/bonus_game_wheel.h"

#include <fmt/core.h>

#include "core/scene/scene_objects.h"
#include "engine/object/world.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::store {

void BonusGameWheelItem::Set(const std::string& value, const std::string& assetName) {
  valueText->SetText(value);
  if (icon && !assetName.empty())
    core::SetSpriteAndVisible(*icon, _assets->GetIconByAssetName(assetName, customIcons));
}

Tween BonusGameWheelItem::RenderHide() { return TweenAlpha(canvasGroup, 0.f, 0.5); }

BonusGameWheelItem& BonusGameWheelBase::CopyOf(const BonusGameWheelItem& item, Object& parent) {
  BonusGameWheelItem& copy = World::Get().Copy(item, &parent);
  Object& object = copy.GetObject();
  object.SetActive(true);
  object.SetLocalScale({1, 1, 1});
  object.SetPosition(item.GetObject().Position());
  object.SetRotation(item.GetObject().Rotation());
  return copy;
}

void BonusGameWheelBase::SetUp(const std::vector<std::string>& choiceValues,
                               const std::vector<std::string>& choiceNames) {
  for (const auto& each : std::exchange(_choices, {})) each->GetObject().Destroy();
  board->SetLocalAngles({});
  for (size_t i = 0; i < choiceValues.size(); ++i) {
    BonusGameWheelItem& item = CopyOf(*itemSample, *board);
    Object& object = item.GetObject();
    object.SetLocalAngles(object.LocalAngles() + Vector3(0, 0, AngleOf(i, choiceValues.size())));
    item.Set(choiceValues[i], i < choiceNames.size() ? choiceNames[i] : "");
    _choices.emplace_back(item);
  }
  itemSample->GetObject().SetActive(false);
  board->SetLocalAngles({0, 0, AdjustOffset});
}

BonusGameWheelItem& BonusGameWheelBase::Choice(int index) const {
  if (index < 0 || index >= std::ssize(_choices))
    throw std::out_of_range(fmt::format("there is no prize {}", index));
  return *_choices[index];
}

Tween BonusGameWheelBase::Rotate(int indexN) {
  Choice(indexN);
  float turn =
      indexNTargetDegree + rounds * 360.f - (AdjustOffset + index0Degree + AngleOf(indexN, _choices.size()));
  return TweenAngles(board, By{Vector3(0, 0, turn)}, rotateTime).SetEase(Ease::OutExpo);
}

TweenSequence BonusGameWheelBase::MoveNumbers(int indexN, Vector3 position) {
  constexpr double flight = 2;
  BonusGameWheelItem& copy = CopyOf(Choice(indexN), GetObject());
  Object& object = copy.GetObject();
  return MakeSequence()
      .Append({copy, [&copy] { copy.RenderSelectedEffect(); }})
      .Append(TweenPosition(object, position, flight))
      .Join(TweenRotation(object, Quaternion::FromAngles({0, 0, 90}), flight))
      .Append(copy.RenderHide())
      .Append({copy, [&object] { object.Destroy(); }});
}

}  // namespace tidewheel::store
