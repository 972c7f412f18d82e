/*
 * Lays out the lobby's entrances on both sides of a free middle, and puts those that don't fit
 * into a drawer. Each EntrancePlace copies its entrance from the catalog when it is created.
 * EntranceBar works out the whole layout again in every LateUpdate, so an entrance that hides or
 * shows itself needs to tell nobody.
 */
#include "shell/lobby/entrance_bar.h"

#include "widgets/hints/unread_hint.h"

namespace tidewheel::shell {
namespace {

std::vector<Object*> TakenPlaces(const std::vector<Ref<EntrancePlace>>& places) {
  std::vector<Object*> taken;
  for (const Ref<EntrancePlace>& place : places) {
    if (place->Entrance()) taken.push_back(&place->GetObject());
  }
  return taken;
}

}  // namespace

void EntrancePlace::Created() {
  std::string key = "lobby/entrances/" + GetObject().Name();
  if (!_catalog->Has(ContentKind::Template, key)) return;
  if (auto original = _catalog->GetTemplate(key)) _entrance = World::Get().Copy(*original, &GetObject());
}

void EntranceBar::Started() {
  // The buttons are looked up just once, so the copies that the places make in Created must exist
  // by now.
  for (Button* button : GetObject().GetAllInChildren<Button>(true)) {
    if (button->GetObject().GetInParents<EntrancePlace>())
      button->Clicked().Subscribe([this] { _isOpen = false; }).EndWith(*this);
  }
}

void EntranceBar::LateUpdate() {
  // With width 1000, middle 200 and narrowest 100, each side has room 400 and takes 4. Since room
  // is at least narrowest, a side always takes one, which leaves a place for the drawer's button.
  const float width = GetObject().Size().x, room = std::max(narrowest, (width - middle) / 2);
  const auto most = static_cast<size_t>(room / narrowest);
  Places before = TakenPlaces(left), behind = TakenPlaces(right), stowed;
  if (before.size() > most || behind.size() > most) {
    // The button takes a place on the right itself. If 4 fit, 6 on the left and 4 on the right
    // stow the last 2 of the left and the first of the right.
    behind.push_back(more.Get());
    auto firstStowed = before.begin() + std::min(before.size(), most);
    auto firstKept = behind.end() - std::min(behind.size(), most);
    stowed.assign(firstStowed, before.end());
    stowed.insert(stowed.end(), behind.begin(), firstKept);
    // Only after both ranges are copied to stowed, as erasing invalidates the iterators.
    before.erase(firstStowed, before.end());
    behind.erase(behind.begin(), firstKept);
  }
  if (stowed.empty()) _isOpen = false;
  more->SetActive(!stowed.empty());
  moreBadge->SetActive(
      std::ranges::any_of(stowed, [](Object* place) { return place->GetInChildren<widgets::UnreadHint>(); }));
  drawer->SetActive(_isOpen);

  Spread(before, -width / 2, room, 0, true);
  Spread(behind, width / 2 - room, room, 0, true);
  const Vector2 corner = drawer->AnchoredPosition();  // it keeps that far from both ends
  // If corner.x is -20, a bar of 1000 allows 960 at most; 3 stowed places at narrowest 100 need
  // 375, so the drawer reaches from 105 to 480.
  const float inside = std::min(width + 2 * corner.x, static_cast<float>(stowed.size()) * narrowest * 1.25f);
  if (drawer->Size().x != inside) drawer->SetSize({inside, drawer->Size().y});
  Spread(stowed, width / 2 + corner.x - inside, inside, corner.y, _isOpen);
}

void EntranceBar::Spread(const Places& places, float from, float room, float height, bool isShown) {
  // Two places in a room of 400 from -500 get a step of 200 and stand at -400 and -200. Without
  // places the quotient is no usable number, but the loop then doesn't run.
  const float step = room / static_cast<float>(places.size());
  for (float at = from + step / 2; Object * place : places) {
    if (place->AnchoredPosition() != Vector2{at, height}) place->SetAnchoredPosition({at, height});
    at += step;
    auto& group = place->GetOrAdd<AlphaGroup>();
    // Hidden by alpha and not by SetActive, so that what lies in the closed drawer goes on
    // running.
    group.SetAlpha(isShown);
    group.SetTakesPointer(isShown);
  }
}

}  // namespace tidewheel::shell
