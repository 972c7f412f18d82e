#pragma once

#include "engine/object/curve.h"
#include "engine/object/object.h"
#include "engine/ui/assets.h"

// Materials that move by themselves (see engine/props/material_values.h). All that share one show the same.
namespace tidewheel::legacy {

enum class TextureMotionType { scroll, scale, flipbook };
BOOST_DESCRIBE_ENUM(TextureMotionType, scroll, scale, flipbook)
enum class MotionPropertyType { Color, Vector, Float, Range, TexEnv };  // a Vector doesn't move
BOOST_DESCRIBE_ENUM(MotionPropertyType, Color, Vector, Float, Range, TexEnv)

// One value of a material, over the time of the game.
struct MotionLayer {
  int mMaterialID = 0;  // which of the object's graphics
  std::string mShaderProperty;
  MotionPropertyType mMotionProperty = MotionPropertyType::Color;
  Curve mAnimCurveX{{{0, 0}, {1, 1}}, true}, mAnimCurveY = mAnimCurveX;
  TextureMotionType mTextureMotionType = TextureMotionType::scroll;
  float mSpeed = 1;
  std::vector<Color> mGradient;  // evenly over a second; white without any

  float EvaluateFloat(double time) const;
  Vector2 EvaluateVector2(double time) const;
  Color EvaluateColor(double time) const;
};
BOOST_DESCRIBE_STRUCT(MotionLayer, (),
                      (mMaterialID, mShaderProperty, mMotionProperty, mAnimCurveX, mAnimCurveY,
                       mTextureMotionType, mSpeed, mGradient))

// Moves values of the materials on its object. Layers for the same value add up; colours are mixed. One that
// names no value of its material is logged, and ends all of it.
class MaterialMotion : public Component {
 public:
  void AddLayer(MotionLayer layer = {});
  void RemoveLayer(size_t index);  // if there is such a one

 private:
  void Started() override;
  void Update() override;
  void UpdateMapping();

  std::vector<MotionLayer> mLayers;
  std::vector<std::vector<MotionLayer>> _groups;

  BOOST_DESCRIBE_CLASS(MaterialMotion, (Component), (), (), (mLayers))
};

// Shifts the texture on the mesh or the raw picture beside it, once.
class ShiftUV : public Component {
  void Created() override;

  bool random_U = false, random_V = false;
  float U_Offset = 0, V_Offset = 0;

  BOOST_DESCRIBE_CLASS(ShiftUV, (Component), (), (), (random_U, random_V, U_Offset, V_Offset))
};

// Moves a texture of a material on, evenly.
class UVRunner : public Component {
  void Update() override;

  float speed = 0.01f;
  Vector2 Direction;
  std::string TextureName = "Normalmap";
  std::shared_ptr<const tidewheel::Material> Material;
  Vector2 offset;

  BOOST_DESCRIBE_CLASS(UVRunner, (Component), (), (), (speed, Direction, TextureName, Material, offset))
};

}  // namespace tidewheel::legacy
