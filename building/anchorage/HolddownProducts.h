#pragma once
// The catalogue of hold-downs and of what continuous tie-downs are made of, as the user's product file holds it. A
// building keeps copies of the products that it uses.
#include <string_view>
#include <utility>
#include <vector>

#include "building/anchorage/WHolddown.h"
#include "building/anchorage/WTiedownComponents.h"

// A component with its number in the product file.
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
  std::vector<std::pair<int, int>> compatible;    // numbers of a take-up device and a plate that fits it
  int defaultHolddown = -1, defaultTiedown = -1;  // their numbers; -1: the file has none

  const WHolddown* FindHolddown(int id) const;                 // null: unknown
  const WHolddown* FindHolddown(std::string_view name) const;  // in any case of letters
  const WHolddown* GetDefaultHolddown() const { return FindHolddown(defaultHolddown); }
  const WTiedownComponents* FindTiedown(int id) const;
  const WTiedownComponents* GetDefaultTiedown() const { return FindTiedown(defaultTiedown); }
  bool IsCompatible(int takeupDevice, int bearingPlate) const;
};
