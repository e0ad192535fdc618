#include "member/design/FailureRemedies.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "common/edition/CustomerOptions.h"
#include "common/errors/MError.h"
#include "common/units/AreaLoads.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "member/design/CantileverTips.h"
#include "member/design/DesignProcess.h"
#include "member/design/MemberDesign.h"
#include "member/model/DesignCases.h"
#include "member/model/WSupportingMember.h"
#include "member/results/MemberChecks.h"
#include "member/results/WDesign.h"

namespace {

using Kind = MemberCheckKind;
using enum WMemberLoadType;

// A member with a given section, and the settings with which it is designed.
struct Trial {
  WMember member;
  DesignSettings settings;

  bool Passes() const {
    MErrorArray ignored;
    return DesignProcess(member, settings, ignored).PassesAsGiven();
  }
};

// The results of the section that fails.
struct Failure {
  const MemberDesignData& found;
  const MemberDesignData* charred;  // those for what remains after a fire, or null
  bool isUnloadedTip = false;       // the governing deflection is that of a cantilever that rises, or bears no load

  std::set<Kind> ListChecks() const {
    std::set<Kind> failed;
    for (const MemberCheck& check : GetMemberChecks(found, charred, 0))
      if (!check.passed) failed.insert(check.kind);
    if (!found.bearing.passed) failed.insert(Kind::Bearing);
    if (!found.bearing.upliftPassed) failed.insert(Kind::Uplift);
    return failed;
  }
  // True if the member is too weak in bending, and would be stronger if this edge couldn't buckle sideways. `sign`: 0
  // for the top edge, 1 for the bottom edge.
  bool IsFreeEdge(int sign) const {
    const auto buckles = [&](const MemberDesignData& data) {
      const BendingResults::Sign& bending = data.bending.sign[sign];
      return bending.ratio > 1 && bending.stabilityFactor < 0.9995f;
    };
    return buckles(found) || (charred && buckles(*charred));
  }
  bool HasFreeEdge() const { return IsFreeEdge(0) || IsFreeEdge(1); }
};

struct EntryToTry {
  Remedy remedy;
  std::vector<Kind> mends;  // the checks that this entry may help; empty: all
  bool (*isOpen)(const Trial& trial, const Failure& failure);
  void (*enter)(Trial& trial);
};

bool HasLooseInteriorSupport(const WMember& member) {
  for (int i = 1; i < member.GetSpanCount(); ++i)
    if (!IsBracedAt(member, i)) return true;
  return false;
}

float GetAreaLoad(const WMember& member, WMemberLoadType type) {
  float sum = 0;
  for (const WLoad* load : member.data.loads)
    if (load->GetMemberLoadType() == type)
      sum += load->GetDistribution() == WDistribution::Area ? load->GetMagnitude(WLoadEnd::Start) : INFINITY;
  return sum;
}

// True if the floor bears no more live load than an attic.
bool IsLightFloor(const WMember& member, float mostLive) {
  const float live = GetAreaLoad(member, Live);
  return member.data.usage == Usage::FloorJoist && live > 0 && live <= 1.001f * mostLive;
}

// Leaves out the immediate deflection under permanent loads, and counts only the creep. In dry service, it is half of
// the immediate deflection (TQR 3.5.2).
void LeaveOutImmediate(Trial& trial) {
  trial.settings.analysis.IBCDeflection = true;
  trial.settings.gravity.TotalDeflectionFactor = 0.5f;
}
bool CountsImmediate(const Trial& trial) {
  const WAnalysisSettings& analysis = trial.settings.analysis;
  const bool hasNote = analysis.DesignCode == BuildingCode::IBC || analysis.DesignCode == BuildingCode::ASCE;
  return IsUSA() && hasNote && !analysis.IBCDeflection && trial.member.data.dryService[0] && !trial.member.IsCLT() &&
         !trial.member.IsSteel() && trial.settings.gravity.TotalDeflectionFactor > 0.5f;
}

const std::vector<Kind> Stability{Kind::Bending, Kind::Fire};
const std::vector<Kind> Strength{Kind::Bending, Kind::Shear, Kind::Axial, Kind::Combined};
const EntryToTry EntriesToTry[] = {
    {Remedy::FullWidth, Stability,
     [](const Trial& trial, const Failure& failure) {
       return failure.found.plies > 1 && trial.settings.gravity.BuiltupSinglePlyKL && failure.HasFreeEdge();
     },
     [](Trial& trial) { trial.settings.gravity.BuiltupSinglePlyKL = false; }},
    {Remedy::BracingAtSupports, Stability,
     [](const Trial& trial, const Failure& failure) {
       return HasLooseInteriorSupport(trial.member) && failure.HasFreeEdge();
     },
     [](Trial& trial) {
       for (int i = 1; i < trial.member.GetSpanCount(); ++i)
         if (WSupportingMember* at = trial.member.GetSupportAt(i)) at->support.laterallySupported = true;
     }},
    {Remedy::TopBracing, Stability,
     [](const Trial&, const Failure& failure) { return failure.IsFreeEdge(0) && !failure.IsFreeEdge(1); },
     [](Trial& trial) { trial.member.beam->topLateralSupport = LateralSupport::Continuous; }},
    {Remedy::BottomBracing, Stability,
     [](const Trial&, const Failure& failure) { return failure.IsFreeEdge(1) && !failure.IsFreeEdge(0); },
     [](Trial& trial) { trial.member.beam->bottomLateralSupport = LateralSupport::Continuous; }},
    {Remedy::BracingOfBothEdges, Stability,
     [](const Trial&, const Failure& failure) { return failure.IsFreeEdge(0) && failure.IsFreeEdge(1); },
     [](Trial& trial) {
       trial.member.beam->topLateralSupport = trial.member.beam->bottomLateralSupport = LateralSupport::Continuous;
     }},
    {Remedy::PointsOfZeroMoment, Stability,
     [](const Trial& trial, const Failure& failure) {
       const WBeamData& beam = *trial.member.beam;
       const bool top = beam.topLateralSupport == LateralSupport::Continuous,
                  bottom = beam.bottomLateralSupport == LateralSupport::Continuous;
       return !trial.settings.gravity.LuZeroMoment &&
              ((failure.IsFreeEdge(0) && bottom) || (failure.IsFreeEdge(1) && top));
     },
     [](Trial& trial) { trial.settings.gravity.LuZeroMoment = true; }},
    {Remedy::PrescribedBracing, Stability,
     [](const Trial& trial, const Failure& failure) {
       return IsCanada() && trial.settings.gravity.CalculateKL && failure.HasFreeEdge();
     },
     [](Trial& trial) { trial.settings.gravity.CalculateKL = false; }},
    {Remedy::IgnoredCantilevers,
     {Kind::Deflection},
     [](const Trial&, const Failure& failure) {
       return GetEdition().offersIgnoringCantilevers && failure.isUnloadedTip;
     },
     [](Trial& trial) { trial.settings.gravity.IgnoreCantileverDeflection = true; }},
    {Remedy::ConstructionLoads, Strength,
     [](const Trial& trial, const Failure&) {
       return IsUSA() && !trial.settings.gravity.IsLRFD() && !trial.member.data.roofLiveLoadsAreConstruction &&
              trial.member.HasLoadOfType(RoofLive);
     },
     [](Trial& trial) { trial.member.data.roofLiveLoadsAreConstruction = true; }},
    {Remedy::NoImmediateDeflection,
     {Kind::Deflection},
     [](const Trial& trial, const Failure&) { return CountsImmediate(trial); },
     LeaveOutImmediate},
    {Remedy::CeilingLimits,
     {Kind::Deflection},
     [](const Trial& trial, const Failure&) { return CountsImmediate(trial) && IsLightFloor(trial.member, Psf(20)); },
     [](Trial& trial) {
       WMemberData& data = trial.member.data;
       data.liveDeflectionLimit = std::min(data.liveDeflectionLimit, 240.0f);
       data.totalDeflectionLimit = std::min(data.totalDeflectionLimit, 180.0f);
       LeaveOutImmediate(trial);
     }},
    {Remedy::CentredLoads,
     {Kind::Bending, Kind::Shear, Kind::Axial, Kind::Combined, Kind::Deflection, Kind::Fire},
     [](const Trial& trial, const Failure&) {
       return trial.member.HasAutoEccentricityLoad() && trial.member.UsesAutoEccentricity(trial.settings.gravity);
     },
     [](Trial& trial) {
       trial.member.SetAxialLoadAutoFlags(false, trial.settings.gravity);
       trial.member.SetAxialLoadEccentricity(0);
     }},
    {Remedy::RoofJoist,
     {Kind::Vibration},
     [](const Trial& trial, const Failure&) { return IsCanada() && IsLightFloor(trial.member, Kilopascals(0.5f)); },
     [](Trial& trial) { trial.member.SetUsage(Usage::RoofJoist); }},
    {Remedy::ExteriorSurface,
     {},
     [](const Trial& trial, const Failure&) {
       const WMember& member = trial.member;
       const auto isInside = [](const WLoad* load) {
         return load->GetMemberLoadType() == Live && !load->GetExteriorSurface();
       };
       return IsCanada() && !GetEdition().noExteriorSurface && !member.IsColumnLike() && !member.data.dryService[0] &&
              member.HasLoadOfType(Snow) && std::ranges::any_of(member.data.loads, isInside);
     },
     [](Trial& trial) { trial.member.SetLoadsFromExteriorSurface(true); }},
    {Remedy::OwnWeight,
     {Kind::Bending, Kind::Shear, Kind::Axial, Kind::Combined, Kind::Deflection, Kind::Bearing, Kind::Fire},
     [](const Trial& trial, const Failure&) {
       const WMember& member = trial.member;
       const bool isJoist = member.data.usage == Usage::FloorJoist || member.data.usage == Usage::RoofJoist;
       return isJoist && !trial.settings.analysis.ManualSelfWeight &&
              std::ranges::any_of(member.data.loads, [](const WLoad* load) {
                return load->GetMemberLoadType() == Dead && load->GetDistribution() == WDistribution::Area;
              });
     },
     [](Trial& trial) { trial.settings.analysis.ManualSelfWeight = true; }},
};

bool IsStability(const EntryToTry& entry) {
  return entry.remedy <= Remedy::PrescribedBracing;
}

// Lists the entries that may help. The lateral stability of I-joists and panels doesn't follow from the entries about
// their bracing.
std::vector<const EntryToTry*> ListOpenEntries(const Trial& trial, const Failure& failure) {
  const MaterialType type = trial.member.GetMaterialType();
  const bool buckles =
      trial.member.beam && !trial.member.IsColumnLike() && !trial.member.IsSlab() && type != MaterialType::IJoist;
  std::vector<const EntryToTry*> open;
  for (const EntryToTry& entry : EntriesToTry)
    if ((buckles || !IsStability(entry)) && entry.isOpen(trial, failure)) open.push_back(&entry);
  return open;
}

bool Mends(const EntryToTry& entry, Kind check) {
  return entry.mends.empty() || std::ranges::count(entry.mends, check) > 0;
}

// Returns the greatest usual spacing of braces with which the section passes, or 0 if it needs continuous bracing.
float FindBracingSpacing(const Trial& present, Remedy edges) {
  for (const float feet : {8.0f, 4.0f, 2.0f}) {
    const float spacing = IsCanada() ? Millimetres(300 * feet) : ToInternalLength(feet, Imperial, Scale::Foot);
    Trial trial = present;
    if (edges != Remedy::BottomBracing) trial.member.beam->topLateralSupport = spacing;
    if (edges != Remedy::TopBracing) trial.member.beam->bottomLateralSupport = spacing;
    if (trial.Passes()) return spacing;
  }
  return 0;
}

// Returns the entries each of which is enough.
Remedies FindSingleEntries(const Trial& present, const Failure& failure) {
  const std::set<Kind> failed = failure.ListChecks();
  Remedies remedies;
  for (const EntryToTry* entry : ListOpenEntries(present, failure)) {
    if (!std::ranges::all_of(failed, [&](Kind check) { return Mends(*entry, check); })) continue;
    // These entries go further than others that are already enough.
    if (entry->remedy == Remedy::CeilingLimits && remedies.Has(Remedy::NoImmediateDeflection)) continue;
    if (entry->remedy == Remedy::PrescribedBracing && !remedies.entries.empty()) continue;
    Trial trial = present;
    entry->enter(trial);
    if (!trial.Passes()) continue;
    remedies.entries.push_back(entry->remedy);
    if (entry->remedy >= Remedy::TopBracing && entry->remedy <= Remedy::BracingOfBothEdges)
      remedies.bracingSpacing = FindBracingSpacing(present, entry->remedy);
  }
  return remedies;
}

// Returns several entries with which the section passes, none of which can be left out.
Remedies FindJointEntries(const Trial& present, const Failure& failure) {
  std::vector<const EntryToTry*> entries = ListOpenEntries(present, failure);
  // The form resets the bracing when the user chooses another type of joist.
  std::erase_if(entries, [](const EntryToTry* entry) { return entry->remedy == Remedy::RoofJoist; });
  const std::set<Kind> failed = failure.ListChecks();
  const auto isMended = [&](Kind check) {
    return std::ranges::any_of(entries, [&](const EntryToTry* entry) { return Mends(*entry, check); });
  };
  const auto passes = [&] {
    Trial trial = present;
    for (const EntryToTry* entry : entries) entry->enter(trial);
    return trial.Passes();
  };
  if (entries.size() < 2 || !std::ranges::all_of(failed, isMended) || !passes()) return {};
  for (size_t i = entries.size(); i-- > 0;) {
    const EntryToTry* left = entries[i];
    entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(i));
    if (!passes()) entries.insert(entries.begin() + static_cast<std::ptrdiff_t>(i), left);
  }
  Remedies remedies;
  remedies.needsAll = true;
  for (const EntryToTry* entry : entries) remedies.entries.push_back(entry->remedy);
  return remedies;
}

