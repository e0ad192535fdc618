// Reads and writes spans, slopes, notches and braces of beams, height and end conditions of columns, and spacings.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/units/UnitConversion.h"
#include "member/model/BucklingLength.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/model/wmember/MemberLimits.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/PanelChoices.h"
#include "memberapp/transfer/TransferSubjects.h"

namespace {

constexpr const char *spanCountKey = "No of Spans", *spanLengthKey = "Span Length";
constexpr NumberRange memberLengths{1e-3, 1e4};  // feet or metres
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
// of them. A field of 0 is ignored if the other one has a value.
void ExchangeSlope(TransferFields& fields, float& degrees, bool asPitch) {
  constexpr float run = 12, radiansPerDegree = std::numbers::pi_v<float> / 180, rounding = 0.1f;
  const bool reading = fields.IsReading(), writesSlope = !asPitch || fields.Has("Slope");
  const bool hasSlope = (reading || writesSlope) && fields.Number("Slope", degrees, {-89, 89}) && degrees != 0;
  if (!reading && !asPitch && !fields.Has("Pitch")) return;
  float pitch = std::tan(degrees * radiansPerDegree) * run;
  if (!fields.Number("Pitch", pitch, {-600, 600}) || (pitch == 0 && hasSlope)) return;
  const float ofPitch = std::atan(pitch / run) / radiansPerDegree;
  if (hasSlope && std::fabs(ofPitch - degrees) > rounding) return fields.Refuse("Pitch", TransferProblem::SlopeDiffers);
  degrees = ofPitch;
}

// Reads or writes the notches at the ends. Writes nothing if the member has no
// notches and the request has no fields for them.
void ExchangeEndNotches(TransferFields& fields, WMember& member) {
  constexpr const char *faceKey = "End Notches At", *endsKey = "End Notches Ends";
  const WNotch *first = member.GetNotchAt(0), *last = member.GetNotchAt(member.GetSpanCount());
  if (!fields.IsReading() && !first && !last && !fields.Has(faceKey)) return;
  WNotch notch = first ? *first : last ? *last : WNotch();
  NotchedEnds ends = first && last ? NotchedEnds::Both
                     : first       ? NotchedEnds::First
                     : last        ? NotchedEnds::Last
                                   : NotchedEnds::None;
  fields.Choice(faceKey, notch.kind, notchFaceWords);
  const bool hasEnds = fields.Choice(endsKey, ends, notchEndWords);
  fields.Number("Notches Depth", notch.depth, NotNegative, GetShortLengthUnit());
  float length = notch.lengthIsBearing ? 0 : notch.length;
  fields.Number("Notch/Unsupported Length", length, NotNegative, GetShortLengthUnit());
  fields.Flag("Tapered Notches", notch.tapered);
  if (!fields.IsReading()) return;
  if (notch.depth > 0 && notch.kind != NotchKind::None && !hasEnds) fields.Refuse(endsKey, TransferProblem::Missing);
  if (notch.depth > 0 && ends != NotchedEnds::None && !fields.Has(faceKey))
    fields.Refuse(faceKey, TransferProblem::Missing);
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
  const WNotch *first = member.GetNotchAt(0), *last = member.GetNotchAt(member.GetSpanCount());
  bool others =
      first && last && (first->kind != last->kind || first->depth != last->depth || first->length != last->length);
  for (int support = 1; support < member.GetSpanCount(); ++support)
    others = others || member.GetNotchDepthAt(support) > 0;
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

// Reads or writes the topping, bracing and ceiling of a floor. They matter for its
// vibration, which is checked only in Canada.
void ExchangeTopping(TransferFields& fields, WJoistData& floor, bool possible) {
  constexpr const char *kindKey = "Topping", *panelKey = "Topping Panel", *thicknessKey = "Topping Thickness",
                       *widthKey = "Subfloor Panel Width", *bracingKey = "Lateral Bracing",
                       *ceilingKey = "Gypsum Ceiling", *fixityKey = "Multi-span Fixity";
  if (!fields.Offer(possible, {kindKey, panelKey, thicknessKey, widthKey, bracingKey, ceilingKey, fixityKey})) return;
  fields.Choice(kindKey, floor.floorTopping, toppingWords);
  const bool panel = floor.floorTopping == FloorTopping::Panel, concrete = floor.floorTopping == FloorTopping::Concrete;
  if (fields.Offer(panel, {panelKey})) {
    fields.Choice(panelKey, floor.overlayKind, canadianSubfloors);
    if (fields.IsReading() && floor.overlayKind < 0) return fields.Refuse(panelKey, TransferProblem::Missing);
    ExchangePanelThickness(fields, thicknessKey, floor.overlayKind, floor.overlayThicknessIndex);
  } else if (fields.Offer(concrete, {thicknessKey})) {
    fields.Number(thicknessKey, floor.toppingThickness, Positive, GetShortLengthUnit());
    if (fields.IsReading() && floor.toppingThickness <= 0) fields.Refuse(thicknessKey, TransferProblem::Missing);
  }
  fields.Number(widthKey, floor.panelWidth, Positive, GetLongLengthUnit());
  fields.Flag(bracingKey, floor.lateralBracing);
  fields.Flag(ceilingKey, floor.gypsumCeiling);
  fields.Flag(fixityKey, floor.multiSpanFixity);
}

// Reads or writes the subfloor that belongs to the joist itself. The fields are refused for roofs, which have no
// subfloor, and for joists under a floor assembly, which contains a subfloor.
void ExchangeSubfloor(TransferFields& fields, WMember& member, const WGravityDesignSettings& gravity) {
  constexpr const char *kindKey = "Subfloor", *thicknessKey = "Subfloor Thickness", *fixedKey = "Subfloor Attachment",
                       *shareKey = "Subfloor Composite Action";
  const bool own = GetCompositeFloor(member, gravity).source == CompositeFloor::Source::OwnSheathing;
  ExchangeTopping(fields, *member.joist, own && IsCanada());
  if (!fields.Offer(own, {kindKey, thicknessKey, fixedKey, shareKey})) return;
  WSSheathing& panel = member.joist->sheathing;
  fields.Choice(kindKey, panel.kind, IsCanada() ? TransferWords(canadianSubfloors) : TransferWords(usSubfloors));
  const bool hasAttachment = fields.Choice(fixedKey, panel.attachment, attachmentWords);
  const float usual = panel.attachment == PanelAttachment::NailedAndGlued ? GluedShare : 0;
  if (hasAttachment) panel.compositeAction = usual;
  if (fields.IsReading()) member.joist->floorConfirmed = hasAttachment;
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

void ExchangeBeam(TransferFields& fields, WMember& member, const WGravityDesignSettings& gravity, bool slopeAsPitch) {
  fields.IsReading() ? ReadSpans(fields, member) : WriteSpans(fields, member);
  fields.Choice("Span Type", member.data.spanType, spanTypeWords);
  ExchangeSlope(fields, member.data.slopeAngle, slopeAsPitch);
  fields.Number("Oblique Angle", member.data.orientationAngle, {0, 90});
  fields.Bracing("Lateral Support Spacing Top", member.beam->topLateralSupport);
  fields.Bracing("Lateral Support Spacing Bottom", member.beam->bottomLateralSupport);
  ExchangeEndNotches(fields, member);
  ExchangeOtherNotches(fields, member);
  if (!member.joist) return;
  fields.Number("Joist Spacing", member.joist->spacing, Positive, GetShortLengthUnit());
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
  if (!fields.IsReading() || fastener != BuiltUpFastener::NoPlies) fields.Choice("Connection", fastener, fastenerWords);
  ExchangeEndConditions(fields, column.endConditions);
  fields.Bracing("Lateral Support Spacing In Width", column.widthLateralSupport);
  fields.Bracing("Lateral Support Spacing In Depth", column.depthLateralSupport);
  const float usual = GetEffectiveLengthFactor(column.endConditions);
  const auto lengthFactor = [&](const char* key, float& factor) {
    if (fields.IsReading()) factor = usual;
    // An answer has only entered factors, since it may become the request for a column with other end conditions.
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
  fields.Number("Stud Spacing", member.stud->spacing, Positive, GetShortLengthUnit());
  fields.Flag("Sheathed on Both Sides", member.data.sheathedBothSides);
}

}  // namespace

void ExchangeGeometry(TransferFields& fields, WMember& member, const WGravityDesignSettings& gravity,
                      bool slopeAsPitch) {
  member.IsColumnLike() ? ExchangeColumn(fields, member) : ExchangeBeam(fields, member, gravity, slopeAsPitch);
}
