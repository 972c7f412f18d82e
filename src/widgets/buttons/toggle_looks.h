#pragma once

#include "engine/controls/switch.h"
#include "engine/ui/graphics/image.h"

// What changes with a toggle. Scenes link them to it: "Toggle": {"changed": ["Label.Set"]}.
namespace tidewheel::widgets {

// All graphics of its object, or those that it lists, in one colour or another.
class GroupGraphicControl : public Component {
 public:
  void SetColor(bool isActive);
  void SetActive() { SetColor(true); }
  void SetInactive() { SetColor(false); }

 private:
  Color _activeColor, _inactiveColor{0.5f, 0.5f, 0.5f};
  std::vector<Ref<Graphic>> _items;

  BOOST_DESCRIBE_CLASS(GroupGraphicControl, (Component), (SetColor, SetActive, SetInactive), (),
                       (_activeColor, _inactiveColor, _items))
};

// Stands higher while its toggle is on, as the tab of a folder does.
class ToggleExtension : public GroupGraphicControl {
 public:
  void DoMove(bool isOn);

 private:
  void Created() override;

  Ref<Toggle> _toggle;
  float _moveOffset = 40;
  bool _doMove = false;  // from the start
  float _positionYBackUp = 0;

  BOOST_DESCRIBE_CLASS(ToggleExtension, (GroupGraphicControl), (DoMove), (), (_toggle, _moveOffset, _doMove))
};

class ToggleGraphicColor : public Component {
 public:
  void Set(bool isOn) { Graphic->SetColor(isOn ? OnColor : OffColor); }

 private:
  Ref<tidewheel::Graphic> Graphic;
  Color OnColor, OffColor;

  BOOST_DESCRIBE_CLASS(ToggleGraphicColor, (Component), (Set), (), (Graphic, OnColor, OffColor))
};

class ToggleImageSprite : public Component {
 public:
  void Set(bool isOn) { target->SetSprite(isOn ? onSprite : offSprite); }

 private:
  Ref<Image> target;
  Sprite onSprite, offSprite;

  BOOST_DESCRIBE_CLASS(ToggleImageSprite, (Component), (Set), (), (target, onSprite, offSprite))
};

// Puts something before or behind its siblings.
class ToggleRectTransformSiblingIndex : public Component {
 public:
  void Set(bool isOn) { RectTransform->SetIndex(isOn ? OnSiblingIndex : OffSiblingIndex); }

 private:
  Ref<Object> RectTransform;
  uint32_t OnSiblingIndex = 0, OffSiblingIndex = 0;

  BOOST_DESCRIBE_CLASS(ToggleRectTransformSiblingIndex, (Component), (Set), (),
                       (RectTransform, OnSiblingIndex, OffSiblingIndex))
};

// A switch that is heard.
class SwitchWithSprite : public Switch {
 public:
  void PointerClicked(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(SwitchWithSprite, (Switch), (), (), ())
};

}  // namespace tidewheel::widgets
