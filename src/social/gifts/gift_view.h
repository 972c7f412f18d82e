#pragma once

#include "engine/lists/recycling_list_view.h"
#include "engine/ui/graphics/image.h"
#include "social/gifts/gift_info.h"

namespace tidewheel::social {

// A price or a worth, with the icon of its currency.
class GiftAmountView : public Component {
 public:
  void Set(GiftAmount value);

 private:
  Ref<Object> coinIcon, gemIcon;
  Ref<Text> text;
  bool shortensGems = false;  // as coins always are

  BOOST_DESCRIBE_CLASS(GiftAmountView, (Component), (), (), (coinIcon, gemIcon, text, shortensGems))
};

// A gift, wherever one is shown, as far as the template has places for it.
class GiftView : public ListCell<GiftInfo> {
 public:
  void SetData(const GiftInfo& gift) override;

 private:
  Ref<Image> icon;
  std::shared_ptr<const SpriteAtlas> icons;  // one that it lacks leaves what shows
  Ref<Text> name;
  Ref<GiftAmountView> prize, value, tax;

  BOOST_DESCRIBE_CLASS(GiftView, (ListCell<GiftInfo>), (), (), (icon, icons, name, prize, value, tax))
};

class GiftTileView : public RecyclingListView<GiftInfo> {
  BOOST_DESCRIBE_CLASS(GiftTileView, (RecyclingListView<GiftInfo>), (), (), ())
};

}  // namespace tidewheel::social
