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

// A bar on each screen whose control board is not connected; it follows a second late. And one on all screens
// while the disk refuses what the seats have.
class BoardErrorBars : public Component {
 private:
  void Created() override;
  void Started() override;
  Object& MakeBar(Vector2 place, const std::string& words);
  void Handle_Saved(bool isSaved);
  Task<> Handle_CtrlBoardStateChanged(int board, bool isConnected);

  Ref<Object> Prefab_ErrorBar;                          // with a text
  std::vector<Ref<LanguageItem>> LI_BoardNotAvailable;  // for one screen and for two; {0} is the board
  Ref<LanguageItem> LI_NotSaved;
  std::set<int> _missing;
  std::vector<Ref<Object>> _bars, _diskBars;

  BOOST_DESCRIBE_CLASS(BoardErrorBars, (Component), (), (),
                       (Prefab_ErrorBar, LI_BoardNotAvailable, LI_NotSaved))
};

// Lights the lamps of all controllers, and blinks that of a seat which has killed a fish.
class Ef_HardwareFlashLight : public Component {
 public:
  // Three times, unless it blinks already.
  void FlashLight(int controller);

 private:
  void Started() override;
  Task<> LightAllAsync();
  Task<> BlinkLampAsync(int controller);

  std::set<int> _blinking;

  BOOST_DESCRIBE_CLASS(Ef_HardwareFlashLight, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
