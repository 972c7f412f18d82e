/*
 * Keeps a row of labels for the waiting rounds, with `_stack` in order of arrival and the
 * container in order of display. Each change of the row ends by placing the container at minus its
 * width, which keeps the row's end at the anchor.
 */
#include "slots/titles/lantern_night/free_stack.h"

#include "core/text/number_text.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::lantern_night {

void ZidAveFreeStackElement::SetTriggerWin(int64_t win) {
  triggerWin->SetText(core::ToShortNumber(static_cast<double>(win)));
}

Object& ZidAveFreeStack::MakeLabel(const Json& pays) {
  const int64_t win = _betDataSource->GetRealWinFromPays(FromJson<int>(pays));
  ZidAveFreeStackElement& label = World::Get().Copy(*stackElementPrefab, &stackContainer->GetObject());
  label.SetTriggerWin(win);
  _stack.emplace_back(label.GetObject());
  return label.GetObject();
}

float ZidAveFreeStack::Width() const {
  // Between n labels lie n - 1 gaps: three of width 100 with spacing 10 give 3 * 110 - 10 = 320.
  // An empty row would give -10, hence the max with 0.
  const float step = stackElementPrefab->GetObject().GetBox().size.x + spacing;
  return std::max(0.f, static_cast<float>(Count()) * step - spacing);
}

void ZidAveFreeStack::Initialize(const Json& stack) {
  Clear();
  for (const Json& pays : stack) MakeLabel(pays);
  stackContainer->GetObject().SetAnchoredPosition({-Width(), 0});
}

Task<> ZidAveFreeStack::Add(Json stack) {
  // Adding a, then b shows b, a, while `_stack` still has a before b, so a is popped first.
  for (const Json& pays : stack) MakeLabel(pays).SetIndex(0);
  stackContainer->GetObject().SetAnchoredPosition({-Width(), 0});
  co_await NextFrame();
}

Task<> ZidAveFreeStack::Pop() {
  if (_stack.empty()) throw std::runtime_error("no round of free spins waits");
  const Ref<Object> oldest = _stack.front();
  _stack.pop_front();
  if (!oldest) co_return;
  oldest->Destroy();
  co_await NextFrame();
  co_await Seconds(0.5);
  // The label has left `_stack` already, so Width is that of the shorter row, and the container
  // slides there.
  co_await TweenAnchoredX(stackContainer->GetObject(), -Width(), 1);
}

void ZidAveFreeStack::Clear() {
  for (const Ref<Object>& label : std::exchange(_stack, {})) {
    if (label) label->Destroy();
  }
}

}  // namespace tidewheel::lantern_night
