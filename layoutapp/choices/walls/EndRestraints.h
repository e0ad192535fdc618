#pragma once
// What holds down the ends of walls and the sides of openings: what the lists of both forms offer, and how one entry is
// taken. The user's products become the building's own when they are chosen.
#include <utility>

#include "building/anchorage/HolddownProducts.h"
#include "building/structure/WStructure.h"
#include "common/text/ChoiceList.h"

// An entry of a list of hold-downs, or of tie-down components where `tiedown` is set.
struct RestraintEntry {
  std::string name;
  int id = NoRestraint;                 // of the building's copy
  const WHolddown* holddown = nullptr;  // of the user's list, which the building lacks so far
  const WTiedownComponents* tiedown = nullptr;
};
// `products`: null where only the building's own are offered.
std::vector<RestraintEntry> ListRestraints(const WStructure& structure, const HolddownProducts* products,
                                           EndRestraint kind);
bool IsChosen(const RestraintEntry& entry, const WOpeningSide& side);
// Gives the building the product that it lacks. Its number there.
int TakeRestraint(WStructure& structure, const RestraintEntry& entry);
// An anchor bolt above the lowest level goes through the floor then. `level`: of the wall.
void SetRestraint(const WStructure& structure, int level, WOpeningSide& side, EndRestraint kind, int id);
// A new kind begins with its default product.
void SetRestraintKind(const WStructure& structure, int level, WOpeningSide& side, EndRestraint kind);

// As many studs as half of the piece of wall has room for, from 5 to 12.
int GetMostEndStuds(float pieceLength);
