/*
 * Plays the opening on each screen while the fish pictures load behind it. GameStart makes one
 * view per screen, and each GameStartOneScreen goes through its steps in a single task, raising
 * EvtGameLogoStart for GameLogo on the way. A finished view reports through Msg_GameInitFinish,
 * and the last report, or the space key, calls End. IsBooting stays true from Created to End, and
 * BulletScoreRecover waits for that before it tells of a refund.
 */
#include "fishing/table/boot_screens.h"

#include <fmt/chrono.h>

#include "core/time/date_time.h"
#include "engine/controls/touch/input.h"
#include "engine/object/world.h"
#include "engine/ui/cameras/camera.h"
#include "fishing/base/over_time.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {
namespace {

constexpr float bootPause = 0.5f, logoSeconds = 5, infoSeconds = 5;

// The tm structure counts years from 1900, months from 0 and weekdays from Sunday, hence the added
// numbers and the order of the list. In the other format the hour is a plain number, so the time
// reads 9:05 and not 09:05.
std::string BootDateText(const std::tm& now, Language language) {
  if (language != Language::Cn) return fmt::format("{0:%d %B,%Y} {1}:{0:%M %A}", now, now.tm_hour);
  constexpr const char* weekdays[] = {"日", "一", "二", "三", "四", "五", "六"};
  return fmt::format("{}年{:02}月{:02}日{:02}时{:02}分      星期{}", now.tm_year + 1900, now.tm_mon + 1,
                     now.tm_mday, now.tm_hour, now.tm_min, weekdays[now.tm_wday]);
}

}  // namespace

void GameStartOneScreen::Created() {
  for (const Ref<Object>& part : {Rd_SystemStart, Go_SystemStartIcon, Go_SystemStartTile, GO_SystemInfo}) {
    if (part) part->SetActive(false);
  }
}

// With TimeLoadTexture at 5.2 the steps take 0.5 + 5.2 + 5 + 5 = 15.7 s. The first wait also
// leaves GameLogo time to subscribe in its Started before the event is raised.
Task<> GameStartOneScreen::RunAsync() {
  co_await Seconds(bootPause);
  co_await ShowSystemStartAsync();
  EvtGameLogoStart.Raise(IdxScreen, logoSeconds);
  co_await Seconds(logoSeconds);
  ShowSystemInfo();
  co_await Seconds(infoSeconds);
  GetObject().Destroy();
  if (auto* overlay = GetObject().GetInParents<GameStart>()) overlay->Msg_GameInitFinish();
}

Task<> GameStartOneScreen::ShowSystemStartAsync() {
  std::vector<Ref<Object>> shown{Rd_SystemStart};
  if (Go_SystemStartIcon) shown.push_back(Go_SystemStartIcon);
  for (const Ref<Object>& part : shown) part->SetActive(true);
  // The template stays hidden, and copies of it are switched on one by one: 26 tiles would come
  // 0.2 s apart. With a count of 0 the loop is skipped, and the division with it.
  for (int i = 0; i < Go_SystemStartIconCount; ++i) {
    Object& tile = *shown.emplace_back(World::Get().Copy(*Go_SystemStartTile, &GetObject()));
    tile.SetLocalPosition(Go_SystemStartTile->LocalPosition() +
                          Vector3(Go_SystemStartIconTime * static_cast<float>(i), 0));
    tile.SetActive(true);
    co_await Seconds(TimeLoadTexture / static_cast<float>(Go_SystemStartIconCount));
  }
  for (const Ref<Object>& part : shown) part->Destroy();
}

void GameStartOneScreen::ShowSystemInfo() const {
  const BackStageSetting& setting = Game().BSSetting();
  GO_SystemInfo->SetActive(true);
  Text_Version->SetText(fmt::format("V{} - {}", Game().MainVersion, Game().SubVersion));
  Text_LineIdx->SetText(fmt::format("{:03}", setting.Dat_IdLine.Val()));
  Text_TableIdx->SetText(fmt::format("{:08}", setting.Dat_IdTable.Val()));
  Text_Date->SetText(BootDateText(core::ToDateTime(std::time(nullptr)), setting.LaguageUsing.Val()));
}

void GameLogo::Started() {
  if (Logos.empty()) return;
  if (!GameStartOneScreen_) GameStartOneScreen_ = GetObject().GetNeeded<GameStartOneScreen>();
  auto show = [this](int idxScreen, float seconds) { ShowAsync(idxScreen, seconds).Forget(); };
  GameStartOneScreen_->EvtGameLogoStart.Subscribe(show).EndWith(*this);
  for (const Ref<Graphic>& logo : Logos) logo->SetOn(false);
  for (const Ref<Object>& other : OtherGOs) other->SetActive(false);
}

Task<> GameLogo::ShowAsync(int idxScreen, float seconds) {
  for (const Ref<Object>& other : OtherGOs) other->SetActive(true);
  for (const Ref<Graphic>& logo : Logos) {
    const Vector3 scale = logo->GetObject().LocalScale();
    // Screens count from 0, so the second and the fourth are mirrored.
    if (FlipXWhenIdxScreen2 && idxScreen % 2 == 1)
      logo->GetObject().SetLocalScale({-scale.x, scale.y, scale.z});
    if (logo != Logos.front()) logo->SetAlpha(0);
    logo->SetOn(true);
  }
  // The first logo is visible already, so the others share the time: with 3 logos and 5 s, two
  // fades take 2.5 s each.
  for (size_t i = 1; i < Logos.size(); ++i) {
    co_await OverTime(seconds / static_cast<float>(Logos.size() - 1),
                      [&](float part) { Logos[i]->SetAlpha(Curve_Alpha.At(part)); });
  }
  GetObject().Destroy();
}

void GameStart::Created() {
  Game().IsBooting = true;
  GetObject().GetNeeded<Camera>().SetOn(true);
  for (int screen = 0;
       const Ref<Object>& view : Game().CopyForEachScreen(*Prefab_GameStartView, GetObject(), 0)) {
    view->SetLocalPosition({view->Position().x, 0, 0});
    view->GetNeeded<GameStartOneScreen>().IdxScreen = screen++;
  }
}

// Here, far from the sea, nobody can catch them.
Task<> GameStart::PreloadAsync() {
  const std::vector<Fish*> kinds = Game().FishGenerator->Prefab_FishAll();
  for (const Fish* kind : kinds) {
    const Ref<Fish> fish = World::Get().Copy(*kind, &GetObject());
    fish->GetObject().SetLocalPosition({0, 0, Defines::GMDepth_Fish});
    // The copy stays for a frame so that it can be drawn. It may be gone after the wait, hence the
    // check.
    co_await NextFrame();
    if (fish) fish->Clear();
    co_await Seconds(TimeLoadTexture / static_cast<float>(kinds.size()));
  }
}

void GameStart::Update() {
  if (Keyboard->ReadsKeyboard() && Input::Get().WentDown(KeyCode::Space)) End();
}

void GameStart::Msg_GameInitFinish() {
  if (++_finished == Game().ScreenNumUsing()) End();
}

void GameStart::End() {
  GetObject().Destroy();
  // Cleared before the event, so that its handlers find the game booted.
  Game().IsBooting = false;
  EvtGameInitFinish.Raise();
}

}  // namespace tidewheel::fishing
