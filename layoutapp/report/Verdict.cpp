#include "layoutapp/report/Verdict.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <set>

#include "building/design/RigiditySearch.h"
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
// ASCE 7 CC.2.2 recommends a limit, no more.
constexpr const char* DriftIsLarge = "Drift exceeds the limit that the Design settings have for wind, on:";
constexpr const char* DriftOfOneStorey =
    "Interior walls, partitions, ceilings and exterior walls must be detailed to accommodate the drift, which exceeds "
    "the limit for buildings of more than one storey, on:";
constexpr const char* NothingOutside = "Not checked for out-of-plane wind (no exterior sheathing, or proprietary):";
constexpr const char* OwnAnchors = "Proprietary walls with their own anchors. Uplift at their ends was not checked:";
constexpr const char* UnderCapacity = "The following under-capacity walls were found:";
constexpr CodeRow Codes[] = {
    {FindingCode::WallFailed, ShearWalls, "The following under-capacity shear walls were found:"},
    {FindingCode::WallBrittle, ShearWalls,
     "The following walls fail because panel buckling or a non-ductile nail strength mode governs for design:"},
    {FindingCode::WallStandsFree, ShearWalls,
     "These walls need hold-downs: their height, strength or nail spacing is outside the limits for walls without "
     "them:"},
    {FindingCode::TransferForbidden, ShearWalls,
     "The following walls leave too little beside, above or below their openings for force transfer:"},
    {FindingCode::NoPublishedValue, ShearWalls, "No shear strength is published for what these walls are built of:"},
    {FindingCode::WallUnchecked, ShearWalls, "The strength of these walls was not checked, as you chose for them:"},
    {FindingCode::ForceWithoutWalls, ShearWalls, "No wall resists the force on these shear lines:"},
    {FindingCode::NotConverged, ShearWalls,
     "The distribution of force by stiffness did not converge. Keep spare capacity on:"},

    {FindingCode::CladdingFailed, Sheathing, UnderCapacity},
    {FindingCode::CladdingUnchecked, Sheathing,
     "No strength against wind is published for the sheathing of these walls:"},
    {FindingCode::NailsPulled, Nails, UnderCapacity},

    {FindingCode::HolddownFailed, Holddowns, "Under-capacity hold-downs were found on the following walls:"},
    {FindingCode::HolddownUnchecked, Holddowns, "Hold-downs without a capacity for the end studs there were found on:"},
    {FindingCode::HolddownMissing, Holddowns, "There is no hold-down for the uplift at:"},
    {FindingCode::PieceWithoutLever, Holddowns,
     "Segments of the following walls are too short for their hold-downs and end studs:"},

    {FindingCode::CompressionFailed, Compression,
     "Force under end studs exceeded perpendicular-to-grain compressive capacity for the following walls:"},
    {FindingCode::EndStudsFailed, Compression, "Force on end studs exceeded their strength on the following walls:"},
    {FindingCode::CompressionUnchecked, Compression,
     "End studs of the following walls are more than 50 times as high as deep, or of a grade that is not known:"},

    {FindingCode::DriftFailed, Drift, "Drift exceeds its limit on:"},
    {FindingCode::DriftUnchecked, Drift, "Drift could not be checked on:"},
    {FindingCode::DriftNearlyFails, Drift,
     "Dead load only just holds down the ends of walls. Once one lifts, drift exceeds its limit on:"},

    {FindingCode::WeakStorey, StoreyStrength,
     "FAILURE – The vertical distribution of SRFS strength is not allowed by LTRP 4.1.8. Refer to the Seismic "
     "Information table for details."},
    {FindingCode::OvercapacityOutOfRange, StoreyStrength,
     "The over-capacity of this storey over that of the one below is out of range:"},
    {FindingCode::GypsumShareExceeded, Gypsum,
     "Gypsum wallboard takes a greater share of the shear than is permitted on:"},
    {FindingCode::IrregularityForbidden, Irregularities, "These irregularities are not permitted here:"},
};

// What the design leaves to the user, and where he finds it.
struct AdviceRow {
  FindingCode code;
  FindingDetail detail;
  const char* text;
};
constexpr const char* StrongerBelow =
    "It supports a discontinuous shear wall with overstrength: make it a shear wall, or choose more end studs (Input > "
    "Walls).";
constexpr const char* CapacityForLightWood =
    "Enter its capacity for S-P-F (Settings > Hold-down Products), or choose another hold-down or studs of Douglas fir "
    "(Input > Walls).";
