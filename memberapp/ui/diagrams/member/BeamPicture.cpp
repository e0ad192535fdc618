// The picture of a lying member with dimensions and labels, while it is entered and on the summary page.
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"
#include "member/model/EditionMembers.h"
#include "member/texts/MemberTexts.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/BearingRows.h"
#include "memberapp/ui/diagrams/DiagramTexts.h"
#include "memberapp/ui/diagrams/MemberPicture.h"
#include "memberapp/ui/diagrams/PositionScale.h"
#include "memberapp/ui/diagrams/member/MemberElevation.h"
#include "platform/core/Text.h"

namespace {

using Bearing = MemberElevation::Bearing;

// Sizes of parts of the picture, in heights of a text line.
constexpr double DimensionPitch = 1.5, BracingRoom = 1, PositionRowHeight = 1.7, NotePitch = 1.8;
constexpr double SteepestDegrees = 35;

bool HasLevelDimensions(const MemberElevation& e) {
  return e.slope == 0 || e.settings.preferences.HorizontalDimensionLine;
}

double GetDimensionRoom(const Sketch& sketch, const WMember& member, int rows) {
  const double slopeFactor = IsNearZero(member.data.slopeAngle) ? 1 : 1.25;
  return (BracingRoom + rows * DimensionPitch * slopeFactor + 0.6) * sketch.Line();
}

// Draws rows of dimensions above the member, either parallel to it or level.
class DimensionRows {
 public:
  DimensionRows(Sketch& sketch, const MemberElevation& elevation, double bracing)
      : sketch_(sketch), e_(elevation), bracing_(bracing) {}

  void DrawOverallLength(int row) {
    Add(0, e_.length, row,
        e_.member.IsColumnLike() || e_.member.HasOverallLength() ? Text(e_.length, true) : Unknown());
  }

  void DrawClearSpans(int row) {
    const WMember& member = e_.member;
    for (int span = 0; span < member.GetSpanCount(); ++span) {
      const bool known = member.HasClearSpans() || (member.IsConnection(span) && member.IsConnection(span + 1));
      const float from = e_.nodes[span].to, to = e_.nodes[span + 1].from;
      Add(from, to, row, known ? Text(to - from, span + 1 == member.GetSpanCount()) : Unknown());
    }
  }

  void DrawCaption(int row, int text) {
    sketch_.PlaceLabel(Foot(0) + CSize(-0.8 * sketch_.Line(), Offset(row)), LoadText(text), {LabelSide::Left},
                       {.colour = PictureColour::Guide});
  }

 private:
  static std::string Unknown() { return LoadText(PictureText::Unknown); }
  std::string Text(float inPlan, bool label) const {
    return FormatDistance(HasLevelDimensions(e_) ? inPlan : inPlan / e_.member.GetSlopeCosine(), label);
  }
  CPoint Foot(float x) const {
    CPoint foot = e_.Bottom(x, e_.GetGreatestDrawnDepth() + bracing_);
    if (HasLevelDimensions(e_)) foot.y += std::max(e_.origin.y, e_.Bottom(e_.length).y) - e_.Bottom(x).y;
    return foot;
  }
  double Offset(int row) const {
    return (row * DimensionPitch - 0.3) * sketch_.Line() * (HasLevelDimensions(e_) ? 1 : std::hypot(1, e_.slope));
  }
  void Add(float from, float to, int row, const std::string& text) {
    sketch_.AddDimension(Foot(from), Foot(to), {0, Offset(row)}, text);
  }

