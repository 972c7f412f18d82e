/*
 * Keeps one load at a time for an image, so that a picture asked for earlier doesn't replace a
 * later one.
 */
#include "core/pictures/image_loader.h"

#include "core/scene/scene_objects.h"

namespace tidewheel::core {

ImageLoader& ImageLoader::Of(Image& image) {
  auto& loader = GetOrAddComponent<ImageLoader>(image.GetObject());
  loader._image = image;
  return loader;
}

Task<> ImageLoader::BeginAsync(Handler<Sprite()> load) {
  // _places is left alone here, because ShowEach comes through here for each value of its stream.
  _loading.Cancel();
  _loading = LoadAsync(std::move(load));
  return _loading;
}

Task<> ImageLoader::LoadAsync(Handler<Sprite()> load) {
  Sprite sprite = co_await load();
  if (sprite && _image) _image->SetSprite(sprite);
}

void ImageLoader::Show(const Sprite& sprite) {
  // The stream ends first, or its next value would start another load over this sprite.
  _places.End();
  _loading.Cancel();
  _image->SetSprite(sprite);
}

}  // namespace tidewheel::core
