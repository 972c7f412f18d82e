#include "ranks/clubs/club_banners.h"

#include "core/text/number_text.h"
#include "engine/object/world.h"

namespace tidewheel::ranks {
namespace {

void Pin(Object& object, Vector2 anchor, Vector2 pivot, float x) {
  object.SetBox({anchor, anchor, pivot, {x, 0}, object.GetBox().size});
}

// As wide as its bar, so that its words keep clear of the neighbours'.
void FitOver(Object& object, float length) {
  object.SetSize({std::clamp(length, 24.f, 140.f), object.GetBox().size.y});
}

}  // namespace

void ClubRankSummaryClubItemView::SetClub(const club::ClubInfoInClubRank& info,
                                          const std::vector<club::ClubRankContributor>& users) {
  clubDetailEntrance->Set(info.ClubId, info.ClubCrest, info.ClubName);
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
  const float edge = isMirrored ? 1 : 0, way = isMirrored ? -width : width;
  const float pivot = static_cast<float>(itemAlignment) / 2;
  const size_t count = level.ClubRanks.size();
  std::vector<float> starts;
  float placed = 0;
  for (size_t i = 0; i < count; ++i) {
    const club::ClubInfoInClubRank& club = level.ClubRanks[i];
    const double exact =
        level.TotalScore > 0 ? std::clamp(static_cast<double>(club.Score) / level.TotalScore, 0., 1.) : 0;
    const auto share = static_cast<float>(exact);
    const bool isChampion = &club == level.Champion(), isFirst = i == 0, isLast = i + 1 == count;
    const Color textColor = isChampion ? championTextColor : otherTextColor;

    club::ColorBar& bar = Put(barPrefab);
    bar.SetColor(isChampion ? championColor : otherColor);
    bar.SetAlignment(isFirst && isLast       ? Stretch
                     : !isFirst && !isLast   ? Center
                     : isFirst != isMirrored ? Left
                                             : Right);
    Pin(bar.GetObject(), {edge, 0.5f}, {edge, 0.5f}, way * placed);
    bar.SetLength(width * share);

    const float x = way * (placed + share * (isMirrored ? 1 - pivot : pivot));
    if (addPercentageText) {
      Text& percent = Put(occupationPercentageTextPrefab);
      percent.SetText(fmt::format("{}%", static_cast<int>(exact * 100 + 0.5)));
      percent.SetColor(textColor);
      Pin(percent.GetObject(), {edge, 0.5f}, {pivot, 0.5f}, x);
      FitOver(percent.GetObject(), width * share);
    }
    if (!isChampion || addChampionClubToBanner) {
      ClubRankSummaryClubItemView& cell = PutClub(level, club);
      cell.SetNameColor(textColor);
      Pin(cell.GetObject(), {edge, 1}, {pivot, 0}, x);
      FitOver(cell.GetObject(), width * share);
    }
    if (!isFirst) starts.push_back(way * placed);
    placed += share;
  }
  for (float x : starts) Pin(Put(seperatorPrefab).GetObject(), {edge, 0.5f}, {0.5f, 0.5f}, x);
}

void ClubRankSummaryViewV1::Draw(const ClubRankInfo& level, float width) {
  const float scale = level.RequiredScore > 0 ? width / static_cast<float>(level.RequiredScore) : 0;
  float x = minDistance, ahead = minDistance + scale * static_cast<float>(level.RequiredScore);
  for (const club::ClubInfoInClubRank& club : level.ClubRanks) {
    if (&club == level.Champion()) continue;
    const float own = scale * static_cast<float>(club.Score);
    x -= minDistance + std::max(0.f, ahead - own - minDistance) / 2;
    if (x - minDistance / 2 < -width) return;
    Object& cell = PutClub(level, club).GetObject();
    cell.SetAnchoredPosition({x, cell.AnchoredPosition().y});
    ahead = own;
  }
}

}  // namespace tidewheel::ranks
