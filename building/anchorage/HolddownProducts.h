#pragma once
// The hold-downs and the components of continuous tie-downs in the user's product file. A building
// stores copies of the products that it uses.
#include <string_view>
#include <utility>
#include <vector>

#include "building/anchorage/WHolddown.h"
#include "building/anchorage/WTiedownComponents.h"

// A component of a continuous tie-down, and its id in the product file.
template <class T>
struct NumberedComponent {
  int id = -1;
  T component;
};

struct HolddownProducts {
  std::vector<WHolddown> holddowns;
  std::vector<WTiedownComponents> tiedowns;
  std::vector<NumberedComponent<ITakeupDevice>> takeupDevices;
  std::vector<NumberedComponent<ITiedownRod>> rods;
  std::vector<NumberedComponent<IBearingPlate>> bearingPlates;
  std::vector<std::pair<int, int>> compatible;    // ids of a take-up device and a bearing plate that fit together
  int defaultHolddown = -1, defaultTiedown = -1;  // ids of the default products; -1: the file has none

  const WHolddown* FindHolddown(int id) const;                 // null if the file has no product with this id
  const WHolddown* FindHolddown(std::string_view name) const;  // searches by name, and ignores upper and lower case
  const WHolddown* GetDefaultHolddown() const { return FindHolddown(defaultHolddown); }
  const WTiedownComponents* FindTiedown(int id) const;
  const WTiedownComponents* GetDefaultTiedown() const { return FindTiedown(defaultTiedown); }
  bool IsCompatible(int takeupDevice, int bearingPlate) const;
};
