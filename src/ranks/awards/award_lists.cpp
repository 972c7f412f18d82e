/*
 * Builds rows from awards or from the entries of one award, and tells which row is chosen. Both
 * ways end in SetRows, which chooses the first row at once, so listeners to Chosen() hear of new
 * rows without a tap. The cells read their texts from the category that the row shares.
 */
#include "ranks/awards/award_lists.h"

#include "core/text/localize_manager.h"

namespace tidewheel::ranks {

void AwardListView::Created() {
  RecyclingListView::Created();
  Tapped().Subscribe([this](const AwardRow& row) { Choose(row); }).EndWith(*this);
}

void AwardListView::ShowCategories(const std::vector<FeaturedCategory>& categories) {
  std::vector<AwardRow> rows;
  for (const FeaturedCategory& each : categories)
    rows.push_back({rows.size(), std::make_shared<const FeaturedCategory>(each)});
  SetRows(rows);
}

// The index is taken before the row is added: three entries give rows 0, 1 and 2.
void AwardListView::ShowEntries(const std::shared_ptr<const FeaturedCategory>& category) {
  std::vector<AwardRow> rows;
  while (rows.size() < category->RankItems.size()) rows.push_back({rows.size(), category});
  SetRows(rows);
}

void AwardListView::SetRows(const std::vector<AwardRow>& rows) {
  SetItems(rows);
  // An empty list chooses nothing, so listeners hear nothing and must handle that case themselves.
  if (!rows.empty()) Choose(rows.front());
}

void AwardListView::Choose(const AwardRow& row) {
  Select([index = row.index](const AwardRow& each) { return each.index == index; });
  _chosen.Send(row);
}

void FeaturedCategoryListItemView::SetData(const AwardRow& row) {
  _name->SetText(row.category->Name);
  _description->SetText(row.category->Description);
}

void FeaturedRankListItemView::SetData(const AwardRow& row) {
  const RankItem& entry = row.Entry();
  place->Set(entry.Order);
  userProfileEntrance->SetData(entry.Avatar, entry.Nickname, entry.UserId, entry.Nationality);
  ownLook->SetActive(entry.UserId == _currentUserInfo->Id());
  _txtCategory->SetText(row.category->ItemName);
  _txtDiaplayValue->SetText(entry.Value);
  const auto icon = _typeIconMap.find(row.category->SpecialValue);
  // A kind without a sprite in the map hides the icon, since a recycled cell may still hold
  // another's.
  _typeIcon->GetObject().SetActive(icon != _typeIconMap.end());
  if (icon != _typeIconMap.end()) _typeIcon->SetSprite(icon->second);
}

void HallofFameListView::SetCurrentRank(const FeaturedCategory& data) {
  _titleName->SetText(data.RankItems.empty() ? core::Localized("coming_soon") : data.Name);
  list->ShowEntries(std::make_shared<const FeaturedCategory>(data));
}

}  // namespace tidewheel::ranks
