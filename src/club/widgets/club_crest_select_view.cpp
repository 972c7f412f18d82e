#include "club/widgets/club_crest_select_view.h"

#include <random>

namespace tidewheel::club {

void ClubCrestSelectView::Created() {
  for (const auto& spinner : {backgroundSpinner, foregroundSpinner}) {
    spinner->OnValueChanged().Subscribe([this] { crest->Set(Spun()); }).EndWith(*this);
  }
  confirm->Clicked().Subscribe([this] { _chosen.Send(GetSelectedCrest()); }).EndWith(*this);
  for (const auto& button : {close, confirm}) {
    button->Clicked().Subscribe([this] { GetObject().SetActive(false); }).EndWith(*this);
  }
}

ClubCrest ClubCrestSelectView::GetSelectedCrest() {
  if (backgroundSpinner->Value().empty() || foregroundSpinner->Value().empty()) {
    std::random_device random;
    for (const auto& spinner : {backgroundSpinner, foregroundSpinner}) {
      if (!spinner->Options.empty()) spinner->SetValue(spinner->Options[random() % spinner->Options.size()]);
    }
  }
  return Spun();
}

void ClubCrestSelectView::SelectCrest(const ClubCrest& value) {
  for (auto [spinner, name] :
       {std::pair(backgroundSpinner, value.Background), {foregroundSpinner, value.Foreground}}) {
    spinner->SetValue(std::ranges::count(spinner->Options, name) > 0 ? name : "");
  }
}

}  // namespace tidewheel::club
