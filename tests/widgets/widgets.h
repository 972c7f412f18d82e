/*
 * Provides the fixture for widget tests: the types are registered, and the content and services
 * are ready before a test loads a scene. When a scene names a template or a sprite, the private
 * overrides fetch it from the catalog.
 */
#pragma once

#include "core/core_types.h"
#include "core/device.h"
#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/content/catalog.h"
#include "engine/platform/audio_manager.h"
#include "tests/engine/lists/lists.h"
#include "widgets/widget_types.h"

namespace tidewheel::widgets {

// A stage with the shared services and the content of the game, which scenes written in a test can use too.
class WidgetsTest : public ListsTest {
 protected:
  WidgetsTest() {
    core::AddCoreTypes(types);
    AddWidgetTypes(types);
  }
  // The scenes go first, while the services below still exist, since members are destroyed only
  // after this body.
  ~WidgetsTest() override {
    while (!world.Scenes().empty()) world.Unload(*world.Scenes().back());
  }

  Preferences preferences;
  SilentSpeaker speaker;
  AudioManager audio{speaker, preferences};
  Catalog catalog{types, Folder("content")};
  Container platform;
  // Stays below the other members: Platform binds the preferences, audio and catalog, which have
  // to be built by then.
  core::Utils utils{Platform(), "content/texts"};

 private:
  Object* FindTemplate(std::string_view key) override {
    // Keeps a share of the template, because the caller gets only a plain pointer.
    return _templates.emplace_back(catalog.GetTemplate(key)).get();
  }
  std::string ReadAsset(TypeMark type, const Json& value, void* asset) override {
    if (type != &typeMark<Sprite>) return "not in these tests";
    *static_cast<Sprite*>(asset) = catalog.Get<Sprite>(value.Text());
    return {};
  }
  Container& Platform() {
    platform.BindValue(core::Device());
    platform.BindInstance(preferences);
    platform.BindInstance(audio);
    platform.BindInstance(catalog);
    return platform;
  }

  std::vector<std::shared_ptr<Object>> _templates;
};

}  // namespace tidewheel::widgets
