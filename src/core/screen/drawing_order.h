#pragma once

#include <vector>

#include "engine/object/object.h"
#include "engine/ui/sorted.h"

// What lies over what.
namespace tidewheel::core {

// On the canvas of a window: puts it over the others while it is there.
class SortableLayer : public Component {
 private:
  void Created() override;

  BOOST_DESCRIBE_CLASS(SortableLayer, (Component), (), (), ())
};

// Gives pictures of the world their place in the order of drawing.
class SortingLayerOrderSetter : public Component {
 public:
  void Apply();

  std::vector<Ref<Sorted>> Renderers;
  std::string SortingLayerName = "Default";
  int SortingOrder = 0;

 private:
  void Created() override { Apply(); }

  BOOST_DESCRIBE_CLASS(SortingLayerOrderSetter, (Component),
                       (Apply, Renderers, SortingLayerName, SortingOrder), (), ())
};

// Stays over its siblings, whatever comes.
class SetAsLastSibling : public Component {
 private:
  void Update() override;

  BOOST_DESCRIBE_CLASS(SetAsLastSibling, (Component), (), (), ())
};

}  // namespace tidewheel::core