  Sketch& sketch_;
  const MemberElevation& e_;
  const double bracing_;
};

// Draws the scale of the reaction points, which begins at the first one.
void DrawDesignPositions(Sketch& sketch, const MemberElevation& e, double y) {
  const double first = e.Bottom(e.nodes.front().reaction).x;
  PositionScale scale({{first, y}, {e.scale, 0}, {0, 1}});
  const bool known = e.kind == PictureKind::Summary || e.member.HasDesignSpans(true);
  for (const Bearing& at : e.nodes) {
    scale.AddSupport(at.reaction - e.nodes.front().reaction, known || at.node == 0);
    const CPoint under = e.Bottom(at.reaction, e.member.IsFreeEnd(at.node) ? 0 : -GetSupportHeight(sketch));
    if (under.y > y + sketch.Line())
      sketch.AddLine({under, {under.x, y}}, sketch.Pen(PictureColour::LightGrey, 1, PenStyle::Dash));
  }
  scale.Draw(sketch);
}

std::string DescribeBearingLength(const MemberElevation& e, const Bearing& at) {
  const bool connection = at.type == SupportType::Connection;
  if (connection && (!e.member.IsEndSupport(at.node) || at.to <= at.from)) return {};
  const WSupportingMember* support = e.member.GetSupportAt(at.node);
  // True if the design found the bearing length, and not the user or a table of hangers.
  const bool found = support && support->support.bearingLength == BearingLength::Unknown &&
                     support->support.type != SupportType::TableHanger;
  const float length = at.to - at.from;
  return LoadText(connection ? PictureText::DistanceToEnd : PictureText::BearingLength) +
         (e.member.GetUnknownBearings()[at.node] ? LoadText(PictureText::Unknown)
                                                 : FormatPictureSize(found ? RoundUpAsShown(length) : length));
}

std::string DescribeBearingWidth(const WMember& member, const WSupportingMember* support) {
  if (!support || support->support.bearingWidth <= 0) return {};
  float width = support->support.bearingWidth;
  if (member.GetSection() && member.data.plies[1] >= 1)
    width = std::min(width, member.GetSection()->b * static_cast<float>(member.data.plies[1]));
  return LoadText(PictureText::BearingWidth) + FormatPictureSize(width);
}

std::string DescribeNotch(const MemberElevation& e, int node) {
  if (!e.member.HasNotchAt(node)) return {};
  if (e.depth <= 0 ||
      (e.member.GetUnknownBearings()[node] && (IsUSA() || e.member.GetNotchAt(node)->IsAsLongAsBearing())))
    return LoadText(PictureText::Notched);
  return LoadText(PictureText::Notch) + FormatPictureSize(e.GetNotchLength(node)) + " X " +
         FormatPictureSize(e.member.GetCutNotch(node).depth);
}

// Returns the texts below the supports, line by line: bearing length and width, the supporting member, and the notch.
std::vector<std::vector<std::string>> DescribeBearings(const MemberElevation& e) {
  const std::vector<std::string> descriptions = DescribeSupports(e.member, false).lines;
  std::vector<std::vector<std::string>> blocks;
  for (const Bearing& at : e.GetSupports()) {
    std::vector<std::string> lines;
    if (e.HasBearingBlocks()) {
      lines = {DescribeBearingLength(e, at), DescribeBearingWidth(e.member, e.member.GetSupportAt(at.node))};
      if (at.type == SupportType::Connection)
        lines.push_back(LoadText(PictureText::Connection));
      else if (at.type != SupportType::OtherNonWood && at.type != SupportType::Unset &&
               blocks.size() < descriptions.size())
        for (const std::string& part : Split(descriptions[blocks.size()], ',')) lines.push_back(Trim(part));
    }
    lines.push_back(DescribeNotch(e, at.node));
    std::erase(lines, "");
    blocks.push_back(std::move(lines));
  }
  return blocks;
}

// Wraps the texts below the supports, so that each one fits between the middles of the adjacent spans.
std::vector<std::vector<std::string>> WrapBearings(const Sketch& sketch, const MemberElevation& e) {
  std::vector<std::vector<std::string>> blocks = DescribeBearings(e);
  const std::vector<Bearing> supports = e.GetSupports();
  for (size_t i = 0; i < blocks.size(); ++i) {
    double room = sketch.GetPage().Width();
    for (size_t other = 0; other < supports.size(); ++other)
      if (other != i) room = std::min(room, std::abs(supports[other].reaction - supports[i].reaction) * e.scale);
    std::vector<std::string> lines;
    for (const std::string& text : blocks[i])
      for (std::string& line : sketch.Wrap(text, std::max(room - sketch.Line(), 6 * sketch.Line())))
        lines.push_back(std::move(line));
    blocks[i] = std::move(lines);
  }
  return blocks;
}

// Writes a text below each support. Texts that would touch move apart. A text
// for which the page has no room is left out.
void WriteBearings(Sketch& sketch, const MemberElevation& e, const std::vector<std::vector<std::string>>& blocks,
                   double top) {
  const std::vector<Bearing> supports = e.GetSupports();
  const double line = sketch.Line();
  std::vector<double> halves(blocks.size()), middles(blocks.size());
  double edge = 0;
  for (size_t i = 0; i < blocks.size(); ++i) {
    for (const std::string& text : blocks[i]) halves[i] = std::max(halves[i], sketch.Measure(text).cx / 2 + 0.3 * line);
    middles[i] = std::max(e.Bottom(supports[i].reaction).x, edge + halves[i]);
    edge = middles[i] + halves[i];
  }
  edge = sketch.GetPage().right;
  for (size_t i = blocks.size(); i-- > 0;) {
    const double middle = std::min(middles[i], edge - halves[i]);
    if (middle < halves[i] - 0.1 * line) continue;
    edge = middle - halves[i];
    for (size_t row = 0; row < blocks[i].size(); ++row)
      sketch.PlaceLabel({middle, top - double(row) * line}, blocks[i][row], {LabelSide::Below});
  }
}

struct PictureNote {
  std::string text;
  LabelStyle style;
};

std::vector<PictureNote> CollectNotes(const MemberElevation& e, const std::string& title) {
  std::vector<PictureNote> notes;
  if (!title.empty()) notes.push_back({title, {.scale = 1.25}});
  if (!title.empty() && e.IsPinnedTruss())
    notes.push_back({LoadText(HasLongBearingClips(e.member) ? PictureText::LongClips : PictureText::ShortClips), {}});
  if (IsPemroseLamDryBeam(e.member) && HasPemroseLamLoad(e.member))
    notes.push_back({LoadText(PictureText::CornerRadius), {.italic = true}});
  return notes;
}

// --- The picture on the summary page ---

SketchBox GetSummaryBox(const Sketch& sketch, const SummaryPicture& picture) {
  const SketchBox page = sketch.GetPage();
  const double least = 2.5 * sketch.Line();
  const auto margin = [&](double given) { return std::max(given < 0 ? page.Width() / 10 : given, least); };
  return {margin(picture.leftMargin), PositionRowHeight * sketch.Line() + GetSupportHeight(sketch),
          page.right - margin(picture.rightMargin), page.top - GetDimensionRoom(sketch, picture.member, 1)};
}

double GetSummarySlope(const Sketch& sketch) {
  return sketch.IsPrinting() ? 7 : 10;
}

void DrawColumnEndCaptions(Sketch& sketch, const MemberElevation& e) {
  const double middle = e.DrawnDepthAt(0) / 2, line = sketch.Line();
  const LabelStyle upright{.rotation = 90};
  sketch.PlaceLabel(e.Bottom(0, middle) - CSize(1.7 * line, 0), LoadText(PictureText::Base), {LabelSide::Centre},
                    upright);
  sketch.PlaceLabel(e.Bottom(e.length, middle) + CSize(1.3 * line, 0), LoadText(PictureText::Top), {LabelSide::Centre},
                    upright);
}

}  // namespace

