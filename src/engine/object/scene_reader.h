#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/content_fault.h"
#include "engine/object/copier.h"

namespace tidewheel {

// What a scene file may name beside its own objects. The content catalog has it all.
class ISceneSource {
 public:
  virtual ~ISceneSource() = default;
  // None when there is no such template. What it throws is reported like other faults.
  virtual Object* FindTemplate(std::string_view key) = 0;
  // Fills a picture, sound… ; says what is wrong, or nothing.
  virtual std::string ReadAsset(TypeMark type, const Json& value, void* asset) = 0;
};

// Builds the object trees that scene and template files describe, as templates. An object is written as
//
//   {"name": "Buy", "at": [0, -40], "size": [200, 80], "Image": {"sprite": "button"}, "Button": {},
//    "children": […]}
//
// Members in small letters are the object's own: name, active, tags, at, turn, scale, size, anchors, pivot,
// children. All others are components by type name, in their order, with their fields, and "on" for their
// switch. "components": [{"Image": {…}}, {"Image": {…}}] is the long form, for an object that has two of a
// kind.
//
// With "template": key, the object begins as a copy of that template. Its components then are the template's,
// with some fields changed; "change" reaches further down:
// {"change": {"Row/Price": {"Text": {"color": "#ffcc00"}}}}.
//
// A field that names an object is a path ("Row/Price"), looked for below the object itself, then below each
// of its parents in turn, the name of the topmost included; "." is the object itself, "@key" a template.
//
// Reading goes on after a mistake: all of a file are found in one run. One that comes to more than 50,000
// objects, with those of its templates, is cut there.
class SceneReader : private FieldReader {
 public:
  SceneReader(const Types& types, ISceneSource& source, std::vector<ContentFault>& faults)
      : _types(types), _source(source), _faults(faults) {}

  // What can't be read is left out. The source calls this too, for templates that are not read yet; those are
  // complete when the first call returns, so fields may refer to templates in circles. One that contains
  // itself throws a std::runtime_error, which the source lets pass.
  Object& Read(const std::string& file, const Json& tree, std::string name);
  // The one that asks the source; empty while nothing is read.
  std::string_view CurrentFile() const { return _place.file ? std::string_view(_place.file->name) : ""; }

 private:
  struct File {
    std::string name;
    Object* root = nullptr;  // once all of its objects are there
    int objects = 0;
  };
  // Where reading is: the object whose members are read, and how much of the path leads to it.
  struct Place {
    File* file = nullptr;
    Object* object = nullptr;
    size_t start = 0;
  };
  // Fields come when all objects are there: those that a copy takes over from its template, or those that the
  // file gives.
  struct Fields {
    std::unique_ptr<Copier> copied;
    Component* component = nullptr;
    Json given;
    Place place;
    std::string path;
  };
  class Inside;

  Object& Make(const Json& tree, std::string name, Object* parent);
  Object* FindTemplate(std::string_view key);
  bool HasRoomFor(const Object* original);
  void Build(Object& object, const Json& tree);
  void ReadOwn(Object& object, std::string_view name, const Json& value);
  void ReadBox(Object& object, std::string_view name, const Json& value);
  void AddChildren(Object& object, const Json& children);
  void Change(Object& object, const Json& changes);
  void AddComponents(Object& object, const Json& components);
  void AddComponent(Object& object, std::string_view type, size_t index, const Json& fields);
  void Fill(const Fields& fields);

  void Fail(std::string_view problem) override;
  Object* FindObject(std::string_view name) override;
  bool ReadAsset(TypeMark type, const Json& value, void* asset) override;

  const Types& _types;
  ISceneSource& _source;
  std::vector<ContentFault>& _faults;
  std::deque<File> _files;
  std::deque<Fields> _fields;
  Place _place;
};

}  // namespace tidewheel
