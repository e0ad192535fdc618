#pragma once
// What a newer installation brings to the products of a user. What he has entered, changed or deleted stays as he wants
// it; what he has left alone gets the values of today.
#include <string>
#include <vector>

#include "building/anchorage/HolddownProducts.h"

template <class Product>
struct ProductChanges {
  std::vector<Product> write;  // with the user's numbers; new ones have none (below 0)
  std::vector<int> withdraw;   // numbers of the user's
};

// For the user: "HD1, HD2", products that he may have used.
struct RenewedNames {
  std::string corrected, withdrawn;
  std::string kept;  // there are new values, but he has others of his own
};

struct ProductRenewal {
  ProductChanges<WHolddown> holddowns;
  ProductChanges<WTiedownComponents> tiedowns;
  ProductChanges<NumberedComponent<ITakeupDevice>> takeupDevices;
  ProductChanges<NumberedComponent<ITiedownRod>> rods;
  ProductChanges<NumberedComponent<IBearingPlate>> bearingPlates;
  RenewedNames names;
};

// `before`: the installed products that the user's were made from.
ProductRenewal FindRenewal(const HolddownProducts& mine, const HolddownProducts& before, const HolddownProducts& now);

bool AreAlike(const HolddownProducts& a, const HolddownProducts& b);  // but for numbers and defaults