// Returns the entries each of which is enough, or else several that are enough together.
Remedies FindEntries(const Trial& present, const Failure& failure) {
  const Remedies single = FindSingleEntries(present, failure);
  return single.entries.empty() ? FindJointEntries(present, failure) : single;
}

Failure DescribeFailure(const WDesign& design, const WAnalysis* analysis) {
  Failure failure{*design.GetResults(WDesignResults::Governing), design.GetResults(WDesignResults::Fire)};
  failure.isUnloadedTip = analysis && IsUnloadedTip(*analysis, failure.found.deflection);
  return failure;
}

void Explain(const WMember& member, const Trial& present, WDesign& design) {
  if (!design.GetResults(WDesignResults::Governing)) return;
  design.remedies = FindEntries(present, DescribeFailure(design, member.GetCurrentAnalysis()));
}

Trial MakeTrial(WMember member, const DesignSettings& settings) {
  ForgetDesign(member);  // results would only slow down the copies
  return {std::move(member), settings};
}

float GetWidth(const WProduct& product) {
  return product.GetSection()->b * static_cast<float>(std::max(product.plies, 1));
}

// By how much a fire makes a section narrower and shallower.
struct CharredSize {
  float width = 0, depth = 0;
};

CharredSize GetCharredSize(const WProduct& found) {
  const MemberDesignData* burnt = found.GetDesignResults(WDesignResults::Fire);
  if (!burnt || !burnt->fire.sectionComputed) return {};
  return {GetWidth(found) - burnt->fire.residualWidth, found.GetSection()->d - burnt->fire.residualDepth};
}

