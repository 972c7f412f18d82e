/*
 * Offers the fixture for tests of whole slot machines, together with the audio, preferences and
 * texts that the machine's parts need. LoadMachine writes the JSON of a machine with its symbol
 * pool, win stage and five reels, and loads it. The accessors then find the machine and its reels
 * by name, and Shown turns a reel into a short text to compare.
 */
#pragma once

#include "core/device.h"
#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "engine/platform/preferences.h"
#include "slots/legacy/install_legacy.h"
#include "slots/legacy/machine/slots.h"
#include "tests/engine/controls/controls.h"

namespace tidewheel::legacy {

// A machine of five reels with three rows, whose symbols are "a" to "e", "S", "tall" (two cells) and
// "big[2x2]". The last two reels are held in step.
class MachineTest : public ControlsTest {
 protected:
  MachineTest() { AddLegacyTypes(types); }

  // "more" is put unchanged between the braces of the machine's component, so it must be a list of
  // JSON members without a comma at either end. A "longest" above 1 adds the two long symbols and
  // also gives each of the five reels the locker "Machine".
  void LoadMachine(const std::string& more = "", int longest = 1, const std::string& type = "legacy.Slots") {
    std::string symbols, reels;
    auto add = [&](const std::string& name, int length) {
      symbols += fmt::format(R"({}{{"name":"{}","legacy.Symbol":{{"length":{}}}}})",
                             symbols.empty() ? "" : ",", name, length);
    };
    for (const char* name : {"a", "b", "c", "d", "e", "S"}) add(name, 1);
    if (longest > 1) add("tall", 2);
    if (longest > 1) add("big[2x2]", 2);
    for (int i = 0; i < 5; ++i) {
      reels += fmt::format(
          R"(,{{"name":"Reel{0}","at":[{1},0],"{3}":{{"movable":"Strip","floating":"Floating","expectation":"Expected"{2}}},
               "children":[{{"name":"Strip"}},{{"name":"Floating"}},{{"name":"Expected","active":false}},
                 {{"name":"Line1"}},{{"name":"Line2"}},{{"name":"Line5"}},{{"name":"Back","active":false,"Image":{{}}}}]}})",
          i, i * 60, longest > 1 ? R"(,"locker":"Machine")" : "", reelType);
    }
    Load(fmt::format(
        R"({{"name":"Machine","legacy.ReelLocker":{{}},"{}":{{{}}},"children":[
             {{"name":"Win","active":false,"legacy.WinStage":{{"line":"Line"}},"children":[{{"name":"Line","Line":{{}}}}]}},
             {{"name":"Pool","legacy.SymbolPool":{{"initialPoolSize":30,"cellHeight":0.5,"maxSymbolLength":{}}},
               "children":[{}]}}{}]}})",
        type, more, longest, symbols, reels));
  }
  Slots& Machine() { return Get<Slots>("Machine"); }
  Reel& ReelAt(int index) { return Get<Reel>("Reel" + std::to_string(index)); }
  // What is seen of a reel, from below: "a b c".
  std::string Shown(int reel) {
    std::string names;
    for (const std::string& each : ReelAt(reel).GetInitialData()) names += each + " ";
    // The reel may name more than three symbols. The three nested searches find the third space,
    // and the text is cut there: "a b c d " becomes "a b c".
    return names.substr(0, names.find(' ', names.find(' ', names.find(' ') + 1) + 1));
  }

  // This goes into the JSON of each reel, so a new value counts from the next LoadMachine.
  std::string reelType = "legacy.Reel";
  SilentSpeaker speaker;
  Preferences preferences;
  // Members are built in the order they stand here. The audio manager takes the speaker and the
  // preferences, and utils calls Platform(), which binds audio and preferences into the container,
  // so each must come after what it uses.
  AudioManager audio{speaker, preferences};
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
