/*
 * Keeps the chests in line with the room's boxes and flies them to the wheel and back in a bonus.
 * A change of a box goes from KeyBoxGameManager through Show to Chest::Sync. A dropped key goes
 * the other way, through OnUnlock to the manager, and the chest opens only when the box itself
 * changes. While a bonus keeps the open chests, their changes wait in _putOff until Reset.
 */
#include "slots/titles/coral_party/chests.h"

#include "core/text/number_text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::coral_party {
namespace {

const Color ownOutline{0.71f, 0.38f, 0.03f, 0.5f}, othersOutline{0.16f, 0.33f, 0.68f, 0.5f};

void SetFlying(Chest& chest, bool isFlying) { chest.GetObject().GetNeeded<Canvas>().SetOwnOrder(isFlying); }

}  // namespace

// An open chest has a box, so _box can be read once _isOpen is true. The comparison must come
// before _box is overwritten. Owner and bet alone decide whether to draw anew, but _box is taken
// over in any case, since Unlock sends its id.
void Chest::Sync(const std::optional<BoxInfo>& box) {
  const bool isShown = _isOpen && box && box->user_uuid == _box->user_uuid && box->bet == _box->bet;
  _box = box;
  if (isShown) return;
  // Clears the former owner first; a missing or free box leaves the chest closed.
  Reset();
  if (!box || box->user_uuid.empty()) return;
  const bool isOwn = box->user_uuid == _currentUser->UuId();
  legacy::FireAudioEventSafely("open_box");
  close->SetActive(false);
  open->SetActive(true);
  mine->SetActive(isOwn);
  userProfileEntrance->SetData(box->user_uuid);
  bet->SetText(core::ToShortNumber(static_cast<double>(box->bet)));
  bet->outlineColor = isOwn ? ownOutline : othersOutline;
  _isOpen = true;
}

// Leaves _box alone, so a chest closed here can take a key while it has a box.
void Chest::Reset() {
  if (_isOpen) userProfileEntrance->ResetAll();
  bet->SetText("");
  close->SetActive(true);
  open->SetActive(false);
  mine->SetActive(false);
  _isOpen = false;
}

TweenSequence Chest::RenderBoost(int boost) {
  // The text changes in the middle of the blink: after 0.5 seconds if that lasts 1.
  const double half = boostBlink->GetDuration() / 2;
  // Made when the sequence is built, so a later change of the box doesn't alter it.
  const std::string text =
      fmt::format("{} ×{}", core::ToShortNumber(static_cast<double>(_box ? _box->bet : 0)), boost);
  return MakeSequence()
      .Append({*this, [this] { boostBlink->Play(); }})
      .Wait(half)
      .Append({*this, [this, text] { bet->SetText(text); }})
      .Wait(half);
}

// The answer also switches the indicator, which Drop or DropCanceled puts out again.
bool NewUnderseaKeyDropSupport::CanReceiveDrop(const KeyInfo&) {
  const Chest& chest = GetObject().GetNeeded<Chest>();
  const bool isFree = chest.Box() && !chest.IsOpen();
  legacy::SetActive(dropIndicator, isFree);
  return isFree;
}

void NewUnderseaKeyDropSupport::Drop(const KeyInfo& key) {
  legacy::SetActive(dropIndicator, false);
  GetObject().GetNeeded<Chest>().OnUnlock.Raise(key);
  legacy::FireAudioEventSafely("unlock_box");
  LogInfo("NewUnderseaKeyDropSupport", "Drop received");
}

void NewUnderseaKeyDropSupport::DropCanceled(const KeyInfo&) {
  legacy::SetActive(dropIndicator, false);
  LogInfo("NewUnderseaKeyDropSupport", "Drop canceled");
}

void NewUnderseaChestsController::Created() {
  for (const Ref<Chest>& chest : chests) {
    // Read before any flight; later both the flight back and Reset rely on it.
    _homes[chest->Index()] = chest->GetObject().LocalPosition();
    chest->OnUnlock
        .Subscribe([this, chest](const KeyInfo& key) {
          if (chest->Box()) _keyBoxGameManager->Unlock(key, *chest->Box());
        })
        .EndWith(*this);
  }
  _keyBoxGameManager->Boxes()
      .Values()
      .Subscribe([this](const ListChange<BoxInfo>& change) {
        // The manager changes its list box by box, with Add, Replace and RemoveAt, and those
        // changes are handled below.
        if (change.kind == ChangeKind::Reset) return;
        Show(change.item.index,
             change.kind == ChangeKind::Removed ? std::nullopt : std::optional(change.item));
      })
      .EndWith(*this);
}

Chest* NewUnderseaChestsController::Find(int index) const {
  const auto found = std::ranges::find(chests, index, [](const Ref<Chest>& each) { return each->Index(); });
  return found == chests.end() ? nullptr : found->Get();
}

void NewUnderseaChestsController::Show(int index, const std::optional<BoxInfo>& box) {
  Chest* chest = Find(index);
  if (!chest) return LogError("NewUnderseaChestsController", "there is no chest for box {}", index);
  // Closed chests still follow their boxes during a show. Only the last change of a box is kept:
  // if it is freed and then taken again, the chest shows just the new owner after the show.
  if (_isKeeping && chest->IsOpen()) {
    _putOff[index] = box;
  } else {
    chest->Sync(box);
  }
}

TweenSequence NewUnderseaChestsController::MoveChestsTo(const std::vector<PickedChest>& picked,
                                                        double seconds) {
  const TweenSequence flight = MakeSequence();
  for (const PickedChest& each : picked) {
    SetFlying(*Find(each.index), true);
    // All start at 0, so the flight takes the same time for one chest as for five.
    flight.Insert(0, TweenPosition(Find(each.index)->GetObject(), chestsAnchors[each.sector], seconds));
  }
  return flight;
}

TweenSequence NewUnderseaChestsController::RenderBoosts(const std::vector<PickedChest>& picked) {
  const TweenSequence all = MakeSequence();
  for (const PickedChest& each : picked) all.Insert(0, Find(each.index)->RenderBoost(each.boost));
  return all;
}

TweenSequence NewUnderseaChestsController::MoveChestsToOriginalPosition(
    const std::vector<PickedChest>& picked, double seconds) {
  const TweenSequence flight = MakeSequence();
  for (const PickedChest& each : picked) {
    Chest& chest = *Find(each.index);
    flight.Insert(0, TweenLocalPosition(chest.GetObject(), _homes[each.index], seconds));
    // Given up only when the flight is complete, so that the chest stays above the wheel on its
    // way.
    flight.OnComplete({chest, [&chest] { SetFlying(chest, false); }});
  }
  return flight;
}

void NewUnderseaChestsController::Reset() {
  for (const Ref<Chest>& chest : chests) {
    chest->GetObject().SetLocalPosition(_homes[chest->Index()]);
    SetFlying(*chest, false);
    chest->Reset();
  }
  _isKeeping = false;
  // All chests are closed by now, so a box put off is drawn from scratch. The exchange empties
  // _putOff for the next show before Show is called.
  for (const auto& [index, box] : std::exchange(_putOff, {})) Show(index, box);
}

}  // namespace tidewheel::coral_party
