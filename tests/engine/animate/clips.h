/*
 * Lets tests write clips and scenes as JSON and play them without any files. ClipsTest is itself
 * the source that a scene asks for its assets: Load reads the scene, which names clips, and
 * ReadAsset parses those out of the map. A clip has to be in the map before the Load that needs
 * it.
 */
#pragma once

#include <fmt/core.h>
#include <gmock/gmock.h>

#include "engine/animate/animate_types.h"
#include "engine/animate/animator.h"
#include "engine/ui/graphic_types.h"
#include "tests/engine/object/written_scene.h"

namespace tidewheel {

// Reads a clip that is written in a test.
class ClipReader : public FieldReader {
 public:
  std::string problems;

  Clip Read(const std::string& json) {
    Clip clip;
    ReadField(clip, Json::Parse(json), *this);
    return clip;
  }
  // Only notes the problem with its path, so reading goes on to the next.
  void Fail(std::string_view problem) override { problems += fmt::format("{}: {}\n", Path(), problem); }
  Object* FindObject(std::string_view) override { return nullptr; }
  bool ReadAsset(TypeMark, const Json&, void*) override { return false; }
};

// Scenes with clips of the test's own. Frames of a tenth of a second.
class ClipsTest : public testing::Test, private ISceneSource {
 protected:
  ClipsTest() {
    AddGraphicTypes(types);
    AddAnimateTypes(types);
  }
  void Load(const std::string& objects) { world.LoadAlone("Scene", ReadScene(types, *this, objects)); }
  Object& Find(std::string_view name) { return *world.FindByName(name); }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) loop.Frame(0.1);
  }

  // The world refers to the loop and the container, so it is declared after them and goes before
  // them.
  Loop loop;
  Container app;
  World world{loop, app};
  Types types;
  std::map<std::string, std::string> clips;

 private:
  Object* FindTemplate(std::string_view) override { return nullptr; }
  std::string ReadAsset(TypeMark type, const Json& value, void* asset) override {
    // The cast below is right for this type alone. An empty answer means success; anything else is
    // the problem.
    if (type != &typeMark<std::shared_ptr<const Clip>>) return "not in these tests";
    ClipReader reader;
    *static_cast<std::shared_ptr<const Clip>*>(asset) =
        std::make_shared<Clip>(reader.Read(clips.at(value.Text())));
    return reader.problems;
  }
};

}  // namespace tidewheel
