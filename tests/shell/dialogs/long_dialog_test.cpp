/*
 * Shows dialogs in the whole game, with its real layout and content files: one with far too much
 * text, one whose template cannot be read, and one whose address does not open.
 */
#include "app/app.h"
#include "engine/lists/scroll_area.h"
#include "shell/dialogs/dialog_window.h"
#include "tests/whole_game.h"

namespace tidewheel::shell {
namespace {

using LongDialogTest = WholeGameTest;

TEST_F(LongDialogTest, TheTextScrollsAndTheButtonsStay) {
  SignIn();
  std::string text;
  for (int line = 1; line <= 60; ++line) text += fmt::format("This is line {} of the rules.\n", line);
  // The long text is both title and message, so neither of them may push the buttons out of the
  // panel.
  Task<bool> answer = Get<DialogWindow::Factory>().CreateOkCancelAsync(text, text);
  Pass(1);
  Do(R"({"do":"drag","on":{"path":"Panel/Body"},"to":[640,100]})");
  Pass(2);
  EXPECT_GT(Find("Panel/Body")->Get<ScrollArea>()->Position(), 200);
  Rect panel = Stage::Get().ViewOf(*Find("DialogWindow/Panel")).ToScreen(*Find("DialogWindow/Panel"));
  EXPECT_LE(panel.height, height);
  Tap("Buttons/Ok");
  EXPECT_TRUE(Await(answer));
}

TEST_F(LongDialogTest, WithoutItsTemplateADialogIsAnError) {
  // A lone brace is not valid JSON, so the template cannot be read. It is written before signing
  // in, so that the game meets it from the start.
  WriteContent("shell/dialog_window.template.json", "{");
  SignIn();
  // The errors so far are dropped, so the later call returns just those of the event.
  TakeErrors();
  Await(Play(R"({"type":"render_dialog","content":"Hello"})"));
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("no template for dialogs")));
}

TEST_F(LongDialogTest, AnAddressThatIsNotOpenedIsShown) {
  SignIn();
  Play(R"({"type":"render_redirect","content":"Update","url":"shop://app/7","force":true})").Forget();
  Pass(1);
  Tap("Buttons/Ok");
  Pass(1);
  EXPECT_TRUE(Shows("This address cannot be opened from here:\nshop://app/7"));
}

}  // namespace
}  // namespace tidewheel::shell
