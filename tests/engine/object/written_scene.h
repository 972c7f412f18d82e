#pragma once

#include <gtest/gtest.h>

#include "engine/object/scene_reader.h"

namespace tidewheel {

// A scene of objects that are written in the test, in { } and with commas between. Its faults fail that.
inline Object& ReadScene(const Types& types, ISceneSource& source, const std::string& objects) {
  std::vector<ContentFault> faults;
  Object& scene = SceneReader(types, source, faults)
                      .Read("test", Json::Parse("{\"children\":[" + objects + "]}"), "Scene");
  for (const ContentFault& fault : faults) ADD_FAILURE() << fault.Text();
  return scene;
}

}  // namespace tidewheel
