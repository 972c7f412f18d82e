#pragma once

#include "engine/content/asset_reader.h"
#include "engine/object/scene_reader.h"
#include "engine/object/world.h"
#include "engine/stream/observable_list.h"

namespace tidewheel {

// Reads what is here of the content when somebody first asks for it, and keeps it while somebody needs it.
// Whatever is wrong in a file ends no more than that part of it, and is among the faults.
class ContentReader : private ISceneSource {
 public:
  ContentReader(const Types& types, ContentFiles& files) : _files(files), _scenes(types, *this, _newFaults) {}

  // These throw a std::runtime_error that says why there is nothing to be had.
  //
  // The tree of a template stays as long as this is kept, or something lives that was made of it, or of what
  // refers to it.
  std::shared_ptr<Object> GetTemplate(std::string_view key);
  // The tree of a scene is read anew each time; the caller loads or releases it.
  Object& ReadScene(std::string_view key);
  // See AssetReader.
  void GetAsset(TypeMark type, std::string_view key, void* asset);
  Json GetData(std::string_view key);
  std::string GetSound(std::string_view key);

  AssetReader& Assets() { return _assets; }
  void ReleaseUnused();

  // As the files were when they were read last.
  const ObservableList<ContentFault>& Faults() const { return _faults; }

 private:
  Object* FindTemplate(std::string_view key) override;
  std::string ReadAsset(TypeMark type, const Json& value, void* asset) override;

  template <class Read>
  auto ReadWhole(std::string_view what, ContentKind kind, std::string_view key, const Read& read);
  Object& ReadTree(ContentFile& file);
  void DropChanged();
  void PublishFaults();
  std::string TextOf(std::string_view file) const;

  ContentFiles& _files;
  std::vector<ContentFault> _newFaults;
  AssetReader _assets{_files, _newFaults};
  SceneReader _scenes;
  std::unordered_map<const ContentFile*, std::shared_ptr<Object>> _templates;
  std::set<const ContentFile*> _underWay;  // trees that are being read
  ObservableList<ContentFault> _faults;
};

}  // namespace tidewheel
