// Notes on loads that the user may have forgotten or entered wrongly, and on how the design interprets loads.
#include <algorithm>
#include <cmath>

#include "common/edition/CodeEditions.h"
#include "common/units/AreaLoads.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/design/input/MemberAnalysis.h"
#include "member/model/DesignCases.h"
#include "member/texts/LoadValues.h"
#include "memberapp/report/notes/RoofLoads.h"
#include "memberapp/report/notes/SubjectNotes.h"
#include "memberapp/report/sections/FireAndFloor.h"
#include "memberapp/report/sections/LoadCombinationList.h"

using namespace DesignNote;

namespace {

bool HasLiveAreaLoadFrom(float least, const WMember& member) {
  return std::ranges::any_of(member.data.loads, [&](const WLoad* load) {
    return load->GetMemberLoadType() == WMemberLoadType::Live && load->GetDistribution() == WDistribution::Area &&
           load->GetMagnitude(WLoadEnd::Start) >= least;
  });
}

bool IsFloorSurface(const WMember& member) {
  return member.data.usage == Usage::FloorJoist || member.data.usage == Usage::FloorPanel;
}

// True if a point load may have more effect than the snow. Canadian roofs must
// resist 1.3 kN at any point (NBC 4.1.5.9).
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

// Returns the kind of surface in words if the surface on this member has to carry a concentrated load; otherwise null.
// Such a load is needed on floors with more live load than in dwellings, and on Canadian roofs (NBC 4.1.5.9).
const char* NeedsConcentratedLoad(const WMember& member) {
  if (IsCanada() && member.data.usage == Usage::RoofJoist) return MayOneLoadExceedSnow(member) ? "Roofs" : nullptr;
  return IsFloorSurface(member) && HasLiveAreaLoadFrom(Psf(45), member)
             ? "Floors of offices, schools, garages and similar uses"
             : nullptr;
}

// Adds a note for floors that may be garages. The wheel of a car is heavier than the concentrated load that the program
// offers, and acts on a smaller area: ASCE 7 4.10.1, NBC table 4.1.5.9.
void AddLoadOfCars(const WMember& member, NoteList& notes) {
  const float aboveGarages = Psf(51);  // 2.4 kPa; with more live load, a floor counts as no garage
  const float ofCar =
      IsUSA() ? ToInternalForce(3000, Imperial, Scale::Pound) : ToInternalForce(11, Metric, Scale::Kilonewton);
  const bool isBorne = std::ranges::any_of(member.data.loads, [&](const WLoad* load) {
    return load->GetMemberLoadType() == WMemberLoadType::ConcentratedLive &&
           GetConcentratedLoad(member, *load).force > 0.99f * ofCar;
  });
  if (IsFloorSurface(member) && !HasLiveAreaLoadFrom(aboveGarages, member) && !isBorne)
    notes.Continue(IsUSA() ? LoadOfCarsUS : LoadOfCarsCanada);
}

// True if a sloped I-joist or steel beam has so little reserve in bending over an interior support that the axial force
// may be too much. The data list no tension strength for these products, so the design leaves this force out.
bool MayPullAlongSlopeDecide(const ReportInput& input) {
  // The axial force matters most in short spans. The shortest usual span is 8 times the depth of the member, and there
  // this force adds the following share to the tension in the flange.
  const float added = std::tan(DegreesToRadians(std::fabs(input.member.data.slopeAngle))) / 3;
  const bool isLeftOut = input.Is(MaterialType::IJoist) || input.member.IsSteel();
  return isLeftOut && input.designData.bending.sign[1].ratio * (1 + added) > 1;
}

// True if a wall or beam carries the member from below.
bool RestsOnSupport(const WMember& member) {
  return std::ranges::any_of(member.data.supportingMembers, [](const auto& at) {
    const SupportType type = at->support.type;
    return type != SupportType::Hanger && type != SupportType::TableHanger && type != SupportType::Connection;
  });
}

// Adds notes on what the supports of a sloped member have to resist in addition to the printed reactions.
void AddSlopeNotes(const ReportInput& input, NoteList& notes) {
  const float slope = std::fabs(input.member.data.slopeAngle);
  if (slope < 0.001f) return;
  notes.Add(SlopedBearing);
  notes.Add(LoadsOnSlope);
  if (input.member.GetSpanCount() > 1) {
    if (MayPullAlongSlopeDecide(input)) notes.Continue(input.member.IsSteel() ? PullNotIncludedSteel : PullNotIncluded);
    if (!input.Is(MaterialType::IJoist) && !input.member.IsSteel()) notes.Continue(PullIncluded);
  }
  notes.AddIf(input.Is(MaterialType::IJoist) && !input.HasOpenWeb() && RestsOnSupport(input.member), BevelledPlates);
  notes.AddIf(input.GetUsage() == Usage::RoofJoist, RafterThrust);
  constexpr float steepestRamp = 20;  // slope in degrees: a steeper floor is a stair
  notes.AddIf(IsFloorSurface(input.member) && slope > steepestRamp, CutStringers);
  if (input.member.HasLoadOfType(WMemberLoadType::Wind)) notes.Add(WindAcrossSlope, std::tan(DegreesToRadians(slope)));
}

// Returns the sum of all loads of a type on the full length of the member, as a force per length.
float SumFullLoads(const WMember& member, WMemberLoadType type) {
  float sum = 0;
  for (const WLoad* load : member.data.loads) {
    if (load->GetMemberLoadType() != type || !load->IsFullLength()) continue;
    const float width = load->GetDistribution() == WDistribution::Area ? load->GetTributaryWidth() : 1;
    sum += load->GetMagnitude(WLoadEnd::Start) * width;
  }
  return sum;
}

bool HasPartialLoad(const WMember& member, WMemberLoadType type) {
  return std::ranges::any_of(
      member.data.loads, [&](const WLoad* load) { return load->GetMemberLoadType() == type && !load->IsFullLength(); });
}

// US: true if a rafter that resists its uniform loads may fail under the load of 300 lb that a roof
// must resist anywhere (ASCE 7 table 4.3-1).
bool MayFailUnderOnePerson(const ReportInput& input) {
  const WMember& member = input.member;
  const float load =
      std::max(SumFullLoads(member, WMemberLoadType::Snow), SumFullLoads(member, WMemberLoadType::RoofLive));
  if (IsCanada() || input.GetUsage() != Usage::RoofJoist || !(load > 0) ||
      HasPartialLoad(member, WMemberLoadType::RoofLive))
    return false;
  const float patch = ToInternalLength(2.5f, Imperial, Scale::Foot);
  const float force = Psf(48) * patch * std::min(member.GetSpacing(), patch);
  for (int span = 0; span < member.GetSpanCount(); ++span) {
    const bool isTip = member.GetSpanKind(span) != SpanKind::Ordinary;
    const float length = member.GetSpanLength(span);
    if (length < patch) continue;
    const float ofForce = isTip ? force * (length - patch / 2) : force * (length - patch / 2) / 4;
    const float ofLoad = load * length * length / (isTip ? 2 : 8);
    const float used = input.IsDesignMode() ? 1 : input.designData.bending.sign[isTip].ratio;
    if (ofForce > ofLoad && used * ofForce > ofLoad) return true;
  }
  return false;
}

// US: true if an overhang may fail under its dead load and twice the snow, which can lie
// there if ice closes the eaves (ASCE 7 7.4.5).
bool MayFailUnderSnowOnEaves(const ReportInput& input) {
  using enum WMemberLoadType;
  const WMember& member = input.member;
  if (IsCanada() || input.IsDesignMode() || !BearsRoofAlone(member) || member.GetCantilevers() == Cantilevers::None ||
      member.IsSlab() || HasPartialLoad(member, Snow) || !(SumFullLoads(member, Snow) > 0))
    return false;
  // From ASCE 7-22 on, snow is entered at strength level: 0.7 of it is the load at service level.
  const float ofService = HasStrengthSnow(input.gravity.ASCEEdition) ? 0.7f : 1;
  const float load = 2 * ofService * SumFullLoads(member, Snow) + SumFullLoads(member, Dead);
  const BendingResults::Sign& hogging = input.designData.bending.sign[1];
  // ASD: the factor CD for snow (TQR table 2.3.2). LRFD: the usual load factor of snow (ASCE 7 2.3).
  constexpr float underSnow = 1.15f, factorOfLoads = 1.6f;
  const float allowed =
      hogging.resistance * (input.gravity.IsLRFD() ? 1 / factorOfLoads : underSnow / hogging.durationFactor);
  const float EI = input.designData.reference.axes[0].stiffness, back = member.GetMaxSpanLength();
  for (int span = 0; span < member.GetSpanCount(); ++span) {
    if (member.GetSpanKind(span) == SpanKind::Ordinary) continue;
    const float tip = member.GetSpanLength(span);
    const float sag = load * tip * tip * tip * (3 * tip + 4 * back) / (24 * EI);
    if (load * tip * tip / 2 > allowed || sag > 2 * tip / member.data.liveDeflectionLimit) return true;
  }
  return false;
}

// True for roof surfaces that are too flat to drain. Ridges and lintels are level below any roof, so they don't count.
bool IsOfFlatRoof(const WMember& member) {
  const bool isSurface = member.data.usage == Usage::RoofJoist || member.data.usage == Usage::RoofPanel;
  const float drained = 0.25f / 12;  // the least slope that drains: 1/4 in per foot, ASCE 7 8.3
  // A purlin is level along its length, but rotated to the slope of the roof.
  const float steepest = std::max(std::fabs(member.data.slopeAngle), member.data.orientationAngle);
  return isSurface && std::tan(DegreesToRadians(std::min(steepest, 45.0f))) < drained - 0.0001f;
}

}  // namespace

