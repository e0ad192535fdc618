#include "building/anchorage/HolddownProducts.h"

#include <algorithm>

#include "platform/core/Text.h"

namespace {

template <class T, class Test>
const T* FindFirst(const std::vector<T>& list, Test&& test) {
  const auto found = std::ranges::find_if(list, test);
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

const WHolddown* HolddownProducts::FindHolddown(int id) const {
  return FindFirst(holddowns, [&](const WHolddown& product) { return product.id == id; });
}

const WHolddown* HolddownProducts::FindHolddown(std::string_view name) const {
  return FindFirst(holddowns, [&](const WHolddown& product) { return EqualNoCase(product.name, name); });
}

const WTiedownComponents* HolddownProducts::FindTiedown(int id) const {
  return FindFirst(tiedowns, [&](const WTiedownComponents& product) { return product.id == id; });
}

bool HolddownProducts::IsCompatible(int takeupDevice, int bearingPlate) const {
  const auto* device = FindFirst(takeupDevices, [&](const auto& candidate) { return candidate.id == takeupDevice; });
  return !device || !device->component.checkCompatibility ||
         std::ranges::find(compatible, std::pair(takeupDevice, bearingPlate)) != compatible.end();
}
