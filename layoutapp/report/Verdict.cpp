#include "layoutapp/report/Verdict.h"

#include <algorithm>
#include <functional>
#include <map>
#include <optional>
#include <set>

#include "building/design/RigiditySearch.h"
#include "building/lateral/FindingCode.h"
#include "building/structure/WStructure.h"
#include "common/text/NameList.h"
#include "common/text/Spelling.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "common/units/Units.h"
#include "layoutapp/report/BuildingNotes.h"
#include "layoutapp/report/ClosestChecks.h"
#include "layoutapp/report/FindingTexts.h"
#include "platform/core/Text.h"

namespace {

using enum CheckedPart;
using Outcome = CheckVerdict::Outcome;
using Remark = CheckVerdict::Remark;

struct CodeRow {
  FindingCode code;
  CheckedPart part;
  const char* reason;
};
// ASCE 7 CC.2.2 only recommends a limit.
constexpr const char* DriftIsLarge = "The drift under wind exceeds the limit in the Design settings on:";
constexpr const char* DriftOfOneStorey =
    "The drift exceeds the limit for buildings of more than one storey. Detail interior walls, partitions, ceilings "
    "and exterior walls to accommodate the drift on:";
constexpr const char* NothingOutside =
    "These walls were not checked for out-of-plane wind, because they have no exterior sheathing or are proprietary:";
constexpr const char* OwnAnchors =
    "Uplift at the ends of these proprietary walls with their own anchors was not checked:";
constexpr const char* UnderCapacity = "The following under-capacity walls were found:";
constexpr CodeRow Codes[] = {
    {FindingCode::WallFailed, ShearWalls, "The following under-capacity shear walls were found:"},
    {FindingCode::WallBrittle, ShearWalls,
     "The following walls fail because panel buckling or a non-ductile nail strength mode governs for design:"},
    {FindingCode::WallStandsFree, ShearWalls,
     "These walls need hold-downs: their height, strength or nail spacing is outside the limits for walls without "
     "hold-downs:"},
    {FindingCode::TransferForbidden, ShearWalls,
     "Forces cannot be transferred around the openings of these walls, because the segments beside an opening are too "
     "narrow, or the parts above or below it are too low:"},
    {FindingCode::NoPublishedValue, ShearWalls,
     "There is no published shear strength for the materials of these walls:"},
    {FindingCode::WallUnchecked, ShearWalls,
     "The strength of these walls was not checked, because only their rigidity was entered:"},
    {FindingCode::ForceWithoutWalls, ShearWalls, "No wall resists the force on these shear lines:"},
    {FindingCode::NotConverged, ShearWalls,
     "The distribution of force to the walls by stiffness did not converge, so the calculated forces are approximate. "
     "Choose walls with spare capacity on:"},

    {FindingCode::CladdingFailed, Sheathing, UnderCapacity},
    {FindingCode::CladdingUnchecked, Sheathing,
     "There is no published strength against wind for the sheathing of these walls:"},
    {FindingCode::NailsPulled, Nails, UnderCapacity},

    {FindingCode::HolddownFailed, Holddowns, "Under-capacity hold-downs were found on the following walls:"},
    {FindingCode::HolddownUnchecked, Holddowns, "The capacity of hold-downs on the chosen end studs is not known at:"},
    {FindingCode::HolddownMissing, Holddowns, "There is no hold-down for the uplift at:"},
    {FindingCode::PieceWithoutLever, Holddowns,
     "Segments of the following walls are too short for their hold-downs and end studs:"},

    {FindingCode::CompressionFailed, Compression,
     "Force under end studs exceeded perpendicular-to-grain compressive capacity for the following walls:"},
    {FindingCode::EndStudsFailed, Compression, "The force on end studs exceeds their strength on:"},
    {FindingCode::CompressionUnchecked, Compression,
     "The end studs of these walls are more than 50 times as high as deep, or their grade is not known:"},

    {FindingCode::DriftFailed, Drift, "Drift exceeds its limit on:"},
    {FindingCode::DriftUnchecked, Drift, "Drift could not be checked on:"},
    {FindingCode::DriftNearlyFails, Drift,
     "At wall ends, the dead load is hardly greater than the uplift. If the uplift were slightly greater, the drift "
     "would exceed its limit on:"},
    {FindingCode::DriftUntilTightened, Drift,
     "The wood below hold-downs shrinks, and leaves a gap. The drift under wind is within its limit if the hold-downs "
     "are tightened again when the wood is dry. Say so on the drawings, and keep the hold-downs accessible until then, "
     "on:"},
    {FindingCode::DriftOfTiltedWalls, Drift,
     "Walls below lift at one end and tilt the walls above. With this tilt, the drift exceeds its limit on:"},

    {FindingCode::WeakStorey, StoreyStrength,
     "FAILURE – The vertical distribution of SRFS strength is not allowed by LTRP 4.1.8. Refer to the Seismic "
     "Information table for details."},
    {FindingCode::OvercapacityOutOfRange, StoreyStrength,
     "The over-capacity (resistance / force) of this storey differs too much from that of the storey below:"},
    {FindingCode::GypsumShareExceeded, Gypsum,
     "Gypsum wallboard resists a greater share of the shear than is permitted on:"},
    {FindingCode::IrregularityForbidden, Irregularities, "These irregularities are not permitted for this building:"},
};

// Advice on what the user has to change, and where in the program.
struct AdviceRow {
  FindingCode code;
  FindingDetail detail;
  const char* text;
};
constexpr const char* StrongerBelow =
    "A shear wall above does not continue down to the foundation, so its force on this wall includes the overstrength "
    "factor. Make this wall a shear wall as well, or choose more end studs (Input > Walls).";
constexpr const char* StifferWalls =
    "To reduce the drift, use longer walls, sheathing on both sides, or stronger hold-downs with less displacement.";
constexpr const char* CapacityForLightWood =
    "Enter the capacity of the hold-down for S-P-F (Settings > Hold-down Products). Or choose another hold-down, or "
    "studs of Douglas fir (Input > Walls).";
constexpr AdviceRow Advice[] = {
    {FindingCode::HolddownMissing, FindingDetail::WallBeside,
     "The exterior wall above is not in line with the exterior wall below. Move one of the two walls (Input > Walls, "
     "Location)."},
    // This advice comes early, because many other checks fail if a shear wall is missing.
    {FindingCode::HolddownMissing, FindingDetail::NoWall,
     "No shear wall stands below this end of the upper wall. Draw a shear wall, for example between house and garage. "
     "If an upper wall extends beyond the walls below, drag the mouse along that part to make it a separate wall, and "
     "make this new wall a non-shearwall. If you entered an uplift there, let it end where the walls end (Input > "
     "Loads and Forces)."},
    {FindingCode::NoPublishedValue, FindingDetail::ShearStrength,
     "Choose (unknown) as the thickness of the wall's panels: the design then finds panels with a published "
     "strength. Or choose another material (Input > Walls)."},
    {FindingCode::NoPublishedValue, FindingDetail::StrengthOfSiding,
     "The program has no strength of lumber siding: enter the capacity of such a wall (Type, Non-wood/Proprietary). Or "
     "choose another material (Input > Walls)."},
    {FindingCode::NoPublishedValue, FindingDetail::StrengthOfPlies,
     "Choose a number of plies for which the program has a shear strength, or (unknown) as the thickness of the panels "
     "(Input > Walls)."},
    {FindingCode::NoPublishedValue, FindingDetail::ByO86Of2009,
     "For O86-09, the program has a shear strength for panels of 7.5 mm only. Choose panels of 7.5 mm, or a later "
     "edition (Settings > Settings > Design). If wind acts on the panels, you have to choose a later edition."},
    {FindingCode::NoPublishedValue, FindingDetail::StrengthOfHighPerforated,
     "Perforated walls may be at most 20 ft high: choose another type for these walls (Input > Walls, Type)."},
    {FindingCode::NoPublishedValue, FindingDetail::StrengthOfSlopingPerforated,
     "Perforated walls need a level top, but these walls follow the slope of the roof: choose another type for them "
     "(Input > Walls, Type)."},
    {FindingCode::NailsPulled, FindingDetail::None,
     "Reduce the field spacing of the nails, use longer nails, or reduce the stud spacing (Input > Walls)."},
    {FindingCode::CladdingUnchecked, FindingDetail::ByO86Of2009,
     "For O86-09, the program has no panel with both a shear strength and a strength against wind. Choose a later "
     "edition (Settings > Settings > Design). Or check the panel yourself, and delete the loads on its face (Input > "
     "Loads and Forces, Wind on cladding)."},
    {FindingCode::CladdingUnchecked, FindingDetail::None,
     "The program has strengths against wind for OSB and plywood of 9.5 mm (3/8 in) or thicker, but not for the span "
     "rating W24 (US) or for vertical plywood (Canada). Choose another panel for the exterior side (Input > Walls). Or "
     "check the panel yourself, and delete the loads on its face (Input > Loads and Forces, Wind on cladding). A wall "
     "between two houses, for example, has no wind on its face."},
    {FindingCode::HolddownFailed, FindingDetail::WallAbove,
     "A shear wall above does not continue down to the foundation, so its force on this wall includes the overstrength "
     "factor. Make this wall a shear wall as well, or choose a stronger hold-down (Input > Walls)."},
    {FindingCode::HolddownFailed, FindingDetail::None,
     "The design does not choose hold-downs. Select the walls that the report names (Input > Walls) and choose "
     "stronger hold-downs on the tab Hold-downs. The strongest hold-downs need more end studs: enter the number of "
     "end studs on the tab Studs, and beside openings under Input > Openings."},
    {FindingCode::HolddownUnchecked, FindingDetail::LightWood, CapacityForLightWood},
    {FindingCode::HolddownUnchecked, FindingDetail::FewStuds,
     "Choose more end studs on the tab Studs (Input > Walls), and beside openings under Input > Openings. Or choose "
     "another hold-down."},
    {FindingCode::HolddownUnchecked, FindingDetail::ShallowStuds,
     "Choose deeper studs on the tab Studs (Input > Walls), or another hold-down."},
    {FindingCode::HolddownUnchecked, FindingDetail::None,
     "Enter the capacity of the hold-down (Settings > Hold-down Products), or choose another hold-down."},
    {FindingCode::HolddownMissing, FindingDetail::None,
     "Choose a hold-down for this end of the wall (Input > Walls, "
     "tab Hold-downs)."},
    {FindingCode::CompressionFailed, FindingDetail::WallAbove, StrongerBelow},
    {FindingCode::CompressionFailed, FindingDetail::None,
     "Add end studs, so that a larger area of the plate is in bearing."},
    {FindingCode::EndStudsFailed, FindingDetail::WallAbove, StrongerBelow},
    {FindingCode::EndStudsFailed, FindingDetail::None,
     "Add end studs, or use deeper end studs (Input > Walls, tab Studs)."},
    {FindingCode::DriftFailed, FindingDetail::OfHolddowns,
     "Use hold-downs with take-up devices, which compensate for shrinkage. Make such a hold-down the default "
     "(Settings > Hold-down Products), or choose it for the walls of each level (Input > Walls, Ctrl+A, tab "
     "Hold-downs). Or reduce the shrinkage with drier lumber (Settings > Settings > Design) or floors of I-joists "
     "(Input > Structure, Wood depth)."},
    {FindingCode::DriftFailed, FindingDetail::FewStuds,
     "Choose more end studs (Input > Walls, tab Studs; beside openings under Input > Openings), or another hold-down."},
    {FindingCode::DriftFailed, FindingDetail::LightWood, CapacityForLightWood},
    {FindingCode::DriftFailed, FindingDetail::OpenEnd,
     "Add a shear wall near this end of the building to prevent the building from rotating."},
    {FindingCode::DriftFailed, FindingDetail::OnceTightened, StifferWalls},
    {FindingCode::DriftFailed, FindingDetail::None, StifferWalls},
    {FindingCode::IrregularityForbidden, FindingDetail::ExtremelySoftStorey,
     "Use a closer nail spacing, or add walls."},
    {FindingCode::IrregularityForbidden, FindingDetail::ExtremelyWeakStorey,
     "Use a closer nail spacing, or add walls."},
    {FindingCode::WeakStorey, FindingDetail::None,
     "Use a closer nail spacing, or add walls on this storey. Or do not make the walls of the storey above stronger "
     "than necessary."},
    {FindingCode::IrregularityForbidden, FindingDetail::SoftStorey,
     "If the wood below the hold-downs shrinks, hold-downs with take-up devices also make the storey stiffer."},
};

bool IsOfEarthquakesAlone(CheckedPart part) {
  return part == StoreyStrength || part == Gypsum || part == Irregularities;
}

// Returns the row that assigns a finding to a check. Returns null for findings that belong to no force in particular:
// they are reported for the whole building.
const CodeRow* FindRow(const RunFinding& finding) {
  if (finding.cases.IsEmpty()) return nullptr;
  const auto* row = std::ranges::find(Codes, finding.code, &CodeRow::code);
  if (row == std::end(Codes)) return nullptr;
  const auto isSeismic = [&](WDiaphragmMode mode) { return finding.cases.Has(WForceGroup::Seismic, mode); };
  return !IsOfEarthquakesAlone(row->part) || std::ranges::any_of(Diaphragms, isSeismic) ? row : nullptr;
}

bool IsOfCladding(CheckedPart part) {
  return part == Sheathing || part == Nails;
}

class Judge {
 public:
  explicit Judge(const BuildingDesignResults& results) : results_(results), structure_(*results.structure) {
    const auto add = [&](const std::string& name) { places_.try_emplace(name, places_.size()); };
    for (const WShearLine& line : structure_.lines) {
      add(GetNameOfLine(line));
      for (const int wall : line.walls) add(structure_.walls.GetAt(wall)->GetBaseName());
    }
  }

