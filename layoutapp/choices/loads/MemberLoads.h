#pragma once
// The loads that the user has entered on beams, columns, joist areas and walls, in a program that frames buildings. The
// load list shows either these or the loads on the building.
#include "layoutapp/choices/loads/LoadList.h"

namespace MemberLoadForm {
enum : int {
  Kind = 21091,
  Distribution = 21094,
  // Two choices for all members: the program adds their own weight, or the user enters the weight
  OwnWeightCounts = 1284,
  OwnWeightEntered = 1283,
};
}  // namespace MemberLoadForm

// Returns the listed loads in the order of the list. If members or walls are selected in
// the plan, only loads on these are listed.
std::vector<LoadOnPart> GetShownMemberLoads(const LayoutInput& input, const LoadListView& view);
std::vector<std::string> GetMemberLoadColumns();
std::vector<std::string> GetMemberLoadRow(const WStructure& structure, const LoadOnPart& load);

// Returns the load; null if it no longer exists.
const WLoad* FindMemberLoad(const WStructure& structure, const LoadOnPart& load);

// Describes the fields for loads on members. The form of the load list uses some of them for loads on the building too.
FieldStates DescribeMemberLoads(const LayoutInput& input);
Refusal ApplyMemberLoads(const LayoutInput& input, const LoadListView& view, const FieldEntry& entry);

// Adds a load with default values to each member or wall that is selected in the plan, and selects the new loads.
Refusal AddMemberLoad(const LayoutInput& input);
