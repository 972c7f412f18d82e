#pragma once

#include "account/items/asset_provider.h"
#include "engine/inject/injected.h"
#include "engine/tween/sequence.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::store {

// A prize on a wheel. It turns about its pivot, which lies in the middle of the wheel.
class BonusGameWheelItem : public Component {
 public:
  // Without the name of an asset, the icon stays as it is.
  void Set(const std::string& value, const std::string& assetName);
  Tween RenderHide();
  void RenderSelectedEffect() { selectedEffect->SetActive(true); }

 private:
  Ref<Image> icon;  // may be missing
  Ref<Text> valueText;
  std::vector<core::NameSprite> customIcons;
  Ref<AlphaGroup> canvasGroup;
  Ref<Object> selectedEffect;
  Injected<account::AssetProvider> _assets;

  BOOST_DESCRIBE_CLASS(BonusGameWheelItem, (Component), (), (),
                       (icon, valueText, customIcons, canvasGroup, selectedEffect, _assets))
};

// A wheel with prizes evenly around it, which stops at the one that it is told. Angles are degrees.
class BonusGameWheelBase : public Component {
 public:
  // In place of those before. The names are those of the prizes' assets; there may be none.
  void SetUp(const std::vector<std::string>& choiceValues, const std::vector<std::string>& choiceNames = {});

  // These throw std::out_of_range where there is no such prize.
  //
  // Brings it under the pointer, from where the wheel stands after SetUp.
  Tween Rotate(int indexN);
  // A copy of it flies to a place in the world, and fades there.
  TweenSequence MoveNumbers(int indexN, Vector3 position);

 private:
  BonusGameWheelItem& Choice(int index) const;
  BonusGameWheelItem& CopyOf(const BonusGameWheelItem& item, Object& parent);
  float AngleOf(size_t index, size_t count) const { return 360.f * index / (slots > 0 ? slots : count); }

  Ref<BonusGameWheelItem> itemSample;  // where the first lies
  Ref<Object> board;
  size_t slots = 0;  // that the board is parted into; 0: one for each prize
  int rounds = 5;
  float rotateTime = 6;          // seconds
  float AdjustOffset = 0;        // of the board, at rest
  float indexNTargetDegree = 0;  // of the pointer
  float index0Degree = 0;        // of the first prize
  std::vector<Ref<BonusGameWheelItem>> _choices;

  BOOST_DESCRIBE_CLASS(BonusGameWheelBase, (Component), (), (),
                       (itemSample, board, slots, rounds, rotateTime, AdjustOffset, indexNTargetDegree,
                        index0Degree))
};

}  // namespace tidewheel::store
