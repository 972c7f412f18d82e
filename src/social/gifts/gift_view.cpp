/*
 * Fills the widgets that show a gift and its amounts, where GiftView hands each amount to a
 * GiftAmountView.
 */
#include "social/gifts/gift_view.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"

namespace tidewheel::social {

void GiftAmountView::Set(GiftAmount value) {
  coinIcon->SetActive(value.isCoin);
  gemIcon->SetActive(!value.isCoin);
  text->SetText(value.isCoin || shortensGems ? core::ToShortNumber(static_cast<double>(value.amount))
                                             : core::ToThousandFormatString(value.amount));
}

void GiftView::SetData(const GiftInfo& gift) {
  if (const Sprite* sprite = icons->Find(gift.Icon)) icon->SetSprite(*sprite);
  // A template may leave out any of the next four; the icon and its atlas it must have.
  if (name) name->SetText(core::Localized("Widgets/" + gift.Name));
  if (prize) prize->Set(gift.Cost());
  if (value) value->Set(gift.Worth());
  // Tax is in gems, so isCoin keeps its default of false.
  if (tax) tax->Set({.amount = gift.Tax});
}

}  // namespace tidewheel::social
