#pragma once

#include <set>

#include "fishing/table/language_item.h"

// What the game does with the machine that it runs on. One of each stands in a cabinet's scene.
namespace tidewheel::fishing {

// Takes the whole display, at the size of the cabinet's screens, for as long as it is there.
class CabinetDisplay : public Component {
 private:
  void Created() override;
  void Destroyed() override;

  int _widthBefore = 0, _heightBefore = 0;

  BOOST_DESCRIBE_CLASS(CabinetDisplay, (Component), (), (), ())
};

// Bars that call the staff. On each screen whose control board is not connected, following a second late; and
// on all while the disk refuses what the seats have, and when that was lost with a damaged file, until the
// operator asks for his menus. The camera beside it shows them over all else; in the menus, beside the title.
class BoardErrorBars : public Component {
 private:
  void Created() override;
  void Started() override;
  Task<> AskDiskAsync();
  Task<> Handle_CtrlBoardStateChanged(int board, bool isConnected);
  void Handle_BackstageCalled();
  void ShowBars();
  void ShowBar(const Rect& screen, int row, const std::string& words);

  Ref<Object> Prefab_ErrorBar;                          // with a text
  std::vector<Ref<LanguageItem>> LI_BoardNotAvailable;  // for one screen and for two; {0} is the board
  Ref<LanguageItem> LI_NotSaved, LI_Forgotten;
  std::set<int> _missing;
  bool _isSaved = true;
  std::vector<Ref<Object>> _bars;

  BOOST_DESCRIBE_CLASS(BoardErrorBars, (Component), (), (),
                       (Prefab_ErrorBar, LI_BoardNotAvailable, LI_NotSaved, LI_Forgotten))
};

// Lights the lamps of all controllers, again when a board has been away, and blinks that of a seat which has
// killed a fish.
class Ef_HardwareFlashLight : public Component {
 public:
  // Three times, unless it blinks already.
  void FlashLight(int controller);

 private:
  void Started() override;
  Task<> LightAllAsync();
  Task<> BlinkLampAsync(int controller);

  std::set<int> _blinking;
  Task<> _lighting;

  BOOST_DESCRIBE_CLASS(Ef_HardwareFlashLight, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
