#pragma once
// The dialog in which the user enters a load. It adds one load on each level of a range, for
// each selected wall if several are selected.
#include <memory>
#include <optional>
#include <vector>

#include "layoutapp/choices/loads/LoadList.h"

// The fields for the values of the load have the same control numbers as in LoadForm.
namespace NewLoadForm {
enum : int {
  FirstLevel = 21110,
  LastLevel = 21109,
  Force = 21069,       // a concentrated force on a shear line
  WallOnLine = 21386,  // Canada: the weight of a wall that stands on the line
  Source = 21088,      // kind of object that the load acts on; SourceItem: the object
  SourceItem = 21089,
  SourceText = 21145,  // the user's name for the load; only in the loads-only program
};
inline constexpr int Type[] = {21083, 21077, 21078, 21079, 21086, 21307};
inline constexpr int Distribution[] = {21087, 21084, 21085};  // buttons: point, line or area load
}  // namespace NewLoadForm

class NewLoad {
 public:
  // Fills the dialog with the values of `last`, which may be any load of the list. The new load is for the levels
  // `listed`, which the load list shows. Without them, it is for the level of the plan.
  NewLoad(const LayoutInput& input, const WLoad* last, std::optional<ShownLevels> listed = {});

  FieldStates Describe(const LayoutInput& input) const;
  Refusal Apply(const LayoutInput& input, const FieldEntry& entry);
  // Returns why the load can't be added; empty if it can.
  Refusal Check(const LayoutInput& input) const;
  // Adds the load to the building, and selects it. The user can undo this in one step.
  Refusal Add(const LayoutInput& input) const;

 private:
  void Place(const LayoutInput& input, bool setExtent);
  void PlaceAnew(const LayoutInput& input);
  void ChangeLevels(const LayoutInput& input);
  void SuggestLevels(const LayoutInput& input);
  int ChooseLevelOnWalls(const LayoutInput& input) const;
  bool KeepSource();
  void ReturnToSource();
  void ChangeType(WLoadType type);
  bool StandsOnRoof(const LayoutInput& input) const;
  void SuggestWidth(const LayoutInput& input);
  std::vector<std::unique_ptr<WLoad>> Make(const LayoutInput& input) const;

  WLoad load_{WLoadOrigin::Entered};
  int firstLevel_ = 1, lastLevel_ = 1;
  ShownLevels suggested_;      // the levels for which the dialog was opened
  bool hasOwnLevels_ = false;  // true: the user has chosen the levels
  int line_ = 0;               // the chosen shear line
  std::vector<int> walls_;     // the selected walls; if there are several, each gets a load
  bool hasOwnExtent_ = false;  // true: the user has typed the start or end of the load, see `typed_`
  WLine typed_;
  WFaceIndex face_ = WFaceIndex::South;                    // the face chosen last
  bool hasOwnWidth_ = false;                               // true: the user has typed the tributary width
  WWindSide windSide_ = WWindSide::Both;                   // the side chosen last for wind on walls
  WExtentKind lateralSource_ = WExtentKind::BuildingFace;  // kind of object chosen last for wind and seismic loads
};
