#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "shell/bridges/gallery.h"
#include "shell/bridges/share_sheet.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/game_object_factory.h"
#include "video/video_files.h"

namespace tidewheel::video {

// The MD5 digest of a text, as 32 capital hexadecimal digits.
std::string ComputeHash(std::string_view input);

// Shows one download, and goes when that has ended. Who closes it gives it up.
class VideoSocialSharePanel : public Component {
 public:
  static constexpr const char* prefab = "video/share_panel";

  // Whether the file is there now. If not, the player is told why.
  Task<bool> DownloadAsync(std::string url, std::string file);
  void ShowProgress(float part);

 private:
  void Created() override { _status->Cover().EndWith(*this); }

  Ref<Image> _progressImage;
  Ref<Text> _progressTxt;
  Injected<shell::DialogWindow::Factory> _dialogManager;
  Injected<net::SystemStatus> _status;

  BOOST_DESCRIBE_CLASS(VideoSocialSharePanel, (Component), (), (),
                       (_progressImage, _progressTxt, _dialogManager, _status))
};

// Hands films to other apps.
class VideoSocialShareManager : public Scoped {
 public:
  VideoSocialShareManager(shell::GameObjectFactory& objects, shell::DialogWindow::Factory& dialogs,
                          shell::IShareSheet& sheet, shell::IGallery& gallery, shell::IDiskSpace& disk,
                          const AppFolders& folders)
      : _objects(objects),
        _dialogs(dialogs),
        _sheet(sheet),
        _gallery(gallery),
        _disk(disk),
        _cache(folders.cache.Within("SocialShareCache")) {}

  // After a hint: a file of this device ("file://…") as it is; a film of the web is downloaded, once, and
  // also goes into the gallery, if the player lets it.
  Task<> ShareVideoAsync(std::string address);

 private:
  Task<bool> DownloadAsync(std::string url, std::string file);
  bool CanSave();
  void Share(const std::string& file);

  shell::GameObjectFactory& _objects;
  shell::DialogWindow::Factory& _dialogs;
  shell::IShareSheet& _sheet;
  shell::IGallery& _gallery;
  shell::IDiskSpace& _disk;
  Folder _cache;
};

}  // namespace tidewheel::video
