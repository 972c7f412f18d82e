/*
 * Checks the amount that a purse shows while calls are under way and the server's tellings come
 * early, late or out of order. Play() reads a script word by word and turns each word into a step
 * on a net::Booking or on the purse. The first test has scripts written by hand. In the second, a
 * small model of the server writes random ones and knows what is right once no call is open. An
 * empty answer from Play() means that every amount asked for was right.
 */
#include "account/money/purse.h"

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <random>
#include <sstream>

#include "engine/task/loop.h"

namespace tidewheel::account {
namespace {

// Plays what has come and gone, in that order, and says what is wrong. Letters are calls to the server:
//
//   a>     it is sent                                       1400    the server tells that he has 1,400
//   a<     it has ended                                     a:1400  the same, in the answer to a call
//   a!     it is refused                                    +500    the server gives him something, by a message
//   a?     nobody knows whether it was done                 =1300   he has to see 1,300
//   a-200  a price or a gain that belongs to it
//   ab+50  the same, which the server books with a or with b
//   ~      a second passes
std::string Play(const std::string& steps) {
  Loop loop;
  Purse purse([] {});
  std::map<char, net::Booking> calls;
  std::map<char, Purse::Entry> changes;  // the last of each call
  // Each script starts with a telling of 1000, which the amounts in the cases build on.
  std::istringstream words("1000 " + steps);
  for (std::string word; words >> word;) {
    // The letters come first in a word, so their count is where the rest begins: "ac-10" has 2 and
    // leaves "-10".
    const size_t letters = std::ranges::count_if(word, [](char each) { return std::isalpha(each); });
    net::Booking& call = calls[letters ? word[0] : ' '];
    // A message belongs to no call, so it gets the present anew each time and not the moment of an
    // earlier message.
    if (!letters) call = net::Booking::Present();
    const std::string what = word.substr(letters);
    // atoll() reads a sign but stops at ':' and '=', which are therefore skipped. Words such as
    // "a>" give a 0 that isn't used.
    const int64_t amount = std::atoll(what.c_str() + (what[0] == ':' || what[0] == '='));
    if (what == "~") {
      loop.Advance(1);
    } else if (what == ">") {
      call.Send();
    } else if (what == "<") {
      call.End();
    } else if (what == "!") {
      purse.Refuse(call);
    } else if (what == "?") {
      call.Lose();
      // Only the last change of the call is dropped, as the map keeps no earlier one.
      purse.Drop(changes[word[0]]);
    } else if (what[0] == '+' || what[0] == '-') {
      // The call goes on to its next booking before the purse gets the change, and later words
      // with this letter use that one.
      const Purse::Entry change = changes[word[0]] = purse.Add({{"coin", amount}}, call = call.Next());
      // The change belongs to the first call but is booked by the second, which needn't have been
      // sent yet: "ac-10" comes before any "c>".
      if (letters == 2) change->by = calls[word[1]];
      purse.Show(change);
    } else if (what[0] != '=') {
      call = call.Next();
      // The telling runs inside the call that brought it, or inside the present if it is a
      // message.
      call.Do([&] { purse.Tell({{"coin", amount}}); });
    } else if (purse.Shown("coin") != amount) {
      return fmt::format("{} in place of {}", purse.Shown("coin"), amount);
    }
  }
  return "";
}

std::string Times(int times, const std::string& step) {
  std::string steps;
  while (times-- > 0) steps += step;
  return steps;
}

// The same telling can mean two things: after a price of 200, a 1000 right behind the answer is
// old and 800 stays, but three seconds later it is believed.
TEST(Purse, TheAmountsSayWhatATellingHolds) {
  // A telling doesn't say which changes it holds, so the purse has to find those that explain it.
  // In "nine of ten" the prices are 1 to 9 and 50: 955 is 1000 less 45, so all but the 50 are
  // booked, and 905 is shown. With a friend's coins, 1500 fits neither the bet of 100 nor the win
  // of 476341, so both still apply: 1500 - 100 + 476341 = 477741.
  struct {
    const char* what;
    std::string steps;
  } cases[] = {
      {"a price, told after it was booked", "a-200 =800 a> 800 =800 a< =800 800 =800"},
      {"and before", "a-200 a> 1000 =800 a< =800 800 =800"},
      {"with its answer", "a-200 a> a< a:800 =800"},
      {"with its answer, which says that it was free", "a-200 a> a< a:1000 =1000"},
      {"in a message that comes behind the answer", "a-200 a> a< 1000 =800"},
      {"which has told it", "a-200 a> a< a:800 1000 =800"},
      {"and in one that comes much later: it was free", "a-200 a> a< ~ ~ ~ 1000 =1000"},
      {"refused", "a-200 a> 1000 =800 a< a! =1000"},
      {"lost, but booked", "a-200 a> a< =800 800 a! =800"},
      {"lost and booked, as a gift comes behind the answer that holds both",
       "a-200 a> a< b> b< b:1600 a? +800 =1600 1600 =1600"},
      {"and as an old message comes behind it", "a-200 a> a< b> b< b:800 a? 1000 =800"},
      {"also after many tellings", Times(20, "1000 ") + "a-200 a> a< b> b< b:800 a? 1000 =800"},
      {"lost before it was booked, and paid again, both for the next result",
       "ac-10 a> a< b> b< b:1000 a? =1000 dc-10 d> d< d:990 =990"},
      {"lost and not booked", "a-200 a> a< b> b< b:1800 a? +800 =1800"},
      {"and the gift wasn't, either", "a-200 a> a< b> b< b:1000 a? +800 =1800"},
      {"lost, and never told", "a-200 a> a< =800 a? =1000" + Times(120, " -1") + " =880"},
      {"before it is sent", "a-200 1000 =800 1500 =1300"},

      {"a prize that was told just before the answer", "a-20 a> 1480 a< a+500 =1480"},
      {"and after only its price was booked", "a-20 a> 980 =980 a< a+500 =1480"},
      {"and before both", "a-20 a> 1000 a< a+500 =1480"},
      {"before the telling of an answer", "a> a< a+500 a:1500 =1500"},
      {"of an answer that comes again", "a> a< 1500 b> b< b+500 b:1500 =1500"},
      {"behind the telling of an answer", "a> a< a:1500 a+500 =1500"},
      {"which doesn't hold it", "a> a< a:1000 a+500 =1500"},
      {"one that was known before, and is booked after it", "a-100 a> a+500 a< a:900 =1400"},
      {"a prize that comes as a message, too", "a> +500 a< a+500 =1500 b> +500 b+400 b< =2400"},

      {"a friend's coins while a win is being confirmed", "a-100 a> a+476341 1500 =477741 a< =477741"},
      {"after the bet was booked", "a-100 a> a+476341 477741 =477741 a< =477741"},
      {"a win that the server works out lower by one", "a-100 a> a+777 1676 =1676 a< =1676"},
      {"a gift while a price is being paid", "a-200 a> 850 =850 a< =850"},

      {"two calls, one of them booked", "a-200 b-300 a> b> 800 =500 a< b< =500"},
      {"only the second", "a-200 b-300 a> b> 700 =500 a< b< =500"},
      {"nine of ten", "a-1 b-2 c-3 d-4 e-5 f-6 g-7 h-8 i-9 j-50 a> b> c> d> e> f> g> h> i> j> 955 =905"},
      {"one that has ended doesn't wait for an older one", "a-200 a> b-300 b> b< 700 =500 a< =500"},
      {"an answer from before the end of another call", "a> b-200 b> b< a< a:1000 =800"},
      {"an answer that was overtaken", "a> a< b-200 b> b< 800 a:1000 =800"},
      {"by another, and that tells its own prize", "a-200 a> b> b+500 a< b< b:1500 =1300"},
      {"by a gift", "a> +400 a< a:1500 a+500 =1900"},
      {"and that holds a gift which comes only now", "a-200 a> a< a:1200 +400 =1200"},
      {"three, the last one first", "a> b> c> c< c+300 c:1600 b< b+200 b:1300 a< a+100 a:1100 =1600"},

      {"wins that are paid with their results", "a-100 a> ac+50 a< 950 b> bc+60 b< 1010 c> c+70 c< =1080"},
      {"and at the end of the bet", "a-100 a> ac+50 a< 900 b> bc+60 b< 900 c> c+70 c< =1080"},
      {"a win that is taken back for a bought spin",
       "a+500 a> a< 1500 b> b-10 bc-500 =990 990 b< =990 c> c+700 c< =1690 1690 =1690"},
      {"and one that isn't", "a+500 a> a< 1500 b> b-10 bc-500 b< 1490 =990 c> c+700 c< =1690 1690 =1690"},

      {"what is held is forgotten", "a-200 a> 800" + Times(30, " 811") + " a< a! =811"},
      {"what isn't, is not", "a-200 a> 1000" + Times(30, " 1011") + " =811"},
      {"many changes without a telling", "a-200 a> 1000 a<" + Times(120, " -200") + " =-23200"},
  };
  for (const auto& [what, steps] : cases) EXPECT_EQ(Play(steps), "") << what << ": " << steps;
}

// The server books several calls in any order, each at some moment between its sending and its end, and tells
// what he has whenever it likes, also with answers that overtake each other.
TEST(Purse, IsRightWheneverNoCallIsUnderWay) {
  for (int seed = 0; seed < 500; ++seed) {
    // All chance comes from the seed, so a failing script comes again on the next run.
    std::mt19937 random(seed);
    auto oneIn = [&](unsigned times) { return random() % times == 0; };
    struct Call {
      char name;
      int64_t amount;
      // 0 until the server has booked the call.
      int64_t told = 0;  // with its answer, which was written when it was booked
    };
    std::vector<Call> open;
    std::string steps = "1000000";
    int64_t has = 1'000'000;
    // Goes on until all 26 calls have been sent and have ended.
    for (char next = 'a'; next <= 'z' || !open.empty();) {
      if (next <= 'z' && open.size() < 3 && oneIn(3)) {
        open.push_back({next++, static_cast<int64_t>(random() % 100'000) - 50'000});
        // The + in the format writes a sign before gains too, by which Play() knows a change.
        steps += fmt::format(" {0}> {0}{1:+}", open.back().name, open.back().amount);
      } else if (!open.empty()) {
        const auto call = open.begin() + random() % open.size();
        if (!call->told) {
          // Booking writes no step: the script shows it only through the tellings that follow.
          call->told = has += call->amount;
        } else {
          steps += fmt::format(" {}<", call->name);
          // This amount is as old as the booking, so it may differ from has if other calls were
          // booked since.
          if (oneIn(2)) steps += fmt::format(" {}:{}", call->name, call->told);
          open.erase(call);
        }
      }
      if (oneIn(4)) steps += fmt::format(" {}", has);
      // While a call is open, the right amount depends on whether it was booked, which the purse
      // can't always know. With none open there is one right answer.
      if (open.empty()) steps += fmt::format(" ={}", has);
    }
    EXPECT_EQ(Play(steps), "") << steps;
  }
}

}  // namespace
}  // namespace tidewheel::account
