// A beam searched through the whole sawn-lumber catalogue of a country within 10 ms. The time grows with the
// candidates.
#include <algorithm>
#include <chrono>
#include <cstdio>

#include "common/errors/MError.h"
#include "common/units/RegionScope.h"
#include "member/design/CatalogueChoices.h"
#include "member/design/MemberDesign.h"
#include "member/model/WSupportingMember.h"

namespace {

void AddLoad(WMember& member, WMemberLoadType type, float perLength) {
  WLoad* load = member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(type);
  load->SetDistribution(WDistribution::Line);
  load->SetFullLength(true);
  load->SetMagnitudes(perLength);
}

WBeam MakeBeam(const char* material, int plies) {
  const float inch = IsCanada() ? 25.4f : 1, pound = IsCanada() ? 4.448f : 1;
  WBeam beam;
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

void Measure(const char* country, const char* material, int plies) {
  WBeam beam = MakeBeam(material, plies);
  const DesignSettings settings;
  int candidates = 0;
  ForEachChoice(beam, settings, [&](const CatalogueChoice&) { return ++candidates, SearchStep::Next; });

  using Clock = std::chrono::steady_clock;
  double best = 1e9;
  for (int run = 0; run < 20; ++run) {
    MErrorArray log;
    const Clock::time_point start = Clock::now();
    DesignMember(beam, settings, log);
    best = std::min(best, std::chrono::duration<double, std::milli>(Clock::now() - start).count());
  }
  const WProduct* found = FindLightestProduct(beam.results.candidates);
  std::printf("%-7s %-12s %5d candidates %6.2f ms  %s %s %d x %g x %g\n", country, material, candidates, best,
              found ? found->GetSpeciesName().c_str() : "nothing", found ? found->GetGradeName().c_str() : "",
              found ? found->plies : 0, found ? found->GetSection()->b : 0, found ? found->GetSection()->d : 0);
}

}  // namespace

int main() {
  for (REGION region : {REGION::USA, REGION::Canada}) {
    const RegionScope scope(region);
    GetMaterialData().LoadInstalled();
    const char* country = IsCanada() ? "Canada" : "US";
    for (const char* material : {"Lumber-soft", "Timber-soft"}) Measure(country, material, 1);
    for (int plies : {1, 2, 4}) Measure(country, "Built-up", plies);
    Measure(country, "Glulam", 1);
    Measure(country, "LVL generic", 4);
    GetMaterialData().Clear();
  }
}