  std::vector<CheckVerdict> Run() {
    constexpr WForceGroup Wind = WForceGroup::Wind, Seismic = WForceGroup::Seismic;
    constexpr std::pair<CheckedPart, WForceGroup> order[] = {
        {ShearWalls, Wind},       {Sheathing, Wind},         {Nails, Wind},
        {ShearWalls, Seismic},    {Holddowns, Wind},         {Holddowns, Seismic},
        {Compression, Wind},      {Compression, Seismic},    {Drift, Wind},
        {Drift, Seismic},         {StoreyStrength, Seismic}, {Gypsum, Seismic},
        {Irregularities, Seismic}};
    for (const auto& [part, group] : order)
      if (IsOfCladding(part))
        Add({part, group, WDiaphragmMode::Both});
      else
        for (const WDiaphragmMode mode : Diaphragms) Add({part, group, mode});
    return std::move(verdicts_);
  }

 private:
  bool IsExpected(const CheckVerdict& verdict) const {
    if (IsOfCladding(verdict.part)) return structure_.loads.HasLoadType(WLoadType::WindCladding);
    const bool seismic = verdict.group == WForceGroup::Seismic, rigid = verdict.diaphragm == WDiaphragmMode::Rigid;
    return structure_.loads.HasLoadType(seismic ? WLoadType::Seismic : WLoadType::WindShear) &&
           (rigid ? structure_.rigidAnalysis : structure_.flexibleAnalysis);
  }

