// Writes the design notes at the end of the results by group.
#include "analysis/Importance.h"
#include "common/edition/CodeEditions.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/text/NameList.h"
#include "common/units/AreaLoads.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/DesignCases.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/report/ConceptFindings.h"
#include "memberapp/concept/report/ConceptReports.h"
#include "memberapp/report/checks/FactorsTable.h"
#include "memberapp/report/notes/EditionNotes.h"
#include "memberapp/report/notes/NoteList.h"
#include "memberapp/report/notes/SubjectNotes.h"
#include "memberapp/report/sections/LoadCombinationList.h"

namespace {

using namespace DesignNote;

struct UsedGroup {
  const DesignGroupRecord& record;
  MaterialType type;
  float slenderness;    // depth of the section / width of all its plies; 0 if no section was found
  bool hasCharredPart;  // the fire design has checked the charred section
  bool isTimber;        // sawn timber, whose grades have other values for beams than for posts
  bool isOwn;           // the material is from the user's own database

  bool IsLumber() const { return type == MaterialType::Sawn || type == MaterialType::MSR; }
  bool IsBeam() const { return GetPlanItemKind(record.kind) == PlanItemKind::Beam; }
  bool IsWall() const { return GetPlanItemKind(record.kind) == PlanItemKind::Wall; }
  bool IsRoof() const { return record.kind == Usage::RoofJoist || record.kind == Usage::RoofPanel; }
  bool IsFloor() const { return record.kind == Usage::FloorJoist || record.kind == Usage::FloorPanel; }
  bool IsColumn() const { return record.kind == Usage::Column; }
  bool IsLumberJoist() const {
    return IsLumber() && (record.kind == Usage::FloorJoist || record.kind == Usage::RoofJoist);
  }
  bool IsBuiltUpLumberBeam() const { return IsBeam() && IsLumber() && record.builtUp; }
  bool IsBuiltUpColumn() const { return record.kind == Usage::Column && record.builtUp; }
  bool IsGlulam() const { return type == MaterialType::Glulam; }
  bool IsIJoist() const { return type == MaterialType::IJoist; }
  bool IsSCL() const { return type == MaterialType::SCL; }
  bool IsBuiltUpSCL() const { return IsSCL() && record.builtUp; }
  bool IsSteelBeam() const { return type == MaterialType::Steel && IsBeam(); }
  // True for I-joists if this edition of the program has its own product data for them. There is no LRFD for these
  // I-joists, so they are designed by allowable stress even if the user has chosen LRFD.
  bool IsByAllowableStress() const { return IsIJoist() && UsesEditionIJoistData(type); }
  bool Burns() const { return record.fireExposure > 0; }
  bool BurnsBehindBoards() const { return Burns() && record.fireProtection > BoardProtection::None; }
  bool IsBurningPanel() const { return Burns() && IsPanelGroup(record.kind); }
  bool CharsLopsided() const {
    return record.kind == Usage::Column && hasCharredPart && type != MaterialType::CLT && record.fireExposure % 2 == 1;
  }
  bool IsCharredGlulamBeam() const { return IsGlulam() && IsBeam() && hasCharredPart; }
};

bool IsTimber(const MaterialEntry& material) {
  const std::vector<SpeciesEntry>& species = material.GetSpecies();
  return material.materialType == MaterialType::Sawn && !species.empty() && !species.front().grades.empty() &&
         HasLargeSections(species.front().grades.front());
}

// True if a member continues over a support. A note then lists it, since it is designed as
// continuous and must not be spliced there.
bool RunsOverSupport(SizedTasks member) {
  return std::ranges::any_of(member, [](const SizedTask& one) {
    const BEAM& record = one.task.record;
    return one.sized && SupportPointIndex(record, 1, true) - SupportPointIndex(record, 1) > 1;
  });
}

// True if a timber beam with several spans relies on the strength of its ends, where the standards permit larger knots.
// Always false for southern pine in the US, which has one class for all timbers instead of a class for beams.
bool ReliesOnEndsOfTimber(const SizedTask& one) {
  constexpr float harmless = 0.5f;
  if (!one.sized || !one.sized->section || one.task.record.spanCount < 2) return false;
  const WProduct& product = *one.sized->section;
  return product.GetMaterial()->materialType == MaterialType::Sawn &&
         product.GetSection()->sizeClass == SizeClass::BeamsAndStringers && one.sized->governing.ratio > harmless &&
         !(IsUSA() && product.GetSpecies()->speciesGroup == 1);
}

class NotesWriter {
 public:
  NotesWriter(const BuildingDesign& design, ReportSection& out)
      : design_(design),
        plan_(design.plan),
        gravity_(design.settings.gravity),
        analysis_(design.settings.analysis),
        notes_(gravity_.O86Version, out) {
    for (int slot : design.plan.groups.Slots()) {
      const DesignGroupRecord& group = design.plan.groups[slot];
      const MaterialEntry* material = FindGroupMaterial(group);
      if (!material || !group.designed || GetGroupMembers(design.plan, slot).empty()) continue;
      const GroupOutcome& outcome = design.GetOutcome(slot);
      const auto& found = outcome.section;
      const float width = found ? found->GetSection()->b * static_cast<float>(std::max(found->plies, 1)) : 0;
      groups_.push_back({group, material->materialType, found ? found->GetSection()->d / width : 0,
                         outcome.fireRatio > 0 && outcome.fireResistance >= UnlimitedFireMinutes, IsTimber(*material),
                         material->custom});
    }
    const auto has = [&](int type) {
      return design.plan.loads.Find([&](const LOAD& load) { return load.loadType == type; }) != NoSlot;
    };
    hasSnow_ = has(LoadCode::Snow);
    hasWind_ = has(LoadCode::Wind);
    hasEarthquake_ = has(LoadCode::Earthquake);
    for (const SizedTasks member : design.GetMembers()) {
      for (const SizedTask& one : member) {
        hasSeveralSpans_ |= one.sized && one.task.record.spanCount > 1;
        hasCantilever_ |= one.sized && one.task.record.cantilevers != Cantilevers::None;
      }
      const MemberTask& task = member.front().task;
      if (task.item.kind == PlanItemKind::Beam) NoteBeam(task);
      if (std::ranges::any_of(member, ReliesOnEndsOfTimber)) AddName(longTimbers_, task);
      if (RunsOverSupport(member)) AddName(longPieces_, task);
      if (HasFreeBottomEdge(task)) AddName(freeJoists_, task);
    }
  }