Sketch LayOutBeamPicture(CDC& dc, const CRect& area, const WMember& member, const WSSettings& settings,
                         const std::string& title) {
  const PictureFormats formats(settings);
  Sketch sketch(dc, area, GetPicturePoints(dc, settings), {20 + 5 * member.GetSpanCount(), 17});
  MemberElevation e(member, settings, PictureKind::Input);
  if (e.length <= 0) return sketch;

  const double line = sketch.Line();
  const SketchBox page = sketch.GetPage();
  SketchBox box{5.5 * line, 0, page.right - 4 * line, page.top - GetDimensionRoom(sketch, member, 2)};
  e.Fit(box, SteepestDegrees);
  // In a low window a sloped member is drawn shorter, so that more of its slope remains visible.
  const double wanted = std::tan(DegreesToRadians(std::min<float>(std::abs(member.data.slopeAngle), SteepestDegrees)));
  if (wanted * box.Width() > box.Height() / 2 && box.Width() > 50 * line) {
    const double inset = 0.2 * box.Width();
    box.left += inset, box.right -= inset;
    e.Fit(box, SteepestDegrees);
  }
  const auto blocks = WrapBearings(sketch, e);
  const std::vector<PictureNote> notes = CollectNotes(e, title);
  size_t rows = 0;
  for (const auto& block : blocks) rows = std::max(rows, block.size());
  const double below =
      GetSupportHeight(sketch) + (PositionRowHeight + double(rows) + NotePitch * double(notes.size()) + 0.6) * line;
  box.bottom = below;
  e.Fit(box, SteepestDegrees);
  // The picture is in the middle of a window, or at the top of a printed page.
  const double spare = std::max(box.Height() - e.GetHeight(), 0.0), raised = sketch.IsPrinting() ? spare : spare / 2;
  e.origin.y += raised;

  DimensionRows dimensions(sketch, e, DrawElevation(sketch, e));
  dimensions.DrawOverallLength(2);
  dimensions.DrawClearSpans(1);
  dimensions.DrawCaption(2, PictureText::Full);
  dimensions.DrawCaption(1, PictureText::Clear);

  double y = box.bottom + raised - GetSupportHeight(sketch) - 0.3 * line;
  DrawDesignPositions(sketch, e, y);
  sketch.PlaceLabel({box.left - 0.8 * line, y}, LoadText(PictureText::Design), {LabelSide::Left},
                    {.colour = PictureColour::Guide});
  y -= (PositionRowHeight - 0.3) * line;
  WriteBearings(sketch, e, blocks, y);
  y -= double(rows) * line;
  for (const PictureNote& note : notes) {
    y -= NotePitch * line;
    sketch.PlaceLabel({(box.left + box.right) / 2, y}, note.text, {LabelSide::Above}, note.style);
  }
  return sketch;
}

