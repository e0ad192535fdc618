// Warns of input that the engineer may have forgotten or left as it is in each new member.
#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/text/NameList.h"
#include "common/units/AreaLoads.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/shared/Columns.h"
#include "member/model/DesignCases.h"
#include "member/model/joist/CompositeFloor.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/notes/RoofLoads.h"
#include "memberapp/report/sections/LoadCombinationList.h"
#include "memberapp/report/sections/ReactionsSection.h"

namespace {

// Warns of uplift at the base of a column. The report doesn't show this uplift,
// since it only has reactions to lateral loads.
void WarnOfBaseUplift(const ReportInput& input, ReportSection& out) {
  if (!input.IsUpright() || input.analysis.axial.uplift >= -NotChecked) return;
  const ReportUnit unit = input.ShowsCapacityAsAreaLoad() ? ReportUnit::LineLoad : ReportUnit::Force;
  out.AddParagraph(Format("WARNING: Net uplift of %s %s at the base. Provide a connection that resists the uplift.",
                          Trim(FormatReaction(input, -input.analysis.axial.uplift, 9)), GetUnitText(unit)),
                   ReportColour::Warning);
}

// True if the outer span is so short that it may be a cantilever, entered as a span by
// mistake. Its outer support then has uplift.
bool MayBeCantilever(const ReportInput& input, int support) {
  const WMember& member = input.member;
  const int last = member.GetSpanCount();
  if (last < 2 || (support != 0 && support != last)) return false;
  const int outer = support == 0 ? 0 : last - 1, next = support == 0 ? 1 : last - 2;
  return member.GetSpanLength(outer) < 0.4f * member.GetSpanLength(next);
}

// Warns of supports with uplift, except for hangers from the table, which are already checked for uplift. Editions that
// mark uplift forces have a note of their own.
void WarnOfSupportUplift(const ReportInput& input, ReportSection& out) {
  if (input.IsUpright() || GetEdition().marksUplift) return;
  std::string lifted;
  bool mayBeTip = false;
  for (int i = 0; i < std::ssize(input.analysis.supports); ++i) {
    const WSupportingMember* at = input.member.GetSupportAt(i);
    if (!at || input.analysis.supports[i].uplift >= -NotChecked) continue;
    // The capacity of a connection only resists uplift if the support still is a connection or a hanger. Files may keep
    // the capacity after the user has chosen another kind of support.
    const SupportType type = at->support.type;
    const bool isConnection = type == SupportType::Connection || type == SupportType::Hanger;
    if (type == SupportType::TableHanger || (isConnection && at->support.connection.design)) continue;
    mayBeTip |= MayBeCantilever(input, i);
    AppendToList(lifted, Format("support %d", i + !input.member.HasStartCantilever()));
  }
  if (!lifted.empty())
    out.AddParagraph(
        Format("WARNING: There is uplift at %s. Provide a connection%s.%s", lifted,
               input.IsDesignMode() ? "" : " that resists the uplift shown above",
               mayBeTip ? " If the short end span has no support at its outer end, enter a cantilever instead." : ""),
        ReportColour::Warning);
}

// Adds a note if lumber for outdoors is designed as not incised. It is usually pressure-treated and therefore
// incised, which reduces the strength by a fifth. Exceptions are Southern Pine, which needs no incising, and cedar,
// redwood and cypress, which last untreated.
void NoteLumberOutdoors(const ReportInput& input, ReportSection& out) {
  constexpr int southernPine = 1;  // number of the species group of Southern Pine
  const WMember& member = input.member;
  const bool lumber = input.Is(MaterialType::Sawn) || input.Is(MaterialType::MSR);
  if (member.data.dryService[0] || !lumber || !member.GetGrade() || HasLargeSections(*member.GetGrade())) return;
  if (LastsUntreated(member)) return;
  if (IsCanada() && member.data.treatment == Treatment::None)
    out.AddParagraph(
        "NOTE: This lumber is assumed to be untreated. If the lumber is incised for wet service, choose the treatment "
        "\"Preservative\".");
  if (IsUSA() && !member.data.incised && member.GetSpecies()->speciesGroup != southernPine)
    out.AddParagraph(
        "NOTE: This lumber is assumed not to be incised. If the lumber is pressure-treated for wet service, tick "
        "\"Incising\".");
}

// US: warns of a column whose plies are joined by split rings. The TQR has no factor for such columns, so the form
// doesn't offer split rings, but older files may have them.
void WarnOfSplitRings(const ReportInput& input, ReportSection& out) {
  const bool usesRings = input.member.data.builtUpFastener == BuiltUpFastener::SplitRing;
  if (IsCanada() || !input.IsUpright() || !input.HasPlies() || !usesRings) return;
  out.AddParagraph(
      "SPLIT RINGS: TQR 15.3 has no factor Kf for split rings, so this column is designed with Kf = 0.60, as if its "
      "plies were nailed. Choose bolts or nails.",
      ReportColour::Warning);
}

// Warns if the plies of a column are too thin to act together: only single plies resist its axial force.
void WarnOfThinPlies(const ReportInput& input, ReportSection& out) {
  const BuiltUpFastener fastener = input.member.data.builtUpFastener;
  const bool isJoined = fastener != BuiltUpFastener::NoPlies && fastener != BuiltUpFastener::NotConnected;
  if (input.IsDesignMode() || !input.IsUpright() || input.designData.plies < 2 || !isJoined ||
      !ArePliesTooThin(input.section.b))
    return;
  out.AddParagraph(Format("THIN PLIES: By %s, the plies of built-up columns are at least %s thick. These plies are "
                          "thinner, so they are designed as if they were not connected.",
                          IsCanada() ? "O86" : "TQR 15.3.1", IsCanada() ? "38 mm" : "1.5 in"),
                   ReportColour::Warning);
}

void WarnOfOmittedVibration(const ReportInput& input, ReportSection& out) {
  const VibrationResults& vibration = input.designData.vibration;
  if (input.IsDesignMode() || !ExceedsOmittedLimit(vibration)) return;
  out.AddParagraph(
      Format("WARNING: Vibration was not checked. Vibration would limit the span to %s. Tick \"Include vibration "
             "design\" in the design settings.",
             FormatLength(vibration.limit, {.label = true})),
      ReportColour::Warning);
}

// Warns if the design of outdoor joists assumes nailed panels, since most decks have spaced boards instead. New joists
// are set to have panels, and O86 6.4.4 then gives a system factor of 1.4 instead of 1.1.
void WarnOfOpenDeck(const ReportInput& input, ReportSection& out) {
  const WMemberData& chosen = input.member.data;
  if (!IsCanada() || input.GetUsage() != Usage::FloorJoist || chosen.dryService[0]) return;
  const bool shares = chosen.loadSharing == LoadSharing::Case2;
  const bool glued = GetCompositeFloor(input.member, input.gravity).glued;
  if (!shares && !glued) return;
  out.AddParagraph(
      Format(
          "WARNING: The design assumes that panels are nailed%s to these joists. For a deck of spaced boards, %s%s%s.",
          glued ? " and glued" : "", shares ? "choose Case 1 as load sharing" : "", shares && glued ? ", and " : "",
          glued ? "choose nails without glue in the subfloor details" : ""),
      ReportColour::Warning);
}

// The program assumes for each new roof joist that boards brace its top and distribute the loads. Warns if outdoor
// joists still have this assumption, but may be the slats of a pergola, which has no boards. This is likely if their
// dead load is smaller than that of any roof with boards.
void WarnOfOpenFrame(const ReportInput& input, ReportSection& out) {
  const WMember& member = input.member;
  if (input.GetUsage() != Usage::RoofJoist || member.data.dryService[0]) return;
  float weight = 0;
  for (const WLoad* load : member.data.loads)
    if (load->GetMemberLoadType() == WMemberLoadType::Dead && load->GetDistribution() == WDistribution::Area)
      weight += load->GetMagnitude(WLoadEnd::Start);
  if (weight > Psf(5)) return;
  const bool held = member.beam->topLateralSupport == LateralSupport::Continuous;
  const bool shares = member.data.loadSharing != LoadSharing::None;
  if (!held && !shares) return;
  out.AddParagraph(
      Format("WARNING: The design assumes that boards or panels above these joists %s%s%s. Without such boards or "
             "panels, as in a pergola, %s%s%s.",
             held ? "brace their top edge" : "", held && shares ? " and " : "", shares ? "distribute the loads" : "",
             held ? "enter its actual bracing" : "", held && shares ? ", and " : "",
             !shares   ? ""
             : IsUSA() ? "untick \"Repetitive member\""
                       : "choose no load sharing"),
      ReportColour::Warning);
}

// Warns of missing dead, live or snow loads. The program only adds the own weight of the member, which users often
// take for the weight of the floor or roof.
void WarnOfMissingLoads(const ReportInput& input, ReportSection& out) {
  using enum WMemberLoadType;
  const auto has = [&](const auto& test) { return std::ranges::any_of(input.member.data.loads, test); };
  const auto isSpread = [&](const WLoad* load) {
    const WLoadShape shape = load->GetShapeCode();
    return input.IsUpright() ? shape == WLoadShape::Axial : shape != WLoadShape::Point && shape != WLoadShape::Moment;
  };
  const auto isDead = [](const WLoad* load) {
    const WMemberLoadType type = load->GetMemberLoadType();
    return type == Dead || (IsCanada() && type == SoilDead);
  };
  const auto isVariable = [&](const WLoad* load) {
    const WMemberLoadType type = load->GetMemberLoadType();
    return type == Live || type == Snow || type == RoofLive || type == Impact || type == ConcentratedLive ||
           (IsUSA() && type == StorageLiveUS);
  };
  if (!has(isDead) && has([&](const WLoad* load) { return isVariable(load) && isSpread(load); }))
    out.AddParagraph(input.IncludesSelfWeight() ? "WARNING: The only dead load is the self-weight of this member. "
                                                  "Enter the weight of the parts that the member supports."
                                                : "WARNING: No dead load was entered.",
                     ReportColour::Warning);
  const bool bearsArea =
      has([&](const WLoad* load) { return isDead(load) && load->GetDistribution() == WDistribution::Area; });
  // A floor needs a live load of its own. It may still have the snow of a roof, if the member was
  // changed from a roof joist to a floor joist.
  const bool isFloor = input.GetUsage() == Usage::FloorJoist || input.GetUsage() == Usage::FloorPanel;
  const auto isOfRoof = [](const WLoad* load) {
    return load->GetMemberLoadType() == Snow || (IsUSA() && load->GetMemberLoadType() == RoofLive);
  };
  if (!input.IsUpright() && bearsArea && !has(isVariable))
    out.AddParagraph("WARNING: No live or snow load was entered.", ReportColour::Warning);
  else if (isFloor && !has([&](const WLoad* load) { return isVariable(load) && !isOfRoof(load); }) && has(isOfRoof))
    out.AddParagraph(
        "WARNING: This floor has snow or roof live load, but no live load. Enter the live load of the floor.",
        ReportColour::Warning);
}

// Warns if the roof live load is missing. Users often forget it if they have entered snow.
void WarnOfLightRoof(const ReportInput& input, ReportSection& out) {
  using enum WMemberLoadType;
  const WMember& member = input.member;
  if (!BearsRoofAlone(member)) return;
  const bool isBeam = input.IsBeamUsage();
  RoofLoads loads;
  float width = 0;
  for (const WLoad* load : member.data.loads) {
    const WMemberLoadType type = load->GetMemberLoadType();
    float* sum = type == Dead                       ? &loads.dead
                 : type == Snow                     ? &loads.snow
                 : type == Live || type == RoofLive ? &loads.live
                                                    : nullptr;
    if (!sum) continue;
    const bool overall = load->GetDistribution() == WDistribution::Area && load->IsFullLength();
    if (overall) *sum += load->GetMagnitude(WLoadEnd::Start);
    if (overall) width = std::max(width, load->GetTributaryWidth());
    // Doesn't warn of a missing roof live load if there are other roof loads than uniform ones on the full area: a
    // partial load may be a snow drift, and a line load may be the load of the whole roof.
    if (!overall && type != Dead) return;
  }
  if (isBeam) loads.borneArea = width * member.GetMaxSpanLength();
  // Beams are level, even under a sloped roof.
  const float rise = isBeam ? 0 : std::tan(DegreesToRadians(std::fabs(member.data.slopeAngle)));
  if (const float missing = FindMissingRoofLoad(loads, rise, input.gravity); missing > 0)
    out.AddParagraph(
        Format(
            "WARNING: The roof live load is missing: %s. Enter the roof live load in addition to the snow load, as %s.",
            DescribeMissingRoofLoad(missing, isBeam),
            IsUSA() ? "\"Roof live\"" : "\"Live\", and tick \"Live load comes directly from exterior surface\""),
        ReportColour::Warning);
}

// Says that a deck or balcony has no snow load. This is a warning in Canada, where there is
// snow everywhere, but only a note in the US.
void WarnOfDeckWithoutSnow(const ReportInput& input, ReportSection& out) {
  using enum WMemberLoadType;
  const WMember& member = input.member;
  const Usage usage = input.GetUsage();
  const bool isFloor = usage == Usage::FloorJoist || usage == Usage::FloorPanel || usage == Usage::Beam;
  if (!isFloor || member.data.dryService[0] || !member.HasLoadOfType(Live) || member.HasLoadOfType(Snow)) return;
  if (IsUSA())
    return out.AddParagraph(
        "NOTE: No snow load was entered on this outdoor member. If snow can lie on the member, enter the snow load in "
        "addition to the live load, with drifts beside walls.");
  out.AddParagraph(
      "WARNING: No snow load was entered on this outdoor member. Outdoor floors have to support the greater of live "
      "load and snow load, with drifts beside walls (NBC 4.1.5.5). So if you enter the snow that lies on this deck, "
      "also tick \"Live load comes directly from exterior surface\" for the live load. Otherwise both loads are added.",
      ReportColour::Warning);
}

// Warns if the wind on an exterior wall is too low. At strength level, exterior walls have to resist 16 psf and
// partitions 5 psf: ASCE 7 27.1.5 and 30.2.2, IBC 1607.
void WarnOfWeakWind(const ReportInput& input, ReportSection& out) {
  const Usage usage = input.GetUsage();
  if ((usage != Usage::WallStud && usage != Usage::WallPanel) ||
      !TakesWindAtStrengthLevel(input.gravity, input.settings.analysis.DesignCode))
    return;
  constexpr float least = 16, ofPartitions = 5 / 0.6f;
  float strongest = 0;
  for (const WLoad* load : input.member.data.loads) {
    if (load->GetMemberLoadType() != WMemberLoadType::Wind || load->GetShapeCode() == WLoadShape::Axial) continue;
    const float magnitude = std::fabs(load->GetMagnitude(WLoadEnd::Start));
    if (load->GetDistribution() == WDistribution::Area) strongest = std::max(strongest, magnitude);
    if (load->GetDistribution() == WDistribution::Line && usage == Usage::WallStud)
      strongest = std::max(strongest, magnitude / input.member.GetSpacing());
  }
  if (strongest > Psf(ofPartitions + 0.1f) && strongest < Psf(least - 0.05f))
    out.AddParagraph(
        "WARNING: Exterior walls have to resist a wind pressure of at least 16 psf (ASCE 7 30.2.2). If the wind load "
        "is from a calculation for allowable stress design, divide it by 0.6.",
        ReportColour::Warning);
}

// Warns if the wind on a wall only acts along its height. This is the direction of each new load on a wall,
// and users may forget to change it for wind.
void WarnOfWindAlongWall(const ReportInput& input, ReportSection& out) {
  const Usage usage = input.GetUsage();
  if (usage != Usage::WallStud && usage != Usage::WallPanel) return;
  const WLoadArray winds = input.member.data.loads.FindByMemberLoadType(WMemberLoadType::Wind);
  const auto isAxial = [](const WLoad* load) { return load->GetShapeCode() == WLoadShape::Axial; };
  if (winds.IsEmpty() || !std::ranges::all_of(winds, isAxial)) return;
  out.AddParagraph(
      "WARNING: The wind load acts along the height of this wall only, and does not bend the wall. Also enter the wind "
      "on its face, as a full uniform area load.",
      ReportColour::Warning);
}

// Warns of loads that are far too small, so that nearly any section passes. They may have been entered in the wrong
// unit, or per square foot instead of per foot of a beam.
void WarnOfTinyLoads(const ReportInput& input, ReportSection& out) {
  using enum WMemberLoadType;
  if (input.IsUpright()) return;
  float ofArea = 0, ofLine = 0;
  for (const WLoad* load : input.member.data.loads) {
    const WMemberLoadType type = load->GetMemberLoadType();
    if (type != Live && type != Snow && type != RoofLive) continue;
    const float magnitude = std::max(load->GetMagnitude(WLoadEnd::Start), load->GetMagnitude(WLoadEnd::End));
    if (load->GetDistribution() != WDistribution::Area && load->GetDistribution() != WDistribution::Line) return;
    (load->GetDistribution() == WDistribution::Area ? ofArea : ofLine) += magnitude;
  }
  if (ofArea > 0 && ofLine <= 0 && ofArea < Psf(5))
    out.AddParagraph(Format("WARNING: The total of live and snow loads is only %s. Check the unit of these loads.",
                            FormatAreaLoad(ofArea, {.label = true})),
                     ReportColour::Warning);
  if (input.GetUsage() == Usage::Beam && ofLine > 0 && ofArea <= 0 &&
      ofLine < ToInternalForcePerLength(51, Imperial, Scale::Pound, Scale::Foot))
    out.AddParagraph(Format("WARNING: The live load is only %s, which is typical of a strip one foot wide. Enter the "
                            "load of the whole floor area that this beam supports.",
                            FormatForcePerLength(ofLine, {.label = true})),
                     ReportColour::Warning);
}

// Warns if a moment lifts the free end of a cantilever. Users who think of the negative moment over the support may
// enter the moment of a guard at the free end as negative.
void WarnOfMomentsThatLiftTips(const ReportInput& input, ReportSection& out) {
  const WMember& member = input.member;
  if (input.IsUpright()) return;
  const WLoad* lifting = nullptr;
  for (const WLoad* load : member.data.loads) {
    if (load->GetDistribution() != WDistribution::Moment) continue;
    const float at = load->GetLocation(WLoadEnd::Start), moment = load->GetMagnitude(WLoadEnd::Start);
    const float lastStart = member.GetTotalLength() - member.GetSpanLength(member.GetSpanCount() - 1);
    const bool onFirst = member.HasStartCantilever() && at < member.GetSpanLength(0);
    const bool onLast = member.HasEndCantilever() && at > lastStart;
    if (!onFirst && !onLast) continue;
    // If another moment pushes the free end down, the user has entered both signs on purpose. Then no warning is
    // needed.
    if (onFirst == (moment < 0)) return;
    lifting = load;
  }
  if (lifting)
    out.AddParagraph(Format("WARNING: The moment \"%s\" lifts the free end and reduces the load on its support. A "
                            "moment that pushes the free end down is %s: positive moments act clockwise.",
                            lifting->GetName(), lifting->GetMagnitude(WLoadEnd::Start) < 0 ? "positive" : "negative"),
                     ReportColour::Warning);
}

// Adds a note if wind was entered from one side only, and reduces the bending that another load causes, such as one on
// a bracket. Wind from the other side would increase this bending, so the user has to enter it too. If other loads act
// in both directions, as those from the two hinges of a gate do, wind from any side increases the effect of one of
// them, and no note is needed.
void NoteWindFromOneSide(const ReportInput& input, ReportSection& out) {
  if (!input.IsUpright()) return;
  struct Side {
    bool wind = false;
    const WLoad* other = nullptr;
  } pulling, pushing;
  const WLoad* moment = nullptr;
  for (const WLoad* load : input.member.data.loads) {
    const WMemberLoadType type = load->GetMemberLoadType();
    if (load->GetShapeCode() == WLoadShape::Axial || type >= WMemberLoadType::PointOfInterest) continue;
    Side& side = load->GetMagnitude(WLoadEnd::Start) + load->GetMagnitude(WLoadEnd::End) < 0 ? pulling : pushing;
    if (type == WMemberLoadType::Wind)
      side.wind = true;
    else
      (load->GetDistribution() == WDistribution::Moment ? moment : side.other) = load;
  }
  if (pulling.wind == pushing.wind) return;
  const Side& ofWind = pushing.wind ? pushing : pulling;
  const Side& opposite = pushing.wind ? pulling : pushing;
  const WLoad* relieved = opposite.other ? opposite.other : moment;
  if (relieved && !ofWind.other)
    out.AddParagraph(
        Format("NOTE: Wind is entered from one side only. Also enter wind from the other side, because it adds to "
               "the bending from the load \"%s\".",
               relieved->GetName()));
}

// Warns if live loads count as construction loads. New members start with the options of the last one,
// so this option may come from another job.
void WarnOfConstructionLoads(const ReportInput& input, ReportSection& out) {
  if (IsUSA() && input.member.data.liveLoadsAreConstruction && input.member.HasLoadOfType(WMemberLoadType::Live))
    out.AddParagraph(
        "WARNING: Live loads have the load duration factor for construction, 1.25. For a building in use, untick \"All "
        "live loads are construction loads\" in the options of the loads.",
        ReportColour::Warning);
}

// Adds a note if the deflection of a large timber is within the limit only if the timber is dry when it is installed.
// Large timbers are seldom dry then. In green timber, permanent loads cause twice their initial deflection (TQR 3.5.2).
void NoteGreenTimbers(const ReportInput& input, ReportSection& out) {
  const DeflectionResults& deflection = input.designData.deflection;
  const DeflectionResults::Value& total = deflection.worst[TotalDeflection];
  const bool isTimber = IsUSA() && !input.IsUpright() && input.Is(MaterialType::Sawn) && HasLargeSections(input.member);
  if (!isTimber || input.IsDesignMode() || !deflection.passed || !(total.allowed > 0) || total.creep <= 1) return;
  const float further = (2 - total.creep) * std::fabs(deflection.worst[PermanentDeflection].value);
  const float whenDry = std::fabs(total.value) + further;
  if (further > 0 && whenDry > total.allowed)
    out.AddParagraph(
        Format("NOTE: If this timber is installed green, its long-term deflection is %s and exceeds the limit, because "
               "permanent loads then cause twice their initial deflection (TQR 3.5.2).",
               FormatSizeText(whenDry, {.label = true})));
}

}  // namespace

// Writes all warnings about the input, the most dangerous omissions first.
void WarnOfEntries(const ReportInput& input, ReportSection& out) {
  WarnOfMissingLoads(input, out);
  for (const WarningToConfirm& warning : ListFloorWarnings(input))
    out.AddParagraph(warning.text, ReportColour::Warning);
  WarnOfSplitRings(input, out);
  WarnOfThinPlies(input, out);
  WarnOfOmittedVibration(input, out);
  WarnOfTinyLoads(input, out);
  WarnOfFraming(input, out);
  WarnOfBaseUplift(input, out);
  WarnOfSupportUplift(input, out);
  WarnOfMomentsThatLiftTips(input, out);
  WarnOfConstructionLoads(input, out);
  WarnOfLightRoof(input, out);
  WarnOfDeckWithoutSnow(input, out);
  WarnOfWindAlongWall(input, out);
  WarnOfWeakWind(input, out);
  WarnOfOpenDeck(input, out);
  WarnOfOpenFrame(input, out);
  NoteWindFromOneSide(input, out);
  NoteLumberOutdoors(input, out);
  NoteGreenTimbers(input, out);
}
