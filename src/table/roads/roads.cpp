#include "table/roads/roads.h"

#include <set>

#include "engine/base/log.h"
#include "engine/object/world.h"

namespace tidewheel::table {
namespace {

template <class Sprites, class Type>
void ShowPictureOf(Image& image, const Sprites& sprites, Type type) {
  auto found = std::ranges::find(sprites, type, &Sprites::value_type::type);
  if (found == sprites.end()) return LogError("RoadCell", "no picture for {}", static_cast<int>(type));
  image.SetSprite(found->sprite);
  image.GetObject().SetActive(true);
}

}  // namespace

RoadData::RoadData(net::EventHandleMethodMap& events) {
  auto set = [this](const Json& event) {
    _wins.Clear();
    _pairs.Clear();
    for (Json code : event["data"]) AddRoadData(FromJson<int>(code));
  };
  auto add = [this](const Json& event) {
    if (event["results"] == Json(_wins.Current().size())) return;  // a sync has brought it already
    AddRoadData(FromJson<int>(Needed(event, "data")));
  };
  events.Register("set_baccarat_road_data", {*this, set});
  events.Register("add_baccarat_road_data", {*this, add});
}

void RoadData::AddRoadData(int code) {
  const RoundResult result(code);
  _wins.Add(result.win);
  _pairs.Add(result.pairs);
}

std::vector<RoadMark> LayOutBeads(const std::vector<BaccaratWinType>& wins) {
  std::vector<RoadMark> marks;
  for (int i = 0; i < std::ssize(wins); ++i) marks.push_back({i / roadRows, i % roadRows, marks.size()});
  return marks;
}

std::vector<RoadMark> LayOutRuns(const std::vector<BaccaratWinType>& wins) {
  std::vector<RoadMark> marks;
  std::set<std::pair<int, int>> taken;
  int runColumn = -1;
  for (size_t i = 0; i < wins.size(); ++i) {
    if (wins[i] == BaccaratWinType::Tie) {
      if (!marks.empty()) marks.back().isTied = true;
      continue;
    }
    RoadMark mark{.result = i};
    if (marks.empty() || wins[marks.back().result] != wins[i]) {
      do ++runColumn;
      while (taken.contains({runColumn, 0}));
      mark.column = runColumn;
    } else {
      const RoadMark& last = marks.back();
      const bool goesDown =
          last.column == runColumn && last.row + 1 < roadRows && !taken.contains({last.column, last.row + 1});
      mark.column = last.column + !goesDown;
      mark.row = last.row + goesDown;
    }
    taken.emplace(mark.column, mark.row);
    marks.push_back(mark);
  }
  return marks;
}

void RoadCell::Set(BaccaratWinType winType, BaccaratPairType pairType, bool isTied) {
  Reset();
  ShowPictureOf(*win, winTypeSprites, winType);
  if (pairType != BaccaratPairType::NoPair) ShowPictureOf(*pair, pairTypeSprites, pairType);
  tie->SetActive(isTied);
}

void RoadCell::Reset() {
  for (Object* part : {&win->GetObject(), &pair->GetObject(), tie.Get()}) part->SetActive(false);
}

void Road::Started() {
  const Rect box = GetObject().LocalRect();
  const Vector2 step{box.width / static_cast<float>(visibleColumns), box.height / roadRows};
  for (int i = 0; i < visibleColumns * roadRows; ++i) {
    RoadCell& made = World::Get().Copy(*cell, &GetObject());
    const Vector2 place{static_cast<float>(i / roadRows) + 0.5f, -static_cast<float>(i % roadRows) - 0.5f};
    made.GetObject().SetLocalPosition(Vector2{box.x, box.y + box.height} + place * step);
    _cells.emplace_back(&made);
  }
  _data->PairData().Changes().Subscribe([this] { _hasChanged = true; }).EndWith(*this);
}

void Road::LateUpdate() {
  if (!std::exchange(_hasChanged, false)) return;
  const std::vector<RoadMark> marks = LayOut(_data->WinData().Current());
  int first = 0;
  for (const RoadMark& mark : marks) first = std::max(first, mark.column + 1 - visibleColumns);
  for (const Ref<RoadCell>& each : _cells) each->Reset();
  for (const RoadMark& mark : marks) {
    if (mark.column < first) continue;
    _cells[(mark.column - first) * roadRows + mark.row]->Set(
        _data->WinData().Current()[mark.result], _data->PairData().Current()[mark.result], mark.isTied);
  }
}

}  // namespace tidewheel::table
