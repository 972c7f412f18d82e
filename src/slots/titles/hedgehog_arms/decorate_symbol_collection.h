#pragma once

#include <map>

#include "slots/legacy/machine/slots.h"
#include "slots/titles/hedgehog_arms/laid_copies.h"

namespace tidewheel::hedgehog_arms {

// Lays things over cells of a machine, one after the other, until it is cleared.
class DecorateSymbolCollection : public Component {
 public:
  // Each by its name, or "default" where none are given. A cell or a name that isn't there is left out.
  TweenSequence RenderSymbols(const std::vector<core::IntVector2>& positions,
                              const std::vector<std::string>& names = {});
  void Clear() { _symbols.Clear(); }

 private:
  void Created() override;
  void Place(core::IntVector2 position, const std::string& name);

  Ref<legacy::Slots> _reelLayout;
  std::map<std::string, Ref<Object>> symbolTemplateMap;
  float appearInterval = 0.5f;  // seconds before each
  std::string singleSymbolAudioName;
  LaidCopies _symbols;

  BOOST_DESCRIBE_CLASS(DecorateSymbolCollection, (Component), (), (),
                       (_reelLayout, symbolTemplateMap, appearInterval, singleSymbolAudioName))
};

}  // namespace tidewheel::hedgehog_arms