  void Add(CheckVerdict verdict) {
    bool failed = false;
    for (const RunFinding& finding : results_.findings) {
      const CodeRow* row = FindRow(finding);
      if (!row || row->part != verdict.part || !Concerns(finding, verdict)) continue;
      const bool failure = finding.severity == RunFinding::Severity::Failure;
      const bool isLarge = finding.code == FindingCode::DriftFailed && !failure;
      const char* large = verdict.group == WForceGroup::Seismic ? DriftOfOneStorey : DriftIsLarge;
      const char* reason = failure                                          ? row->reason
                           : isLarge                                        ? large
                           : finding.code == FindingCode::CladdingUnchecked ? NothingOutside
                           : finding.code == FindingCode::HolddownUnchecked ? OwnAnchors
                                                                            : row->reason;
      Place(finding, SpellForCountry(reason), verdict.remarks);
      failed |= failure;
    }
    if (verdict.remarks.empty() && !IsExpected(verdict)) return;
    if (verdict.diaphragm == WDiaphragmMode::Rigid && !results_.rigidPossible[verdict.group])
      verdict.outcome = Outcome::NotAnalysed;
    else
      verdict.outcome = failed ? Outcome::Failed : GetOutcome(verdict);
    verdicts_.push_back(std::move(verdict));
  }

