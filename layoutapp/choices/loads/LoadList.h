#pragma once
// The list of a building's loads: which it shows, in which order, and what is done to those that are selected in it.
// That selection is the editor's, so the drawings show it too.
#include <array>

#include "common/loads/LoadOrder.h"
#include "layoutapp/choices/loads/BuildingLoadFields.h"

// What generated the weight of a storey, for programs that list masses alone.
enum class MassKind : int { Custom, Roof, Floor, Wall };

struct LoadListView {
  int firstLevel = 1, lastLevel = 0;  // 0: up to the highest
  WLoadAttribute order = WLoadAttribute::Type;
  std::array<bool, 4> masses{true, true, true, true};  // by MassKind
  bool& Shows(MassKind kind) { return masses[static_cast<size_t>(kind)]; }
  bool Shows(MassKind kind) const { return masses[static_cast<size_t>(kind)]; }
  bool onMembers = false;  // those that stand on beams, columns, joist areas and walls
};

// The levels of the view that the building still has.
struct ShownLevels {
  int first, last;
};
ShownLevels GetShownLevels(const WStructure& structure, const LoadListView& view);

namespace LoadListForm {
enum : int {
  Caption = 21134,
  List = 21096,
  Place = 21129,  // the group of the selected load's values
  Case = 48720,   // of the wind
  Rename = 21135,
  Delete = 21098,
  Add = 21097,
  Copy = 21100,
  DeleteAll = 20003,
  FirstLevel = 48721,
  LastLevel = 48722,
  ShowAll = 45551,
  HoldForces = 50143,
  // In programs that frame buildings
  OfBuilding = 21921,
  OnMembers = 21922,
};
// Which kinds of load are shown, and the option of the list that keeps it.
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
// In programs that list masses by what made them.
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

// Positions in the structure's list, as sorted. Where walls are selected, only loads on their lines and faces.
std::vector<int> GetShownLoads(const LayoutInput& input, const LoadListView& view);
std::string DescribeShownLoads(const LayoutInput& input, const LoadListView& view);  // "All Loads on Shearline A."
std::vector<std::string> GetLoadColumns(const LayoutInput& input);
std::vector<std::string> GetLoadRow(const WLoad& load, const WLoadListing& listing);

FieldStates DescribeLoadList(const LayoutInput& input, const LoadListView& view);
// Also the values of the selected load.
Refusal ApplyLoadList(LayoutInput& input, LoadListView& view, const FieldEntry& entry);
// The site's share of the wind in the partial case. Partial loads that were entered follow, but for those that have
// values of their own.
void ChangePartialShare(LayoutContent& content, float share);
Refusal RenameLoad(const LayoutInput& input, int load, const std::string& name);
