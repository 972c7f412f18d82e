/*
 * Checks that a Ref reads as none once its target is destroyed or has ended its life, whichever
 * base class it was taken through, and that using it then throws GoneError.
 */
#include "engine/base/ref.h"

#include <gtest/gtest.h>

#include <memory>
#include <vector>

namespace tidewheel {
namespace {

struct Window : Tracked {
  using Tracked::EndLife;
  int title = 1;
};
// Not Tracked itself, so a Ref to it depends on the Dialog behind the pointer.
struct Closable {
  virtual ~Closable() = default;
  virtual int Close() = 0;
};
struct Dialog : Window, Closable {
  int Close() override { return title + 1; }
};

TEST(Ref, ReadsAsNoneOnceItsTargetIsGone) {
  auto dialog = std::make_unique<Dialog>();
  Ref<Dialog> own = *dialog;
  Ref<Window> base = own;
  Ref<Closable> offered = static_cast<Closable*>(dialog.get());
  // The title is 1 and Close gives one more, 2.
  EXPECT_EQ(base->title + offered->Close(), 3);
  EXPECT_EQ(base, dialog.get());
  dialog = nullptr;
  // Whatever takes the freed places is somebody else.
  std::vector<std::unique_ptr<Dialog>> later;
  for (int i = 0; i < 10; ++i) later.push_back(std::make_unique<Dialog>());
  EXPECT_FALSE(own);
  EXPECT_EQ(base, nullptr);
  EXPECT_EQ(offered.Get(), nullptr);
  EXPECT_EQ(Ref<Window>(own), Ref<Window>());
  EXPECT_THROW(own->Close(), GoneError);
  EXPECT_THROW(Ref<Dialog>()->Close(), GoneError);
}

TEST(Ref, ReadsAsNoneFromTheEndOfLifeOn) {
  Window window;
  Ref<Window> before = window;
  // The window's memory is still valid here; the end of its life alone must empty old and new
  // references.
  window.EndLife();
  EXPECT_FALSE(before);
  EXPECT_FALSE(Ref<Window>(window));
}

}  // namespace
}  // namespace tidewheel
