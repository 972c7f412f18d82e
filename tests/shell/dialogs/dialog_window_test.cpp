/*
 * Calls the factory of dialogs directly and checks the texts, the answer or action that a button
 * leads to, and how long a dialog lives. The forms with a task report through it, the others
 * through the actions they are given. Most dialogs that somebody waits on go with the scope or
 * scene they were opened in, while a plain notice and a forced dialog outlive the scope.
 */
#include "shell/dialogs/dialog_window.h"

#include "core/text/localize_manager.h"
#include "engine/ui/canvas.h"
#include "tests/shell/dialogs.h"

namespace tidewheel::shell {
namespace {

class DialogWindowTest : public DialogsTest {
 protected:
  // The action keeps the pointer and not a copy of the text, so pass it string literals.
  auto Note(const char* what) {
    return [this, what] { notes += what; };
  }
  DialogWindow::Factory& dialogs = Get<DialogWindow::Factory>();
  std::string notes;
};

TEST_F(DialogWindowTest, AsksAndTellsTheAnswer) {
  core::Utils::LocalizeManager().SetCurrentLanguageCode("zh-TW");
  for (const char* button : {"Ok", "Cancel"}) {
    Task<bool> answer = dialogs.CreateOkCancelAsync("Leave?", "Your bet is lost.");
    EXPECT_EQ(Dialogs(), "Leave?|Your bet is lost.|取消|確定");
    loop.Advance(1);
    EXPECT_TRUE(answer.IsRunning());
    Tap(button);
    // Comparing with a std::string compares the characters; two plain literals would compare
    // addresses.
    EXPECT_EQ(Await(answer), button == std::string("Ok"));
    EXPECT_EQ(Dialogs(), "");
  }
  // The label for Ok is given before the one for Cancel, yet Dialogs lists Cancel first, as it
  // comes first among the dialog's children. An empty title leaves no empty part in front.
  dialogs.CreateOkCancelAsync("", "Sure?", "Yes", "No").Forget();
  EXPECT_EQ(Dialogs(), "Sure?|No|Yes");
}

TEST_F(DialogWindowTest, RunsTheActionOfTheButton) {
  struct {
    std::function<void()> show;
    const char *shown, *pressed, *runs;
  } cases[] = {
      {[&] { dialogs.CreateOk("Done"); }, "Done|OK", "Ok", ""},
      {[&] { dialogs.CreateOk("Well", "Done", Note("ok")); }, "Well|Done|OK", "Ok", "ok"},
      {[&] { dialogs.CreateOkCancel("Well", "Go?", Note("ok")); }, "Well|Go?|Cancel|OK", "Cancel", ""},
      {[&] { dialogs.CreateOkCancel("", "Go?", "Go", Note("ok"), "Stay", Note("cancel")); }, "Go?|Stay|Go",
       "Cancel", "cancel"},
  };
  for (auto& c : cases) {
    notes.clear();
    c.show();
    EXPECT_EQ(Dialogs(), c.shown);
    loop.Frame(0.01);
    Tap(c.pressed);
    EXPECT_EQ(notes, c.runs) << c.shown;
    EXPECT_EQ(Dialogs(), "");
  }
}

TEST_F(DialogWindowTest, AQuestionGoesWithWhoHasAsked) {
  struct {
    std::function<void()> ask;
    bool goes;
  } cases[] = {
      {[&] { dialogs.CreateOkCancelAsync("", "Block?").Forget(); }, true},
      {[&] { dialogs.CreateOkCancel("", "Delete?", Note("ok")); }, true},
      {[&] { dialogs.CreateOkAsync("", "Then it opens").Forget(); }, true},
      {[&] { dialogs.CreateOk("", "To the store", Note("ok")); }, true},
      {[&] { dialogs.CreateOk("Sent"); }, false},
      {[&] { dialogs.CreateForceOkAsync("", "The end", "Leave", Note("left ")).Forget(); }, false},
  };
  for (auto& c : cases) {
    auto asker = MakeOwned<Scoped>();
    {
      // What is opened while this scope is entered belongs to the asker. The inner block ends
      // before the asker is destroyed, so the scope is left while it still exists.
      const Scope::Enter own(asker->GetScope());
      c.ask();
    }
    loop.Frame(0.01);
    const std::string shown = Dialogs();
    EXPECT_NE(shown, "");
    asker = {};
    loop.Frame(0.01);
    EXPECT_EQ(Dialogs(), c.goes ? "" : shown);
    if (!c.goes) Tap("Ok");
  }
  // No action has run: the questions closed unanswered, and the forced dialog was pressed only
  // after its asker, and with it the action, had gone.
  EXPECT_EQ(notes, "");
}

TEST_F(DialogWindowTest, LeavesNoWayOutWhereThereIsNone) {
  int presses = 0;
  Task<> asked = dialogs.CreateOkAsync("", "Well?"),
         forced = dialogs.CreateForceOkAsync("", "The end", "Leave", [&] { ++presses; });
  loop.Frame(0.01);
  // The forced dialog was opened last and lies on top, so it takes all three presses and stays.
  // The question below gets none of them.
  for (int i = 0; i < 3; ++i) Tap("Ok");
  EXPECT_EQ(presses, 3);
  EXPECT_EQ(Dialogs(), "Well?|OK + The end|Leave");
  // The question is cancelled with its scene, so whoever awaits it is not left hanging. The forced
  // dialog must go on without that scene.
  world.Unload(world.ActiveScene());
  loop.Frame(0.01);
  EXPECT_EQ(asked.Status(), TaskStatus::Cancelled);
  EXPECT_TRUE(forced.IsRunning());
}

TEST_F(DialogWindowTest, SeveralAreIndependent) {
  Task<> below = dialogs.CreateOkAsync("", "below"), above = dialogs.CreateOkAsync("", "above");
  loop.Frame(0.01);
  std::vector<int> orders;
  for (Object* root : world.ActiveScene().Roots()) {
    if (root->Get<DialogWindow>()) orders.push_back(root->Get<Canvas>()->GetOrder());
  }
  // Each new dialog lies 50 above the one before, so the tap below reaches only the newer one.
  EXPECT_THAT(orders, testing::ElementsAre(50, 100));
  Tap("Ok");
  EXPECT_EQ(Dialogs(), "below|OK");
  EXPECT_TRUE(below.IsRunning());
  EXPECT_EQ(above.Status(), TaskStatus::Done);
}

}  // namespace
}  // namespace tidewheel::shell
