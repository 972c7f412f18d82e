#pragma once

#include <map>
#include <optional>

#include "engine/tween/sequence.h"
#include "engine/ui/graphics/line.h"
#include "slots/kit/cell_grid.h"

namespace tidewheel::legacy {

// Draws pay lines over the reels: from the left edge of the first, through the middle of a cell on each, to
// the right edge of the last. Several shows may run at once.
class WinLineUI : public Component {
 public:
  using Pattern = std::vector<int>;  // the row on each reel
  using Colors = std::vector<Color>;

  struct Setup {
    std::shared_ptr<const IPlayLayout> playLayout;  // in the coordinates of its object
    std::map<int, Pattern> patterns{};              // by id
    std::string sortingLayer = "Default";           // for lines that have a place of their own in that order
    int sortingOrder = 0;
    bool ifPreGenerate = false;  // the lines of the patterns are made once, and kept
  };
  void Init(Setup setup);
  void SetLineOffsetTolerance(float part) { _lineOffsetTolerance = std::clamp(part, 0.f, 1.f); }

  // Each show is for the ShowInterval. Without colours, an id has its own; an unknown one throws
  // std::out_of_range.
  void Show(int patternId, std::optional<Color> color = {});
  void Show(const Pattern& pattern, std::optional<Color> color = {});
  void ShowAllOnce(const std::vector<int>& patternIds, const Colors& colors = {});
  void ShowAllOnce(const std::vector<Pattern>& patterns, const Colors& colors = {});
  // The lines come out one after another, all go, and each is shown alone: by their ids over and over, else
  // once.
  void ShowAllAndIterate(const std::vector<int>& patternIds, const Colors& colors = {});
  void ShowAllAndIterate(const std::vector<Pattern>& patterns, const Colors& colors = {});
  // Of all shows.
  void StopShow();

  float CameOutInterval = 0.5f, ShowInterval = 1;  // seconds
  float LineWidth = 1;                             // against that of the template
  float ZSpace = 0;                                // how deep the lines of a group lie behind each other

 private:
  struct Shown {
    Ref<Line> line;
    Color color;
    bool isKept = false;
  };
  using Group = std::vector<Shown>;

  void Disabled() override { StopShow(); }
  Line& GenerateLine();
  void Draw(Line& line, const Pattern& pattern, size_t index, size_t count) const;
  Group GetLines(const std::vector<int>& patternIds, const Colors& colors);
  Group GenerateLines(const std::vector<Pattern>& patterns, const Colors& colors);
  TweenSequence BeginShow(const Group& group);
  void ShowOnce(const Group& group);
  void Iterate(const Group& group, int cycles);

  Ref<Line> _linePrefab;           // hidden; an Animator on it plays each time when it is shown
  float _lineOffsetTolerance = 0;  // how far the lines of a group lie apart, as a part of a cell

  Setup _setup;
  std::map<int, Ref<Line>> _preGeneratedLines;

  BOOST_DESCRIBE_CLASS(WinLineUI, (Component), (StopShow, CameOutInterval, ShowInterval, LineWidth, ZSpace),
                       (), (_linePrefab, _lineOffsetTolerance))
};

}  // namespace tidewheel::legacy
