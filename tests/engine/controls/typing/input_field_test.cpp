/*
 * Drives an input field with simulated taps, keys and text events and compares its text and
 * announcements with expected strings. Show loads a fresh field and connects its three events to
 * one log, told, where = marks a change, ! a submission and . the end of writing. It has to run
 * before field is used, since it is what sets it, and the table test runs it again for each case.
 */
#include "engine/controls/typing/input_field.h"

#include "tests/engine/controls/controls.h"

namespace tidewheel {
namespace {

class InputFieldTest : public ControlsTest {
 protected:
  void Show(const std::string& fields = "") {
    // fields lands inside the InputField object after its last member, so unless it is empty it
    // must begin with a comma.
    Load(Box("Name", {0, 100, 100, 40},
             R"(,"Image":{},"InputField":{"label":"Label","placeholder":"Hint")" + fields + "}" +
                 Children(Box("Label", {0, 0, 100, 40}, R"(,"Text":{"size":20})") + R"(,{"name":"Hint"})")) +
         "," + Box("Send", {0, 0, 100, 40}));
    field = Get<InputField>("Name");
    told.clear();
    all.Clear();
    auto note = [this](const char* what) {
      return [this, what](const std::string& text) { told += what + text + " "; };
    };
    // Subscribing comes after the load, so a value given in the JSON isn't logged.
    field->ValueChanged().Subscribe(note("=")).EndWith(all);
    field->Submitted().Subscribe(note("!")).EndWith(all);
    field->Ended().Subscribe(note(".")).EndWith(all);
  }
  void Type(const std::string& text) { Do({.type = Type::TextTyped, .text = text}); }
  void Strike(KeyCode key, bool control = false, bool shift = false) {
    Do({.type = Type::KeyDown, .key = key, .shift = shift, .control = control});
    Do({.type = Type::KeyUp, .key = key});
  }
  Ref<InputField> field;
  Subscriptions all;
  std::string told;
};

TEST_F(InputFieldTest, TellsWhatIsWritten) {
  struct {
    const char* what;
    std::string fields;
    std::function<void()> act;
    const char *text, *told;
  } cases[] = {
      {"typed and sent", "", [&] { Tap("Name"), Type("a"), Type("b"), Strike(KeyCode::Enter); }, "ab",
       "=a =ab !ab .ab "},
      {"ended by a touch elsewhere, before that tells", "",
       [&] { Tap("Name"), Type("a"), Press(Middle("Send")), Type("b"); }, "a", "=a .a "},
      {"set by code", "", [&] { field->SetText("x"), field->SetText("x"); }, "x", "=x "},
      {"words are replaced while they are written", "",
       [&] {
         // The log subscribed first, so =damn is written before this handler puts in the stars,
         // which is a change of its own. The caret stays behind the fourth star, so the ! lands at
         // the end.
         field->ValueChanged()
             .Subscribe([&](const std::string& text) {
               if (text == "damn") field->SetText("****");
             })
             .EndWith(all);
         Tap("Name"), Type("damn"), Type("!");
       },
       "****!", "=damn =**** =****! "},
      {"an input method decides", "",
       [&] {
         // The half-written ni is never announced; the field changes when the input method sends
         // 你.
         Tap("Name"), Do({.type = Type::TextEdited, .text = "ni"}), Strike(KeyCode::Backspace), Type("你");
       },
       "你", "=你 "},
      {"several lines", R"(,"lines":true)",
       [&] { Tap("Name"), Type("a"), Strike(KeyCode::Enter), Type("b"), Strike(KeyCode::Up), Type("c"); },
       "ac\nb", "=a =a\n =a\nb =ac\nb "},
      {"a number is written anew, a text goes on", R"(,"value":"12","kind":"Integer")",
       [&] {
         // After the tap, 7 replaces 12 as a whole, and the x is refused. Escape ends the writing
         // without a submission. Once the kind is Any, the tap at 90 puts the caret behind the 7.
         Tap("Name"), Type("7x"), Strike(KeyCode::Escape), field->SetKind(TextKind::Any),
             Tap(Vector2{90, 120}), Type("x");
       },
       "7x", "=7 .7 =7x "},
      {"copied, cut and pasted", R"(,"value":"ab","limit":5)",
       [&] {
         Tap("Name"), Strike(KeyCode::A, true), Strike(KeyCode::C, true), Strike(KeyCode::End);
         // The limit of 5 cuts the second paste: abab plus ab gives ababa. Shift and Left then
         // select the last a, which is cut and pasted at the front.
         Strike(KeyCode::V, true), Strike(KeyCode::V, true);
         Strike(KeyCode::Left, false, true), Strike(KeyCode::X, true), Strike(KeyCode::Home),
             Strike(KeyCode::V, true);
       },
       "aabab", "=abab =ababa =abab =aabab "},
      {"a password stays where it is", R"(,"value":"ab","kind":"Password")",
       [&] {
         // The cut must leave both password and clipboard alone: the later paste still brings the
         // - set here.
         display.SetClipboard("-");
         Tap("Name"), Strike(KeyCode::A, true), Strike(KeyCode::X, true), Strike(KeyCode::End),
             Strike(KeyCode::V, true);
       },
       "ab-", "=ab- "},
      {"closed", R"(,"interactable":false)", [&] { Tap("Name"), Type("a"); }, "", ""},
      {"closed or hidden while somebody writes", "",
       [&] {
         // Switching off and hiding both end the writing at once, which gives the two .a entries;
         // b and c come too late.
         Tap("Name"), Type("a"), field->SetInteractable(false), Type("b");
         field->SetInteractable(true), Tap("Name"), Find("Name").SetActive(false), Type("c");
       },
       "a", "=a .a .a "},
  };
  for (auto& c : cases) {
    Show(c.fields);
    c.act();
    EXPECT_EQ(field->GetText(), c.text) << c.what;
    EXPECT_EQ(told, c.told) << c.what;
  }
}

TEST_F(InputFieldTest, ShowsTheText) {
  Show();
  Text& label = Get<Text>("Label");
  Object& hint = *Find("Name").FindChild("Hint");
  EXPECT_TRUE(hint.IsActive());
  field->SetText("<b>a</b>");
  EXPECT_FALSE(hint.IsActive());
  EXPECT_FALSE(label.tags) << "what players write is shown as it stands";
  field->SetKind(TextKind::Password);
  // One dot stands for each of the eight characters, angle brackets included.
  EXPECT_EQ(label.GetText(), "••••••••");
}

TEST_F(InputFieldTest, TheCaretIsWhereTheFingerWas) {
  Show(R"(,"value":"iiiiWWW")");
  Tap({1, 120});
  Type("<");
  Tap({98, 120});
  Type(">");
  EXPECT_EQ(field->GetText(), "<iiiiWWW>");
  // Dragging selects.
  Press({99, 120});
  Move({50, 120});
  Move({0, 120});
  Release({0, 120});
  Type("x");
  EXPECT_EQ(field->GetText(), "x");

  // A long text moves, so that the caret stays in the box, and back again.
  auto start = [&] { return Find("Label").AnchoredPosition().x; };
  Type("a long text that goes on and on");
  EXPECT_LT(start(), -100);
  Tap({50, 120});
  Type("|");
  EXPECT_GT(field->GetText().find('|'), 15) << "a touch counts where the text is seen";
  Object* label = world.Copy(*field, &Find("Canvas")).GetObject().FindChild("Label");
  EXPECT_EQ(label->AnchoredPosition().x, 0) << "nobody writes in a copy";
  EXPECT_FALSE(label->Children()[0]->IsActive());
  Strike(KeyCode::Home);
  EXPECT_EQ(start(), 0);
}

}  // namespace
}  // namespace tidewheel
