#pragma once
// The dialog in which the user enters a load: one on each of a range of levels, or on each selected wall.
#include <memory>
#include <optional>
#include <vector>

#include "layoutapp/choices/loads/LoadList.h"

// The values have the numbers of LoadForm.
namespace NewLoadForm {
enum : int {
  FirstLevel = 21110,
  LastLevel = 21109,
  Force = 21069,       // a concentrated force on a shear line
  WallOnLine = 21386,  // Canada: the weight of a wall that stands on the line
  Source = 21088,      // what it stands on, as the next
  SourceItem = 21089,
  SourceText = 21145,  // in programs that make nothing but loads: what the user calls it
};
inline constexpr int Type[] = {21083, 21077, 21078, 21079, 21086, 21307};
inline constexpr int Distribution[] = {21087, 21084, 21085};  // by WDistribution
}  // namespace NewLoadForm

class NewLoad {
 public:
  // The next one is like the last: `last` may be any load of the list. It stands on the levels that the list shows;
  // without a list on that of the plan.
  NewLoad(const LayoutInput& input, const WLoad* last, std::optional<ShownLevels> listed = {});

  FieldStates Describe(const LayoutInput& input) const;
  Refusal Apply(const LayoutInput& input, const FieldEntry& entry);
  Refusal Check(const LayoutInput& input) const;  // why it can't be added as it is
  // Adds it to the building as one gesture, and selects it.
  Refusal Add(const LayoutInput& input) const;

 private:
  void Place(const LayoutInput& input, bool setExtent);
  void PlaceAnew(const LayoutInput& input);
  void ChangeLevels(const LayoutInput& input);
  bool KeepSource();
  void ReturnToSource();
  void ChangeType(WLoadType type);
  bool StandsOnRoof(const LayoutInput& input) const;
  void SuggestWidth(const LayoutInput& input);
  std::vector<std::unique_ptr<WLoad>> Make(const LayoutInput& input) const;

  WLoad load_{WLoadOrigin::Entered};
  int firstLevel_ = 1, lastLevel_ = 1;
  int line_ = 0;               // of a load on a shear line
  std::vector<int> walls_;     // that carry a load each; with one or none the user chooses where it stands
  bool hasOwnExtent_ = false;  // the user has typed where it begins or ends:
  WLine typed_;
  WFaceIndex face_ = WFaceIndex::South;                    // as last chosen; so are the next ones
  bool hasOwnWidth_ = false;                               // and on how much it acts
  WWindSide windSide_ = WWindSide::Both;                   // as last chosen for wind on walls
  WExtentKind lateralSource_ = WExtentKind::BuildingFace;  // and for wind and earthquakes
};
