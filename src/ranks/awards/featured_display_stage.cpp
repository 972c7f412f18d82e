/*
 * Fills the stage with the leading players, a film or a notice, of which ShowOnly leaves one panel
 * active. For the players, the award's SpecialValue decides which labels appear. A film that fails
 * is retried, and its panel hides if that fails too.
 */
#include "ranks/awards/featured_display_stage.h"

#include "core/pictures/web_request_wrapper.h"
#include "core/text/number_text.h"

namespace tidewheel::ranks {

void FeaturedRopThreeRankPlayer::Set(const RankItem& data, std::string_view specialName) {
  userProfileEntrance->SetData(data.Avatar, data.Nickname, data.UserId, data.Nationality);
  std::string_view kind;
  // The first match in this order wins: "vip_level" would give "vip", not "level". Without a match
  // kind stays empty and all labels hide.
  for (std::string_view each : {"coin", "box", "gem", "vip", "level", "comment"}) {
    if (kind.empty() && specialName.find(each) != specialName.npos) kind = each;
  }
  auto show = [](const Ref<Text>& label, bool isShown, const std::string& text) {
    label->GetObject().Parent()->SetActive(isShown);
    label->SetText(text);
  };
  show(_txtCoin, kind == "coin", core::ToShortNumber(static_cast<double>(data.Coin)));
  // An award for coins shows the boxes too, so two labels appear.
  show(_txtBox, kind == "coin" || kind == "box", std::to_string(data.Box));
  show(_txtGem, kind == "gem", std::to_string(data.Gems));
  show(_txtVip, kind == "vip", data.Value);
  show(_txtLevel, kind == "level", std::to_string(data.Level));
  show(_txtComment, kind == "comment", data.Value);
  if (kind == "vip") _vipImg->Set(data.Vip, std::nullopt, {});
}

void FeaturedDisplayStage::Created() {
  _videoPlayer->OnError.Subscribe([this] { return RetryAsync(); }).EndWith(*this);
}

Task<> FeaturedDisplayStage::RetryAsync() {
  // An error while the player isn't running starts no retry and leaves the panel as it is.
  if (_videoPlayer->IsRunning() && !co_await _videoPlayer->RetryAsync()) _replayPanel->SetActive(false);
}

void FeaturedDisplayStage::ShowTopThreeInfo(const FeaturedCategory& category) {
  ShowOnly(_rankPanel);
  for (size_t i = 0; i < _players.size(); ++i) {
    // With two entries, a third player is hidden instead of keeping earlier data.
    _players[i]->GetObject().SetActive(i < category.RankItems.size());
    if (i < category.RankItems.size()) _players[i]->Set(category.RankItems[i], category.SpecialValue);
  }
}

void FeaturedDisplayStage::ChangeVedio(const RankItem& item) {
  ShowOnly(_replayPanel);
  _videoPlayer->ShowVideo(core::WebAddressOnly(item.Url), _replayViewHelper->GetScaleMode(item.GameName),
                          core::WebAddressOnly(item.Thumbnail));
}

void FeaturedDisplayStage::ShowOnly(const Ref<Object>& panel) {
  for (const Ref<Object>& each : {_rankPanel, _comeSoonPanel, _replayPanel}) each->SetActive(each == panel);
}

}  // namespace tidewheel::ranks
