/*
 * Fills the small views that replay lists and windows share. Local and uploaded replays are
 * reduced to the same five values, which one private Show displays. The storage views subscribe
 * when they are created and refill themselves whenever the storage data or the time is told anew.
 */
#include "video/library/replay_views.h"

#include "core/pictures/sprite_manager.h"
#include "core/pictures/web_request_wrapper.h"
#include "core/text/number_text.h"
#include "core/time/time_text.h"
#include "core/utils.h"
#include "shell/lobby/games/played_game.h"
#include "video/video_files.h"

namespace tidewheel::video {
namespace {

// ×1,234.50
std::string RatioText(double ratio) {
  // Rounding to whole hundredths first lets a carry reach the whole part: 1.999 becomes 200 and
  // reads ×2.00. A negative ratio or NaN gives ×0.00, since max keeps its first argument unless
  // the second is greater.
  const int64_t hundredths = core::ToAmount(std::round(std::max(0.0, ratio) * 100));
  return fmt::format("×{}.{:02}", core::ToThousandFormatString(hundredths / 100), hundredths % 100);
}

}  // namespace

void ReplayFactsView::Show(const LocalVideoReplay& replay) {
  Show(FileAddress(replay.ThumbnailPath), replay.bet_type, replay.win, replay.ratio, replay.date);
}

void ReplayFactsView::Show(const UploadedVideoReplay& replay) {
  // The currency is derived from the game, where a local replay brings its own bet type.
  Show(core::WebAddressOnly(replay.thumbnail), shell::PlayedGame(replay.game).currency, replay.win,
       replay.ratio, replay.date);
}

void ReplayFactsView::Show(const std::string& picture, std::string_view currency, int64_t amount,
                           double times, const std::string& day) {
  // Hidden without a picture, so that a reused view doesn't keep the previous one.
  if (thumbnail) thumbnail->GetObject().SetActive(!picture.empty());
  if (thumbnail && !picture.empty()) core::Utils::SpriteManager().Set(*thumbnail, picture);
  // Whatever is neither gem nor chip counts as coin.
  if (kind) kind->SetSprite(currency == "gem" ? gem : currency == "chip" ? chip : coin);
  win->SetText(core::ToShortNumber(static_cast<double>(amount)));
  ratio->SetText(RatioText(times));
  if (date) date->SetText(day);
}

void UploadProgressView::Show(UploadPercent percent) {
  GetObject().SetActive(percent.has_value());
  if (!percent) return;
  // The image takes a fraction, the text a percentage: 45 fills 0.45 and reads 45%.
  image->SetFillAmount(static_cast<float>(*percent) / 100);
  text->SetText(fmt::format("{}%", *percent));
}

void StorageExpansionView::Created() {
  speedUpExpandingButton->Clicked().Subscribe([this] { _manager->SpeedUpExpanding(); }).EndWith(*this);
  _manager->ObserveStorageData()
      .Subscribe([this](const VideoStorageData& storage, int64_t now) {
        expandingLeft->SetText(core::DateTimeTextMaxWithHour(storage.ExpandingLeft(now)));
        speedUpCost->SetText(core::ToThousandFormatString(storage.SpeedUpCost(now)));
      })
      .EndWith(*this);
}

void BuyStorageView::Created() {
  buyStorage->Clicked().Subscribe([this] { _manager->BuyStorage(); }).EndWith(*this);
  _manager->ObserveStorageData()
      .Subscribe([this](const VideoStorageData& storage, int64_t now) {
        buyStorageCost->SetText(core::ToThousandFormatString(storage.buy_storage_cost));
        // Comes back by itself with the first update in which the expansion is over.
        buyStorage->SetInteractable(!storage.CalcIsExpanding(now));
      })
      .EndWith(*this);
}

}  // namespace tidewheel::video
