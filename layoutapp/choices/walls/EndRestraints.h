#pragma once
// What holds down the ends of walls and the sides of openings: the lists that the forms of both offer, and the effect
// of a choice. If a product of the user's list is chosen, the building gets a copy of it.
#include <utility>

#include "building/anchorage/HolddownProducts.h"
#include "building/structure/WStructure.h"
#include "common/text/ChoiceList.h"

// An entry in a list of hold-downs, or of tie-down components if `tiedown` is set.
struct RestraintEntry {
  std::string name;
  int id = NoRestraint;                 // number of the product in the building
  const WHolddown* holddown = nullptr;  // product of the user's list that the building doesn't have yet
  const WTiedownComponents* tiedown = nullptr;
};
// Returns the products that can be chosen. `products`: the user's list; null: only
// the building's own products are offered.
std::vector<RestraintEntry> ListRestraints(const WStructure& structure, const HolddownProducts* products,
                                           EndRestraint kind);
bool IsChosen(const RestraintEntry& entry, const WOpeningSide& side);
// Returns the id that the chosen product has in the building. Adds it to the building if necessary.
int TakeRestraint(WStructure& structure, const RestraintEntry& entry);
// Sets the product that holds down an end. Above the lowest level, an anchor bolt goes
// through the floor. `level`: that of the wall.
void SetRestraint(const WStructure& structure, int level, WOpeningSide& side, EndRestraint kind, int id);
// Sets the kind of restraint. A new kind begins with its default product.
void SetRestraintKind(const WStructure& structure, int level, WOpeningSide& side, EndRestraint kind);

// Returns the greatest number of end studs: as many as fit in half of the wall segment, from 5 to 12.
int GetMostEndStuds(float pieceLength);
