#pragma once

#include "engine/object/curve.h"
#include "engine/ui/graphics/text.h"
#include "fishing/game/fish.h"

namespace tidewheel::fishing {

// Gives the graphic beside it an alpha that follows the game's clock. Without a graphic it goes.
class AlphaByClock : public Component {
 protected:
  // The phase runs from 0 to 2, again and again.
  virtual float AlphaAt(float phase) const = 0;

 private:
  void Created() override;
  void Update() override;

  float TimeOneLoop = 1.5f;  // from one whole phase to the next
  Ref<Graphic> _graphic;

  BOOST_DESCRIBE_CLASS(AlphaByClock, (Component), (), (), (TimeOneLoop))
};

class Ef_SprAlphaCurve : public AlphaByClock {
 private:
  float AlphaAt(float phase) const override { return CurveAlpha.At(phase); }

  Curve CurveAlpha;

  BOOST_DESCRIBE_CLASS(Ef_SprAlphaCurve, (AlphaByClock), (), (), (CurveAlpha))
};

class Ef_SprAlphaSin : public AlphaByClock {
 private:
  float AlphaAt(float phase) const override;

  BOOST_DESCRIBE_CLASS(Ef_SprAlphaSin, (AlphaByClock), (), (), ())
};

// Breathes.
class Ef_TransformScaler : public Component {
 private:
  void Update() override;

  float ScaleStart = 0.95f, ScaleTarget = 1.05f;
  float TimeElapse = 1;  // from one to the other
  float _age = 0;

  BOOST_DESCRIBE_CLASS(Ef_TransformScaler, (Component), (), (), (ScaleStart, ScaleTarget, TimeElapse))
};

// Moves another object with the frame events of the animator beside it.
class Ef_SprAniFramePos : public Component {
 private:
  void Created() override;

  std::vector<Vector3> FramePositions;  // by frame, and round again
  Ref<Object> goToChangePos;

  BOOST_DESCRIBE_CLASS(Ef_SprAniFramePos, (Component), (), (), (FramePositions, goToChangePos))
};

// Beside a FishGenerateWhenEnterWorld: its fish carries an effect.
class Ef_SetupWhenGenerate : public Component {
 public:
  void Msg_FishGenerateWhenEnterWorld_Generated(Ref<Fish> fish);

 private:
  Ref<Object> Prefab_TsEffect;

  BOOST_DESCRIBE_CLASS(Ef_SetupWhenGenerate, (Component), (Msg_FishGenerateWhenEnterWorld_Generated), (),
                       (Prefab_TsEffect))
};

class Ef_SpriteSet : public Component {
 public:
  std::vector<Sprite> Sprites;

  BOOST_DESCRIBE_CLASS(Ef_SpriteSet, (Component), (Sprites), (), ())
};

// Two texts that are written as one.
class Ef_TextWithShadow : public Component {
 public:
  const std::string& GetText() const { return TextOri->GetText(); }
  void SetText(const std::string& text);
  float GetAlpha() const { return TextOri->GetAlpha(); }
  void SetAlpha(float alpha);

 private:
  Ref<Text> TextOri, TextShadow;

  BOOST_DESCRIBE_CLASS(Ef_TextWithShadow, (Component), (), (), (TextOri, TextShadow))
};

}  // namespace tidewheel::fishing