// A measure by which sections of the same grade are compared: for the bending strength of a beam or a stud, and for the
// buckling strength of a post, which may buckle in both directions. After a fire, only the remaining section counts.
float GetStrength(const WMember& member, const CatalogueChoice& choice, const CharredSize& charred) {
  if (member.IsSteel()) return choice.section->Mr;
  const float width = std::max(0.0f, choice.section->b * static_cast<float>(choice.plies) - charred.width),
              depth = std::max(0.0f, choice.section->d - charred.depth);
  const float least = member.data.usage == Usage::Column ? std::min(width, depth) : depth;
  return width * depth * least * (member.data.usage == Usage::Column ? least : 1);
}

// Returns the strongest section that is lighter than all sections found. It has the material and grade of the first of
// them, and a usual shape: a section that is much deeper wouldn't be built in its place.
std::optional<CatalogueChoice> FindStrongestLighter(const WMember& member, const DesignSettings& settings) {
  constexpr float mostTimesFirst = 1.5f, mostTimesPly = 8;
  const std::vector<WProduct>& found = member.results.candidates;
  const WProduct& first = found.front();
  const float least = std::ranges::min(found, {}, &WProduct::GetWeightPerLength).GetWeightPerLength();
  const CharredSize charred = GetCharredSize(first);
  std::optional<CatalogueChoice> strongest;
  ForEachChoice(member, settings, [&](const CatalogueChoice& choice) {
    const DBSection& section = *choice.section;
    const bool isUsual =
        section.d <= mostTimesFirst * first.GetSection()->d + 0.001f &&
        (choice.material->materialType == MaterialType::IJoist || section.d <= mostTimesPly * section.b + 0.001f);
    if (choice.species != first.GetSpecies() || choice.listedGrade != first.GetGrade() || !isUsual ||
        choice.GetWeightPerLength() >= least * 0.999f || IsBarredByMaker(member, choice))
      return CatalogueStep::Next;
    if (!strongest || GetStrength(member, choice, charred) > GetStrength(member, *strongest, charred))
      strongest = choice;
    return CatalogueStep::Next;
  });
  return strongest;
}

