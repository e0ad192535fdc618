// Design notes of columns and walls.
#include <algorithm>
#include <array>
#include <cmath>

#include "common/units/AreaLoads.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/DesignRun.h"
#include "member/checks/shared/Columns.h"
#include "member/model/DesignCases.h"
#include "member/results/WDesign.h"
#include "memberapp/report/notes/SubjectNotes.h"

using namespace DesignNote;

namespace {

bool IsShortColumn(const ReportInput& input) {
  constexpr float shortBelow = 11;
  const auto& directions = input.designData.axial.direction;
  const float slenderness = std::ranges::max(directions, {}, &AxialResults::Direction::slenderness).slenderness;
  return !input.IsDesignMode() && slenderness > 0 && slenderness < shortBelow;
}

// True if the column is too slender for its final use. TQR 3.7.1.4 limits the slenderness
// ratio to 50, and to 75 during construction. `ply`: thickness of one ply.
bool IsTooSlenderToStay(const WMember& member, const MemberDesignData& found, float ply) {
  constexpr float limit = 50;
  const auto& [acrossDepth, acrossWidth, acrossPly] = found.axial.direction;
  const bool apart = found.plies > 1 && (HasLoosePlies(member) || ArePliesTooThin(ply));
  return member.data.liveLoadsAreConstruction &&
         std::max(acrossDepth.slenderness, (apart ? acrossPly : acrossWidth).slenderness) > limit;
}

void AddSlendernessNote(const ReportInput& input, NoteList& notes) {
  const WMember& member = input.member;
  if (!input.IsDesignMode())
    return notes.AddIf(IsTooSlenderToStay(member, input.designData, input.section.b), SlenderInConstruction);
  const auto isTooSlender = [&](const WProduct& candidate) {
    const MemberDesignData* found = candidate.GetDesignResults(WDesignResults::Governing);
    return found && IsTooSlenderToStay(member, *found, candidate.GetSection()->b);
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

// True if fire chars opposite sides differently, so that the middle of the section moves. Always false for
// panels, whose design already considers that.
bool CharsLopsided(const ReportInput& input) {
  const auto differ = [&](FireSide one, FireSide other) {
    const std::array<float, 4>& lost = input.designData.fire.charDepths;
    return !AreEqual(lost[static_cast<size_t>(one)], lost[static_cast<size_t>(other)]);
  };
  return input.HasResidualFireSection() && !input.member.IsCLT() &&
         (differ(FireSide::Bottom, FireSide::Top) || differ(FireSide::Right, FireSide::Left));
}

// True if an entered eccentricity may relieve the column. The default eccentricity counts on the worse side, an entered
// one only on the side where it was entered.
bool MayEccentricityRelieve(const WMember& member) {
  const auto pushesSideways = [](const WLoad* load) {
    return load->GetMemberLoadType() < WMemberLoadType::PointOfInterest && load->GetShapeCode() != WLoadShape::Axial;
  };
  return member.HasEccentricLoad() && !member.HasAutoEccentricityLoad() &&
         std::ranges::any_of(member.data.loads, pushesSideways);
}

// True if the column is in tension and needs a note that bolt holes and cuts weren't considered. A stress of up to 50
// psi needs no such note, since even the weakest lumber resists several times as much.
bool MayPullDecide(const ReportInput& input) {
  const float area = input.section.b * input.section.d * static_cast<float>(std::max(input.designData.plies, 1));
  // 50 psi. Up to this tension, bolt holes that reduce the section do no harm, and the report needs no note on them.
  const float little = Psf(50 * 144);
  const float pull = -input.analysis.axial.uplift;
  return pull > 0 && (input.IsDesignMode() || pull > little * area);
}

// US: true if a dead load may in fact be earth pressure. There is no load type for earth pressure,
// though ASCE 7 2.3.2 multiplies it by 1.6.
bool MayBearEarth(const ReportInput& input) {
  return IsUSA() && input.gravity.IsLRFD() && std::ranges::any_of(input.member.data.loads, [](const WLoad* load) {
           const WLoadShape shape = load->GetShapeCode();
           return load->GetMemberLoadType() == WMemberLoadType::Dead && shape != WLoadShape::Axial &&
                  shape != WLoadShape::Point && shape != WLoadShape::Moment;
         });
}

// True if the stud or post, or a suggested section for it, passes only if both of its edges are braced.
bool NeedsBothEdgesHeld(const ReportInput& input) {
  return input.design.needsBothEdgesHeld ||
         std::ranges::any_of(input.member.results.candidates, [](const WProduct& candidate) {
           return candidate.GetCurrentDesign() && candidate.GetCurrentDesign()->needsBothEdgesHeld;
         });
}

// True for a square post that bends in both directions alike under the default
// eccentricity. Only one direction was designed.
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

}  // namespace

void AddColumnNotes(const ReportInput& input, NoteList& notes) {
  const WMember& member = input.member;
  IsUSA() ? AddUSColumnNotes(input, notes) : AddCanadianColumnNotes(input, notes);
  notes.AddIf(input.GetUsage() == Usage::WallStud && !member.HasLoadOfType(WMemberLoadType::Wind), StudsWithoutWind);
  notes.AddIf(input.GetUsage() == Usage::WallPanel && !member.HasLoadOfType(WMemberLoadType::Wind), WallWithoutWind);
  notes.AddIf(NeedsBothEdgesHeld(input), member.IsWallStud() ? StudsHeldOnBothSides : PostHeldOnBothSides);
  const WSupportingMember* base = member.GetSupportAt(0);
  if (member.column->endConditions == EndConditions::Pinned) {  // a fixed base gets other notes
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