// Adds notes on whether loads have to be entered at service or at strength level. At the wrong level
// they may be too small by a third and more.
void AddLoadLevels(const ReportInput& input, NoteList& notes) {
  const auto has = [&](WMemberLoadType type) { return input.member.HasLoadOfType(type); };
  notes.AddIf(HasStrengthSnow(input.gravity.ASCEEdition) && has(WMemberLoadType::Snow), SnowAtStrengthLevel);
  notes.AddIf(has(WMemberLoadType::Wind) && TakesWindAtStrengthLevel(input.gravity, input.settings.analysis.DesignCode),
              WindAtStrengthLevel);
  notes.AddIf(has(WMemberLoadType::Seismic), IsUSA() ? EarthquakeAsEnteredUS : EarthquakeAsEnteredCanada);
  if (has(WMemberLoadType::Impact)) {
    notes.Add(ImpactAsBlow);
    if (CountsAsPreserved(input.member)) notes.Continue(input.gravity.IsLRFD() ? ImpactOnWetWoodLRFD : ImpactOnWetWood);
  }
  // LRFD: the settings let live load be halved where it only accompanies another load (ASCE 7 2.3). That isn't
  // permitted for every use of a building. The program doesn't know the use, so a note asks the engineer to check it.
  const bool hasLeading = has(WMemberLoadType::Snow) || has(WMemberLoadType::RoofLive) || has(WMemberLoadType::Wind);
  notes.AddIf(IsUSA() && input.gravity.IsLRFD() && input.settings.analysis.LRFDUsePt5Live && hasLeading &&
                  has(WMemberLoadType::Live) && input.member.AllowsHalfLiveLoad(),
              HalfLiveLoad);
}

