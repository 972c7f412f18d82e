/*
 * Writes the gem cost from the settings into a text, and turns a dialog's two buttons and its
 * toggle into one awaited answer.
 */
#include "social/broadcasts/gem_cost_views.h"

#include "core/text/number_text.h"

namespace tidewheel::social {

void BroadcastGemCostSetter::Enabled() {
  GetObject().GetNeeded<Text>().SetText(core::ToThousandFormatString(_settings->GemCost));
}

Task<GemCostHintDialogView::Answer> GemCostHintDialogView::AskAsync() {
  Completion<bool> pressed;
  // The handlers refer to pressed, so it must be declared before the subscriptions: locals are
  // destroyed in reverse order.
  Subscription onOk = ok->Clicked().Subscribe([&] { pressed.Set(true); });
  Subscription onCancel = cancel->Clicked().Subscribe([&] { pressed.Set(false); });
  const bool isOk = co_await pressed.GetTask();
  GetObject().Destroy();
  co_return Answer{isOk, neverHint->IsOn()};
}

}  // namespace tidewheel::social
