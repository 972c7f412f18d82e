/*
 * Binds values to a label, a field, a picture and a button, and checks that a binding ends with
 * its subscription or with the object it writes to. Changes are expected on the button right after
 * Set, with no frame between.
 */
#include "core/scene/stream_binding.h"

#include "tests/core/stage.h"

namespace tidewheel::core {
namespace {

using StreamBindingTest = CoreTest;

TEST_F(StreamBindingTest, ShowsWhatComesUntilEitherIsGone) {
  folder.Write("content/main.scene.json", R"({"children":[{"name":"Canvas","Canvas":{},"children":[
      {"name":"Label","Text":{}}, {"name":"Field","InputField":{}}, {"name":"Picture","Image":{}},
      {"name":"Buy","Button":{}}]}]})");
  catalog.LoadSceneAloneAsync("main").Forget();
  loop.Frame(0.01);

  Property<std::string> name("Ann");
  Property<bool> canBuy(false);
  int bought = 0;
  Subscription label = SubscribeToText(name.Values(), Get<Text>("Label"));
  Subscription field = SubscribeToText(name.Values(), Get<InputField>("Field"));
  Subscription picture = SubscribeToImage(Single(Sprite()), Get<Image>("Picture"));
  Button& button = Get<Button>("Buy");
  Subscription buy = BindToActive(
      canBuy.Values(), [&] { ++bought; }, button);
  // Binding delivers the current value, false, so the button hides before canBuy is ever set.
  EXPECT_FALSE(button.GetObject().IsActive());
  canBuy.Set(true);
  EXPECT_TRUE(button.GetObject().IsActive());
  button.Clicked().Raise();
  EXPECT_EQ(bought, 1);

  buy.End();
  canBuy.Set(false);
  button.Clicked().Raise();
  EXPECT_TRUE(button.GetObject().IsActive());
  EXPECT_EQ(bought, 1);

  // The label's subscription is still open here. The next value has to pass over the dead label
  // and still reach the field.
  Find("Label").Destroy();
  loop.Frame(0.01);
  name.Set("Bob");
  EXPECT_EQ(Get<InputField>("Field").GetText(), "Bob");
}

}  // namespace
}  // namespace tidewheel::core
