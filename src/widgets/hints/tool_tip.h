#pragma once

#include "engine/object/world.h"
#include "engine/tween/sequence.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::widgets {

// Where a tooltip has its tip, which points at what it tells of. In the middle it has none.
enum class TipType { LeftUp, LeftDown, RightUp, RightDown, BottomMiddleLeft, BottomMiddleRight, Middle };
BOOST_DESCRIBE_ENUM(TipType, LeftUp, LeftDown, RightUp, RightDown, BottomMiddleLeft, BottomMiddleRight,
                    Middle)

// A short message over all windows. Rendered once, it goes by itself.
class ToolTip : public Component {
 public:
  class Factory;

  // Ends when it has faded and the callback has run. It points at an object, wherever that is seen, or at a
  // place in its own world; else it stays where its template has it.
  TweenSequence Render(const std::string& message, const Object& at, double seconds,
                       Handler<void()> callback = {});
  TweenSequence Render(const std::string& message, Vector3 position, double seconds,
                       Handler<void()> callback = {});
  TweenSequence Render(const std::string& message, double seconds, Handler<void()> callback = {});

 private:
  void Created() override;
  void Destroyed() override { _showing.Kill(); }

  Ref<Text> txtMessage;
  Ref<AlphaGroup> panel;
  Tween _showing;

  BOOST_DESCRIBE_CLASS(ToolTip, (Component), (), (), (txtMessage, panel))
};

// Makes tooltips. Its templates are bound for it, each named "ToolTip_" and its type:
//
//   container.BindInstance(*leftUp).For<ToolTip::Factory>();
//   container.Bind<ToolTip::Factory>();
class ToolTip::Factory : public Scoped {
 public:
  explicit Factory(std::vector<Object*> templates) : _toolTipPrefabs(templates.begin(), templates.end()) {}

  // Throws std::invalid_argument when there is no template for it.
  ToolTip& Create(TipType type);
  ToolTip& Create(const Object& original);

 private:
  std::vector<Ref<Object>> _toolTipPrefabs;
};

}  // namespace tidewheel::widgets
