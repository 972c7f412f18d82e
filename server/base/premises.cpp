/*
 * Lets players and timers act on the casino so that an act counts whole or not at all. Run passes
 * a call to the features inside Act, which commits the ledger when the handler returns, and
 * otherwise rolls it back and drops the letters that were pushed meanwhile. Try does the same for
 * a part of an act. Letters stay in the outbox until Deliver hands them to the cable, so that
 * comes after the act, as in RunDueTimers.
 */
#include "server/base/premises.h"

#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "engine/base/log.h"
#include "engine/json/record.h"
#include "engine/task/loop.h"

namespace tidewheel::server {
namespace {

// A bound for one RunDueTimers, so that work which sets new timers that are due at once can't hold
// it for ever.
constexpr int mostTimersAtOnce = 1000;
constexpr double secondsUntilNextTry = 60;

std::string ReadFile(const std::filesystem::path& path) {
  std::ifstream in(path, std::ios::binary);
  if (!in) throw std::runtime_error("can't read " + path.string());
  return (std::ostringstream() << in.rdbuf()).str();
}

Json ReadJson(const std::filesystem::path& path) {
  try {
    return Json::Parse(ReadFile(path));
  } catch (const JsonError& error) {
    throw JsonError(path.string() + ": " + error.what());
  }
}

// All that the house offers.
Json ReadHouse(const std::string& folder) {
  if (!std::filesystem::exists(folder + "/lobby.json"))
    throw std::runtime_error(folder + " has no lobby.json, so it is no house as content/server is one");
  return ReadData(folder);
}

}  // namespace

// Folders become nested objects and files are named without their extension: games/sample.json is
// data["games"]["sample"]. The two folders that are skipped here are read by Offers and Deals
// instead.
Json ReadData(const std::string& folder) {
  Json data = Json::Object();
  std::set<std::filesystem::directory_entry> files;  // by their names
  for (const auto& file : std::filesystem::directory_iterator(folder)) files.insert(file);
  for (const auto& file : files) {
    const std::string name = file.path().filename();
    if (name == Casino::offered || name == Casino::deals) continue;
    data.Set(file.path().stem().string(),
             file.is_directory() ? ReadData(file.path()) : ReadJson(file.path()));
  }
  return data;
}

// The data is read before the ledger is made, so a folder that is no house throws before anything
// that is kept is touched.
Premises::Premises(const std::string& content, const Folder& kept, uint64_t seed, Features features,
                   Cable& cable)
    : data(ReadHouse(content)),
      files(kept.Within("files")),
      features(std::move(features)),
      cable(cable),
      ledger(kept),
      _content(content),
      _seed(seed) {}

Answer Premises::Act(PlayerId player, const std::function<Answer(Casino&)>& act) {
  // Only letters beyond this count belong to this act. Those of earlier acts, still waiting for
  // Deliver, survive when it fails.
  const size_t letters = outbox.size();
  try {
    Answer answer = act(For(player));
    ledger.Commit();
    return answer;
  } catch (...) {
    outbox.resize(letters);
    ledger.RollBack();
    throw;
  }
}

bool Premises::Try(std::string_view what, const std::function<void()>& act) {
  const size_t letters = outbox.size();
  ledger.BeginAttempt();
  try {
    act();
  } catch (const Database::Failure&) {
    // Goes up to Act, which rolls back the whole, rather than being logged as the failure of one
    // part.
    throw;  // the next try may find it well again
  } catch (const std::exception& error) {
    LogError("Server", "{}: {}", what, error.what());
    outbox.resize(letters);
    ledger.EndAttempt(true);
    return false;
  }
  ledger.EndAttempt(false);
  return true;
}

Answer Premises::Run(const Call& call) {
  try {
    return Act(call.player, [&](Casino& casino) { return features.Run(casino, call); });
  } catch (Refusal& refusal) {
    refusal.events = EventList(refusal.events);
    if (call.method != "GET" && call.player != nobody) {
      // The refused act has been rolled back by now, so what the features do on hearing of it
      // needs an act of its own to be committed.
      Act(call.player, [&](Casino& casino) {
        features.Tell(Moment::refused, casino, {.events = refusal.events});
        return Answer();
      });
    }
    throw;
  }
}

void Premises::Deliver() {
  // The outbox is emptied first, so a letter that is pushed during the sending waits for the next
  // Deliver. The callback copies what it needs, since the letter is gone after the loop.
  for (const Letter& letter : std::exchange(outbox, {})) {
    auto forget = [this, to = letter.to, part = letter.part] { ForgetHeard(to, part); };
    cable.Push(letter.channel, letter.events, letter.to,
               letter.part.empty() ? std::function<void()>() : forget);
  }
}

void Premises::ForgetHeard(PlayerId player, const std::string& part) {
  try {
    Act(player, [&](Casino& casino) {
      casino.Forget(part);
      return Answer();
    });
  } catch (const std::exception& error) {
    LogError("Server", "can't forget {}: {}", part, error.what());
  }
}

void Premises::RunDueTimers() {
  for (int count = 0; count < mostTimersAtOnce; ++count) {
    const auto timer = ledger.DueTimer(Clock());
    if (!timer) return;
    try {
      // Removed before the work, so that the commit in Run writes down both together. If the work
      // throws, the rollback brings the timer back, and the handler below decides what becomes of
      // it.
      ledger.RemoveTimer(*timer);
      // The work gets a copy of the fields, as the timer itself is needed unchanged below to be
      // removed or set again.
      Run({.method = "timer", .path = timer->work, .fields = timer->about.Copy(), .player = timer->player});
    } catch (const Database::Failure&) {
      throw;
    } catch (const std::exception& error) {
      LogError("Server", "the timer {} failed: {}", timer->work, error.what());
      const bool isRefused = dynamic_cast<const Refusal*>(&error);
      Act(nobody, [&](Casino&) {
        ledger.RemoveTimer(*timer);
        // A refusal is an answer, not a breakdown, so even the house's work isn't tried again
        // after one.
        if (timer->player == nobody && !isRefused) ledger.SetTimer(*timer, Clock(), secondsUntilNextTry);
        return Answer();
      });
    }
    Deliver();
  }
}

// The first player's luck is that of the seed itself.
Casino& Premises::For(PlayerId player) {
  if (auto found = _casinos.find(player); found != _casinos.end()) return found->second;
  const auto first = FromJson<uint64_t>(data["player"]["profile"]["id"]);
  // Luck depends on the seed and the id alone, not on who comes first. The player two ids after
  // the first gets _seed plus twice the constant; unsigned numbers wrap, so a lower id works too.
  const uint64_t seed = _seed + (static_cast<uint64_t>(player) - first) * 0x9e3779b97f4a7c15;
  return _casinos.try_emplace(player, *this, player, seed).first->second;
}

Json Premises::Deals(const std::string& game) {
  // A game without a file gets an empty entry as well, so the disk is asked only the first time.
  const auto [found, isNew] = _deals.try_emplace(game);
  const std::filesystem::path path = std::filesystem::path(_content) / Casino::deals / (game + ".json");
  if (isNew && std::filesystem::exists(path)) found->second = ReadJson(path);
  return found->second;
}

bool Premises::Offers(const std::string& file) const {
  return std::filesystem::exists(std::filesystem::path(_content) / Casino::offered / file);
}

// Runs on from the time last set: after SetTime(1000), three real seconds later it gives 1003.
double Premises::Clock() const { return _time + Time::Real() - _since; }

void Premises::SetTime(double seconds) {
  _time = seconds;
  _since = Time::Real();
  ledger.LimitTimers(seconds);
}

}  // namespace tidewheel::server
