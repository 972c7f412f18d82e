/*
 * Puts a picture on an image once its load has ended, or at once with Show, which first cancels
 * the load under way.
 */
#include "core/image_loader.h"

#include "core/scene_objects.h"

namespace tidewheel::core {

ImageLoader& ImageLoader::Of(Image& image) {
  auto& loader = GetOrAddComponent<ImageLoader>(image.GetObject());
  loader._image = image;
  return loader;
}

Task<> ImageLoader::LoadAsync(Handler<Sprite()> load) {
  Sprite sprite = co_await load();
  if (sprite && _image) _image->SetSprite(sprite);
}

void ImageLoader::Show(const Sprite& sprite) {
  _loading.Cancel();
  _image->SetSprite(sprite);
}

}  // namespace tidewheel::core
