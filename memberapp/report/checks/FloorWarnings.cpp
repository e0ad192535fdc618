// Warns of floor joists whose vibration wasn't checked, or whose floor is partly assumed.
#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "member/checks/floor/JoistVibration.h"
#include "member/model/DesignCases.h"
#include "member/model/EditionMembers.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/model/joist/PanelStiffness.h"
#include "member/results/WDesign.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/sections/FireAndFloor.h"

namespace {

// Returns a limit that the table of checks and a sentence describe in the same words.
FloorLimit InSameWords(const std::string& words) {
  return {words + ".", words};
}

// True if vibration is checked by the span tables of the NBC.
bool UsesSpanTables(const ReportInput& input) {
  return input.gravity.GetVibrationMethodForMaterial(input.material.materialType) != 0;
}

std::string WarnOfLimit(const ReportInput& input, const FloorLimit& limit, const std::vector<std::string>& rows) {
  constexpr int firstWithFormula = 2019;
  const bool choseTables = UsesSpanTables(input) && input.GetO86Year() >= firstWithFormula;
  return Format("WARNING: Vibration was not checked%s. %s has no method for %s.",
                rows.empty() ? "" : " for these suggested sections: " + JoinTexts(rows, ", "),
                choseTables ? "The NBC" : Format("CSA O86-%02d", input.GetO86Year() % 100), limit.words);
}

// Warns of floors that are beyond the limits of the method, so that a joist may pass although the floor vibrates.
void WarnOfUncheckedVibration(const ReportInput& input, std::vector<WarningToConfirm>& warnings) {
  const WMember& member = input.member;
  if (!member.joist || !IsJoistVibrationDue(member, input.gravity)) return;
  const auto add = [&](const FloorLimit& limit, const std::vector<std::string>& rows) {
    if (!limit.words.empty()) warnings.push_back({"vibration (not checked)", WarnOfLimit(input, limit, rows)});
  };
  const auto isChecked = [](const MemberDesignData& found) { return found.vibration.span > 0; };
  if (!input.IsDesignMode()) {
    if (!isChecked(input.designData)) add(FindExceededFloorLimit(input, input.designData), {});
    return;
  }
  // The suggested sections may exceed different limits, such as those with several plies.
  struct Exceeded {
    FloorLimit limit;
    std::vector<std::string> rows;
  };
  std::vector<Exceeded> all;
  const std::vector<WProduct>& suggested = member.results.candidates;
  for (size_t i = 0; i < suggested.size(); ++i) {
    const MemberDesignData* found = suggested[i].GetDesignResults(WDesignResults::Governing);
    if (!found || isChecked(*found)) continue;
    const FloorLimit limit = FindExceededFloorLimit(input, *found);
    auto same = std::ranges::find(all, limit.words, [](const Exceeded& each) { return each.limit.words; });
    if (same == all.end()) same = all.insert(all.end(), {limit, {}});
    same->rows.push_back(std::to_string(i + 1));
  }
  for (const Exceeded& each : all)
    add(each.limit, each.rows.size() == suggested.size() ? std::vector<std::string>() : each.rows);
}

// Warns if the design assumes parts of the floor that the user hasn't confirmed. Glue, bracing and a ceiling increase
// the span that vibration permits, and a glued subfloor increases EI. So a floor that lacks them may vibrate or sag too
// much, although the design passes.
void WarnOfAssumedFloor(const ReportInput& input, std::vector<WarningToConfirm>& warnings) {
  const auto& joist = input.member.joist;
  const bool forVibration = input.VibrationApplies();
  const bool forDeflection = input.designData.deflection.stiffnessFactor > 1.001f;
  if (!joist || joist->floorConfirmed || !(forVibration || forDeflection)) return;
  // A floor of the library is only nailed, unless the user has glued it.
  if (GetEdition().compositeWithOwnSheathing && UsesLibraryFloor(input.member, input.gravity)) return;
  // In the US, these two floors are never glued unless the user has chosen it.
  using enum CompositeFloor::Source;
  const CompositeFloor::Source source = GetCompositeFloor(input.member, input.gravity).source;
  if (IsUSA() && (source == OwnSheathing || source == Deck)) return;
  const std::string assembly = DescribeFloorAssembly(input);
  if (assembly.empty()) return;
  warnings.push_back({"parts of the floor (assumed)",
                      Format("ASSUMED for %s%s%s: %s. Confirm or change these parts of the floor under Floor > %s.",
                             forVibration ? "vibration" : "", forVibration && forDeflection ? " and " : "",
                             forDeflection ? "deflection" : "", assembly, IsUSA() ? "Sheathing" : "Subfloor details")});
}

}  // namespace

FloorLimit FindExceededFloorLimit(const ReportInput& input, const MemberDesignData& found) {
  const WMember& member = input.member;
  const WJoistData& floor = *member.joist;
  const bool byTable = UsesSpanTables(input);
  const bool lumber = input.Is(MaterialType::Sawn) || input.Is(MaterialType::MSR) || IsPemroseLamMember(member);
  if (found.vibration.lacksJoistValues) return InSameWords("I-joists from an older database");
  if (byTable && !lumber) return InSameWords("materials other than lumber");
  if (byTable && member.GetSpanCount() > 1) return InSameWords("multi-span members");
  if (found.plies > (byTable ? 1 : 2)) return InSameWords("multi-ply members");
  if (!byTable && !IsLevelFloor(member.data.slopeAngle, 0)) return InSameWords("slopes over 5 degrees");
  if (!byTable)
    return IsLevelFloor(0, member.data.orientationAngle) ? FloorLimit() : InSameWords("oblique angles over 5 degrees");
  if (floor.spacing > WidestSpacingOfSpanTables + DefaultTolerance)
    return InSameWords(IsMetric() ? "a joist spacing over 610 mm" : "a joist spacing over 24\"");
  const char* thin = IsMetric() ? "subfloor sheathing < 15.5mm" : "subfloor sheathing < 5/8\"";
  if (floor.sheathing.thicknessIndex < ThinnestOfSpanTables)
    return {thin, IsMetric() ? "a subfloor thinner than 15.5 mm" : "a subfloor thinner than 5/8 in"};
  if (floor.floorConstruction == FloorConstruction::NoVibrationDesign)
    return {thin, "joists without bracing between them"};
  const char* widest = IsMetric() ? "38 mm" : "1.5\"";
  if (IsPemroseLamMember(member)) widest = IsMetric() ? "44 mm" : "1.75\"";
  const std::string words = Format("members with width greater than %s", widest);
  return {words, words};
}

std::vector<WarningToConfirm> ListFloorWarnings(const ReportInput& input) {
  std::vector<WarningToConfirm> warnings;
  WarnOfUncheckedVibration(input, warnings);
  WarnOfAssumedFloor(input, warnings);
  return warnings;
}
