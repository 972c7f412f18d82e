/*
 * Reads the files of a content folder with the game's own reader and reports what goes wrong.
 * RunCheck builds the world and stage that reading needs, CheckContent splits the names into the
 * folder's own part and one for each offered folder, and a Checker goes through each part.
 * Exceptions and the faults that the reader gathers are merged into one sorted list. The index is
 * written just when no part has a fault.
 */
#include "engine/content/check.h"

#include <algorithm>
#include <filesystem>
#include <iostream>
#include <map>
#include <tuple>

#include "engine/animate/clip.h"
#include "engine/content/content_reader.h"
#include "engine/content/svg.h"
#include "engine/draw/pictures.h"
#include "engine/platform/hash.h"
#include "engine/ui/stage.h"

namespace tidewheel {
namespace {

constexpr size_t mostObjects = 100'000;  // that are kept for the next files
constexpr std::string_view offered = "/offered/";

void CheckSvg(const Svg& svg) {
  constexpr float side = 96;  // in pixels: enough to tell, and quick
  // The longer side becomes 96 pixels: a picture of 200 by 100 is painted at a scale of 0.48, so
  // about 96 by 48. One byte other than 0 is enough to pass.
  Pixels picture = svg.Paint(side / static_cast<float>(std::max(svg.Width(), svg.Height())));
  if (std::ranges::all_of(picture.rgba, [](uint8_t part) { return part == 0; }))
    throw std::runtime_error("the picture comes out empty");
}

// The last folder is the one whose names are checked, and pictures, sounds and films are read
// directly from it. It is copied before the list is moved into the files, which holds because
// _folder is declared first.
class Checker {
 public:
  // The names are those of the files to read, in any of the folders.
  Checker(std::vector<Folder> folders, std::vector<std::string> names, const Types& types)
      : _folder(folders.back()),
        _files(std::move(folders)),
        _reader(types, _files),
        _names(std::move(names)) {}

  // All that is wrong, by file and line.
  std::vector<ContentFault> Check() {
    std::vector<ContentFault> faults;
    for (const std::string& name : _names) {
      // A file that throws becomes a fault of its own, and the next ones are still read.
      try {
        Read(name);
      } catch (const std::exception& failure) {
        faults.push_back({name, "", failure.what(), ""});
      }
      // What was read stays for later files that need it too, until there are more than 100,000
      // objects.
      if (World::Get().ObjectCount() > mostObjects) _reader.ReleaseUnused();
    }
    // What is wrong inside of a file says more than that it can't be read.
    const std::vector<ContentFault>& inside = _reader.Faults().Current();
    std::erase_if(faults, [&](const ContentFault& fault) {
      return std::ranges::find(inside, fault.file, &ContentFault::file) != inside.end();
    });
    // Reading a file also reads what it needs, perhaps from another part. Faults in those are left
    // out here, because the check of their own part reports them.
    std::ranges::copy_if(inside, std::back_inserter(faults), [this](const ContentFault& fault) {
      return std::ranges::find(_names, fault.file) != _names.end();
    });
    std::ranges::stable_sort(faults, {},
                             [](const ContentFault& fault) { return std::tie(fault.file, fault.line); });
    return faults;
  }

