#pragma once

#include <string>
#include <string_view>

#include "engine/inject/container.h"
#include "engine/json/json.h"

namespace tidewheel {

class Object;

// Where the values of a scene file go through on their way into fields. What is wrong is collected, with the
// path of the place, and reading goes on.
class FieldReader {
 public:
  virtual ~FieldReader() = default;

  virtual void Fail(std::string_view problem) = 0;

  // While it lives, what is read lies at this member, or index, of the value before.
  class At {
   public:
    At(FieldReader& reader, std::string_view name);
    At(FieldReader& reader, size_t index);
    At(const At&) = delete;
    ~At() { _reader._path.resize(_length); }

   private:
    FieldReader& _reader;
    size_t _length;
  };
  // From the top of the file: children[2].Image.color; names that don't go into that as they are stand like
  // this: change["Row/Price"].
  const std::string& Path() const { return _path; }

  // The object that a text names: a path seen from the object whose field is read, or a template by its key.
  // None, and reported, when it is not there.
  virtual Object* FindObject(std::string_view name) = 0;
  // Fills a picture, material, sound… by its key.
  virtual bool ReadAsset(TypeMark type, const Json& value, void* asset) = 0;

 protected:
  std::string _path;
};

}  // namespace tidewheel
