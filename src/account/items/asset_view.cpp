#include "account/items/asset_view.h"

#include "core/scene/scene_objects.h"
#include "core/scene/sequences.h"
#include "core/screen/layer_sorter.h"
#include "core/text/number_text.h"
#include "core/utils.h"
#include "engine/controls/touch/input.h"
#include "engine/task/waits.h"

namespace tidewheel::account {
namespace {

// Until the player presses anywhere. The press that has led here doesn't count.
Task<> PressAsync() {
  co_await Until([now = Time::Frame()] { return Time::Frame() > now && Input::Get().WentDown(); });
}

}  // namespace

void AssetView::Set(const std::string& assetName, const Sprite& iconSprite, int64_t value) {
  core::SetSpriteAndVisible(*icon, iconSprite);
  amount->SetText(unit ? core::ToShortNumber(static_cast<double>(value)) : core::ToFormatNumber(value));
}

void AssetView_Info::Created() {
  bubble->GetObject().SetActive(false);
  info->Clicked().Subscribe([this] { return ShowInfoAsync(); }).EndWith(*this);
}

void AssetView_Info::Set(const std::string& assetName, const Sprite& iconSprite, int64_t value) {
  AssetView::Set(assetName, iconSprite, value);
  name->SetText(_assets->GetName(assetName));
  description->SetText(_assets->GetDescription(assetName));
}

Task<> AssetView_Info::ShowInfoAsync() {
  Subscription onTop = core::Utils::LayerSorter().Set(bubble->GetObject());
  Task<> showing = core::ShowBubbleAsync(bubble), pressed = PressAsync();
  co_await WhenAny({showing, pressed});
  showing.Cancel();
  pressed.Cancel();
}

}  // namespace tidewheel::account
