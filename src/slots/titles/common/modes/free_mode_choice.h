#pragma once

#include "engine/controls/button.h"
#include "engine/ui/graphics/alpha_group.h"
#include "slots/kit/bonus/coin_pick.h"
#include "slots/titles/common/modes/free_games.h"
#include "slots/titles/common/modes/play_look.h"

namespace tidewheel::legacy {

// The player chooses how his free games go: the events "freespin_begin" and "free_respin". It stands on an
// object that is always shown. Its panel lies beneath the bars, so that one can always leave; who does so, or
// loses his game, finds it open again.
class FreeModeChoice : public Component, public TimedChoice {
 public:
  // The whole event, with all that is set below. `accepted` is what the title shows for the mode that the
  // server has accepted: the panel stays until that has ended too, and closes whatever becomes of it.
  Task<> RenderAsync(Json event, Handler<void(int mode)> accepted = {});

  // Only the panel. It gives the mode that the server has accepted, now or before: 1 for the first option.
  // One answer is awaited at a time; after a refusal or an error the player chooses again. The panel then
  // stays, with its buttons off, until it is closed.
  Task<int> ChooseAsync();
  void Close() { panel->SetActive(false); }
  Button& ButtonOf(int mode) const { return *options.at(mode - 1).button; }

  struct Option {
    Ref<Button> button;
    // These may be missing.
    Ref<AlphaGroup> group;       // half faded when he has chosen another
    Ref<Object> lure, mark;      // seen until he has chosen; and then, if he has chosen this
    Ref<MysteryReveal> mystery;  // shows what it has hidden, whatever he has chosen
  };

 private:
  void Offer();
  struct Wish {
    int mode;
    bool isByClock = false;
  };
  Task<Wish> WishAsync();
  void ShowChosen(int mode);
  void Reveal(const Json& mysteries, int mode) const;
  void SetButtons(bool areLive);

  Ref<Object> panel;
  std::vector<Option> options;  // by mode
  int automaticMode = 1;        // when the clock has run out; 0: any
  bool choosesOnce = false;     // who still has some gets more of the same: the common screen tells of them

  Ref<Slots> slots;             // the event's "scatters" play on it
  Ref<FreeGamesBadge> badge;    // tells of more free games before the panel comes
  Ref<PlayLook> look;           // takes on the mode as soon as that is accepted
  float before = 2, after = 2;  // seconds from the event to the panel, and from the answer to its end
  // A sound, and events: when the scatters play, when the panel comes, when a mode is accepted, and when the
  // panel has gone.
  std::string announcement = "dingding", beginEvent, openEvent, acceptedEvent, closedEvent;
  std::string tapSound = "free_clicked";

  Injected<slots::GameDataSource> _game;
  Injected<slots::ICommonView> _commonView;
  Subject<Wish> _wished;

  BOOST_DESCRIBE_CLASS(FreeModeChoice, (Component, TimedChoice), (), (),
                       (panel, options, automaticMode, choosesOnce, slots, badge, look, before, after,
                        announcement, beginEvent, openEvent, acceptedEvent, closedEvent, tapSound, _game,
                        _commonView))
};
BOOST_DESCRIBE_STRUCT(FreeModeChoice::Option, (), (button, group, lure, mark, mystery))

}  // namespace tidewheel::legacy
