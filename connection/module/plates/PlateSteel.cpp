#include "connection/module/plates/PlateSteel.h"

#include <algorithm>

#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"

namespace {

namespace SteelText {
enum : int { Heading = 3, Metric = 218, Imperial = 486, Grade = 1040 };
}

constexpr PlateSteel Steels[] = {{1615.1786f, "CSA G40.21M 300W", 300, 450},
                                 {1435.7142f, "ASTM A36/A36M", 245, 400},
                                 {1715.1786f, "CSA G40.21M 350W", 350, 450},
                                 {1815.1786f, "ASTM A1011 CS TYPE B", 248, 351}};

constexpr int SixteenthsOfAnInch[] = {2, 3, 4, 5, 6, 7, 8, 10, 12, 16, 20};
constexpr float MetricThicknesses[] = {4, 5, 6, 7, 8, 10, 11, 12, 14, 15, 20, 22, 25, 30, 32};

}  // namespace

std::span<const PlateSteel> GetPlateSteels(const ModuleSettings& settings) {
  return std::span(Steels).subspan(settings.IsUS() ? 1 : 0);
}

const PlateSteel& FindPlateSteel(float key, const ModuleSettings& settings) {
  for (const PlateSteel& steel : Steels)
    if (IsSameSize(steel.key, key)) return steel;
  return GetPlateSteels(settings).front();
}

void WritePlateSteel(JointReport& report, int indent, const PlateSteel& steel) {
  constexpr float PsiPerMegapascal = 145;  // 1 MPa = 145 psi gives round strengths, such as 36,000 psi
  report.Line(indent, SteelText::Heading);
  report.Line(indent + 3, SteelText::Grade, steel.name);
  if (report.IsMetric())
    report.Line(0, SteelText::Metric, steel.Fy, steel.Fu);
  else
    report.Line(0, SteelText::Imperial, steel.Fy * PsiPerMegapascal, steel.Fu * PsiPerMegapascal);
  report.NewLine();
}

std::vector<float> GetPlateThicknesses(const ModuleSettings& settings, UNIT_SYSTEM units) {
  std::vector<float> thicknesses;
  for (const int sixteenths : SixteenthsOfAnInch) thicknesses.push_back(sixteenths * Inch / 16);
  if (units == Metric)
    thicknesses.insert(thicknesses.end(), std::begin(MetricThicknesses), std::end(MetricThicknesses));
  std::erase_if(thicknesses, [&](float t) { return t + ModuleTolerance < settings.minPlateThickness; });
  std::ranges::sort(thicknesses);
  if (thicknesses.empty()) thicknesses.push_back(settings.minPlateThickness);
  return thicknesses;
}

std::vector<float> GetPlateThicknesses(const ModuleSettings& settings) {
  return GetPlateThicknesses(settings, settings.IsUS() ? Imperial : Metric);
}
