/*
 * Turns content files into the assets that are asked for by key. A request comes to one of the Get
 * methods, directly or through Read, which picks the method by type; it looks in a cache, finds
 * the file and reads its JSON through a File. Assets named inside a file come back into Read by
 * way of File::ReadAsset. A wrong field is noted in _faults and reading goes on, while a missing
 * or unreadable file throws. The caches hold their assets weakly, so a request whose asset has
 * died reads the file again.
 */
#include "engine/content/asset_reader.h"

#include <algorithm>
#include <mutex>
#include <stdexcept>

#include "engine/animate/clip.h"
#include "engine/content/shape.h"
#include "engine/content/svg_texture.h"
#include "engine/draw/pictures.h"
#include "engine/draw/render_target.h"
#include "engine/task/worker.h"
#include "engine/ui/stage.h"

namespace tidewheel {

BOOST_DESCRIBE_ENUM(TextureFilter, Nearest, Linear, Shrinkable)
BOOST_DESCRIBE_ENUM(TextureWrap, Clamp, Repeat)

namespace {

constexpr int64_t largestJson = 10 << 20, largestSvg = 2 << 20;
// CheckSize spells this number out in its message, so the two must change together.
constexpr float largestSide = 4096;  // in pixels

struct DrawnSprite : DrawnPicture {
  Vector2 pivot{0.5f, 0.5f};
};
BOOST_DESCRIBE_STRUCT(DrawnSprite, (DrawnPicture), (pivot))

// Done once, by whoever comes first: a worker, or the frame that shows it.
class ShapePainting {
 public:
  explicit ShapePainting(DrawnPicture drawn) : _drawn(std::move(drawn)) {}

  // A caller that comes while another one paints waits for it. If painting throws, the flag stays
  // unset and the next caller tries again.
  Pixels& Paint() {
    std::call_once(_once, [this] { _pixels = _drawn.Paint(); });
    return _pixels;
  }

 private:
  DrawnPicture _drawn;
  std::once_flag _once;
  Pixels _pixels;
};

// A part of the atlas's picture, or another sprite.
struct AtlasPart {
  Rect area;
  Vector2 pivot{0.5f, 0.5f};
  float pixelsPerUnit = 100;
  Sprite::Border border;
  // Not among the described fields below: it is set only when the part is written as text.
  Sprite other;
};
BOOST_DESCRIBE_STRUCT(AtlasPart, (), (area, pivot, pixelsPerUnit, border))

struct AtlasFile {
  std::vector<std::pair<std::string, AtlasPart>> sprites;
};
BOOST_DESCRIBE_STRUCT(AtlasFile, (), (sprites))

struct TargetFile {
  Vector2 size{256, 256};
};
BOOST_DESCRIBE_STRUCT(TargetFile, (), (size))

struct MaterialFile {
  std::string like = "default";
  Json values;
};
BOOST_DESCRIBE_STRUCT(MaterialFile, (), (like, values))

[[noreturn]] void Fail(std::string_view what, std::string_view key, std::string_view problem) {
  throw std::runtime_error(std::string(what) + " \"" + std::string(key) + "\": " + std::string(problem));
}

}  // namespace

// What a sprite file tells of the picture beside it.
struct PictureSettings {
  Vector2 pivot{0.5f, 0.5f};
  float pixelsPerUnit = 100;
  Sprite::Border border;  // in pixels
  TextureFilter filter = TextureFilter::Shrinkable;
  TextureWrap wrap = TextureWrap::Clamp;
};
BOOST_DESCRIBE_STRUCT(PictureSettings, (), (pivot, pixelsPerUnit, border, filter, wrap))

template <>
struct Field<AtlasPart> {
  // A part is written in one of three ways: text names another sprite, an array is the area alone,
  // and a record gives the area with its pivot, scale and border. Text with '#' is refused, since
  // an atlas enters the cache only once it is made: one that named a part of itself would be read
  // again without end.
  static void Read(AtlasPart& field, const Json& value, FieldReader& reader) {
    if (value.Kind() == JsonKind::Text && value.View().find('#') != std::string_view::npos)
      reader.Fail("an atlas can't take pictures out of another one");
    else if (value.Kind() == JsonKind::Text)
      ReadField(field.other, value, reader);
    else if (value.IsArray())
      ReadField(field.area, value, reader);
    else
      detail::ReadRecord(field, value, reader);
  }
};

// Reads the fields of one file; what is wrong there is a fault of that file.
class AssetReader::File : public FieldReader {
 public:
  // The members are set up in the order of their declaration below, so _reading is in place before
  // ReadJson opens the file. If ReadJson throws, there is no File, and _reading is ended again.
  File(AssetReader& reader, ContentFile& file)
      : _reader(reader), _file(file), _reading(reader._files, &file), _json(reader.ReadJson(file)) {}

