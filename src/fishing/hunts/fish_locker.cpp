/*
 * Moves a seat's marker through four states: free, gliding to a fish, holding it, and returning to
 * the seat. Lock chooses the target, Begin starts each state from where the marker stands, and
 * Update takes one step a frame and looks for another fish when the present one is lost. Events
 * carry the changes to the gun and to the card, which circles from the marker's arrival until it
 * leaves the fish.
 */
#include "fishing/hunts/fish_locker.h"

#include "fishing/base/over_time.h"
#include "fishing/fish/fish_extensions.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {
namespace {

constexpr float glideSeconds = 0.5f;
constexpr float wobbleDegrees = 25, wobbleSeconds = 2;

}  // namespace

Vector2 LockPointOf(const Fish& fish) {
  const auto* point = fish.GetObject().Get<FishEx_LockPos>();
  return (point ? point->LockPos() : fish.GetObject().Position()).XY();
}

void Player_FishLocker::Created() {
  _seat = GetObject().GetNeeded<Player>();
  Begin(Marker::Free);
  auto switchOff = [this] {
    // Comes first, as UnLock does nothing once IsLockable is false.
    UnLock();
    IsLockable = false;
  };
  Game().EvtMainProcess_PrepareChangeScene.Subscribe(switchOff).EndWith(*this);
  Game().EvtMainProcess_FinishChangeScene.Subscribe([this] { IsLockable = true; }).EndWith(*this);
}

Fish* Player_FishLocker::Lock() {
  if (!IsLockable) return nullptr;
  const FishGenerator& generator = *Game().FishGenerator;
  const std::vector<Fish*> kinds = generator.Prefab_FishAll();
  for (size_t tried = 0; tried < kinds.size(); ++tried) {
    // Moves on before the kind is tested, so the next call starts one kind later even after a
    // find. With 3 kinds, starting from 2, the order is 2, 0, 1.
    const Fish& kind = *kinds[std::exchange(_nextKind, (_nextKind + 1) % kinds.size())];
    if (!kind.IsLockable) continue;
    for (Fish* fish : generator.FishOfKind(kind.TypeIndex)) {
      if (!fish->Attackable || !_seat->AtScreenArea.Contains(LockPointOf(*fish))) continue;
      Lock(*fish);
      return fish;
    }
  }
  return nullptr;
}

void Player_FishLocker::Lock(Fish& fish) {
  if (!IsLockable) return;
  _target = fish;
  Spr_Target->SetSprite(TargetSprites.at(_seat->Idx % TargetSprites.size()));
  Spr_TargetMoving->SetSprite(TargetMovingSprites.at(_seat->Idx % TargetMovingSprites.size()));
  Begin(Marker::Gliding);
}

void Player_FishLocker::UnLock() {
  if (!IsLockable) return;
  EvtUnlock.Raise(*_seat);
  EvtTargetLeaveFish.Raise();
  if (_state != Marker::Free) Begin(Marker::Returning);
}

void Player_FishLocker::Begin(Marker state) {
  _state = state;
  _seconds = 0;
  _from = TsTargeter->Position().XY();
  Spr_Target->GetObject().SetActive(state == Marker::Holding);
  Spr_TargetMoving->GetObject().SetActive(state == Marker::Gliding || state == Marker::Returning);
}

void Player_FishLocker::Update() {
  if (_state == Marker::Free) return;
  // Comes before the check of the target, which no longer matters on the way home.
  if (_state == Marker::Returning) {
    if (GlideTo(GetObject().Position().XY())) Begin(Marker::Free);
  } else if (!KeepsTarget()) {
    GoOn();
  } else if (_state == Marker::Holding) {
    // A full swing takes 2 seconds and stays within 25 degrees to each side.
    const float swing = DirectionOf(360 * _seconds / wobbleSeconds).x;
    Spr_Target->GetObject().SetLocalRotation(AboutZ(wobbleDegrees * swing));
    // With start and goal the same, GlideTo puts the marker right on the fish at any time, and
    // still advances the clock of the swing.
    _from = LockPointOf(*_target);
    GlideTo(_from);
  } else if (GlideTo(LockPointOf(*_target))) {
    Begin(Marker::Holding);
    EvtTargetOnFish.Raise(*_target, *_seat);
  }
}

// One frame's step; true when it has arrived.
bool Player_FishLocker::GlideTo(Vector2 goal) {
  const float left = std::max(1 - _seconds / glideSeconds, 0.f);
  const float depth = Defines::GlobleDepth_PlayerTargeter + 0.001f * static_cast<float>(_seat->Idx);
  // The offset shrinks with the square of the time left: after 0.25 seconds left is 0.5, and a
  // quarter of the way remains. It is measured from the goal, so a swimming fish is still met.
  TsTargeter->SetPosition(AtDepth(goal + (_from - goal) * (left * left), depth));
  _seconds += FrameTime();
  return left == 0;
}

bool Player_FishLocker::KeepsTarget() const {
  return _target && _target->Attackable && _seat->BulletArea().Contains(LockPointOf(*_target));
}

void Player_FishLocker::GoOn() {
  // Read before Lock, which sets the state to Gliding when it finds a fish.
  const bool wasOnFish = _state == Marker::Holding;
  Fish* next = Lock();
  if (!next) return UnLock();
  if (wasOnFish) EvtTargetLeaveFish.Raise();
  EvtRelock.Raise(*next, *_seat);
}

void Ef_FishLocker::Created() {
  auto& locker = GetObject().GetNeeded<Player_FishLocker>();
  auto show = [this](Fish& fish, Player&) {
    for (const FishRelateCard& card : FishAndCard) {
      if (card.Prefab->TypeIndex == fish.TypeIndex) CardPicture->SetSprite(card.Picture);
    }
    Card->SetActive(true);
    // A second task would move the same card.
    _circling.Cancel();
    _circling = CircleAsync();
  };
  auto hide = [this] {
    Card->SetActive(false);
    _circling.Cancel();
  };
  locker.EvtTargetOnFish.Subscribe(show).EndWith(*this);
  locker.EvtTargetLeaveFish.Subscribe(hide).EndWith(*this);
}

Task<> Ef_FishLocker::CircleAsync() {
  constexpr Vector3 centre{98.56155f, 55.574284f, -19.670654f};
  constexpr float radius = 4.4276276f, degreesASecond = 640;
  // Runs until it is cancelled. The angle is kept below 360, so it stays precise however long the
  // card is shown.
  for (float angle = 0;; angle = std::fmod(angle + degreesASecond * FrameTime(), 360.f)) {
    Card->SetLocalPosition(centre + DirectionOf(90 - angle) * radius);
    co_await NextFrame();
  }
}

}  // namespace tidewheel::fishing
