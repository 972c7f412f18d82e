#pragma once

#include "core/device.h"
#include "core/utils.h"
#include "engine/platform/audio.h"
#include "engine/platform/preferences.h"
#include "slots/legacy/install_legacy.h"
#include "slots/legacy/slots.h"
#include "tests/engine/controls/controls.h"

namespace tidewheel::legacy {

// A machine of five reels with three rows, whose symbols are "a" to "e", "tall" (two cells) and "big[2x2]".
// The last two reels are held in step.
class MachineTest : public ControlsTest {
 protected:
  MachineTest() { AddLegacyTypes(types); }

  void LoadMachine(const std::string& more = "", int longest = 1) {
    std::string templates, names;
    auto add = [&](const std::string& name, int length) {
      templates +=
          fmt::format(R"({{"name":"{0}","legacy.Symbol":{{"name":"{0}","length":{1}}}}},)", name, length);
      names += fmt::format(R"({}"{}")", names.empty() ? "" : ",", name);
    };
    for (const char* name : {"a", "b", "c", "d", "e"}) add(name, 1);
    if (longest > 1) add("tall", 2);
    if (longest > 1) add("big[2x2]", 2);
    std::string reels, reelNames;
    for (int i = 0; i < 5; ++i) {
      reels += fmt::format(
          R"(,{{"name":"Reel{0}","at":[{1},0],"legacy.Reel":{{"index":{0},"symbolPool":"Pool","movable":"Strip{0}","floating":"Floating{0}"{2}}},
               "children":[{{"name":"Strip{0}"}},{{"name":"Floating{0}"}}]}})",
          i, i * 60, longest > 1 ? R"(,"locker":"Machine")" : "");
      reelNames += fmt::format(R"({}"Reel{}")", i ? "," : "", i);
    }
    Load(fmt::format(
        R"({{"name":"Machine","legacy.ReelLocker":{{}},"legacy.Slots":{{"reels":[{}]{}}},"children":[
             {{"name":"Pool","legacy.SymbolPool":{{"symbolPrefabs":[{}],"initialPoolSize":30,"cellHeight":0.5,"maxSymbolLength":{}}},
               "children":[{}]}}{}]}})",
        reelNames, more, names, longest, templates.substr(0, templates.size() - 1), reels));
  }
  Slots& Machine() { return Get<Slots>("Machine"); }
  Reel& ReelAt(int index) { return Get<Reel>("Reel" + std::to_string(index)); }
  // What is seen of a reel, from below: "a b c".
  std::string Shown(int reel) {
    std::string names;
    for (const std::string& each : ReelAt(reel).GetInitialData()) names += each + " ";
    return names.substr(0, names.find(' ', names.find(' ', names.find(' ') + 1) + 1));
  }

  SilentSpeaker speaker;
  Preferences preferences;
  Audio audio{speaker, preferences};
  Container platform;
  core::Utils utils{Platform(), "content/texts"};

 private:
  Container& Platform() {
    platform.BindValue(core::Device());
    platform.BindInstance(audio);
    platform.BindInstance(preferences);
    return platform;
  }
};

}  // namespace tidewheel::legacy
