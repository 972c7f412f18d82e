#pragma once

#include <map>

#include "engine/ui/graphics/text.h"

// Components that show a value, or only hold some for others.
namespace tidewheel::widgets {

// What an offer of the server has besides its price: each kind has a view of its own.
class MetaDataView : public Component {
 public:
  virtual void SetData(const Json& metadata) = 0;

  BOOST_DESCRIBE_CLASS(MetaDataView, (Component), (), (), ())
};

// Progress in whole percent.
class ProgressTextSetter : public Component {
 public:
  void Set(float progress);

 private:
  Ref<Text> text;

  BOOST_DESCRIBE_CLASS(ProgressTextSetter, (Component), (Set), (), (text))
};

class SceneObjectSet : public Component {
 public:
  std::vector<Ref<Object>> SceneObjects;

  BOOST_DESCRIBE_CLASS(SceneObjectSet, (Component), (SceneObjects), (), ())
};

class ColorSet : public Component {
 public:
  std::vector<Color> Colors;

  BOOST_DESCRIBE_CLASS(ColorSet, (Component), (Colors), (), ())
};

// Pictures by the names of those whose place they take.
class ReplaceArtwork : public Component {
 public:
  std::map<std::string, Sprite> toReplaceSprites;

  BOOST_DESCRIBE_CLASS(ReplaceArtwork, (Component), (toReplaceSprites), (), ())
};

// A place in the world.
class AbsoluteTransformRecord : public Component {
 public:
  Vector3 absoluteScale{1, 1, 1}, absoluteEulerAngles, absolutePosition;

  BOOST_DESCRIBE_CLASS(AbsoluteTransformRecord, (Component),
                       (absoluteScale, absoluteEulerAngles, absolutePosition), (), ())
};

}  // namespace tidewheel::widgets
