/*
 * Damages the server's answer to one call at a time and checks that the player still gets back to
 * a usable lobby with the balance the server has. Try and TryEach put Web between the game and the
 * network, arm one Way in the shared Spoiling and set off the call. Web uses the way on the first
 * request that fits, and ExpectNoTrap waits for that, lets ComesBack tap its way out and compares
 * the balance. Web has to be installed before the game starts, and a way armed before the call is
 * made.
 */
#include "tests/spoiled_answers.h"

#include <fmt/core.h>

#include <random>
#include <ranges>

#include "account/money/current_user_balance.h"
#include "app/app.h"
#include "app/hand.h"
#include "app/selector.h"
#include "net/calls/decryptor.h"
#include "server/server.h"

namespace tidewheel {
namespace {

// Either refusal is set and the real server is left out, or spoil turns the honest answer into the
// one the game gets and notes in where which member it hit.
struct Way {
  std::string name;
  int refusal = 0;  // this status, and the server never hears of the call
  std::function<std::string(Json answer, std::string& where)> spoil{};
  bool lasts = false;  // also when the call is made again
};

// Changes are made through holder and show up in the answer only because a copied Json shares its
// value with the one it came from.
struct Member {
  Json holder;
  std::string name, path;
};

// A wrong balance that is well-formed can't be told from a right one.
void CollectMembers(const Json& value, const std::string& path, std::vector<Member>& members) {
  // Paths carry the type of an event: in {"events":[{"type":"a","id":1}]} the members are /events,
  // /events/a.type and /events/a.id. An object whose type contains balance is left out with all
  // that is in it.
  std::string type = value["type"].Text();
  if (type.find("balance") != type.npos) return;
  for (auto [name, member] : value.Members()) {
    std::string inner = fmt::format("{}/{}{}", path, type.empty() ? "" : type + ".", name);
    members.push_back({value, std::string(name), inner});
    CollectMembers(member, inner, members);
  }
  // Of many that are alike, the first stands for all.
  for (const Json& element : value) {
    CollectMembers(element, path, members);
    if (element["type"].IsNone()) break;
  }
}

// Must match the number of entries that Ways begins with, since TryEach draws one way below this
// index and one from it on.
constexpr size_t crudeWays = 5;  // the first, which leave nothing of the answer

// These stay in force until ExpectNoTrap lifts them, so making the call again doesn't help the
// game.
const Way refused{.name = "refused again and again", .refusal = 422, .spoil = {}, .lasts = true},
    outOfOrder{.name = "out of order for good", .refusal = 500, .spoil = {}, .lasts = true};

std::vector<Way> Ways(uint64_t seed) {
  auto body = [](const char* text) { return [=](Json, std::string&) { return text; }; };
  std::vector<Way> ways = {{"no JSON", 0, body("<html>")},
                           {"empty", 0, body("")},
                           {"a bare 401", 401},
                           {"a bare 429", 429},
                           {"an event without a type", 0, body(R"({"events":[{}]})")}};
  // Each turns the old value into a new one, and an empty result means that the member is removed.
  // For another type, an array or object becomes a text and anything else an array.
  const std::pair<const char*, Json (*)(const Json&)> changes[] = {
      {"missing", [](const Json&) { return Json(); }},
      {"of another type",
       [](const Json& was) { return was.IsArray() || was.IsObject() ? Json("x") : Json::Array({1}); }},
      {"huge",
       [](const Json& was) { return was.Kind() == JsonKind::Integer ? Json(INT64_MAX) : Json(1e300); }},
      {"a very long text", [](const Json&) { return Json(std::string(20'000, 'w')); }},
  };
  std::mt19937_64 random(seed);
  // One round adds a way for each of the four changes, which makes 5 + 4 = 9 in all.
  for (int round = Repeats("SPOILS", 1); round > 0; --round) {
    for (const auto& [name, change] : changes) {
      // The draw is made now and not when the answer comes, so a seed gives the same draws
      // whatever the game does. It is cut to the number of members: with 7 of them, a draw of 16
      // hits index 2.
      ways.push_back({name, 0, [change = change, draw = random()](Json answer, std::string& where) {
                        std::vector<Member> members;
                        CollectMembers(answer, "", members);
                        if (members.empty()) return answer.Write();
                        const Member& member = members[draw % members.size()];
                        where = member.path;
                        Json value = change(member.holder[member.name]);
                        value.IsNone() ? void(member.holder.RemoveMember(member.name))
                                       : member.holder.Set(member.name, value);
                        return answer.Write();
                      }});
    }
  }
  return ways;
}

}  // namespace

struct SpoiledAnswersTest::Spoiling {
  // Starts a clean record but keeps isInterposed, without which Interpose would wrap the installer
  // once more. The call and the way are held by pointer and must outlive the try.
  void Begin(const Call& next, const Way& nextWay) {
    *this = {.isInterposed = true, .call = &next, .way = &nextWay, .how = nextWay.name};
  }

  bool isInterposed = false;
  bool isFresh = false;  // the game has just started, and is in the lobby
  const Call* call = nullptr;
  const Way* way = nullptr;  // until it has happened
  std::string how{}, where{};
  int status = 0;  // of the honest answer
  bool wasRefused = false;
};

// Lies between the game and the network.
class SpoiledAnswersTest::Web : public IWebClient, public Scoped {
 public:
  // The real client is taken from the platform, because the game's container hands out this class
  // as IWebClient.
  Web(Spoiling& spoiling, app::App& app, const net::Decryptor& decryptor)
      : _spoiling(spoiling), _real(app.GetPlatform().Get<IWebClient>()), _decryptor(decryptor) {}

  Task<WebResponse> SendAsync(WebRequest request, CancelToken token) override {
    // A way is used up before the call goes out, so a second try by the game gets an honest
    // answer, unless the way lasts.
    const Way* way = IsMeant(request) ? _spoiling.way : nullptr;
    if (way && !way->lasts) _spoiling.way = nullptr;
    if (way && way->refusal) {
      _spoiling.wasRefused = true;
      co_return {.status = way->refusal, .body = R"({"events":[]})"};
    }
    WebResponse response = co_await _real.SendAsync(request, token);
    if (!way) co_return response;
    _spoiling.status = response.status;
    // Only what looks like JSON is parsed and decrypted; another body goes to spoil as plain text.
    const bool isJson = response.body.starts_with('{') || response.body.starts_with('[');
    response.body =
        way->spoil(isJson ? _decryptor.ExtractJsonData(Json::Parse(response.body)) : Json(response.body),
                   _spoiling.where);
    co_return response;
  }

 private:
  bool IsMeant(const WebRequest& request) const {
    if (!_spoiling.way) return false;
    const std::string address = request.url.substr(0, request.url.find('?'));
    const std::string_view end = _spoiling.call->path;
    const bool isOnPath = end.ends_with('*') ? address.substr(0, address.find_last_not_of("0123456789") + 1)
                                                   .ends_with(end.substr(0, end.size() - 1))
                                             : address.ends_with(end);
    return isOnPath && (request.url + request.body).find(_spoiling.call->holding) != std::string::npos;
  }

  Spoiling& _spoiling;
  IWebClient& _real;
  const net::Decryptor& _decryptor;
};

SpoiledAnswersTest::SpoiledAnswersTest() : _spoiling(std::make_unique<Spoiling>()) {}
SpoiledAnswersTest::~SpoiledAnswersTest() = default;

void SpoiledAnswersTest::Interpose() {
  if (std::exchange(_spoiling->isInterposed, true)) return;
  // An installer set earlier still runs first. Spoiling and App are bound because Web's
  // constructor asks for them.
  installMore = [install = installMore, this](Container& game) {
    if (install) install(game);
    game.BindFrom<Spoiling>([this](Container&) { return _spoiling.get(); });
    game.BindFrom<app::App>([this](Container&) { return &App(); });
    game.Bind<Web>().As<IWebClient>();
  };
}

void SpoiledAnswersTest::Try(const Call& call) {
  Interpose();
  Start();
  ASSERT_TRUE(_spoiling->isFresh = bool(ComesBack()));
  std::vector<Way> ways = Ways(static_cast<uint64_t>(Repeats("SEED", static_cast<int>(seed))));
  // The lasting ways stay out for a call with leadsIn, because ExpectNoTrap wants the lobby back
  // while such a way is still in force.
  if (!call.leadsIn) ways.insert(ways.end(), {refused, outOfOrder});
  for (const Way& way : ways) {
    // A game that has just started or been rebooted into the lobby is used as it is; otherwise
    // each way begins with a reboot.
    if (!std::exchange(_spoiling->isFresh, false)) {
      Reboot();
      ASSERT_TRUE(ComesBack());
    }
    _spoiling->Begin(call, way);
    call.act();
    ExpectNoTrap(call);
  }
}

void SpoiledAnswersTest::TryEach(const std::vector<Call>& calls) {
  Interpose();
  std::mt19937_64 random(static_cast<uint64_t>(Repeats("SEED", static_cast<int>(seed))));
  for (const Call& call : calls) {
    // Each call draws its own seed from the one above, so a single number settles the whole run.
    std::vector<Way> ways = Ways(random());
    // Without SPOILS two ways do: one of the five crude ones and one of the changes.
    if (!Repeats("SPOILS", 0)) {
      ways = {ways[random() % crudeWays], ways[crudeWays + random() % (ways.size() - crudeWays)]};
    }
    if (call.act) ways.push_back(random() % 2 ? refused : outOfOrder);
    bool isIn = false;
    for (const Way& way : ways) {
      SCOPED_TRACE(call.path + " " + call.holding);
      // With keepsPlayer and an act, exchange gives false once and true from then on, so only the
      // first way signs in. Otherwise it stays false, and each way starts over.
      if (!std::exchange(isIn, keepsPlayer && call.act)) {
        ForgetAll();
        if (call.act) SignIn();
      }
      _spoiling->Begin(call, way);
      // A call without an act is one that the start of the game makes by itself.
      call.act ? call.act() : Start();
      const bool isMade = ExpectNoTrap(call);
      EXPECT_LT(_spoiling->status, 400) << "the server refuses it, so there was nothing to spoil";
      // If the call never came, the other ways would wait for it in vain too.
      if (!isMade) break;
    }
  }
}

bool SpoiledAnswersTest::ExpectNoTrap(const Call& call) {
  // Web clears a way that happens once; a lasting one stays set, so there the first refusal is the
  // sign.
  if (!Until([this] { return !_spoiling->way || _spoiling->wasRefused; })) {
    _spoiling->way = nullptr;
    ADD_FAILURE() << call.path << " isn't called";
    return false;
  }
  Pass(1);
  SCOPED_TRACE(fmt::format("{}: {} {}", call.path, _spoiling->where, _spoiling->how));
  // Then the game can't tell the server what he leaves.
  const bool isUntold = _spoiling->where.starts_with("/events/set_game_session_id.");
  // Declining is allowed as well where Ok may only repeat what can't succeed.
  testing::AssertionResult isBack = ComesBack(_spoiling->way || isUntold);
  EXPECT_TRUE(isBack);
  // Lifted only now, since the way back had to be found while it held. After a lasting failure, a
  // reboot with honest answers must lead to the lobby too.
  const bool lasted = std::exchange(_spoiling->way, nullptr);
  if (call.needsSignIn || lasted) {
    Reboot();
    isBack = ComesBack();
    _spoiling->isFresh = bool(isBack);
  }
  if (isBack) ExpectTheServersBalance();
  return true;
}

void SpoiledAnswersTest::Reboot() {
  Get<shell::Launcher>().Reboot();
  Pass(0.1);
}

// What lies on top comes last in the tree, as a rule; the hand doesn't tap what it can't reach.
void SpoiledAnswersTest::TapOn(bool declines) {
  auto hand = MakeOwned<app::Hand>(App().GetStage(), App().GetInput());
  // Tried in this order until one tap succeeds, so answers to a dialog come before ways out of a
  // window or room.
  for (const char* name : {declines ? "Cancel" : "Ok", "Ok", "Close", "Collect", "Receive", "Leave", "Play",
                           "Status", "fanhui", "shezhi"}) {
    // Held as references, because each tap runs the game and may destroy objects still in the
    // list.
    std::vector<Ref<Object>> found;
    for (Object* object : app::ShownObjects()) {
      if (object->Name() == name) found.push_back(object);
    }
    for (const Ref<Object>& object : std::views::reverse(found)) {
      Task<> tap = hand->TapAsync(object, 0);
      App().RunUntil([&] { return !tap.IsRunning(); });
      if (!tap.Failure()) return;
    }
  }
}

// Not below a window without buttons, nor a sign of being busy that stays.
bool SpoiledAnswersTest::IsLobbyWithinReach() {
  // What lies foremost at the middle of the coins must belong to the top bar, or something else
  // would catch the tap. Nothing there at all counts as free.
  const Object& coins = *Find("TopBar/Coins");
  const std::vector<Object*> there =
      App().GetStage().ObjectsAt(App().GetStage().ViewOf(coins).ToScreen(coins).Center());
  return there.empty() || IsWithin(there.front(), *Find("TopBar"));
}

testing::AssertionResult SpoiledAnswersTest::ComesBack(bool alsoDeclines) {
  auto isAtRest = [this] {
    // The order matters: IsLobbyWithinReach dereferences TopBar, so it comes after the check that
    // there is one.
    return World::Get().ActiveScene().Name() == "lobby/lobby" && Find("TopBar") && !Find("Transition") &&
           !Find("Ok") && !Find("Close") && !Find("Collect") && IsLobbyWithinReach();
  };
  // Thirty turns of 0.7 seconds give the game at least 21 seconds. With alsoDeclines, turns 0 and
  // 1 try Ok first, 2 and 3 Cancel, 4 and 5 Ok again.
  for (int turn = 0; turn < 30; ++turn) {
    Pass(0.7);
    if (isAtRest()) return testing::AssertionSuccess();
    // Each twice: a tap may lead to a question.
    if (!Find("Transition")) TapOn(alsoDeclines && turn / 2 % 2);
  }
  // The failure names the scene and the texts in view, each cut to 40 bytes, to show what held the
  // player up.
  testing::AssertionResult stuck = testing::AssertionFailure()
                                   << "stuck in " << World::Get().ActiveScene().Name() << ":";
  for (Object* object : app::ShownObjects()) {
    if (std::string text = app::ShownText(*object); !text.empty()) stuck << " [" << text.substr(0, 40) << "]";
  }
  return stuck;
}

}  // namespace tidewheel
