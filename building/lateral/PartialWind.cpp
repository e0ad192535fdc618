#include "building/lateral/PartialWind.h"

#include <tuple>
#include <vector>

namespace {
bool IsEnteredWind(const WLoad& load, WLateralCase slot) {
  return load.GetLoadType() == WLoadType::WindShear && load.GetOrigin() == WLoadOrigin::Entered &&
         load.GetCaseSlot() == slot;
}
}  // namespace

WLoad MakePartialWind(const WLoad& load, float share) {
  WLoad partial = load;
  partial.SetCaseSlot(WLateralCase::Partial);
  partial.Scale(share);
  return partial;
}

std::set<const WLoad*> FindWindWithPartialLoads(const WLoadArray& loads) {
  const auto getPlace = [](const WLoad& load) {
    return std::tuple(load.GetLevel(), load.GetForceKind(), load.GetFace(), load.GetLineOrientation(),
                      load.GetConstant());
  };
  std::set<const WLoad*> found;
  for (int i = 0; i < loads.GetSize(); ++i) {
    if (!IsEnteredWind(*loads.GetAt(i), WLateralCase::Partial)) continue;
    for (int k = i - 1; k >= 0; --k)
      if (IsEnteredWind(*loads.GetAt(k), WLateralCase::None) &&
          getPlace(*loads.GetAt(k)) == getPlace(*loads.GetAt(i)) && found.insert(loads[k]).second)
        break;
  }
  return found;
}

static std::vector<const WLoad*> FindWindWithoutPartialLoads(const WStructure& structure) {
  const std::set<const WLoad*> whole = FindWindWithPartialLoads(structure.loads);
  std::vector<const WLoad*> found;
  for (const WLoad* load : structure.loads)
    if (IsEnteredWind(*load, WLateralCase::None) && !whole.contains(load)) found.push_back(load);
  return found;
}

bool LacksPartialWind(const WStructure& structure) {
  return !FindWindWithoutPartialLoads(structure).empty();
}

void AddPartialWind(WStructure& structure) {
  std::vector<WLoad> partial;
  for (const WLoad* load : FindWindWithoutPartialLoads(structure))
    partial.push_back(MakePartialWind(*load, structure.site.wind.case2Share));
  for (const WLoad& load : partial) structure.loads.AddCopy(load, true);
}
