#pragma once

#include "engine/tween/sequence.h"
#include "engine/ui/graphics/alpha_group.h"
#include "slots/reel_set/symbol_pool.h"

namespace tidewheel::blossom_teahouse {

// A reel that never turns: its symbols fall out of it, and others fall in. Its cells are the children whose
// names begin with "Symbol", the lowest first; whatever they show comes from the nearest pool.
//
// Sequences are for whoever plays them. Cells that there are no names for stay empty.
class BlossomDropReel : public Component {
 public:
  static constexpr double SymbolDropDuration = 0.6;

  void SetSymbols(const std::vector<std::string>& names);
  TweenSequence DropOutSymbols();
  TweenSequence DropInSymbols(std::vector<std::string> names);

  // Lights the symbol until ClearEffects, or until it goes. Nothing where there is none.
  void RenderWinningRow(int cell);
  void ClearEffects();
  TweenSequence RenderExplodingEffect();
  // And then its symbols are gone.
  TweenSequence RenderExploding();

 private:
  void Created() override;
  void ChangeSymbol(size_t cell, std::string_view name);  // an empty name leaves it empty
  // Those in front of the others come last, the lowest of them in front of all.
  void SortSymbols();
  float PlaceOf(size_t cell) const { return _symbolHeight * static_cast<float>(cell); }

  std::vector<std::string> frontSymbols;
  Ref<Object> exploding;  // seen while it does

  Ref<slots::SymbolPool> _pool;
  std::vector<Ref<AlphaGroup>> _cells;
  std::vector<Ref<slots::Symbol>> _symbols;  // one for each
  float _symbolHeight = 0;

  BOOST_DESCRIBE_CLASS(BlossomDropReel, (Component), (), (), (frontSymbols, exploding))
};

}  // namespace tidewheel::blossom_teahouse
