#pragma once

#include "club/club_rank_records.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

// What the rankings of clubs are drawn with.
namespace tidewheel::club {

// The frame around the club that leads. Any of its parts may be missing.
class ChampionCrest : public Component {
 public:
  // Without a club the place is still to be won, or, if it is void, not to be had.
  void SetClubInfo(const ClubInfoInClubRank* info, const std::vector<ClubRankContributor>& users,
                   bool isVoid = false);

 private:
  Ref<Image> frame, voidFrame;
  Ref<Text> clubName;
  Ref<Object> clubCrest;  // with an IRankedClubView
  Sprite availableFrame, tbdFrame;

  BOOST_DESCRIBE_CLASS(ChampionCrest, (Component), (), (),
                       (frame, voidFrame, clubName, clubCrest, availableFrame, tbdFrame))
};

// One bar of a chart.
class ColorBar : public Component {
 public:
  enum class Alignment { Left, Center, Right, Stretch };

  virtual void SetAlignment(Alignment) {}
  void SetColor(Color color) { image->SetColor(color); }
  void SetLength(float length) { GetObject().SetSize({length, GetObject().Size().y}); }
  void SetPosition(float x, float y) { GetObject().SetAnchoredPosition({x, y}); }

 protected:
  Ref<Image> image;

 private:
  BOOST_DESCRIBE_CLASS(ColorBar, (Component), (), (image), ())
};

// One that shows a part of a longer picture, or all of it stretched.
class MaskedColorBar : public ColorBar {
 public:
  void SetAlignment(Alignment alignment) override;

 private:
  BOOST_DESCRIBE_CLASS(MaskedColorBar, (ColorBar), (), (), ())
};

}  // namespace tidewheel::club
