// Notes on how the design considered a fire, and on what the engineer still has to check.
#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/units/Tolerances.h"
#include "member/design/input/FireExposure.h"
#include "member/model/EditionMembers.h"
#include "member/model/FireApplicability.h"
#include "member/model/Membrane.h"
#include "memberapp/report/notes/EditionNotes.h"
#include "memberapp/report/notes/SubjectNotes.h"

using namespace DesignNote;

namespace {

void AddFireMethodNote(const ReportInput& input, NoteList& notes) {
  const std::string gypsum = GetGypsumNote(input, notes);
  if (IsCanada() && input.GetFireMethod() == FireMethod::LoadRatio)
    notes.AddIf(HasProductLine(ProductLine::None), FireByNBC);
  if (HasPemroseNotes(input)) return;
  if (IsUSA() && input.NeedsFireCheck()) notes.AddText(notes.Get(GetUSFireNote(input)) + "\n" + gypsum);
  if (IsCanada() && input.HasResidualFireSection())
    notes.Add(input.member.IsCLT() ? FirePanelAnnexB : FireAnnexB, GetAnnexBYear(input), gypsum);
}

// True if an edge that is held along its whole length is exposed to the fire, which may burn through what holds it.
bool BurnsAtHeldEdge(const ReportInput& input) {
  const FireExposure fire = DescribeFire(input.member, input.gravity);
  const WBeamData& beam = *input.member.beam;
  const auto burns = [&](FireSide edge, float spacing) {
    return spacing >= 0 && IsNearZero(spacing) && fire.IsExposed(GetSideInSection(input.member, edge));
  };
  return burns(FireSide::Top, beam.topLateralSupport) || burns(FireSide::Bottom, beam.bottomLateralSupport);
}

// True if the section that remains after a fire would buckle without the joists, purlins or struts that brace it, so
// that these have to resist the fire, too. A floor that braces a beam along its whole length doesn't count if it
// protects the edge to which it is fastened: such a floor has a fire rating of its own.
bool NeedsBracesInFire(const ReportInput& input) {
  const WMember& member = input.member;
  if (!input.HasResidualFireSection()) return false;
  if (member.column) return std::max(member.column->widthLateralSupport, member.column->depthLateralSupport) >= 0;
  const FireResults& fire = input.designData.fire;
  if (fire.residualDepth > fire.residualWidth && BurnsAtHeldEdge(input)) return true;
  return fire.residualDepth > 2 * fire.residualWidth &&
         std::max(member.beam->topLateralSupport, member.beam->bottomLateralSupport) > 0;
}

// True if steel that a fire soon weakens holds the member.
bool HangsFromSteel(const WMember& member) {
  return std::ranges::any_of(member.data.supportingMembers, [](const auto& at) {
    const SupportType type = at->support.type;
    return type == SupportType::Hanger || type == SupportType::TableHanger || type == SupportType::Connection;
  });
}

// Lists what the engineer has to check for fire, in addition to the notes on the method. Empty if there is nothing.
std::string ListUncheckedInFire(const ReportInput& input) {
  if (input.member.IsSlab()) return IsUSA() ? "joints and fire separations" : "";
  const bool hangs = HangsFromSteel(input.member);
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
  if (!input.member.IsSlab() && NeedsBracesInFire(input)) notes.Confirm("lateral supports in a fire");
  if (IsCanada()) notes.Confirm("bearings in a fire");  // only the TQR has rules for bearings in a fire
  if (HangsFromSteel(input.member)) notes.Confirm("hangers and connections in a fire");
}

// Adds a note that the plies are assumed to char as one member, so that no gap may open between them. This matters for
// plies that are fastened on site. A search with fire design doesn't offer them, but the user can choose such a
// section.
void AddPliesInFire(const ReportInput& input, NoteList& notes) {
  notes.AddIf(input.HasResidualFireSection() && input.IsBuiltUp() && !HasPemroseNotes(input), PliesBurnAsOne);
}

// US: adds a note on the minutes that boards add to the fire resistance of a
// side. In Canada O86 specifies these minutes.
void AddProtectionNote(const ReportInput& input, NoteList& notes) {
  if (!IsUSA() || !input.NeedsFireCheck()) return;
  const FireExposure fire = DescribeFire(input.member, input.gravity);
  for (size_t side = 0; side < fire.sides.size(); ++side)
    if (fire.sides[side] && fire.protection[side] > 0) return notes.Add(ProtectionOfBoards);
}

void AddFireLayupNote(const ReportInput& input, NoteList& notes) {
  const bool onItsSide = input.member.data.orientationAngle > 45.001f;
  if (!input.Is(MaterialType::Glulam) || !input.member.beam || input.member.IsSlab() || onItsSide) return;
  if (!input.HasResidualFireSection() || HasOwnFireLayupNote(input)) return;
  notes.AddText(GetFireLayupNote(input.gravity, notes));
  notes.Confirm("additional tension laminations for the fire");
}

}  // namespace

// US: true if fire design is on and possible for this member, but no side of it is exposed.
bool IsWithoutFireExposure(const ReportInput& input) {
  return IsUSA() && input.gravity.FireRatingCheck && !input.member.HasFireExposure() &&
         IsFireCheckable(input.member, input.gravity);
}

int GetUSFireNote(const ReportInput& input) {
  const bool factored = input.gravity.IsLRFD();
  if (input.member.IsGlulamSlab() && IsPemroseLamMember(input.member)) return factored ? FireSlabLRFD : FireSlabASD;
  return factored ? FireLRFD : FireASD;
}

std::string GetGypsumNote(const ReportInput& input, const NoteList& notes) {
  const bool boards = std::ranges::any_of(input.member.data.fireDesign.sideProtection,
                                          [](BoardProtection side) { return side > BoardProtection::None; });
  return boards ? notes.Get(GypsumFastening) : "";
}

int GetAnnexBYear(const ReportInput& input) {
  constexpr int first = 2014, chosenForFire = 2024;
  const bool ahead = GetEdition().o86Fire2024 && input.gravity.UseO862024Fire;
  return std::max(input.GetO86Year(), ahead ? chosenForFire : first) % 100;
}

std::string GetFireLayupNote(const WGravityDesignSettings& gravity, const NoteList& notes) {
  return notes.Get(FireLayup, IsCanada() ? "" : GetTQRYear(gravity) >= 2024 ? " (TQR 16.3.4)" : " (TQR 16.2.4)");
}

void AddFireNotes(const ReportInput& input, NoteList& notes) {
  AddFireMethodNote(input, notes);
  AddProtectionNote(input, notes);
  AddFireLayupNote(input, notes);
  AddPliesInFire(input, notes);
  AddUncheckedInFire(input, notes);
}

void AddAssemblyNotes(const ReportInput& input, NoteList& notes) {
  if (input.GetFireMethod() != FireMethod::Assembly) return;
  notes.Add(input.IsUpright() ? AdditiveWall : AdditiveFloor);
  const WFireDesign& fire = input.member.data.fireDesign;
  const bool twoBoards = fire.membrane == FireMembrane::GypsumBoard && fire.membranePlies == 2;
  notes.AddIf(input.Is(MaterialType::IJoist) && !twoBoards, IJoistsBehindOneBoard);
}
