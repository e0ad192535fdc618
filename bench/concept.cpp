// Measures how long it takes to size a building. Expected for 1,000 members: at most 2 s, and a time proportional to
// their number. All bays are different, so no design can be used twice.
#include <cstdio>
#include <ctime>
#include <tuple>

#include "common/errors/MError.h"
#include "common/units/AreaLoads.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/edit/PlanLevels.h"
#include "memberapp/concept/edit/PlanMembers.h"
#include "memberapp/concept/run/ConceptRun.h"
#include "memberapp/document/DefaultMembers.h"

namespace {

float Metres(double value) {
  return ToInternalLength(static_cast<float>(value), Metric, Scale::Metre);
}

int Made(const PlanEdit& edit) {
  if (!edit) std::printf("refused: %s\n", edit.refusal.c_str());
  return edit.slot;
}

// Makes a building of two levels, each with 10 by `rows` columns. Beams and joists have up to `spans` spans.
ConceptContent MakeBuilding(const WSSettings& settings, int rows, size_t spans) {
  ConceptContent content = MakeNewConcept(settings, WDefaultMembers());
  ConceptPlan& plan = content.plan;
  std::vector<int> xs, ys;
  for (int i = 0; i < 10; ++i)
    xs.push_back(Made(AddGridline(plan, GridAxis::NorthSouth, Metres(i * (2.6 + 0.03 * i)), 0)));
  for (int i = 0; i < rows; ++i)
    ys.push_back(Made(AddGridline(plan, GridAxis::EastWest, Metres(i * (2.4 + 0.02 * i)), 0)));
  const int column = FindDesignGroup(plan, "Column1", PlanItemKind::Column),
            beam = FindDesignGroup(plan, "Beam1", PlanItemKind::Beam),
            joist = FindDesignGroup(plan, "Floor_Jst1", PlanItemKind::JoistArea);
  const auto forEach = [&](size_t firstX, size_t firstY, auto make) {
    for (size_t x = firstX; x < xs.size(); ++x)
      for (size_t y = firstY; y < ys.size(); ++y) Made(make(x, y));
  };
  const auto bay = [&](size_t x, size_t y) {
    return std::array<GRIDPOINT, 4>{{{xs[x - 1], ys[y - 1]}, {xs[x], ys[y - 1]}, {xs[x], ys[y]}, {xs[x - 1], ys[y]}}};
  };
  forEach(0, 0, [&](size_t x, size_t y) { return CreateColumn(plan, {xs[x], ys[y]}, column, 0); });
  for (size_t y = 0; y + 1 < ys.size(); y += spans)
    for (int x : xs) Made(CreateBeam(plan, {x, ys[y]}, {x, ys[std::min(y + spans, ys.size() - 1)]}, beam, 0));
  for (size_t x = 0; x + 1 < xs.size(); x += spans)
    for (size_t y = 1; y < ys.size(); ++y) {
      const int from = xs[x], to = xs[std::min(x + spans, xs.size() - 1)];
      Made(PlaceJoistArea(
          plan, std::array<GRIDPOINT, 4>{{{from, ys[y - 1]}, {to, ys[y - 1]}, {to, ys[y]}, {from, ys[y]}}}, joist, 0));
    }
  std::ignore = CopyLevelMembers(plan, Made(InsertLevel(plan, Metres(6), 1)), 0);
  const float kilopascal = Kilopascals(1);
  const std::array<GRIDPOINT, 4> all{{{xs[0], ys[0]}, {xs.back(), ys[0]}, {xs.back(), ys.back()}, {xs[0], ys.back()}}};
  for (int level : {0, 1}) {
    Made(AddAreaLoad(plan, {WMemberLoadType::Dead, 0.6f * kilopascal}, all, level));
    forEach(1, 1, [&](size_t x, size_t y) {
      const float pressure = (1.5f + 0.01f * static_cast<float>(y)) * kilopascal;
      return AddAreaLoad(plan, {level ? WMemberLoadType::Snow : WMemberLoadType::Live, pressure}, bay(x, y), level);
    });
  }
  return content;
}

}  // namespace

int main() {
  for (REGION region : {REGION::USA, REGION::Canada}) {
    const RegionScope scope(region);
    if (!GetMaterialData().LoadInstalled()) return 1;
    WSSettings settings;
    for (const auto& [rows, individually, spans] :
         {std::tuple(5, true, 1), {10, true, 1}, {18, true, 1}, {18, false, 1}, {18, false, 3}}) {
      settings.preferences.DesignByMember = individually;
      ConceptContent content = MakeBuilding(settings, rows, spans);
      const ConceptPlan& plan = content.plan;
      MErrorArray log;
      const std::clock_t start = std::clock();
      const ConceptResults results =
          RunConcept(content, settings, "", log, [](const std::string&, int, int) { return true; });
      std::printf("%-6s %4d members of %d spans, listed %-12s %6.0f ms of processor time; %td designs fail\n",
                  IsUSA() ? "US" : "Canada",
                  plan.beams.GetCount() + plan.verticals.GetCount() + plan.joistAreas.GetCount(), spans,
                  individually ? "individually" : "by group",
                  1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC,
                  std::ranges::count(results.members, false, &ConceptMemberResult::passed));
      for (const MError* error : log) std::puts(error->GetErrorText().c_str());
    }
    GetMaterialData().Clear();
  }
}
