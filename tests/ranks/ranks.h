/*
 * Adds to the fixture of the whole game what the tests of rankings share: sending events, pressing
 * by text, and reading lists and avatar pictures as they are shown. The readers look at live
 * objects, so the window or tile concerned has to be there when they are called.
 */
#pragma once

#include <fmt/format.h>

#include "engine/lists/recycling_list.h"
#include "engine/ui/graphics/text.h"
#include "server/server.h"
#include "shell/resources/res_manager.h"
#include "tests/whole_game.h"

namespace tidewheel::ranks {

using testing::ElementsAre;
using testing::IsEmpty;

class RanksTest : public WholeGameTest {
 protected:
  RanksTest() { afterPress = 0.7; }

  // The text is put into the JSON as it is and must not contain quotes or backslashes.
  void PressText(std::string_view text) { Press(fmt::format(R"({{"text":"{}"}})", text)); }
  void Tell(const std::string& events) {
    Await(Play(events));
    // Gives the views a moment to follow the events before a test reads them.
    Pass(0.2);
  }

  Object& Row(std::string_view list, int index) { return *Find(list)->Get<RecyclingList>()->CellAt(index); }
  // Of each row in view, what this part says; "-" where it is hidden, or has no such part.
  std::vector<std::string> Column(std::string_view list, std::string_view part) {
    std::vector<std::string> texts;
    const RecyclingList& rows = *Find(list)->Get<RecyclingList>();
    // FirstShown can be negative, which is raised to 0. With nothing shown the loop doesn't run
    // and the result is empty.
    for (int i = std::max(rows.FirstShown(), 0); i <= rows.LastShown(); ++i) {
      const Object* shown = rows.CellAt(i)->FindChild(part);
      texts.push_back(shown && shown->IsActiveInTree() ? shown->Get<Text>()->GetText() : "-");
    }
    return texts;
  }

  // The names of the avatars that three pictures show; 0 for the placeholder.
  std::vector<int> Faces(const std::string& holder) {
    // Finds names by comparison: the picture in the top bar is given the avatars 1 to 12 in turn,
    // and a place whose sprite is the same has that name. Afterwards the top bar is left with
    // avatar 12, and 0.6 has passed.
    Image& probe = *Find("TopBar/Avatar/Picture")->Get<Image>();
    std::vector<int> faces(3);
    for (int name = 1; name <= 12; ++name) {
      Get<shell::ResManager>().SetAvatar(probe, std::to_string(name));
      Pass(0.05);
      for (size_t i = 0; const char* place : {"/First/Picture", "/Second/Picture", "/Third/Picture"}) {
        if (Find(holder + place)->Get<Image>()->GetSprite() == probe.GetSprite()) faces[i] = name;
        ++i;
      }
    }
    return faces;
  }
};

}  // namespace tidewheel::ranks
