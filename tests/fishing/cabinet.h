#pragma once

#include "app/app.h"
#include "cabinet/control/simulated_control_board.h"
#include "engine/controls/touch/input.h"
#include "fishing/shots/bullet_modules.h"
#include "tests/fishing/sea.h"

namespace tidewheel::fishing {

// A cabinet with a simulated board, whose sea stays empty, and whose shots are single bullets.
class CabinetTest : public SeaTest {
 protected:
  using Key = cabinet::PelkCtrlIO_Key;

  // Also anew, with all that it has kept.
  void SwitchOn(bool skipsBoot = true) {
    Start("cabinet/main");
    Game().FishGenerator->IsGenerate = false;
    First<Module_Bullet>().Split = nullptr;
    if (skipsBoot) Strike({KeyCode::Space});
    Pass(0.1);
  }
  void SwitchOn(GunLayoutType layout, bool skipsBoot = true) {
    SwitchOn();
    Setting().GunLayoutType_.SetVal(layout);
    SwitchOn(skipsBoot);
  }

  static BackStageSetting& Setting() { return Game().BSSetting(); }
  static cabinet::SimulatedControlBoard& Board() { return First<cabinet::SimulatedControlBoard>(); }
  void Press(Key key, int at = 0) {
    Board().Handle({.at = at, .press = key});
    Pass(0.05);
    Board().Handle({.at = at, .release = key});
  }
  // Keys of the keyboard: all down for one frame, then all up.
  void Strike(std::initializer_list<KeyCode> keys) {
    for (InputEvent::Type type : {InputEvent::Type::KeyDown, InputEvent::Type::KeyUp}) {
      for (KeyCode key : keys) Input::Get().Handle({.type = type, .key = key});
      App().Frame();
    }
  }
  // From now on, or no longer: what the cabinet has to keep isn't written. What is under way still is.
  void SetDiskRefuses(bool refuses) {
    Loop::Get().RunUntil([] { return !Loop::Get().IsHeld(); }, 1);
    const Folder disk = Get<AppFolders>().data;
    const char *aside = "preferences.json.part", *inTheWay = "preferences.json.part/in_the_way";
    if (!refuses) return disk.Remove(aside);
    while (!disk.Has(inTheWay)) {
      try {
        disk.Write(inTheWay, "");
      } catch (const std::exception&) {  // somebody is writing just now
      }
    }
  }
  // Straight ahead of seat 0.
  static Fish& PutAhead(const std::string& kind, float distance = 300) {
    return Put(kind, Seat().GetObject().Position().XY() + Vector2{0, distance});
  }
  void Catch(const std::string& kind) {
    PutAhead(kind);
    Force(1);
    Shoot();
  }
  // Of those that are shown on objects of this name.
  template <class T>
  static size_t Count(const std::string& name) {
    size_t count = 0;
    for (const Object* root : World::Get().ActiveScene().Roots()) {
      for (const T* each : root->GetAllInChildren<T>()) count += each->GetObject().Name() == name;
    }
    return count;
  }
};

}  // namespace tidewheel::fishing
