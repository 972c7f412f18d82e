#include "fishing/table/config_setter.h"

#include <cmath>
#include <pugixml.hpp>

#include "core/data/cipher.h"
#include "core/text/text_length.h"
#include "engine/base/log.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {
namespace {

template <class T>
std::optional<T> NumberIn(pugi::xml_node element, const char* attribute) {
  std::string_view text = core::TrimWhiteSpace(element.attribute(attribute).value());
  if (text.starts_with('+')) text.remove_prefix(1);
  T number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return {};
  return number;
}

void ApplyConfigElement(pugi::xml_node element, GainAdjuster* adjuster) {
  GameMain& game = Game();
  if (auto version = NumberIn<int>(element, "MainVersion")) game.MainVersion = *version;
  if (auto version = NumberIn<int>(element, "SubVersion")) game.SubVersion = *version;
  if (auto factor = NumberIn<int>(element, "DifficultFactor"); factor && game.Odds.DifficultFactor == 1)
    game.Odds.DifficultFactor = static_cast<float>(*factor);
  if (auto limit = NumberIn<int64_t>(element, "ScoreUpLimit"); limit > 0) game.NumScoreUpMax = *limit;

  auto gift = [&](const char* attribute) { return NumberIn<int64_t>(element, attribute).value_or(-1); };
  if (adjuster) adjuster->SetGiftCoin(gift("GiftCoinSmall"), gift("GiftCoinMedium"), gift("GiftCoinLarge"));

  constexpr const char* ratios[] = {"GainRatios_Easiest", "GainRatios_Easy", "GainRatios_Hard",
                                    "GainRatios_VeryHard", "GainRatios_Hardest"};
  for (size_t level = 0; level < std::size(ratios); ++level) {
    if (auto ratio = NumberIn<float>(element, ratios[level])) game.Odds.GainRatios[level] = *ratio;
  }
}

void TakeId(std::optional<int> named, PersistentData<int>& id, PersistentData<std::string>& lastNamed) {
  if (!named || lastNamed.Val() == std::to_string(*named)) return;
  lastNamed.SetVal(std::to_string(*named));
  id.SetVal(*named);
}

}  // namespace

void CongfigSetter::Created() {
  try {
    if (const auto file = _folders->data.Read("config")) Apply(*file);
  } catch (const std::exception& failure) {
    return LogError("CongfigSetter", "\"config\" can't be read: {}", failure.what());
  }
  GetObject().Remove(*this);
}

void CongfigSetter::Apply(std::string_view encrypted) const {
  if (KeyCrypt.empty() || IVCrypt.empty())
    throw std::invalid_argument("Key: the scene sets no KeyCrypt, or no IVCrypt");
  const std::string text = core::Decrypt(encrypted, KeyCrypt, IVCrypt);
  pugi::xml_document document;
  const pugi::xml_parse_result parsed = document.load_buffer(
      text.data(), text.size(), pugi::parse_default | pugi::parse_comments | pugi::parse_pi);
  if (!parsed) throw std::invalid_argument(parsed.description());
  const pugi::xml_node root = document.child("GameConfig");
  if (!root) throw std::invalid_argument("its root is no GameConfig");
  std::optional<int> line, table;
  pugi::xml_node child = root.first_child();
  for (; child.type() == pugi::node_element; child = child.next_sibling()) {
    ApplyConfigElement(child, GainAdjusterRef.Get());
    if (auto id = NumberIn<int>(child, "IDLine")) line = id;
    if (auto id = NumberIn<int>(child, "IDTable")) table = id;
  }
  BackStageSetting& kept = Game().BSSetting();
  TakeId(line, kept.Dat_IdLine, kept.Dat_IdLineOfConfig);
  TakeId(table, kept.Dat_IdTable, kept.Dat_IdTableOfConfig);
  if (child) throw std::invalid_argument("it is read up to a node that is no element");
}

}  // namespace tidewheel::fishing
