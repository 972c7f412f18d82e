/*
 * Fills the panel of one service account and turns the stars and the text field into a comment.
 * Created sets three stars before any click is wired, and by the setter that marks no edit, so the
 * default alone can't be sent. A changed rating or the end of typing sets _isEdited; until then
 * SendComment only shows the guide for two seconds. SetData has to come before a comment is sent,
 * as it brings the id that the comment goes to.
 */
#include "account/people/user_profile_panel_customer_service.h"

#include "core/text/localize_manager.h"
#include "engine/task/waits.h"

namespace tidewheel::account {

void UserProfilePanel_CustomerService::Created() {
  SetRatingStarCount(3);
  for (size_t i = 0; i < ratingStars.size(); ++i) {
    // Star i stands for a rating of i + 1: a click on the one at index 3 asks for 4, and
    // SetRatingStarCount then brightens indexes 0 to 3.
    ratingStars[i]
        ->Clicked()
        .Subscribe([this, i] { EditRatingStarCount(static_cast<int>(i) + 1); })
        .EndWith(*this);
  }
  commentInput->Ended().Subscribe([this] { _isEdited = true; }).EndWith(*this);
  sendComment->Clicked().Subscribe([this] { SendComment(); }).EndWith(*this);
}

void UserProfilePanel_CustomerService::SetData(const CustomerServiceInfo& info) {
  _userId = info.id;
  serviceIcon->SetSprite(info.is_vip ? vipServiceSprite : serviceSprite);
  auto show = [](const Ref<widgets::CopyButton>& button, Text& label, const std::string& account) {
    label.SetText(account);
    button->SetCopyText(account);
    // Without an account there is nothing to copy, so the button is hidden.
    button->GetObject().SetActive(!account.empty());
  };
  show(copyWeChat, *weChat, info.wechat_account);
  show(copyQQ, *qq, info.qq_account);
}

void UserProfilePanel_CustomerService::SetRatingStarCount(int count) {
  _stars = count;
  for (size_t i = 0; i < ratingStars.size(); ++i) {
    bool isBright = static_cast<int>(i) < count;
    ratingStars[i]->GetObject().Get<Image>()->SetSprite(isBright ? brightStarSprite : darkStarSprite);
  }
  ratingDescription->SetText(core::Localized("Widgets/service_comment_" + std::to_string(count)));
}

void UserProfilePanel_CustomerService::EditRatingStarCount(int count) {
  // Choosing the rating that is already set is no edit: at the default of 3, a click on the third
  // star leaves _isEdited as it was.
  if (count == _stars) return;
  _isEdited = true;
  SetRatingStarCount(count);
}

void UserProfilePanel_CustomerService::SendComment() {
  if (!_isEdited) {
    _showingGuide.Cancel();  // it would end this one early
    _showingGuide = ShowGuideAsync();
    return;
  }
  _users->SendComment(
      _userId, _stars, commentInput->GetText(),
      [this] {
        // Only success closes the window. After a failure the rating and the text stay, so that
        // the player can press again.
        _dialogs->CreateOk(core::Localized("Widgets/comment_success"));
        closeAble->Close();
      },
      [this] { _dialogs->CreateOk(core::Localized("Widgets/comment_fail")); });
}

Task<> UserProfilePanel_CustomerService::ShowGuideAsync() {
  guide->SetActive(true);
  co_await RealSeconds(2);
  guide->SetActive(false);
}

}  // namespace tidewheel::account
