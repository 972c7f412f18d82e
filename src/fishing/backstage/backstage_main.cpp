#include "fishing/backstage/backstage_main.h"

#include "engine/object/world.h"
#include "fishing/backstage/main_menu.h"
#include "fishing/backstage/number_entry.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void Bs_Cursor::SetDimens(Vector2 size) {
  Spr_optionFront->SetLocalScale(
      {size.x / SprOptionFrontOrginalDimens.x, size.y / SprOptionFrontOrginalDimens.y, 1});
}

void BackstageMain::Created() {
  _singleton = this;
  _passwordEntry = World::Get().Copy(*Prefab_CtrlSystemSettingPswInput, &GetObject());
  _passwordEntry->GetObject().SetPosition(TsLocal_CtrlSystemSettingPswInput->Position());
  _passwordEntry->SetNum(Defines::PswLength);
  for (Object* part : GetObject().Children()) part->SetActive(false);
  for (Object* part : {MainBG.Get(), &Cursor->GetObject(), &WndMainMenu->GetObject()}) part->SetActive(true);
  MakeCameras();
  PlayKeySound();
}

void BackstageMain::MakeCameras() {
  Camera& first = GetObject().GetNeeded<Camera>();
  _cameras = {first};
  const int screens = Game().ScreenNumUsing();
  if (screens == 1) return;
  Rect part = first.GetPart();
  part.width = 1.f / static_cast<float>(screens);
  first.SetPart(part);
  for (int screen = 1; screen < screens; ++screen) {
    Camera& copy = *_cameras.emplace_back(World::Get().Make("cameraCopy", &GetObject()).Add<Camera>());
    part.x = part.width * static_cast<float>(screen);
    copy.SetPart(part);
    copy.SetOrder(first.GetOrder());
    copy.SetLayers(first.GetLayers());
    copy.SetClearColor(first.GetClearColor());
  }
}

// A whole page is seen, whatever shape the display has.
void BackstageMain::LateUpdate() {
  constexpr Rect page = Defines::WorldDimensionUnit;
  for (const Ref<Camera>& camera : _cameras) {
    const Rect pixels = camera->GetView().pixels;
    camera->SetHalfHeight(std::max(page.height, page.width * pixels.height / pixels.width) / 2);
  }
}

void BackstageMain::UpdateCursor(const CursorDimLocation& dimLocal) const {
  Cursor->GetObject().SetPosition(dimLocal.GetObject().Position());
  Cursor->SetDimens(dimLocal.Dimension.XY());
}

void BackstageMain::BackToMainMenu(Object& from) const {
  from.SetActive(false);
  WndMainMenu->GetObject().SetActive(true);
}

void CtrlLit_BackToMainMenu::Pressed(YorInputKey key) {
  if (key != YorInputKey::BS_Cancel) return;
  Backstage().BackToMainMenu(GetObject());
  PlayKeySound();
}

void CtrlLit_DisableCursor::Enabled() {
  _cursor = Backstage().Cursor->GetObject();
  _cursor->SetActive(false);
}

void CtrlLit_DisableCursor::Disabled() {
  if (_cursor) _cursor->SetActive(true);
}

}  // namespace tidewheel::fishing
