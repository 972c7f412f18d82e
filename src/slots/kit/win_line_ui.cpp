/*
 * Draws win lines across the reels and shows them all at once or in turn. Init has to come first,
 * as it brings the patterns and the layout. Each show gets a group of lines from GetLines or
 * GenerateLines, then runs it as a tween sequence tagged with this component, by which StopShow
 * finds it. Lines made in advance are hidden and used again, while the others are destroyed when
 * their show ends.
 */
#include "slots/kit/win_line_ui.h"

#include "engine/base/random.h"
#include "engine/object/world.h"
#include "engine/tween/tweens.h"
#include "engine/ui/sorted.h"

namespace tidewheel::legacy {
namespace {

constexpr uint32_t linePalette[] = {0xffff00, 0x66ffae, 0xcf33cc, 0xff0000, 0xa1cf00, 0xff6666,
                                    0xccff00, 0x008800, 0xc3ffba, 0x00ff88, 0x00c300, 0xff9cff,
                                    0xffb9b9, 0xff3400, 0x85ff69, 0xffbb00, 0x00cc9c, 0x00fff8,
                                    0xff33cc, 0xff66c8, 0xe7ff78, 0x008282, 0x66d5ff, 0xff6600};

// That which is given for the line, or else one of the palette.
Color ColorOfLine(const WinLineUI::Colors& given, size_t line, size_t inPalette) {
  if (line < given.size()) return given[line];
  // Past the end the palette begins again, so 24 takes the first colour.
  uint32_t rgb = linePalette[inPalette % std::size(linePalette)];
  // The shift binds before the mask: 0xff6600 gives 1, 102 / 255 = 0.4 and 0.
  auto channel = [rgb](int shift) { return static_cast<float>(rgb >> shift & 255) / 255; };
  return {channel(16), channel(8), channel(0)};
}

void HideLine(const Ref<Line>& line) {
  if (line) line->GetObject().SetActive(false);
}

void LightLine(const Ref<Line>& line, Color color) {
  HideLine(line);  // so that its clip begins anew
  line->SetColor(color);
  line->GetObject().SetActive(true);
}

}  // namespace

void WinLineUI::Init(Setup setup) {
  // Before the lines go, so that no step of a running show lights one that is destroyed here.
  StopShow();
  for (auto& [id, line] : std::exchange(_preGeneratedLines, {})) line->GetObject().Destroy();
  _setup = std::move(setup);
  if (!_setup.ifPreGenerate) return;
  // They have no points yet: GetLines draws them, since their offset depends on their place in the
  // group.
  for (auto& [id, pattern] : _setup.patterns) _preGeneratedLines[id] = GenerateLine();
}

Line& WinLineUI::GenerateLine() {
  Line& line = World::Get().Copy(*_linePrefab, &GetObject());
  HideLine(line);
  line.SetWidth(line.GetWidth() * LineWidth);
  if (auto* sorted = line.GetObject().Get<Sorted>()) {
    sorted->SetLayer(_setup.sortingLayer);
    sorted->SetOrder(_setup.sortingOrder);
  }
  return line;
}

// The lines of a group are moved apart, each towards a corner of its cells.
void WinLineUI::Draw(Line& line, const Pattern& pattern, size_t index, size_t count) const {
  constexpr Vector2 corners[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
  const IPlayLayout& layout = *_setup.playLayout;
  float share = static_cast<float>(index) / static_cast<float>(count);
  // Neighbours get distances far from each other: with five lines these are 0, 4/5, 3/5, 2/5 and
  // 1/5.
  float far = static_cast<float>(4 * index % count) / static_cast<float>(count);
  Vector3 offset = layout.GridSize() * corners[index % 4] * (_lineOffsetTolerance * far);
  offset.z = ZSpace * share;

  std::vector<Vector3> points;
  for (int reel = 0; reel < std::ssize(pattern); ++reel)
    points.push_back(Vector3(layout.GetPos(reel, pattern[reel])) + offset);
  if (!points.empty()) {
    auto edge = [&](Vector3 cell, float side) {
      // Takes the sideways offset out again, so that the lines of a group end at the same x: a
      // cell at 100 that is 40 wide ends at 120. The height keeps its offset.
      return Vector3(cell.x - offset.x + side * layout.GridSize().x / 2, cell.y);
    };
    points.push_back(edge(points.back(), 1));
    points.insert(points.begin(), edge(points.front(), -1));
  }
  line.SetPoints(std::move(points));
}

WinLineUI::Group WinLineUI::GetLines(const std::vector<int>& patternIds, const Colors& colors) {
  std::vector<Pattern> patterns;
  Colors own;
  for (int id : patternIds) {
    // An unknown ID throws here, before a line is made or redrawn.
    patterns.push_back(_setup.patterns.at(id));
    // A given colour goes by the place in the list, but one of the palette by the ID, so a pattern
    // keeps its colour whatever wins beside it.
    own.push_back(ColorOfLine(colors, own.size(), id));
  }
  if (!_setup.ifPreGenerate) return GenerateLines(patterns, own);
  Group group;
  for (size_t i = 0; i < patterns.size(); ++i) {
    // An ID that comes twice gets the same line twice, and the later Draw decides its points.
    group.push_back({_preGeneratedLines.at(patternIds[i]), own[i], true});
    Draw(*group.back().line, patterns[i], i, patterns.size());
  }
  return group;
}

WinLineUI::Group WinLineUI::GenerateLines(const std::vector<Pattern>& patterns, const Colors& colors) {
  Group group;
  for (size_t i = 0; i < patterns.size(); ++i) {
    group.push_back({GenerateLine(), ColorOfLine(colors, i, i)});
    Draw(*group.back().line, patterns[i], i, patterns.size());
  }
  return group;
}

// However it ends, it takes its lines away.
TweenSequence WinLineUI::BeginShow(const Group& group) {
  // The group is copied in, because this runs long after the caller's has gone.
  auto end = [group] {
    for (const Shown& each : group) {
      HideLine(each.line);
      if (each.line && !each.isKept) each.line->GetObject().Destroy();
    }
  };
  // Both endings need the clean-up: a show that runs out completes, and one that StopShow ends is
  // killed.
  return MakeSequence().SetTag(*this).OnComplete({*this, end}).OnKill({*this, end});
}

void WinLineUI::ShowOnce(const Group& group) {
  for (const Shown& each : group) LightLine(each.line, each.color);
  BeginShow(group).Wait(ShowInterval);
}

void WinLineUI::Iterate(const Group& group, int cycles) {
  // Otherwise an endless show would go on with nothing to light.
  if (group.empty()) return;
  TweenSequence cycle = BeginShow(group).SetLoops(cycles);
  auto light = [&](const Shown& shown) {
    return cycle.Append({*this, [shown] { LightLine(shown.line, shown.color); }});
  };
  auto hide = [&](const Shown& shown) { cycle.Append({*this, [shown] { HideLine(shown.line); }}); };
  // The lines come out one by one and stay lit, go dark together, then each is lit alone. Three
  // lines take four times CameOutInterval and three times ShowInterval for a cycle.
  for (const Shown& each : group) light(each).Wait(CameOutInterval);
  for (const Shown& each : group) hide(each);
  cycle.Wait(CameOutInterval);
  for (const Shown& each : group) {
    light(each).Wait(ShowInterval);
    hide(each);
  }
}

void WinLineUI::Show(int patternId, std::optional<Color> color) {
  ShowOnce(GetLines({patternId}, color ? Colors{*color} : Colors()));
}

void WinLineUI::Show(const Pattern& pattern, std::optional<Color> color) {
  // A bare pattern has no ID to choose by. The modulo in ColorOfLine keeps the number within the
  // palette.
  if (!color) color = ColorOfLine({}, 0, Random::Int(0, std::ssize(linePalette)));
  ShowOnce(GenerateLines({pattern}, {*color}));
}

void WinLineUI::ShowAllOnce(const std::vector<int>& patternIds, const Colors& colors) {
  ShowOnce(GetLines(patternIds, colors));
}

void WinLineUI::ShowAllOnce(const std::vector<Pattern>& patterns, const Colors& colors) {
  ShowOnce(GenerateLines(patterns, colors));
}

void WinLineUI::ShowAllAndIterate(const std::vector<int>& patternIds, const Colors& colors) {
  // Goes on until StopShow or Init ends it.
  Iterate(GetLines(patternIds, colors), Tween::endless);
}

void WinLineUI::ShowAllAndIterate(const std::vector<Pattern>& patterns, const Colors& colors) {
  // Patterns without IDs go through a single cycle, after which their lines are destroyed.
  Iterate(GenerateLines(patterns, colors), 1);
}

void WinLineUI::StopShow() { Tweens::Kill(*this); }

}  // namespace tidewheel::legacy
