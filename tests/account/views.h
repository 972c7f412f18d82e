/*
 * Sets up a stage for views of the balance, the level and the currencies. These three and the
 * runner are built on one map of events, so a test passes an event to Run and then reads with
 * TextOf what a view has written on its Label.
 */
#pragma once

#include "account/install_account.h"
#include "account/levels/current_user_level_exp.h"
#include "account/money/currency_config.h"
#include "core/device.h"
#include "core/utils.h"
#include "engine/ui/graphics/text.h"
#include "net/events/event_queue_runner.h"
#include "tests/account/listener.h"
#include "tests/engine/controls/controls.h"

namespace tidewheel::account {

// Views of what the player has, on a small stage; on a device that groups numbers by points.
class ViewsTest : public ControlsTest {
 protected:
  ViewsTest() {
    AddAccountTypes(types);
    app.BindInstance(*balance);
    app.BindInstance(*levelExp);
    app.BindInstance(*currency);
  }
  // Takes the scenes down while the balance, level and currency bound above still live. The base
  // class, which has the world, is destroyed after these members.
  ~ViewsTest() override {
    while (!world.Scenes().empty()) world.Unload(*world.Scenes().back());
  }

  void Run(const std::string& event) { runner->RunAsync(Json::Parse("[" + event + "]")).Forget(); }
  // A text of this name, for a view to write on.
  static std::string Label(std::string_view name, const std::string& more = "") {
    return Box(name, {0, 0, 100, 20}, R"(,"Text":{})" + more);
  }
  std::string TextOf(std::string_view name) { return Get<Text>(name).GetText(); }

  Listener listener;
  net::EventHandleMethodMap events;
  Owned<net::EventQueueRunner> runner = MakeOwned<net::EventQueueRunner>(events);
  Owned<CurrentUserBalance> balance = MakeOwned<CurrentUserBalance>(events, listener);
  Owned<CurrentUserLevelExp> levelExp = MakeOwned<CurrentUserLevelExp>(events);
  Owned<CurrencyConfig> currency = MakeOwned<CurrencyConfig>(events);

 private:
  Container& Platform() {
    platform.BindValue(core::Device{.numbers = {.decimal = ",", .group = "."}});
    return platform;
  }
  Container platform;
  // Members are made in the order they are declared, so platform has to stand above this.
  // Platform() binds the device first, and Utils finds its number signs there: 1234.5 is 1.234,5.
  core::Utils utils{Platform(), "content/texts"};
};

}  // namespace tidewheel::account
