#include "cabinet/records/record_store.h"

#include "cabinet/records/deferred_writer.h"
#include "engine/base/log.h"
#include "engine/object/world.h"

namespace tidewheel::cabinet {
namespace {

// Releases the stores that were made in its scene.
class HotFileDBIOReleaser : public Component {
 public:
  static void HotFileDBReg(RecordStore& store) {
    static Ref<HotFileDBIOReleaser> releaser;
    if (!releaser) releaser = World::Get().Make("HotFileDBIOReleaser").Add<HotFileDBIOReleaser>();
    std::erase(releaser->_stores, nullptr);
    releaser->_stores.emplace_back(store);
  }

 private:
  void Quitting() override { ReleaseAll(); }
  void Destroyed() override { ReleaseAll(); }
  void ReleaseAll() {
    PersistentDataCoroWriter::SaveAllRequestImm();  // while their stores can still write
    for (auto& store : std::exchange(_stores, {})) {
      if (store) store->Release();
    }
  }

  std::vector<Ref<RecordStore>> _stores;

  BOOST_DESCRIBE_CLASS(HotFileDBIOReleaser, (Component), (), (), ())
};

// The one that other stores have open, or a new one.
template <class Database>
std::shared_ptr<Database> OpenShared(const std::string& folder, const char* otherwise) {
  static std::weak_ptr<Database> open;
  std::shared_ptr<Database> database = open.lock();
  const std::string& name = RecordStore::DataBaseName;
  if (!database) open = database = std::make_shared<Database>(folder + (name.empty() ? otherwise : name));
  return database;
}

}  // namespace

RecordStore::RecordStore(const std::string& key, const char* column, const SqlValue& first)
    : _table(SqlIdentifier(key)), _file(OpenShared<RecordFile>("", "Fishing.db")) {
  _file->Run("CREATE TABLE IF NOT EXISTS " + _table + "(Val " + column + ");");
  if (_file->Run("SELECT * FROM " + _table).empty())
    _file->Run("INSERT INTO " + _table + " VALUES (?);", {first});
  HotFileDBIOReleaser::HotFileDBReg(*this);
}

RecordStore::RecordStore(const std::string& key, const char* column, uint8_t length)
    : _table(SqlIdentifier(key)),
      _mirror(OpenShared<HotFileDBFRAM_Updater>("Mirrored/", "GameDB.db")),
      _place(_mirror->Reg(key, column, length)) {
  HotFileDBIOReleaser::HotFileDBReg(*this);
}

void RecordStore::Release() {
  _file.reset();
  _mirror.reset();
}

RecordFile& RecordStore::File() const {
  if (!_file && !_mirror) throw std::logic_error("the store of " + _table + " has been released");
  return _mirror ? _mirror->File() : *_file;
}

SqlValue RecordStore::ReadDatabase() const { return File().Run("SELECT Val FROM " + _table).at(0).at(0); }

void RecordStore::Flush(const SqlValue& value) {
  auto write = [&] { File().Run("UPDATE " + _table + " SET Val = ?;", {value}); };
  try {
    _mirror ? _mirror->Flush(_place.address, ToBoardBytes(value, _place.length), write) : write();
  } catch (const std::exception& failure) {
    LogError("RecordStore", "{} is not written: {}", _table, failure.what());
  }
}

std::optional<Bytes> RecordStore::ReadBoard(size_t length) const {
  return _mirror && length == _place.length ? _mirror->Read(_place) : std::nullopt;
}

void RecordStore::WriteBoard(const SqlValue& value) {
  if (_mirror) _mirror->Write(_place.address, ToBoardBytes(value, _place.length));
}

}  // namespace tidewheel::cabinet
