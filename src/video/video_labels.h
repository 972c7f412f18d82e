#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "social/records/video_label.h"
#include "widgets/hints/fade_text.h"
#include "widgets/hints/tool_tip.h"

namespace tidewheel::video {

// What a badge says of itself, in the player's language; empty for one that isn't known.
std::string Describe(const social::VideoLabel& label);

// A badge; a tap tells what it is for.
class VideoLabelView : public Component {
 public:
  void Init(const Sprite& icon, const social::VideoLabel& label);
  void ShowDescription();

 private:
  void Destroyed() override;

  Ref<Image> _labelImg;
  Ref<Button> _clickBtn;
  Ref<widgets::FadeText> _toolTip;  // without one, a tooltip is made
  Injected<widgets::ToolTip::Factory> _toolTipFactory;
  std::string _description;
  Ref<Object> _madeTip;

  BOOST_DESCRIBE_CLASS(VideoLabelView, (Component), (ShowDescription), (),
                       (_labelImg, _clickBtn, _toolTip, _toolTipFactory))
};

struct StringSprite {
  std::string Type;
  tidewheel::Sprite Sprite;
};
BOOST_DESCRIBE_STRUCT(StringSprite, (), (Type, Sprite))

// The badges of a video, side by side.
class VideoLabelsController : public Component {
 public:
  // Beside those that are there.
  void SetData(const std::vector<social::VideoLabel>& labels);
  void Reset();

 private:
  void Check(size_t count);

  Ref<VideoLabelView> _videoLabelPrefab;
  Ref<Object> _container;
  Ref<Object> _title;  // may be missing
  std::vector<StringSprite> _sprites;

  BOOST_DESCRIBE_CLASS(VideoLabelsController, (Component), (), (),
                       (_videoLabelPrefab, _container, _title, _sprites))
};

}  // namespace tidewheel::video
