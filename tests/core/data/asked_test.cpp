/*
 * Exercises an Asked<int> whose values stay fresh for 60 seconds, with a request function that
 * counts its calls in sent. Requests wait on the task of one Completion until the test settles it
 * through Answer, which also runs the loop so that the callers get their result. The tests then
 * compare what the callers got with Fetching, Current and sent, to tell a shared request from a
 * repeated one.
 */
#include "core/data/asked.h"

#include <gmock/gmock.h>

#include "engine/task/loop.h"

namespace tidewheel::core {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Fetch = AskedData::Fetch;

// A server that answers when the test says so.
class AskedTest : public testing::Test {
 protected:
  void Answer(std::optional<int> value) {
    // A new Completion is put in place before Set, so that a request sent in reply to this answer
    // waits for the next one and not for the one being settled.
    std::exchange(waiting, {}).Set(value);
    loop.Advance(0.1);
  }

  Loop loop;
  Completion<std::optional<int>> waiting;
  int sent = 0;
  // Declared last and so destroyed first, while the members its function reaches through this
  // still exist.
  Owned<Asked<int>> data = MakeOwned<Asked<int>>(
      [this] {
        ++sent;
        return waiting.GetTask();
      },
      60);
};

TEST_F(AskedTest, CallersShareARequestAndItsAnswerForAMinute) {
  const auto first = data->GetAsync(), second = data->GetAsync();
  EXPECT_EQ(data->Fetching().Current(), Fetch::Running);
  Answer(5);
  EXPECT_EQ(first.Value(), 5);
  EXPECT_EQ(second.Value(), 5);
  // With the 0.1 s of Answer the value is 59.1 s old, just under 60; the 2 s further on make it
  // 61.1 and so too old.
  loop.Advance(59);
  EXPECT_EQ(data->GetAsync().Value(), 5);
  EXPECT_EQ(sent, 1);

  loop.Advance(2);
  const auto later = data->GetAsync();
  EXPECT_TRUE(later.IsRunning());
  Answer(6);
  EXPECT_EQ(later.Value(), 6);
}

TEST_F(AskedTest, AfterAFailureTheNextCallerAsksAgainAndTheOldValueIsNotTakenForNew) {
  data->Tell(5);
  loop.Advance(61);
  const auto refused = data->GetAsync();
  Answer(std::nullopt);
  EXPECT_FALSE(refused.Value());
  EXPECT_EQ(data->Fetching().Current(), Fetch::Failed);
  EXPECT_EQ(data->Current(), 5);

  std::vector<int> shown;
  // The 5 is out of date by now, so subscribing doesn't deliver it, though Current still returns
  // it.
  const Subscription showing = data->Latest().Subscribe([&](int value) { shown.push_back(value); });
  EXPECT_THAT(shown, IsEmpty());
  data->Tell(6);  // unasked, at last
  EXPECT_EQ(data->Fetching().Current(), Fetch::None);
  EXPECT_THAT(shown, ElementsAre(6));
  EXPECT_EQ(data->GetAsync().Value(), 6);
  EXPECT_EQ(sent, 1);
}

TEST_F(AskedTest, AnAnswerThatWasOnItsWayBeforeAChangeIsAskedForOnceMore) {
  const auto value = data->GetAsync();
  // The 5 may date from before the change, so it isn't handed out: a second request goes off and
  // the caller keeps waiting.
  data->Expire();
  Answer(5);
  EXPECT_TRUE(value.IsRunning());
  data->Expire();  // an answer that brings a change with it each time doesn't keep him waiting for ever
  Answer(6);
  EXPECT_EQ(value.Value(), 6);
  EXPECT_FALSE(data->IsFresh());
  EXPECT_EQ(sent, 2);
}

TEST_F(AskedTest, AChangeBehindEachAnswerDoesNotHaveItAskedForInEachFrame) {
  const auto ask = [this] { data->GetDataReadyAsync().Forget(); };
  const Subscription list = data->Outdated().Subscribe(ask);
  ask();
  // Ends once no request is left unanswered; the 9 stops it if requests never cease. The first
  // answer brings a second request, the second brings none, so sent stays at 2.
  for (int answered = 0; answered < sent && answered < 9; ++answered) {
    std::exchange(waiting, {}).Set(5);
    data->Expire();
    loop.Advance(0.1);
  }
  EXPECT_EQ(sent, 2);
}

TEST_F(AskedTest, AChangeIsAskedForThoughTheRequestBeforeItFails) {
  const auto value = data->GetAsync();
  data->Expire();
  Answer(std::nullopt);
  // The failure belongs to a request that was outdated anyway, so it shows as Running and not as
  // Failed.
  EXPECT_EQ(data->Fetching().Current(), Fetch::Running);
  Answer(6);
  EXPECT_EQ(value.Value(), 6);
}

TEST_F(AskedTest, WhatIsToldNoLongerLoadsThoughTheRestOfItsAnswerTakesTime) {
  const auto value = data->GetAsync();
  data->Tell(5);  // as an event does that has a window behind it
  EXPECT_EQ(data->Fetching().Current(), Fetch::None);
  data->Expire();
  EXPECT_EQ(data->Fetching().Current(), Fetch::Running);
  // Two answers are needed: the first request fails, and the Expire above has the value asked for
  // again.
  Answer(std::nullopt);
  Answer(6);
  EXPECT_EQ(value.Value(), 6);
  EXPECT_EQ(data->Fetching().Current(), Fetch::None);
}

TEST_F(AskedTest, WhatIsRenewedIsAskedForOnlyIfItWasToldBefore) {
  data->Renew();
  EXPECT_EQ(sent, 0);
  data->Tell(5);
  data->Renew();
  EXPECT_EQ(sent, 1);
  // Destroys the object while its request is under way; the late answer must not reach it.
  data = {};
  Answer(6);  // too late for anybody
}

}  // namespace
}  // namespace tidewheel::core
