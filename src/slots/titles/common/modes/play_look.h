#pragma once

#include "engine/inject/injected.h"
#include "engine/object/context.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/image.h"
#include "net/events/event_handle_method_map.h"
#include "slots/framework/spins/spin_flow.h"
#include "slots/legacy/record.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/modes/strips.h"

namespace tidewheel::legacy {

// Something for each mode. What stands under "free" is for all free modes that have nothing of their own.
template <class T>
using ByMode = std::map<std::string, T>;

// None where there is nothing for it. Good for as long as the list is.
template <class T>
const T* OfMode(const ByMode<T>& list, const std::string& mode) {
  auto found = list.find(mode);
  if (found == list.end() && mode != normalMode) found = list.find(anyFreeMode);
  return found == list.end() ? nullptr : &found->second;
}

// How a title looks in normal play and in each of its free modes: strips, layers, music. A free
// mode has the name that the server gives it: "2", "fast_line_roll". It begins in the one that the session's
// record tells of, and stays in it until it is told otherwise: also in the last free game, of which the
// record knows no more.
//
// Whatever follows the mode finds it as a service. For a picture, also that of a symbol, a ModeView does so.
class PlayLook : public Component, public Installer {
 public:
  void Install(Container& scene) override { scene.BindInstance(*this); }

  // One that the title doesn't have is logged, and changes nothing.
  void Show(const std::string& mode);
  void Show(int mode) { Show(std::to_string(mode)); }
  void Show(bool) = delete;
  void ShowNormal() { Show(normalMode); }
  const ReadOnlyProperty<std::string>& Mode() const { return _mode; }
  bool IsFree() const { return _mode.Current() != normalMode; }
  float FadeSeconds() const { return fadeSeconds; }
  // After something that had music of its own.
  void PlayMusic() const;

  // Over the mode's own strips, until the reels stand again: for what the server tells of the next spin.
  void HintOnStrips(const std::vector<StripRule>& lines);

  // The common screen of that event, and then the free mode that has begun, or normal play.
  Task<> RenderFreeSpinBegin(Json event);
  Task<> RenderFreeSpinEnd(Json event);
  // From now on it shows these events so, also when free spins begin anew. `begin` and `end` are for a title
  // that has more to show of one.
  void FollowFreeSpins(net::EventHandler begin = {}, net::EventHandler end = {});

 private:
  void Started() override;
  std::string StoredFreeMode() const;
  void Change(const std::string& mode, double seconds);

  Ref<Slots> slots;  // none in a title on the newer reels, or one that sets its strips itself
  float fadeSeconds = 0.5f;
  std::vector<std::string> freeModes{anyFreeMode};
  std::string modeKey;            // of the record; without it, free spins are in the first free mode
  bool followsFreeSpins = false;  // it changes by itself when they begin and end

  std::vector<StripRule> strips;
  ByMode<std::vector<Ref<AlphaGroup>>> layers;  // they fade in and out
  ByMode<Objects> only;                         // seen in their mode, from one moment to the next
  ByMode<std::string> music{{normalMode, "normal_spin"}, {anyFreeMode, "free_spin"}};  // events

  Injected<GameSessionRecord> _record;
  Injected<slots::GameDataSource> _game;
  Injected<slots::ICommonView> _commonView;
  Injected<net::EventHandleMethodMap> _events;
  Property<std::string> _mode{normalMode};

  BOOST_DESCRIBE_CLASS(PlayLook, (Component), (), (),
                       (slots, fadeSeconds, freeModes, modeKey, followsFreeSpins, strips, layers, only, music,
                        _record, _game, _commonView, _events))
};

// Shows on its object what belongs to the mode that the title is in, also on a symbol:
//
//   {"Image": {}, "legacy.ModeView": {"sprites": {"normal": "games/x/wild", "2": "games/x/wild_red"}}}
//
// Of a mode that it has nothing for, it keeps what is there; its children are hidden then.
class ModeView : public Component {
  void Created() override;
  void Show(const std::string& mode);

  ByMode<Sprite> sprites;        // of the picture beside it
  ByMode<Color> colors;          // of whatever shows beside it
  ByMode<Ref<Object>> children;  // seen in their mode only
  ByMode<float> values;          // of the animator beside it,
  std::string value;             // under this name
  InjectedIfBound<PlayLook> _look;

  BOOST_DESCRIBE_CLASS(ModeView, (Component), (), (), (sprites, colors, children, values, value, _look))
};

}  // namespace tidewheel::legacy
