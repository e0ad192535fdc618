#include "memberapp/report/notes/DesignNotes.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTable.h"
#include "common/edition/EditionTraits.h"
#include "common/units/AreaLoads.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/DesignRun.h"
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/floor/PanelVibration.h"
#include "member/checks/ijoist/reinforcement/CantileverRules.h"
#include "member/design/input/FireExposure.h"
#include "member/design/input/MemberAnalysis.h"
#include "member/model/DesignCases.h"
#include "member/model/EditionMembers.h"
#include "member/model/FireApplicability.h"
#include "member/texts/LoadValues.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/notes/EditionNotes.h"
#include "memberapp/report/sections/FireAndFloor.h"
#include "memberapp/report/sections/LoadCombinationList.h"
#include "memberapp/report/sections/MemberDescription.h"

using namespace DesignNote;

namespace {

constexpr int HardwoodGroup = 2;  // of US glulam species

bool IsLumber(const ReportInput& input) {
  return input.Is(MaterialType::Sawn) || input.Is(MaterialType::MSR);
}
bool IsLumberOrSCL(const ReportInput& input) {
  return IsLumber(input) || input.Is(MaterialType::SCL);
}
bool IsPlainGlulam(const ReportInput& input) {
  return input.Is(MaterialType::Glulam) && !IsPemroseLamMember(input.member);
}
// O86-19 6.5.3.2.1: such a section needs no lateral support.
bool IsStocky(const ReportInput& input) {
  const float ratio = GetDepthToBreadth(input);
  return input.GetO86Year() >= 2019 && ratio > 0 && ratio <= 2.50001f;
}
// US: fire design is on, and this member, which could have one, has no exposed side.
bool IsWithoutFireExposure(const ReportInput& input) {
  return IsUSA() && input.gravity.FireRatingCheck && !input.member.HasFireExposure() &&
         IsFireCheckable(input.member, input.gravity);
}

// Those of O86 need no word.
std::string GetValueSource(const ReportInput& input, const NoteList& notes) {
  const bool ofProduct = input.Is(MaterialType::SCL) || input.Is(MaterialType::IJoist) || input.Is(MaterialType::CLT);
  if (input.material.custom) return notes.Get(CustomValues);
  if (ofProduct && IsStandardEdition()) return notes.Get(ProductValues);
  return IsUSA() ? notes.Get(SupplementValues) : "";
}

void AddBasis(const ReportInput& input, NoteList& notes) {
  const std::string source = GetValueSource(input, notes);
  const WGravityDesignSettings& gravity = input.gravity;
  if (IsUSA()) {
    const int year = input.GetCodeYear();
    notes.Add(gravity.IsLRFD() ? LoadFactorBasis : AllowableStressBasis, year >= 2024 ? 2024 : 2021, year, source);
  } else if (input.member.IsSteel()) {
    notes.Add(input.IsUpright() ? SteelColumnBasis : SteelBeamBasis, gravity.NBCversion);
  } else {
    const std::string update = notes.Get(O86Update);
    const std::string standard = Format("CSA O86-%02d", input.GetO86Year() % 100);
    std::string text = notes.Get(CanadianBasis, Format("%d", gravity.NBCversion), standard, update);
    if (update.empty()) text = ReplaceAll(text, "in Wood standard,", "in Wood standard.");
    notes.AddText(source.empty() ? text : Trim(text) + "\n    " + source);
  }
  if (HasTrussLine())
    notes.Add(VerifyLimits);
  else
    notes.AddIf(!HasPemroseNotes(input) && !HasProductLine(ProductLine::CCMCJoists), VerifyDefaultLimits);
}

// Loads of another level than the combinations ask for are too small by a third and more.
void AddLoadLevels(const ReportInput& input, NoteList& notes) {
  const auto has = [&](WMemberLoadType type) { return input.member.HasLoadOfType(type); };
  notes.AddIf(input.gravity.ASCEEdition >= 2022 && has(WMemberLoadType::Snow), SnowAtStrengthLevel);
  notes.AddIf(has(WMemberLoadType::Wind) && TakesWindAtStrengthLevel(input.gravity, input.settings.analysis.DesignCode),
              WindAtStrengthLevel);
  notes.AddIf(has(WMemberLoadType::Seismic), IsUSA() ? EarthquakeAsEnteredUS : EarthquakeAsEnteredCanada);
  notes.AddIf(has(WMemberLoadType::Impact), ImpactAsBlow);
  notes.AddIf(IsCanada() && input.member.data.importanceCategory == ImportanceCategory::Low &&
                  (has(WMemberLoadType::Live) || has(WMemberLoadType::StorageLiveCanada)),
              LowImportance);
  // Where live load is the companion. No entry tells what the building is used for.
  const bool hasLeading = has(WMemberLoadType::Snow) || has(WMemberLoadType::RoofLive) || has(WMemberLoadType::Wind) ||
                          has(WMemberLoadType::Seismic);
  notes.AddIf(IsUSA() && input.gravity.IsLRFD() && input.settings.analysis.LRFDUsePt5Live && hasLeading &&
                  has(WMemberLoadType::Live) && input.member.AllowsHalfLiveLoad(),
              HalfLiveLoad);
}

// Whoever orders the timber must know that its strength is not that of the grade of its size.
bool TakesBeamGradesForPosts(const ReportInput& input) {
  return input.gravity.UseBeamStringerGrade && HasLargeSections(input.member) &&
         input.section.sizeClass != SizeClass::BeamsAndStringers;
}

void AddGlulamValueNotes(const ReportInput& input, NoteList& notes) {
  if (!IsPlainGlulam(input)) return;
  const SpeciesEntry* species = input.member.GetSpecies();
  notes.AddIf(IsUSA() && GetEdition().ownGlulamShear && input.design.factors.SectionShearFactor > 1.001f,
              ShearIncreased);
  if (IsCanada() && input.member.GetLoadedFace() == LoadedFace::Depth) {
    notes.Add(LaterallyLoadedGlulam);
    const SpeciesEntry* lumber = FindLaminationSpecies(&GetMaterialData(), species ? species->name : "");
    if (lumber && !HasWeakAxisProperties(&input.material)) notes.Add(LaminationLumber, lumber->name);
  }
  if (IsUSA() && species && !HasEditionProductFlag(&input.material, true))
    notes.Add(species->speciesGroup == HardwoodGroup ? HardwoodGlulam : SoftwoodGlulam);
}

// --- Columns and walls ---

bool IsShortColumn(const ReportInput& input) {
  constexpr float shortBelow = 11;
  const auto& directions = input.designData.axial.direction;
  const float slenderness = std::ranges::max(directions, {}, &AxialResults::Direction::slenderness).slenderness;
  return !input.IsDesignMode() && slenderness > 0 && slenderness < shortBelow;
}

// The limit is higher while the live loads are those of construction.
bool IsTooSlenderToStay(const WMember& member, const MemberDesignData& found) {
  constexpr float limit = 50;
  const auto& [acrossDepth, acrossWidth, acrossPly] = found.axial.direction;
  const bool apart = found.plies > 1 && member.data.builtUpFastener == BuiltUpFastener::NotConnected;
  return member.data.liveLoadsAreConstruction &&
         std::max(acrossDepth.slenderness, (apart ? acrossPly : acrossWidth).slenderness) > limit;
}

void AddSlendernessNote(const ReportInput& input, NoteList& notes) {
  const WMember& member = input.member;
  if (!input.IsDesignMode()) return notes.AddIf(IsTooSlenderToStay(member, input.designData), SlenderInConstruction);
  const auto isTooSlender = [&](const WProduct& candidate) {
    const MemberDesignData* found = candidate.GetDesignResults(WDesignResults::Governing);
    return found && IsTooSlenderToStay(member, *found);
  };
  notes.AddIf(std::ranges::any_of(member.results.candidates, isTooSlender), SlenderSuggestions);
}

void AddUSColumnNotes(const ReportInput& input, NoteList& notes) {
  notes.AddIf(input.Is(MaterialType::Glulam), GlulamActualSize);
  if (input.HasPlies() && !input.Is(ProductCode::PernholmSCL)) {
    notes.Add(BuiltUpColumnUS);
    if (input.member.data.builtUpFastener == BuiltUpFastener::Bolted) notes.Continue(BoltHoles);
  }
  if (IsWithoutFireExposure(input)) {
    notes.AddIf(input.Is(MaterialType::SCL) && input.GetUsage() == Usage::Column, SCLNotRated);
    notes.AddIf(!input.Is(MaterialType::SCL) && IsShortColumn(input), ShortColumnRating);
  }
  notes.AddIf(input.GetUsage() == Usage::WallStud && input.member.data.sheathedBothSides, WallSheathing);
  AddSlendernessNote(input, notes);
}

void AddCanadianColumnNotes(const ReportInput& input, NoteList& notes) {
  const BuiltUpFastener fastener = input.member.data.builtUpFastener;
  notes.AddIf(input.Is(MaterialType::Glulam) && !IsMetric(),
              IsPlainGlulam(input) ? GlulamNominalSize : PemroseNominalSize);
  if (input.GetUsage() == Usage::WallStud) {
    notes.Add(WallSystemFactor);
    return notes.Continue(SheathedStuds);
  }
  if (!input.HasPlies() || input.Is(ProductCode::PernholmSCL) || fastener == BuiltUpFastener::NotConnected) return;
  notes.Add(BuiltUpColumnCanada);
  notes.Continue(FastenerDistances);
  if (fastener == BuiltUpFastener::Nailed) notes.Continue(NailSpacing, NailPenetration, NailRows);
  if (fastener == BuiltUpFastener::Bolted) notes.Continue(BoltDiameter, BoltSpacing, BoltRows, BoltHoles);
  if (fastener == BuiltUpFastener::SplitRing) notes.Continue(SplitRingSize, SplitRingSpacing, BoltHoles);
}

// Of a panel the design counts how far its middle moves.
bool CharsLopsided(const ReportInput& input) {
  const auto differ = [&](FireSide one, FireSide other) {
    const std::array<float, 4>& lost = input.designData.fire.charDepths;
    return !AreEqual(lost[static_cast<size_t>(one)], lost[static_cast<size_t>(other)]);
  };
  return input.HasResidualFireSection() && !input.member.IsCLT() &&
         (differ(FireSide::Bottom, FireSide::Top) || differ(FireSide::Right, FireSide::Left));
}

// The usual eccentricity counts on the worse side, a typed one where it was typed.
bool MayEccentricityRelieve(const WMember& member) {
  const auto pushesSideways = [](const WLoad* load) {
    return load->GetMemberLoadType() < WMemberLoadType::PointOfInterest && load->GetShapeCode() != WLoadShape::Axial;
  };
  return member.HasEccentricLoad() && !member.HasAutoEccentricityLoad() &&
         std::ranges::any_of(member.data.loads, pushesSideways);
}

// Whether what bolts or cuts leave of the section may be too weak for the pull. The weakest lumber bears several times
// this stress.
bool MayPullDecide(const ReportInput& input) {
  const float area = input.section.b * input.section.d * static_cast<float>(std::max(input.designData.plies, 1));
  const float little = Psf(50 * 144);  // 50 psi
  const float pull = -input.analysis.axial.uplift;
  return pull > 0 && (input.IsDesignMode() || pull > little * area);
}

// US: no load type is that of earth, which ASCE 7 2.3.2 multiplies by 1.6.
bool MayBearEarth(const ReportInput& input) {
  return IsUSA() && input.gravity.IsLRFD() && std::ranges::any_of(input.member.data.loads, [](const WLoad* load) {
           const WLoadShape shape = load->GetShapeCode();
           return load->GetMemberLoadType() == WMemberLoadType::Dead && shape != WLoadShape::Axial &&
                  shape != WLoadShape::Point && shape != WLoadShape::Moment;
         });
}

// Uplift is easily typed without its minus. On steep roofs wind may press.
bool IsPressedByWindAlone(const WMember& member) {
  constexpr float steep = 30, upright = 45;  // degrees
  const Usage usage = member.data.usage;
  const bool ofRoof = usage == Usage::RoofBeam || usage == Usage::RoofJoist || usage == Usage::RoofPanel;
  if (!member.column &&
      (!ofRoof || std::fabs(member.data.slopeAngle) > steep || member.data.orientationAngle > upright))
    return false;
  bool presses = false;
  for (const WLoad* load : member.data.loads) {
    if (load->GetMemberLoadType() != WMemberLoadType::Wind) continue;
    if (member.column && load->GetShapeCode() != WLoadShape::Axial) continue;
    if (std::min(load->GetMagnitude(WLoadEnd::Start), load->GetMagnitude(WLoadEnd::End)) < 0) return false;
    presses = true;
  }
  return presses;
}

// A square post with the usual eccentricity bends in the other direction as it does in the one that was designed.
bool IsAlikeBothWays(const ReportInput& input) {
  const WColumnData& column = *input.member.column;
  const bool isTyped = std::ranges::any_of(input.member.data.loads, [](const WLoad* load) {
    return !load->HasAutoEccentricity() && !IsNearZero(load->GetEccentricity());
  });
  return !input.IsDesignMode() && !input.HasPlies() && input.Is(MaterialType::Sawn) &&
         AreEqual(input.section.b, input.section.d) && !isTyped &&
         AreEqual(column.widthLateralSupport, column.depthLateralSupport) &&
         AreEqual(column.widthLengthFactor, column.depthLengthFactor);
}

void AddColumnNotes(const ReportInput& input, NoteList& notes) {
  const WMember& member = input.member;
  IsUSA() ? AddUSColumnNotes(input, notes) : AddCanadianColumnNotes(input, notes);
  notes.AddIf(input.GetUsage() == Usage::WallStud && !member.HasLoadOfType(WMemberLoadType::Wind), StudsWithoutWind);
  const WSupportingMember* base = member.GetSupportAt(0);
  if (member.column->endConditions == EndConditions::Pinned) {  // no plate holds a fixed one
    notes.AddIf(base && base->support.type == SupportType::OtherNonWood && !member.IsSteel(), BaseNotChecked);
  } else {
    notes.Add(FixedBaseHolds);
    if (member.column->endConditions == EndConditions::FixedBase) notes.Continue(TopHeldSideways);
  }
  notes.AddIf(MayBearEarth(input), EarthAsDeadLoad);
  notes.AddIf(IsPressedByWindAlone(member), UpliftNeedsMinus);
  notes.AddIf(MayPullDecide(input) && !member.IsSteel(), WholeSectionInTension);
  const bool fiveNailed = !input.IsDesignMode() && member.data.builtUpFastener == BuiltUpFastener::Nailed &&
                          input.designData.plies == 5 &&
                          input.section.b > ToInternalLength(1.25f, Imperial, Scale::Inch);
  if (fiveNailed && !IsNearZero(member.column->widthLengthFactor))
    IsUSA() ? notes.Add(FivePliesUS) : notes.Add(FivePliesCanada);
  if (input.GetUsage() == Usage::Column && (member.HasAutoEccentricityLoad() || member.HasEccentricLoad())) {
    notes.Add(EccentricityOneWay);
    if (!IsAlikeBothWays(input)) notes.Continue(EccentricityOtherWay);
  }
  notes.AddIf(MayEccentricityRelieve(member), EccentricitySide);
  notes.AddIf(CharsLopsided(input), LopsidedChar);
}

// --- Beams and joists ---

// Their knots may grow to twice the size from the middle third of a piece to its ends.
bool ReliesOnItsEnds(const ReportInput& input) {
  constexpr float harmless = 0.5f;
  return !input.IsDesignMode() && input.designData.sizeClass == CustomSizeClass::BeamsAndStringers &&
         std::ranges::any_of(input.designData.bending.sign, [](const auto& at) { return at.ratio > harmless; });
}

void AddGradeNotes(const ReportInput& input, NoteList& notes) {
  const bool continuous = input.member.GetSpanCount() > 1;
  notes.AddIf(input.Is(MaterialType::Sawn) && continuous && input.GetO86Year() < 2014,
              IsUSA() ? ContinuousGradingUS : ContinuousGradingCanada);
  notes.AddIf(continuous && input.GetO86Year() >= 2014 && ReliesOnItsEnds(input), GradedForOneSpan);
  notes.AddIf(IsUSA() && IsLumber(input) && !EditionHas(EditionTrait::NoLumberBracingNote), LumberLateralSupport);
  if (!IsPlainGlulam(input) || input.Is(ProductCode::Glulam9) || input.Is(ProductCode::Glulam10)) return;
  notes.AddIf(continuous, IsUSA() ? BalancedLayup : EXGrades);
  notes.AddIf(IsUSA() || !IsMetric(), GlulamActualSize);
  notes.AddIf(IsUSA(), GlulamLateralSupport, GlulamBearing);
}

void AddCanadianJoistNotes(const ReportInput& input, NoteList& notes) {
  // Above, a warning tells it of open decks, and the design data name the panels of a floor.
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

// What holds the beam so that KL is 1.
void AddRestraintByDepth(const ReportInput& input, NoteList& notes) {
  struct Rule {
    float above;  // depth to breadth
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
  notes.AddIf(input.member.IsSteel() && input.member.GetCantilevers() != Cantilevers::None &&
                  input.member.beam->topLateralSupport == LateralSupport::AtSupports,
              SteelCantilever);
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

// The installed table holds no maker's products: its values must not pass for a maker's.
void AddHangerNotes(const ReportInput& input, NoteList& notes) {
  const std::vector<BearingResults::Support>& bearings = input.designData.bearing.supports;
  bool generic = false, listed = false, notched = false;
  for (int i = 0; i < std::ssize(bearings); ++i) {
    if (bearings[i].hanger.empty()) continue;
    (bearings[i].hanger.starts_with("Generic") ? generic : listed) = true;
    notched |= input.member.HasNotchAt(i);
  }
  notes.AddIf(generic, GenericHangers);
  notes.AddIf(listed, HangerResistances);
  notes.AddIf(notched, listed ? NotchedHanger : NotchedGenericHanger);
}

// The wood of new supports, where another would be crushed.
bool NeedsDouglasFirBelow(const ReportInput& input) {
  constexpr float weakest = 0.65f;  // of the usual species, to Douglas Fir-Larch
  const std::vector<BearingResults::Support>& bearings = input.designData.bearing.supports;
  for (int i = 0; i < std::ssize(bearings); ++i) {
    const WSupportingMember* at = input.member.GetSupportAt(i);
    if (at && at->IsDesignableSupport() && at->support.type != SupportType::Column && at->GetSpecies() &&
        at->GetSpecies()->name == "D.Fir-L" && bearings[i].supportRatio > weakest)
      return true;
  }
  return false;
}

// Between the supports, of all loads at one place.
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

// A post or stud of the usual thickness on this member, which bears as much there as on a support of that length.
bool CrushesUnderPost(const ReportInput& input) {
  const float post = ToInternalLength(3.5f, Imperial, Scale::Inch), loadFactor = IsCanada() ? 1.4f : 1;
  float capacity = 0;
  for (const BearingResults::Support& at : input.designData.bearing.supports)
    if (at.length > 0) capacity = std::max(capacity, at.capacity * post / (at.length * at.areaFactor));
  return !input.IsDesignMode() && capacity > 0 && HasPointLoadFrom(capacity / loadFactor, input.member);
}

// The piece that was chosen for a cantilever finds no place beside it.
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

bool IsFloorSurface(const WMember& member) {
  return member.data.usage == Usage::FloorJoist || member.data.usage == Usage::FloorPanel;
}

// What the supports of a slope must hold beside the reactions that are printed.
void AddSlopeNotes(const ReportInput& input, NoteList& notes) {
  const float slope = std::fabs(input.member.data.slopeAngle);
  if (slope < 0.001f) return;
  notes.Add(SlopedBearing);
  notes.Add(LoadsOnSlope);
  notes.AddIf(input.GetUsage() == Usage::RoofJoist, RafterThrust);
  constexpr float steepestRamp = 20;  // degrees
  notes.AddIf(IsFloorSurface(input.member) && slope > steepestRamp, CutStringers);
  if (input.member.HasLoadOfType(WMemberLoadType::Wind)) notes.Add(WindAcrossSlope, std::tan(DegreesToRadians(slope)));
}

bool HasLiveAreaLoadFrom(float poundsPerSquareFoot, const WMember& member) {
  const float least = Psf(poundsPerSquareFoot);
  return std::ranges::any_of(member.data.loads, [&](const WLoad* load) {
    return load->GetMemberLoadType() == WMemberLoadType::Live && load->GetDistribution() == WDistribution::Area &&
           load->GetMagnitude(WLoadEnd::Start) >= least;
  });
}

// Whether the 1.3 kN that a roof must bear anywhere may do more than the snow along the whole joist.
bool MayOneLoadExceedSnow(const WMember& member) {
  const float one = ToInternalForce(1.3f, Metric, Scale::Kilonewton);
  float snow = 0, longest = 0;
  for (const WLoad* load : member.data.loads)
    if (load->GetMemberLoadType() == WMemberLoadType::Snow && load->GetDistribution() == WDistribution::Area &&
        load->IsFullLength())
      snow = std::max(
          snow, std::min(load->GetMagnitude(WLoadEnd::Start), load->GetMagnitude(WLoadEnd::End)) * member.GetSpacing());
  for (int span = 0; span < member.GetSpanCount(); ++span) {
    if (member.GetSpanKind(span) != SpanKind::Ordinary) continue;
    if (snow * member.GetSpanLength(span) < 2 * one) return true;
    longest = std::max(longest, member.GetSpanLength(span));
  }
  for (int span = 0; span < member.GetSpanCount(); ++span)
    if (member.GetSpanKind(span) != SpanKind::Ordinary &&
        one * member.GetSpanLength(span) > snow * longest * longest / 8)
      return true;
  return false;
}

// Floors whose live load is above that of dwellings, and Canadian roofs (NBC 4.1.5.9).
const char* NeedsConcentratedLoad(const WMember& member) {
  if (IsCanada() && member.data.usage == Usage::RoofJoist) return MayOneLoadExceedSnow(member) ? "Roofs" : nullptr;
  return IsFloorSurface(member) && HasLiveAreaLoadFrom(45, member) ? "Floors of offices, schools, garages and the like"
                                                                   : nullptr;
}

// A wheel presses harder, and on less, than the load that the program offers. ASCE 7 4.10.1, NBC table 4.1.5.9.
void AddLoadOfCars(const WMember& member, NoteList& notes) {
  constexpr float aboveGarages = 51;  // psf, or 2.4 kPa
  const float ofCar =
      IsUSA() ? ToInternalForce(3000, Imperial, Scale::Pound) : ToInternalForce(11, Metric, Scale::Kilonewton);
  const bool isBorne = std::ranges::any_of(member.data.loads, [&](const WLoad* load) {
    return load->GetMemberLoadType() == WMemberLoadType::ConcentratedLive &&
           GetConcentratedLoad(member, *load).force > 0.99f * ofCar;
  });
  if (IsFloorSurface(member) && !HasLiveAreaLoadFrom(aboveGarages, member) && !isBorne)
    notes.Continue(IsUSA() ? LoadOfCarsUS : LoadOfCarsCanada);
}

// TQR 3.4.2.2(a) leaves out the loads within the depth of a support only where they stand on the edge that is not
// borne.
bool PassesByLoadsOnTop(const ReportInput& input) {
  const ShearResults& shear = input.designData.shear;
  return IsUSA() && input.IsBeamUsage() && !input.IsDesignMode() && shear.passed && shear.resistance > 0 &&
         shear.supportForce > shear.resistance;
}

// Ridges and lintels are level below any roof.
bool IsOfFlatRoof(const WMember& member) {
  const bool isSurface = member.data.usage == Usage::RoofJoist || member.data.usage == Usage::RoofPanel;
  const float drained = 0.25f / 12;  // a quarter inch in a foot, ASCE 7 8.3
  const float steepest = std::max(std::fabs(member.data.slopeAngle), member.data.orientationAngle);  // of a purlin
  return isSurface && std::tan(DegreesToRadians(std::min(steepest, 45.0f))) < drained - 0.0001f;
}

void AddBeamNotes(const ReportInput& input, NoteList& notes) {
  const WMember& member = input.member;
  const float angle = member.data.orientationAngle;
  const bool concentrated =
      IsDesignedForConcentratedLoad(member, input.settings.analysis) && member.HasConcentratedLiveLoad();
  const char* needsConcentrated = NeedsConcentratedLoad(member);
  notes.AddIf(concentrated, ConcentratedLoadBorne);
  if (needsConcentrated && !concentrated) notes.Add(NoConcentratedLoad, needsConcentrated);
  if (needsConcentrated || concentrated) AddLoadOfCars(member, notes);
  notes.AddIf(HasConcreteTopping(input), WeightOfTopping);
  const bool byAllowableStress = IsUSA() && !input.gravity.IsLRFD();
  notes.AddIf(HasLiveAreaLoadFrom(98, member),  // 4.8 kPa: the least of warehouses in Canada
              byAllowableStress ? StorageLoadsASD : StorageLoads);
  notes.AddIf(member.IsBeamWithGlobalOption() && !member.data.continuousSupport && member.HasAreaLoad(), JoistsEndHere);
  if (input.Is(ProductCode::TessalineLVL) && input.IsBuiltUp())
    notes.Add(TessalinePlies, IsCanada() ? "(Canada) " : "");
  AddTrussLineNotes(input, notes);
  notes.AddIf(PassesByLoadsOnTop(input), ShearOfLoadsOnTop);
  AddGradeNotes(input, notes);
  if (IsCanada() && input.IsJoistUsage() && IsLumberOrSCL(input)) AddCanadianJoistNotes(input, notes);
  AddSystemNotes(input, notes);
  if (IsCanada() && input.IsBeamUsage()) AddCanadianBeamNotes(input, notes);
  if (input.IsBeamUsage()) AddBuiltUpBeamNote(input, notes);
  AddHangerNotes(input, notes);
  notes.AddIf(!member.IsSteel() && NeedsDouglasFirBelow(input), SupportsAsNew);
  if (input.Is(MaterialType::IJoist))
    notes.AddIf(!input.HasOpenWeb() && HasPointLoadFrom(ToInternalForce(1000, Imperial, Scale::Pound), member),
                WebsUnderPointLoads);
  else
    notes.AddIf(!member.IsSteel() && CrushesUnderPost(input), TopUnderPointLoads);
  notes.AddIf(LacksChosenReinforcement(input), ReinforcementLeftOut);
  AddEditionJoistNotes(input, notes);
  AddSlopeNotes(input, notes);
  notes.AddIf(IsPressedByWindAlone(member), UpliftNeedsMinus);
  notes.AddIf(IsOfFlatRoof(member), Ponding);
  notes.AddIf(IsWithoutFireExposure(input) && input.Is(MaterialType::SCL) && input.IsBeamUsage(), SCLNotRated);
  notes.AddIf(GetEdition().offersIgnoringCantilevers && input.gravity.IgnoreCantileverDeflection &&
                  member.GetCantilevers() != Cantilevers::None,
              CantileverDeflectionIgnored);
  AddJoistLineNotes(input, notes);
  notes.AddIf(angle > 0.001f && !AreEqual(angle, 90), IsCanada() ? ObliqueCanada : ObliqueUS);
  notes.AddIf(input.HasOpenings() && HasProductLine(ProductLine::None), WebHoleSource);
}

// --- Fire, vibration and panels ---

void AddFireMethodNote(const ReportInput& input, NoteList& notes) {
  const std::string gypsum = GetGypsumNote(input, notes);
  if (IsCanada() && input.GetFireMethod() == FireMethod::LoadRatio)
    notes.AddIf(HasProductLine(ProductLine::None), FireByNBC);
  if (HasPemroseNotes(input)) return;
  if (IsUSA() && input.NeedsFireCheck()) notes.AddText(notes.Get(GetUSFireNote(input)) + "\n" + gypsum);
  if (IsCanada() && input.HasResidualFireSection())
    notes.Add(input.member.IsCLT() ? FirePanelAnnexB : FireAnnexB, GetAnnexBYear(input), gypsum);
}

// Whether what a fire leaves would give way sooner without the joists, purlins or struts that hold it. A floor that
// holds a beam all along has a rating of its own.
bool NeedsBracesInFire(const ReportInput& input) {
  const WMember& member = input.member;
  if (!input.HasResidualFireSection()) return false;
  if (member.column) return std::max(member.column->widthLateralSupport, member.column->depthLateralSupport) >= 0;
  const FireResults& fire = input.designData.fire;
  return fire.residualDepth > 2 * fire.residualWidth &&
         std::max(member.beam->topLateralSupport, member.beam->bottomLateralSupport) > 0;
}

// What the engineer has to look after in a fire, beside what the notes on the method say. Empty: nothing.
std::string ListUncheckedInFire(const ReportInput& input) {
  if (input.member.IsSlab()) return IsUSA() ? "joints and the separation of rooms" : "";
  const bool hangs = std::ranges::any_of(input.member.data.supportingMembers, [](const auto& at) {
    const SupportType type = at->support.type;
    return type == SupportType::Hanger || type == SupportType::TableHanger || type == SupportType::Connection;
  });
  if (IsCanada() && !input.HasResidualFireSection()) return "bearings, hangers and connections";
  if (NeedsBracesInFire(input)) return hangs ? "lateral supports, hangers and connections" : "lateral supports";
  return hangs ? "hangers and connections" : "";
}

void AddUncheckedInFire(const ReportInput& input, NoteList& notes) {
  const FireMethod method = input.GetFireMethod();
  const bool burns = method == FireMethod::ResidualSection || method == FireMethod::LoadRatio;
  const bool saidBefore = HasPemroseNotes(input) && input.member.IsGlulamSlab();
  if (!burns || saidBefore) return;
  if (const std::string unchecked = ListUncheckedInFire(input); !unchecked.empty())
    notes.Add(UncheckedInFire, unchecked);
}

// A search offers none that are not glued by their maker.
void AddPliesInFire(const ReportInput& input, NoteList& notes) {
  notes.AddIf(input.HasResidualFireSection() && input.IsBuiltUp() && !HasPemroseNotes(input), PliesBurnAsOne);
}

// The minutes of Canada stand in O86.
void AddProtectionNote(const ReportInput& input, NoteList& notes) {
  if (!IsUSA() || !input.NeedsFireCheck()) return;
  const FireExposure fire = DescribeFire(input.member, input.gravity);
  for (size_t side = 0; side < fire.sides.size(); ++side)
    if (fire.sides[side] && fire.protection[side] > 0) return notes.Add(ProtectionOfBoards);
}

void AddFireLayupNote(const ReportInput& input, NoteList& notes) {
  const bool onItsSide = input.member.data.orientationAngle > 45.001f;
  if (!input.Is(MaterialType::Glulam) || !input.member.beam || input.member.IsSlab() || onItsSide) return;
  if (input.HasResidualFireSection() && !HasOwnFireLayupNote(input))
    notes.AddText(GetFireLayupNote(input.gravity, notes));
}

std::string DescribeVibrationIncreases(const WMember& member) {
  const WJoistData& floor = *member.joist;
  const bool concrete = floor.floorTopping == FloorTopping::Concrete;
  const int spans = member.GetSupportCount() - 1;
  std::string text;
  const auto add = [&](bool due, const char* increase) {
    if (due) text += Format(",\n    %s%s", text.empty() ? "with " : "", increase);
  };
  const bool braced = !concrete && floor.lateralBracing;  // the two increases do not add: name the one that was taken
  add(!braced && floor.floorTopping == FloorTopping::None && floor.gypsumCeiling,
      "5% increase for gypsum ceiling fastened directly");
  add(braced, "5% increase for lateral bracing spaced no more than 2m apart");
  add(!concrete && floor.multiSpanFixity && spans > 1,
      "20% increase in effective stiffness due to multi-span end fixity effect");
  return text;
}

void AddVibrationNote(const ReportInput& input, NoteList& notes) {
  notes.AddIf(input.UsesIJoistVibrationCheck(), VibrationCCMC);
  if (!input.VibrationApplies() || !input.member.joist) return;
  if (input.gravity.GetVibrationMethodForMaterial(input.material.materialType) == 0)
    notes.Add(VibrationO86, DescribeVibrationIncreases(input.member));
  else
    notes.Add(VibrationNBC);
}

void AddPanelNotes(const ReportInput& input, NoteList& notes) {
  const WMember& member = input.member;
  const bool pemrose = EditionHas(EditionTrait::OwnPanels);
  const std::string report = notes.Get(IsUSA() ? PemrosePanelReportUS : PemrosePanelReportCanada);
  if (member.IsCLT() && pemrose && !report.empty()) notes.Add(PemrosePanels, report);
  if (member.IsCLT() && !pemrose && IsUSA() && member.IsSlab())
    notes.Add(input.IsUpright()                       ? WallPanelBasis
              : input.GetUsage() == Usage::FloorPanel ? FloorPanelBasis
                                                      : RoofPanelBasis);
  if ((pemrose || IsStandardEdition()) &&
      (IsPanelWithEditionOption(member, input.gravity) || IsPemroseLamPanel(member, input.gravity))) {
    const bool asked = member.data.vibrationIncrease && member.GetSupportCount() > 2;
    const float adjustment = IsPemroseLamMember(member, true) && !asked ? 0 : input.gravity.SpanAdjustment;
    const float limit = FromInternalLength(input.designData.vibration.limit, Metric, Scale::Metre);
    if (asked && limit < LongestIncreasedPanelSpan + 0.001f)
      notes.Add(PanelNonStructural);
    else if (!IsNearZero(adjustment))
      notes.Add(adjustment > 0 ? PanelSpanIncreased : PanelSpanDecreased, Format("%.0f", std::fabs(adjustment)));
    else
      notes.AddIf(pemrose, PanelSpanUnchanged);
  }
  notes.AddIf(pemrose && input.HasResidualFireSection() && input.HasOpenings(), FireAtOpenings);
}

}  // namespace

void PrintDesignNotes(const ReportInput& input, ReportSection& out) {
  const WMember& member = input.member;
  NoteList notes(input, out);
  AddBasis(input, notes);
  AddLoadLevels(input, notes);
  notes.AddIf(TakesBeamGradesForPosts(input), BeamGradesOfPosts);
  AddGlulamValueNotes(input, notes);
  member.column ? AddColumnNotes(input, notes) : AddBeamNotes(input, notes);
  if (member.data.cambered && member.IsCamberAllowed(input.gravity)) {
    const float camber = input.IsDesignMode() ? 0 : input.designData.deflection.camber;
    const std::string toOrder =
        camber > 0 ? "\n    " + notes.Get(CamberToOrder, FormatSizeText(camber, {.label = true})) : "";
    notes.AddText(notes.Get(Cambered) + toOrder);
  }
  AddFireMethodNote(input, notes);
  AddProtectionNote(input, notes);
  AddFireLayupNote(input, notes);
  AddPliesInFire(input, notes);
  AddUncheckedInFire(input, notes);
  AddPemroseNotes(input, notes);
  AddProductListings(input, notes);
  AddVibrationNote(input, notes);
  AddPanelNotes(input, notes);
  AddFirmNotes(input, notes);
  AddCompositeLumberNotes(input, notes);
  notes.Add(GetEdition().designNoteText);
  if (input.GetFireMethod() == FireMethod::Assembly) {
    notes.Add(input.IsUpright() ? AdditiveWall : AdditiveFloor);
    const WFireDesign& fire = member.data.fireDesign;
    const bool twoBoards = fire.membrane == FireMembrane::GypsumBoard && fire.membranePlies == 2;
    notes.AddIf(input.Is(MaterialType::IJoist) && !twoBoards, IJoistsBehindOneBoard);
  }
  for (const WLDesignNoteSettings::Note& own : input.settings.notes.Notes)
    if (own.active) notes.AddText(own.text);
}
