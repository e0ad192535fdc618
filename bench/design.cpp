// Measures design times. Expected for a beam searched in all sawn lumber of a country: at most 10 ms,
// proportional to the number of candidates. Expected for six spans with six types of pattern loads: at most 0.5
// s, whichever check governs, also with a fire.
// The second time is that of FindRemedies, which explains the section that the search has left out.
// An argument selects the cases whose name contains it, like "Canada Glulam passes".
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <initializer_list>
#include <string>

#include "common/errors/MError.h"
#include "common/units/RegionScope.h"
#include "member/design/CatalogueChoices.h"
#include "member/design/FailureRemedies.h"
#include "member/design/MemberDesign.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"

namespace {

WLoad* AddLoad(WMember& member, WMemberLoadType type, float perLength) {
  WLoad* load = member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(type);
  load->SetDistribution(WDistribution::Line);
  load->SetFullLength(true);
  load->SetMagnitudes(perLength);
  return load;
}

template <class Beam = WBeam>
Beam MakeBeam(const char* material, int plies) {
  const float inch = IsCanada() ? 25.4f : 1, pound = IsCanada() ? 4.448f : 1;
  Beam beam;
  beam.SetMaterial(material);
  beam.data.product.ResetSpecies();
  beam.data.width = beam.data.depth = {};
  beam.data.builtUpFastener = plies > 1 ? BuiltUpFastener::Nailed : BuiltUpFastener::NoPlies;
  beam.data.plies = {1, plies};
  beam.BuildSupportList({0, 144 * inch}, 1, Cantilevers::None);
  beam.CreateSupportingMembers();
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  AddLoad(beam, WMemberLoadType::Dead, 8 * pound / inch);
  AddLoad(beam, WMemberLoadType::Live, 25 * pound / inch);
  return beam;
}

// The check that no section of the catalogue passes.
enum class Obstacle { None, Bending, Shear, Deflection, Bearing };
constexpr const char* ObstacleNames[] = {"passes", "bending", "shear", "deflection", "bearing"};

WBeam MakeContinuousBeam(const char* material, Obstacle obstacle) {
  using enum WMemberLoadType;
  const float inch = IsCanada() ? 25.4f : 1, pound = IsCanada() ? 4.448f : 1;
  WBeam beam = MakeBeam(material, 1);
  beam.ClearLoads();
  const float span = (obstacle == Obstacle::Bending ? 1500.0f : 144.0f) * inch;
  beam.BuildSupportList({0, span, 2 * span, 3 * span, 4 * span, 5 * span, 6 * span}, 6, Cantilevers::None);
  beam.CreateSupportingMembers();
  for (WMemberLoadType type : {Dead, Live, Snow, Wind, Seismic, RoofLive})
    AddLoad(beam, type, (obstacle == Obstacle::Bending ? 50.0f : 6.0f) * pound / inch)
        ->SetPatternFlag(type != WMemberLoadType::Dead);
  if (obstacle == Obstacle::Deflection) beam.data.liveDeflectionLimit = 1e8f;
  if (obstacle == Obstacle::Bearing) beam.GetSupportAt(5)->SetBearingLength(0.01f * inch);
  // A large load next to the last support needs more shear resistance than any section has.
  if (obstacle == Obstacle::Shear) {
    beam.GetSupportAt(6)->SetSupportType(SupportType::Connection);
    WLoad* load = AddLoad(beam, Live, 5e5f * pound);
    load->SetDistribution(WDistribution::Point);
    load->SetFullLength(false);
    load->SetStart(6 * span - 0.1f * inch);
    load->SetEnd(load->GetStart());
  }
  return beam;
}

// Returns an I-joist over two or more spans with a hole in each, whose live load, snow and wind don't act together.
WJoist MakeJoistWithHoles(int spanCount, std::initializer_list<WMemberLoadType> types) {
  const float inch = IsCanada() ? 25.4f : 1, pound = IsCanada() ? 4.448f : 1, span = 144 * inch;
  WJoist beam = MakeBeam<WJoist>(IsCanada() ? "I-joist generic" : "I-joists PRI", 1);
  beam.SetUsage(Usage::RoofJoist);
  beam.SetSpacing(24 * inch);
  beam.ClearLoads();
  PerSupport places{};
  for (int i = 0; i <= spanCount; ++i) places[i] = static_cast<float>(i) * span;
  beam.BuildSupportList(places, spanCount, Cantilevers::None);
  beam.CreateSupportingMembers();
  for (const WMemberLoadType type : types)
    AddLoad(beam, type, 3 * pound / inch)->SetPatternFlag(type != WMemberLoadType::Dead);
  for (int i = 0; i < spanCount; ++i) {
    WLoad* hole = AddLoad(beam, WMemberLoadType::WebHole, 4 * inch);
    hole->SetDistribution(WDistribution::RoundOpening);
    hole->SetFullLength(false);
    hole->SetStart((static_cast<float>(i) + 0.4f) * span);
    hole->SetEnd(hole->GetStart());
  }
  return beam;
}

std::string wanted;

template <class Beam>
void Measure(const char* what, Beam beam, int runs) {
  const std::string name = (IsCanada() ? "Canada " : "US ") + beam.GetMaterial()->name + ' ' + what;
  if (name.find(wanted) == std::string::npos) return;
  const DesignSettings settings;
  int candidates = 0;
  ForEachChoice(beam, settings, [&](const CatalogueChoice&) { return ++candidates, CatalogueStep::Next; });

  double best = 1e9, explained = 1e9;
  for (int run = 0; run < runs; ++run) {
    MErrorArray log;
    const std::clock_t start = std::clock();  // processor time, since other programs on the computer don't count
    DesignMember(beam, settings, log);
    best = std::min(best, 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
    const std::clock_t found = std::clock();
    FindRemedies(beam, settings);
    explained = std::min(explained, 1000.0 * static_cast<double>(std::clock() - found) / CLOCKS_PER_SEC);
  }
  const WProduct* found = FindLightestProduct(beam.results.candidates);
  double answers = 0;  // a checksum of the listed sections, which changes if a faster search finds others
  for (const WProduct& each : beam.results.candidates)
    answers += each.GetSection()->b * each.GetSection()->d * each.GetCurrentDesign()->governingRatio;
  std::printf(
      "%-7s %-12s %-10s %5d candidates %3d combinations %8.2f ms + %6.2f ms  %2zu listed (%.3f)  %s %s %d x %g x %g\n",
      IsCanada() ? "Canada" : "US", beam.GetMaterial()->name.c_str(), what, candidates,
      beam.GetCurrentAnalysis()->combinationCount, best, explained, beam.results.candidates.size(), answers,
      found ? found->GetSpeciesName().c_str() : "nothing", found ? found->GetGradeName().c_str() : "",
      found ? found->plies : 0, found ? found->GetSection()->b : 0, found ? found->GetSection()->d : 0);
}

}  // namespace

int main(int argc, char** argv) {
  if (argc > 1) wanted = argv[1];
  for (REGION region : {REGION::USA, REGION::Canada}) {
    const RegionScope scope(region);
    GetMaterialData().LoadInstalled();
    for (const char* material : {"Lumber-soft", "Timber-soft"}) Measure("one span", MakeBeam(material, 1), 20);
    for (int plies : {1, 2, 4}) Measure("one span", MakeBeam("Built-up", plies), 20);
    Measure("one span", MakeBeam("Glulam", 1), 20);
    Measure("one span", MakeBeam("LVL generic", 4), 20);
    for (const char* material : {"Lumber-soft", "Glulam"}) {
      for (int obstacle = 0; obstacle < std::ssize(ObstacleNames); ++obstacle)
        Measure(ObstacleNames[obstacle], MakeContinuousBeam(material, static_cast<Obstacle>(obstacle)), 3);
      WBeam clear = MakeContinuousBeam(material, Obstacle::None);
      clear.data.spanType = SpanType::Clear;  // the design span then depends on the bearing length of each section
      Measure("clear", clear, 3);
    }
    using enum WMemberLoadType;
    Measure("holes", MakeJoistWithHoles(2, {Dead, Live, Snow}), 3);
    Measure("many holes", MakeJoistWithHoles(6, {Dead, Live, Snow, Wind, Seismic, RoofLive}), 1);
    // In a fire, the moments depend on the section that is left.
    WBeam burning = MakeContinuousBeam("LVL generic", Obstacle::None);
    burning.data.fireDesign.exposedSides = 3;
    burning.data.fireDesign.requiredMinutes = 30;
    burning.UpdateFireSides();
    Measure("fire", burning, 3);
    GetMaterialData().Clear();
  }
}
