/*
 * Turns label records into badges. The controller copies its prefab into the container once for
 * each label, and each copy gets its icon and a text that is worked out up front and shown on a
 * tap. Container and title are switched on and off by how many badges there are.
 */
#include "video/video_labels.h"

#include "core/scene/scene_objects.h"
#include "core/text/localize_manager.h"

namespace tidewheel::video {

std::string Describe(const social::VideoLabel& label) {
  const std::string rank = std::to_string(label.Rank);
  if (label.Type == "custom_featured") {
    return core::Localized("Dialog/featured_label", {{"{N1}", label.Name}, {"{N2}", rank}});
  }
  if (label.Type.ends_with("rank")) {
    constexpr const char* titles[] = {"beginner_rank", "high_rank", "high income_rank"};
    // The last character of the name picks the title: a name ending in '2' gives level 2 and so
    // titles[1], "high_rank". An empty name gives 0, and what falls outside 1 to 3 becomes
    // "any_rank".
    const int level = label.Name.empty() ? 0 : label.Name.back() - '0';
    const std::string title = core::Localized(level >= 1 && level <= 3 ? titles[level - 1] : "any_rank");
    return core::Localized("Dialog/game_rank_label", {{"{N1}", title}, {"{N2}", rank}});
  }
  if (label.Type == "mega_win") return core::Localized("Dialog/mega_win_label");
  if (label.Type == "big_win") return core::Localized("Dialog/big_win_label");
  return {};
}

void VideoLabelView::Init(const Sprite& icon, const social::VideoLabel& label) {
  core::SetSpriteAndVisible(*_labelImg, icon);
  _description = Describe(label);
}

void VideoLabelView::ShowDescription() {
  if (_description.empty()) return;
  _clickBtn->SetInteractable(false);
  const Handler<void()> faded{*this, [this] { _clickBtn->SetInteractable(true); }};
  if (_toolTip) {
    _toolTip->Show(_description, 2, faded);
    return;
  }
  widgets::ToolTip& tip = _toolTipFactory->Create(widgets::TipType::LeftUp);
  tip.Render(_description, GetObject(), 1.5, faded);
  // Kept so that Destroyed can take the tooltip along.
  _madeTip = &tip.GetObject();
}

void VideoLabelView::Destroyed() {
  if (_madeTip) _madeTip->Destroy();
}

void VideoLabelsController::SetData(const std::vector<social::VideoLabel>& labels) {
  for (const social::VideoLabel& label : labels) {
    auto icon = std::ranges::find(_sprites, label.Type, &StringSprite::Type);
    World::Get()
        .Copy(*_videoLabelPrefab, _container.Get())
        .Init(icon == _sprites.end() ? Sprite() : icon->Sprite, label);
  }
  // Counts the container's children and not `labels`, so an empty list doesn't hide badges from an
  // earlier call.
  Check(_container->Children().size());
}

void VideoLabelsController::Reset() {
  while (!_container->Children().empty()) _container->Children().back()->DestroyNow();
  Check(0);
}

void VideoLabelsController::Check(size_t count) {
  _container->SetActive(count > 0);
  if (_title) _title->SetActive(count > 0);
}

}  // namespace tidewheel::video
