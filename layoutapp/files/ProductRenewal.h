#pragma once
// Finds the products of a newer installation that update those of the user. Products that the user has added, changed
// or deleted stay that way; all others get the new values.
#include <string>
#include <vector>

#include "building/anchorage/HolddownProducts.h"

template <class Product>
struct ProductChanges {
  std::vector<Product> write;  // products to save, with the numbers in the user's file; below 0 for new products
  std::vector<int> withdraw;   // products to delete, by their numbers in the user's file
};

// For a message: names of products that the user may have used, like "HD1, HD2".
struct RenewedNames {
  std::string corrected, withdrawn;
  std::string kept;  // products that have new values, but were changed by the user
};

struct ProductRenewal {
  ProductChanges<WHolddown> holddowns;
  ProductChanges<WTiedownComponents> tiedowns;
  ProductChanges<NumberedComponent<ITakeupDevice>> takeupDevices;
  ProductChanges<NumberedComponent<ITiedownRod>> rods;
  ProductChanges<NumberedComponent<IBearingPlate>> bearingPlates;
  RenewedNames names;
};

// Returns what a newer installation changes. `mine`: the user's products. `before`: the installed products on which
// these are based. `now`: the newly installed products.
ProductRenewal FindRenewal(const HolddownProducts& mine, const HolddownProducts& before, const HolddownProducts& now);

// True if the products have the same values, apart from their numbers and the choice of the defaults.
bool AreAlike(const HolddownProducts& a, const HolddownProducts& b);
