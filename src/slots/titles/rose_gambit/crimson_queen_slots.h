#pragma once

#include "engine/ui/graphics/image.h"
#include "slots/legacy/machine/slots.h"
#include "slots/legacy/record.h"

namespace tidewheel::rose_gambit {

// Its reels have seven rows, of which four are seen. The more free games are played, the more of them come
// into the window.
class CrimsonQueenSlots : public legacy::Slots {
 public:
  legacy::RenderTaskRef RenderSpinAsync(const Json& spinData) override;
  void RenderInitial(const legacy::Layout& layout) override;

 protected:
  TweenSequence RenderBeforeResult() override { return RenderChangeRowCount(); }

 private:
  TweenSequence RenderChangeRowCount();  // none while it stays the same
  // Rows and reels that the server leaves out are those of the machine's own layout.
  legacy::Layout Filled(const legacy::Layout& layout) const;

  int rows = 4;
  Ref<Object> SlotsTransform;  // the reels, which are squeezed towards their lower edge
  Ref<Image> imgShinningBack;  // glows meanwhile
  Injected<legacy::GameSessionRecord> _record;

  BOOST_DESCRIBE_CLASS(CrimsonQueenSlots, (legacy::Slots), (), (), (SlotsTransform, imgShinningBack, _record))
};

}  // namespace tidewheel::rose_gambit