  void Write() {
    notes_.Add(ConceptText::CombinationsNote, IsCanada() ? Format("NBC %d", gravity_.NBCversion)
                                                         : GetLoadCombinationName(gravity_, analysis_.DesignCode));
    AddConceptFindings(design_, notes_);
    if (IsCanada()) WriteImportance();
    if (IsUSA() && gravity_.TemperatureFactor > 0)
      notes_.Add(ConceptText::TemperatureNote, gravity_.TemperatureFactor == 1 ? "100F<T<=125F" : "125F<T<=150F");
    WriteOptionsWithoutForm();
    notes_.Add(HasTrussLine() ? VerifyLimits : VerifyDefaultLimits);
    WriteUnusualSettings();
    WriteOwnMaterials();
    notes_.AddIf(HasStrengthSnow(gravity_.ASCEEdition) && hasSnow_, SnowAtStrengthLevel);
    notes_.AddIf(hasWind_ && TakesWindAtStrengthLevel(gravity_, analysis_.DesignCode), WindAtStrengthLevel);
    notes_.AddIf(hasEarthquake_, IsUSA() ? EarthquakeAsEnteredUS : EarthquakeAsEnteredCanada);
    notes_.AddIf(gravity_.UseBeamStringerGrade && std::ranges::any_of(groups_, &UsedGroup::isTimber),
                 BeamGradesOfPosts);
    notes_.Add(ConceptText::SeveralLevelsNote);
    notes_.AddIf(IsCanada(), ConceptText::ExteriorRoofLoads);
    notes_.Add(ConceptText::BearingNote);
    for (const std::string& text : DescribeWeakMembers(plan_, design_.weak)) notes_.AddText(text);
    notes_.AddIf(!hasWind_ && Has(&UsedGroup::IsRoof), ConceptText::NoWindNote);
    notes_.AddIf(hasWind_ && !HasWind(-1), ConceptText::UpliftNeedsMinusNote);
    WriteLeftOut();
    notes_.AddIf(Has(&UsedGroup::IsFloor) && HasLiveLoadAboveDwellings(), ConceptText::ConcentratedLiveNote);
    notes_.AddIf(HasFlatRoof(design_), Ponding);
    if (Has(&UsedGroup::IsColumn)) {
      const float eccentricity = gravity_.DefaultEccentricity;
      notes_.AddIf(IsNearZero(eccentricity), ConceptText::NoEccentricityNote);
      if (!IsNearZero(eccentricity)) WriteEccentricity(100 * eccentricity);
    }
    if (gravity_.FireRatingCheck) WriteFire();
    notes_.AddIf(hasSeveralSpans_, ConceptText::PatternsNote);
    if (!longPieces_.empty()) notes_.Add(ConceptText::WholePiecesNote, longPieces_);
    if (!longTimbers_.empty()) notes_.AddText("Timbers " + longTimbers_ + ". " + notes_.Get(GradedForOneSpan));
    if (!freeJoists_.empty()) notes_.Add(ConceptText::FreeJoistEdgeNote, freeJoists_);
    notes_.AddIf(HasWind(1) && HasWind(-1), ConceptText::OpposingWindsNote);
    notes_.AddIf(Has(&UsedGroup::IsGlulam) && (IsUSA() || !IsMetric()), GlulamActualSize);
    notes_.AddIf(hasContinuousGlulam_, IsUSA() ? BalancedLayup : EXGrades);
    notes_.AddIf(IsUSA() && Has(&UsedGroup::IsSCL) && HasProductLine(ProductLine::None), SCLLateralSupport);
    notes_.AddIf(Has(&UsedGroup::IsIJoist) && HasProductLine(ProductLine::None) && !GetEdition().ijoistNoteText,
                 IJoistLateralSupport);
    IsUSA() ? WriteUS() : WriteCanadian();
  }

