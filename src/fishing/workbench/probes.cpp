/*
 * Small developers' tools, separate components that share no state. Those with a panel act inside
 * Panel, where drawing a button also tells whether it was clicked; others work in Started, and one
 * goes on in Update. What must outlast a call is kept in the component's own fields, and most
 * findings go to the log.
 */
#include "fishing/workbench/probes.h"

#include <map>

#include "cabinet/control/machine_restart.h"
#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/panels/panel_ui.h"
#include "engine/stream/event.h"
#include "engine/task/waits.h"
#include "engine/ui/cameras/camera_aspect.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/stage.h"

namespace tidewheel::fishing {

void Test_WriteDataToDisk::Panel() {
  PanelUi ui(*this);
  ui.Label(fmt::format("read Origin = {}", _readAtStart));
  ui.Row([&] {
    ui.Label("interval:");
    ui.Number(_interval, {.name = "Interval", .minWidth = 60}, 0.1f);
  });
  ui.TextArea(fmt::format("WriteData:{}", _counter.Val()));
  ui.Row([&] {
    if (ui.Button("Start From")) WriteAsync().Forget();
    ui.Number(_startFrom, {.name = "StartFrom", .minWidth = 60});
  });
}

Task<> Test_WriteDataToDisk::WriteAsync() {
  // Counting comes before the wait, so a start of 0 shows 1 at once. The interval is read anew
  // each round: a change in the panel counts from the next wait.
  for (_counter.SetVal(_startFrom);;) {
    // Goes on from 0 after the largest int, since signed overflow is undefined.
    _counter.SetVal(_counter.Val() == INT_MAX ? 0 : _counter.Val() + 1);
    co_await Seconds(_interval);
  }
}

void Test_MemoryLeak::Panel() {
  if (PanelUi(*this).Button("输出记录", {.at = Rect{100, 0, 100, 50}})) OutputAllObjectInfo();
}

void Test_MemoryLeak::OutputAllObjectInfo() {
  auto say = [](const std::string& line) { LogInfo("Test_MemoryLeak", "{}", line); };
  say(fmt::format("---------------------------------------------Object Counts = {}",
                  World::Get().ObjectCount()));
  if (OutputNum_Material) say("材质:");
  std::map<std::string, int> counts;
  for (const Scene* scene : World::Get().Scenes()) {
    for (const Object* root : scene->Roots()) {
      for (const Component* component : root->GetAllInChildren<Component>(true)) {
        ++counts[component->Type().name];
        const auto* graphic = dynamic_cast<const Graphic*>(component);
        if (OutputNum_Material && graphic && graphic->GetMaterial()) say(graphic->GetObject().Path());
      }
    }
  }
  // Sorted by count, and a multimap because types may share one: A 3, B 1, C 3 and D 2 come out as
  // D, A, C. Types with a single component are left out.
  std::multimap<int, std::string> rising;
  for (const auto& [type, count] : counts) {
    if (count >= 2) rising.emplace(count, type);
  }
  say("按类型统计:");
  for (const auto& [count, type] : rising) say(fmt::format("{} : {}", type, count));
}

void Test_CoroutineCallStackDepth::Panel() {
  if (PanelUi(*this).Button("call")) Call();
}

void Test_CoroutineCallStackDepth::Call() { CallAsync().Forget(); }

Task<> Test_CoroutineCallStackDepth::CallAsync() {
  // Puts each link of the chain in a frame of its own; without the wait, Call and CallAsync would
  // go round without end.
  co_await NextFrame();
  LogInfo("Test_CoroutineCallStackDepth", "_Coro_testCcall");
  Call();
}

void Test_CreateDestroyObject::Panel() {
  PanelUi ui(*this);
  if (ui.Button("create")) _copies.push_back(World::Get().Copy(*Prefab_testObj));
  // The button is asked first so that it is drawn even while there are no copies. The newest copy
  // goes first; one that is already gone is just dropped from the list.
  if (!ui.Button("destroy") || _copies.empty()) return;
  if (_copies.back()) _copies.back()->Destroy();
  _copies.pop_back();
}

void Test_CullPerformence::Started() {
  // 1000 copies at 1.6 give the root of 625, so 25 rows, and then 40 columns. Both are rounded
  // down, so fewer copies than asked for may be made; with no rows there are none, and no division
  // by zero.
  const auto rows = static_cast<int>(std::sqrt(static_cast<float>(NumToInstance) / ascept));
  const int columns = rows > 0 ? NumToInstance / rows : 0;
  const Vector2 first = TsTopLeft->LocalPosition().XY(), span = TsRightBottom->LocalPosition().XY() - first;
  for (int cell = 0; cell < rows * columns; ++cell) {
    // Shares run from 0 to just below 1, row by row: of 40 by 25, cell 41 is at (1/40, 1/25). The
    // last column and row thus stop one step before the far corner.
    const Vector2 part{static_cast<float>(cell % columns) / static_cast<float>(columns),
                       static_cast<float>(cell / columns) / static_cast<float>(rows)};
    const Vector2 place = first + span * part;
    _copies.emplace_back(World::Get().Copy(*prefab, &GetObject()), Vector3(place.x, place.y, 1));
  }
}

void Test_CullPerformence::Update() {
  const auto angle = static_cast<float>(5 * Time::Now());
  for (const auto& [copy, place] : _copies) {
    // Moves from the kept place, not from where the copy is now, so that the offsets don't add up.
    if (copy) copy->SetLocalPosition(place + Vector3(std::sin(angle), std::cos(angle)) * 0.005f);
  }
}

void Test_DelegateInvokeTimes::Panel() {
  if (!PanelUi(*this).Button("fire")) return;
  int answer = 0;
  Event<> asked;
  const Subscription first = asked.Subscribe([&] { answer = 4; }),
                     last = asked.Subscribe([&] { answer = 3; });
  asked.Raise();
  // 3 shows that the handler subscribed last also ran last; the reverse order would leave 4.
  LogInfo("Test_DelegateInvokeTimes", "{}", answer);
}

void Test_InstancePerform::Started() { LogInfo("Test_InstancePerform", "{}", ObjToInst->Id()); }

void Test_OutputEula::Panel() {
  const Vector3 angles = GetObject().Angles();
  if (PanelUi(*this).Button("output elua"))
    LogInfo("Test_OutputEula", "({:.1f}, {:.1f}, {:.1f})", angles.x, angles.y, angles.z);
}

void Test_Resolution_CameraAspect::Started() {
  GetObject().GetOrAdd<CameraAspect>().SetAspect(16.f / 9);
  const Vector2 size = Stage::Get().GetScreen().Size().Current();
  LogInfo("Test_Resolution_CameraAspect", "Screen.currentResolution.width = {}", size.x);
  LogInfo("Test_Resolution_CameraAspect", "Screen.currentResolution.height = {}", size.y);
}

void Test_reboot::Panel() {
  if (PanelUi(*this).Button("reboot")) GetObject().GetNeeded<cabinet::IMachineRestart>().RebootSystem();
}

void test_invokeNative::Started() { LogInfo("payWrapperMM", "init()"); }

void test_invokeNative::Panel() {
  PanelUi ui(*this);
  if (ui.Button("InvDataUEvt", {.at = Rect{0, 0, 150, 100}})) LogInfo("payWrapperMM", "dataEvent(TestEvt1)");
  // The device's id signs in, so it stays out of the log.
  if (ui.Button("order", {.at = Rect{0, 100, 150, 100}})) LogInfo("payWrapperMM", "order(1, <this device>)");
}

}  // namespace tidewheel::fishing
