// Reads and writes spans, slopes, notches and braces of beams, height and end conditions of columns, and spacings.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "member/model/BucklingLength.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/model/wmember/MemberLimits.h"
#include "memberapp/choices/InputLimits.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/PanelChoices.h"
#include "memberapp/choices/floors/FloorRules.h"
#include "memberapp/transfer/TransferSubjects.h"

namespace {

constexpr const char *spanCountKey = "No of Spans", *spanLengthKey = "Span Length";
constexpr NumberRange memberLengths{1e-3, 1e4};  // limits for spans and heights, in feet or metres
constexpr TransferWord spanTypeWords[] = {
    {"Design span", SpanType::Design}, {"Clear span", SpanType::Clear}, {"Full span", SpanType::Full}};
constexpr TransferWord cantileverWords[] = {{"None", Cantilevers::None},
                                            {"Left", Cantilevers::First},
                                            {"Right", Cantilevers::Last},
                                            {"Both", Cantilevers::Both}};
constexpr TransferWord notchFaceWords[] = {
    {"None", NotchKind::None}, {"Top", NotchKind::Top}, {"Bottom", NotchKind::Bottom}};
constexpr TransferWord notchEndWords[] = {{"Both Ends", NotchedEnds::Both},
                                          {"Both", NotchedEnds::Both},
                                          {"Left", NotchedEnds::First},
                                          {"Right", NotchedEnds::Last},
                                          {"None", NotchedEnds::None}};
constexpr const char *notchFaceKey = "End Notches At", *notchEndsKey = "End Notches Ends",
                     *notchDepthKey = "Notches Depth";
constexpr TransferWord fastenerWords[] = {{"Nailed", BuiltUpFastener::Nailed},
                                          {"Bolted", BuiltUpFastener::Bolted},
                                          {"Split_Ring", BuiltUpFastener::SplitRing},
                                          {"Not adequately connected", BuiltUpFastener::NotConnected}};
constexpr TransferWord canadianSubfloors[] = {{"CS Plywood", 0}, {"DF Plywood", 1}, {"OSB", 2}};
constexpr TransferWord usSubfloors[] = {
    {"Plywood sheathing", 0}, {"Plywood floor", 1}, {"OSB sheathing", 2}, {"OSB floor", 3}};
constexpr TransferWord attachmentWords[] = {{"Nailed", PanelAttachment::Nailed},
                                            {"Glued", PanelAttachment::NailedAndGlued}};
constexpr TransferWord toppingWords[] = {
    {"None", FloorTopping::None}, {"Concrete", FloorTopping::Concrete}, {"Wood panel", FloorTopping::Panel}};
constexpr TransferWord fixedBaseWords[] = {{"Pinned", false}, {"Fixed", true}, {"0", false}, {"1", true}};
constexpr TransferWord freeTopWords[] = {{"Pinned", false}, {"Free", true}, {"0", false}, {"1", true}};

void ReadSpans(TransferFields& fields, WMember& member) {
  const std::vector<std::string> lengths = fields.FindAll(spanLengthKey);
  const int count = static_cast<int>(lengths.size());
  if (count > MaxSpans) return fields.Refuse(spanLengthKey, TransferProblem::TooManySpans);
  int stated = count;
  fields.Integer(spanCountKey, stated, NotNegative);
  if (stated != count)
    fields.Refuse(spanCountKey, stated > MaxSpans ? TransferProblem::TooManySpans : TransferProblem::SpanCountDiffers);
  PerSupport locations{};
  for (int span = 0; span < count; ++span) {
    const std::optional<float> length = fields.ReadNumber(spanLengthKey, lengths[span], memberLengths);
    if (!length) return;
    locations[span + 1] = locations[span] + *length * GetLongLengthUnit();
  }
  Cantilevers cantilevers = Cantilevers::None;
  fields.Choice("Cantilevers", cantilevers, cantileverWords);
  if (cantilevers == Cantilevers::Both && count < 2)
    return fields.Refuse("Cantilevers", TransferProblem::NotForThisMember);
  member.BuildSupportList(locations, count, cantilevers);
}

void WriteSpans(TransferFields& fields, WMember& member) {
  fields.Integer(spanCountKey, member.data.spanCount, AnyNumber);
  fields.RemoveFields(spanLengthKey);
  TransferFields lengths = TransferFields::Writing(fields.GetElement(), TransferFields::LowerValue);
  const PerSupport locations = member.ComputeSupportLocations();
  for (int span = 0; span < member.GetSpanCount(); ++span)
    lengths.Add(spanLengthKey, FormatTransferNumber((locations[span + 1] - locations[span]) / GetLongLengthUnit()));
  fields.Choice("Cantilevers", member.beam->cantilevers, cantileverWords);
}

// Reads or writes the slope in degrees, or as a pitch: the rise over a run of 12. If a request has both fields, its
// answer has both too. A request is refused if the two fields disagree, for example because the caller changed only one
// of them. In a new request, a field of 0 is ignored if the other one has a value.
void ExchangeSlope(TransferFields& fields, float& degrees, bool asPitch) {
  constexpr float run = 12, radiansPerDegree = std::numbers::pi_v<float> / 180, rounding = 0.1f;
  const bool reading = fields.IsReading(), writesSlope = !asPitch || fields.Has("Slope");
  const bool zeroCounts = reading && fields.GetLog().isAnswer;
  const bool hasSlope =
      (reading || writesSlope) && fields.Number("Slope", degrees, {-89, 89}) && (degrees != 0 || zeroCounts);
  if (!reading && !asPitch && !fields.Has("Pitch")) return;
  float pitch = std::tan(degrees * radiansPerDegree) * run;
  if (!fields.Number("Pitch", pitch, {-600, 600}) || (pitch == 0 && hasSlope && !zeroCounts)) return;
  const float ofPitch = std::atan(pitch / run) / radiansPerDegree;
  if (hasSlope && std::fabs(ofPitch - degrees) > rounding) return fields.Refuse("Pitch", TransferProblem::SlopeDiffers);
  degrees = ofPitch;
}

// Returns the notch at a support; null if there is none. A connection has no notch: it stores the
// place of its fasteners in the same record.
const WNotch* FindNotch(const WMember& member, int node) {
  return member.IsConnection(node) ? nullptr : member.GetNotchAt(node);
}

// Tells the user if the request describes notches that can't be designed: they have no depth, or no place.
void TellOfMissingNotches(const TransferFields& fields, const WNotch& notch, NotchedEnds ends, float length) {
  const bool hasDepth = notch.depth > 0, hasFace = notch.kind != NotchKind::None, hasEnds = ends != NotchedEnds::None;
  if (hasDepth && fields.Has(notchFaceKey) && fields.Has(notchEndsKey) && !(hasFace && hasEnds))
    fields.Tell(notchDepthKey, TransferDoubt::NoEffect);
  if (!hasDepth && (hasFace || hasEnds || length > 0 || notch.tapered))
    fields.Tell(notchDepthKey, TransferDoubt::NoNotchDepth);
}

// Reads or writes the notches at the ends of the member. If the member has no notches, the answer gets no new fields
// for them. Fields of the request that say that there are no notches stay as they are.
void ExchangeEndNotches(TransferFields& fields, WMember& member) {
  constexpr const char *faceKey = notchFaceKey, *endsKey = notchEndsKey, *depthKey = notchDepthKey;
  const WNotch *first = FindNotch(member, 0), *last = FindNotch(member, member.GetSpanCount());
  double asked = 0;
  const bool describesNotch = ParseNumber(fields.Find(depthKey).value_or(""), asked) && asked > 0 &&
                              !EqualNoCase(Trim(fields.Find(faceKey).value_or("None")), "None");
  if (!fields.IsReading() && !first && !last && !describesNotch) return;
  WNotch notch = first ? *first : last ? *last : WNotch();
  NotchedEnds ends = first && last ? NotchedEnds::Both
                     : first       ? NotchedEnds::First
                     : last        ? NotchedEnds::Last
                                   : NotchedEnds::None;
  fields.Choice(faceKey, notch.kind, notchFaceWords);
  const bool hasEnds = fields.Choice(endsKey, ends, notchEndWords);
  fields.Number(depthKey, notch.depth, NotNegative, GetShortLengthUnit());
  float length = notch.lengthIsBearing ? 0 : notch.length;
  fields.Number("Notch/Unsupported Length", length, NotNegative, GetShortLengthUnit());
  fields.Flag("Tapered Notches", notch.tapered);
  if (!fields.IsReading()) return;
  if (notch.depth > 0 && notch.kind != NotchKind::None && !hasEnds) fields.Refuse(endsKey, TransferProblem::Missing);
  if (notch.depth > 0 && (ends != NotchedEnds::None || !hasEnds) && !fields.Has(faceKey))
    fields.Refuse(faceKey, TransferProblem::Missing);
  TellOfMissingNotches(fields, notch, ends, length);
  const bool atTip = (ends == NotchedEnds::First && member.HasStartCantilever()) ||
                     (ends == NotchedEnds::Last && member.HasEndCantilever());
  if (notch.depth > 0 && notch.kind != NotchKind::None && atTip)
    fields.Refuse(endsKey, TransferProblem::NotchAtFreeEnd);
  member.SetEndNotches(notch.depth, length, ends, notch.depth > 0 ? notch.kind : NotchKind::None);
  member.SetTaperedNotches(notch.tapered);
}

// Marks an answer whose member has other notches than the file can describe: it only has fields for equal notches at
// the ends. If this answer comes back as a request, it is refused, since the design would leave these notches out.
void ExchangeOtherNotches(TransferFields& fields, const WMember& member) {
  constexpr const char* key = "Other Notches";
  if (fields.IsReading()) {
    if (fields.Has(key)) fields.Refuse(key, TransferProblem::OtherNotches);
    return;
  }
  const WNotch *first = FindNotch(member, 0), *last = FindNotch(member, member.GetSpanCount());
  bool others =
      first && last && (first->kind != last->kind || first->depth != last->depth || first->length != last->length);
  for (int support = 1; support < member.GetSpanCount(); ++support)
    others = others || (FindNotch(member, support) && member.GetNotchDepthAt(support) > 0);
  others ? fields.Set(key, "TRUE") : fields.RemoveFields(key);
}

void ExchangePanelThickness(TransferFields& fields, const char* key, int kind, int& thicknessIndex) {
  float thickness = WSSheathing::GetStandardThickness(thicknessIndex);
  if (!fields.Number(key, thickness, Positive, GetShortLengthUnit()) || !fields.IsReading()) return;
  // Takes the nearest thickness that is made: 1/2 in is 12.5 mm, and 3/4 in is 18 mm.
  const auto distance = [&](int index) { return std::fabs(WSSheathing::GetStandardThickness(index) - thickness); };
  const std::vector<int> made = GetPanelThicknesses(kind);
  const auto nearest = std::ranges::min_element(made, {}, distance);
  if (nearest == made.end() || distance(*nearest) > ToInternalLength(1.1f, Metric, Scale::Millimetre))
    return fields.Refuse(key, TransferProblem::OutOfRange);
  thicknessIndex = *nearest;
}

constexpr const char *bracingKey = "Lateral Bracing", *ceilingKey = "Gypsum Ceiling";

// Reads or writes the topping, bracing and ceiling of a floor. They matter for its
// vibration, which is checked only in Canada.
void ExchangeTopping(TransferFields& fields, WJoistData& floor, bool possible) {
  constexpr const char *kindKey = "Topping", *panelKey = "Topping Panel", *thicknessKey = "Topping Thickness",
                       *widthKey = "Subfloor Panel Width", *fixityKey = "Multi-span Fixity";
  if (!fields.Offer(possible, {kindKey, panelKey, thicknessKey, widthKey, bracingKey, ceilingKey, fixityKey})) return;
  fields.Choice(kindKey, floor.floorTopping, toppingWords);
  const bool panel = floor.floorTopping == FloorTopping::Panel, concrete = floor.floorTopping == FloorTopping::Concrete;
  if (fields.Offer(panel, {panelKey})) {
    fields.Choice(panelKey, floor.overlayKind, canadianSubfloors);
    if (fields.IsReading() && floor.overlayKind < 0) return fields.Refuse(panelKey, TransferProblem::Missing);
    ExchangePanelThickness(fields, thicknessKey, floor.overlayKind, floor.overlayThicknessIndex);
  } else if (fields.Offer(concrete, {thicknessKey})) {
    fields.Size(thicknessKey, floor.toppingThickness, GetToppingField());
    if (fields.IsReading() && floor.toppingThickness <= 0) fields.Refuse(thicknessKey, TransferProblem::Missing);
  }
  fields.Size(widthKey, floor.panelWidth, GetPanelWidthField());
  fields.Flag(bracingKey, floor.lateralBracing);
  fields.Flag(ceilingKey, floor.gypsumCeiling);
  fields.Flag(fixityKey, floor.multiSpanFixity);
}

// Reads or writes whether the design assumes the floor. A request confirms the floor by stating the attachment of the
// subfloor and, if the vibration of the floor is checked, also the bracing and the ceiling. An answer states all of
// them, so it has a field that says whether they were assumed. In the US, the standard edition assumes no floor.
void ExchangeAssumedFloor(TransferFields& fields, WMember& member, const WGravityDesignSettings& gravity,
                          bool hasAttachment, bool mayBeAssumed = IsCanada()) {
  constexpr const char* key = "Assumed Floor";
  bool& confirmed = member.joist->floorConfirmed;
  if (!fields.IsReading()) return mayBeAssumed && !confirmed ? fields.Set(key, "TRUE") : fields.RemoveFields(key);
  const bool vibrates =
      IsCanada() && gravity.GetVibrationCheck(member.data.usage, member.GetMaterialType(), member.GetProductCode());
  bool assumed = !hasAttachment || (vibrates && !(fields.Has(bracingKey) && fields.Has(ceilingKey)));
  fields.Flag(key, assumed);
  confirmed = !assumed;
}

// Reads or writes the subfloor in the US editions of firms whose subfloors make joists stiffer. Their forms have these
// two fields.
void ExchangeStiffeningSubfloor(TransferFields& fields, WMember& member, const WGravityDesignSettings& gravity) {
  WSubfloor& subfloor = member.iJoist.ownFloor.subfloor;
  fields.Size("Subfloor Thickness", subfloor.thickness, GetSubfloorField());
  const bool hasAttachment = fields.Choice("Subfloor Attachment", subfloor.fastening, attachmentWords);
  ExchangeAssumedFloor(fields, member, gravity, hasAttachment, true);
}

// True if the vibration of the joist is checked with the subfloor that belongs to the joist itself.
bool VibratesWithOwnSubfloor(const WMember& member, const WGravityDesignSettings& gravity) {
  return IsCanada() && member.data.usage == Usage::FloorJoist && member.GetMaterialType() != MaterialType::IJoist &&
         gravity.GetVibrationCheck(member.data.usage, member.GetMaterialType(), member.GetProductCode());
}

// Reads or writes the subfloor that belongs to the joist itself. The fields are refused for roofs, which have no
// subfloor, and for joists under a floor assembly, which contains a subfloor.
void ExchangeSubfloor(TransferFields& fields, WMember& member, const WGravityDesignSettings& gravity) {
  constexpr const char *kindKey = "Subfloor", *thicknessKey = "Subfloor Thickness", *fixedKey = "Subfloor Attachment",
                       *shareKey = "Subfloor Composite Action";
  const CompositeFloor::Source source = GetCompositeFloor(member, gravity).source;
  const auto ignore = [&](std::initializer_list<const char*> keys) {
    for (const char* key : keys)
      if (fields.IsReading() && fields.Has(key)) fields.Note(key, false);
  };
  if (IsUSA() && (source == CompositeFloor::Source::Subfloor || source == CompositeFloor::Source::GainByDepth)) {
    ignore({kindKey});  // the firm's table has the same values for all kinds
    fields.Offer(false, {shareKey});
    return ExchangeStiffeningSubfloor(fields, member, gravity);
  }
  // Some editions design all joists as if the subfloor was only nailed. A request may state that.
  if (IsUSA() && source == CompositeFloor::Source::None && member.data.usage == Usage::FloorJoist &&
      fields.IsReading() && fields.Find(fixedKey) == "Nailed")
    return ignore({kindKey, thicknessKey, fixedKey});
  const bool own = source == CompositeFloor::Source::OwnSheathing || VibratesWithOwnSubfloor(member, gravity);
  ExchangeTopping(fields, *member.joist, own && IsCanada());
  if (!fields.Offer(own, {kindKey, thicknessKey, fixedKey, shareKey})) return;
  WSSheathing& panel = member.joist->sheathing;
  fields.Choice(kindKey, panel.kind, IsCanada() ? TransferWords(canadianSubfloors) : TransferWords(usSubfloors));
  const bool hasAttachment = fields.Choice(fixedKey, panel.attachment, attachmentWords);
  const float usual = panel.attachment == PanelAttachment::NailedAndGlued ? GluedShare : 0;
  if (hasAttachment) panel.compositeAction = usual;
  if (hasAttachment && fields.IsReading() && source == CompositeFloor::Source::Subfloor)
    member.iJoist.floorName.clear();  // this subfloor replaces that of the floor assembly
  ExchangeAssumedFloor(fields, member, gravity, hasAttachment);
  // An answer only has a composite action that the user entered. The usual value would be wrong if the answer becomes a
  // request with another fastening of the subfloor.
  if (fields.IsReading() || !AreEqual(panel.compositeAction, usual))
    fields.Number(shareKey, panel.compositeAction, {0, 1});
  else
    fields.RemoveFields(shareKey);
  int thicknessIndex = panel.thicknessIndex;
  ExchangePanelThickness(fields, thicknessKey, panel.kind, thicknessIndex);
  if (thicknessIndex != panel.thicknessIndex) panel.SetThicknessIndex(thicknessIndex);
}

// Reads or writes the spacing of lateral supports. Refuses or questions numbers that are probably meant in feet: a
// brace every 8 in would nearly prevent the member from buckling.
void ExchangeBraces(TransferFields& fields, const WMember& member, const char* key, float& spacing) {
  if (!fields.Bracing(key, spacing) || spacing <= 0) return;
  const bool isLeast = std::fabs(spacing - Millimetres(300)) < 0.001f;  // the least metric spacing, written in inches
  if (spacing < GetClosestBraces() - DefaultTolerance && !isLeast)
    fields.RefuseSize(key, GetShortUnitName());
  else if (MayBeInFeet(member, spacing))
    fields.Tell(key, TransferDoubt::VerySmall, GetShortUnitName());
}

void ExchangeSpacing(TransferFields& fields, const char* key, float& spacing) {
  if (fields.Size(key, spacing, GetSpacingField()) && QuestionSpacing(spacing))
    fields.Tell(key, TransferDoubt::VerySmall, GetShortUnitName());
}

void ExchangeBeam(TransferFields& fields, WMember& member, const WGravityDesignSettings& gravity, bool slopeAsPitch) {
  fields.IsReading() ? ReadSpans(fields, member) : WriteSpans(fields, member);
  fields.Choice("Span Type", member.data.spanType, spanTypeWords);
  ExchangeSlope(fields, member.data.slopeAngle, slopeAsPitch);
  fields.Number("Oblique Angle", member.data.orientationAngle, {0, 90});
  ExchangeBraces(fields, member, "Lateral Support Spacing Top", member.beam->topLateralSupport);
  ExchangeBraces(fields, member, "Lateral Support Spacing Bottom", member.beam->bottomLateralSupport);
  ExchangeEndNotches(fields, member);
  ExchangeOtherNotches(fields, member);
  if (!member.joist) return;
  ExchangeSpacing(fields, "Joist Spacing", member.joist->spacing);
  ExchangeSubfloor(fields, member, gravity);
}

// Reads or writes the conditions at the base and the top of a column. If the top is free, the base counts as
// fixed, whatever the file says about the base.
void ExchangeEndConditions(TransferFields& fields, EndConditions& ends) {
  bool fixedBase = ends != EndConditions::Pinned, freeTop = ends == EndConditions::FixedBaseFreeTop;
  fields.Choice("End Condition Base", fixedBase, fixedBaseWords);
  fields.Choice("End Condition Top", freeTop, freeTopWords);
  ends = freeTop ? EndConditions::FixedBaseFreeTop : fixedBase ? EndConditions::FixedBase : EndConditions::Pinned;
}

void ExchangeColumn(TransferFields& fields, WMember& member) {
  WColumnData& column = *member.column;
  float height = member.GetLength();
  if (fields.Number("Height", height, memberLengths, GetLongLengthUnit()))
    member.BuildSupportList({0, height}, 1, Cantilevers::None);
  BuiltUpFastener& fastener = member.data.builtUpFastener;
  constexpr const char *fastenerKey = "Connection", *baseKey = "End Condition Base";
  // The US has no factor for split rings. Columns of older files that have them are designed as nailed.
  if (!fields.IsReading() && IsUSA() && fastener == BuiltUpFastener::SplitRing) fastener = BuiltUpFastener::Nailed;
  if (!fields.IsReading() || fastener != BuiltUpFastener::NoPlies) fields.Choice(fastenerKey, fastener, fastenerWords);
  if (fields.IsReading() && IsUSA() && fastener == BuiltUpFastener::SplitRing)
    fields.Refuse(fastenerKey, TransferProblem::SplitRings);
  ExchangeEndConditions(fields, column.endConditions);
  if (fields.IsReading() && member.IsSteel() && column.endConditions == EndConditions::FixedBase)
    fields.Refuse(baseKey, TransferProblem::NotForThisMember);
  ExchangeBraces(fields, member, "Lateral Support Spacing In Width", column.widthLateralSupport);
  ExchangeBraces(fields, member, "Lateral Support Spacing In Depth", column.depthLateralSupport);
  const float usual = GetEffectiveLengthFactor(column.endConditions);
  const auto lengthFactor = [&](const char* key, float& factor) {
    if (fields.IsReading()) factor = usual;
    // The answer only contains factors that the user has entered. Factors that follow from the end conditions are left
    // out: if the caller sends the answer again with other end conditions, they would be wrong.
    if (fields.IsReading() || !AreEqual(factor, usual))
      fields.Number(key, factor, MemberLimits::LengthFactor);
    else
      fields.RemoveFields(key);
  };
  lengthFactor("Ke-Width", column.widthLengthFactor);
  lengthFactor("Ke-Depth", column.depthLengthFactor);
  if (member.IsSlab() && (fields.IsReading() || column.panelLength > 0))
    fields.Number("Panel Length", column.panelLength, {0, memberLengths.most}, GetLongLengthUnit());
  if (!member.stud) return;
  ExchangeSpacing(fields, "Stud Spacing", member.stud->spacing);
  constexpr const char* sheathingKey = "Sheathed on Both Sides";
  fields.Flag(sheathingKey, member.data.sheathedBothSides);
  // Only the US standard has a factor for sheathed studs.
  if (fields.IsReading() && IsCanada() && member.data.sheathedBothSides)
    fields.Tell(sheathingKey, TransferDoubt::NoEffect);
}

}  // namespace

void ExchangeGeometry(TransferFields& fields, WMember& member, const WGravityDesignSettings& gravity,
                      bool slopeAsPitch) {
  member.IsColumnLike() ? ExchangeColumn(fields, member) : ExchangeBeam(fields, member, gravity, slopeAsPitch);
}
