#pragma once

#include "slots/framework/offers/double_win.h"
#include "slots/legacy/machine/slots.h"

namespace tidewheel::legacy {

// The machine on its own object, as the reels of a double win.
class BonusReels : public Component, public slots::IBonusReels {
 public:
  void SetSymbols(const std::vector<Symbol>& symbols) override;
  void Spin() override { Machine().Spin(); }
  Task<> StopAsync(Layout layout, std::vector<bool> offset) override;
  Task<> AbortSpinAsync() override;

 private:
  Slots& Machine() const { return *GetObject().Get<Slots>(); }

  Ref<SymbolPool> pool;
  Ref<Object> symbolParent;
  Ref<legacy::Symbol> symbolPrefab;  // with a "Text" and an "Image"
  int reels = 3, rows = 2;

  BOOST_DESCRIBE_CLASS(BonusReels, (Component), (), (), (pool, symbolParent, symbolPrefab, reels, rows))
};

}  // namespace tidewheel::legacy
