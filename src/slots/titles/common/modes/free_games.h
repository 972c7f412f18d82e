#pragma once

#include "engine/inject/injected.h"
#include "engine/object/context.h"
#include "engine/tween/sequence.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/text.h"
#include "slots/framework/game_data_source.h"
#include "slots/framework/wins/win_shows.h"
#include "slots/legacy/record.h"
#include "slots/legacy/scenery/showing.h"

// Small things that titles show about free games.
namespace tidewheel::legacy {

// "×5" when the win of a result has been boosted. It binds itself as the game's IWinBoostRenderer.
class WinBoostLabel : public Component, public Installer, public slots::IWinBoostRenderer {
 public:
  void Install(Container& scene) override { scene.BindInstance<slots::IWinBoostRenderer>(*this); }
  // The win goes on after a second; the label stays for two more, or until the next.
  Task<> RenderWinBoost(int winBoost) override;

 private:
  void Started() override { SetActive(panel, false); }
  Task<> HideLaterAsync();

  Ref<Text> label;
  Ref<Object> panel;                // around it, or the label itself
  std::string sound = "win_boost";  // an event
  Task<> _hiding;

  BOOST_DESCRIBE_CLASS(WinBoostLabel, (Component), (RenderWinBoost), (), (label, panel, sound))
};

// "+5": the free games that wait beyond the present ones, by the record's "free_remaining". Without any it is
// hidden.
class FreeGamesBadge : public Component {
 public:
  // It pulses to the number that has come with the present result; none where that is the same. An event that
  // tells of more awaits it; else it follows when the result is over.
  TweenSequence Render();

 private:
  void Started() override;
  void Write();

  Ref<Object> panel;
  Ref<Text> label;
  Objects onlyNormal, onlySuper;  // by the record's "is_super"
  Injected<GameSessionRecord> _record;
  Injected<slots::GameDataSource> _game;
  int _count = 0;

  BOOST_DESCRIBE_CLASS(FreeGamesBadge, (Component), (), (),
                       (panel, label, onlyNormal, onlySuper, _record, _game))
};

// What a mystery has hidden whirls up in the place of its cover. It shows in full colours; inside of a group
// that is half faded, because the player has chosen something else, it is as dim as that.
class MysteryReveal : public Component {
 public:
  void Cover();
  // `prizes` names one of each list by its number: {"times_group": 4, "boosts_group": 0}. What isn't there is
  // logged and left out.
  TweenSequence Reveal(const Json& prizes);

 private:
  void Started() override { Cover(); }

  std::vector<Ref<AlphaGroup>> covers;
  std::map<std::string, std::vector<Ref<AlphaGroup>>> lists;
  std::string sound = "rotate";  // an event

  BOOST_DESCRIBE_CLASS(MysteryReveal, (Component), (Cover, Reveal), (), (covers, lists, sound))
};

}  // namespace tidewheel::legacy
