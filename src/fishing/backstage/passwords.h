#pragma once

#include <optional>

#include "engine/inject/injected.h"
#include "engine/object/object.h"
#include "engine/platform/folder.h"

namespace tidewheel::fishing {

// The levels of the system settings: that of the cabinet's owner, and that of the venue.
enum class UIState { Admin, Arena };

// The password of each level, which is kept only as a keyed digest, in a file of its own. Until one is set,
// the level's factory password opens it. What needs a setting that the cabinet's scene lacks is refused.
class OperatorPasswords : public Component {
 public:
  // The arena's, if both have the same. A file that can't be read is logged, and keeps its level closed.
  std::optional<UIState> LevelOpenedBy(uint64_t password) const;
  // Whether it opens that one, whatever the other has.
  bool Opens(UIState level, uint64_t password) const;
  // Throws when it can't be stored; the old one stays then.
  void SetPassword(UIState level, uint64_t password) const;

  std::string DigestKey;
  std::string AdminFactoryPassword, ArenaFactoryPassword;  // digits

 private:
  bool IsThatOf(UIState level, uint64_t password) const;
  std::string DigestOf(uint64_t password) const;

  Injected<AppFolders> _folders;

  BOOST_DESCRIBE_CLASS(OperatorPasswords, (Component),
                       (DigestKey, AdminFactoryPassword, ArenaFactoryPassword), (), (_folders))
};

}  // namespace tidewheel::fishing
