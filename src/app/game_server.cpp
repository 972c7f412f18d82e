/*
 * Opens the sample server within the program, or plays on the one at a given address, and keeps
 * the latter in step with the virtual clock. The constructor only prepares how to start; Open does
 * it, and can be called again. TellTime asks once and waits for the answer, then leaves a loop
 * running that reports the time.
 */
#include "app/game_server.h"

#include <filesystem>
#include <stdexcept>
#include <system_error>

#include "engine/base/log.h"
#include "engine/platform/room.h"
#include "engine/task/waits.h"
#include "engine/web/web_client.h"
#include "server/server.h"

namespace tidewheel::app {
namespace {

constexpr double longestCall = 10;  // seconds

// Throws with the reason when nothing can be written there.
void CheckRights(const std::string& folder) {
  constexpr const char* probe = "probe";
  try {
    std::filesystem::create_directories(folder);
    // Folders that exist already prove nothing about writing, so an empty file is written and
    // removed again.
    Folder(folder).Write(probe, "");
    Folder(folder).Remove(probe);
  } catch (const std::system_error& failure) {
    throw std::runtime_error("The game can't keep anything in " + folder + ":\n" + failure.code().message() +
                             ".\nWith --data DIR it takes another folder.");
  }
}

}  // namespace

GameServer::GameServer(std::string url, const Folder& content, const Folder& data,
                       std::optional<uint64_t> seed)
    : _url(std::move(url)) {
  // Keeps the paths and the seed itself, because Open may call it long after the constructor has
  // returned.
  _start = [folder = data.PathOf("server"), content = content.PathOf("server"), seed] {
    server::Options options{.data = folder, .content = content};
    if (seed) options.seed = *seed;
    // Too little room is no error: the result is null, the address stays empty, and a later Open
    // tries again.
    if (!HasRoom(Folder(folder))) {
      LogError("GameServer", "{} has less than 1 MB of room", folder);
      return std::unique_ptr<server::Server>();
    }
    try {
      return std::make_unique<server::Server>(options);
    } catch (const std::runtime_error&) {
      // Throws a clearer reason if the folder can't be written; otherwise the server's own error
      // goes on.
      CheckRights(folder);
      throw;
    }
  };
  Open();
}

void GameServer::Open() {
  // The address is filled once the server is open, so another call doesn't start a second one.
  if (!_url.empty() || !_start) return;
  _own = _start();
  if (_own) _url = _own->Url();
}

// Here Server is a complete type, which the unique_ptr needs to delete it.
GameServer::~GameServer() = default;

const std::string& GameServer::Name() const { return _own ? _own->FirstUrl() : _url; }

Json GameServer::Script(const Json& command) {
  if (!_own && _url.empty()) throw std::runtime_error("the game has no server");
  if (!_own) throw std::runtime_error("the game plays on " + _url + ", not on a server of its own");
  return _own->Script(command);
}

void GameServer::TellTime(WebClient& web) {
  if (_own || _url.empty()) return;
  // No time passes with 0 seconds; it only finds out whether the server takes the time from a game
  // at all.
  const Task<> first = PassAsync(web, 0);
  Loop::Get().RunUntil([&] { return !first.IsRunning(); }, longestCall);
  if (first.Status() == TaskStatus::Failed) std::rethrow_exception(first.Failure());
  TellTimeAsync(web).Forget();
}

Task<> GameServer::TellTimeAsync(WebClient& web) {
  for (;;) {
    // Ten times as often while the last good answer said that the server lags.
    const double step = web.HoldsClock() ? 1 : 0.1;
    co_await RealSeconds(step);
    co_await PassAsync(web, step);
  }
}

Task<> GameServer::PassAsync(WebClient& web, double seconds) {
  const Loop::Hold hold;
  const WebResponse answer = co_await web.SendAsync({.url = _url + "/script",
                                                     .method = WebMethod::Post,
                                                     .body = Json::Object({{"pass", seconds}}).Write(),
                                                     .timeout = longestCall});
  // No answer at all is passed over; only a server that answers and refuses is taken to keep real
  // time.
  if (answer.failure != WebFailure::None) co_return;
  if (answer.IsSuccess()) co_return web.SetHoldsClock(Json::Parse(answer.body)["lags"] != true);
  throw std::runtime_error(_url +
                           " keeps real time, so nobody can play there with --clock fast.\nThe sample server "
                           "takes the time from a game when it is started with --scripts on.");
}

}  // namespace tidewheel::app
