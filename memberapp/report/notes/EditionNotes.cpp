#include "memberapp/report/notes/EditionNotes.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/materials/DatabaseFormat.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/openings/WebHoles.h"
#include "member/model/EditionMembers.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/results/SharingSpacing.h"
#include "member/results/WDesign.h"
#include "memberapp/report/notes/SubjectNotes.h"

using namespace DesignNote;

namespace {

bool IsIndustrial(const ReportInput& input) {
  return EqualNoCase(input.member.data.product.GetSpeciesName(), "industrial");
}

bool IsReinforced(const WMember& member) {
  return member.iJoist.reinforcement.kind != ReinforcementKind::None;
}

bool HasThinSubfloor(const ReportInput& input) {
  const auto inches = [](float length) { return FromInternalLength(length, Imperial, Scale::Inch); };
  const WFloor* floor = input.member.iJoist.GetFloor(input.member.HasOwnFloor());
  return floor && input.GetUsage() == Usage::FloorJoist && AreEqual(inches(floor->subfloor.thickness), 0.625f) &&
         inches(input.member.GetSpacing()) > 19.3f;
}

void AddPemroseFireNotes(const ReportInput& input, NoteList& notes) {
  const std::string gypsum = GetGypsumNote(input, notes);
  const int year = GetAnnexBYear(input);
  const bool slab = input.member.IsGlulamSlab();
  if (IsUSA())
    notes.AddText(notes.Get(GetUSFireNote(input)) + "\n" + gypsum);
  else if (input.member.IsCLT())
    HasO86FireDesign(input.gravity) ? notes.Add(FirePanelAnnexB, year, gypsum) : notes.Add(FirePanelHandbook, gypsum);
  else if (input.HasResidualFireSection())
    notes.Add(slab ? FireSlabAnnexB : FireAnnexB, year, gypsum);
  else
    notes.Add(slab ? FireSlabNBC : FireNBC, gypsum);
  notes.AddIf(HasOwnFireLayupNote(input), IsCanada()                    ? FireLayupCanada
                                          : input.GetCodeYear() >= 2024 ? FireLayup2024
                                                                        : FireLayup2018);
}

void AddPemroseOpeningNotes(const ReportInput& input, NoteList& notes) {
  if (!input.HasOpenings()) return;
  notes.AddIf(IsPemroseLamMember(input.member) && input.member.HasFireExposure(), OpeningsInFire);
  if (IsIndustrial(input)) return notes.Add(AreOpeningsSmall(input.member) ? SmallHoles : LargeHoles);
  notes.AddIf(IsPemroseLamJoist(input.member), JoistOpenings);
  notes.AddIf(IsPemroseLamDryBeam(input.member), HasLargeWebHole(input.member) ? LargeBeamOpenings : BeamOpenings);
  notes.AddIf(HasPemroseLamLoad(input.member), OpeningCorners);
}

// True if the joist fails in bending, but would share its load with its neighbours in other editions.
bool LacksLoadSharing(const ReportInput& input) {
  return GetEdition().onlyTrussesShareLoad && input.IsJoistUsage() && !input.designData.bending.passed &&
         (input.Is(MaterialType::Sawn) || input.Is(MaterialType::MSR)) &&
         input.member.data.loadSharing == LoadSharing::None && IsSpacingForSharing(input.member.GetSpacing());
}

// True if a subfloor that is only nailed reduces the deflection as much as a glued one.
bool CountsNailedFloor(const ReportInput& input) {
  const CompositeFloor floor = GetCompositeFloor(input.member, input.gravity);
  return floor.source == CompositeFloor::Source::Subfloor && !floor.glued && floor.share > 0;
}

// True if the program runs as the edition of `firm`. Some notes name the firm, and are only for its own edition.
bool IsEditionOf(OXRCustomer firm) {
  return GetEdition().edition == firm;
}

}  // namespace

bool HasProductLine(ProductLine line) {
  return GetEdition().productLine == static_cast<int>(line);
}

bool HasTrussLine() {
  return HasProductLine(ProductLine::Ulvenar) || HasProductLine(ProductLine::Ostrevin);
}

bool IsOwnLVL(const ReportInput& input) {
  const CustomerOptions& customer = GetEdition();
  return HasProductLine(ProductLine::Dravonne) &&
         EqualNoCase(input.material.name, IsCanada() ? customer.productDatabaseName : customer.productDatabaseNameUS);
}

