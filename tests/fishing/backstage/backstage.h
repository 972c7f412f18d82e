#pragma once

#include "fishing/backstage/backstage_main.h"
#include "tests/fishing/cabinet.h"

namespace tidewheel::fishing {

// A cabinet with its operator at the panel. His keys are letters: u, d, l and r, y to confirm, n to cancel.
class BackstageTest : public CabinetTest {
 protected:
  // In English, unless the test has switched the cabinet on by itself.
  void OpenMenus() {
    if (GameMain::IsEditorShutdown()) {
      SwitchOn();
      Setting().LaguageUsing.SetVal(Language::En);
    }
    Press(Key::C, panel);
    ASSERT_TRUE(Comes("MainMenu", 3.2));
  }

  static void Hold(char key) { Board().Handle({.at = panel, .press = KeyOf(key)}); }
  static void LetGo(char key) { Board().Handle({.at = panel, .release = KeyOf(key)}); }
  void Keys(std::string_view keys) {
    for (char key : keys) {
      Hold(key);
      App().Frame();
      LetGo(key);
      App().Frame();
    }
  }
  // Into an empty entry, and confirms.
  void Digits(std::string_view digits) {
    for (char digit : digits) Keys(std::string(digit - '0' + 1, 'u') + "r");
    Keys("y");
  }

  // The name of the row that the cursor is at.
  static std::string Chosen() {
    for (const auto* place : Backstage().GetObject().GetAllInChildren<CursorDimLocation>()) {
      const Vector3 away = place->GetObject().Position() - Backstage().Cursor->GetObject().Position();
      if (std::abs(away.x) + std::abs(away.y) < 0.1f) return place->GetObject().Name();
    }
    return "";
  }
  void GoTo(const std::string& row) {
    for (int tries = 0; tries < 12 && Chosen() != row; ++tries) Keys("d");
    ASSERT_EQ(Chosen(), row);
  }
  void Choose(const std::string& row) {
    GoTo(row);
    Keys("y");
  }

  // Makes this object, given as in a scene's file, a hidden part of the menus.
  void AddToMenus(const std::string& part, const std::string& fieldsOfMain = "") {
    WriteContent(
        "test/menus.template.json",
        fmt::format(
            R"({{"template": "cabinet/backstage", "children": [{}], "fishing.BackstageMain": {{{}}}}})", part,
            fieldsOfMain));
    WriteContent("cabinet/main.scene.json", R"({"template": "cabinet/cabinet",
      "change": {"Table": {"fishing.BackstageEntry": {"Prefab_Backstage": "@test/menus"}}}})");
  }

 private:
  static constexpr int panel = cabinet::IPelkControlIO::operatorPanel;
  static Key KeyOf(char letter) {
    constexpr Key keys[] = {Key::Up, Key::Down, Key::Left, Key::Right, Key::A, Key::B};
    return keys[std::string_view("udlryn").find(letter)];
  }
};

}  // namespace tidewheel::fishing