  bool Has(std::string_view field) const { return !_json[field].IsNone(); }
  template <class T>
  T Read() {
    T record;
    ReadField(record, _json, *this);
    return record;
  }
  // Whether the size is one that a picture can have; if not, that is said.
  bool CheckSize(Vector2 size) {
    // Written as what must hold, so that a size that is not a number fails too.
    if (size.x >= 1 && size.y >= 1 && size.x <= largestSide && size.y <= largestSide) return true;
    At at(*this, "size");
    Fail("a picture is from 1 to 4096 pixels wide and high");
    return false;
  }

  // Unlike the free Fail above, which this one hides inside the class, it returns: the caller must
  // go on with some usable value.
  void Fail(std::string_view problem) override {
    _reader._faults.push_back({_file.name, _path, std::string(problem), _path});
  }
  Object* FindObject(std::string_view) override {
    Fail("only scenes and templates name objects");
    return nullptr;
  }
  // What goes wrong with the named asset becomes a fault of the file that names it, at the field
  // being read.
  bool ReadAsset(TypeMark type, const Json& value, void* asset) override {
    std::string problem = _reader.Read(type, value.Text(), asset);
    if (!problem.empty()) Fail(problem);
    return problem.empty();
  }

 private:
  AssetReader& _reader;
  ContentFile& _file;
  ContentFiles::Reading _reading;
  Json _json;
};

// Gives back an empty text on success, otherwise the problem. The asset must point to an object of
// exactly the type that the mark stands for, as it is cast without a check. If a Get method
// throws, the asset keeps its old value.
std::string AssetReader::Read(TypeMark type, std::string_view key, void* asset) {
  // T comes from the return type of the method, so the chain below stops at the first method that
  // gives the wanted type. An empty key makes an empty asset and looks for no file.
  auto fill = [&]<class T>(T (AssetReader::*get)(std::string_view)) {
    if (type != &typeMark<T>) return false;
    *static_cast<T*>(asset) = key.empty() ? T() : (this->*get)(key);
    return true;
  };
  try {
    if (fill(&AssetReader::GetSprite) || fill(&AssetReader::GetAtlas) || fill(&AssetReader::GetTexture) ||
        fill(&AssetReader::GetTarget) || fill(&AssetReader::GetMaterial) || fill(&AssetReader::GetClip) ||
        fill(&AssetReader::GetSoundKey) || fill(&AssetReader::GetFilm))
      return {};
    return "content has nothing of this kind";
  } catch (const std::exception& failure) {
    return failure.what();
  }
}

Json AssetReader::ReadJson(const ContentFile& file) {
  try {
    return Json::Parse(_files.Read(file, largestJson));
  } catch (const std::exception& failure) {
    FailToRead(file, failure);
  }
}

// The cause is noted for the broken file itself, and the exception carries only a short text for
// whoever asked. A file that fails is not cached, so each request reads it again; comparing texts
// keeps the same fault from being listed twice.
void AssetReader::FailToRead(const ContentFile& file, const std::exception& failure) {
  ContentFault fault{file.name, "", failure.what(), ""};
  auto isSame = [&](const ContentFault& known) { return known.Text() == fault.Text(); };
  if (std::ranges::none_of(_faults, isSame)) _faults.push_back(std::move(fault));
  throw std::runtime_error(file.name + " can't be read");
}

// Whoever still holds an asset keeps it; the next request for the same key makes a new one.
void AssetReader::Forget() {
  ReleaseUnused();
  _sprites.clear();
  _atlases.clear();
  _targets.clear();
  _materials.clear();
  _clips.clear();
}

// Gives null when there is no such file, and leaves it to the caller whether that is a failure:
// GetMaterial then asks the renderer, and GetTexture looks for a sprite. The cache entry is
// written after `make` has returned, so a `make` that throws leaves nothing half done behind.
template <class T, class Make>
std::shared_ptr<T> AssetReader::Get(Cache<T>& cache, ContentKind kind, std::string_view key,
                                    const Make& make) {
  std::string name(key);
  if (auto known = cache.find(name); known != cache.end()) {
    if (std::shared_ptr<T> asset = known->second.asset.lock()) {
      _files.Need(*known->second.file);
      return asset;
    }
  }
  ContentFile* file = _files.Find(kind, key);
  if (!file) return nullptr;
  File reading(*this, *file);
  std::shared_ptr<T> asset = make(reading);
  cache[name] = {file, asset};
  return asset;
}

// A key has one of three forms: "emoji:" and the emoji itself, an atlas and a part of it as in
// "ui/icons#star", or the plain name of a sprite file.
Sprite AssetReader::GetSprite(std::string_view key) {
  if (key.starts_with("emoji:")) {
    if (Sprite sprite = Stage::Get().EmojiSprite(std::string(key.substr(6)))) return sprite;
    Fail("picture", key, "this is not one emoji");
  }
  if (size_t at = key.find('#'); at != key.npos) {
    auto atlas = GetAtlas(key.substr(0, at));
    if (const Sprite* sprite = atlas->Find(key.substr(at + 1))) return *sprite;
    Fail("picture", key, "the atlas has none of that name");
  }
  std::string name(key);
  if (auto known = _sprites.find(name); known != _sprites.end()) {
    Sprite sprite = known->second.sprite;
    // The cached sprite has no texture of its own. If the texture has died meanwhile, the sprite
    // stays empty and is read anew below.
    sprite.texture = known->second.texture.lock();
    _files.Need(*known->second.file);
    if (sprite) return sprite;
  }
  ContentFile* file = _files.Find(ContentKind::Sprite, key);
  if (!file) Fail("picture", key, "there is none of that name");
  Sprite sprite = ReadSprite(key, *file);
  // "ui/icons/star" becomes "star". Without a slash, rfind gives npos, and npos + 1 wraps round to
  // 0, which keeps the whole name.
  sprite.name = name.substr(name.rfind('/') + 1);
  KnownSprite& known = _sprites[name] = {file, sprite, sprite.texture};
  // A strong pointer here would keep the texture alive for as long as the cache entry; the weak
  // one beside it is enough to find it again.
  known.sprite.texture = nullptr;
  return sprite;
}

// A file other than JSON is the picture itself and takes the default settings. JSON without
// "shape" describes the picture of the same key, and JSON with it is a drawing to be painted.
Sprite AssetReader::ReadSprite(std::string_view key, ContentFile& file) {
  if (!file.name.ends_with(".json")) return MakeSprite(file, {});
  File reading(*this, file);
  if (!reading.Has("shape")) {
    ContentFile* picture = _files.Find(ContentKind::Picture, key);
    if (!picture) Fail("picture", key, file.name + " has no \"shape\", and there is no picture beside it");
    return MakeSprite(*picture, reading.Read<PictureSettings>());
  }
  auto drawn = reading.Read<DrawnSprite>();
  // A wrong size is noted and replaced before `size` and the painting take their copies, so the
  // texture and the painted pixels agree in size.
  if (!reading.CheckSize(drawn.size * DrawnPicture::pixels)) drawn.size = {1, 1};
  Vector2 size = drawn.size * DrawnPicture::pixels;
  // Shared by the worker and the texture's loader, so it lives until both are done with it.
  // Whichever comes first paints.
  auto painting = std::make_shared<ShapePainting>(drawn);
  if (_paintsAhead) AddPainting(OnWorker([painting] { painting->Paint(); }));
  Sprite sprite(std::make_shared<Texture>(
      static_cast<int>(size.x), static_cast<int>(size.y), [painting] { return std::move(painting->Paint()); },
      TextureFilter::Shrinkable));
  // A drawn size of 100 is one unit wide whatever the factor, since the texture's width in pixels
  // grows by it as well.
  sprite.pixelsPerUnit = 100 * DrawnPicture::pixels;
  sprite.pivot = drawn.pivot;
  sprite.border = drawn.Border();
  return sprite;
}

Sprite AssetReader::MakeSprite(const ContentFile& picture, const PictureSettings& settings) {
  Sprite sprite(picture.name.ends_with(".svg") ? ReadSvg(picture, settings) : ReadPixels(picture, settings));
  sprite.pixelsPerUnit = settings.pixelsPerUnit;
  sprite.pivot = settings.pivot;
  sprite.border = settings.border;
  return sprite;
}

// Only the size is measured here; the picture is decoded when the loader runs. The loader holds
// the path by value, as it may outlive this call.
std::shared_ptr<Texture> AssetReader::ReadPixels(const ContentFile& picture,
                                                 const PictureSettings& settings) {
  std::pair<int, int> size;
  try {
    size = MeasurePicture(_files.PathOf(picture));
  } catch (const std::exception& failure) {
    FailToRead(picture, failure);
  }
  return std::make_shared<Texture>(
      size.first, size.second, [path = _files.PathOf(picture)] { return LoadPicture(path); }, settings.filter,
      settings.wrap);
}

std::shared_ptr<Texture> AssetReader::ReadSvg(const ContentFile& picture, const PictureSettings& settings) {
  try {
    auto texture = std::make_shared<SvgTexture>(picture.name, Svg(_files.Read(picture, largestSvg)),
                                                settings.filter, settings.wrap);
    if (_paintsAhead) {
      View screen = Stage::Get().ScreenView();
      // Screen pixels per unit, divided by picture pixels per unit. With a screen 1080 pixels
      // high, half.y of 5 and 100 pixels per unit, that is 1080 / 10 / 100 = 1.08.
      AddPainting(texture->PaintAhead(screen.pixels.height / (screen.half.y * 2) / settings.pixelsPerUnit));
    }
    return texture;
  } catch (const std::exception& failure) {
    // Said once, of the picture: all that show it stay empty there.
    _faults.push_back({picture.name, "", failure.what(), ""});
    return std::make_shared<Texture>(1, 1, [] { return Pixels{1, 1, {0, 0, 0, 0}}; });
  }
}

void AssetReader::AddPainting(Task<> painting) {
  // Finished paintings are dropped at each addition, so the list doesn't grow with the number of
  // pictures ever painted.
  std::erase_if(_paintings, [](const Task<>& each) { return !each.IsRunning(); });
  _paintings.push_back(std::move(painting));
}

std::shared_ptr<const SpriteAtlas> AssetReader::GetAtlas(std::string_view key) {
  auto atlas = Get(_atlases, ContentKind::Atlas, key, [&](File& reading) {
    auto made = std::make_shared<SpriteAtlas>();
    // Fetched at the first part that has an area, so an atlas made up of other sprites needs no
    // picture of its own.
    Sprite whole;
    for (auto& [name, part] : reading.Read<AtlasFile>().sprites) {
      Sprite sprite = part.other;
      if (part.area != Rect()) {
        if (!whole) whole = GetSprite(key);
        sprite = whole;
        sprite.area = part.area;
        sprite.pivot = part.pivot;
        sprite.pixelsPerUnit = part.pixelsPerUnit;
        sprite.border = part.border;
        const Rect &area = part.area, &all = whole.area;
        // With a picture 256 wide, an area at x = 200 with a width of 64 ends at 264 and is a
        // fault. The sprite is added all the same, so that the other parts stay usable.
        if (area.x < 0 || area.y < 0 || area.x + area.width > all.width ||
            area.y + area.height > all.height) {
          // The order of the two counts: the field comes first, then the part's name inside it.
          FieldReader::At sprites(reading, "sprites"), at(reading, name);
          reading.Fail("this goes beyond the picture");
        }
      }
      sprite.name = name;
      made->sprites.push_back(std::move(sprite));
    }
    // The cache alone would let the atlas die as soon as GetSprite has copied one part out of it,
    // and the next part would read the whole file again. This list holds it strongly.
    return _heldAtlases.emplace_back(std::move(made));
  });
  if (!atlas) Fail("atlas", key, "there is none of that name");
  return atlas;
}

// Null when there is none, so that GetTexture can go on to the pictures; GetTarget turns it into a
// failure.
std::shared_ptr<RenderTarget> AssetReader::FindTarget(std::string_view key) {
  return Get(_targets, ContentKind::Target, key, [](File& reading) {
    auto file = reading.Read<TargetFile>();
    if (!reading.CheckSize(file.size)) file.size = {1, 1};
    return std::make_shared<RenderTarget>(static_cast<int>(file.size.x), static_cast<int>(file.size.y));
  });
}

std::shared_ptr<RenderTarget> AssetReader::GetTarget(std::string_view key) {
  if (auto target = FindTarget(key)) return target;
  Fail("target", key, "there is none of that name");
}

std::shared_ptr<const Texture> AssetReader::GetTexture(std::string_view key) {
  // Targets come first: one that shares its key with a picture hides that picture here.
  if (auto target = FindTarget(key)) return target;
  if (key.starts_with("emoji:") || key.find('#') != key.npos)
    Fail("texture", key, "this is only a part of one: an Image or a SpriteRenderer can show it");
  return GetSprite(key).texture;
}

std::shared_ptr<const Material> AssetReader::GetMaterial(std::string_view key) {
  const Renderer& renderer = Stage::Get().GetRenderer();
  auto material = Get(_materials, ContentKind::Material, key, [&](File& reading) {
    auto file = reading.Read<MaterialFile>();
    // A copy, so the values set below leave the renderer's own material as it was. `like` is
    // looked up in the renderer, not among the content files.
    auto made = std::make_shared<Material>(*renderer.GetMaterial(file.like));
    for (auto [name, value] : file.values.Members()) {
      FieldReader::At values(reading, "values"), at(reading, name);
      try {
        // The form of a value decides its type: "ui/noise" is the key of a texture, "#..." or an
        // array is a color, and the rest is read as a number. A value that fails is noted, and the
        // others are still set.
        if (value.Kind() == JsonKind::Text && !value.View().starts_with('#')) {
          made->Set(name, GetTexture(value.View()));
        } else if (value.IsArray() || value.Kind() == JsonKind::Text) {
          Color color;
          ReadField(color, value, reading);
          made->Set(name, color);
        } else {
          float number = 0;
          ReadField(number, value, reading);
          made->Set(name, number);
        }
      } catch (const std::exception& failure) {
        reading.Fail(failure.what());
      }
    }
    return std::shared_ptr<const Material>(made);
  });
  // A file comes before a material of the same name in the renderer, which is asked only when
  // there is no file.
  if (material) return material;
  try {
    return renderer.GetMaterial(key);
  } catch (const std::out_of_range&) {
    Fail("material", key, "there is none of that name");
  }
}

std::shared_ptr<const Clip> AssetReader::GetClip(std::string_view key) {
  auto clip = Get(_clips, ContentKind::Clip, key,
                  [](File& reading) { return std::make_shared<const Clip>(reading.Read<Clip>()); });
  if (!clip) Fail("clip", key, "there is none of that name");
  return clip;
}

// Checks only that the sound exists and gives back its key; nothing is loaded here.
SoundKey AssetReader::GetSoundKey(std::string_view key) {
  if (!_files.Find(ContentKind::Sound, key) && !_files.Has(ContentKind::Sound, key))
    Fail("sound", key, "there is none of that name");
  return {std::string(key)};
}

// Gives the path alone; the film is neither opened nor cached here.
Film AssetReader::GetFilm(std::string_view key) {
  const ContentFile* file = _files.Find(ContentKind::Film, key);
  if (!file) Fail("film", key, "there is none of that name");
  return {_files.PathOf(*file)};
}

}  // namespace tidewheel
