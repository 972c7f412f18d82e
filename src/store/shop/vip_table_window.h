#pragma once

#include "account/levels/vip_grade_view.h"
#include "engine/content/catalog.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"

namespace tidewheel::store {

// What a VIP level brings, or one of its steps.
struct VipTableRow {
  std::string level;  // "3"; of a step "3_1"
  std::vector<std::string> value;
};
BOOST_DESCRIBE_STRUCT(VipTableRow, (), (level, value))

class VipTableItemView : public Component {
 public:
  // With a mark, its cells take that colour.
  void SetInfo(const VipTableRow& row, const std::string& nameKey, Color nameColor,
               std::optional<Color> mark = {});

 private:
  Ref<account::VipGradeView> _grade;
  std::vector<Ref<Text>> _items;

  BOOST_DESCRIBE_CLASS(VipTableItemView, (Component), (), (), (_grade, _items))
};

// All VIP levels with that of the player marked; and, behind a button, its steps.
class VipTableWindow : public Component {
 private:
  void Started() override;
  void Fill(VipTableItemView& view, const VipTableRow& row, size_t level, bool isMarked);
  void PlaceAt(size_t level);

  std::string _json;  // the key of the table in the content
  std::vector<Ref<VipTableItemView>> _mainItems, _subItems;
  // Both lie beside the rows of the levels.
  Ref<Object> _subContainer, currentVipEffect;
  Ref<Button> _detailsInfoBtn;
  Color _currentVipTextColor;
  std::vector<Color> _nameColorGroup;  // by level
  Injected<account::CurrentUserVip> _currentUserVip;
  Injected<Catalog> _catalog;

  BOOST_DESCRIBE_CLASS(VipTableWindow, (Component), (), (),
                       (_json, _mainItems, _subItems, _subContainer, currentVipEffect, _detailsInfoBtn,
                        _currentVipTextColor, _nameColorGroup, _currentUserVip, _catalog))
};

}  // namespace tidewheel::store
