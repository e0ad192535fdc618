// Notes on supports whose dimensions were not entered, and on what the design assumes for them.
#include <algorithm>

#include "common/edition/EditionRules.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/DesignCases.h"
#include "member/texts/SupportTexts.h"
#include "memberapp/report/checks/CheckTable.h"
#include "memberapp/report/notes/SubjectNotes.h"

using namespace DesignNote;

namespace {

// The user may leave the width of a support open. The design then assumes that the support is as wide as the member.
// True if a narrower support could change the result: if the ratio of the bearing exceeds `harmless`, or if the bearing
// would fail on the narrowest usual support.
bool DependsOnWidth(const WSupportingMember& entered, const BearingResults::Support& found, float narrowestInches,
                    float harmless = 1) {
  const float narrowest = ToInternalLength(narrowestInches, Imperial, Scale::Inch);
  return entered.support.bearingWidth <= 0 && found.width > narrowest + DefaultTolerance &&
         std::max(found.ratio, found.supportRatio) > std::min(harmless, narrowest / found.width);
}

// True if the support passes only because wood on both sides of the bearing helps to carry it: Cb or KB above 1.
bool ReliesOnWoodBeside(const WSupportingMember& entered, const BearingResults::Support& found) {
  constexpr float full = 1.005f;  // the ratio of a found length may exceed 1 by rounding errors
  return found.wood && entered.support.bearingAtEnd == 0 && found.supportRatio < full &&
         GetSupportRatioAsBuilt(entered, found) * found.supportAreaFactor > full;
}

// True if the posts below have the strength of lumber, but are so large that a single piece of wood would be a timber.
// Timbers are weaker in the same grade, so the design assumes that these posts consist of several plies.
bool NeedsPostOfPlies(const WSupportingMember& entered, const BearingResults::Support& found) {
  constexpr float harmless = 0.35f;  // timbers have at least this part of the strength of lumber
  const bool isLumber = entered.support.type == SupportType::Column &&
                        entered.GetMaterialType() == MaterialType::Sawn && entered.GetMaterial()->multiPly == 0 &&
                        entered.GetGrade() && !HasLargeSections(*entered.GetGrade());
  return isLumber && IsLargeSection(found.width, found.length, 1, IsCanada()) && found.supportRatio > harmless;
}

// Adds a note if the user didn't choose the species of the wood below a stud or post, and this member would crush
// Hem-Fir. The plate below a stud has the species of the stud unless the user enters another one, and other supports
// are of D.Fir-L.
void AddWoodBelow(const ReportInput& input, NoteList& notes) {
  const WSupportingMember* base = input.member.GetSupportAt(0);
  if (!input.IsUpright() || !base || input.designData.bearing.supports.empty()) return;
  const SupportType type = base->support.type;
  const bool ofStud = base->support.sameAsWallStud && input.member.IsWallStud() && type == SupportType::Wall;
  std::string species = (ofStud ? input.member : *base).data.product.GetSpeciesName();
  const bool isWood = type == SupportType::Beam || type == SupportType::Wall || type == SupportType::SillPlate;
  if (!isWood || (!ofStud && species != "D.Fir-L")) return;

  const float hemFir = IsCanada() ? 4.6f : 405;  // MPa or psi, perpendicular to grain
  const BearingResults::Support& found = input.designData.bearing.supports[0];
  const float strength = found.wood ? found.wood->strength : 0;
  if (strength <= hemFir || found.supportRatio * strength <= hemFir) return;
  const char* piece = type == SupportType::Beam ? "beam below" : "plate";
  if (species.empty()) species = "the wood of the stud";  // a search tries several species
  notes.Add(WoodBelowAsNew, piece, species);
  notes.Confirm(Format("species of the %s", piece));
}

}  // namespace

float GetSupportRatioAsBuilt(const WSupportingMember& entered, const BearingResults::Support& found) {
  const float least = ToInternalLength(1.5f, Imperial, Scale::Inch);
  if (entered.support.bearingLength != BearingLength::Unknown || !(found.length > 0)) return found.supportRatio;
  return found.supportRatio * std::min(1.0f, found.length / least);
}

void AddSupportNotes(const ReportInput& input, NoteList& notes) {
  // Widths in inches of the narrowest supports that are usual: a 4x4 post, a 2x4 plate, and a beam of one ply.
  constexpr float post = 3.5f, plate = 3.5f, beam = 1.75f;
  const std::vector<BearingResults::Support>& bearings = input.designData.bearing.supports;
  bool onPosts = false, onBeam = false, onPlate = false, relies = false, crushesPosts = false, onPlies = false;
  for (int i = 0; i < std::ssize(bearings); ++i) {
    const WSupportingMember* at = input.member.GetSupportAt(i);
    if (!at || (input.IsUpright() && i > 0) || !bearings[i].hanger.empty()) continue;
    const SupportType type = at->support.type;
    const bool isBase = input.IsUpright() && MayStandOnNarrowerWood(input.member, type);
    onPosts |= !input.IsUpright() && type == SupportType::Column && DependsOnWidth(*at, bearings[i], post, 0.6f);
    crushesPosts |= IsUSA() && !input.IsUpright() && type == SupportType::Column && bearings[i].wood &&
                    bearings[i].supportRatio > NeedsBearingPlate;
    onBeam |= isBase && type == SupportType::Beam && DependsOnWidth(*at, bearings[i], beam);
    onPlate |= isBase && type == SupportType::SillPlate && DependsOnWidth(*at, bearings[i], plate);
    onPlies |= !input.IsUpright() && NeedsPostOfPlies(*at, bearings[i]);
    relies |= ReliesOnWoodBeside(*at, bearings[i]);
  }
  notes.AddIf(onPosts, PostsAsWide);
  notes.AddIf(onPlies, PostsOfPlies);
  notes.AddIf(crushesPosts, PlatesOnPosts);
  notes.AddIf(onBeam, BeamBelowAsWide);
  notes.AddIf(onPlate, PlateBelowAsWide);
  AddWoodBelow(input, notes);
  if (relies && IsCanada())
    notes.Add(WoodBesideBearing, "75 mm", "Bearing where support ends or is highly stressed");
  else if (relies)
    notes.Add(WoodBesideBearing, "3 in", "Bearing at support end");
}