// Returns the section that has the size of the first section found, but consists of more plies.
std::optional<CatalogueChoice> FindSameSizeInPlies(const WMember& member, const DesignSettings& settings) {
  const WProduct& first = member.results.candidates.front();
  std::optional<CatalogueChoice> same;
  ForEachChoice(member, settings, [&](const CatalogueChoice& choice) {
    const float width = choice.section->b * static_cast<float>(choice.plies);
    if (choice.species != first.GetSpecies() || choice.listedGrade != first.GetGrade() ||
        choice.plies <= std::max(first.plies, 1) || !AreEqual(width, GetWidth(first)) ||
        !AreEqual(choice.section->d, first.GetSection()->d) || IsBarredByMaker(member, choice))
      return CatalogueStep::Next;
    same = choice;
    return CatalogueStep::Stop;
  });
  return same;
}

// Designs a section that the search has left out. If it fails, stores it as `closest`, with the entries that help.
// `needsRemedy`: does so only if there are such entries. Returns true if the section was stored.
bool ExplainLeftOut(WMember& member, const DesignSettings& settings, const std::optional<CatalogueChoice>& leftOut,
                    bool needsRemedy) {
  if (!leftOut) return false;
  const Trial present = MakeTrial(WithSection(member, *leftOut), settings);
  MErrorArray ignored;
  DesignProcess process(present.member, settings, ignored);
  if (!process.Prepare() || !process.Design() || process.GetFound().givenPasses) return false;
  WProduct failed = *process.GetFound().given;
  WDesign& design = failed.designs.front();
  Failure failure = DescribeFailure(design, process.GetRun().analysis);
  // Balconies keep their limits, since people would notice how far they sink.
  failure.isUnloadedTip = failure.isUnloadedTip && BearsRoofAlone(member);
  design.remedies = FindEntries(present, failure);
  if (needsRemedy && design.remedies.entries.empty()) return false;
  member.results.closest = std::move(failed);
  return true;
}

void ExplainMissingSection(WMember& member, const DesignSettings& settings) {
  if (!ExplainLeftOut(member, settings, FindSameSizeInPlies(member, settings), false))
    ExplainLeftOut(member, settings, FindStrongestLighter(member, settings), true);
}

}  // namespace

void FindRemedies(WMember& member, const DesignSettings& settings) {
  WMemberResults& results = member.results;
  std::vector<WDesign>& designs = member.data.product.designs;
  if (!results.designMode && !results.passed && !designs.empty())
    Explain(member, MakeTrial(member, settings), designs.front());
  else if (results.closest)
    Explain(member, MakeTrial(WithSection(member, CatalogueChoice(*results.closest)), settings),
            results.closest->designs.front());
  else if (results.designMode && !results.candidates.empty() && !(member.IsSteel() && member.IsColumnLike()))
    ExplainMissingSection(member, settings);
}
