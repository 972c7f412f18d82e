/*
 * Builds the sequence in which a panel slides over some reels, opens its doors, fades in an
 * amount, plays the caller's closing and hides again. Positions and alphas are set anew in prepare
 * when the sequence starts playing, so the panel can be shown again after it has faded.
 */
#include "slots/titles/blossom_teahouse/rewards_panel.h"

#include "core/text/number_text.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::blossom_teahouse {

using legacy::Hiding;
using legacy::Showing;

void BlossomDropRewardsPanel::Cover(const std::vector<Ref<BlossomDropReel>>& reels) {
  float left = INFINITY, right = -INFINITY;
  for (const Ref<BlossomDropReel>& each : reels) {
    const Rect box = each->GetObject().LocalRect();
    // Reels 200 wide with middles at -200, 0 and 200 reach from -300 to 300, which gives the panel
    // x 0 and width 600. Only the middles are converted, so the widths must already be in the
    // parent's scale. At least one reel is needed to have bounds.
    const float middle = GetObject().Parent()->PointToLocal(each->GetObject().PointToWorld(box.Center())).x;
    left = std::min(left, middle - box.width / 2);
    right = std::max(right, middle + box.width / 2);
  }
  GetObject().SetAnchoredPosition({(left + right) / 2, GetObject().AnchoredPosition().y});
  GetObject().SetSize({right - left, GetObject().Size().y});
}

// From 0, closed, to 1, at its side of the panel.
void BlossomDropRewardsPanel::SetDoor(Object& door, float side) {
  CanvasBox box = door.GetBox();
  box.anchorMin.x = box.anchorMax.x = side;
  door.SetBox(box);
}

TweenSequence BlossomDropRewardsPanel::Show(const std::vector<Ref<BlossomDropReel>>& reels, int64_t rewards,
                                            const TweenSequence& closing) {
  constexpr float above = 705;
  auto open = [](const Ref<Object>& door, float side) {
    // Halfway, at part 0.5, the left door is anchored at 0.25 and the right one at 0.75.
    return TweenValue<float>(
        door, {}, [door, side](float part) { SetDoor(*door, 0.5f + (side - 0.5f) * part); },
        Between{0.f, 1.f}, 1);
  };
  const Ref<Object> panel = &GetObject();
  auto prepare = [this, reels, rewards] {
    Cover(reels);
    content->SetAnchoredPosition({0, above});
    SetDoor(*leftDoor, 0.5f);
    SetDoor(*rightDoor, 0.5f);
    text->SetText(core::ToThousandFormatString(rewards));
    text->SetAlpha(0);
    contentGroup->SetAlpha(1);
    GetObject().SetActive(true);
  };
  return MakeSequence()
      .Append({*this, prepare})
      .Append(TweenAnchoredPosition(content, Vector2(), 1))
      .Append(Showing(videoPlayer))
      .Append(open(leftDoor, 0))
      .Join(open(rightDoor, 1))
      .Wait(1)
      .Append(TweenAlpha(Ref<Graphic>(text), 1, 2))
      .Wait(2)
      .Append(closing)
      .Append(TweenAlpha(contentGroup, 0, 1))
      .Append(Hiding(legacy::Objects{videoPlayer, panel}));
}

}  // namespace tidewheel::blossom_teahouse