  static bool Concerns(const RunFinding& finding, const CheckVerdict& verdict) {
    return verdict.diaphragm == WDiaphragmMode::Both || finding.cases.Has(verdict.group, verdict.diaphragm);
  }

  void Place(const RunFinding& finding, const std::string& reason, std::vector<Remark>& remarks) const {
    auto remark = std::ranges::find(remarks, reason, &Remark::reason);
    if (remark == remarks.end()) remark = remarks.insert(remarks.end(), {.reason = reason, .failure = false});
    remark->failure |= finding.severity == RunFinding::Severity::Failure;
    auto level = std::ranges::lower_bound(remark->levels, finding.level, {}, &Remark::Level::level);
    if (level == remark->levels.end() || level->level != finding.level)
      level = remark->levels.insert(level, {.level = finding.level});
    const std::string name = GetName(finding);
    if (name.empty() || std::ranges::find(level->names, name) != level->names.end()) return;
    // Walls are listed in the order of the shear lines, so that the user finds them easily in the plan.
    const auto getPlace = [&](const std::string& each) {
      const auto place = places_.find(each);
      return place != places_.end() ? place->second : places_.size();
    };
    level->names.insert(std::ranges::upper_bound(level->names, getPlace(name), {}, getPlace), name);
  }
  static std::string GetNameOfLine(const WShearLine& line) { return "line " + line.name; }
  std::string GetName(const RunFinding& finding) const {
    if (finding.detail == FindingDetail::ExtremelySoftStorey) return "extreme soft story";
    if (finding.code == FindingCode::IrregularityForbidden && !finding.values.empty())
      return DescribeIrregularity(static_cast<int>(finding.values[0]));
    if (finding.wall >= 0) return structure_.walls.GetAt(finding.wall)->GetBaseName();
    return finding.line >= 0 ? GetNameOfLine(structure_.lines[finding.line]) : "";
  }

  // Names an irregularity by its number in the table of the code.
  static std::string DescribeIrregularity(int number) {
    constexpr int extremeTorsion = 1;
    if (IsUSA()) return number == extremeTorsion ? "extreme torsional irregularity" : "weak story";
    constexpr const char* names[] = {"",
                                     "Vertical Stiffness",
                                     "Weight (mass)",
                                     "Vertical Geometric",
                                     "In-Plane Disc.",
                                     "Out-of-Plane Offsets",
                                     "Weak Storey",
                                     "Torsional Sensitivity"};
    const bool named = number > 0 && number < static_cast<int>(std::size(names));
    return Format("type %d", number) + (named ? std::string(" ") + names[number] : "");
  }

