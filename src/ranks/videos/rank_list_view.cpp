/*
 * Fills a row of a video ranking, and a strip of leading players' avatars. SetData passes the
 * video's figures, time left and thumbnail to ShowVideo, and keeps the data for the replay button.
 * The list reuses its rows, so SetData also hides what the new entry lacks.
 */
#include "ranks/videos/rank_list_view.h"

#include "core/pictures/sprite_manager.h"
#include "core/pictures/web_request_wrapper.h"
#include "core/text/number_text.h"
#include "core/time/server_time.h"
#include "core/time/time_text.h"
#include "core/utils.h"

namespace tidewheel::ranks {

void RankListViewItem::Created() {
  // Subscribed once, yet it plays what the row shows now, for _data is read at the tap.
  btnReplay->Clicked().Subscribe([this] { _replayViewHelper->PlayRemoteVideo(_data); }).EndWith(*this);
}

void RankListViewItem::SetData(const RankInfo& data) {
  _data = data;
  userProfileEntrance->SetData(data.avatar, data.nickname, data.user_id, data.nationality);
  place->Set(data.order);
  ShowVideo(data);

  _prizeContainer->SetActive(data.order >= 1 && !txtDate);
  txtCoinPrize->SetText(core::ToShortNumber(static_cast<double>(data.coin_prize)));
  txtGemPrize->SetText(std::to_string(data.gem_prize));
  score->GetObject().SetActive(data.score != 0);
  score->SetText(std::to_string(data.score));
  clubDetailEntrance->GetObject().SetActive(data.club_id != 0);
  if (data.club_id != 0) clubDetailEntrance->Set(data.club_id, data.club_icon);
}

void RankListViewItem::ShowVideo(const RankInfo& data) {
  const std::string win = core::ToShortNumber(static_cast<double>(data.win));
  // The first byte above '9' starts the unit: "1.2K" gives "1.2" and "K", "950" an empty unit. As
  // unsigned char, the bytes of non-ASCII units count as above it, too.
  const auto unit = std::ranges::find_if(win, [](unsigned char each) { return each > '9'; });
  txtWin->SetText({win.begin(), unit});
  txtWinUnit->SetText({unit, win.end()});
  txtRatio->SetText(ratioSign + core::ToFormatNumber(double{data.ratio}));

  const int64_t left = core::Utils::ServerTime().Left(data.expire_at);
  videoRemainTime->SetFillAmount(
      std::clamp(static_cast<float>(left) / video::RankConstant::ValidSeconds, 0.f, 1.f));
  if (txtDate) txtDate->SetText(core::ToAutoFormatCountdownText(left));
  core::Utils::SpriteManager().Set(*imgReplay, core::WebAddressOnly(data.thumbnail));
}

void RankAvatarsView::ShowTopRanks(const std::vector<RankInfo>& ranks) {
  for (size_t i = 0; i < avatars.size(); ++i) {
    // With two ranks and three avatars, the third gets the placeholder; ranks beyond the avatars
    // are ignored.
    if (i < ranks.size()) {
      _resources->SetAvatar(*avatars[i], ranks[i].avatar);
    } else {
      _resources->SetAvatarPlaceholder(*avatars[i]);
    }
  }
}

}  // namespace tidewheel::ranks
