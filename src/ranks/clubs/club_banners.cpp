/*
 * Draws the clubs of one level along a strip, either as bars of their shares or as a race towards
 * the required score. SetRankInfo keeps a copy of the level and draws it; LateUpdate draws that
 * copy again when the strip's width has changed. Redraw first hides all pooled copies, and the
 * Draw of the derived class then takes them back through Put and PutClub. A reused copy keeps its
 * former state, so Draw has to set whatever can differ between two clubs.
 */
#include "ranks/clubs/club_banners.h"

#include "core/text/number_text.h"
#include "engine/object/world.h"

namespace tidewheel::ranks {
namespace {

void Pin(Object& object, Vector2 anchor, Vector2 pivot, float x) {
  object.SetBox({anchor, anchor, pivot, {x, 0}, object.GetBox().size});
}

// A part of the strip, from where its first bar begins.
struct Span {
  float from, length;
};
constexpr float narrowestLabel = 32, narrowestName = 56, widestLabel = 140, furthestShift = 48;

// Moved apart, where they lie on each other or beyond the strip.
std::vector<Span> Spread(std::vector<Span> labels, float width) {
  // The first pass pushes each label right, past the end of the one before; the second goes back
  // from the strip's end and pushes left. With a width of 100, labels of length 30 from 0, 20 and
  // 80 go to 0, 30 and 80, then to 0, 30 and 70. If they are longer together than the strip, the
  // first ends up left of 0.
  float free = 0;
  for (Span& each : labels) {
    each.from = std::max(each.from, free);
    free = each.from + each.length;
  }
  for (auto each = labels.rbegin(); each != labels.rend(); ++each)
    width = each->from = std::min(each->from, width - each->length);
  return labels;
}

// Over each bar, and about as wide. Those of short bars make room for each other; the last go without where
// that would take one too far from its bar.
std::vector<Span> LabelsOver(const std::vector<Span>& bars, float alignment, float width) {
  std::vector<Span> wanted, labels;
  for (const Span& bar : bars) {
    const float length = std::clamp(bar.length, narrowestLabel, widestLabel);
    wanted.push_back({bar.from + (bar.length - length) * alignment, length});
    // All labels so far are spread anew from their wanted places, as one more can move the earlier
    // ones too. If one gets too far away, the result of the round before stays, so the labels
    // belong to the first bars without a gap.
    const std::vector<Span> spread = Spread(wanted, width);
    auto isNear = [](Span one, Span other) { return std::abs(one.from - other.from) <= furthestShift; };
    if (!std::ranges::equal(spread, wanted, isNear)) break;
    labels = spread;
  }
  return labels;
}

double ShareOf(const club::ClubInfoInClubRank& club, const ClubRankInfo& level) {
  return level.TotalScore > 0 ? std::clamp(static_cast<double>(club.Score) / level.TotalScore, 0., 1.) : 0;
}

}  // namespace

void ClubRankSummaryClubItemView::SetClub(const club::ClubInfoInClubRank& info,
                                          const std::vector<club::ClubRankContributor>& users) {
  clubDetailEntrance->Set(info.ClubId, info.ClubCrest, info.ClubName);
  // Goes over the pictures, not the users: users beyond the last picture are left out, and spare
  // pictures are hidden, as a reused cell may still show them.
  for (size_t i = 0; i < _profileEntrances.size(); ++i) {
    _profileEntrances[i]->GetObject().SetActive(i < users.size());
    if (i < users.size()) _profileEntrances[i]->SetData(users[i].Avatar, users[i].UserId);
  }
  if (clubScore) clubScore->SetText(std::to_string(info.Score));
}

void ClubBanner::SetRankInfo(const ClubRankInfo& rankInfo) {
  _level = rankInfo;
  prize->SetText(core::ToThousandFormatString(_level.RewardCoins));
  const club::ClubInfoInClubRank* champion = _level.Champion();
  championCrest->SetClubInfo(
      champion, champion ? _level.ContributorsOf(champion->ClubId) : std::vector<club::ClubRankContributor>(),
      _level.ClubRanks.empty());
  Redraw();
}

void ClubBanner::LateUpdate() {
  if (banner->Size().x != _width) Redraw();
}

void ClubBanner::Redraw() {
  for (const Copy& each : _pool) each.object->SetActive(false);
  _width = banner->Size().x;
  Draw(_level, _width);
}

Object& ClubBanner::Take(Object& original) {
  // Whoever takes a copy mustn't deactivate it while it is in use, or the next call for the same
  // template hands it out again.
  auto free = std::ranges::find_if(
      _pool, [&](const Copy& each) { return each.original.Get() == &original && !each.object->IsActive(); });
  Object& copy = free != _pool.end() ? *free->object : World::Get().Copy(original, banner.Get());
  if (free == _pool.end()) _pool.push_back({&original, &copy});
  copy.SetIndex(banner->Children().size() - 1);
  copy.SetActive(true);
  return copy;
}

ClubRankSummaryClubItemView& ClubBanner::PutClub(const ClubRankInfo& level,
                                                 const club::ClubInfoInClubRank& club) {
  ClubRankSummaryClubItemView& cell = Put(itemPrefab);
  cell.SetClub(club, level.ContributorsOf(club.ClubId));
  cell.GetObject().SetIndex(0);
  return cell;
}

void ClubRankSummaryView::Draw(const ClubRankInfo& level, float width) {
  using enum club::ColorBar::Alignment;
  const bool isMirrored = itemArrangement == ItemArrangement::RightToLeft;
  // Spans are measured from the edge where the first bar begins, and `way` turns them into x.
  // Mirrored, the alignment turns round too: with Left, a label from 100 of length 80 gets x =
  // -(100 + 80 * 1) = -180, which is its left end.
  const float edge = isMirrored ? 1 : 0, way = isMirrored ? -1 : 1;
  const float pivot = static_cast<float>(itemAlignment) / 2, alignment = isMirrored ? 1 - pivot : pivot;
  std::vector<Span> bars;
  for (float placed = 0; const club::ClubInfoInClubRank& club : level.ClubRanks) {
    bars.push_back({placed, width * static_cast<float>(ShareOf(club, level))});
    placed += bars.back().length;
  }

  for (size_t i = 0; i < bars.size(); ++i) {
    const bool isFirst = i == 0, isLast = i + 1 == bars.size();
    club::ColorBar& bar = Put(barPrefab);
    bar.SetColor(isFirst && level.Champion() ? championColor : otherColor);
    bar.SetAlignment(isFirst && isLast       ? Stretch
                     : !isFirst && !isLast   ? Center
                     : isFirst != isMirrored ? Left
                                             : Right);
    Pin(bar.GetObject(), {edge, 0.5f}, {edge, 0.5f}, way * bars[i].from);
    bar.SetLength(bars[i].length);
  }
  // After all bars, so that Take puts these later among the siblings.
  for (size_t i = 1; i < bars.size(); ++i)
    Pin(Put(seperatorPrefab).GetObject(), {edge, 0.5f}, {0.5f, 0.5f}, way * bars[i].from);

  for (size_t i = 0; const Span& label : LabelsOver(bars, alignment, width)) {
    const club::ClubInfoInClubRank& club = level.ClubRanks[i++];
    const bool isChampion = &club == level.Champion();
    const Color textColor = isChampion ? championTextColor : otherTextColor;
    auto place = [&](Object& object, float anchorY, float pivotY) {
      Pin(object, {edge, anchorY}, {pivot, pivotY}, way * (label.from + label.length * alignment));
      object.SetSize({label.length, object.GetBox().size.y});
    };
    if (addPercentageText) {
      Text& percent = Put(occupationPercentageTextPrefab);
      // Halves go up: 0.125 gives 12.5 + 0.5 = 13%. Each share is rounded alone, so three thirds
      // read 33% each.
      percent.SetText(fmt::format("{}%", static_cast<int>(ShareOf(club, level) * 100 + 0.5)));
      percent.SetColor(textColor);
      place(percent.GetObject(), 0.5f, 0.5f);
    }
    if (!isChampion || addChampionClubToBanner) {
      ClubRankSummaryClubItemView& cell = PutClub(level, club);
      cell.SetNameColor(textColor);
      cell.ShowName(label.length >= narrowestName);
      place(cell.GetObject(), 1, 0);
    }
  }
}

void ClubRankSummaryViewV1::Draw(const ClubRankInfo& level, float width) {
  const float scale = level.RequiredScore > 0 ? width / static_cast<float>(level.RequiredScore) : 0;
  float x = minDistance, ahead = minDistance + scale * static_cast<float>(level.RequiredScore);
  for (const club::ClubInfoInClubRank& club : level.ClubRanks) {
    if (&club == level.Champion()) continue;
    const float own = scale * static_cast<float>(club.Score);
    // A club stands minDistance from the one before, plus half of what their gap in scaled score
    // exceeds that by. The start values make the first gap the one to the required score. With
    // width and required score 1000 and a distance of 100, scores of 800 and 500 give x = 100 -
    // 100 - 200 / 2 = -100, then -100 - 100 - 200 / 2 = -300.
    x -= minDistance + std::max(0.f, ahead - own - minDistance) / 2;
    // The clubs after this one would stand even further left, so none of them is tried.
    if (x - minDistance / 2 < -width) return;
    Object& cell = PutClub(level, club).GetObject();
    cell.SetAnchoredPosition({x, cell.AnchoredPosition().y});
    ahead = own;
  }
}

}  // namespace tidewheel::ranks
