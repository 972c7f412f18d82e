#pragma once

#include "engine/object/scene_event.h"
#include "engine/stream/subscription.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::widgets {

// Counts a number of seconds down, in game time, and tells of each.
class CountDownView : public Component {
 public:
  // From the beginning, also when it is counting.
  void StartCountDown();
  // For scenes: with its object.
  void Destroy() { GetObject().Destroy(); }

  // Once when it starts, then with each second while there is one left.
  SceneEvent<int64_t>& LeftSeconds() { return leftSeconds; }
  SceneEvent<float>& LeftPercent() { return leftPercent; }  // as a part of 1
  SceneEvent<>& Completed() { return completed; }

 private:
  void Started() override;
  Task<> CountAsync();
  void Tell(int64_t left);

  int64_t seconds = 30;
  bool _countDownOnStart = false;
  SceneEvent<int64_t> leftSeconds;
  SceneEvent<float> leftPercent;
  SceneEvent<> completed;
  Task<> _counting;

  BOOST_DESCRIBE_CLASS(CountDownView, (Component), (StartCountDown, Destroy), (),
                       (seconds, _countDownOnStart, leftSeconds, leftPercent, completed))
};

// Shows seconds that are left: the number, or a sentence with it.
class CountDownTextView : public Component {
 public:
  void SetLeftSeconds(int64_t left);
  void SetLeftSecondsWithDes(int64_t left);

 private:
  Ref<Text> text;

  BOOST_DESCRIBE_CLASS(CountDownTextView, (Component), (SetLeftSeconds, SetLeftSecondsWithDes), (), (text))
};

// Counts down on the server's clock, with a text and a picture that empties; each may be missing.
class RemainTimeObserver : public Component {
 public:
  // `completed` runs when no time is left. When the handle goes before, the rest is left out.
  Subscription SetObserverTime(int64_t seconds, Handler<void()> completed = {});
  // The same with a sentence instead of the number.
  Subscription SetObserverTimeWithDescription(int64_t seconds, Handler<void()> completed = {});
  // Empties the text.
  void Reset();

 private:
  Subscription Observe(int64_t seconds, std::string (*write)(int64_t), Handler<void()> completed);

  Ref<Text> _countDownTxt;
  Ref<Image> _progressImg;

  BOOST_DESCRIBE_CLASS(RemainTimeObserver, (Component), (Reset), (), (_countDownTxt, _progressImg))
};

}  // namespace tidewheel::widgets
