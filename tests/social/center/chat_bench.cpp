#include <benchmark/benchmark.h>

#include <ctime>

#include "app/app.h"
#include "engine/lists/recycling_list.h"
#include "net/events/event_queue_runner.h"
#include "tests/social/center/social.h"

namespace tidewheel::social {
namespace {

// The social centre, open on its chats.
class OpenChats : public SocialTest {
 public:
  OpenChats() {
    SignIn();
    OpenCenter();
  }

  static void AddTexts(const Json& messages, int chatId, int firstId, int count) {
    for (int id = firstId; id < firstId + count; ++id) {
      const std::string words = "Three lighthouses in a row, and I wasn't even looking! 今天手气不错。 ";
      messages.Append(Json::Object({{"id", id},
                                    {"conversation_id", chatId},
                                    {"created_at", 1'700'000'000 + id},
                                    {"sender_id", id % 3 ? felix : 1001},
                                    {"nickname", "Felix"},
                                    {"avatar", "1"},
                                    {"content", (id % 2 ? words + words : words) + std::to_string(id)}}));
    }
  }

  static Json Conversations(int count, int texts, int firstId = 1) {
    const Json all = Json::Array(), messages = Json::Array();
    for (int id = 1; id <= count; ++id) {
      const Json partner = Json::Object({{"id", felix}, {"nickname", "Felix"}, {"avatar", "1"}});
      all.Append(Json::Object({{"id", id},
                               {"type", "personal"},
                               {"updated_at", id * 7919 % 1000},
                               {"read_to", 100'000},
                               {"participants", Json::Array({partner})}}));
      AddTexts(messages, id, firstId + (id - 1) * texts, texts);
    }
    return Json::Object({{"type", "render_conversations"}, {"conversations", all}, {"messages", messages}});
  }

  // The seconds that this thread works on an event, if there is one, and on the frame that shows it: all that
  // comes before the graphics device draws.
  double Work(const Json& event = {}) {
    auto now = [] {
      timespec time{};
      clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
      return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
    };
    const double begun = now();
    if (!event.IsNone()) Get<net::EventQueueRunner>().RunAsync(Json::Array({event})).Forget();
    Loop::Get().Frame(1 / 60.);
    Stage::Get().Submit();
    const double work = now() - begun;
    Stage::Get().GetRenderer().DrawFrame();
    return work;
  }

  RecyclingList& List(std::string_view path) { return *Find(path)->Get<RecyclingList>(); }
  void TestBody() override {}
};

void FirstLoadOfChats(benchmark::State& state) {
  for (auto _ : state) {
    OpenChats chats;
    state.SetIterationTime(chats.Work(OpenChats::Conversations(200, 50)));
    if (chats.List("Side/Chats").CellCount() != 200) state.SkipWithError("they aren't shown");
  }
}
BENCHMARK(FirstLoadOfChats)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

void PageOfOlderTexts(benchmark::State& state) {
  OpenChats chats;
  int oldest = 10'000;
  chats.Work(OpenChats::Conversations(1, 5000, oldest));
  for (auto _ : state) {
    const Json page = Json::Array();
    OpenChats::AddTexts(page, 1, oldest -= 50, 50);
    state.SetIterationTime(chats.Work(Json::Object({{"type", "render_messages"}, {"messages", page}})));
  }
  if (chats.List("Messages/List").CellCount() != 15'000 - oldest) state.SkipWithError("they aren't shown");
}
BENCHMARK(PageOfOlderTexts)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);

// At 3,000 units a second.
void ScrollLongChat(benchmark::State& state) {
  OpenChats chats;
  chats.Work(OpenChats::Conversations(1, 5000));
  RecyclingList& list = chats.List("Messages/List");
  for (auto _ : state) {
    if (!list.IsScrolling()) list.ScrollTo(list.Position() - 30'000, 10);
    state.SetIterationTime(chats.Work());
  }
}
BENCHMARK(ScrollLongChat)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(300);

}  // namespace

}  // namespace tidewheel::social
