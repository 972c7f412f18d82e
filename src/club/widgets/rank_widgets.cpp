/*
 * Draws the place of the leading club, which is won, open or void, and lines up the picture inside
 * a chart's bar.
 */
#include "club/widgets/rank_widgets.h"

#include "core/text/localize_manager.h"

namespace tidewheel::club {
namespace {

constexpr Color championColor{246 / 255.f, 216 / 255.f, 72 / 255.f},
    undecidedColor{176 / 255.f, 189 / 255.f, 191 / 255.f};

}  // namespace

void ChampionCrest::SetClubInfo(const ClubInfoInClubRank* info, const std::vector<ClubRankContributor>& users,
                                bool isVoid) {
  // A club that is given outweighs isVoid, so the void frame can't hide a winner.
  isVoid = isVoid && !info;
  if (voidFrame) voidFrame->GetObject().SetActive(isVoid);
  if (frame) {
    frame->GetObject().SetActive(!isVoid);
    frame->SetSprite(info ? availableFrame : tbdFrame);
  }
  if (clubName && !isVoid) {
    clubName->SetText(info ? info->ClubName : core::Localized("Club/tbd"));
    clubName->SetColor(info ? championColor : undecidedColor);
  }
  if (!clubCrest) return;
  clubCrest->SetActive(info);
  if (info) clubCrest->GetNeeded<IRankedClubView>().SetClub(*info, users);
}

void MaskedColorBar::SetAlignment(Alignment alignment) {
  CanvasBox box = image->GetObject().GetBox();
  box.position = {};
  box.size = image->WantedSize();
  // Anchored to both edges, the picture takes its width from its parent, and a size of 0 adds
  // nothing to that.
  if (alignment == Alignment::Stretch) {
    box.anchorMin = {0, 0.5f};
    box.anchorMax = {1, 0.5f};
    box.size.x = 0;
  } else {
    // Relies on the enum's order: Left, Center and Right are 0, 1 and 2, which give 0, 0.5 and 1.
    box.anchorMin = box.anchorMax = box.pivot = {static_cast<int>(alignment) / 2.f, 0.5f};
  }
  image->GetObject().SetBox(box);
}

}  // namespace tidewheel::club
