#pragma once

#include "engine/ui/graphics/text.h"
#include "slots/titles/common/modes/play_look.h"

namespace tidewheel::marble_vault {

// Five reels of eight rows. In normal play the lower four count, and the upper half of the window leans back;
// in the free modes it stands up. The strips are those of the PlayLook.
class DurizOdirOdozevaSlots : public legacy::Slots {
 public:
  // At once.
  void SetUpMainGame();
  // In 3 s. The rows and strips change when it begins.
  TweenSequence RenderMainGame();
  TweenSequence RenderCashInRoll() { return Unfold("cash_in_roll"); }
  TweenSequence RenderFastLineRoll() { return Unfold("fast_line_roll"); }

  // Each line steps forward for 2 s, and then the win of all of them runs onto the meter. Lines are lists of
  // cells, as the cells of PerformScatter are.
  Task<> PerformWinningLines(Json lines, double pays);
  Task<> PerformScatter(Json positions) { return PerformWinningSymbols(positions, {}); }
  // Every mystery cell becomes this symbol, under cards that turn over.
  Task<> PerformMysteryStacksReveals(std::string revealToSymbolName);
  // The player picks an option, and finds the multiplier of the row under it. The pays are those of the row,
  // multiplied. He may take as long as he likes.
  Task<> PerformFastLineMultiplier(int row, int multiplier, double totalPays);
  // Each of {"position", "pays"} counts what its symbol is worth, and adds it to the meter.
  Task<> PerformCashInSymbols(Json infos);

 protected:
  void Created() override;
  Steps CreateSpinRenderTasks() override { return {Step(&DurizOdirOdozevaSlots::Next_RenderResult)}; }
  void BeforeSpin() override;
  void OnReelStop(int reel) override;

 private:
  TweenSequence Unfold(const std::string& mode);
  Tween TurnTitle(float degrees);
  std::vector<legacy::Symbol*> ActiveSymbols(int reel) const;
  Task<> PerformWinningSymbols(Json cells, Json lines);
  Task<> FlipCardsAsync(Vector3 place, std::vector<std::string> faces);
  Sprite FaceOf(const std::string& symbol) const;
  float RowHeight() const;

  Ref<legacy::PlayLook> _look;
  Ref<Object> _slots3DUpper;
  Ref<AlphaGroup> _upperDimmer;
  Ref<Object> _titleGroup, _titleFront, _titleBack;  // a board with two sides
  std::map<std::string, Ref<Object>> _titles;        // on its back, by mode
  float _titleAngle = 0;                             // about its long axis
  Ref<Object> _symbolPack3D;  // template of the cards: "Sprite" lies under "Pivot/Sprite", which turns over
  Ref<Object> _symbolPanel;   // over the reels: where the cards are put
  // What a fast line has: its frame, the options above it or below, and the multiplier.
  Ref<Object> _fastLineFrame, _fastLineOptionPanelUp, _fastLineOptionPanelDown;
  Ref<Text> _fastLineMultiplier;

  int _activeRows = 4;
  int _winningKeys = 0;  // that landed in this spin
  bool _hasF = false;    // a fast line may come

  Injected<slots::GameDataSource> _gameDataSource;

  BOOST_DESCRIBE_CLASS(DurizOdirOdozevaSlots, (legacy::Slots), (), (),
                       (_look, _slots3DUpper, _upperDimmer, _titleGroup, _titleFront, _titleBack, _titles,
                        _symbolPack3D, _symbolPanel, _fastLineFrame, _fastLineOptionPanelUp,
                        _fastLineOptionPanelDown, _fastLineMultiplier, _gameDataSource))
};

}  // namespace tidewheel::marble_vault
