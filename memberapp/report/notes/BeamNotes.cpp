// Design notes of beams, joists and rafters.
#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTraits.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/DesignRun.h"
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/ijoist/reinforcement/CantileverRules.h"
#include "member/model/DesignCases.h"
#include "member/model/EditionMembers.h"
#include "member/records/ConceptOutcome.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/notes/EditionNotes.h"
#include "memberapp/report/notes/SubjectNotes.h"
#include "memberapp/report/sections/FireAndFloor.h"
#include "memberapp/report/sections/MemberDescription.h"

using namespace DesignNote;

namespace {

bool IsLumber(const ReportInput& input) {
  return input.Is(MaterialType::Sawn) || input.Is(MaterialType::MSR);
}

bool IsLumberOrSCL(const ReportInput& input) {
  return IsLumber(input) || input.Is(MaterialType::SCL);
}

// O86-19 6.5.3.2.1: true if the section is so stocky that it needs no lateral support.
bool IsStocky(const ReportInput& input) {
  const float ratio = GetDepthToBreadth(input);
  return input.GetO86Year() >= 2019 && ratio > 0 && ratio <= 2.50001f;
}

// True if the bending strength near the ends of the timber may govern. Beams and stringers are graded for a single
// span, which bends most in its middle third. Near the ends their knots may be twice as large, so this function
// expects only half the bending strength there.
bool ReliesOnItsEnds(const ReportInput& input) {
  constexpr float harmless = 0.5f;
  return !input.IsDesignMode() && input.designData.sizeClass == CustomSizeClass::BeamsAndStringers &&
         std::ranges::any_of(input.designData.bending.sign, [](const auto& at) { return at.ratio > harmless; });
}

// Adds notes on the lateral support of composite lumber and I-joists. Editions of firms have notes of their own.
void AddLateralSupport(const ReportInput& input, NoteList& notes) {
  if (!HasProductLine(ProductLine::None) || GetEdition().ijoistNoteText || EditionHas(EditionTrait::OwnSCLNotes))
    return;
  notes.AddIf(IsUSA() && input.Is(MaterialType::SCL), SCLLateralSupport);
  notes.AddIf(input.Is(MaterialType::IJoist) && !input.HasOpenWeb(), IJoistLateralSupport);
}

void AddGradeNotes(const ReportInput& input, NoteList& notes) {
  const bool continuous = input.member.GetSpanCount() > 1;
  notes.AddIf(input.Is(MaterialType::Sawn) && continuous && input.GetO86Year() < 2014,
              IsUSA() ? ContinuousGradingUS : ContinuousGradingCanada);
  notes.AddIf(continuous && input.GetO86Year() >= 2014 && ReliesOnItsEnds(input), GradedForOneSpan);
  notes.AddIf(IsUSA() && IsLumber(input) && !EditionHas(EditionTrait::NoLumberBracingNote), LumberLateralSupport);
  AddLateralSupport(input, notes);
  if (!IsPlainGlulam(input) || input.Is(ProductCode::Glulam9) || input.Is(ProductCode::Glulam10)) return;
  const GradeEntry* grade = input.member.GetGrade();
  if (IsUSA())
    notes.AddIf(continuous, BalancedLayup);
  else  // grades whose name ends in EX are as strong under negative moments as under positive ones
    notes.AddIf(continuous && !(grade && grade->name.ends_with("EX")), EXGrades);
  notes.AddIf(IsUSA() || !IsMetric(), GlulamActualSize);
  notes.AddIf(IsUSA(), GlulamLateralSupport, GlulamBearing);
}

void AddCanadianJoistNotes(const ReportInput& input, NoteList& notes) {
  // True if the report already names the panels of a floor, or warns above the notes that it is an open deck.
  // Such a floor needs no note on its sheathing.
  const bool toldAbove = input.GetUsage() == Usage::FloorJoist &&
                         (!input.member.data.dryService[0] || !DescribeFloorAssembly(input).empty());
  notes.AddIf(IsLumber(input) && input.member.data.loadSharing == LoadSharing::Case2 && !toldAbove, SheathedJoists);
  if (input.gravity.CalculateKL && !input.designData.bending.stabilityNotRequired) return notes.Add(KLCalculated);
  if (IsStocky(input)) return;
  const float ratio = GetDepthToBreadth(input);
  notes.Add(JoistBracing);
  input.GetO86Year() >= 2019 && ratio >= 2.5f && ratio < 4 ? notes.Continue(JoistBracingA)
                                                           : notes.Continue(JoistBracingAB);
  if (input.IsDesignMode())
    notes.Continue(JoistBracingC);
  else if (ratio > 6.5f)
    notes.AddText("This joist " + notes.Get(ratio > 7.5f ? JoistTensionEdge : JoistBridging));
}

void AddSystemNotes(const ReportInput& input, NoteList& notes) {
  if (input.member.data.loadSharing == LoadSharing::None) return;
  if (input.material.multiPly)
    return notes.AddIf(input.Is(MaterialType::SCL), IsUSA() ? FieldAssembledPliesUS : FieldAssembledPlies);
  if (!input.IsBeamUsage() || !HasSystemFactor(input)) return;
  const float spacing =
      IsUSA() ? ToInternalLength(24, Imperial, Scale::Inch) : ToInternalLength(610, Metric, Scale::Millimetre);
  const std::string apart = FormatSizeText(spacing, {.precision = 1, .label = true});
  if (IsUSA()) notes.Add(RepetitiveSystem, apart);
  if (IsCanada() && IsLumber(input)) notes.Add(LumberSystem, apart);
  if (IsCanada() && input.Is(MaterialType::Glulam)) notes.Add(GlulamSystem, apart);
  if (IsCanada() && input.Is(MaterialType::SCL)) notes.Add(SCLSystem, apart);
}

// Adds a note on the lateral restraint that the beam needs so that KL is 1.
void AddRestraintByDepth(const ReportInput& input, NoteList& notes) {
  struct Rule {
    float above;  // the rule applies to ratios of depth to breadth above this one
    EditionText text;
  };
  constexpr Rule rules[] = {{7.51f, BothEdgesHeld},
                            {6.51f, EdgesHeldOrBridging},
                            {5.01f, CompressionEdgeFastened},
                            {4.01f, PurlinsAndTieRods}};
  if (input.gravity.CalculateKL || NeedsStabilityFactor(input)) return;
  const auto rule =
      std::ranges::find_if(rules, [&](const Rule& each) { return GetDepthToBreadth(input) > each.above; });
  if (rule != std::end(rules)) notes.AddText("This beam " + notes.Get(rule->text));
}

void AddCanadianBeamNotes(const ReportInput& input, NoteList& notes) {
  const bool deep = GetDepthToBreadth(input) > 2.501f, glulam = input.Is(MaterialType::Glulam);
  notes.AddIf(IsLumberOrSCL(input) && !input.designData.bending.stabilityNotRequired, KLCalculated);
  if (IsPemroseLamMember(input.member) || input.Is(ProductCode::LVL14)) return;
  notes.AddIf(input.member.IsSteel(), SteelRestraint, SteelWeb);
  notes.AddIf(input.member.IsSteel() && IsLoadedAtSide(input.member), SteelTorsion);
  notes.AddIf(glulam && (deep || input.IsDesignMode()), GlulamRestraint);
  if (IsLumberOrSCL(input) && input.IsDesignMode()) {
    notes.AddText(notes.Get(RestraintByDepth) + "\n" + notes.Get(PliesFastened));
  } else if (IsLumberOrSCL(input)) {
    notes.AddIf(!IsStocky(input), BeamRestraint);
    AddRestraintByDepth(input, notes);
  }
  notes.AddIf((glulam || IsLumberOrSCL(input)) && deep && IsHeldAtEndsOnly(input), RestrainedAtEndsOnly);
}

void AddBuiltUpBeamNote(const ReportInput& input, NoteList& notes) {
  const bool hasOwnNotes = IsOwnLVL(input) || (EditionHas(EditionTrait::OwnSCLNotes) && input.Is(MaterialType::SCL)) ||
                           input.Is(ProductCode::SCL15) || input.Is(ProductCode::TessalineLVL);
  if (input.HasPlies() && !hasOwnNotes)
    notes.AddText(notes.Get(input.gravity.BuiltupSinglePlyKL ? PliesContinuous : PliesJoined) +
                  notes.Get(PliesTopLoaded));
}

// Adds notes on the source of hanger resistances. The installed table has generic hangers, whose
// values must not be taken for those of a maker.
void AddHangerNotes(const ReportInput& input, NoteList& notes) {
  const std::vector<BearingResults::Support>& bearings = input.designData.bearing.supports;
  bool generic = false, listed = false, notched = false, ofUnknownWood = false;
  for (int i = 0; i < std::ssize(bearings); ++i) {
    if (bearings[i].hanger.empty()) continue;
    (bearings[i].hanger.starts_with("Generic") ? generic : listed) = true;
    notched |= input.member.HasNotchAt(i);
    const WSupportingMember* header = input.member.GetSupportAt(i);
    ofUnknownWood |= header && !header->GetSpecies();
  }
  notes.AddIf(generic, GenericHangers);
  notes.AddIf(listed, HangerResistances);
  notes.AddIf(notched, listed ? NotchedHanger : NotchedGenericHanger);
  notes.AddIf(ofUnknownWood, HeadersUnknown);
}

// True if new supports have to be of Douglas Fir-Larch, since weaker wood would be crushed.
bool NeedsDouglasFirBelow(const ReportInput& input) {
  constexpr float weakest = 0.65f;  // resistance to compression below a beam: Hem-Fir over Douglas Fir-Larch, rounded
  const std::vector<BearingResults::Support>& bearings = input.designData.bearing.supports;
  for (int i = 0; i < std::ssize(bearings); ++i) {
    const WSupportingMember* at = input.member.GetSupportAt(i);
    if (at && at->IsDesignableSupport() && at->support.type != SupportType::Column && at->GetSpecies() &&
        at->GetSpecies()->name == "D.Fir-L" && GetSupportRatioAsBuilt(*at, bearings[i]) > weakest)
      return true;
  }
  return false;
}

// True if the point loads at one place between the supports add up to `heavy` or more.
bool HasPointLoadFrom(float heavy, const WMember& member) {
  const float same = ToInternalLength(1, Imperial, Scale::Inch);
  const auto isPoint = [](const WLoad* load) {
    return load->GetShapeCode() == WLoadShape::Point && load->GetMemberLoadType() < WMemberLoadType::PointOfInterest;
  };
  return std::ranges::any_of(member.data.loads, [&](const WLoad* here) {
    float sum = 0;
    for (const WLoad* load : member.data.loads)
      if (isPoint(here) && isPoint(load) && std::fabs(load->GetStart() - here->GetStart()) < same)
        sum += load->GetMagnitude(WLoadEnd::Start);
    return sum >= heavy;
  });
}

// True if a post of the usual thickness may crush the top of this member. The member resists as much below the post as
// on a support that is as long as the post is thick.
bool CrushesUnderPost(const ReportInput& input) {
  const float post = ToInternalLength(3.5f, Imperial, Scale::Inch), loadFactor = IsCanada() ? 1.4f : 1;
  float capacity = 0;
  for (const BearingResults::Support& at : input.designData.bearing.supports)
    if (at.length > 0) capacity = std::max(capacity, at.capacity * post / (at.length * at.areaFactor));
  return capacity > 0 && HasPointLoadFrom(capacity / loadFactor, input.member);
}

// True if the reinforcement that the user chose for a cantilever has no room there.
bool LacksChosenReinforcement(const ReportInput& input) {
  const WMember& member = input.member;
  const WReinforcement& chosen = member.iJoist.reinforcement;
  const auto& supports = input.designData.iJoist.supports;
  const bool always = GetCantileverRules().fitting == CantileverRules::AsAsked && !chosen.onlyIfNeeded;
  const int last = member.GetSpanCount();
  if (!input.IsEditionIJoistMember() || chosen.kind == ReinforcementKind::None || !always ||
      std::ssize(supports) <= last)
    return false;
  const auto isBare = [&](int support) { return supports.at(support).reinforcement == ReinforcementKind::None; };
  return (member.IsFreeEnd(0) && isBare(1)) || (member.IsFreeEnd(last) && isBare(last - 1));
}

// Adds a note if nothing checks the nails of the reinforcement beside a cantilever. Its strength counts in full, as if
// it were nailed by the maker's detail.
void AddReinforcementNails(const ReportInput& input, NoteList& notes) {
  const IJoistResults& joist = input.designData.iJoist;
  const auto isReinforced = [](const auto& at) { return at.reinforcement != ReinforcementKind::None; };
  const auto found = std::ranges::find_if(joist.supports, isReinforced);
  if (found == joist.supports.end() || joist.fasteners.checked || !HasProductLine(ProductLine::None)) return;
  const char* piece = found->reinforcement == ReinforcementKind::IJoist ? "cutoff" : "panels";
  notes.Add(ReinforcementNails, piece);
  notes.Confirm(Format("nails of the %s", piece));
}

// True if the member bends over a connection, where the holes for its fasteners weaken the section.
bool BendsOverConnection(const WMember& member) {
  for (int support = 1; support < member.GetSpanCount(); ++support)
    if (member.IsConnection(support)) return !member.IsSteel();
  return false;
}

}  // namespace

