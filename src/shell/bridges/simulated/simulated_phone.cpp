/*
 * Binds simulated services for what a phone offers, and hands out functions that steer them with
 * JSON. The game asks the container for the interfaces, the settings ask it for the concrete
 * classes behind them. InstallSimulatedPhone therefore has to run on a container before a function
 * from PhoneSettings is called for it.
 */
#include "shell/bridges/simulated/simulated_phone.h"

#include "core/sound/vibrate_manager.h"
#include "engine/json/command.h"
#include "engine/stream/subject.h"
#include "shell/bridges/disk_space.h"
#include "shell/bridges/gallery.h"
#include "shell/bridges/share_sheet.h"
#include "shell/bridges/simulated/simulated_ad_network.h"
#include "shell/bridges/simulated/simulated_camera.h"
#include "shell/bridges/simulated/simulated_purchase_service.h"
#include "shell/bridges/simulated/simulated_sign_in.h"
#include "shell/bridges/simulated/simulated_web_views.h"
#include "shell/resources/low_memory_cleaner.h"

namespace tidewheel::shell {
namespace {

// Memory runs low here only when Warn is called, which sends to whoever listens to LowMemory.
class SimulatedMemory : public IMemoryWatch, public Scoped {
 public:
  Stream<Nothing> LowMemory() const override { return _low; }
  void Warn() { _low.Send({}); }

 private:
  Subject<Nothing> _low;
};

// Fits each class with a nested Manner and a Set that takes it. The Manner is built anew for each
// call, so nothing stays from the one before: after {"seconds": 5}, an ad told {"ends": "Failed"}
// is back at 2 seconds. The class is looked up at the call, not when the function is made.
template <class Thing>
std::function<void(const Json&)> Manner(Container& platform) {
  return [&platform](const Json& to) { platform.Get<Thing>().Set(FromCommand<typename Thing::Manner>(to)); };
}

struct GalleryManner {
  bool isAllowed = true;
};
BOOST_DESCRIBE_STRUCT(GalleryManner, (), (isAllowed))

void SetGallery(FolderGallery& gallery, const Json& to) {
  // An object sets the permission, and anything else is read as the name of the picked picture, so
  // one call changes one of the two.
  if (!to.IsObject()) return gallery.SetPicked(to.Text());
  gallery.SetAllowed(FromCommand<GalleryManner>(to).isAllowed);
}

}  // namespace

void InstallSimulatedPhone(Container& platform, Folder pictures) {
  platform.Bind<SimulatedAdNetwork>().As<IAdNetwork>();
  platform.Bind<SimulatedWebViews>().As<IWebViews>();
  platform.Bind<SimulatedSignIn>().As<IWechatPlugin, IFacebookSdk, IAppleSignIn>();
  platform.Bind<SimulatedCamera>().As<ICamera>();
  // Bound for the gallery alone, so that this folder doesn't become the one of other classes that
  // take a Folder.
  platform.BindValue(std::move(pictures)).For<FolderGallery>();
  platform.Bind<FolderGallery>().As<IGallery>();
  platform.Bind<SimulatedPurchaseService>().As<IPurchaseService>();
  platform.Bind<SimulatedShareSheet>().As<IShareSheet>();
  platform.Bind<SimulatedDisk>().As<IDiskSpace>();
  platform.Bind<SimulatedMemory>().As<IMemoryWatch>();
  platform.Bind<core::SimulatedVibrator>().As<core::IVibrator>();
}

// The functions hold a reference to the container, which must outlive the map. The gallery has two
// entries because leave to save pictures is set apart from the picking. "memory" ignores its
// value: each call is a warning.
std::map<std::string, std::function<void(const Json& to)>> PhoneSettings(Container& platform) {
  return {{"ad", Manner<SimulatedAdNetwork>(platform)},
          {"web", Manner<SimulatedWebViews>(platform)},
          {"sign_in", Manner<SimulatedSignIn>(platform)},
          {"camera", Manner<SimulatedCamera>(platform)},
          {"gallery", [&](const Json& to) { SetGallery(platform.Get<FolderGallery>(), to); }},
          {"disk", Manner<SimulatedDisk>(platform)},
          {"gallery_permission",
           [&](const Json& to) { platform.Get<FolderGallery>().SetGrantsPermission(to.Boolean()); }},
          {"store", Manner<SimulatedPurchaseService>(platform)},
          {"memory", [&](const Json&) { platform.Get<SimulatedMemory>().Warn(); }}};
}

}  // namespace tidewheel::shell
