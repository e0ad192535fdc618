#pragma once
// A building's own copies of hold-downs and tie-downs. Catalogues differ from user to user, so that products are the
// same by their name; numbers are the building's own.
#include <string>
#include <vector>

#include "building/structure/WStructure.h"

struct HolddownProducts;

// The building's number of the product, of which it gets a copy where it has none of that name.
int AdoptProduct(std::vector<WHolddown>& products, const WHolddown& product);
int AdoptProduct(std::vector<WTiedownComponents>& products, const WTiedownComponents& product);

// The user's defaults are those of the building, too: their copies stand first there.
void AdoptDefault(WStructure& structure, const WHolddown& usual);
void AdoptDefault(WStructure& structure, const WTiedownComponents& usual);
// The name of the one that it was until now, if walls or openings have the default one and it had other data.
std::string FindOtherDefault(const WStructure& structure, const WHolddown& usual);
std::string FindOtherDefault(const WStructure& structure, const WTiedownComponents& usual);

// Names, "A, B", of the copies in use that hold other data than the user's catalogue. The user says which ones count.
std::string FindDifferingProducts(const WStructure& structure, const HolddownProducts& catalogue);
// The copies in use that a reader of their names would take for products of the user's catalogue, though they hold
// other data, and those that the catalogue lacks.
struct ForeignProducts {
  std::string differing, unlisted;  // names, "A, B"
};
ForeignProducts FindForeignProducts(const WStructure& structure, const HolddownProducts& catalogue);
// The copies get the data of the catalogue: all of them, or only those that stand nowhere yet.
enum class FollowingProducts { All, Unused };
void TakeCatalogueData(WStructure& structure, const HolddownProducts& catalogue, FollowingProducts which);
// What was edited in the catalogue follows in the copies that were still like it.
void FollowCatalogue(WStructure& structure, const HolddownProducts& before, const HolddownProducts& edited);