 private:
  static void AddName(std::string& names, const MemberTask& task) { AppendName(names, task.record.name); }

  void WriteLeftOut() {
    const bool isUpright = Has(&UsedGroup::IsColumn) || Has(&UsedGroup::IsWall), isLumber = Has(&UsedGroup::IsLumber);
    if (!isUpright && !isLumber) return;
    notes_.Add(ConceptText::LeftOutNote);
    if (isUpright) notes_.Continue(ConceptText::VerticalLoadsNote);
    if (Has(&UsedGroup::IsWall)) notes_.Continue(ConceptText::WallsWithoutOpenings);
    if (Has(&UsedGroup::IsWall) && !IsNearZero(gravity_.DefaultEccentricity))
      notes_.Continue(ConceptText::WallEccentricityNote);
    if (isLumber) notes_.Continue(ConceptText::WholeLumberNote);
  }

  void WriteEccentricity(float percent) {
    std::string text = notes_.Get(ConceptText::ColumnEccentricityNote, percent), unchecked;
    for (const PlanItem column : design_.uncheckedAlongWidth) AppendName(unchecked, plan_.GetName(column));
    if (!unchecked.empty()) text += "\n" + notes_.Get(ConceptText::UncheckedAlongWidthNote, unchecked);
    notes_.AddText(text);
  }

  bool HasLiveLoadAboveDwellings() const {
    const float ofDwellings = Kilopascals(1.95f);  // just above the live load of dwellings: 1.9 kPa or 40 psf
    return plan_.loads.Find([&](const LOAD& load) {
      return LoadTypeIndex(load.loadType) == WMemberLoadType::Live && load.pointCount > 2 &&
             std::max(load.startMagnitude, load.endMagnitude) > ofDwellings;
    }) != NoSlot;
  }

  bool HasWind(float direction) const {
    return plan_.loads.Find([&](const LOAD& load) {
      return load.loadType == LoadCode::Wind && load.startMagnitude * direction > 0;
    }) != NoSlot;
  }

  // True for lumber joists of several spans whose bottom edge isn't braced. Near interior supports this edge is
  // compressed and may buckle. So the design makes these joists far larger than tables for houses do.
  bool HasFreeBottomEdge(const MemberTask& task) const {
    const DesignGroupRecord& group = plan_.groups[task.record.group];
    const MaterialEntry* material = FindGroupMaterial(group);
    const bool joist = group.kind == Usage::FloorJoist || group.kind == Usage::RoofJoist;
    const bool lumber =
        material && (material->materialType == MaterialType::Sawn || material->materialType == MaterialType::MSR);
    return group.designed && joist && lumber && task.record.spanCount > 1 && group.supportBottom < 0 &&
           (IsUSA() || gravity_.CalculateKL);
  }

  void NoteBeam(const MemberTask& task) {
    const DesignGroupRecord& group = plan_.groups[task.record.group];
    const MaterialEntry* material = FindGroupMaterial(group);
    if (!group.designed || !material) return;
    const auto& found = design_.GetOutcome(task.record.group).section;
    const bool isEX = found && found->GetGrade() && found->GetGrade()->name.ends_with("EX");
    hasContinuousGlulam_ |= material->materialType == MaterialType::Glulam && task.record.spanCount > 1 && !isEX;
  }

