#pragma once

#include "engine/ui/graphics/line.h"

namespace tidewheel::fishing {

// Makes the line beside it a bolt to a target, which wanders and flickers for a while. The space key strikes
// anew.
class thunder : public Component {
 public:
  void onStart();

 private:
  void Started() override { onStart(); }
  void Update() override;

  Ref<Object> targetPoint;
  float leftTime = 2;
  Color showColor, hideColor{1, 1, 1, 0};
  std::vector<Vector3> _points;  // in the world
  float _noise = 0;
  double _struckAt = 0;

  BOOST_DESCRIBE_CLASS(thunder, (Component), (), (), (targetPoint, leftTime, showColor, hideColor))
};

}  // namespace tidewheel::fishing