void AddBeamNotes(const ReportInput& input, NoteList& notes) {
  const WMember& member = input.member;
  const float angle = member.data.orientationAngle;
  AddFloorLoadNotes(input, notes);
  notes.AddIf(member.IsBeamWithGlobalOption() && !member.data.continuousSupport && member.HasAreaLoad(), JoistsEndHere);
  if (input.Is(ProductCode::TessalineLVL) && input.IsBuiltUp())
    notes.Add(TessalinePlies, IsCanada() ? "(Canada) " : "");
  AddTrussLineNotes(input, notes);
  notes.AddIf(input.IsBeamUsage() && GetShearRatioIfJoistsHang(input.designData.shear) > 0, ShearOfLoadsOnTop);
  AddGradeNotes(input, notes);
  if (IsCanada() && input.IsJoistUsage() && IsLumberOrSCL(input)) AddCanadianJoistNotes(input, notes);
  AddSystemNotes(input, notes);
  if (IsCanada() && input.IsBeamUsage()) AddCanadianBeamNotes(input, notes);
  if (input.IsBeamUsage()) AddBuiltUpBeamNote(input, notes);
  AddHangerNotes(input, notes);
  notes.AddIf(BendsOverConnection(member), HolesOverConnection);
  notes.AddIf(!member.IsSteel() && NeedsDouglasFirBelow(input), SupportsAsNew);
  if (input.Is(MaterialType::IJoist))
    notes.AddIf(!input.HasOpenWeb() && HasPointLoadFrom(ToInternalForce(1000, Imperial, Scale::Pound), member),
                WebsUnderPointLoads);
  else
    notes.AddIf(!member.IsSteel() && CrushesUnderPost(input), TopUnderPointLoads);
  notes.AddIf(LacksChosenReinforcement(input), ReinforcementLeftOut);
  AddReinforcementNails(input, notes);
  AddEditionJoistNotes(input, notes);
  AddRoofLoadNotes(input, notes);
  notes.AddIf(IsWithoutFireExposure(input) && input.Is(MaterialType::SCL) && input.IsBeamUsage(), SCLNotRated);
  notes.AddIf(GetEdition().offersIgnoringCantilevers && input.gravity.IgnoreCantileverDeflection &&
                  member.GetCantilevers() != Cantilevers::None,
              CantileverDeflectionIgnored);
  AddJoistLineNotes(input, notes);
  notes.AddIf(angle > 0.001f && !AreEqual(angle, 90), IsCanada() ? ObliqueCanada : ObliqueUS);
  notes.AddIf(input.HasOpenings() && HasProductLine(ProductLine::None), WebHoleSource);
}
