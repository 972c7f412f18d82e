/*
 * Runs the start screen with its question about quitting, and the windows for settings, help and
 * achievements. iState decides whether the start screen may return: while it is 0, closing a
 * window raises EvtBackStart, and Handle_GameBackStart shows the screen under the same condition.
 * Steps from one help page to another use Hide, which leaves the backdrop up, and the final one
 * uses Close.
 */
#include "fishing/menus/simple_windows.h"

#include "engine/controls/touch/input.h"
#include "engine/object/world.h"
#include "fishing/menus/menu_hub.h"
#include "fishing/menus/player_records.h"
#include "shell/launcher.h"

namespace tidewheel::fishing {

namespace {

Moudle_main& Menus() { return Moudle_main::Singlton(); }

}  // namespace

void Moudle_MainStart::Handle_GameBackStart() {
  if (Menus().IsAtStartScreen()) go_start->SetActive(true);
}

void Moudle_MainStart::start_Click() {
  go_start->SetActive(false);
  // Set before the event, so that from here on no closing window brings the start screen back.
  Menus().iState = 1;
  Menus().EvtSceneSelect.Raise();
}

void Moudle_MainStart::LeaveFor(Event<>& window) {
  go_start->SetActive(false);
  Menus().Open(window);
}

void Moudle_MainStart::Help_Click() { LeaveFor(Menus().EvtHelp); }
void Moudle_MainStart::Achievement_Click() { LeaveFor(Menus().EvtAchievement); }
void Moudle_MainStart::Rank_Click() { LeaveFor(Menus().EvtRank); }

void Moudle_MainStart::YES_Click() { World::Get().App().Get<shell::Launcher>().Quit(); }

void Moudle_MainStart::NO_Click() {
  go_Quit->SetActive(false);
  // In a running game this shows nothing, and only the question and the backdrop go away.
  Handle_GameBackStart();
  Menus().ShowBackdrop(false);
}

void Moudle_MainStart::Update() {
  if (!Input::Get().WentDown(KeyCode::Escape)) return;
  Menus().ShowBackdrop(true);
  go_start->SetActive(false);
  go_Quit->SetActive(true);
}

void Moudle_Setting::Started() {
  Menus().EvtSetting.Subscribe([this] { Handle_Setting(); }).EndWith(*this);
}

void Moudle_Setting::Handle_Setting() {
  _window.Show(*this, *Prefab_Setting, {{"button/fanhui", [this] { Back_Click(); }}});
}

void Moudle_Setting::Back_Click() {
  _window.Hide();
  Menus().ShowBackdrop(false);
}

void Moudle_Help::Started() {
  Menus().EvtHelp.Subscribe([this] { Handle_GameHelp(); }).EndWith(*this);
}

void Moudle_Help::Handle_GameHelp() {
  // This is also the way back from the encyclopedia. When that was never shown, hiding it does
  // nothing.
  _encyclopedia.Hide();
  _help.Show(*this, *Prefab_HelpUI,
             {{"button/fanhui", [this] { _help.Close(); }},
              {"button/baike", [this] { ShowEncyclopedia(); }},
              {"button/jiaocheng", [this] { ShowTutorial(0); }}});
}

void Moudle_Help::ShowEncyclopedia() {
  _help.Hide();
  _encyclopedia.Show(*this, *Prefab_BaikeUI, {{"button/fanhui", [this] { Handle_GameHelp(); }}});
}

void Moudle_Help::ShowTutorial(size_t page) {
  // The page to leave is the help window for page 0, and otherwise the tutorial page before.
  MenuWindow& before = page == 0 ? _help : _tutorial[page - 1];
  // Tapping "next" on the last page asks for one page too many, which closes the tutorial instead.
  // This must come before prefabs and _tutorial are indexed with that number.
  if (page == _tutorial.size()) return before.Close();
  before.Hide();
  const std::array prefabs{Prefab_Tutorial1, Prefab_Tutorial2, Prefab_Tutorial3, Prefab_Tutorial4};
  _tutorial[page].Show(*this, *prefabs[page], {{"next", [this, page] { ShowTutorial(page + 1); }}});
}

void Module_Achievement::Started() {
  Menus().EvtAchievement.Subscribe([this] { Handle_GameAchievement(); }).EndWith(*this);
}

void Module_Achievement::Handle_GameAchievement() {
  const Object& window = _window.Show(*this, *Prefab_Achievement, {{"fanhui", [this] { _window.Close(); }}});
  for (int cup = 1; cup <= PlayerRecords::cups; ++cup) {
    // Checked at each opening, so cups earned since the last one appear. They are only switched on
    // here; the others stay as the template has them.
    if (!PlayerRecords::Earned(static_cast<Achieve>(cup)).Val()) continue;
    NeededChild(window, "scrollinglist/ScrollableArea/获得成就/Cup" + std::to_string(cup) + "/cup(y)")
        .SetActive(true);
  }
}

}  // namespace tidewheel::fishing
