#pragma once

#include "engine/object/curve.h"
#include "engine/stream/event.h"
#include "engine/ui/graphics/text.h"
#include "fishing/table/cabinet_input.h"

// What covers a cabinet's screens for its first 16 seconds. The game runs behind it.
namespace tidewheel::fishing {

// A picture with a row of tiles that fills, then the logos, then the machine's version, identifiers and date.
class GameStartOneScreen : public Component {
 public:
  int IdxScreen = 0;
  Event<int, float> EvtGameLogoStart;  // on which screen, and for how many seconds

 private:
  void Created() override;
  void Started() override { RunAsync().Forget(); }
  Task<> RunAsync();
  Task<> ShowSystemStartAsync();
  void ShowSystemInfo() const;

  Ref<Object> Rd_SystemStart, Go_SystemStartIcon;  // the second may be none
  Ref<Object> Go_SystemStartTile;                  // lies where the first tile does
  int Go_SystemStartIconCount = 0;                 // of tiles
  float Go_SystemStartIconTime = 0;                // from one to the next, along x
  float TimeLoadTexture = 5.2f;                    // until all are there
  Ref<Object> GO_SystemInfo;
  Ref<Text> Text_LineIdx, Text_TableIdx, Text_Date, Text_Version;

  BOOST_DESCRIBE_CLASS(GameStartOneScreen, (Component), (), (),
                       (Rd_SystemStart, Go_SystemStartIcon, Go_SystemStartTile, Go_SystemStartIconCount,
                        Go_SystemStartIconTime, TimeLoadTexture, GO_SystemInfo, Text_LineIdx, Text_TableIdx,
                        Text_Date, Text_Version))
};

// Shows its first logo, fades the others in one after another, and goes.
class GameLogo : public Component {
 private:
  void Started() override;
  Task<> ShowAsync(int idxScreen, float seconds);

  Ref<GameStartOneScreen> GameStartOneScreen_;  // none: the one beside it
  std::vector<Ref<Graphic>> Logos;
  Curve Curve_Alpha{{{0, 0}, {1, 1}}};
  std::vector<Ref<Object>> OtherGOs;  // shown with them
  bool FlipXWhenIdxScreen2 = true;

  BOOST_DESCRIBE_CLASS(GameLogo, (Component), (), (),
                       (GameStartOneScreen_, Logos, Curve_Alpha, OtherGOs, FlipXWhenIdxScreen2))
};

// Makes a view for each screen, which its own camera shows, and behind them each kind of fish once, so that
// its pictures are loaded. It goes when all views have ended, or at the space key, if keys count.
class GameStart : public Component {
 public:
  void Msg_GameInitFinish();

  Event<> EvtGameInitFinish;

 private:
  void Created() override;
  void Started() override { PreloadAsync().Forget(); }
  void Update() override;
  Task<> PreloadAsync();
  void End();

  float TimeLoadTexture = 5.2f;
  Ref<Object> Prefab_GameStartView;
  Ref<CabinetInput> Keyboard;
  int _finished = 0;

  BOOST_DESCRIBE_CLASS(GameStart, (Component), (), (), (TimeLoadTexture, Prefab_GameStartView, Keyboard))
};

}  // namespace tidewheel::fishing
