#include "store/shop/vip_table_window.h"

#include "core/text/number_text.h"
#include "store/vip_level_names.h"
#include "widgets/lists/fixed_row.h"

namespace tidewheel::store {
namespace {

struct VipTable {
  std::vector<VipTableRow> main_table;
  std::vector<std::vector<VipTableRow>> sub_table;  // by level
};
BOOST_DESCRIBE_STRUCT(VipTable, (), (main_table, sub_table))

}  // namespace

void VipTableItemView::SetInfo(const VipTableRow& row, const std::string& nameKey, Color nameColor,
                               std::optional<Color> mark) {
  size_t joint = row.level.rfind('_');
  std::optional<int> step;
  if (joint != std::string::npos) step = core::ToInteger(row.level.substr(joint + 1));
  _grade->Set(core::ToInteger(row.level.substr(0, joint)), step, nameKey);
  _grade->name->SetColor(nameColor);
  widgets::LayOver(_items, row.value, [&](Text& cell, const std::string& value) {
    cell.SetText(value);
    if (mark) cell.SetColor(*mark);
  });
}

void VipTableWindow::Started() {
  auto table = FromJson<VipTable>(_catalog->GetData(_json));
  widgets::LayOver(_mainItems, table.main_table,
                   [&](VipTableItemView& view, auto& row, size_t level) { Fill(view, row, level, false); });

  account::Vip grade = _currentUserVip->CurrentVip();
  auto level = static_cast<size_t>(grade.Level);
  bool isKnown = level < std::min(_mainItems.size(), table.main_table.size());
  bool hasSteps = isKnown && level < table.sub_table.size();
  currentVipEffect->SetActive(isKnown);
  _detailsInfoBtn->GetObject().SetActive(hasSteps);
  if (isKnown) PlaceAt(level);
  if (!hasSteps) return LogWarning(LogName(), "the table lacks VIP level {}, or its steps", grade.Level);

  widgets::LayOver(_subItems, table.sub_table[level], [&](VipTableItemView& view, auto& row, size_t step) {
    Fill(view, row, level, std::cmp_equal(step, grade.SubLevel));
  });
  _detailsInfoBtn->Clicked()
      .Subscribe([this] { _subContainer->SetActive(!_subContainer->IsActive()); })
      .EndWith(*this);
}

void VipTableWindow::Fill(VipTableItemView& view, const VipTableRow& row, size_t level, bool isMarked) {
  view.SetInfo(row, vipLevelTerms.at(level), _nameColorGroup.at(level),
               isMarked ? std::optional(_currentVipTextColor) : std::nullopt);
}

void VipTableWindow::PlaceAt(size_t level) {
  constexpr size_t stepRows = 3;
  Vector3 row = _mainItems[level]->GetObject().LocalPosition();
  currentVipEffect->SetLocalPosition(row);
  // Near the end of the table, the steps open upwards.
  float rows = level + stepRows < _mainItems.size() ? -1.f : stepRows;
  _subContainer->SetLocalPosition({row.x, row.y + rows * currentVipEffect->Size().y, 0});
}

}  // namespace tidewheel::store
