/*
 * Shows how coins turn into boxes, from the old balances to the new. The renderer hooks itself
 * into the balance, which hands it the data; it opens a window, and Render plays one timed
 * sequence whose completion starts the closing.
 */
#include "store/bank/blast_machine.h"

#include "core/scene/running_number.h"
#include "core/text/number_text.h"
#include "engine/task/waits.h"

namespace tidewheel::store {

void BlastMachineV1::Render(const account::RenderBlastMachineData& data) {
  coinText->SetText(core::ToThousandFormatString(data.FromCoin));
  boxText->SetText(core::ToThousandFormatString(data.FromBox));
  // Only the gain is shown here: from 120 to 123 boxes gives "+3".
  addBoxText->SetText(core::ToRichTextString(fmt::format("+{}", data.ToBox - data.FromBox), true));
  animator->SetTrigger("vip");
  // The inserted times count from the start of the sequence, not from the end of the wait. The tag
  // lets the skip button complete all of it at once, which leads to the same closing.
  MakeSequence()
      .Wait(animationDuration)
      .Insert(addCoinTime, core::TwThousandNumber(coinText, data.ToCoin, 1))
      .Insert(addBoxTime, core::TwThousandNumber(boxText, data.ToBox, 1))
      .SetTag(skip->Tag())
      .OnComplete({*this, [this] { return CloseSoonAsync(); }});
}

Task<> BlastMachineV1::CloseSoonAsync() {
  skip->GetObject().SetActive(false);
  co_await Seconds(4);
  Close();
}

void BlastMachineRenderer::Initialize() {
  _balance.RenderBlastMachine = [this](auto data) { return ShowBlastMachine(data); };
}

Task<> BlastMachineRenderer::ShowBlastMachine(account::RenderBlastMachineData data) {
  // The data is copied into the lambda, since the parameter ends when this function returns the
  // task.
  return _objects.ShowTaskAsync<BlastMachineV1>([data](auto& machine) { machine.Render(data); });
}

}  // namespace tidewheel::store
