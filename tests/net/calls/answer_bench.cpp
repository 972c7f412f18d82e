#include <benchmark/benchmark.h>

#include <chrono>
#include <nlohmann/json.hpp>

#include "engine/task/loop.h"
#include "net/calls/decryptor.h"
#include "net/events/event_queue_runner.h"

namespace tidewheel::net {
namespace {

// What the server answers to a player who plays 200 rounds ahead.
std::string ManyResults() {
  Json results = Json::Array();
  for (int i = 0; i < 200; ++i) {
    Json reels = Json::Array();
    for (const char* symbol : {"bell", "cherry", "coin", "crown", "fish"})
      reels.Append(Json::Array({symbol, "wild", symbol}));
    Json line = Json::Array({Json::Array({0, 1}), Json::Array({1, 1}), Json::Array({2, 1})});
    results.Append(Json::Object({{"id", 1'000'000 + i},
                                 {"win", 5000 * i},
                                 {"bet_standard", 10'000},
                                 {"events", Json::Array({Json::Object({{"type", "spin"},
                                                                       {"result", reels},
                                                                       {"lines", Json::Array({line, line})},
                                                                       {"win", 5000 * i},
                                                                       {"ratio", 0.5}}),
                                                         Json::Object({{"type", "bet_finish"}})})}}));
  }
  return Json::Object({{"batch", Json::Object({{"results", results}})}}).Write();
}

double SecondsOf(const std::function<int64_t()>& read) {
  auto began = std::chrono::steady_clock::now();
  benchmark::DoNotOptimize(read());
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
}

void ReadAnswer(benchmark::State& state) {
  const std::string text = ManyResults();
  const CipherKeys keys;
  const Decryptor decryptor(keys);
  auto ours = [&] {
    int64_t sum = 0;
    for (Json result : decryptor.ExtractJsonData(Json::Parse(text))["batch"]["results"]) {
      sum += result["win"].Integer();
      for (Json event : result["events"]) {
        Json type = event["type"];
        sum += static_cast<int64_t>(type.View().size());
      }
    }
    return sum;
  };
  auto theirs = [&] {
    int64_t sum = 0;
    nlohmann::ordered_json answer = nlohmann::ordered_json::parse(text);
    for (const auto& result : answer["batch"]["results"]) {
      sum += result["win"].get<int64_t>();
      for (const auto& event : result["events"])
        sum += static_cast<int64_t>(event["type"].get_ref<const std::string&>().size());
    }
    return sum;
  };
  if (ours() != theirs()) return state.SkipWithError("they read different things");
  double mine = 0, other = 0;
  for (auto _ : state) {
    other += SecondsOf(theirs);
    double now = SecondsOf(ours);
    mine += now;
    state.SetIterationTime(now);
  }
  state.counters["nlohmann_ms"] = other * 1000 / static_cast<double>(state.iterations());
  state.counters["ratio"] = other / mine;
  state.SetLabel("of 200 results, beside nlohmann::ordered_json; aim: a ratio of at least 3");
}
BENCHMARK(ReadAnswer)->UseManualTime()->Unit(benchmark::kMillisecond);

void RunEvents(benchmark::State& state) {
  Loop loop;
  EventHandleMethodMap handlers;
  int64_t sum = 0;
  handlers.Register("note", {handlers, [&sum](const Json&) { ++sum; }});
  auto runner = MakeOwned<EventQueueRunner>(handlers);
  Json events = Json::Array();
  for (int i = 0; i < 1'000'000; ++i) events.Append(Json::Object({{"type", "note"}}));
  for (auto _ : state) {
    if (runner->RunAsync(events).IsRunning()) state.SkipWithError("the list waits");
  }
  state.SetLabel("a million through the runner; aim: under 500 ms");
}
BENCHMARK(RunEvents)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tidewheel::net
