#pragma once
// A building has its own copies of the hold-down and tie-down products that it uses. Catalogues differ from user to
// user, so products are compared by name, while their numbers only hold within one building.
#include <string>
#include <vector>

#include "building/structure/WStructure.h"

struct HolddownProducts;

// Returns the number of a product in the building. Adds a copy if the building has no product of this name.
int AdoptProduct(std::vector<WHolddown>& products, const WHolddown& product);
int AdoptProduct(std::vector<WTiedownComponents>& products, const WTiedownComponents& product);

// Makes the user's default product the default of the building, by putting its copy first in the list.
void AdoptDefault(WStructure& structure, const WHolddown& usual);
void AdoptDefault(WStructure& structure, const WTiedownComponents& usual);
// Returns the name of the building's present default product if walls or openings use it, and `usual` would replace it
// with another product or other data. Otherwise returns an empty text.
std::string FindOtherDefault(const WStructure& structure, const WHolddown& usual);
std::string FindOtherDefault(const WStructure& structure, const WTiedownComponents& usual);

// Returns the names of the products in use whose data differ from the user's catalogue, separated by commas.
// The user then decides which data are valid.
std::string FindDifferingProducts(const WStructure& structure, const HolddownProducts& catalogue);
// Products in use that may mislead somebody who only reads their names. `differing`: the user's catalogue has a product
// of this name with other data. `unlisted`: the catalogue lacks the product.
struct ForeignProducts {
  std::string differing, unlisted;  // names of products, separated by commas
};
ForeignProducts FindForeignProducts(const WStructure& structure, const HolddownProducts& catalogue);
// Which products TakeCatalogueData changes: all, or only those that no wall or opening uses.
enum class FollowingProducts { All, Unused };
// Replaces the data of the building's products with those of the catalogue.
void TakeCatalogueData(WStructure& structure, const HolddownProducts& catalogue, FollowingProducts which);
// Applies edits of the catalogue to those products of the building that were the same as in the catalogue `before`.
void FollowCatalogue(WStructure& structure, const HolddownProducts& before, const HolddownProducts& edited);