// True if all wind loads press on the member. Then the user may have forgotten the minus of an uplift. Always false for
// steep roofs, on which wind may really press.
bool IsPressedByWindAlone(const WMember& member) {
  // Above these angles in degrees wind may press on a roof: the slope, and the rotation of a purlin.
  constexpr float steep = 30, upright = 45;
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

void AddFloorLoadNotes(const ReportInput& input, NoteList& notes) {
  const WMember& member = input.member;
  const bool concentrated =
      IsDesignedForConcentratedLoad(member, input.settings.analysis) && member.HasConcentratedLiveLoad();
  const char* needsConcentrated = NeedsConcentratedLoad(member);
  notes.AddIf(concentrated, ConcentratedLoadBorne);
  if (needsConcentrated && !concentrated) notes.Add(NoConcentratedLoad, needsConcentrated);
  if (needsConcentrated || concentrated) AddLoadOfCars(member, notes);
  notes.AddIf(HasConcreteTopping(input), WeightOfTopping);
  const bool byAllowableStress = IsUSA() && !input.gravity.IsLRFD();
  // 4.8 kPa is the smallest live load of warehouses in Canada. US reports use the same limit. If it were smaller, the
  // note on stored goods would also stand below floors that carry none.
  const float ofWarehouses = Psf(98);
  notes.AddIf(HasLiveAreaLoadFrom(ofWarehouses, member), byAllowableStress ? StorageLoadsASD : StorageLoads);
}

void AddRoofLoadNotes(const ReportInput& input, NoteList& notes) {
  AddSlopeNotes(input, notes);
  notes.AddIf(IsPressedByWindAlone(input.member), UpliftNeedsMinus);
  notes.AddIf(BearsRoofAlone(input.member) && !input.member.HasLoadOfType(WMemberLoadType::Wind), RoofWithoutWind);
  notes.AddIf(MayFailUnderOnePerson(input), OnePersonOnRoof);
  notes.AddIf(MayFailUnderSnowOnEaves(input), SnowOnEaves);
  notes.AddIf(IsOfFlatRoof(input.member), Ponding);
}
