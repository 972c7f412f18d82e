#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/task/handler.h"
#include "engine/task/loop.h"
#include "engine/tween/sequence.h"

namespace tidewheel::core {

// Buttons that developers try things with. There are none where no information is logged, as with players.
class DeveloperTests : public Scoped {
 public:
  DeveloperTests();
  ~DeveloperTests() override;

  // Shows a button in one of 8 rows and 5 columns, for as long as this is called in each frame; whether it
  // was tapped since the last call.
  bool TestButton(int row, int column, const std::string& label);

  // In place of the one that had this name.
  void AddTest(const std::string& name, Handler<void()> action) { _tests[name] = std::move(action); }
  // Shows a button for each test, once three quick taps with the code 6 have asked for them.
  void TestAll();
  void RecordTap(int code);
  bool IsTesting() const { return _isTesting; }

 private:
  struct ShownButton {
    std::string label;
    Ref<Object> object;
    int64_t frame = 0;  // of the last call
    bool isTapped = false;
  };
  void Show(int row, int column, ShownButton& button);

  std::map<std::pair<int, int>, ShownButton> _buttons;
  std::map<std::string, Handler<void()>> _tests;
  std::vector<int> _taps;
  double _lastTap = 0;
  bool _isTesting = false;
  Ref<Object> _canvas;
  std::unique_ptr<Loop::Step> _step;
};

// Brings them to a scene, whose buttons record the taps.
class DeveloperTestView : public Component {
 public:
  void RecordTap(int code);

 private:
  void Update() override;

  BOOST_DESCRIBE_CLASS(DeveloperTestView, (Component), (RecordTap), (), ())
};

// Shows a message for some seconds on the text of the object "Debug", which "DebugTime" counts.
TweenSequence TwDebug(const std::string& message, float seconds);

}  // namespace tidewheel::core