  // Returns the outcome if there is no failure: it depends on whether anything was checked at all.
  Outcome GetOutcome(const CheckVerdict& verdict) const {
    bool checked = false, asked = true;
    switch (verdict.part) {
      case ShearWalls: checked = HasCheck(verdict, &WallDesign::shear); break;
      case Sheathing: checked = HasCheck(verdict, &WallDesign::outOfPlane); break;
      case Nails: checked = HasCheck(verdict, &WallDesign::withdrawal); break;
      case Holddowns: checked = HasCheck(verdict, &HolddownResult::tension, asked); break;
      case Compression: checked = HasCheck(verdict, &HolddownResult::compression, asked); break;
      case Drift: checked = HasDrift(verdict); break;
      case StoreyStrength:
        asked = checked = HasOf(results_.storeyRatios, verdict) || HasOf(results_.overcapacity, verdict);
        break;
      case Gypsum: asked = checked = HasGypsum(verdict); break;
      case Irregularities: asked = checked = IsCanada() && HasOf(results_.irregularities, verdict); break;
    }
    if (checked) return Outcome::Passed;
    return asked ? Outcome::NotChecked : Outcome::NotNeeded;
  }
  static bool HasOf(const auto& list, const CheckVerdict& verdict) {
    return std::ranges::any_of(list, [&](const auto& each) { return each.diaphragm == verdict.diaphragm; });
  }
  bool HasDrift(const CheckVerdict& verdict) const {
    return std::ranges::any_of(results_.storeys, [&](const StoreyResults& storey) {
      return std::ranges::any_of(storey.drifts, [&](const StoreyDrift& drift) {
        return drift.force.GetGroup() == verdict.group && drift.force.diaphragm == verdict.diaphragm;
      });
    });
  }
  bool HasGypsum(const CheckVerdict& verdict) const {
    return std::ranges::any_of(results_.storeys, [&](const StoreyResults& storey) {
      return std::ranges::any_of(DesignRows, [&](DesignRow row) {
        return IsSeismic(row) && std::ranges::any_of(storey.gypsum(row, verdict.diaphragm), [](const auto& share) {
                 return share.limit > 0 && share.gypsumForce > 0;
               });
      });
    });
  }
  bool HasCheck(const CheckVerdict& verdict, CheckStatus WallDesign::*status) const {
    const auto isChecked = [&](const WallDesign& design) { return design.*status != CheckStatus::NotChecked; };
    for (const WallResults& wall : results_.walls)
      for (const DesignRow row : DesignRows)
        for (const WDiaphragmMode mode : Diaphragms)
          if (GetGroup(row) == verdict.group &&
              (verdict.diaphragm == mode || verdict.diaphragm == WDiaphragmMode::Both) &&
              isChecked(wall.designs(row, mode)))
            return true;
    return IsOfCladding(verdict.part) && std::ranges::any_of(results_.walls, isChecked, &WallResults::cladding);
  }
  // True if this check was made at any end of a wall. Sets `asked` to true if an end is in tension or in
  // compression, so that the check is needed.
  bool HasCheck(const CheckVerdict& verdict, HolddownResult::Check HolddownResult::*check, bool& asked) const {
    const float least = ToInternalForce(0.5f, Imperial, Scale::Pound);  // smaller forces come from rounding
    asked = false;
    bool checked = false;
    for (const HolddownResult& end : results_.holddowns) {
      if (GetGroup(end.row) != verdict.group || end.diaphragm != verdict.diaphragm || end.lintel) continue;
      // An end without a hold-down needs no check for tension: the strength of the wall
      // already allows for the missing hold-down.
      asked |= verdict.part == Compression ? end.total < -least : end.held && end.total > least;
      checked |= (end.*check).status != CheckStatus::NotChecked;
    }
    return checked;
  }

