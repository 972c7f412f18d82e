#include "net/calls/system_status.h"

#include <gmock/gmock.h>

#include "engine/object/scene_reader.h"
#include "net/install_net.h"

namespace tidewheel::net {
namespace {

using testing::ElementsAre;

TEST(SystemStatus, WaitsAddUp) {
  Loop loop;
  SimulatedNetwork network;
  SystemStatus status(network);
  std::string shown;
  auto busy = status.IsBusy().Subscribe([&](bool on) { shown += on ? "B" : "b"; });
  auto dimmer = status.IsOnlyDimmer().Subscribe([&](bool on) { shown += on ? "D" : "d"; });
  EXPECT_EQ(std::exchange(shown, ""), "bd");

  Subscription all = status.EnterAll(), dim = status.EnterDimmer(),
               none = status.Enter(SystemStatus::Type::None);
  EXPECT_EQ(std::exchange(shown, ""), "BD");
  {
    Subscription again = status.EnterBusy();
    all.End();
    all.End();
    EXPECT_EQ(shown, "");
  }
  EXPECT_EQ(std::exchange(shown, ""), "b");
  dim.End();
  EXPECT_EQ(shown, "d");
}

struct NoContent : ISceneSource {
  Object* FindTemplate(std::string_view) override { return nullptr; }
  std::string ReadAsset(TypeMark, const Json&, void*) override { return "there is none"; }
};

TEST(SystemStatus, IsShown) {
  Loop loop;
  SimulatedNetwork network;
  Container app;
  app.BindInstance<INetwork>(network);
  InstallNet(app);
  World world(loop, app);
  Types types;
  AddNetTypes(types);
  NoContent content;
  std::vector<ContentFault> faults;
  Json scene = Json::Parse(R"({"net.SystemStatusView": {"busy": "Busy", "dimmer": "Dimmer"},
                               "children": [{"name": "Busy"}, {"name": "Dimmer"}]})");
  Object& status = world.Copy(SceneReader(types, content, faults).Read("status", scene, "Status"));
  ASSERT_TRUE(faults.empty()) << faults[0].Text();

  auto shown = [&](SystemStatus::Type type) {
    Subscription waiting = app.Get<SystemStatus>().Enter(type);
    loop.Frame(0.01);
    return std::pair(status.FindChild("Busy")->IsActive(), status.FindChild("Dimmer")->IsActive());
  };
  EXPECT_EQ(shown(SystemStatus::Type::None), std::pair(false, false));
  EXPECT_EQ(shown(SystemStatus::Type::Busy), std::pair(true, true));
  EXPECT_EQ(shown(SystemStatus::Type::Dimmer), std::pair(false, true));
}

TEST(SystemStatus, TellsOfTheNetworkEverySecond) {
  Loop loop;
  SimulatedNetwork network;
  SystemStatus status(network);
  std::vector<bool> seen;
  auto subscription = status.HasNetworkObservable().Subscribe([&](bool has) { seen.push_back(has); });
  network.isReachable = false;
  loop.Advance(2.1);
  EXPECT_THAT(seen, ElementsAre(true, false, false));
}

}  // namespace
}  // namespace tidewheel::net
