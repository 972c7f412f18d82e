#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "video/library/video_upload_helper.h"
#include "video/library/video_uploaded_manager.h"

// What the lists and windows of replays have in common.
namespace tidewheel::video {

// A replay's picture, win, ratio and date.
class ReplayFactsView : public Component {
 public:
  void Show(const LocalVideoReplay& replay);
  void Show(const UploadedVideoReplay& replay);

 private:
  void Show(const std::string& picture, std::string_view currency, int64_t amount, double times,
            const std::string& day);

  Ref<Image> thumbnail;  // may be missing, as may the date
  Ref<Image> kind;       // of what was won: may be missing
  Sprite coin, gem, chip;
  Ref<Text> win, ratio, date;

  BOOST_DESCRIBE_CLASS(ReplayFactsView, (Component), (), (),
                       (thumbnail, kind, coin, gem, chip, win, ratio, date))
};

// How far an upload has come; hidden while there is none.
class UploadProgressView : public Component {
 public:
  void Show(UploadPercent percent);

 private:
  Ref<Image> image;
  Ref<Text> text;

  BOOST_DESCRIBE_CLASS(UploadProgressView, (Component), (), (), (image, text))
};

// The time until a slot that was bought is there, and the button that ends it.
class StorageExpansionView : public Component {
 private:
  void Created() override;

  Ref<Text> expandingLeft, speedUpCost;
  Ref<Button> speedUpExpandingButton;
  Injected<VideoUploadedManager> _manager;

  BOOST_DESCRIBE_CLASS(StorageExpansionView, (Component), (), (),
                       (expandingLeft, speedUpCost, speedUpExpandingButton, _manager))
};

// Buys one more slot; not while another is on its way.
class BuyStorageView : public Component {
 private:
  void Created() override;

  Ref<Button> buyStorage;
  Ref<Text> buyStorageCost;
  Injected<VideoUploadedManager> _manager;

  BOOST_DESCRIBE_CLASS(BuyStorageView, (Component), (), (), (buyStorage, buyStorageCost, _manager))
};

}  // namespace tidewheel::video
