#include "connection/module/plates/PlateWeldCheck.h"

#include <algorithm>

#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/plates/IPlate.h"

namespace {

namespace WeldText {
enum : int { To = 503, Sizes = 1050, TooThin, FullThroat, TooShort = 1283 };
}

constexpr float ThicknessTolerance = 0.0005f * Inch;
constexpr float TransverseIncrease = 1.5f;
// AISC J2.2b: the size of a weld may count as no more than a quarter of its length.
constexpr float LengthPerSize = 4;

struct WeldRules {
  std::array<float, 3> thicknesses;  // limits of plate thickness, ascending; the thicker one of two plates counts
  std::array<float, 4> leastSizes;   // least size of a weld up to each limit of thickness, and above the last one
  // Along the edge of a plate that is thicker than the first of `thicknesses`, the weld is at least this
  // much smaller than the plate's thickness.
  float edgeAllowance;
};
constexpr WeldRules USRules{
    {Inch / 4, Inch / 2, 3 * Inch / 4}, {Inch / 8, 3 * Inch / 16, Inch / 4, 5 * Inch / 16}, Inch / 16};
constexpr WeldRules CSARules{{6, 12, 20}, {3, 5, 6, 8}, 2};

const WeldRules& GetRules(const ModuleSettings& settings) {
  return settings.IsUS() ? USRules : CSARules;
}

float GetLeastSize(const WeldRules& rules, float thicker) {
  return rules.leastSizes[std::ranges::count_if(rules.thicknesses,
                                                [&](float limit) { return thicker > limit + ThicknessTolerance; })];
}

float GetRequiredThickness(const WeldRules& rules, float size) {
  return size > rules.thicknesses[0] + ThicknessTolerance ? size + rules.edgeAllowance : size;
}

float GetGreatestSize(const WeldRules& rules, float thinner, const ModuleSettings& settings) {
  if (settings.IsUS() || thinner <= rules.thicknesses[0]) return thinner;
  return std::max(rules.thicknesses[0], thinner - rules.edgeAllowance);
}

constexpr PlateWeldCheck NoWeld{.ok = false};

}  // namespace

PlateWeldCheck CheckWeldSize(float size, float length, float oneThickness, float otherThickness,
                             const ModuleSettings& settings) {
  const WeldRules& rules = GetRules(settings);
  const auto [thinner, thicker] = std::minmax(oneThickness, otherThickness);
  PlateWeldCheck weld{.weldSize = std::max(size, std::min(GetLeastSize(rules, thicker), thinner)),
                      .weldLength = length,
                      .tooShort = LengthPerSize * size > length + ModuleTolerance,
                      .ratio = size / std::min(GetGreatestSize(rules, thinner, settings), length / LengthPerSize)};
  if (!settings.IsUS()) {
    weld.ok = !weld.tooShort && GetRequiredThickness(rules, weld.weldSize) <= thinner + ModuleTolerance;
    return weld;
  }
  // AISC J2.2b: along the edge of a plate thinner than 1/4 in, a weld may be as large as the plate is thick. At thicker
  // plates it has to be smaller, unless the drawing asks for its full throat.
  const float alongEdge = thinner < rules.thicknesses[0] - ThicknessTolerance ? thinner : thinner - rules.edgeAllowance;
  weld.ok = !weld.tooShort && weld.weldSize <= thinner;
  weld.fullThroat = weld.ok && weld.weldSize > alongEdge + ModuleTolerance;
  return weld;
}

// Checks the weld between seat and side plate. `pullAtEnd` pulls the side plate off the purlin at one end of this weld,
// while the other end of the plate bears on the purlin. About that bearing, the pull has twice the lever arm of the
// weld, which resists in its middle. So the weld has to resist twice the pull.
PlateWeldCheck CheckTransverseWeld(const IPlate& bearing, const IPlate& side, const ModuleSettings& settings,
                                   float pullAtEnd) {
  const float length = std::min(side.length, bearing.length);
  if (length <= 0) return NoWeld;
  const float load = std::hypot(side.forces.shear, 2 * pullAtEnd) * 1000;
  const float size = load / length / (TransverseIncrease * settings.weldStrength);
  return CheckWeldSize(size, length, bearing.thickness, side.thickness, settings);
}

PlateWeldCheck CheckEccentricWeld(const IPlate& side, const IPlate& face, const IPlate* bearing,
                                  const ModuleSettings& settings) {
  const float length = face.weldLength;
  if (length <= 0) return NoWeld;
  const float load = face.forces.tension * 1000;
  const float along = load / length;  // N per mm of weld, from the gravity load
  float across = 0;
  if (bearing) {
    const float arm = std::min(side.length, bearing->length) / 2, pulled = face.GetHeldWeldLength();
    const float perMoment = 6 / (length * length);
    const float offGirder = load * arm * perMoment + side.forces.tension * 1000 / (pulled > 0 ? pulled : length);
    across = std::hypot(offGirder, face.GetTurningMoment() * 1000 * perMoment);
  }
  const float increase = 1 + 0.5f * std::pow(std::sin(std::atan2(across, along)), 1.5f);
  return CheckWeldSize(std::hypot(along, across) / (settings.weldStrength * increase), length, side.thickness,
                       face.thickness, settings);
}

PlateWeldCheck CheckPlateWeld(const IPlate& plate, const IPlate& other, const IPlate& third,
                              const ModuleSettings& settings) {
  const float span = std::min(plate.length, third.length), height = plate.width;
  if (span <= 0 || height <= 0) return NoWeld;
  const float pressure = other.forces.tension * 1000 / (span * height), aspect = span / height;
  const float reach = aspect <= 1 ? 0.5f * height : (aspect <= 1.3f ? 0.607f : aspect <= 1.5f ? 0.675f : 0.802f) * span;
  return CheckWeldSize(pressure * reach / (TransverseIncrease * settings.weldStrength), height, plate.thickness,
                       other.thickness, settings);
}

void PlateWeldCheck::WriteReport(JointReport& report, int indent, int firstPlateText, int secondPlateText) const {
  if (weldLength <= 0) return;  // the hanger reports why there is no weld
  const auto size = [&](float mm) {
    return report.Length(report.settings.formats.RoundUp(mm, JointQuantity::PlateThickness),
                         JointQuantity::PlateThickness);
  };
  const WeldRules& rules = GetRules(report.settings);
  const std::string label = ModuleText(firstPlateText) + ModuleText(WeldText::To) + ModuleText(secondPlateText) + ":";
  // A weld is listed if the user wants all steel checks, or if a warning about this weld follows.
  if (report.options.steelDesign || !ok || fullThroat)
    report.Line(indent, WeldText::Sizes, label, size(weldSize), report.Length(weldLength, JointQuantity::PlateSize));
  if (tooShort)
    // Writes the length that the weld needs. A longer weld needs a smaller size for the same load, and may be as short
    // as `LengthPerSize` times this size. Therefore the length follows from a square root.
    report.Line(indent + 3, WeldText::TooShort,
                report.Length(std::sqrt(LengthPerSize * weldSize * weldLength), JointQuantity::PlateSize));
  else if (!ok)
    report.Line(indent + 3, WeldText::TooThin, size(GetRequiredThickness(rules, weldSize)));
  if (fullThroat) report.Line(indent + 3, WeldText::FullThroat, size(weldSize + rules.edgeAllowance));
}
