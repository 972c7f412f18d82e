#pragma once

#include <gmock/gmock.h>

#include "engine/object/scene_reader.h"
#include "engine/object/world.h"
#include "engine/physics/physics_types.h"
#include "engine/physics/round_body.h"

namespace tidewheel {

// Bodies that a test writes as a scene.
class BodiesTest : public testing::Test, private ISceneSource {
 protected:
  explicit BodiesTest(const std::string& objects) {
    AddPhysicsTypes(types);
    std::vector<ContentFault> faults;
    world.Load("Scene", SceneReader(types, *this, faults)
                            .Read("test", Json::Parse("{\"children\": [" + objects + "]}"), "Scene"));
    for (const ContentFault& fault : faults) ADD_FAILURE() << fault.Text();
  }
  template <class T>
  T& Get(std::string_view name) {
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
