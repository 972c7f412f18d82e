/*
 * Connects the controls for bet and boost with the objects that own those values. A press only
 * asks the bet manager or the data source for a change; the text, colours and toggles follow from
 * their streams, so changes from elsewhere show up in the same way. While a bet runs, both views
 * lock their groups.
 */
#include "slots/framework/bets/bet_views.h"

#include "core/screen/screen_manager.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "core/utils.h"
#include "engine/ui/graphics/image.h"

namespace tidewheel::slots {
namespace {

const Color valid{1, 1, 1}, invalid{1, 0.25f, 0.2f}, possible{1, 1, 1}, impossible{0.5f, 0.5f, 0.5f};

// It stays a button: who presses it is told why it does nothing.
void Tint(const Ref<Button>& button, bool isPossible) {
  if (auto* image = button->GetObject().Get<Image>()) image->SetColor(isPossible ? possible : impossible);
}

}  // namespace

void BetView::Started() {
  _betManager->BetObservable()
      .Subscribe([this](int64_t now) { bet->SetText(core::ToShortNumber(static_cast<double>(now))); })
      .EndWith(*this);
  _betManager->IsValidBet()
      .Values()
      .Subscribe([this](bool isValid) { bet->SetColor(isValid ? valid : invalid); })
      .EndWith(*this);
  _betManager->CanDecrease().Values().Subscribe([this](bool can) { Tint(decrease, can); }).EndWith(*this);
  _betManager->CanIncrease()
      .Values()
      .Subscribe([this](bool can) {
        Tint(increase, can);
        // Both buttons go upwards, so one flag serves them.
        Tint(setMax, can);
      })
      .EndWith(*this);
  _betManager->CanControlBet().Subscribe([this](bool can) { group->SetInteractable(can); }).EndWith(*this);

  using widgets::TipType;
  // Read once at the start; the side of the tip doesn't follow a later turn of the screen.
  bool isPortrait = core::Utils::ScreenManager().IsPortrait();
  Step(decrease, &BetManager::DecreaseBet, TipType::BottomMiddleLeft, "already_min_bet");
  Step(increase, &BetManager::IncreaseBet,
       isPortrait ? TipType::BottomMiddleRight : TipType::BottomMiddleLeft, "already_max_bet");
  Step(setMax, &BetManager::SetMaxBet, TipType::BottomMiddleRight, "already_max_bet");
}

void BetView::Step(const Ref<Button>& button, bool (BetManager::*step)(), widgets::TipType tip,
                   const char* refusal) {
  button->Clicked()
      .Subscribe([=, this] {
        // The step itself decides: true means that the bet has changed, false leads on to the tip
        // with the refusal.
        if (((*_betManager).*step)()) return;
        // Repeated presses replace the tip instead of piling up several.
        if (_tip) _tip->GetObject().Destroy();
        _tip = &_toolTipFactory->Create(tip);
        _tip->Render(core::Localized(refusal), button->GetObject(), 1.5);
      })
      .EndWith(*this);
}

void BoostSelectView::Created() {
  for (const BoostButton& each : boosts) {
    each.boostToggle->ValueChanged()
        .Subscribe([this, boost = each.boostValue](bool isOn) {
          // Only the toggle that goes on sets the boost. One that goes off has no value to offer.
          if (isOn) _gameDataSource->SetBoost(boost);
        })
        .EndWith(*this);
  }
  _gameDataSource->Boost()
      .Values()
      .Subscribe([this](double boost) {
        for (const BoostButton& each : boosts) {
          // Compared with a tolerance, since the data source rounds the boost to hundredths.
          each.boostToggle->SetStatus(GameDataSource::IsBoostEqual(each.boostValue, boost));
        }
      })
      .EndWith(*this);
  _gameDataSource->IsBetting()
      .Values()
      .Subscribe([this](bool isBetting) { canvasGroup->SetInteractable(!isBetting); })
      .EndWith(*this);
}

}  // namespace tidewheel::slots
