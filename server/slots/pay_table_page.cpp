/*
 * Answers a GET for a game's pay table with one HTML page, built as a string from the casino's
 * data. GetPayTable looks up the wording by language and the game by name, then hands the game's
 * "machine" to RulesOf. That joins fragments of markup from the other helpers, in the order in
 * which the page shows them.
 */
#include <fmt/core.h>

#include <cctype>

#include "server/base/features.h"

// The web page that says how a game pays. Its words are those of content/server/pay_table.json.
namespace tidewheel::server {
namespace {

constexpr const char* payTableStyle =
    "body{margin:auto;max-width:40em;padding:1em;font:18px/1.5 sans-serif;background:#1d0d30;color:#fff4dc}"
    "h1,h2,th{color:#ffd257}table{width:100%;border-collapse:collapse}"
    "td,th{padding:.4em;text-align:right;border-bottom:1px solid #fff2}td:first-child{text-align:left}"
    "svg{width:6em;margin:.3em;background:#fff1;border-radius:6px}";

// "lucky_harbor" reads "Lucky Harbor". Nothing is left of it that a page would take for a tag.
std::string Caption(std::string_view name) {
  std::string caption;
  // `c` is unsigned because std::isalnum is undefined for negative values. Bytes from 0x80 up pass
  // unchanged, which keeps UTF-8 letters whole; other signs become spaces, so "a<b" reads "A B".
  for (unsigned char c : name) {
    bool isFirst = caption.empty() || caption.back() == ' ';
    caption += static_cast<char>(c >= 0x80 ? c : !std::isalnum(c) ? ' ' : isFirst ? std::toupper(c) : c);
  }
  return caption;
}

std::string Sentence(const Json& words, const char* name, const std::string& first,
                     const std::string& second = {}) {
  // The pattern comes from data, hence fmt::runtime. It may leave an argument out, but asking for
  // a third makes fmt throw.
  return "<p>" + fmt::format(fmt::runtime(words[name].Text()), first, second) + "</p>";
}

// A row for each symbol; a column for each number of them that pays at all.
std::string PaysTable(const Json& pays) {
  // The index into `amounts` is the number of symbols: [0,0,0,5,20] gives the columns 3 and 4. If
  // nothing pays, `fewest` stays above `most` and the loops below add no column.
  size_t fewest = SIZE_MAX, most = 0;
  for (auto [symbol, amounts] : pays.Members()) {
    for (size_t count = 0; count < amounts.Size(); ++count) {
      if (amounts[count] == Json(0)) continue;
      fewest = std::min(fewest, count);
      most = std::max(most, count);
    }
  }
  std::string table = "<table><tr><th>";
  for (size_t count = fewest; count <= most; ++count) table += fmt::format("<th>{} ×", count);
  for (auto [symbol, amounts] : pays.Members()) {
    table += "<tr><td>" + Caption(symbol);
    for (size_t count = fewest; count <= most; ++count) table += "<td>" + amounts[count].Text();
  }
  return table + "</table>";
}

// `line` has the row on each reel, 0 being the lowest.
std::string LinePicture(std::string_view line, int64_t rows) {
  std::string points;
  // SVG counts y downwards, so the row is taken from `rows`: with 3 rows, "012" becomes the points
  // 1,3 2,2 3,1.
  for (size_t reel = 0; reel < line.size(); ++reel)
    points += fmt::format("{},{} ", reel + 1, rows - (line[reel] - '0'));
  return fmt::format(
      R"(<svg viewBox="0 0 {} {}"><polyline points="{}" fill="none" stroke="#ffd257" stroke-width=".2"/></svg>)",
      line.size() + 1, rows + 1, points);
}

std::string RulesOf(const Json& machine, const Json& words) {
  const Json lines = machine["lines"], freeSpins = machine["free_spins"];
  if (machine["pays"].IsNone() || lines.IsNone()) return "<p>" + words["unknown"].Text() + "</p>";
  std::string page = Sentence(words, "pays", std::to_string(lines.Size())) + PaysTable(machine["pays"]);
  if (!machine["wild"].IsNone()) page += Sentence(words, "wild", Caption(machine["wild"].Text()));
  for (size_t count = 0; count < freeSpins.Size(); ++count) {
    if (freeSpins[count] == Json(0)) continue;
    page += Sentence(words, "free_spins", fmt::format("{} × {}", count, Caption(machine["scatter"].Text())),
                     freeSpins[count].Text());
  }
  if (!machine["free_multiplier"].IsNone())
    page += Sentence(words, "free_multiplier", machine["free_multiplier"].Text());
  page += "<h2>" + words["lines"].Text() + "</h2>";
  for (const Json& line : lines)
    page += LinePicture(line.Text(), machine["rows"].IsNone() ? 3 : machine["rows"].Integer());
  return page;
}

Answer GetPayTable(Casino& casino, const Call& call) {
  const std::string language = call.Part(0), name = call.Part(2);
  const Json words = casino.data["pay_table"][language], game = casino.data["games"][name];
  // `language` goes into the markup as it came, so this check must stay ahead of the page: what
  // gets past it is a key of pay_table.
  if (words.IsNone() || game.IsNone()) throw Refusal(404, "there is no such page");
  // The style is an argument because fmt would read its braces as placeholders if it stood in the
  // pattern.
  return Answer::Page(fmt::format(
      R"(<!doctype html><html lang="{0}"><meta charset="utf-8"><meta name="viewport" content="width=device-width">)"
      "<title>{1}</title><style>{2}</style><h1>{1}</h1><h2>{3}</h2>{4}</html>",
      language, Caption(name), payTableStyle, words["title"].Text(), RulesOf(game["machine"], words)));
}

}  // namespace

void AddPayTablePage(Features& features) { features.Add("GET /*/tutorials/*", GetPayTable); }

}  // namespace tidewheel::server
