/*
 * Declares the panel on which a player finds the accounts of a service member, rates him and
 * writes to him. Its owner only calls SetData; everything else starts from the clicks that Created
 * wires.
 */
#pragma once

#include "account/people/user_data_source.h"
#include "engine/controls/button.h"
#include "engine/controls/typing/input_field.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "shell/dialogs/dialog_window.h"
#include "widgets/buttons/copy_button.h"
#include "widgets/windows/close_able.h"

namespace tidewheel::account {

// Where else somebody of the customer service is to be found, and what the player thinks of his help.
class UserProfilePanel_CustomerService : public Component {
 public:
  void SetData(const CustomerServiceInfo& info);

 private:
  void Created() override;

  // Stores the count and redraws the stars and their description without marking an edit. Clicks
  // go through EditRatingStarCount, which marks it.
  void SetRatingStarCount(int count);
  void EditRatingStarCount(int count);
  void SendComment();
  Task<> ShowGuideAsync();

  Ref<widgets::CloseAble> closeAble;
  Ref<Button> sendComment;
  Ref<Image> serviceIcon;
  Sprite serviceSprite, vipServiceSprite;
  Ref<InputField> commentInput;
  // The order counts: the button at index i gives i + 1 stars.
  std::vector<Ref<Button>> ratingStars;
  Sprite brightStarSprite, darkStarSprite;
  Ref<Text> ratingDescription, weChat, qq;
  Ref<Object> guide;
  Ref<widgets::CopyButton> copyWeChat, copyQQ;
  Injected<shell::DialogWindow::Factory> _dialogs;
  Injected<UserDataSource> _users;

  // Whom the comment is about; 0 until SetData has run.
  int64_t _userId = 0;
  int _stars = 0;
  // Never set back, so after a failed attempt the next press sends again instead of showing the
  // guide.
  bool _isEdited = false;
  // Held so that another press can cancel the wait and begin it anew.
  Task<> _showingGuide;

  BOOST_DESCRIBE_CLASS(UserProfilePanel_CustomerService, (Component), (), (),
                       (closeAble, sendComment, serviceIcon, serviceSprite, vipServiceSprite, commentInput,
                        ratingStars, brightStarSprite, darkStarSprite, ratingDescription, weChat, qq, guide,
                        copyWeChat, copyQQ, _dialogs, _users))
};

}  // namespace tidewheel::account
