#pragma once
// In a program that frames buildings: the loads that were entered on beams, columns, joist areas and walls. The list of
// loads shows either them or those of the building.
#include "layoutapp/choices/loads/LoadList.h"

namespace MemberLoadForm {
enum : int {
  Kind = 21091,
  Distribution = 21094,
  // For all members that are designed
  OwnWeightCounts = 1284,
  OwnWeightEntered = 1283,
};
}  // namespace MemberLoadForm

// In the order of the list. Where parts are selected in the plan, only what stands on them.
std::vector<LoadOnPart> GetShownMemberLoads(const LayoutInput& input, const LoadListView& view);
std::vector<std::string> GetMemberLoadColumns();
std::vector<std::string> GetMemberLoadRow(const WStructure& structure, const LoadOnPart& load);

// Null where it is no more.
const WLoad* FindMemberLoad(const WStructure& structure, const LoadOnPart& load);

// The fields of the form that belong to them, also where others have the same numbers.
FieldStates DescribeMemberLoads(const LayoutInput& input);
Refusal ApplyMemberLoads(const LayoutInput& input, const LoadListView& view, const FieldEntry& entry);

// A usual load on what is selected in the plan; it is selected then.
Refusal AddMemberLoad(const LayoutInput& input);
