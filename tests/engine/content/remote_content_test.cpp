/*
 * Plays a server, a device and the app between them. The server offers a folder with its index,
 * RemoteContent keeps what it downloads in the device's folder, and the Catalog reads from the
 * packaged folder and from the remote one. Start() makes the last two anew over the same device
 * folder, as a restart would, and InitializeAsync must follow before offered names are known.
 * Tests steer the server by changing the offered files, by fixed answers or by taking it down.
 */
#include "engine/content/remote_content.h"

#include <atomic>
#include <filesystem>
#include <sstream>

#include "engine/content/check.h"
#include "engine/platform/hash.h"
#include "engine/ui/graphics/image.h"
#include "tests/engine/content/stage.h"
#include "tests/engine/web/test_server.h"

namespace tidewheel {
namespace {

// A server that offers a folder, with the index that the checker writes for it, unless the test answers.
class RemoteContentTest : public ContentTest {
 protected:
  RemoteContentTest() {
    // The chain is title, reel, symbols/seven. "common" is both offered and packaged, with
    // different contents, so that a test can tell which one was used.
    offered.Write("title.scene.json", R"({"children": [{"template": "reel"}, {"template": "common"}]})");
    offered.Write("reel.template.json", R"({"Image": {"sprite": "symbols/seven"}})");
    offered.Write("symbols/seven.sprite.json", R"({"shape": {"radius": 9}})");
    offered.Write("common.template.json", "{}");
    offered.Write("other.json", "[1, 2, 3]");
    packaged.Write("common.template.json", R"({"name": "packaged"})");
    WriteIndex();
  }
  void WriteIndex() {
    std::ostringstream out;
    // ASSERT_EQ returns from the function around it, which must be void; a constructor couldn't
    // hold it.
    ASSERT_EQ(CheckContent(offered.path, types, true, out), 0) << out.str();
  }
  // Being down goes before a fixed answer, and that before the folder. The target "/other.json"
  // loses its slash to become a name in the folder.
  TestServer::Answer Offer(const TestServer::Request& request) const {
    if (isDown) return Reply(503, "");
    if (auto answer = answers.find(request.target); answer != answers.end()) return answer->second;
    auto bytes = offered.Read(request.target.substr(1));
    return bytes ? Reply(200, *bytes) : Reply(404, "none");
  }
  // The app as it starts anew on this device.
  void Start() {
    // The catalog holds a pointer to the remote content, so it must go before that is replaced.
    catalog = {};
    remote = MakeOwned<RemoteContent>(*web, Folder(folder.path));
    catalog = MakeOwned<Catalog>(types, Folder(packaged.path), remote.Get());
  }

