#include "net/events/newest.h"

#include <gtest/gtest.h>

namespace tidewheel::net {
namespace {

// Each event tells what it takes, or "-" when it is dropped; "?" where it may be the other way round.
class NewestTest : public testing::Test {
 protected:
  void Tell(const char* what, const Booking& event) {
    event.Do([&] {
      seen += _newest.Take() ? what : "-";
      seen += _newest.IsUnclear() ? "? " : " ";
    });
  }
  static Booking Message() {
    Booking message;
    message.End();
    return message;
  }

  std::string seen;
  Loop loop;

 private:
  Newest _newest;
};

TEST_F(NewestTest, DropsWhatHasWaitedBehindAWindow) {
  const Booking purchase = Message().Next().Next();
  Tell("new", Message());
  Tell("old", purchase);
  Tell("newer", Message());
  EXPECT_EQ(seen, "new - newer ");
}

TEST_F(NewestTest, DoubtsWhatMayHaveBeenOvertaken) {
  const Booking call;
  call.Send();
  Tell("message", Message());
  call.End();
  Tell("answer", call.Next());
  Tell("rest", call.Next().Next());
  Tell("message", Message());
  const Booking next, other;
  next.Send();
  other.Send();
  next.End();
  Tell("answer", next);
  other.End();
  Tell("other", other);
  EXPECT_EQ(seen, "message answer? rest? message? answer other? ");
  loop.Advance(3);
  Tell("message", Message());
  const Booking waiting, later;
  waiting.Send();
  later.Send();
  waiting.End();
  later.End();
  Tell("later", later);
  Tell("what has waited", waiting);
  EXPECT_EQ(seen, "message answer? rest? message? answer other? message later -? ");
}

TEST_F(NewestTest, DoubtsEachOfTheMessagesThatAnAnswerMayHaveOvertaken) {
  Booking call;
  call.Send();
  call.End();
  Tell("answer", call.Next());
  for (int i = 0; i < 2; ++i) Tell("message", Message());
  loop.Advance(3);
  Tell("message", Message());
  EXPECT_EQ(seen, "answer message? message? message ");
}

}  // namespace
}  // namespace tidewheel::net
