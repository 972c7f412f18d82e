#pragma once

#include <optional>
#include <string_view>

// What a symbol's name says besides which one it is: "wild_2" is the third cell, from below, of a tall
// symbol; "big[2x3]" covers two rows and three columns.
namespace tidewheel::slots {

struct SymbolArea {
  int rowSpan = 1, colSpan = 1;
  friend bool operator==(const SymbolArea&, const SymbolArea&) = default;
};

// Without the cell: the name of its template.
std::string_view TrimName(std::string_view name);
// Which cell it names, from 0; -1 when that is no number.
int ParseSymbolOffset(std::string_view name);
// Where the symbol begins, when this cell of it lies on the row.
inline int GetFirstRow(int row, std::string_view name) { return row - ParseSymbolOffset(name); }
// None when the name doesn't say what it covers.
std::optional<SymbolArea> ParseArea(std::string_view name);

}  // namespace tidewheel::slots
