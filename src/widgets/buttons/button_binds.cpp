#include "widgets/buttons/button_binds.h"

#include <map>

#include "core/sound/sound_components.h"

namespace tidewheel::widgets {
namespace {

auto& StaticMethods() {
  static std::map<std::pair<std::string, std::string>, void (*)()> methods{
      {{"TapWithSound", "Execute"}, core::TapWithSound::Execute},
  };
  return methods;
}

}  // namespace

void ButtonToToggle::Started() {
  btn->Clicked()
      .Subscribe([this] {
        if (tg->IsInteractable()) tg->SetIsOn(!tg->IsOn());
      })
      .EndWith(*this);
}

void StaticMethodButtonBind::Offer(std::string classType, std::string methodName, void (*method)()) {
  StaticMethods()[{std::move(classType), std::move(methodName)}] = method;
}

void StaticMethodButtonBind::Created() {
  auto found = StaticMethods().find({classType, MethodName});
  if (found == StaticMethods().end()) return;
  GetObject().GetNeeded<Button>().Clicked().Subscribe([method = found->second] { method(); }).EndWith(*this);
}

}  // namespace tidewheel::widgets
