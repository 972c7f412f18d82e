/*
 * Holds values that scenes give to components, and the rules for reading and copying the localized
 * ones. Field<Localize<T>> passes each language on to the reading and copying of T.
 * Field<LocalizeWithName<T>> leaves the languages to it and then adds the name.
 */
#pragma once

#include <string>
#include <vector>

#include "core/text/localize.h"
#include "engine/object/object.h"
#include "engine/ui/assets.h"

// Kinds of values that scenes give to components, and components that only hold values for others.
namespace tidewheel::core {

struct NameSprite {
  std::string name;
  Sprite sprite;
};
// Boost.Describe shows other code just the members listed here, under these names: a new member
// has to be added to the list, and renaming one changes the name that such code sees.
BOOST_DESCRIBE_STRUCT(NameSprite, (), (name, sprite))

// A hint to show for each type.
struct SpriteStringMap {
  std::string Type;
  Ref<Object> Hint;
};
BOOST_DESCRIBE_STRUCT(SpriteStringMap, (), (Type, Hint))

using LocalizeSprite = Localize<Sprite>;
using LocalizeSpriteWithName = LocalizeWithName<Sprite>;

class StringSet : public Component {
 public:
  std::vector<std::string> Texts;

  BOOST_DESCRIBE_CLASS(StringSet, (Component), (Texts), (), ())
};

}  // namespace tidewheel::core

namespace tidewheel {

// {"En": …, "Sc": …, "Tc": …}, or one value for all languages.
template <class T>
struct Field<core::Localize<T>> {
  using Value = core::Localize<T>;
  static void Read(Value& field, const Json& value, FieldReader& reader) {
    // Both arrays must keep the same order, since one index picks the part and its name.
    T Value::*parts[] = {&Value::En, &Value::Sc, &Value::Tc};
    const char* names[] = {"En", "Sc", "Tc"};
    for (int i = 0; i < 3; ++i) {
      // An object is taken as parts by language, so a T that is itself written as an object can't
      // be given once for all.
      if (!value.IsObject()) {
        ReadField(field.*parts[i], value, reader);
        continue;
      }
      FieldReader::At at(reader, names[i]);
      ReadField(field.*parts[i], value[names[i]], reader);
    }
  }
  static void Copy(Value& to, const Value& from, const CopyMap& map) {
    Field<T>::Copy(to.En, from.En, map);
    Field<T>::Copy(to.Sc, from.Sc, map);
    Field<T>::Copy(to.Tc, from.Tc, map);
  }
};

template <class T>
struct Field<core::LocalizeWithName<T>> {
  using Value = core::LocalizeWithName<T>;
  static void Read(Value& field, const Json& value, FieldReader& reader) {
    Field<core::Localize<T>>::Read(field, value, reader);
    FieldReader::At at(reader, "Name");
    ReadField(field.Name, value["Name"], reader);
  }
  static void Copy(Value& to, const Value& from, const CopyMap& map) {
    Field<core::Localize<T>>::Copy(to, from, map);
    to.Name = from.Name;
  }
};

}  // namespace tidewheel
