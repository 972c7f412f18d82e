#pragma once

#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::video {

// How long a video is still ranked. Hidden in its template.
class RankVideoInfoView : public Component {
 public:
  // Changes nothing when that time has passed.
  void Set(const std::string& date, int64_t expiredAt);

 private:
  Ref<Text> _hint;
  Ref<Image> _progress;

  BOOST_DESCRIBE_CLASS(RankVideoInfoView, (Component), (), (), (_hint, _progress))
};

}  // namespace tidewheel::video
