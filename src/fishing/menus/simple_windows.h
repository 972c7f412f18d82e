#pragma once

#include <array>

#include "engine/stream/event.h"
#include "fishing/menus/menu_window.h"

namespace tidewheel::fishing {

// The start screen, and the question whether to quit, which the back key asks. The scene links their buttons.
class Moudle_MainStart : public Component {
 public:
  void Handle_GameBackStart();
  void start_Click();
  void Help_Click();
  void Achievement_Click();
  void Rank_Click();
  void YES_Click();
  void NO_Click();

 private:
  void Update() override;
  void LeaveFor(Event<>& window);

  Ref<Object> go_start, go_Quit;

  BOOST_DESCRIBE_CLASS(Moudle_MainStart, (Component),
                       (Handle_GameBackStart, start_Click, Help_Click, Achievement_Click, Rank_Click,
                        YES_Click, NO_Click),
                       (), (go_start, go_Quit))
};

// Opens the window of the settings.
class Moudle_Setting : public Component {
 public:
  void Handle_Setting();
  void Back_Click();

 private:
  void Started() override;

  Ref<Object> Prefab_Setting;
  MenuWindow _window;

  BOOST_DESCRIBE_CLASS(Moudle_Setting, (Component), (Handle_Setting, Back_Click), (), (Prefab_Setting))
};

// Help leads to an encyclopedia of the fish, and through the four pages of a tutorial.
class Moudle_Help : public Component {
 public:
  void Handle_GameHelp();

 private:
  void Started() override;
  void ShowEncyclopedia();
  void ShowTutorial(size_t page);

  Ref<Object> Prefab_HelpUI, Prefab_BaikeUI;
  Ref<Object> Prefab_Tutorial1, Prefab_Tutorial2, Prefab_Tutorial3, Prefab_Tutorial4;
  MenuWindow _help, _encyclopedia;
  std::array<MenuWindow, 4> _tutorial;

  BOOST_DESCRIBE_CLASS(Moudle_Help, (Component), (Handle_GameHelp), (),
                       (Prefab_HelpUI, Prefab_BaikeUI, Prefab_Tutorial1, Prefab_Tutorial2, Prefab_Tutorial3,
                        Prefab_Tutorial4))
};

// Lights the cup of each achievement that was earned.
class Module_Achievement : public Component {
 public:
  void Handle_GameAchievement();

 private:
  void Started() override;

  Ref<Object> Prefab_Achievement;
  MenuWindow _window;

  BOOST_DESCRIBE_CLASS(Module_Achievement, (Component), (Handle_GameAchievement), (), (Prefab_Achievement))
};

}  // namespace tidewheel::fishing