  const BuildingDesignResults& results_;
  const WStructure& structure_;
  std::map<std::string, size_t> places_;  // place of each shear line and wall in the list of all shear lines
  std::vector<CheckVerdict> verdicts_;
};

// Writes one sentence that sums up all failures of the checks in `parts`: on which levels, with which diaphragms, under
// which forces. If `warning` is given, sums up the warnings with this reason instead.
std::string Summarise(const std::vector<CheckVerdict>& verdicts, const char* what, std::vector<CheckedPart> parts,
                      const char* warning = nullptr) {
  std::vector<int> levels;
  bool any = false;
  std::vector<std::string> diaphragms, forces;
  const auto add = [](std::vector<std::string>& names, const char* name) {
    if (std::ranges::find(names, name) == names.end()) names.push_back(name);
  };
  for (const CheckVerdict& verdict : verdicts) {
    if (!warning && verdict.outcome != Outcome::Failed) continue;
    const auto counts = [&](const Remark& remark) {
      return warning ? !remark.failure && remark.reason == SpellForCountry(warning) : remark.failure;
    };
    if (std::ranges::find(parts, verdict.part) == parts.end() || std::ranges::none_of(verdict.remarks, counts))
      continue;
    any = true;
    for (const Remark& remark : verdict.remarks)
      for (const Remark::Level& level : remark.levels)  // level 0: the building as a whole
        if (counts(remark) && level.level > 0 && std::ranges::find(levels, level.level) == levels.end())
          levels.push_back(level.level);
    if (verdict.diaphragm != WDiaphragmMode::Both)
      add(diaphragms, verdict.diaphragm == WDiaphragmMode::Rigid ? "rigid" : "flexible");
    add(forces, verdict.part == Sheathing               ? "out-of-plane sheathing"
                : verdict.part == Nails                 ? "nail withdrawal"
                : verdict.group == WForceGroup::Seismic ? "seismic"
                                                        : "wind");
  }
  if (!any) return {};
  std::ranges::sort(levels);
  std::vector<std::string> numbers;
  for (const int level : levels) numbers.push_back(std::to_string(level));
  const std::string diaphragm = diaphragms.empty() ? "" : JoinInSentence(diaphragms) + " diaphragm ";
  const std::string place = levels.empty() ? "" : " on level(s) " + JoinInSentence(numbers);
  return Format("%s%s for %s%s design.", SpellForCountry(what), place, diaphragm, JoinInSentence(forces));
}

// Names the loads that come closest to the strength of the building, and the check that is nearly at its limit.
std::string DescribeGoverningLoads(const BuildingDesignResults& results) {
  const std::vector<ClosestCheck> checks = FindClosestChecks(results);
  const ClosestCheck* most = FindMostUsed(checks);
  if (!most) return "";
  std::string text = most->seismic ? " Seismic forces govern." : " Wind governs.";
  if (most->ratio >= ClosestCheck::NearlyUsed)
    text += Format(" %s: up to %s of the %s is used.", most->GetName(), FormatUse(most->ratio),
                   most->IsDrift() ? "limit" : "capacity");
  return text;
}

// Returns what the user has to know of the drift though the building passes, as parts of a sentence.
std::vector<std::string> FindReservesOnDrift(const BuildingDesignResults& results) {
  const auto drifts = [&](WForceGroup group) {
    return std::ranges::any_of(results.findings, [&](const RunFinding& finding) {
      return finding.code == FindingCode::DriftFailed &&
             std::ranges::any_of(Diaphragms, [&](WDiaphragmMode mode) { return finding.cases.Has(group, mode); });
    });
  };
  std::vector<std::string> reserves;
  if (drifts(WForceGroup::Wind))
    reserves.push_back("the wind drift exceeds the recommended limit under a service wind of " +
                       FormatSpeed(results.structure->site.wind.serviceSpeed,
                                   IsMetric() ? Scale::Kilometre : Scale::Mile, 3600, 0, true));
  if (drifts(WForceGroup::Seismic))
    reserves.emplace_back("partitions and cladding have to accommodate the seismic drift");
  std::set<int> tilted;
  for (const RunFinding& finding : results.findings)
    if (finding.code == FindingCode::DriftOfTiltedWalls) tilted.insert(finding.level);
  std::vector<std::string> levels;
  for (const int level : tilted) levels.push_back(std::to_string(level));
  if (!levels.empty())
    reserves.push_back(Format("the tilt of the walls below may take the drift of level%s %s beyond its limit",
                              levels.size() > 1 ? "s" : "", JoinInSentence(levels)));
  return reserves;
}

}  // namespace

std::string DescribeVerdict(const BuildingDesignResults& results) {
  if (!results.passed) return "FAILURE – The design does not pass.";
  const bool isForOneOfTwo = HasFinding(results.findings, FindingCode::OtherEarthquake);
  std::string text;
  if (isForOneOfTwo) text = "The design passes for one of the two earthquakes that the building must be designed for.";
  if (HasFinding(results.findings, FindingCode::DriftUntilTightened))
    text += isForOneOfTwo ? " It passes only if the hold-downs are tightened again when the wood is dry."
                          : "PASS, if the hold-downs are tightened again when the wood is dry.";
  for (std::string& reserve : FindReservesOnDrift(results)) {
    if (!text.empty()) reserve[0] = static_cast<char>(std::toupper(reserve[0]));
    text += (text.empty() ? "PASS, but " : " ") + reserve + ".";
  }
  if (isForOneOfTwo) return text;
  if (text.empty()) text = "PASS – all checks that were made are satisfied.";
  return text + DescribeGoverningLoads(results);
}

std::vector<CheckVerdict> GetVerdicts(const BuildingDesignResults& results) {
  return Judge(results).Run();
}

RunFindings GetGeneralFindings(const BuildingDesignResults& results) {
  RunFindings general;
  for (const RunFinding& finding : results.findings)
    if (!FindRow(finding)) general.push_back(finding);
  return general;
}

