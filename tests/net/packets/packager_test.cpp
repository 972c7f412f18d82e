#include "net/packets/packager.h"

#include <gmock/gmock.h>

#include <chrono>
#include <system_error>
#include <thread>

#include "engine/task/loop.h"
#include "net/packets/qel_packets.h"
#include "tests/net/peer.h"

namespace tidewheel::net {

struct Fish {
  std::string name;
  std::vector<uint16_t> prices;
};
BOOST_DESCRIBE_STRUCT(Fish, (), (name, prices))

struct Catch {
  static constexpr uint16_t ID = 0x0201;
  std::vector<Fish> fish;
  double odds = 0;
  int8_t seat = 0;
  bool isLast = false;
};
BOOST_DESCRIBE_STRUCT(Catch, (), (fish, odds, seat, isLast))

struct Letters {
  static constexpr uint16_t ID = Catch::ID;
  std::vector<char16_t> letters;
};
BOOST_DESCRIBE_STRUCT(Letters, (), (letters))

namespace {

using namespace std::string_literals;
using testing::ElementsAre;

const std::string score = "\xff\x0a\x00\x11\x00\x07\x00\x00\x00\x00\x00\x00\x00\xfe"s;  // of 7
const std::string renamed = "\xff\x03\x00\x15\x00\x01\xfe"s;

class PackagerTest : public testing::Test {
 protected:
  PackagerTest() {
    client->OnReceive().Subscribe([this](const std::string& some) { bytes += some.size(); }).EndWith(scope);
    client->OnClose().Subscribe([this] { log.push_back("closed"); }).EndWith(scope);
    packager->Received<CS_CommitScore>()
        .Subscribe([this](const CS_CommitScore& got) { log.push_back(std::to_string(got.score)); })
        .EndWith(scope);
    packager->Received<SC_RequestChangeNameResp>()
        .Subscribe([this] { log.push_back("renamed"); })
        .EndWith(scope);
    Connect();
  }

  void Connect() {
    Task<> connecting = client->ConnectAsync("127.0.0.1", peer.port);
    loop.RunUntil([&] { return !connecting.IsRunning(); }, 1);
    ASSERT_EQ(connecting.Status(), TaskStatus::Done);
    peer.Accept();
  }
  // Updates until it holds: also this machine's lines take a moment.
  void Await(const std::function<bool()>& condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!condition() && std::chrono::steady_clock::now() < end) {
      std::this_thread::yield();
      client->Update();
    }
    ASSERT_TRUE(condition());
  }
  void Hear(const std::string& some) {
    const size_t all = bytes + some.size();
    peer.Send(some);
    Await([&] { return bytes == all; });
  }