 private:
  void Read(const std::string& name) {
    // The order of the endings decides: "a.scene.json" also ends with ".json", but is found as a
    // scene first. A file with no known ending is passed over without a fault.
    auto ending = std::ranges::find_if(
        contentEndings, [&](const ContentEnding& each) { return name.ends_with(each.ending); });
    if (ending == std::end(contentEndings)) return;
    std::string key = name.substr(0, name.size() - ending->ending.size());
    switch (ending->kind) {
      case ContentKind::Scene:
        // The tree was not loaded into the world as a scene, so it is given back at once.
        return World::Get().Release(_reader.ReadScene(key));
      case ContentKind::Template:
        return void(_reader.GetTemplate(key));
      case ContentKind::Sprite:
        return Read<Sprite>(key);
      case ContentKind::Atlas:
        return Read<std::shared_ptr<const SpriteAtlas>>(key);
      case ContentKind::Target:
        return Read<std::shared_ptr<RenderTarget>>(key);
      case ContentKind::Material:
        return Read<std::shared_ptr<const Material>>(key);
      case ContentKind::Clip:
        return Read<std::shared_ptr<const Clip>>(key);
      case ContentKind::Picture:
        if (name.ends_with(".svg")) return CheckSvg(Svg(*_folder.Read(name)));
        return void(DecodePicture(*_folder.Read(name)));
      case ContentKind::Sound: {
        std::string bytes = *_folder.Read(name);
        // Just the first four bytes are looked at; the sound itself is not decoded.
        if (!bytes.starts_with("OggS") && !bytes.starts_with("RIFF"))
          throw std::runtime_error("this is neither an OGG nor a WAV sound");
        return;
      }
      case ContentKind::Film:
        // An MP4 file begins with the four bytes of a box size, and the type "ftyp" follows at
        // position 4.
        if (_folder.Read(name)->find("ftyp") != 4) throw std::runtime_error("this is no MP4 film");
        return;
      case ContentKind::Data:
        return void(_reader.GetData(key));
    }
  }
  template <class T>
  void Read(const std::string& key) {
    // The asset is dropped again, since reading it is the test. T must be the very type that the
    // mark stands for, because the reader fills it through an untyped pointer.
    T asset{};
    _reader.GetAsset(&typeMark<T>, key, &asset);
  }

  Folder _folder;
  ContentFiles _files;
  ContentReader _reader;
  std::vector<std::string> _names;
};

}  // namespace

int CheckContent(const std::string& folder, const Types& types, bool writeIndex, std::ostream& out) {
  Folder content(folder);
  std::vector<std::string> all = ContentIndex::NamesIn(content);
  std::map<std::string, std::vector<std::string>> parts;  // by the folder that their names begin in
  for (const std::string& name : all) {
    // The slash in front lets a folder at the very top match too. For "shop/offered/ui/coin.svg"
    // the match is at 5, so start is 5 + 9 - 1 = 13: the place is "shop/offered/" and the name
    // within it "ui/coin.svg". Names outside of such folders get the empty place.
    size_t at = ("/" + name).find(offered);
    size_t start = at == name.npos ? 0 : at + offered.size() - 1;
    parts[name.substr(0, start)].push_back(name.substr(start));
  }
  int faults = 0;
  for (auto& [place, names] : parts) {
    // The whole content comes first, so what offered files refer to is looked for there before
    // their own folder.
    std::vector<Folder> folders{content};
    if (!place.empty()) folders.push_back(content.Within(place));
    for (const ContentFault& fault : Checker(folders, names, types).Check()) {
      out << folder << '/' << place << fault.Text() << '\n';
      ++faults;
    }
  }
  out << all.size() << " files, " << faults << " faults\n";
  if (writeIndex && faults == 0) {
    std::string text = ContentIndex::Of(content).Write();
    content.Write(ContentIndex::name, text);
    // The hash is of the very text that was written, and follows it, so that a new hash is not
    // there before its index.
    content.Write(ContentIndex::hashName, HashOf(text));
  }
  return faults;
}

int RunCheck(int count, char** arguments, void (*addTypes)(Types& types)) {
  std::vector<std::string> given(arguments + 1, arguments + count);
  // The option can stand before or after the folder; once it is taken out, exactly one argument
  // must be left.
  bool writeIndex = std::erase(given, "--index") > 0;
  if (given.size() != 1 || !std::filesystem::is_directory(given[0])) {
    std::cerr << "tidewheel_check FOLDER [--index]\n\n"
                 "Reads all content in the folder and prints what is wrong. With --index, and when nothing "
                 "is, it also\n"
                 "writes the index by which the game downloads content from there.\n";
    return 2;
  }
  try {
    // Later objects are built from earlier ones and are destroyed before them, so this order must
    // stay.
    Loop loop;
    Container app;
    World world(loop, app);
    Display display({.window = false});
    FontSet fonts;
    Stage stage(loop, world, display, fonts);
    Types types;
    addTypes(types);
    // The number of faults becomes 0 or 1, so that two faults aren't taken for the 2 of a failed
    // check.
    return CheckContent(given[0], types, writeIndex, std::cout) > 0;
  } catch (const std::exception& failure) {
    std::cerr << "The content can't be checked: " << failure.what() << '\n';
    return 2;
  }
}

}  // namespace tidewheel
