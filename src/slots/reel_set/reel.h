#pragma once

#include "slots/reel_set/symbol_pool.h"
#include "slots/reels/reel_core.h"

namespace tidewheel::slots {

// A reel of a reel set, as its nodes and titles see it: one that rolls, or one that drops.
class Reel : public ReelCore {
 public:
  SymbolPool& Pool() const { return dynamic_cast<SymbolPool&>(*symbolPool); }

  // A column as the server sends it: names, from row 0 up.
  using ReelCore::RenderInitial;
  using ReelCore::SetResult;
  void RenderInitial(const Json& column);
  void SetResult(const Json& column);

  // None on an empty row. One that covers several rows is there once.
  Symbol* GetSymbol(int row) const { return dynamic_cast<Symbol*>(Map().At(row)); }
  std::vector<Symbol*> GetVisibleSymbols() const {
    return SymbolsAs<Symbol>(Map().Symbols(0, VisibleRows() - 1));
  }
  // Over the strip, which turns beneath it, until ClearFloating. None for an unknown name.
  Symbol* PlaceFloatingSymbol(int row, std::string_view name) {
    return dynamic_cast<Symbol*>(PlaceFloating(row, name));
  }

  // Nothing on a row that isn't seen.
  void RenderCellEffect(int row, std::string_view name);
  void StopCellEffect(int row, std::string_view name);
  void StopAllCellEffect();

 protected:
  void Initialize() override;

 private:
  CellEffect* CellEffectAt(int row) const;

  std::vector<Ref<Object>> _cellEffects;

  BOOST_DESCRIBE_CLASS(Reel, (ReelCore), (), (), ())
};

// Rolls at full speed from its first step to its last, and lands with a sound and a bounce.
class RollingReel : public Reel {
 protected:
  void RenderFinalMove() override;

 private:
  std::string stopSound = "reel_stop";

  BOOST_DESCRIBE_CLASS(RollingReel, (Reel), (), (), (stopSound))
};

}  // namespace tidewheel::slots
