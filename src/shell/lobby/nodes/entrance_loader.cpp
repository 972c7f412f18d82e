/*
 * Shows a placeholder until the catalog has the node's entrance, then puts a copy of it below this
 * object. A new name or being disabled cancels the load; Enabled starts it again while there is a
 * name but no entrance.
 */
#include "shell/lobby/nodes/entrance_loader.h"

#include "core/retry.h"
#include "engine/object/world.h"

namespace tidewheel::shell {

void EntranceLoader::SetName(const std::string& name) {
  if (name == _name) return;
  _name = name;
  _loading.Cancel();
  if (_entrance) _entrance->Destroy();
  // Must be empty before Enabled is called below, which loads nothing while an entrance is set.
  _entrance = nullptr;
  placeholder->SetActive(true);
  if (IsRunning()) Enabled();
}

void EntranceLoader::Enabled() {
  if (!_name.empty() && !_entrance) _loading = LoadAsync(_name);
}

Task<> EntranceLoader::LoadAsync(std::string name) {
  name += "-Entrance";
  while (!_catalog->Has(ContentKind::Template, _names->Get(name))) co_await Seconds(1);
  auto load = [&] { return _resources->LoadTemplateAsync(name); };
  std::shared_ptr<Object> original = co_await core::RetryAsync(load, 1);
  _entrance = World::Get().Copy(*original, &GetObject());
  placeholder->SetActive(false);
}

}  // namespace tidewheel::shell
