#pragma once

#include <string_view>

namespace tidewheel {

// What content has under a key, which is the name of a file without its ending.
enum class ContentKind {
  Scene,
  Template,
  Sprite,  // also a picture alone
  Picture,
  Atlas,
  Target,  // a picture for cameras to draw into
  Material,
  Clip,
  Sound,
  Film,
  Data
};

// The ending tells the kind. The first one that fits counts.
struct ContentEnding {
  std::string_view ending;
  ContentKind kind;
};
inline constexpr ContentEnding contentEndings[] = {
    {".scene.json", ContentKind::Scene},   {".template.json", ContentKind::Template},
    {".sprite.json", ContentKind::Sprite}, {".svg", ContentKind::Picture},
    {".png", ContentKind::Picture},        {".jpg", ContentKind::Picture},
    {".jpeg", ContentKind::Picture},       {".atlas.json", ContentKind::Atlas},
    {".target.json", ContentKind::Target}, {".material.json", ContentKind::Material},
    {".clip.json", ContentKind::Clip},     {".ogg", ContentKind::Sound},
    {".wav", ContentKind::Sound},          {".mp4", ContentKind::Film},
    {".json", ContentKind::Data},
};

}  // namespace tidewheel