bool HasPemroseNotes(const ReportInput& input) {
  return HasProductLine(ProductLine::Pemrose) || IsPemroseLamMember(input.member);
}

bool HasSystemFactor(const ReportInput& input) {
  const ModificationFactors& factors = input.design.factors;
  return (IsUSA() ? factors.RepetitiveMemberFactor : factors.KH[ModificationFactors::BendingAndShear]) > 1;
}

bool HasOwnFireLayupNote(const ReportInput& input) {
  return HasPemroseNotes(input) && input.Is(MaterialType::Glulam) && IsIndustrial(input) && input.IsBeamUsage();
}

void AddTrussLineNotes(const ReportInput& input, NoteList& notes) {
  if (!HasTrussLine()) return;
  if (input.Is(MaterialType::IJoist)) {
    notes.AddIf(input.Is(ProductCode::None) && !IsInstalledMaterial(input.material), OstrevinJoist);
    notes.AddIf(input.Is(ProductCode::PlatedTrussEndPosts), UlvenarTruss);
    notes.AddIf(input.Is(ProductCode::TaperedIJoist), OstrevinTaperedJoist);
    notes.AddIf(input.IsPinnedTruss(), OstrevinTruss);
    notes.Add(TopChordBraced);
    notes.Add(input.designData.deflection.compositeGoverns ? CompositeDeflection : BareDeflection);
    notes.AddIf(HasSystemFactor(input), RepetitiveMoment);
    notes.AddIf(input.Is(ProductCode::TaperedIJoist), DeepEnds);
  }
  notes.Add(CantileverBracing);
  notes.Add(HasProductLine(ProductLine::Ostrevin) ? OstrevinNotReviewed : UlvenarNotReviewed);
}

void AddEditionJoistNotes(const ReportInput& input, NoteList& notes) {
  const CustomerOptions& customer = GetEdition();
  const bool iJoist = input.Is(MaterialType::IJoist);
  if (iJoist && !HasTrussLine()) {
    const DeflectionResults& deflection = input.designData.deflection;
    const bool bareGoverns = deflection.worst[BareJoistDeflection].ratio >= deflection.ratio;
    notes.AddIf(!HasProductLine(ProductLine::Pemrose) && !IsInstalledMaterial(input.material), customer.ijoistNoteText);
    notes.AddIf(input.HasOpenings(), OpeningLocation);
    notes.AddIf(customer.listedCompositeStiffness && deflection.compositeGoverns,
                bareGoverns ? BareJoistGoverns : CompositeGoverns);
    if (IsEditionOf(OXRCustomer::Zelterra) && !IsInstalledMaterial(input.material)) {
      notes.AddIf(true, TechnicalDocumentation, ZelterraJoistListing, ZelterraJoistSupport, ComponentOnly,
                  ZelterraResponsibility);
      notes.AddIf(input.HasOpenings(), FieldCutHoles);
      notes.AddIf(customer.reinforcementRow && input.HasReinforcement(),
                  IsUSA() ? ReinforcementNailsUS : ReinforcementNailsCanada);
    }
  }
  notes.AddIf(input.Is(ProductCode::SCL15), TechnicalDocumentation, ZelterraLVLListing, ComponentOnly,
              ZelterraResponsibility);
  notes.AddIf(iJoist && customer.thinSubfloorNote && HasThinSubfloor(input), ThinSubfloor);
  notes.AddIf(LacksLoadSharing(input), OnlyTrussesShareLoad);
  notes.AddIf(CountsNailedFloor(input), NailedFloorStiffens);
}

void AddJoistLineNotes(const ReportInput& input, NoteList& notes) {
  if (HasProductLine(ProductLine::CCMCJoists)) {
    notes.AddIf(input.UsesIJoistVibrationCheck(), VibrationCriteria);
    notes.AddIf(IsUSA(), JoistStandard);
    notes.AddIf(input.Is(MaterialType::IJoist) && input.GetUsage() == Usage::FloorJoist && IsReinforced(input.member),
                ReinforcementAdhesive);
  }
  notes.AddIf(HasProductLine(ProductLine::CentrelineJoists), CentrelineSpans);
}

