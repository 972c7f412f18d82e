#include "core/utils.h"

#include "core/localize_manager.h"
#include "core/server_time.h"

namespace tidewheel::core {
namespace {

Utils* current = nullptr;

}  // namespace

Utils::Utils(const Device& device, std::string texts)
    : _localizeManager(MakeOwned<core::LocalizeManager>(device)),
      _serverTime(MakeOwned<core::ServerTime>(device.now)) {
  _localizeManager->AddTexts(std::move(texts));
  current = this;
}

Utils::~Utils() { current = nullptr; }

LocalizeManager& Utils::LocalizeManager() { return *current->_localizeManager; }
ServerTime& Utils::ServerTime() { return *current->_serverTime; }

}  // namespace tidewheel::core
