/*
 * Shows which multiplier a round has, and makes symbols crumble. The lamps get their labels from
 * the free spins state and their light from the round. Crumbling finds the symbol at its own cell
 * and starts the effect named "crumbling" on it.
 */
#include "slots/titles/glowcap_grotto/grotto_looks.h"

#include <fmt/core.h>

#include <cmath>

#include "engine/animate/animator.h"
#include "engine/ui/graphics/text.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::glowcap_grotto {

void MultiplierLamps::Started() {
  auto label = [this](bool isInFree) {
    for (Object* lamp : GetObject().Children()) {
      // A multiplier of 2 with a freeMultiplier of 3 reads "×6" in free spins. There must be a
      // multiplier for each child, as at() throws beyond the end.
      int times = multipliers.at(lamp->Index()) * (isInFree ? freeMultiplier : 1);
      lamp->GetInChildren<Text>()->SetText(fmt::format("×{}", times));
    }
  };
  _game->IsInFree().Values().Subscribe(label).EndWith(*this);
  Reset();
}

void MultiplierLamps::Show(int round) {
  // With 4 multipliers, round 7 lights lamp 3.
  const size_t lit = std::clamp<int64_t>(round, 0, std::ssize(multipliers) - 1);
  for (Object* lamp : GetObject().Children()) {
    Animator& animator = *lamp->Get<Animator>();
    // In round 0 a lamp that is already on is left alone, so its animation doesn't start over.
    if (lamp->Index() != lit) {
      animator.Play("Off");
    } else if (round > 0 || animator.State() != "On") {
      animator.Play("On");
    }
  }
}

void Crumbling::Enabled() {
  sparks->Play();
  const slots::Reel& reel = *GetObject().GetInParents<slots::Reel>();
  // The row comes from the parent's height: 200 at a cell height of 100 is row 2. Rounding absorbs
  // small offsets.
  const float row = GetObject().Parent()->LocalPosition().y / reel.Pool().LocalCellHeight();
  if (slots::Symbol* symbol = reel.GetSymbol(static_cast<int>(std::lround(row))))
    symbol->RenderEffect("crumbling");
}

void CrumbleEffect::Render() { _shrinking = TweenScale(body, Vector3(0, 0, 1), 0.22).SetEase(Ease::InQuad); }

void CrumbleEffect::Stop() {
  _shrinking.Kill();
  body->SetLocalScale({1, 1, 1});
}

}  // namespace tidewheel::glowcap_grotto