void AddPemroseNotes(const ReportInput& input, NoteList& notes) {
  if (!HasPemroseNotes(input)) return;
  const bool glulam = IsPemroseLamMember(input.member), lvl = input.Is(ProductCode::LVL14);
  if (input.NeedsFireCheck()) AddPemroseFireNotes(input, notes);
  notes.AddIf(true, VerifyLimitsPemrose, PemroseDocumentation);
  if (input.IsBeamUsage() && (lvl || glulam)) {
    notes.Add(lvl ? LVLActualSize : PemroseActualSize);
    IsCanada() ? notes.Add(PemroseRestraintCanada) : notes.Add(PemroseRestraintUS);
    notes.AddIf(glulam && IsReinforced(input.member), PemroseReinforcement);
  }
  AddPemroseOpeningNotes(input, notes);
  notes.AddIf(input.Is(MaterialType::IJoist) && !IsInstalledMaterial(input.material), GetEdition().ijoistNoteText);
  notes.AddIf(input.Is(MaterialType::IJoist) && GetEdition().ijoistNoteText, PemroseJoistSupport);
  notes.AddIf(lvl, IsCanada() ? LVLListingCanada : LVLListingUS);
  notes.AddIf(glulam, IsCanada() ? PemroseListingCanada : PemroseListingUS);
  notes.AddIf(input.IsUpright() && input.member.IsGlulamSlab() &&
                  (input.member.HasAutoEccentricityLoad() || input.member.HasEccentricLoad()),
              EccentricityAcrossWall);
  notes.AddIf(IsCanada() && input.designData.bearing.pointLoadsNearSupport,
              input.Is(MaterialType::Glulam) ? GlulamPointLoads : LumberPointLoads);
}

void AddProductListings(const ReportInput& input, NoteList& notes) {
  if (input.Is(ProductCode::PernholmSCL)) {
    notes.Add(IsCanada() ? PernholmListingCanada : PernholmListingUS, input.design.grade.name);
    notes.Add(PernholmGuide);
    notes.AddIf(input.IsBuiltUp() && input.IsUpright(), PernholmColumns);
    notes.Add(PernholmAssumptions);
  }
  if (input.Is(ProductCode::CLT29)) notes.Add(PanelListing, IsCanada() ? "APA PR-L339(C)" : "APA PR-L339");
}

void AddFirmNotes(const ReportInput& input, NoteList& notes) {
  notes.AddIf(IsPemroseLamMember(input.member) && input.GetUsage() == Usage::Beam,
              IsCanada() ? BeamVibrationCanada : BeamVibrationUS);
  notes.AddIf(IsEditionOf(OXRCustomer::Folvey) && !input.IsUpright(), FullBearingWidth, InteriorNotches);
  if (input.Is(ProductCode::TessalineLVL))
    notes.AddIf(true, IsUSA() ? TessalineListingUS : TessalineListingCanada, TessalineAssumptions);
  else
    notes.AddIf(IsEditionOf(OXRCustomer::Tarnfeld), TarnfeldListing, TarnfeldComponentOnly);
}

void AddCompositeLumberNotes(const ReportInput& input, NoteList& notes) {
  const bool scl = input.Is(MaterialType::SCL), builtUp = input.HasBuiltUpFastener();
  if (IsOwnLVL(input)) {
    notes.AddIf(true, DravonneEdgeSupport, DravonneBearingSupport, DravonneTwoPlies, DravonneSpans,
                DravonneBearingLengths, DravonneCreep, DravonneDrainage, DravonneDryService, DravonneConnections);
  } else if (EditionHas(EditionTrait::OwnSCLNotes)) {
    notes.AddIf(input.IsBeamUsage(), DrumlettRestraint);
    notes.AddIf(scl, DrumlettAssumptions);
    notes.AddIf(scl && builtUp, DrumlettBuiltUp);
  } else if (scl && !input.Is(ProductCode::SCL15) && !HasTrussLine()) {
    const bool pemrose = input.Is(ProductCode::LVL14);
    const bool hasOwnNotes = input.Is(ProductCode::PernholmSCL) || input.Is(ProductCode::TessalineLVL);
    notes.AddIf(!hasOwnNotes, pemrose ? PemroseDryService : SCLAssumptions);
    notes.AddIf(!pemrose && input.member.beam && !input.member.beam->notches.empty(), SCLNotched);
    notes.AddIf(!hasOwnNotes && builtUp, pemrose ? PemroseBuiltUp : SCLBuiltUp);
    notes.Add(input.gravity.SclModulusTrueE && input.design.grade.ETrue > 0 ? TrueModulus : ApparentModulus);
  }
  notes.AddIf(input.Is(ProductCode::LVL21), LVLListing);
  notes.AddIf(input.Is(ProductCode::LSL20), LSLListing);
}
