/*
 * Moves a column of cells so that symbols seem to fall, and lights or explodes them. Created finds
 * the pool and the cells once; from then on _cells and _symbols share an index, and symbols are
 * taken from the pool and given back in ChangeSymbol alone. A sequence that changes symbols does
 * so in a callback as it plays, not when it is built.
 */
#include "slots/titles/blossom_teahouse/reel.h"

#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::blossom_teahouse {

void BlossomDropReel::Created() {
  for (Object* parent = GetObject().Parent(); parent && !_pool; parent = parent->Parent())
    _pool = parent->GetInChildren<slots::SymbolPool>();
  for (Object* child : GetObject().Children()) {
    if (child->Name().starts_with("Symbol")) _cells.emplace_back(child->Get<AlphaGroup>());
  }
  // Names are compared as text, so "Symbol10" would come before "Symbol2": numbers need the same
  // length to sort from the lowest cell up.
  std::ranges::sort(_cells, {}, [](const Ref<AlphaGroup>& each) { return each->GetObject().Name(); });
  _symbols.resize(_cells.size());
  // A reel 600 high with 3 cells gives 200, and so the places 0, 200 and 400. The 1 avoids a
  // division by zero when there are no cells.
  _symbolHeight = GetObject().Size().y / static_cast<float>(std::max<size_t>(1, _cells.size()));
}

void BlossomDropReel::ChangeSymbol(size_t cell, std::string_view name) {
  if (_symbols[cell]) _pool->RetakeSymbol(*_symbols[cell]);
  _symbols[cell] = name.empty() ? nullptr : _pool->GetSymbolObject(name);
  if (!_symbols[cell]) return;
  Object& symbol = _symbols[cell]->GetObject();
  symbol.SetParent(&_cells[cell]->GetObject(), Object::Keep::LocalPlace);
  symbol.SetLocalPosition({});
}

void BlossomDropReel::SortSymbols() {
  // Goes from the top cell down, moving each front one to the end. If cells 0 and 2 hold such
  // symbols, 2 is moved first and 0 after it, so 0 ends up in front.
  for (size_t cell = _cells.size(); cell-- > 0;) {
    if (_symbols[cell] && std::ranges::count(frontSymbols, _symbols[cell]->Name()))
      _cells[cell]->GetObject().SetIndex(GetObject().Children().size() - 1);
  }
}

void BlossomDropReel::SetSymbols(const std::vector<std::string>& names) {
  for (size_t cell = 0; cell < _cells.size(); ++cell) {
    ChangeSymbol(cell, cell < names.size() ? names[cell] : "");
    // Also brings back cells that DropOutSymbols left a whole reel lower.
    _cells[cell]->GetObject().SetAnchoredPosition({0, PlaceOf(cell)});
  }
  SortSymbols();
}

TweenSequence BlossomDropReel::DropOutSymbols() {
  TweenSequence all = MakeSequence();
  for (size_t cell = 0; cell < _cells.size(); ++cell) {
    all.Insert(0, TweenAnchoredY(&_cells[cell]->GetObject(), PlaceOf(cell) - GetObject().Size().y,
                                 SymbolDropDuration)
                      .SetEase(Ease::InQuad));
  }
  return all;
}

TweenSequence BlossomDropReel::DropInSymbols(std::vector<std::string> names) {
  const float height = GetObject().Size().y;
  TweenSequence all = MakeSequence().Append({*this, [this, names = std::move(names)] { SetSymbols(names); }});
  for (size_t cell = 0; cell < _cells.size(); ++cell) {
    // Starts at 0 along with the change of symbols. In a reel 600 high, the cell at 200 falls from
    // 800 to 200.
    all.Insert(0, TweenAnchoredY(&_cells[cell]->GetObject(), Between{PlaceOf(cell) + height, PlaceOf(cell)},
                                 SymbolDropDuration)
                      .SetEase(Ease::InQuad));
  }
  return all;
}

void BlossomDropReel::RenderWinningRow(int cell) {
  const auto index = static_cast<size_t>(cell);
  if (cell >= 0 && index < _symbols.size() && _symbols[index]) _symbols[index]->RenderEffect("winning");
}

void BlossomDropReel::ClearEffects() {
  for (const Ref<slots::Symbol>& each : _symbols) {
    if (each) each->StopAllEffect();
  }
}

TweenSequence BlossomDropReel::RenderExplodingEffect() {
  auto show = [this](bool isShown) -> Handler<void()> {
    return {*this, [this, isShown] { exploding->SetActive(isShown); }};
  };
  return MakeSequence()
      .Append([] { core::Utils::AudioManager().PlaySound("exploding"); })
      .Append(show(false))  // an earlier one may still fade
      .Append(show(true))
      .Wait(0.8);
}

TweenSequence BlossomDropReel::RenderExploding() {
  TweenSequence fading = MakeSequence();
  for (const Ref<AlphaGroup>& each : _cells) fading.Insert(0, TweenAlpha(each, 0, 0.5));
  return RenderExplodingEffect().Append(fading).Append({*this, [this] {
                                                          // The cells are emptied before their alpha returns
                                                          // to 1, or the old symbols would show again.
                                                          SetSymbols({});
                                                          for (const auto& each : _cells) each->SetAlpha(1);
                                                        }});
}

}  // namespace tidewheel::blossom_teahouse
