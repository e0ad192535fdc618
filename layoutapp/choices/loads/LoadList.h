#pragma once
// The list of the loads on a building: which loads it shows, in which order, and what the user can do with the selected
// ones. The editor holds the selection, so the drawings show it too.
#include <array>

#include "common/loads/LoadOrder.h"
#include "layoutapp/choices/loads/BuildingLoadFields.h"

// The part of the building that a generated seismic weight comes from. The
// loads-only program can hide masses by this kind.
enum class MassKind : int { Custom, Roof, Floor, Wall };

struct LoadListView {
  int firstLevel = 1, lastLevel = 0;  // `lastLevel` 0: up to the highest level
  WLoadAttribute order = WLoadAttribute::Type;
  std::array<bool, 4> masses{true, true, true, true};  // by MassKind: true if the list shows these masses
  bool& Shows(MassKind kind) { return masses[static_cast<size_t>(kind)]; }
  bool Shows(MassKind kind) const { return masses[static_cast<size_t>(kind)]; }
  // True: lists the loads on beams, columns, joist areas and walls instead of those on the building.
  bool onMembers = false;
};

// The range of levels that the list shows, limited to the levels of the building.
struct ShownLevels {
  int first, last;
};
ShownLevels GetShownLevels(const WStructure& structure, const LoadListView& view);

namespace LoadListForm {
enum : int {
  Caption = 21134,
  List = 21096,
  Place = 21129,  // the frame around the values of the selected load
  Case = 48720,   // the wind load case
  Rename = 21135,
  Delete = 21098,
  Add = 21097,
  Copy = 21100,
  DeleteAll = 20003,
  FirstLevel = 48721,
  LastLevel = 48722,
  ShowAll = 45551,
  HoldForces = 50143,
  // The next controls are only in programs that frame buildings.
  OfBuilding = 21921,
  OnMembers = 21922,
};
// A check box that shows or hides one type of load, and the saved option that it sets.
struct KindSwitch {
  int control;
  WLoadType type;
  const char* name;
  LoadOption option;
};
inline constexpr KindSwitch Kinds[] = {{45502, WLoadType::WindShear, "Wind Shear", LoadOption::OnFaces},
                                       {45508, WLoadType::Seismic, "Seismic", LoadOption::Seismic},
                                       {45510, WLoadType::WindUplift, "Uplift", LoadOption::Uplift},
                                       {45511, WLoadType::Dead, "Dead", LoadOption::Dead},
                                       {45512, WLoadType::WindCladding, "Wind C&C", LoadOption::Cladding},
                                       {45518, WLoadType::BuildingMass, "Building Masses", LoadOption::Masses}};
// A check box of the loads-only program that shows or hides masses of one kind.
struct MassSwitch {
  int control;
  MassKind kind;
  const char* name;
};
inline constexpr MassSwitch Masses[] = {{41120, MassKind::Custom, "Custom"},
                                        {41121, MassKind::Roof, "Roof"},
                                        {41122, MassKind::Floor, "Floor/ceiling"},
                                        {41123, MassKind::Wall, "Wall"}};
}  // namespace LoadListForm

// Returns the positions of the listed loads in the structure, in the order of the list. If walls are selected, only
// loads on their shear lines and faces are listed.
std::vector<int> GetShownLoads(const LayoutInput& input, const LoadListView& view);
// Returns the title of the list, such as: All Loads on Shearline A.
std::string DescribeShownLoads(const LayoutInput& input, const LoadListView& view);
std::vector<std::string> GetLoadColumns(const LayoutInput& input);
std::vector<std::string> GetLoadRow(const WLoad& load, const WLoadListing& listing);

FieldStates DescribeLoadList(const LayoutInput& input, const LoadListView& view);
// Takes an entry of the list's form, also one for the values of the selected load.
Refusal ApplyLoadList(LayoutInput& input, LoadListView& view, const FieldEntry& entry);
// Sets the share of the wind loads that acts in the partial case. Entered partial loads follow, unless the
// user has given them values of their own.
void ChangePartialShare(LayoutContent& content, float share);
// Selects loads that an edit has just added. If walls are selected and the list therefore hides a new load, the walls
// on which the new loads act become selected instead.
void SelectNewLoads(LayoutEditor& editor, std::vector<int> loads);
// Adds levels to those that the list shows if all selected loads are on other levels.
void ShowLevelsOfSelected(const WStructure& structure, const LayoutSelection& selection, LoadListView& view);
Refusal RenameLoad(const LayoutInput& input, int load, const std::string& name);
