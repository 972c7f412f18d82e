#pragma once

#include <unordered_map>

#include "engine/content/content_files.h"
#include "engine/content/sound_key.h"
#include "engine/object/content_fault.h"
#include "engine/ui/assets.h"
#include "engine/ui/film.h"

namespace tidewheel {

struct Clip;
struct PictureSettings;

// Makes what scenes name by key beside templates: pictures, atlases, materials. Each is there once for all
// who use it, and goes with the last of them. Pictures are decoded, or painted, when they first show.
//
//   "ui/coin"      ui/coin.sprite.json: a picture to be drawn (see shape.h), or {"border": [8, 8, 8, 8], …}
//                  for the picture beside it, which can also stand alone: ui/coin.svg, .png or .jpg. The
//                  units of an SVG picture count as its pixels
//   "icons#coin"   out of icons.atlas.json: {"sprites": {"coin": [0, 0, 64, 64], "bell": "emoji:🔔"}}
//   "emoji:🍒"
//
// A material is one of the renderer's, or {"like": "add", "values": {"amount": 0.5, "noise": "fx/noise"}} in
// a .material.json. A picture for cameras to draw into is {"size": [512, 512]} in a .target.json. What
// animators play is in a .clip.json (see clip.h), and a film an .mp4 file.
class AssetReader {
 public:
  // What is wrong within the files is added to the faults.
  AssetReader(ContentFiles& files, std::vector<ContentFault>& faults) : _files(files), _faults(faults) {}

  // Fills an asset of this type. Says what is wrong with the key, or nothing.
  std::string Read(TypeMark type, std::string_view key, void* asset);

  // The content of a JSON file. A damaged one is a fault, and throws.
  Json ReadJson(const ContentFile& file);

  // From now on, SVG pictures and drawn shapes are painted on workers as soon as they are read.
  void PaintAhead() { _paintsAhead = true; }
  // Of those that were read since the last time.
  std::vector<Task<>> TakePaintings() { return std::exchange(_paintings, {}); }

  // Atlases stay until this is called, since many sprites are taken out of them one by one.
  void ReleaseUnused() { _heldAtlases.clear(); }
  // All is read anew from now on.
  void Forget();

 private:
  class File;
  template <class T>
  struct Known {
    ContentFile* file = nullptr;
    std::weak_ptr<T> asset;
  };
  template <class T>
  using Cache = std::unordered_map<std::string, Known<T>>;
  struct KnownSprite {
    ContentFile* file = nullptr;
    Sprite sprite;  // without its texture
    std::weak_ptr<Texture> texture;
  };

  template <class T, class Make>
  std::shared_ptr<T> Get(Cache<T>& cache, ContentKind kind, std::string_view key, const Make& make);
  [[noreturn]] void FailToRead(const ContentFile& file, const std::exception& failure);
  Sprite GetSprite(std::string_view key);
  Sprite ReadSprite(std::string_view key, ContentFile& file);
  Sprite MakeSprite(const ContentFile& picture, const PictureSettings& settings);
  std::shared_ptr<Texture> ReadPixels(const ContentFile& picture, const PictureSettings& settings);
  std::shared_ptr<Texture> ReadSvg(const ContentFile& picture, const PictureSettings& settings);
  void AddPainting(Task<> painting);
  std::shared_ptr<const SpriteAtlas> GetAtlas(std::string_view key);
  std::shared_ptr<const Texture> GetTexture(std::string_view key);
  std::shared_ptr<RenderTarget> FindTarget(std::string_view key);
  std::shared_ptr<RenderTarget> GetTarget(std::string_view key);
  std::shared_ptr<const Material> GetMaterial(std::string_view key);
  std::shared_ptr<const Clip> GetClip(std::string_view key);
  SoundKey GetSoundKey(std::string_view key);
  Film GetFilm(std::string_view key);

  ContentFiles& _files;
  std::vector<ContentFault>& _faults;
  std::unordered_map<std::string, KnownSprite> _sprites;
  Cache<const SpriteAtlas> _atlases;
  std::vector<std::shared_ptr<const SpriteAtlas>> _heldAtlases;
  Cache<RenderTarget> _targets;
  Cache<const Material> _materials;
  Cache<const Clip> _clips;
  bool _paintsAhead = false;
  std::vector<Task<>> _paintings;
};

}  // namespace tidewheel