  TemporaryFolder offered, packaged;
  std::map<std::string, TestServer::Answer> answers;  // changed only while nothing is asked
  // Atomic, as a test changes it while the server may be answering.
  std::atomic<bool> isDown = false;
  // Declared after what Offer reads, so that it is destroyed before the folders and answers.
  std::unique_ptr<TestServer> server =
      std::make_unique<TestServer>([this](const TestServer::Request& request) { return Offer(request); });
  std::string url = server->Url("http", "");
  Owned<WebClient> web = MakeOwned<WebClient>();
  Owned<RemoteContent> remote;
  Owned<Catalog> catalog;
};

TEST_F(RemoteContentTest, WhatIsNeededIsDownloadedOnce) {
  Start();
  EXPECT_FALSE(catalog->Has(ContentKind::Scene, "title"));
  Await(remote->InitializeAsync(url));
  EXPECT_TRUE(catalog->Has(ContentKind::Scene, "title"));
  // "common" isn't in the sum, as the packaged one serves.
  int64_t size = offered.Size("title.scene.json") + offered.Size("reel.template.json") +
                 offered.Size("symbols/seven.sprite.json");
  EXPECT_EQ(catalog->MissingBytes("title"), size);
  EXPECT_EQ(catalog->MissingBytes("common"), 0);
  // What follows the # names a part within the file and doesn't change what must be downloaded.
  EXPECT_EQ(catalog->MissingBytes("title#part"), size);

  // Two who need the same.
  ContentDownload first = catalog->Download("title"), second = catalog->Download("reel");
  EXPECT_EQ(first.Size(), size);
  EXPECT_EQ(first.Progress(), 0);
  EXPECT_TRUE(Await(second.End()) && Await(first.End()));
  EXPECT_EQ(first.Progress(), 1);
  EXPECT_EQ(second.Progress(), 1);
  EXPECT_EQ(catalog->MissingBytes("title"), 0);
  EXPECT_EQ(server->Seen().size(), 5u);  // the index and its hash, and three files

  // Later, without a network.
  server.reset();
  // With the server gone, the index and files kept on the device must do, and asking for an update
  // gives false instead of failing.
  Start();
  Await(remote->InitializeAsync(url));
  EXPECT_FALSE(Await(remote->HasUpdateAsync()));
  Ref<Scene> scene = Await(catalog->LoadSceneAsync("title"));
  EXPECT_TRUE(scene->Roots()[0]->Get<Image>()->GetSprite());
  EXPECT_EQ(scene->Roots()[1]->Name(), "packaged");
  // A scene that doesn't exist makes the load throw, but a template that doesn't exist gives null.
  EXPECT_THROW(Await(catalog->LoadSceneAsync("other")), std::runtime_error);
  EXPECT_EQ(Await(catalog->InstantiateAsync("other")), nullptr);
}

TEST_F(RemoteContentTest, AnSvgPictureComesWithWhatShowsIt) {
  offered.Write("symbols/seven.sprite.json", R"({"border": 4})");
  offered.Write("symbols/seven.svg",
                R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 30 20"><circle r="9"/></svg>)");
  // The constructor's index knows neither the new description nor the picture, so it has to be
  // written again before the app starts.
  WriteIndex();
  Start();
  Await(remote->InitializeAsync(url));
  Ref<Scene> scene = Await(catalog->LoadSceneAsync("title"));
  // The size comes from the viewBox, so the picture itself must have arrived with its description.
  EXPECT_EQ(scene->Roots()[0]->Get<Image>()->WantedSize(), Vector2(30, 20));
}

// Each answer is wrong in one way. The 404 carries the right bytes, so its status alone must
// refuse it; "[1, 2, 4]" has the right nine bytes in number, so only the hash tells; the last two
// send far more than nine, one of them without a Content-Length, so that only counting what
// arrives can stop it.
TEST_F(RemoteContentTest, OnlyWhatTheIndexPromisesIsKept) {
  std::string right = *offered.Read("other.json");
  struct {
    const char* what;
    TestServer::Answer answer;
  } cases[] = {
      {"missing", Reply(404, right)},
      {"another file of the same size", Reply(200, "[1, 2, 4]")},
      {"too long", {"HTTP/1.1 200 OK\r\nContent-Length: 1000000000\r\n\r\n" + std::string(100'000, ' ')}},
      {"too long, and doesn't say so", {"HTTP/1.1 200 OK\r\n\r\n" + std::string(100'000, ' '), true}},
  };
  Start();
  Await(remote->InitializeAsync(url));
  // Counted after the index is stored, so any further file would be a leftover of a failed
  // download.
  size_t files = folder.List().size();
  for (auto& c : cases) {
    answers["/other.json"] = c.answer;
    ContentDownload download = catalog->Download("other");
    EXPECT_FALSE(Await(download.End())) << c.what;
    EXPECT_EQ(download.Progress(), 0) << c.what;
    EXPECT_EQ(catalog->MissingBytes("other"), 9) << c.what;
    EXPECT_EQ(folder.List().size(), files) << c.what;
  }
  answers.clear();
  EXPECT_TRUE(Await(catalog->Download("other").End()));
  EXPECT_EQ(catalog->GetData("other").Size(), 3u);
}

TEST_F(RemoteContentTest, AMomentWithoutTheServerCostsNothing) {
  Start();
  Await(remote->InitializeAsync(url));
  // The loop below waits until the server has refused at least one request. Without that the
  // server might be back before the first one, and nothing would show that the download tries
  // again.
  const auto asked = server->Seen().size();
  isDown = true;
  ContentDownload download = catalog->Download("other");
  while (server->Seen().size() == asked) loop.AwaitPost(0.01);
  loop.Advance(0.5);
  isDown = false;
  EXPECT_TRUE(Await(download.End()));
}

// Where the server can send a part of a file; otherwise it comes anew.
TEST_F(RemoteContentTest, ACutFileGoesOnWhereItWas) {
  for (bool knowsRanges : {true, false}) {
    // Promises nine bytes but ends after the five of "[1, 2".
    answers["/other.json"] = {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n[1, 2", true};
    Start();
    Await(remote->InitializeAsync(url));
    ContentDownload download = catalog->Download("other");
    EXPECT_FALSE(Await(download.End()));
    EXPECT_EQ(download.Problem(), ContentProblem::Network);
    // The app was closed meanwhile.
    answers["/other.json"] = knowsRanges ? Reply(206, ", 3]") : Reply(200, "[1, 2, 3]");
    Start();
    Await(remote->InitializeAsync(url));
    EXPECT_TRUE(Await(catalog->Download("other").End()));
    // The five bytes outlived the restart, so the request starts at offset 5. A 206 brings the
    // other four, ", 3]"; a 200 brings all nine, and the five must then be dropped rather than
    // added to.
    EXPECT_EQ(server->Seen().back().headers.at("range"), "bytes=5-");
    EXPECT_EQ(catalog->GetData("other").Size(), 3u);
    // The next round must not find the finished file.
    remote->Clear();
  }
}

TEST_F(RemoteContentTest, WhatWasDamagedOnTheDeviceIsDownloadedAnew) {
  Start();
  Await(remote->InitializeAsync(url));
  EXPECT_TRUE(Await(catalog->Download("title").End()));
  for (const std::string& name : folder.List()) {
    // The sizes stay right, so only the contents can give the damage away. The index is spared, or
    // the app would no longer know what it has.
    if (!name.starts_with("index")) folder.Write(name, std::string(folder.Size(name), '\0'));
  }
  Start();
  Await(remote->InitializeAsync(url));
  EXPECT_TRUE(Await(catalog->LoadSceneAsync("title"))->Roots()[0]->Get<Image>()->GetSprite());
  EXPECT_EQ(catalog->Faults().Count().Current(), 0);
}

TEST_F(RemoteContentTest, NewerContentIsTakenWhole) {
  Start();
  Await(remote->InitializeAsync(url));
  EXPECT_TRUE(Await(catalog->Download("title").End()));
  EXPECT_FALSE(Await(remote->HasUpdateAsync()));

  offered.Write("reel.template.json", R"({"name": "new", "Image": {}})");
  WriteIndex();
  // The server is in the middle of a change.
  answers["/index.json"] = Reply(200, "{}");
  // The new hash is out already, but the index doesn't fit it. There is something newer, yet it
  // can't be taken, and the old content must stay complete.
  EXPECT_TRUE(Await(remote->HasUpdateAsync()));
  EXPECT_THROW(Await(remote->UpdateAsync()), std::runtime_error);
  EXPECT_EQ(catalog->MissingBytes("title"), 0);

  answers.clear();
  EXPECT_TRUE(Await(remote->UpdateAsync()));
  EXPECT_FALSE(Await(remote->UpdateAsync()));
  // Files whose contents didn't change are kept, so only the reel is missing.
  EXPECT_EQ(catalog->MissingBytes("title"), offered.Size("reel.template.json"));
  // A load brings what is missing.
  EXPECT_EQ(Await(catalog->LoadSceneAsync("title"))->Roots()[0]->Name(), "new");
}

TEST_F(RemoteContentTest, AnIndexCantHarm) {
  // As long as a real SHA-256 in hex, so that in the last two cases only the size is wrong.
  std::string hash(64, 'a');
  for (const std::string& text : std::vector<std::string>{
           "",
           "[]",
           "{\"files\":",
           R"({"files": {"a.json": {"size": 1, "hash": "../../a"}}})",
           R"({"files": {"a.json": {"size": -1, "hash": ")" + hash + R"("}}})",
           R"({"files": {"a.json": {"size": 99999999999999, "hash": ")" + hash + R"("}}})",
       }) {
    answers["/index.json"] = Reply(200, text);
    // The hash fits each text, so the index gets past that comparison and must be refused for what
    // it says.
    answers["/index.sha256"] = Reply(200, HashOf(text) + "\n");
    Start();
    EXPECT_THROW(Await(remote->InitializeAsync(url)), std::runtime_error) << text;
    EXPECT_TRUE(folder.List().empty());
  }
  // Names that lead out of the folder, and needs in a circle.
  std::string text = R"({"files": {"../../secret.json": {"size": 9, "hash": ")" + HashOf("[1, 2, 3]") +
                     R"(", "needs": ["../../secret.json", "nothing"]}}})";
  answers["/index.json"] = Reply(200, text);
  answers["/index.sha256"] = Reply(200, HashOf(text));
  // Two targets, as a client may shorten the path before it asks.
  answers["/../../secret.json"] = answers["/secret.json"] = Reply(200, "[1, 2, 3]");
  Start();
  Await(remote->InitializeAsync(url));
  EXPECT_EQ(catalog->MissingBytes("../../secret"), 9);
  EXPECT_TRUE(Await(catalog->Download("../../secret").End()));
  // The download lies in the folder in spite of its name; had it followed the name, there would be
  // fewer files here.
  EXPECT_EQ(folder.List().size(), 2u);
}

TEST_F(RemoteContentTest, WhatNobodyUsesExpires) {
  // Sets back the time of every file on the device, which stands for when it was last used.
  auto age = [&](double days) {
    for (const std::string& name : folder.List()) {
      std::filesystem::last_write_time(
          folder.PathOf(name),
          std::filesystem::file_time_type::clock::now() - std::chrono::hours(static_cast<int>(24 * days)));
    }
  };
  Start();
  Await(remote->InitializeAsync(url));
  EXPECT_TRUE(Await(catalog->Download("title").End()) && Await(catalog->Download("other").End()));
  age(29);
  Start();
  Await(remote->InitializeAsync(url));
  // Reading "other" makes it fresh again, while asking for the missing bytes of "title" doesn't
  // count as use.
  EXPECT_EQ(catalog->GetData("other").Size(), 3u);
  EXPECT_EQ(catalog->MissingBytes("title"), 0);

  remote->SetExpiry(3600);
  // Expired files go as the app initializes: "title" is 29 days old and goes, "other" was just
  // read and stays.
  Await(remote->InitializeAsync(url));
  EXPECT_EQ(catalog->MissingBytes("other"), 0);
  EXPECT_GT(catalog->MissingBytes("title"), 0);
  remote->Clear();
  EXPECT_EQ(catalog->MissingBytes("other"), 9);
}

}  // namespace
}  // namespace tidewheel