constexpr AdviceRow Advice[] = {
    {FindingCode::HolddownMissing, FindingDetail::WallBeside,
     "The exterior wall above is beside the one below, not over it: move one of them (Input > Walls, Location)."},
    // Much else fails for want of that wall.
    {FindingCode::HolddownMissing, FindingDetail::NoWall,
     "There is no shear wall: draw one, for example between house and garage. If an upper wall extends beyond those "
     "below, drag along that part to make it a separate wall, and make it a non-shearwall."},
    {FindingCode::NoPublishedValue, FindingDetail::ShearStrength,
     "With (unknown) for the thickness of its panels the design takes one that has a strength; or choose another "
     "material (Input > Walls)."},
    {FindingCode::NoPublishedValue, FindingDetail::ByO86Of2009,
     "By O86-09 a shear strength is known for panels of 7.5 mm alone: choose these or, where wind acts on them, design "
     "by a later edition (Settings > Settings > Design)."},
    {FindingCode::NoPublishedValue, FindingDetail::StrengthOfHighPerforated,
     "Choose another type for them (Input > Walls)."},
    {FindingCode::NailsPulled, FindingDetail::None,
     "Reduce the field spacing of the nails, use longer nails, or reduce the stud spacing (Input > Walls)."},
    {FindingCode::CladdingUnchecked, FindingDetail::ByO86Of2009,
     "By O86-09 no panel has both a shear strength and one against wind. Design by a later edition (Settings > "
     "Settings > Design). Or judge the panel yourself, and delete the loads on its face (Input > Loads and Forces, "
     "Wind on cladding)."},
    {FindingCode::CladdingUnchecked, FindingDetail::None,
     "Values are known for OSB from 9.5 mm (3/8 in) on, and for plywood of 12.5 mm (15/32 in) that lies across the "
     "studs: choose one of these outside (Input > Walls). Or judge the panel yourself, and delete the loads on its "
     "face (Input > Loads and Forces, Wind on cladding), as on a wall between two houses."},
    {FindingCode::HolddownFailed, FindingDetail::WallAbove,
     "It anchors a discontinuous shear wall with overstrength: make it a shear wall, or choose a stronger hold-down "
     "(Input > Walls)."},
    {FindingCode::HolddownFailed, FindingDetail::None,
     "Hold-downs are not chosen by the design: select the walls that the report names (Input > Walls) and choose "
     "stronger ones on the tab Hold-downs. The strongest need more end studs, on the tab Studs, and beside openings "
     "(Input > Openings)."},
    {FindingCode::HolddownUnchecked, FindingDetail::LightWood, CapacityForLightWood},
    {FindingCode::HolddownUnchecked, FindingDetail::FewStuds,
     "Choose more end studs, on the tab Studs (Input > Walls) and beside openings (Input > Openings), or another "
     "hold-down."},
    {FindingCode::HolddownUnchecked, FindingDetail::ShallowStuds,
     "Choose deeper studs, on the tab Studs (Input > Walls), or another hold-down."},
    {FindingCode::HolddownUnchecked, FindingDetail::None,
     "Enter its capacity (Settings > Hold-down Products), or choose another one."},
    {FindingCode::HolddownMissing, FindingDetail::None, "Choose a hold-down there (Input > Walls, tab Hold-downs)."},
    {FindingCode::CompressionFailed, FindingDetail::WallAbove, StrongerBelow},
    {FindingCode::CompressionFailed, FindingDetail::None, "Add end studs, to bear on more of the plate."},
    {FindingCode::EndStudsFailed, FindingDetail::WallAbove, StrongerBelow},
    {FindingCode::EndStudsFailed, FindingDetail::None, "Add end studs, or use deeper ones (Input > Walls, tab Studs)."},
    {FindingCode::DriftFailed, FindingDetail::OfHolddowns,
     "Use hold-downs with take-up, which follow the shrinkage: make one the default (Settings > Hold-down Products), "
     "or choose it for the walls of each level (Input > Walls, Ctrl+A, tab Hold-downs). Or reduce the shrinkage: drier "
     "lumber (Settings > Settings > Design), floors of I-joists (Input > Structure, Shrinkage)."},
    {FindingCode::DriftFailed, FindingDetail::FewStuds,
     "Choose more end studs (Input > Walls, tab Studs; beside openings Input > Openings), or another hold-down."},
    {FindingCode::DriftFailed, FindingDetail::LightWood, CapacityForLightWood},
    {FindingCode::DriftFailed, FindingDetail::OpenEnd, "A shear wall near that end keeps the building from turning."},
    {FindingCode::DriftFailed, FindingDetail::None,
     "Less drift: longer walls, sheathing on both sides, or stronger hold-downs, which move less."},
    {FindingCode::IrregularityForbidden, FindingDetail::ExtremelySoftStorey, "Use closer nails, or add walls."},
    {FindingCode::IrregularityForbidden, FindingDetail::ExtremelyWeakStorey, "Use closer nails, or add walls."},
    {FindingCode::WeakStorey, FindingDetail::None,
     "Use closer nails, or add walls; or build those above no stronger than needed."},
    {FindingCode::IrregularityForbidden, FindingDetail::SoftStorey,
     "Where the wood below its hold-downs shrinks, hold-downs with take-up make it stiffer, too."},
};

