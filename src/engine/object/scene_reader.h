#pragma once

#include <string>
#include <vector>

#include "engine/object/world.h"

namespace tidewheel {

// Something wrong in a content file: where, and what.
struct ContentFault {
  std::string file, place, problem;

  std::string Text() const { return file + ": " + place + ": " + problem; }
};

// What a scene file may name beside its own objects. The content catalog has it all.
class ISceneSource {
 public:
  virtual ~ISceneSource() = default;
  // None when there is no such template.
  virtual Object* FindTemplate(std::string_view key) = 0;
  // Fills a picture, sound… ; says what is wrong, or nothing.
  virtual std::string ReadAsset(TypeMark type, const Json& value, void* asset) = 0;
};

// Builds the object tree that a scene or template file describes, as a template. An object is written as
//
//   {"name": "Buy", "at": [0, -40], "size": [200, 80], "Image": {"sprite": "button"}, "Button": {},
//   "children": […]}
//
// Members in small letters are the object's own: name, active, tags, at, turn, scale, size, anchors, pivot,
// children. All others are components by type name, in their order, with their fields. "components" is the
// long form, a list with the type of each, for an object that has two of a kind. With "template": key, the
// object begins as a copy of that template; "change" then reaches further down: {"change": {"Row/Price":
// {"Text": {"color": "#ffcc00"}}}}.
//
// A field that names an object is a path ("Row/Price"), looked for below the object itself, then below each
// of its parents in turn; "." is the object itself, "@key" a template.
//
// Reading goes on after a mistake: all of a file are found in one run.
class SceneReader : private FieldReader {
 public:
  SceneReader(const Types& types, ISceneSource& source, std::string file, std::vector<ContentFault>& faults)
      : _types(types), _source(source), _file(std::move(file)), _faults(faults) {}

  // Never none: what can't be read is left out.
  Object& Read(const Json& tree, std::string name);

 private:
  struct Filling {
    Component* component;
    Json fields;
  };

  Object& Make(const Json& tree, std::string name, Object* parent);
  void Build(Object& object, const Json& tree);
  void ReadOwn(Object& object, std::string_view name, const Json& value);
  void ReadBox(Object& object, std::string_view name, const Json& value);
  void AddChildren(Object& object, const Json& children);
  void Change(Object& object, const Json& changes);
  void AddComponent(Object& object, std::string_view type, const Json& fields, bool another);
  void Fill(const Filling& filling);

  Object* FindObject(std::string_view name) override;
  bool ReadAsset(TypeMark type, const Json& value, void* asset) override;
  void Report(const std::string& path, std::string_view problem) override;

  const Types& _types;
  ISceneSource& _source;
  std::string _file;
  std::vector<ContentFault>& _faults;
  std::vector<Filling> _fillings;
  Object* _at = nullptr;  // whose members are being read
};

}  // namespace tidewheel