std::string DescribeMissingRigid(const BuildingDesignResults& results, WForceGroup group) {
  if (results.rigidPossible[group]) return {};
  std::string levels;
  for (const RunFinding& finding : results.findings)
    if (finding.code == FindingCode::RigidImpossible && finding.cases.Has(group, WDiaphragmMode::Rigid))
      AppendToList(levels, std::to_string(finding.level));
  return Format(
      "Rigid diaphragms were not analyzed for level %s because it has too few shear lines that resist %s. A rigid "
      "diaphragm needs at least three shear lines, with at least one in each direction.",
      levels, group == WForceGroup::Wind ? "wind" : "seismic forces");
}

std::string WriteLevel(const CheckVerdict::Remark::Level& level) {
  std::string text = level.level > 0 ? Format("Level %d", level.level) : "";
  for (size_t i = 0; i < level.names.size(); ++i) text += (i > 0 ? ", " : text.empty() ? "" : ": ") + level.names[i];
  return text;
}

std::string WriteRemark(const CheckVerdict::Remark& remark) {
  std::string text = remark.reason;
  for (const CheckVerdict::Remark::Level& level : remark.levels) text += "\n" + WriteLevel(level);
  return text;
}

std::vector<std::string> SummariseFailures(const BuildingDesignResults& results) {
  struct Kind {
    const char* what;
    std::vector<CheckedPart> parts;
  };
  const std::vector<CheckVerdict> verdicts = GetVerdicts(results);
  const bool isDriftKnown = std::ranges::any_of(results.findings, [](const RunFinding& finding) {
    return finding.code == FindingCode::DriftFailed && finding.severity == RunFinding::Severity::Failure;
  });
  std::vector<std::string> sentences;
  for (const Kind& kind : {Kind{"Under-capacity shearwalls were found", {ShearWalls, Sheathing, Nails}},
                           Kind{"Under-capacity hold-downs were found", {Holddowns}},
                           Kind{"Some bottom plates or end studs have too little capacity", {Compression}},
                           Kind{isDriftKnown ? "The drift of some storeys exceeds the limit"
                                             : "The drift of some storeys could not be calculated",
                                {Drift}},
                           Kind{"Some storeys do not meet the rules on strength, gypsum board or irregularities",
                                {StoreyStrength, Gypsum, Irregularities}}})
    if (std::string sentence = Summarise(verdicts, kind.what, kind.parts); !sentence.empty())
      sentences.push_back(std::move(sentence));
  return sentences;
}

std::string SummariseDriftRemarks(const BuildingDesignResults& results) {
  const auto getReason = [](FindingCode code) { return std::ranges::find(Codes, code, &CodeRow::code)->reason; };
  constexpr const char* large = "The drift of some storeys exceeds the recommended limit";
  const std::pair<const char*, const char*> kinds[] = {
      {DriftIsLarge, large},
      {DriftOfOneStorey, large},
      {getReason(FindingCode::DriftUntilTightened),
       "Until the hold-downs are tightened again, the drift of some storeys exceeds the limit"},
      {getReason(FindingCode::DriftOfTiltedWalls),
       "With the tilt of the walls below, the drift of some storeys exceeds the limit"},
      {getReason(FindingCode::DriftNearlyFails),
       "With slightly more uplift, the drift of some storeys would exceed the limit"}};
  const std::vector<CheckVerdict> verdicts = GetVerdicts(results);
  std::string text;
  for (const auto& [reason, what] : kinds) {
    const std::string sentence = Summarise(verdicts, what, {Drift}, reason);
    if (!sentence.empty()) text += (text.empty() ? "" : "\n") + sentence;
  }
  return text;
}

// Describes the walls that others design or anchor. Manufacturers' tables for proprietary walls apply only on a
// foundation, with nothing above the walls.
std::string DescribeWallsOfOthers(const BuildingDesignResults& results) {
  std::set<int> unchecked;
  float greatest = 0;
  for (const RunFinding& finding : results.findings) {
    if (finding.code == FindingCode::WallUnchecked) unchecked.insert(finding.wall);
    if (finding.code == FindingCode::HolddownUnchecked && finding.severity == RunFinding::Severity::Warning)
      for (const float force : finding.values) greatest = std::max(greatest, force);
  }
  std::string text;
  if (!unchecked.empty())
    text = Format("The strength of %d wall(s) was not checked, because only their rigidity was entered. ",
                  static_cast<int>(unchecked.size()));
  if (greatest > 0 && results.structure->GetLevelCount() > 1)
    text += Format(
        "Some proprietary walls have their own anchors. Ask the manufacturer whether each anchor of such a wall "
        "resists an uplift of %s, even if the wall stands on a floor or on other walls. ",
        FormatForce(greatest, {.label = true}));
  return text.empty() ? "" : text + "The Design Summary names these walls.";
}

