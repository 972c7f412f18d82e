/*
 * Wires a button's clicks to a toggle, or to a function looked up in a fixed table by class and
 * method name.
 */
#include "widgets/buttons/button_binds.h"

#include <map>

#include "core/sound/sound_components.h"

namespace tidewheel::widgets {
namespace {

const std::map<std::pair<std::string, std::string>, void (*)()> staticMethods{
    {{"TapWithSound", "Execute"}, core::TapWithSound::Execute},
};

}  // namespace

void ButtonToToggle::Started() {
  btn->Clicked()
      .Subscribe([this] {
        if (tg->IsInteractable()) tg->SetIsOn(!tg->IsOn());
      })
      .EndWith(*this);
}

void StaticMethodButtonBind::Created() {
  auto found = staticMethods.find({classType, MethodName});
  // Names that aren't in staticMethods leave the button without this action, and nothing is
  // logged.
  if (found == staticMethods.end()) return;
  GetObject().GetNeeded<Button>().Clicked().Subscribe([method = found->second] { method(); }).EndWith(*this);
}

}  // namespace tidewheel::widgets
