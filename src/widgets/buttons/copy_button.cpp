/*
 * A click puts the text on the clipboard and creates a hint that fades in and out. A hint of its
 * own shows itself and is then destroyed; one used as a component waits for Show and stays.
 */
#include "widgets/buttons/copy_button.h"

#include "core/scene/scene_objects.h"
#include "core/scene/sequences.h"
#include "core/screen/layer_sorter.h"
#include "core/utils.h"
#include "engine/controls/touch/input.h"

namespace tidewheel::widgets {

void CopyHintDialog::Created() {
  core::GetOrAddComponent<AlphaGroup>(GetObject()).SetAlpha(0);
  if (!_asComponet) core::Utils::LayerSorter().Set(GetObject()).EndWith(*this);
}

void CopyHintDialog::Started() {
  if (!_asComponet) Show();
}

void CopyHintDialog::Show() {
  // Two sequences at once would both set the same alpha.
  _showing.Kill();
  _showing = core::FadeInAndOut(GetObject().Get<AlphaGroup>(), 0.1, 0.5, 0.2);
  if (!_asComponet) _showing.OnComplete({*this, [this] { GetObject().Destroy(); }});
}

void CopyButton::SetCopyText(const std::string& text) {
  core::SetOnClickListener(*button, {*this, [this, text] {
                                       Input::Get().GetDisplay().SetClipboard(text);
                                       _copyHintFactory->Create();
                                     }});
}

}  // namespace tidewheel::widgets
