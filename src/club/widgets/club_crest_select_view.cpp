/*
 * Keeps the crest beside two spinners in step with them, and sends the pair out when confirm is
 * clicked.
 */
#include "club/widgets/club_crest_select_view.h"

#include "engine/base/random.h"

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
  // One missing part is enough to draw both anew, so the part that was there may change too.
  if (backgroundSpinner->Value().empty() || foregroundSpinner->Value().empty()) {
    for (const auto& spinner : {backgroundSpinner, foregroundSpinner}) {
      const auto& options = spinner->Options;
      if (!options.empty()) spinner->SetValue(options[Random::Int(0, std::ssize(options))]);
    }
  }
  return Spun();
}

void ClubCrestSelectView::SelectCrest(const ClubCrest& value) {
  for (auto [spinner, name] :
       {std::pair(backgroundSpinner, value.Background), {foregroundSpinner, value.Foreground}}) {
    // The empty value marks the part as missing, so GetSelectedCrest, which Enabled calls, draws a
    // random crest.
    spinner->SetValue(std::ranges::count(spinner->Options, name) > 0 ? name : "");
  }
}

}  // namespace tidewheel::club
