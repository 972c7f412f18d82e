/*
 * Gives tests of bodies a world with one scene, which they write as JSON objects; it reads no
 * templates or assets from elsewhere.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/object/world.h"
#include "engine/physics/physics_types.h"
#include "engine/physics/round_body.h"
#include "tests/engine/object/written_scene.h"

namespace tidewheel {

// Bodies that a test writes as a scene.
class BodiesTest : public testing::Test, private ISceneSource {
 protected:
  explicit BodiesTest(const std::string& objects) {
    // The types come first, as the reader finds components by them.
    AddPhysicsTypes(types);
    world.Load("Scene", ReadScene(types, *this, objects));
  }
  template <class T>
  T& Get(std::string_view name) {
    // The object must exist, be active and have a T; nothing is checked here.
    return *world.FindByName(name)->Get<T>();
  }

  Loop loop;
  Types types;
  Container app;
  World world{loop, app};

 private:
  Object* FindTemplate(std::string_view) override { return nullptr; }
  std::string ReadAsset(TypeMark, const Json&, void*) override { return {}; }
};

}  // namespace tidewheel