bool IsOfEarthquakesAlone(CheckedPart part) {
  return part == StoreyStrength || part == Gypsum || part == Irregularities;
}

// Findings that hold for no force in particular are told for the whole building.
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
  explicit Judge(const BuildingDesignResults& results) : results_(results), structure_(*results.structure) {}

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
    if (!name.empty() && std::ranges::find(level->names, name) == level->names.end()) level->names.push_back(name);
  }
  std::string GetName(const RunFinding& finding) const {
    if (finding.detail == FindingDetail::ExtremelySoftStorey) return "extreme soft story";
    if (finding.code == FindingCode::IrregularityForbidden && !finding.values.empty())
      return DescribeIrregularity(static_cast<int>(finding.values[0]));
    if (finding.wall >= 0) return structure_.walls.GetAt(finding.wall)->GetBaseName();
    return finding.line >= 0 ? "line " + structure_.lines[finding.line].name : "";
  }

  // By its number in the table of the code.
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

  // Without a failure: whether anything was checked at all.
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
  // `asked`: whether an end is pulled up, or pressed down.
  bool HasCheck(const CheckVerdict& verdict, HolddownResult::Check HolddownResult::*check, bool& asked) const {
    const float least = ToInternalForce(0.5f, Imperial, Scale::Pound);  // less is rounding, and not checked
    asked = false;
    bool checked = false;
    for (const HolddownResult& end : results_.holddowns) {
      if (GetGroup(end.row) != verdict.group || end.diaphragm != verdict.diaphragm || end.lintel) continue;
      // Without a device the wall is as weak as that makes it.
      asked |= verdict.part == Compression ? end.total < -least : end.held && end.total > least;
      checked |= (end.*check).status != CheckStatus::NotChecked;
    }
    return checked;
  }

  const BuildingDesignResults& results_;
  const WStructure& structure_;
  std::vector<CheckVerdict> verdicts_;
};

// One sentence for all remarks of some parts: on which levels, by which diaphragms, under which forces.
std::string Summarise(const std::vector<CheckVerdict>& verdicts, const char* what, std::vector<CheckedPart> parts,
                      bool failures = true) {
  std::vector<int> levels;
  bool any = false;
  std::vector<std::string> diaphragms, forces;
  const auto add = [](std::vector<std::string>& names, const char* name) {
    if (std::ranges::find(names, name) == names.end()) names.push_back(name);
  };
  for (const CheckVerdict& verdict : verdicts) {
    if (failures && verdict.outcome != Outcome::Failed) continue;
    const auto counts = [&](const Remark& remark) { return remark.failure == failures; };
    if (std::ranges::find(parts, verdict.part) == parts.end() || std::ranges::none_of(verdict.remarks, counts))
      continue;
    any = true;
    for (const Remark& remark : verdict.remarks)
      for (const Remark::Level& level : remark.levels)  // 0: of the building as a whole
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

// The loads that come closest to the strength of the building, and what they use nearly all of.
std::string DescribeGoverningLoads(const BuildingDesignResults& results) {
  const std::vector<ClosestCheck> checks = FindClosestChecks(results);
  const ClosestCheck* most = FindMostUsed(checks);
  if (!most) return "";
  constexpr float nearly = 0.9f;
  std::string text = most->seismic ? " Seismic forces govern." : " Wind governs.";
  if (most->ratio >= nearly) text += Format(" %s: up to %s used.", most->GetName(), FormatUse(most->ratio));
  return text;
}

}  // namespace

std::string DescribeVerdict(const BuildingDesignResults& results) {
  if (!results.passed) return "FAILURE – The design does not pass.";
  if (HasFinding(results.findings, FindingCode::OtherEarthquake))
    return "The design passes for one of the two earthquakes that the building must be designed for.";
  const auto drifts = [&](WForceGroup group) {
    return std::ranges::any_of(results.findings, [&](const RunFinding& finding) {
      return finding.code == FindingCode::DriftFailed &&
             std::ranges::any_of(Diaphragms, [&](WDiaphragmMode mode) { return finding.cases.Has(group, mode); });
    });
  };
  const char* outcome = drifts(WForceGroup::Wind) ? "PASS, but the wind drift exceeds the recommended limit."
                        : drifts(WForceGroup::Seismic)
                            ? "PASS, but partitions and cladding have to accommodate the seismic drift."
                            : "PASS – all checks that were made are satisfied.";
  return outcome + DescribeGoverningLoads(results);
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
      "Rigid analysis not performed for level %s because it has too few shearlines that resist such forces: a rigid "
      "diaphragm needs them in both directions, and three in all.",
      levels);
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
  for (const Kind& kind :
       {Kind{"Under-capacity shearwalls were found", {ShearWalls, Sheathing, Nails}},
        Kind{"Under-capacity hold-downs were found", {Holddowns}},
        Kind{"Bottom plates or end studs with too little capacity were found", {Compression}},
        Kind{isDriftKnown ? "Storeys that drift too far were found" : "Storeys whose drift is not known were found",
             {Drift}},
        Kind{"Strengths or irregularities that are not permitted were found",
             {StoreyStrength, Gypsum, Irregularities}}})
    if (std::string sentence = Summarise(verdicts, kind.what, kind.parts); !sentence.empty())
      sentences.push_back(std::move(sentence));
  return sentences;
}

