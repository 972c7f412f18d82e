/*
 * Small parts of a room's screen turn streams of state into what is shown, and clicks into calls.
 * Seats and the current player supply the state; a click goes to the player's controller or, for
 * an invitation, to the game service. Each subscription ends with its component, so that no
 * callback uses a `this` that is gone.
 */
#include "slots/room/room_widgets.h"

#include <cmath>

#include "core/scene/stream_binding.h"
#include "core/screen/screen_manager.h"
#include "core/utils.h"
#include "engine/stream/combine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphics/alpha_group.h"
#include "slots/room/at_play.h"

namespace tidewheel::slots {

void SeatIndicator::Created() {
  // A change of either runs this again: a seat that falls free makes no offer while the player
  // sits elsewhere.
  CombineLatest(seat->IsTaken(), _currentPlayerController->IsSitting())
      .Subscribe([this](bool isTaken, bool isSitting) {
        sitButton->GetObject().SetActive(!isTaken && !isSitting);
        GetObject().SetActive(!isTaken && !isSitting);
      })
      .EndWith(*this);
  sitButton->Clicked().Subscribe([this] { _currentPlayerController->Move(*seat); }).EndWith(*this);
}

void InviteIndicator::Created() {
  // Without a friend selector nothing is subscribed, so InviteAsync can use it unchecked.
  if (!_friends) return inviteButton->GetObject().SetActive(false);
  core::SubscribeToActive(seat->IsTaken(), *this).EndWith(*this);
  inviteButton->Clicked().Subscribe([this] { return InviteAsync(); }).EndWith(*this);
}

Task<> InviteIndicator::InviteAsync() {
  if (const auto chosen = co_await _friends->SelectFriendAsync()) _gameService->Invite(*chosen);
}

void LeaveSeatController::Started() {
  GetObject()
      .GetNeeded<Button>()
      .Clicked()
      .Subscribe([this] { _currentPlayerController->LeaveSeat(); })
      .EndWith(*this);
  _currentPlayerController->IsSitting()
      .Subscribe([this](bool isSitting) { _slide.ToX(GetObject(), isSitting ? -150 : 0, 1); })
      .EndWith(*this);
}

void StandingHint::Created() {
  core::SubscribeToActive(_currentPlayerController->IsSitting().Map(std::logical_not<>()), *this)
      .EndWith(*this);
}

void BottomUiMoveView::Started() {
  AlphaGroup* group = &GetObject().GetNeeded<AlphaGroup>();
  IsAtPlay(*_sittingStatus, _bonusStatus ? &*_bonusStatus : nullptr)
      .Subscribe([this, group](bool isUp) {
        // Locked in both directions, so that a bar on its way down can't be used either.
        group->SetInteractable(false);
        _slide.ToY(GetObject(), isUp ? 0 : -moveOffset, 0.5).OnComplete([group, isUp] {
          group->SetInteractable(isUp);
        });
      })
      .EndWith(*this);
}

void GameRoomUI::Started() {
  _gameObjectFactory->Create(core::Utils::ScreenManager().IsPortrait() ? *gameRoomV : *gameRoom,
                             &GetObject());
}

void FloorOrder::LateUpdate() {
  // The clamp keeps the result within 900 of `order`. With `order` 10, a height of 1.5 gives -140
  // and one of -2 gives 210.
  const float height = std::clamp(GetObject().Position().y, -9.f, 9.f);
  GetObject().GetNeeded<Canvas>().SetOrder(order - static_cast<int>(std::lround(height * 100)));
}

}  // namespace tidewheel::slots
