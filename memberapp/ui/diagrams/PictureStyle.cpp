#include "memberapp/ui/diagrams/PictureStyle.h"

#include "common/units/UnitConversion.h"
#include "member/model/wmember/WMember.h"
#include "memberapp/report/ReportText.h"
#include "platform/core/Folders.h"

namespace {

CBrush Texture(const std::string& name, bool filled) {
  if (!filled) return SolidBrush(PictureColour::White);
  return {BrushStyle::Pattern, PictureColour::Tan, FindResource("membrix/textures/" + name + ".svg")};
}

}  // namespace

PictureFormats::PictureFormats(const WSSettings& settings) : applied_(settings) {
  Formats = settings.format.GetFormats(Quantity::Length);
  Formats.ShowZeroAsText = false;
  Formats.TruncationStyle = TRUNCATION_STYLE::RemoveZeros;
}

std::string FormatDistance(float length, bool label) {
  const int precision = IsMetric() || Formats.ImperialLengthStyle == Scale::Foot ? 3 : 2;
  return FormatLength(length, {.precision = precision, .label = label || !IsMetric()});
}

std::string FormatPictureSize(float length) {
  return FormatSizeText(length, {.label = true});
}

float InchesAsStored(double inches) {
  return ToInternalLength(static_cast<float>(inches), Imperial, Scale::Inch);
}

double GetPicturePoints(const CDC& dc, const WSSettings& settings) {
  return CreateMFont(dc, settings.format, FontKind::Diagram).points;
}

bool IsPictureFilled(const Sketch& sketch, const WSSettings& settings) {
  return sketch.IsPrinting() ? settings.preferences.BitmapBeamPrint : settings.preferences.BitmapBeam;
}

CBrush MakeGrainBrush(const WMember& member, Grain grain, bool filled) {
  if (member.IsSteel()) return SolidBrush(filled ? PictureColour::Grey : PictureColour::White);
  const MaterialType type = member.GetMaterialType();
  const bool timber = type == MaterialType::Sawn && member.GetMaterial()->name.find("Timber") != std::string::npos;
  const std::string kind = timber ? "timber" : type == MaterialType::SCL ? "composite" : "lumber";
  return Texture(grain == Grain::Upright ? kind + "-upright" : kind, filled);
}

CBrush MakeMemberFillBrush(bool filled) {
  return Texture("end-grain", filled);
}

CBrush MakeWebBrush(bool filled) {
  return Texture("web", filled);
}

int CountFixedPlies(const WMember& member) {
  const auto [from, to] = member.data.plies;
  return member.data.builtUpFastener != BuiltUpFastener::NoPlies && from == to && from != AnyPlies ? std::max(from, 1)
                                                                                                   : 1;
}

double GetDrawnDepthShare(float depth, float length) {
  return depth > 0 && length > 0 ? std::clamp(double{depth} / length, 0.015, 0.3) : 0;
}

void DrawSupportSymbol(Sketch& sketch, CPoint apex, CSize away, double size, bool roller) {
  const CSize side = CSize(-away.cy, away.cx) * (0.58 * size);
  const CPoint base = apex + away * size;
  sketch.AddPolygon({apex, base + side, base - side}, sketch.Pen(), SolidBrush(PictureColour::White));
  if (!roller) return;
  const double radius = size / 5;
  for (const double share : {-0.6, 0.6})
    sketch.AddEllipse(base + away * radius + side * share, {radius, radius}, sketch.Pen());
}

void DrawFixedSupport(Sketch& sketch, CPoint face, CSize away, double width) {
  const CSize side = CSize(-away.cy, away.cx) * (width / 2), depth = away * (0.7 * sketch.Line());
  sketch.AddPolygon({face - side, face + side, face + side + depth, face - side + depth}, {PenStyle::None},
                    {BrushStyle::RisingLines, PictureColour::Black});
  sketch.AddLine({face - side, face + side}, sketch.Pen(PictureColour::Black, 2));
}
