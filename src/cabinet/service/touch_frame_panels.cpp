#include "cabinet/service/touch_frame_panels.h"

#include "engine/object/world.h"
#include "engine/panels/panel_ui.h"
#include "engine/ui/graphics/line.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::cabinet {

void InfraedRayTest::Created() {
  _frame = GetObject().Get<ArcadeIO_InfraedRayTalm>();
  _frame->HandleTouchScreen.Subscribe([this](float x, float y) { HandleTouchScreen(x, y); }).EndWith(*this);
}

void InfraedRayTest::GenerateAdjustFrame() {
  constexpr Vector2 half{1.6f, 1};
  auto place = [](int ray, int rays, float half) {
    return Lerp(-half, half, static_cast<float>(ray + 1) / static_cast<float>(rays + 1));
  };
  for (int ray = 0; ray < _frame->HoriRayNum; ++ray) {
    float x = place(ray, _frame->HoriRayNum, half.x);
    AddRay({x, half.y}, {x, -half.y});
  }
  for (int ray = 0; ray < _frame->VertRayNum; ++ray) {
    float y = place(ray, _frame->VertRayNum, half.y);
    AddRay({-half.x, y}, {half.x, y});
  }
}

void InfraedRayTest::AddRay(Vector2 from, Vector2 to) {
  constexpr float depth = 20;
  auto& line = World::Get().Make("frameLine").Add<Line>();
  line.SetPoints({{from.x, from.y, depth}, {to.x, to.y, depth}});
  line.SetWidth(0.0064f);
  line.SetAlpha(0.3f);
  line.GetObject().SetParent(&GetObject());
}

void InfraedRayTest::HandleTouchScreen(float x, float y) {
  if (_cursor) _cursor->Destroy();
  _cursor = World::Get().Copy(*Prefab_HitCurosr);
  _cursorLeft = 0.5;
  if (auto* label = _cursor->GetInChildren<Text>()) {
    auto ray = [](float part, int rays) { return std::lrint(part * static_cast<float>(rays + 1)); };
    label->SetText(fmt::format("({},{})", ray(x, _frame->HoriRayNum), ray(y, _frame->VertRayNum)));
    const Vector3 above = label->GetObject().LocalPosition();
    if (y > 0.5f) label->GetObject().SetLocalPosition({above.x, -above.y, above.z});  // below it is room
  }
  Vector3 touched = cam->GetView().FromView({x, y});
  _cursor->SetPosition({touched.x, touched.y, 1});
  _cursor->SetParent(&GetObject());
}

void InfraedRayTest::Update() {
  _cursorLeft -= Time::Delta();
  if (_cursorLeft < 0 && _cursor) _cursor->Destroy();
}

void TouchFrameButtons::Panel() {
  Ref<ArcadeIO_InfraedRayTalm> frame = GetObject().Get<ArcadeIO_InfraedRayTalm>();
  PanelUi ui(*this);
  ui.Row([&] {
    if (ui.Button("open")) frame->Open();
    if (ui.Button("send heart pack")) frame->SendHeartPack();
    if (ui.Button("StopMCU")) frame->StopMCU();
    if (ui.Button("resetMCU")) frame->ResetMCU();
  });
}

}  // namespace tidewheel::cabinet