double GetSummaryPictureHeight(CDC& dc, double width, const SummaryPicture& picture) {
  const Sketch sketch(dc, {0, 0, width, width}, picture.points);
  MemberElevation e(picture.member, picture.settings, PictureKind::Summary);
  if (e.length <= 0) return 0;
  const SketchBox box = GetSummaryBox(sketch, picture);
  e.Fit(box, GetSummarySlope(sketch));
  return width - box.Height() + e.GetHeight();
}

void DrawMemberPicture(CDC& dc, const CRect& area, const SummaryPicture& picture) {
  const PictureFormats formats(picture.settings);
  Sketch sketch(dc, area, picture.points);
  MemberElevation e(picture.member, picture.settings, PictureKind::Summary);
  if (e.length <= 0) return;
  e.Fit(GetSummaryBox(sketch, picture), GetSummarySlope(sketch));
  DimensionRows(sketch, e, DrawElevation(sketch, e)).DrawOverallLength(1);
  DrawDesignPositions(sketch, e, (PositionRowHeight - 0.3) * sketch.Line());
  if (picture.member.IsColumnLike()) DrawColumnEndCaptions(sketch, e);
  sketch.Paint(dc);
}

std::string GetReactionsHeading(const WMember& member, const WSSettings& settings) {
  const CustomerOptions& customer = GetEdition();
  if (!customer.headingOverReactions) return {};
  const AppliedSettings units(settings);
  const bool joist = member.data.usage == Usage::FloorJoist || member.data.usage == Usage::RoofJoist;
  const bool perLength = customer.reactionsPerLength && settings.preferences.ReactionUDL && joist;
  const std::string force = GetUnitText(perLength ? ReportUnit::LineLoad : ReportUnit::Force);
  const std::string size = GetUnitText(ReportUnit::Size);
  const ReportInput input(member, settings, RunKind::Check, ReportMedium::Page);
  if (!ShowsBearingLengths(input)) return Format(LoadText(PictureText::Reactions), force);
  if (input.Is(MaterialType::IJoist)) return Format(LoadText(PictureText::JoistReactions), force, size);
  if (!settings.preferences.DetailedBearing) return Format(LoadText(PictureText::ReactionsAndBearing), force, size);
  return Format(LoadText(IsCanada() ? PictureText::ReactionsAndResistances : PictureText::ReactionsAndCapacities),
                force, force, size);
}
