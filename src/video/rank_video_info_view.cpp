/*
 * Shows the time that a video has left as text and as a bar, and reveals its object only if at
 * least a second remains.
 */
#include "video/rank_video_info_view.h"

#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "video/rank_info.h"

namespace tidewheel::video {

void RankVideoInfoView::Set(const std::string& date, int64_t expiredAt) {
  const int64_t left = core::Utils::ServerTime().Left(expiredAt);
  if (left < 1) return;
  GetObject().SetActive(true);
  // Whole hours, rounded down: 5400 seconds left read as 1, and 3000 as 0.
  _hint->SetText(
      core::Localized("Dialog/video_remain_time", {{"{N1}", date}, {"{N2}", std::to_string(left / 3600)}}));
  // Half of ValidSeconds fills half the bar; more than the whole is cut to 1.
  _progress->SetFillAmount(std::min(1.f, static_cast<float>(left) / RankConstant::ValidSeconds));
}

}  // namespace tidewheel::video