  void WriteOwnMaterials() {
    std::string names;
    for (const UsedGroup& group : groups_)
      if (group.isOwn) AppendName(names, group.record.name);
    if (!names.empty()) notes_.AddText("Group " + names + ". " + notes_.Get(CustomValues));
    for (const auto& [group, warnings] : design_.warningsOfOwnMaterials)
      for (const std::string& warning : warnings) notes_.AddText("Group " + plan_.groups[group].name + ". " + warning);
  }

  void WriteFire() {
    notes_.AddIf(IsUSA() && Has(&UsedGroup::BurnsBehindBoards), ProtectionOfBoards);
    for (const UsedGroup& group : groups_)
      if (group.CharsLopsided()) notes_.AddText("Column group " + group.record.name + ". " + notes_.Get(LopsidedChar));
    if (Has(&UsedGroup::IsCharredGlulamBeam)) notes_.AddText(GetFireLayupNote(gravity_, notes_));
    if (!Has(&UsedGroup::Burns)) return;
    const std::string bearings = IsCanada() ? "bearings, " : "";  // only the TQR has rules for bearings in a fire
    notes_.Add(UncheckedInFire, bearings + (Has(&UsedGroup::IsBurningPanel) ? "connections, joints and fire separations"
                                                                            : "hangers and connections"));
  }

  void WriteImportance() {
    notes_.Add(ConceptText::ImportanceNote,
               GetImportanceName(static_cast<ImportanceCategory>(analysis_.ImportanceFactor)));
    const bool stores = plan_.loads.Find([](const LOAD& load) {
      return LoadTypeIndex(load.loadType) == WMemberLoadType::StorageLiveCanada;
    }) != NoSlot;
    notes_.AddIf(stores && analysis_.PermanentLiveType > 0, ConceptText::TanksNote);
  }

  // Lists options that no form of concept mode shows. Buildings use the load options
  // that were saved as the default for beams.
  void WriteOptionsWithoutForm() {
    notes_.Add(analysis_.ManualSelfWeight ? ConceptText::NoOwnWeightNote : ConceptText::OwnWeightNote);
    if (const float creep = gravity_.TotalDeflectionFactor;
        !AreEqual(creep, WGravityDesignSettings().TotalDeflectionFactor))
      notes_.AddText(notes_.Get(ConceptText::OwnCreepNote, creep));
    notes_.AddIf(IsUSA() && gravity_.IsLRFD() && analysis_.LRFDUsePt5Live, ConceptText::HalfLiveNote);
    if (gravity_.IsLRFD()) return;
    for (const std::string& duration : DescribeCustomDurations(analysis_)) notes_.AddText(duration + ".");
  }

  // Lists unusual design settings that no other note mentions.
  void WriteUnusualSettings() {
    notes_.AddIf(GetEdition().offersIgnoringCantilevers && gravity_.IgnoreCantileverDeflection && hasCantilever_,
                 CantileverDeflectionIgnored);
    if (IsUSA() && gravity_.CaliforniaDsaCheck)
      notes_.AddText("Long-term deflection = 1.5(dead + 0.33 x live load deflection).");
    if (gravity_.LuZeroMoment && hasSeveralSpans_)
      notes_.AddText("The unsupported length Lu of wood members ends at points of zero moment.");
  }

  bool Has(bool (UsedGroup::*test)() const) const { return std::ranges::any_of(groups_, test); }

  void WriteBuiltUpBeams(int text) {
    if (Has(&UsedGroup::IsBuiltUpLumberBeam)) notes_.AddText(notes_.Get(text) + notes_.Get(PliesTopLoaded));
  }

  void WriteSCL(int text) {
    notes_.AddIf(Has(&UsedGroup::IsSCL), text);
    notes_.AddIf(Has(&UsedGroup::IsBuiltUpSCL), SCLBuiltUp);
    notes_.AddIf(Has(&UsedGroup::IsSCL), ConceptText::SCLShearDeflection);
  }

