#include "member/texts/LoadNames.h"

#include <algorithm>
#include <optional>

#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr size_t LongestName = 15;
constexpr int MostNumbers = 499;
enum : int { InvalidName = 202, NameNotUnique = 204, NoNameLeft = 206, AnotherName = 65070 };

struct KindWords {
  std::string format, word;  // for default names and messages, as in "Load%d" and "Load "
  const char* inSentences;
};

KindWords WordsOf(const WLoad& load, bool openingsAreHoles) {
  switch (load.GetMemberLoadType()) {
    case WMemberLoadType::PointOfInterest: return {LoadText(4578), LoadText(4577), "point of interest"};
    case WMemberLoadType::WebHole:
    case WMemberLoadType::DuctChase:
    case WMemberLoadType::ReinforcedOpening: {
      const std::string& format = LoadText(openingsAreHoles ? 555 : 1485);
      return {format, ReplaceAll(format, "%d", ""), openingsAreHoles ? "web hole" : "opening"};
    }
    default: return {LoadText(4573), LoadText(1854), "load"};
  }
}

}  // namespace

std::string ValidateLoadName(const WLoadArray& loads, WLoad& load, std::string_view typed, const LoadNaming& naming) {
  const KindWords words = WordsOf(load, naming.openingsAreHoles);
  const auto isTaken = [&](const std::string& name) {
    return std::ranges::any_of(loads, [&](const WLoad* other) { return other != &load && other->GetName() == name; });
  };
  typed.remove_prefix(std::min(typed.find_first_not_of(" \t"), typed.size()));
  std::string name(typed);
  if (!name.empty()) {
    if (CharacterCount(name) > LongestName) return Format(LoadText(InvalidName), words.word);
    if (isTaken(name))
      return Format(LoadText(NameNotUnique), words.word) + ". " + Format(LoadText(AnotherName), words.inSentences);
    load.SetName(name);
    return {};
  }

  const auto findFree = [&](int from, int to) -> std::optional<std::string> {
    for (int i = from; i <= to; ++i)
      if (const std::string free = Format(words.format, i + 1); !isTaken(free)) return free;
    return {};
  };
  std::optional<std::string> free =
      findFree(naming.firstNumber < 0 ? loads.GetSize() : naming.firstNumber, MostNumbers);
  if (!free) free = findFree(0, loads.GetSize() - 1);
  if (!free) return Format(LoadText(NoNameLeft), words.word);
  load.SetName(*free);
  return {};
}
