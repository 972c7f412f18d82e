#pragma once

#include "engine/ui/graphics/text.h"

namespace tidewheel::legacy {

// An amount on a label whose icons are the digits and the comma. Less than nothing reads 0.
class WinningFrameController : public Component {
 public:
  virtual void Show(int64_t numbers);

 protected:
  Ref<Text> _text;

  BOOST_DESCRIBE_CLASS(WinningFrameController, (Component), (), (_text), ())
};

// The same with a hint at coins; or where nothing is won, only a hint at the feature.
class RaduZuzurWinningFrameController : public WinningFrameController {
 public:
  void Show(int64_t numbers) override;

 private:
  Ref<Object> _featureHint, _coinsHint;

  BOOST_DESCRIBE_CLASS(RaduZuzurWinningFrameController, (WinningFrameController), (), (),
                       (_featureHint, _coinsHint))
};

// Which letters a wild stands in for.
class ReplaceHintController : public Component {
 public:
  void SetLetters(const std::vector<std::string>& letters);  // by the names of their symbols

 private:
  Ref<Object> _j, _q, _k;

  BOOST_DESCRIBE_CLASS(ReplaceHintController, (Component), (), (), (_j, _q, _k))
};

}  // namespace tidewheel::legacy
