/*
 * Checks the notes that stand in for a list: loading, failed or empty. Follow links the status to
 * one player's list, whose request waits for a task from answers. Answer completes that task, and
 * Says reads which notes are active, so a test decides when and in which order the answers come.
 */
#include "widgets/lists/list_status.h"

#include "engine/animate/animate_types.h"
#include "tests/widgets/widgets.h"

namespace tidewheel::widgets {
namespace {

using testing::ElementsAre;

// Two players' lists, for which a window asks in turn.
class ListStatusTest : public WidgetsTest {
 protected:
  ListStatusTest() {
    AddAnimateTypes(types);
    Load(R"({"template":"widgets/list_status"})");
    status = Get<ListStatus>("Status");
  }
  void Follow(int player) {
    // The count goes back to zero first, so that items of the player shown before do not pass for
    // those of the new one.
    status->ShowCount(0);
    status->Follow(lists[player], [this](const std::vector<int>& items) {
      shown = items;
      status->ShowCount(static_cast<int>(items.size()));
    });
  }
  void Answer(int player, std::optional<std::vector<int>> items) {
    // A fresh completion takes the place of the old one before that is told, so a request made in
    // response gets an open task.
    std::exchange(answers[player], {}).Set(std::move(items));
    Frames(1);  // a request ends in the frame after it has told
  }
  std::string Says() {
    std::string parts;
    for (const char* part : {"Loading", "Failed", "Empty"}) {
      if (status->GetObject().FindChild(part)->IsActive()) parts += part;
    }
    return parts;
  }

  Ref<ListStatus> status;
  std::map<int, Completion<std::optional<std::vector<int>>>> answers;
  core::AskedByKey<int, std::vector<int>> lists{[this](int player) { return answers[player].GetTask(); }};
  std::vector<int> shown;
};

TEST_F(ListStatusTest, ItTellsHowTheDataGoUntilThereIsSomething) {
  Follow(1);
  EXPECT_EQ(Says(), "Loading");
  Answer(1, std::nullopt);
  EXPECT_EQ(Says(), "Failed");
  Get<Button>("Retry").Clicked().Raise();
  EXPECT_EQ(Says(), "Loading");
  // An empty vector is an answer without items; nullopt is a failed request.
  Answer(1, {{}});
  EXPECT_EQ(Says(), "Empty");

  lists[1].Expire();
  EXPECT_EQ(Says(), "Loading");
  Answer(1, {{5}});
  EXPECT_EQ(Says(), "");
  lists[1].Expire();
  Answer(1, std::nullopt);
  EXPECT_EQ(Says(), "") << "what is shown stays";
  EXPECT_THAT(shown, ElementsAre(5));
}

TEST_F(ListStatusTest, ALateAnswerForAnotherIsNotShownButKept) {
  Follow(1);
  Follow(2);
  Answer(1, {{1}});
  EXPECT_EQ(Says(), "Loading");
  Answer(2, {{2}});
  EXPECT_THAT(shown, ElementsAre(2));
  // No answer is given after this: the one that came while the window followed player 2 is used.
  Follow(1);
  EXPECT_THAT(shown, ElementsAre(1));
  EXPECT_EQ(Says(), "");
}

}  // namespace
}  // namespace tidewheel::widgets
