/*
 * Shows a sheet copied from the catalog in place of a web page. Load writes the address on it,
 * waits, and tells the listener that the page has come or failed; the sheet's buttons ask the
 * listener to close it or open the address outside. Loading and showing don't depend on each
 * other: the sheet is hidden until Show, whether or not the page has loaded.
 */
#include "shell/bridges/simulated/simulated_web_views.h"

#include "engine/controls/button.h"
#include "engine/task/waits.h"
#include "engine/ui/graphics/text.h"
#include "engine/ui/show_tweens.h"
#include "engine/ui/stage.h"

namespace tidewheel::shell {

// The picture is an object of the world and may be gone before the page, so the methods check it
// before they use it.
class SimulatedWebViews::Page : public IWebView, public Scoped {
 public:
  Page(IWebViewListener& listener, Catalog& catalog, IUrlOpener& urls, Manner manner)
      : _listener(listener), _manner(std::move(manner)) {
    _picture = World::Get().Copy(*catalog.GetTemplate("shell/simulated_page"));
    _picture->SetActive(false);
    auto on = [this](const char* button, auto act) {
      _picture->FindChild(button)->Get<Button>()->Clicked().Subscribe(*this, act).EndWith(*this);
    };
    on("Sheet/Close", [this] { _listener.PageCloseAsked(); });
    on("Sheet/Open", [this, &urls] { urls.Open(_url); });
  }
  ~Page() override {
    // Ends the button subscriptions first, since their handlers use members of this page.
    EndScope();
    if (_picture) _picture->Destroy();
  }

  void Load(const std::string& url) override {
    _url = url;
    if (_picture) _picture->FindChild("Sheet/Address")->Get<Text>()->SetText(url);
    LoadAsync().Forget();
  }

  void SetFrame(Rect frame) override {
    if (!_picture) return;
    Vector2 screen = Stage::Get().GetScreen().Size().Current();
    CanvasBox box;
    // The frame becomes shares of the screen: on one 1000 wide, an x of 100 and a width of 800
    // give anchors at 0.1 and 0.9.
    box.anchorMin = {frame.x / screen.x, frame.y / screen.y};
    box.anchorMax = {(frame.x + frame.width) / screen.x, (frame.y + frame.height) / screen.y};
    _picture->FindChild("Sheet")->SetBox(box);
  }

  void Show(bool slides) override {
    constexpr double seconds = 0.4;
    // A sheet that is already up is left alone, so that a second Show doesn't start the fade and
    // the slide again.
    if (!_picture || _picture->IsActive()) return;
    _picture->SetActive(true);
    TweenAlpha(_picture->GetInChildren<AlphaGroup>(), From{0.f}, seconds);
    if (slides) TweenAnchoredY(_picture->FindChild("Sheet"), From{-200.f}, seconds);
  }
  void Hide() override {
    if (_picture) _picture->SetActive(false);
  }

 private:
  Task<> LoadAsync() {
    co_await Seconds(_manner.seconds);
    // A failed page reports only that, without a PageStarted before it.
    if (!_manner.error.empty()) co_return _listener.PageFailed(_manner.error);
    Ref<Page> self = *this;  // the listener may let it go
    _listener.PageStarted();
    if (self) _listener.PageFinished();
  }

  IWebViewListener& _listener;
  Manner _manner;
  std::string _url;
  Ref<Object> _picture;
};

std::unique_ptr<IWebView> SimulatedWebViews::Open(IWebViewListener& listener) {
  // The page takes a copy of the manner, so a later Set reaches only pages opened after it.
  return std::make_unique<Page>(listener, _catalog, _urls, _manner);
}

}  // namespace tidewheel::shell
