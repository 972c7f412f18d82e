#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/particles/particles.h"
#include "engine/ui/graphics/text.h"
#include "slots/kit/bonus/decided_pick.h"
#include "slots/reel_set/single_slots.h"
#include "slots/titles/dragon_playhouse/stagecraft.h"
#include "slots/titles/dragon_playhouse/title_controller.h"

// The pick that a beast on the bonus reels leads to.
namespace tidewheel::dragon_playhouse {

class Sigil : public Component {
 public:
  Ref<Button> GetButton() const { return GetObject().Get<Button>(); }
  void Reset();
  // To {"type", "win"}; in grey, if it was left over.
  Task<> Flip(Json winningData, bool rest);

 private:
  void Created() override;

  Ref<Image> normalBg, creditBg, jackpotBg;
  Ref<Text> text;
  Ref<Particles> shinning;  // its duration sets the pace
  Injected<IStakes> _stakes;

  BOOST_DESCRIBE_CLASS(Sigil, (Component), (), (), (normalBg, creditBg, jackpotBg, text, shinning, _stakes))
};

// A board of sigils. When none has been flipped for 10 s, the picks that remain are made for the player.
class ProgressiveGame : public Component {
 public:
  // Plays {"pick", "rest"}, in place of a play that still runs.
  Task<> Render(Json data);

 private:
  Task<> PlayAsync(Json data);
  Task<> RollToAsync(std::string title);

  std::vector<Ref<Sigil>> sigils;
  Ref<TitleController> titleController;

  legacy::DecidedPick _pick;
  Task<> _play;

  BOOST_DESCRIBE_CLASS(ProgressiveGame, (Component), (), (), (sigils, titleController))
};

// Plays "progressive" on the board of the beast that the first reel shows. That stays on the screen.
class ProgressiveGameRenderNode : public slots::SingleSlotsResultRenderNode {
 public:
  slots::RenderTaskRef Render(slots::SingleSlots& slots, const Json& data) override;

 private:
  Task<> RenderAsync(Json data);

  Ref<ProgressiveGame> _dragonProgressiveGame, _lionProgressiveGame, _wolfProgressiveGame;

  BOOST_DESCRIBE_CLASS(ProgressiveGameRenderNode, (slots::SingleSlotsResultRenderNode), (), (),
                       (_dragonProgressiveGame, _lionProgressiveGame, _wolfProgressiveGame))
};

}  // namespace tidewheel::dragon_playhouse
