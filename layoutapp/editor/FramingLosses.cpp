#include "layoutapp/editor/FramingLosses.h"

#include <map>
#include <set>

#include "building/structure/FramingEdits.h"
#include "building/structure/RoofFraming.h"
#include "building/structure/SupportSearch.h"
#include "common/edition/LayoutFeatures.h"
#include "common/geometry/PlanSegments.h"
#include "common/text/NameList.h"
#include "common/units/NumberText.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int BareRoofText = 62160, UncoveredLevelText = 62167, GrownColumnText = 62176;

// Remembers which framing parts have supports. A part that survives an edit is still the same object.
class SupportedParts {
 public:
  explicit SupportedParts(const WStructure& structure) {
    ForEach(structure, [&](FramingPart part, const void* object) { before_[object] = IsSupported(structure, part); });
  }
  // Returns the names of the parts that have lost their supports, and of new parts without supports,
  // such as the rafters of a new hip. Parts that the user is drawing are left out: they are
  // selected, so the user sees what they lack.
  std::string ListLost(const WStructure& structure, const LayoutSelection& drawn) const {
    std::vector<std::string> lost;
    bool isReplaced = true;  // the edit replaced the whole structure by another one
    const bool isFramed = !structure.joistAreas.IsEmpty() || !structure.beams.IsEmpty() || !structure.columns.IsEmpty();
    ForEach(structure, [&](FramingPart part, const void* object) {
      const auto known = before_.find(object);
      if (known != before_.end()) isReplaced = false;
      const bool concernsUser = known != before_.end() ? known->second : isFramed && !IsSelected(drawn, part);
      if (concernsUser && !IsSupported(structure, part)) lost.push_back(DescribePart(structure, part));
    });
    return isReplaced ? "" : JoinInSentence(lost);
  }

 private:
  static bool IsSupported(const WStructure& structure, FramingPart part) {
    return GetSupportState(structure, part) == SupportState::Supported;
  }
  // True if the part is selected, as any part is while the user draws it. Always false for walls: a wall that the edit
  // has cut in two is selected too, although nobody is drawing it.
  static bool IsSelected(const LayoutSelection& selection, FramingPart part) {
    const std::vector<int>& selected = part.kind == FramingKind::Beam     ? selection.beams
                                       : part.kind == FramingKind::Column ? selection.columns
                                                                          : selection.joistAreas;
    return part.kind != FramingKind::Wall && std::ranges::count(selected, part.position) > 0;
  }
  template <class Use>
  static void ForEach(const WStructure& structure, Use use) {
    if (!GetLayoutFeatures().framing) return;
    const auto list = [&](FramingKind kind, const auto& parts) {
      for (int i = 0; i < parts.GetSize(); ++i) use(FramingPart{kind, i}, parts[i]);
    };
    list(FramingKind::Beam, structure.beams);
    list(FramingKind::Column, structure.columns);
    list(FramingKind::JoistArea, structure.joistAreas);
    list(FramingKind::Wall, structure.walls);
  }

  std::map<const void*, bool> before_;  // true: the part had supports before the edit
};

// Finds columns that extend down to the foundation because the beam, column or wall below them was removed.
class CarriedColumns {
 public:
  explicit CarriedColumns(const WStructure& structure) {
    for (const WMember* column : structure.columns)
      if (!column->carryingMembers.empty()) before_.insert(column);
  }
  std::string ListGrown(const WStructure& structure) const {
    std::vector<std::string> grown;
    for (const WMember* column : structure.columns)
      if (before_.contains(column) && column->carryingMembers.empty()) grown.push_back(column->data.description);
    return JoinInSentence(grown);
  }

 private:
  std::set<const WMember*> before_;
};

// Finds roofs that got a slope in an edit, but no rafters.
class SlopedRoofs {
 public:
  explicit SlopedRoofs(const WStructure& structure) {
    if (!GetLayoutFeatures().framing) return;
    for (const RafterField& field : FindRafterFields(structure)) before_.insert(field.block);
  }
  std::string ListNewBare(const WStructure& structure) const {
    if (!GetLayoutFeatures().framing || structure.joistAreas.IsEmpty()) return "";
    std::vector<std::string> names;
    for (const WBlock* block : FindBareRoofs(structure))
      if (!before_.contains(block)) names.push_back(block->name);
    return JoinInSentence(names);
  }

 private:
  std::set<const WBlock*> before_;
};

// Finds floors that no longer cover the area within the walls of their level, because walls were moved.
class CoveredLevels {
 public:
  explicit CoveredLevels(const WStructure& structure) : before_(Measure(structure)) {}
  std::string ListUncovered(const WStructure& structure) const {
    std::vector<std::string> levels;
    for (const auto& [level, now] : Measure(structure)) {
      const auto before = before_.find(level);
      if (before != before_.end() && before->second.IsCovered() && !now.IsCovered() &&
          !AreAlike(before->second.enclosed, now.enclosed))
        levels.push_back(FormatInteger(level));
    }
    return JoinInSentence(levels);
  }

 private:
  static bool AreAlike(double one, double other) { return std::abs(one - other) <= 1e-3 * std::max(one, other); }
  struct Floor {
    double area = 0, enclosed = 0;
    bool IsCovered() const { return AreAlike(area, enclosed); }
  };
  static std::map<int, Floor> Measure(const WStructure& structure) {
    std::map<int, Floor> floors;
    if (!GetLayoutFeatures().framing) return floors;
    for (const WDiaphragm* area : structure.joistAreas)
      if (!area->IsSloped() && area->level <= structure.GetLevelCount())
        floors[area->level].area += GetPlanArea(area->GetCorners());
    for (auto& [level, floor] : floors) floor.enclosed = GetFloorBetweenWalls(structure, level);
    return floors;
  }

  std::map<int, Floor> before_;
};

}  // namespace

FramingLosses RememberFraming(const WStructure& before) {
  return
      [supported = SupportedParts(before), carried = CarriedColumns(before), sloped = SlopedRoofs(before),
       covered = CoveredLevels(before)](const WStructure& now, const LayoutSelection& drawn, const std::string& cause) {
        std::vector<std::string> losses;
        if (const std::string lost = supported.ListLost(now, drawn); !lost.empty())
          losses.push_back(Format("%s leaves without sufficient support: %s.", cause, lost));
        if (const std::string grown = carried.ListGrown(now); !grown.empty())
          losses.push_back(Format(LoadText(GrownColumnText), grown));
        if (const std::string bare = sloped.ListNewBare(now); !bare.empty())
          losses.push_back(Format(LoadText(BareRoofText), bare));
        if (const std::string levels = covered.ListUncovered(now); !levels.empty())
          losses.push_back(Format(LoadText(UncoveredLevelText), levels));
        return losses;
      };
}
