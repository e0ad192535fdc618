#include "memberapp/report/notes/DesignNotes.h"

#include <algorithm>
#include <utility>

#include "common/edition/CodeEditions.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTable.h"
#include "common/materials/DatabaseFormat.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "member/checks/csa/AdjustedValues.h"
#include "member/model/DesignCases.h"
#include "member/model/EditionMembers.h"
#include "member/results/WDesign.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/notes/EditionNotes.h"
#include "memberapp/report/notes/SubjectNotes.h"

using namespace DesignNote;

namespace {

constexpr int HardwoodGroup = 2;  // number of the species group of US hardwood glulam

// Returns the sentence that names the source of the design values. Values of O86 need none.
std::string GetValueSource(const ReportInput& input, const NoteList& notes) {
  const bool ofProduct = input.Is(MaterialType::SCL) || input.Is(MaterialType::IJoist) || input.Is(MaterialType::CLT);
  if (input.material.custom) return notes.Get(CustomValues);
  if (ofProduct && (IsStandardEdition() || IsInstalledMaterial(input.material))) return notes.Get(ProductValues);
  return IsUSA() ? notes.Get(SupplementValues) : "";
}

// True if the user has left the deflection limits as they are for new members of this type.
bool HasLimitsOfNewMembers(const ReportInput& input) {
  const WMemberData& data = input.member.data;
  WMember fresh;
  fresh.data.product = data.product;
  const auto table = UseDeflectionLimits(input.settings.defaults.DeflectionLimits);
  fresh.SetUsage(data.usage);
  fresh.SetDefaultDeflectionLimits();
  return AreEqual(data.liveDeflectionLimit, fresh.data.liveDeflectionLimit) &&
         AreEqual(data.totalDeflectionLimit, fresh.data.totalDeflectionLimit) &&
         (IsUSA() || AreEqual(data.permanentDeflectionLimit, fresh.data.permanentDeflectionLimit)) &&
         data.useAbsoluteLimit == fresh.data.useAbsoluteLimit &&
         (!data.useAbsoluteLimit || AreEqual(data.absoluteDeflectionLimit, fresh.data.absoluteDeflectionLimit));
}

// True if the limits of new members may be too high for this one. Below stone, brick or plaster, deflections may be
// half as great as elsewhere, so a smaller deflection needs no other limit.
bool MayNeedStricterLimits(const ReportInput& input) {
  constexpr float harmless = 0.5f;
  return std::ranges::any_of(input.designData.deflection.worst, [](const auto& at) { return at.ratio > harmless; }) &&
         HasLimitsOfNewMembers(input);
}

void AddBasis(const ReportInput& input, NoteList& notes) {
  const std::string source = GetValueSource(input, notes);
  const WGravityDesignSettings& gravity = input.gravity;
  if (IsUSA()) {
    const USCodes& codes = FindUSCodes(gravity.ASCEEdition);
    notes.Add(gravity.IsLRFD() ? LoadFactorBasis : AllowableStressBasis, codes.ibc, codes.tqr, source);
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
    notes.AddIf(!HasPemroseNotes(input) && (!HasProductLine(ProductLine::CCMCJoists) || MayNeedStricterLimits(input)),
                VerifyDefaultLimits);
}

// True if posts get the strength of a grade for beams instead of the grade for their size.
// Whoever orders the timber has to know that.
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

constexpr std::pair<int, const char*> Assumptions[] = {
    {SnowAtStrengthLevel, "snow loads at strength level (ASCE 7-22)"},
    {SupportsAsNew, "species of the supports"},
    {BaseNotChecked, "material below the column"},
    {PostsAsWide, "width of the posts below"},
    {PostsOfPlies, "several plies in the posts below"},
    {PlatesOnPosts, "metal plates on the posts below"},
    {BeamBelowAsWide, "width of the beam below"},
    {PlateBelowAsWide, "width of the sill plate"},
    {StudsWithoutWind, "wind on the studs (none entered)"},
    {WallWithoutWind, "wind on the wall (none entered)"},
    {StudsHeldOnBothSides, "boards or sheathing on both sides of the studs"},
    {PostHeldOnBothSides, "braces on both sides of the column"},
    {RoofWithoutWind, "wind on the roof (none entered)"},
    {UpliftNeedsMinus, "wind uplift (none entered)"},
    {OnePersonOnRoof, "300 lb load of a person on the roof (none entered)"},
    {SnowOnEaves, "double snow load on the eaves (none entered)"},
    {NoConcentratedLoad, "concentrated live load (none entered)"},
    {RafterThrust, "resistance to the thrust of the rafters"},
    {Ponding, "drainage of the flat roof"},
    {GenericHangers, "capacity of the hangers"},
    {HeadersUnknown, "headers of the hangers"},
    {WebsUnderPointLoads, "web stiffeners below point loads"},
    {BevelledPlates, "bevelled plates below the I-joists"},
    {SteelWeb, "strength of the steel web and flanges at bearings and below point loads"},
    {SteelTorsion, "torsion of the steel beam"},
    {OnlyTrussesShareLoad, "load sharing of the joists (not included)"},
    {NailedFloorStiffens, "stiffness of the nailed subfloor"},
    {ProtectionOfBoards, "fire protection by gypsum boards"},
};

}  // namespace

bool IsPlainGlulam(const ReportInput& input) {
  return input.Is(MaterialType::Glulam) && !IsPemroseLamMember(input.member);
}

static void AddNotes(const ReportInput& input, NoteList& notes) {
  const WMember& member = input.member;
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
  AddSupportNotes(input, notes);
  AddFireNotes(input, notes);
  AddPemroseNotes(input, notes);
  AddProductListings(input, notes);
  AddVibrationNote(input, notes);
  AddPanelNotes(input, notes);
  AddFirmNotes(input, notes);
  AddCompositeLumberNotes(input, notes);
  notes.Add(GetEdition().designNoteText);
  AddAssemblyNotes(input, notes);
  for (const WLDesignNoteSettings::Note& own : input.settings.notes.Notes)
    if (own.active) notes.AddText(own.text);
}

void PrintDesignNotes(const ReportInput& input, ReportSection& out) {
  NoteList notes(input, out);
  AddNotes(input, notes);
}

std::string DescribeAssumptions(const ReportInput& input) {
  ReportSection unseen;
  NoteList notes(input, unseen);
  AddNotes(input, notes);
  std::string text = MayNeedStricterLimits(input) ? "deflection limits" : "";
  for (const auto& [note, subject] : Assumptions)
    if (std::ranges::find(notes.added, note) != notes.added.end()) AppendToList(text, subject);
  for (const std::string& subject : notes.toConfirm) AppendToList(text, subject);
  return text;
}
