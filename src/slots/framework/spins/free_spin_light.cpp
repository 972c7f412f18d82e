/*
 * Copies the free spin state, at each change, into the object's animator, which is added if there
 * is none.
 */
#include "slots/framework/spins/free_spin_light.h"

#include "engine/animate/animator.h"

namespace tidewheel::slots {

void FreeSpinLight::Started() {
  _dataSource->IsInFree()
      .Values()
      .Subscribe([this](bool isInFree) { GetObject().GetOrAdd<Animator>().SetValue("free", isInFree); })
      .EndWith(*this);
}

}  // namespace tidewheel::slots