  Loop loop;
  Peer peer;
  Subscriptions scope;
  size_t bytes = 0;
  std::vector<std::string> log;
  Owned<QelClient> client = MakeOwned<QelClient>();
  Owned<Packager> packager = MakeOwned<Packager>(*client);
};

TEST_F(PackagerTest, SpeaksInBytes) {
  EXPECT_TRUE(packager->Send(CS_GamePlayerLogout()));
  EXPECT_EQ(peer.Receive(), "\xff\x02\x00\x0e\x00\xfe"s);
  EXPECT_TRUE(packager->Send(CS_RequestChangeName{std::string(300, 'n')}));
  EXPECT_EQ(peer.Receive(), "\xff\x30\x01\x14\x00\xac\x02"s + std::string(300, 'n') + "\xfe");

  const Catch sent{.fish = {{"鯉", {1, 0xfffe}}, {"", {}}}, .odds = -0.5, .seat = -2, .isLast = true};
  EXPECT_TRUE(packager->Send(sent));
  const std::string frame =
      "\xff\x1b\x00\x01\x02\x02\x00\x03\xe9\xaf\x89\x02\x00\x01\x00\xfe\xff\x00\x00\x00"
      "\x00\x00\x00\x00\x00\x00\xe0\xbf\xfe\x01\xfe"s;
  EXPECT_EQ(peer.Receive(), frame);
  Catch got;
  auto listening = packager->Received<Catch>().Subscribe([&](const Catch& packet) { got = packet; });
  Hear(frame);
  ASSERT_EQ(got.fish.size(), 2u);
  EXPECT_EQ(got.fish[0].name, "鯉");
  EXPECT_THAT(got.fish[0].prices, ElementsAre(1, 0xfffe));
  EXPECT_EQ(got.odds, -0.5);
  EXPECT_EQ(got.seat, -2);
  EXPECT_TRUE(got.isLast);
}

TEST_F(PackagerTest, WideCharactersTravelAsUtf8AndAnIdStaysWithItsFirstType) {
  const Letters sent{{u'a', u'é', u'鯉'}};
  EXPECT_TRUE(packager->Send(sent));
  const std::string frame = "\xff\x0a\x00\x01\x02\x03\x00"s + "aé鯉\xfe";
  EXPECT_EQ(peer.Receive(), frame);

  Letters got;
  auto letters = packager->Received<Letters>().Subscribe([&](const Letters& packet) { got = packet; });
  EXPECT_FALSE(packager->RegPack<Catch>());
  auto fish = packager->Received<Catch>().Subscribe([&] { log.push_back("fish"); });
  Hear(frame);
  EXPECT_EQ(got.letters, sent.letters);
  EXPECT_THAT(log, ElementsAre());
}

TEST_F(PackagerTest, TellsAllThenThoseOfTheTypeThenThoseOfTheSession) {
  auto session = packager->ReceivedInSession<CS_CommitScore>().Subscribe([&] { log.push_back("session"); });
  auto all = packager->EveryPacket().Subscribe(
      [&](const std::any& packet) { log.push_back(packet.type() == typeid(CS_CommitScore) ? "any" : "?"); });
  auto accepted = client->OnAccept().Subscribe([&] { log.push_back("accepted"); });
  Hear(score);
  Connect();
  Hear(score);
  EXPECT_THAT(log, ElementsAre("any", "7", "session", "closed", "accepted", "any", "7"));
}

TEST_F(PackagerTest, HearsPacketsHoweverTheyAreSplitAndJoined) {
  const std::string both = score + renamed;
  for (size_t split = 0; split <= both.size(); ++split) {
    log.clear();
    Hear(both.substr(0, split));
    Hear(both.substr(split));
    EXPECT_THAT(log, ElementsAre("7", "renamed")) << split;
  }
}

TEST_F(PackagerTest, HearsWhatFollowsOnGarbage) {
  struct {
    const char* what;
    std::string bytes;
  } cases[] = {
      {"no frame", "garbage\xfe\0"s},
      {"no room for an id", "\xff\x00\x00\xfe\xff\x01\x00\x11\xfe"s},
      {"another end", "\xff\x0a\x00\x11\x00\x07\x00\x00\x00\x00\x00\x00\x00\xfd"s},
      {"a packet within one that nobody knows", "\xff\x10\x00\x63\x00"s + score + "\xfe"},
      {"a number that is cut off", "\xff\x04\x00\x11\x00\x07\x00\xfe"s},
      {"a text that is too long for the packet", "\xff\x05\x00\x14\x00\xe4\x01n\xfe"s},
      {"a text of an impossible length",
       "\xff\x0d\x00\x14\x00\xff\xff\xff\xff\xff\xff\xff\xff\xff\x01n\xfe"s},
      {"a list that is too long for the packet", "\xff\x04\x00\x01\x02\xff\xff\xfe"s},
  };
  auto name = packager->Received<CS_RequestChangeName>().Subscribe([&] { log.push_back("name"); });
  auto fish = packager->Received<Catch>().Subscribe([&] { log.push_back("fish"); });
  for (auto& c : cases) {
    log.clear();
    Hear(c.bytes + renamed);
    EXPECT_THAT(log, ElementsAre("renamed")) << c.what;
  }
  // A head with no frame may claim to be one, but not for long.
  log.clear();
  Hear("\xff" + renamed);
  Hear(std::string(1100, '\0'));
  EXPECT_THAT(log, ElementsAre("renamed"));
}

TEST_F(PackagerTest, HandsOutWhatIsLeftWhenThePeerCloses) {
  peer.Send(score + "\xff\xff");
  peer.Close();
  Await([&] { return !client->IsConnected(); });
  client->Update();
  client->Close();
  EXPECT_THAT(log, ElementsAre("7", "closed"));
  EXPECT_FALSE(packager->Send(CS_RequestRank()));

  Connect();
  Hear(renamed);
  EXPECT_EQ(log.back(), "renamed");
}

// Whoever connects or closes last is right, however long the line takes.
TEST_F(PackagerTest, OneConnectionAtATime) {
  Task<> first = client->ConnectAsync("127.0.0.1", peer.port);
  Task<> second = client->ConnectAsync("127.0.0.1", peer.port);
  loop.RunUntil([&] { return !first.IsRunning() && !second.IsRunning(); }, 1);
  EXPECT_EQ(first.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(second.Status(), TaskStatus::Done);

  Task<> third = client->ConnectAsync("127.0.0.1", peer.port);
  client->Close();
  loop.RunUntil([&] { return !third.IsRunning(); }, 1);
  EXPECT_FALSE(client->IsConnected());
  EXPECT_THAT(log, ElementsAre("closed", "closed"));
}

TEST_F(PackagerTest, SaysWhenItCannotSend) {
  EXPECT_FALSE(packager->Send(CS_RequestChangeName{std::string(0xfffe, 'n')}));
  EXPECT_FALSE(packager->Send(Catch{.fish = std::vector<Fish>(0x10000)}));
  EXPECT_TRUE(packager->Send(CS_RequestRank()));
  EXPECT_EQ(peer.Receive(), "\xff\x02\x00\x0f\x00\xfe"s) << "and nothing of the others";

  for (const char* address : {"127.0.0.1", "localhost"}) {
    Task<> connecting = client->ConnectAsync(address, 1);
    loop.RunUntil([&] { return !connecting.IsRunning(); }, 1);
    EXPECT_THROW(std::rethrow_exception(connecting.Failure()), std::system_error) << address;
  }
}

TEST_F(PackagerTest, NeverWaitsForASlowPeer) {
  const CS_RequestChangeName packet{std::string(60'000, 'n')};
  constexpr size_t count = 300, size = 60'009;
  for (size_t i = 0; i < count; ++i) EXPECT_TRUE(packager->Send(packet));
  size_t heard = 0;
  while (heard < count * size) {
    client->Update();
    const size_t some = peer.Receive().size();
    ASSERT_GT(some, 0u);
    heard += some;
  }
  EXPECT_EQ(heard, count * size);
}

// Whoever gets a packet may end all of it.
TEST_F(PackagerTest, EndsWithinAPacket) {
  auto end = packager->Received<SC_RewardDaily>().Subscribe([this] {
    packager = {};
    client = {};
  });
  peer.Send("\xff\x02\x00\x12\x00\xfe"s + score);
  while (client) client->Update();
  EXPECT_THAT(log, ElementsAre());
}

}  // namespace
}  // namespace tidewheel::net