std::string SummariseDriftRemarks(const BuildingDesignResults& results) {
  const char* what = HasFinding(results.findings, FindingCode::DriftFailed)
                         ? "Storeys that drift further than recommended were found"
                         : "Storeys that nearly drift too far were found";
  return Summarise(GetVerdicts(results), what, {Drift}, /*failures=*/false);
}

// On a foundation, with nothing above them, such walls are what their makers have tables for.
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
    text = Format("The strength of %d wall(s) was not checked, as only their rigidity was entered. ",
                  static_cast<int>(unchecked.size()));
  if (greatest > 0 && results.structure->GetLevelCount() > 1)
    text += Format(
        "Ask the manufacturer of walls with their own anchors whether these resist %s at one end, also on wood or "
        "below other walls. ",
        FormatForce(greatest, {.label = true}));
  return text.empty() ? "" : text + "The Design Summary names them.";
}

namespace {
// How far it is beyond its limit; of nothing at all the force tells.
float GetExcess(const RunFinding& finding) {
  const std::vector<float>& values = finding.values;
  if (finding.code == FindingCode::IrregularityForbidden) return values.size() > 1 ? values[1] : 0;
  if (values.size() < 2) return values.empty() ? 0 : values[0];
  constexpr float ofNothing = 1e6f;
  return values[1] > 0 ? values[0] / values[1] : ofNothing * values[0];
}

// The one that is furthest beyond its limit.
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

// The worst finding for each reason that no advice tells, and no list of the building as a whole: the summary names but
// its check.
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

// An engineer reads it to its end: what failed, what helps, and what else may change his building, one thing a line.
std::string WriteClosingMessage(const BuildingDesignResults& results, const RunFindings& ofLoads) {
  std::string text;
  const auto add = [&](const std::string& line) {
    if (!line.empty()) text += (text.empty() ? "" : "\n") + line;
  };
  const auto begin = [&](const std::string& line) { add((text.empty() ? "" : "\n") + line); };
  const auto isFailure = [](const RunFinding& finding) { return finding.severity == RunFinding::Severity::Failure; };
  // What leads to a design that passes is a sentence of its own.
  const auto isRemedy = [&](const RunFinding& finding) {
    return finding.code == FindingCode::None && !isFailure(finding);
  };
  const auto find = [&](const auto& isMeant) {
    RunFindings findings = GetGeneralFindings(results);
    std::erase_if(findings, std::not_fn(isMeant));
    // For whoever compares the forces with the torsion log: that and the report tell it.
    std::erase_if(findings,
                  [](const RunFinding& finding) { return finding.detail == FindingDetail::LargestOfSeveralForces; });
    return findings;
  };
  for (const std::string& sentence : SummariseFailures(results)) add(sentence);
  add(DescribeWallsOfOthers(results));
  add(DescribeFindings(find(isFailure), *results.structure));
  // A warning that stands among the remedies, as of a user's products, leads nowhere.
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
  std::ranges::copy(find([&](const auto& finding) { return !isFailure(finding) && !isRemedy(finding); }),
                    std::back_inserter(noted));
  const BuildingNotes notes = GetBuildingNotes(noted, *results.structure, NotedPlaces::Worst);
  const RunFinding* worst = FindWorst(results, FindingCode::DriftFailed, RunFinding::Severity::Warning);
  const std::string drift = worst ? SpellForCountry("Storeys that drift further than recommended were found. ") +
                                        DescribeFinding(*worst, *results.structure)
                                  : SummariseDriftRemarks(results);
  if (!notes.ofBuilding.empty()) begin(GetNotesHeading(results.passed));
  add(notes.ofBuilding);
  // Until the design passes the report's first page has them. No code forbids the drift: it comes last.
  for (const std::string& list : {notes.leftOut, notes.asNew, drift})
    if (results.passed && !list.empty()) begin(list);
  const std::string questions = DescribeQuestions(results);
  return questions + (questions.empty() || text.empty() ? "" : "\n\n") + text;
}