namespace {
// Returns the finding that is furthest beyond its limit; null if there is none.
const RunFinding* FindWorst(const BuildingDesignResults& results, FindingCode code, RunFinding::Severity severity,
                            std::optional<FindingDetail> detail = {}) {
  const RunFinding* worst = nullptr;
  for (const RunFinding& finding : results.findings)
    if (finding.code == code && finding.severity == severity && (!detail || finding.detail == *detail) &&
        (!worst || GetExcess(finding) > GetExcess(*worst)))
      worst = &finding;
  return worst;
}

bool HasAdvice(const RunFinding& finding) {
  return std::ranges::any_of(
      Advice, [&](const AdviceRow& advice) { return advice.code == finding.code && advice.detail == finding.detail; });
}

// Returns the worst finding for each kind of failure on which there is no advice: otherwise the user would only learn
// which check failed. Leaves out failures that concern the building as a whole, which are listed in any case.
std::vector<const RunFinding*> FindWorstWithoutAdvice(const BuildingDesignResults& results) {
  std::vector<const RunFinding*> worst;
  for (const RunFinding& finding : results.findings) {
    if (finding.severity != RunFinding::Severity::Failure || !FindRow(finding) || HasAdvice(finding)) continue;
    const bool numbered = finding.code == FindingCode::IrregularityForbidden && !finding.values.empty();
    const auto isSame = [&](const RunFinding* known) {
      return known->IsSameKind(finding) && (!numbered || known->values.front() == finding.values.front());
    };
    const auto known = std::ranges::find_if(worst, isSame);
    if (known == worst.end())
      worst.push_back(&finding);
    else if (GetExcess(finding) > GetExcess(**known))
      *known = &finding;
  }
  return worst;
}
}  // namespace

// Writes the message after a design: what failed and what helps or, if the design passes, what may change the building.
// Engineers should read it to its end, so each line is about one thing. The first page of the report has all other
// notes.
std::string WriteClosingMessage(const BuildingDesignResults& results, const RunFindings& ofLoads) {
  std::string text;
  const auto add = [&](const std::string& line) {
    if (!line.empty()) text += (text.empty() ? "" : "\n") + line;
  };
  const auto begin = [&](const std::string& line) { add((text.empty() ? "" : "\n") + line); };
  // True if the finding is a sentence that says how to get a design that passes. Such
  // findings have no code, and are no failures.
  const auto isRemedy = [&](const RunFinding& finding) {
    return finding.code == FindingCode::None && !finding.IsFailure();
  };
  const auto find = [&](const auto& isMeant) {
    RunFindings findings = GetGeneralFindings(results);
    std::erase_if(findings, std::not_fn(isMeant));
    // Leaves out a finding that only matters to users who compare forces with the torsion log, where it is described.
    std::erase_if(findings,
                  [](const RunFinding& finding) { return finding.detail == FindingDetail::LargestOfSeveralForces; });
    return findings;
  };
  for (const std::string& sentence : SummariseFailures(results)) add(sentence);
  add(DescribeWallsOfOthers(results));
  add(DescribeFindings(find(&RunFinding::IsFailure), *results.structure));
  // `remedies` may also contain warnings that don't help to pass, for example about a user's products.
  const RunFindings remedies = find(isRemedy);
  const bool isTriedOut =
      std::ranges::find(remedies, RunFinding::Severity::Note, &RunFinding::severity) != remedies.end();
  for (const AdviceRow& advice : Advice)
    if (const RunFinding* worst = FindWorst(results, advice.code, RunFinding::Severity::Failure, advice.detail))
      add("• " + DescribeFinding(*worst, *results.structure) + (isTriedOut ? "" : " " + SpellForCountry(advice.text)));
  for (const RunFinding* worst : FindWorstWithoutAdvice(results))
    add("• " + DescribeFinding(*worst, *results.structure));
  if (!remedies.empty()) begin(DescribeFindings(remedies, *results.structure));
  const bool ofWalls = !Summarise(GetVerdicts(results), "", {ShearWalls, Sheathing, Nails}).empty();
  if (!results.passed)
    begin(std::string("Refer to the Design Results report") +
          (ofWalls ? " and/or the walls coloured red in Plan View." : "."));

  RunFindings noted = ofLoads;
  std::ranges::copy(find([&](const auto& finding) { return !finding.IsFailure() && !isRemedy(finding); }),
                    std::back_inserter(noted));
  // If the design fails, only notes on the whole building matter, such as missing loads: it will change in other
  // places.
  if (!results.passed) std::erase_if(noted, [](const RunFinding& finding) { return finding.level > 0; });
  const BuildingNotes notes = GetBuildingNotes(noted, *results.structure, NotedPlaces::Worst);
  if (!notes.ofBuilding.empty()) begin(GetNotesHeading(results.passed));
  add(notes.ofBuilding);
  for (const std::string& list : {notes.leftOut, notes.asNew})
    if (results.passed && !list.empty()) begin(list);
  const std::string questions = DescribeQuestions(results);
  return questions + (questions.empty() || text.empty() ? "" : "\n\n") + text;
}
