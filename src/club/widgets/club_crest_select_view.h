#pragma once

#include "club/widgets/options_spinner.h"

namespace tidewheel::club {

// Lets the player put a crest together. Either of its buttons hides it.
class ClubCrestSelectView : public Component {
 public:
  // A random one while a part of it is missing. Where there is nothing to choose from, that part is empty.
  ClubCrest GetSelectedCrest();
  // A part that it doesn't offer is missing then.
  void SelectCrest(const ClubCrest& value);
  const Stream<ClubCrest>& OnCrestChosen() const { return _chosen; }

 private:
  void Created() override;
  void Enabled() override { crest->Set(GetSelectedCrest()); }
  ClubCrest Spun() const { return {backgroundSpinner->Value(), foregroundSpinner->Value()}; }

  Ref<SpriteOptionsSpinner> backgroundSpinner, foregroundSpinner;
  Ref<ClubCrestView> crest;
  Ref<Button> close, confirm;
  Subject<ClubCrest> _chosen;

  BOOST_DESCRIBE_CLASS(ClubCrestSelectView, (Component), (), (),
                       (backgroundSpinner, foregroundSpinner, crest, close, confirm))
};

}  // namespace tidewheel::club