  void WriteUS() {
    notes_.AddIf(gravity_.IsLRFD() && Has(&UsedGroup::IsByAllowableStress), ConceptText::IJoistsByStressNote);
    notes_.AddIf(Has(&UsedGroup::IsGlulam), GlulamLateralSupport);
    notes_.AddIf(Has(&UsedGroup::IsLumberJoist) || Has(&UsedGroup::IsBeam), LumberLateralSupport);
    WriteBuiltUpBeams(PliesJoined);
    WriteSCL(ConceptText::SCLPreliminary);
    notes_.AddIf(Has(&UsedGroup::IsIJoist), GetEdition().ijoistNoteText);
    notes_.AddIf(Has(&UsedGroup::IsBuiltUpColumn), BuiltUpColumnUS);
    if (JoinsPliesOfColumns(BuiltUpFastener::Bolted)) notes_.Continue(BoltHoles);
  }

  void WriteCanadian() {
    if (Has(&UsedGroup::IsWall)) {
      notes_.Add(WallSystemFactor);
      notes_.Continue(SheathedStuds);
    }
    if (Has(&UsedGroup::IsLumberJoist)) WriteCanadianJoists();
    notes_.AddIf(Has(&UsedGroup::IsIJoist), GetEdition().ijoistNoteText);
    if (Has(&UsedGroup::IsBuiltUpColumn)) WriteCanadianColumns();
    if (Has(&UsedGroup::IsBeam)) WriteCanadianBeams();
  }

  void WriteCanadianJoists() {
    notes_.Add(ConceptText::JoistSystemFactor);
    notes_.Continue(ConceptText::SheathedJoists);
    if (gravity_.CalculateKL) return notes_.Add(KLCalculated);
    notes_.AddText(notes_.Get(JoistBracing) + notes_.Get(JoistBracingAB));
    for (const UsedGroup& group : groups_)
      if (group.IsLumberJoist() && group.slenderness > 6.5f)
        notes_.AddText(Format("Joist group %s %s", group.record.name,
                              notes_.Get(group.slenderness > 7.5f ? JoistTensionEdge : JoistBridging)));
  }

  bool JoinsPliesOfColumns(BuiltUpFastener fastener) const {
    return std::ranges::any_of(groups_, [&](const UsedGroup& group) {
      return group.IsBuiltUpColumn() && group.record.builtUpFastener == fastener;
    });
  }

  void WriteCanadianColumns() {
    notes_.Add(BuiltUpColumnCanada);
    notes_.Continue(FastenerDistances);
    if (JoinsPliesOfColumns(BuiltUpFastener::Nailed)) notes_.Continue(NailSpacing, NailPenetration, NailRows);
    if (JoinsPliesOfColumns(BuiltUpFastener::Bolted)) notes_.Continue(BoltDiameter, BoltSpacing, BoltRows, BoltHoles);
    if (JoinsPliesOfColumns(BuiltUpFastener::SplitRing)) notes_.Continue(SplitRingSize, SplitRingSpacing, BoltHoles);
  }

  void WriteCanadianBeams() {
    notes_.AddIf(Has(&UsedGroup::IsSteelBeam), SteelWeb);
    notes_.Add(BeamRestraint);
    // Lumber joists have their own note about the factor KL, so this one would repeat it.
    notes_.AddIf(gravity_.CalculateKL && !Has(&UsedGroup::IsLumberJoist), KLCalculated);
    for (const UsedGroup& group : groups_)
      if (!gravity_.CalculateKL && group.IsBeam() && group.IsLumber() && group.slenderness > 4)
        notes_.AddText(Format("Beam group %s %s", group.record.name,
                              notes_.Get(group.slenderness > 5 ? CompressionEdgeFastened : PurlinsAndTieRods)));
    WriteSCL(SCLAssumptions);
    WriteBuiltUpBeams(gravity_.BuiltupSinglePlyKL ? PliesContinuous : PliesJoined);
  }

  const BuildingDesign& design_;
  const ConceptPlan& plan_;
  const WGravityDesignSettings& gravity_;
  const WAnalysisSettings& analysis_;
  NoteList notes_;
  std::vector<UsedGroup> groups_;
  bool hasSeveralSpans_ = false, hasCantilever_ = false, hasSnow_ = false, hasWind_ = false, hasEarthquake_ = false,
       hasContinuousGlulam_ = false;
  // The names of the members that the notes on free joist edges, long pieces and long timbers list.
  std::string freeJoists_, longPieces_, longTimbers_;
};

}  // namespace

void PrintConceptDesignNotes(const BuildingDesign& design, ReportSection& out) {
  out.AddRule('=', ConceptReportWidth);
  out.Write(LoadText(ConceptText::DesignNotes));
  out.AddRule('=', ConceptReportWidth);
  NotesWriter(design, out).Write();
}
