#pragma once

#include "engine/stream/stream.h"
#include "engine/ui/graphics/image.h"

namespace tidewheel::core {

// Shows pictures that are still to come on an image. Of several that were asked for, only the latest is
// shown, whenever they come.
//
//   ImageLoader::Of(image).ShowAsync([=] { return catalog->LoadAsync<Sprite>(key); }).Forget();
class ImageLoader : public Component {
 public:
  // That of an image, which gets one when it has none.
  static ImageLoader& Of(Image& image);

  // `load` gives the picture, and may wait for it: in the scope of the image, until another one is asked for.
  // None leaves what shows. Ends when it is shown, as cancelled if that never happens.
  template <class F>
  Task<> ShowAsync(F load) {
    _places.End();
    return BeginAsync(Handler<Sprite()>(*this, std::move(load)));
  }
  // The same for each value of the stream, which `load` takes: until something else is asked for.
  template <class T, class F>
  void ShowEach(const Stream<T>& places, F load) {
    _loading.Cancel();
    _places = places.Subscribe(*this, [this, load](const T& place) {
      BeginAsync(Handler<Sprite()>(*this, [load, place] { return load(place); })).Forget();
    });
  }
  // One that is there already; it counts as the latest, too.
  void Show(const Sprite& sprite);

 private:
  Task<> BeginAsync(Handler<Sprite()> load);
  Task<> LoadAsync(Handler<Sprite()> load);

  Ref<Image> _image;
  Task<> _loading;
  Subscription _places;

  BOOST_DESCRIBE_CLASS(ImageLoader, (Component), (), (), ())
};

}  // namespace tidewheel::core
