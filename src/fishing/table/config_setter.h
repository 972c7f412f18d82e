#pragma once

#include "engine/inject/injected.h"
#include "engine/platform/folder.h"
#include "fishing/shots/gain_adjuster.h"

namespace tidewheel::fishing {

// Tunes a cabinet by the file "config" in its data folder, if there is one: encrypted XML, with a root
// "GameConfig" whose elements carry the values as attributes. One that is no number is skipped; a file that
// can't be read is logged, and changes nothing. A comment in the root ends the reading: what came before it
// stays. What the operator enters in place of the cabinet's two numbers stays until the file has other ones.
class CongfigSetter : public Component {
 private:
  void Created() override;
  void Apply(std::string_view encrypted) const;

  Ref<GainAdjuster> GainAdjusterRef;  // may be none
  std::string KeyCrypt, IVCrypt;      // 32 and 16 characters: those of the tool that writes the file
  Injected<AppFolders> _folders;

  BOOST_DESCRIBE_CLASS(CongfigSetter, (Component), (), (), (GainAdjusterRef, KeyCrypt, IVCrypt, _folders))
};

}  // namespace tidewheel::fishing
