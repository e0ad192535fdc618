#include "common/text/CodeTexts.h"

#include <algorithm>
#include <span>

#include "common/edition/CodeEditions.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/Program.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

struct Renumbering {
  std::string_view from, to;
};
constexpr Renumbering chapters2014[] = {{"10.", "12."}, {"5.5.", "6.5."}, {"6.5.", "7.5."}};
constexpr Renumbering clauses2014[] = {{"12.2.1.4", "12.2.1.5"}};
constexpr Renumbering clauses2019[] = {{"12.4.4.6", "12.4.4.6.1"}, {"12.7.2.5", "12.7.3.5"}, {"12.7.2.4", "12.7.3.4"},
                                       {"12.7.2.3", "12.7.3.3"},   {"12.7.2.2", "12.7.3.2"}, {"12.7.2.6", "12.7.3.6"},
                                       {"12.7.2", "12.7.3"},       {"12.7.3", "12.7.4"},     {"12.2.2.3.4B", "12.3"},
                                       {"12.2.1.5", "12.2.1.6"},   {"12.4.3.3", "12.6.2.4"}, {"12.6.5", "12.6.6"},
                                       {"12.6.6", "12.6.5"},       {"12.9.4", "12.9.3"},     {"12.11.4", "12.11.3"},
                                       {"12.7.1.7", "12.7.2.2"},   {"6.5.7.2", "6.5.6.2"},   {"6.5.9", "6.5.8"}};

// Replaces a clause number by the new one. The first rule for this clause, or for a clause that contains it, applies.
void Apply(std::span<const Renumbering> rules, std::string& clause) {
  for (const Renumbering& rule : rules) {
    if (!clause.starts_with(rule.from)) continue;
    if (!rule.from.ends_with('.') && clause.size() > rule.from.size() && clause[rule.from.size()] != '.') continue;
    clause.replace(0, rule.from.size(), rule.to);
    return;
  }
}

bool IsClauseCharacter(char c) {
  return c == '.' || (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z');
}

}  // namespace

std::string RenumberClauses(std::string_view text, int year) {
  std::string result;
  while (!text.empty()) {
    if (text.starts_with("A.")) {  // behind "A.", the annex has the number of the clause that it explains
      result += "A.";
      text.remove_prefix(2);
      continue;
    }
    const size_t end = std::find_if_not(text.begin(), text.end(), IsClauseCharacter) - text.begin();
    const size_t length = end == 0 ? 1 : std::max<size_t>(text.substr(0, end).find_last_not_of('.') + 1, 1);
    std::string clause(text.substr(0, length));
    text.remove_prefix(length);
    const bool isWidth = result.ends_with('%') || result.ends_with("%-");  // a width, as in %10.2f, is no clause
    if (year >= 2014 && !isWidth) {
      Apply(chapters2014, clause);
      Apply(clauses2014, clause);
      if (year >= 2019) Apply(clauses2019, clause);
    }
    result += clause;
  }
  return result;
}

const std::string& LoadStringForCodeEdition(int idBefore2014, int id2014, int id2019, int year) {
  return LoadText(year == 2014 ? id2014 : year > 2018 ? id2019 : idBefore2014);
}

std::string GetAsceEditionText(std::string text, int year) {
  return ReplaceAll(std::move(text), "ASCE 7-16", Format("ASCE 7-%02d", year - 2000));
}

std::vector<std::string> GetCodeEditionNames() {
  std::vector<std::string> names;
  if (IsUSA()) {
    for (const USCodes& codes : GetUSCodes()) names.push_back(GetCodesName(codes));
    return names;
  }
  if (GetProgramId() == ProgramId::Membrix && GetEdition().o86Fire2024)
    names.push_back("CSA O86-19 (-24 fire) / NBC 2020");
  for (const CanadianCodes& codes : GetCanadianCodes())
    if (GetProgramId() == ProgramId::Tolvane ? codes.inTolvane : codes.inMembrix)
      names.push_back(GetCanadianCodesName(codes.o86, codes.nbc));
  return names;
}
