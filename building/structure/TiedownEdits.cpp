#include "building/structure/TiedownEdits.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "building/structure/PieceRulesOnLine.h"
#include "common/text/NameList.h"
#include "common/units/Lengths.h"

namespace {

// In inches: the greatest distance of the end studs from the edge of their wall segment, the least and greatest width
// of the stud bay with the rod, and the least distance from the rod to the studs.
constexpr float GreatestOffset = 9, LeastBay = 3, GreatestBay = 16, RodRoom = 1.25f;

class FloorEditor {
 public:
  FloorEditor(WStructure& structure, const TiedownEdit& edit, const LayoutDesignSettings& settings)
      : structure_(structure), run_(structure.tiedownRuns.at(edit.run)), edit_(edit), settings_(settings) {}

  void Place() {
    TakeOverTiedown(At(edit_.level), edit_.configuration);
    At(edit_.level).bottomExtension = edit_.configuration.bottomExtension;
    if (!Fits(edit_.level))
      messages.emplace_back("There is not enough room for studs and rod in this segment of the wall.");
  }

  void CopyToFloors() {
    std::string failed;
    ForEachOther([&](int level, WTiedownConfiguration& own) {
      const WTiedownConfiguration before = own;
      TakeOverTiedown(own, edit_.configuration);
      // The rod ends on the top floor, so only the tie-down there has a setting for its upper end.
      if (edit_.level != run_.topFloor) own.topTermination = before.topTermination;
      if (Fits(level)) return;
      own = before;
      Add(failed, level);
    });
    Tell("Failed to copy configuration to floors: ", failed);
  }

  void AlignFloors(HolddownSettings::Alignment by) {
    std::string failed;
    ForEachOther([&](int level, WTiedownConfiguration& own) {
      const WTiedownConfiguration before = own;
      own.offset += GetWay(level) * (GetReference(edit_.level, by) - GetReference(level, by));
      own.bayWidth = GetAlignedBay(level, own, by);
      const bool inRange = IsWithin(own.offset, 0, GreatestOffset) && IsWithin(own.bayWidth, LeastBay, GreatestBay);
      if (inRange && Fits(level)) return;
      own = before;
      Add(failed, level);
    });
    Tell("Failed to align the following floors: ", failed);
  }

  // Moves the rod into the stud bay of every floor, as far as its inclination of one degree allows.
  void AdjustToOneDegree() {
    for (int level = run_.bottomFloor; level <= run_.topFloor; ++level) {
      WTiedownConfiguration* own = Find(level);
      if (!own) continue;
      const float before = own->rodShift;
      const bool done =
          MoveIntoBay(*own, level, level) && (level == run_.topFloor || !Find(level + 1) ||
                                              (MoveIntoBay(*own, level, level + 1) && IsInBay(level, level)));
      if (done) continue;
      own->rodShift = before;
      messages.emplace_back("Cannot align the tie-rod system");
      return;
    }
  }

  void CheckRods() {
    std::string failed;
    for (int level = run_.bottomFloor; level <= run_.topFloor; ++level)
      if (const WTiedownConfiguration* own = Find(level))
        if (!IsInBay(level, level) || !IsWithinOneDegree(structure_, run_, level, *own)) Add(failed, level);
    Tell("The tie-down rod is outside its stud bay, or is inclined by more than one degree, on floors: ", failed);
  }

  std::vector<std::string> messages;

 private:
  // Returns the tie-down of this run on a level, or null if the rod passes through the middle of a wall there: the
  // tie-down at the end of that wall belongs to another rod.
  WTiedownConfiguration* Find(int level) {
    const WTiedownConfiguration* held = GetConfiguration(structure_, run_, level);
    // The const_cast is safe: the structure that this class edits isn't constant.
    return held && held->system == run_.id ? const_cast<WTiedownConfiguration*>(held) : nullptr;
  }
  WTiedownConfiguration& At(int level) { return *Find(level); }
  float GetWay(int level) const { return run_.FindFloor(level)->side == 0 ? 1.0f : -1.0f; }
  static bool IsWithin(float length, float least, float greatest) {
    return length >= Inches(least) - 0.001f && length <= Inches(greatest) + 0.001f;
  }

  template <class Visit>
  void ForEachOther(Visit visit) {
    for (int level = run_.bottomFloor; level <= run_.topFloor; ++level)
      if (WTiedownConfiguration* own = level == edit_.level ? nullptr : Find(level)) visit(level, *own);
  }
  static void Add(std::string& levels, int level) { AppendToList(levels, std::to_string(level)); }
  void Tell(const char* message, const std::string& levels) {
    if (!levels.empty()) messages.push_back(message + levels);
  }

  bool Fits(int level) const {
    const WTiedownSystem::Floor& floor = *run_.FindFloor(level);
    const WShearWall& wall = *structure_.walls.GetAt(floor.wall);
    const int openings = static_cast<int>(wall.openings.size()), end = floor.side;
    const int piece = std::min(end == 0 ? floor.location : floor.location - 1, openings);
    const PieceRules rules = GetPieceRules(structure_, settings_, GetWallCategory(structure_.site, settings_),
                                           FindLineOfWall(structure_.lines, floor.wall), level);
    return FitsTiedown(wall, piece, end, static_cast<TiedownPlace>(floor.kind), rules);
  }

  float GetReference(int level, HolddownSettings::Alignment by) {
    const TiedownGeometry place = GetTiedownGeometry(structure_, run_, level, At(level));
    return by == HolddownSettings::Alignment::Edge        ? place.studEdge
           : by == HolddownSettings::Alignment::OuterFace ? place.studOuter
                                                          : place.studCentre;
  }
  float GetStuds(int level, int count) const {
    return structure_.walls.GetAt(run_.FindFloor(level)->wall)->GetStudPackWidth(count);
  }
  // Returns the width of the stud bay with which the studs beyond the rod align with those on the edited floor.
  float GetAlignedBay(int level, const WTiedownConfiguration& own, HolddownSettings::Alignment by) const {
    const WTiedownConfiguration& model = edit_.configuration;
    if (by == HolddownSettings::Alignment::Edge) return model.bayWidth;
    const float near = GetStuds(edit_.level, model.endStudCount) - GetStuds(level, own.endStudCount);
    if (by == HolddownSettings::Alignment::OuterFace) return model.bayWidth + near;
    const float far = GetStuds(edit_.level, model.farStudCount) - GetStuds(level, own.farStudCount);
    return model.bayWidth + (near + far) / 2;
  }

  struct RodInBay {
    float rod = 0, low = 0, high = 0;  // the rod's position, and its limits
    bool Fits() const { return low - 0.001f <= rod && rod <= high + 0.001f; }
  };
  // Returns the position of the rod on `level`, after its shifts on all floors below, and the
  // room for it in the bay of the floor `bay`.
  RodInBay CheckRodInBay(int level, int bay) {
    RodInBay found;
    int lowest = run_.bottomFloor;
    while (!Find(lowest)) ++lowest;
    found.rod =
        GetTiedownGeometry(structure_, run_, lowest, At(lowest)).studEdge + GetWay(lowest) * At(lowest).bayWidth / 2;
    for (int floor = lowest; floor <= level; ++floor)
      if (const WTiedownConfiguration* held = Find(floor)) found.rod += GetWay(floor) * held->rodShift;
    const WTiedownConfiguration& own = At(bay);
    const float edge = GetTiedownGeometry(structure_, run_, bay, own).studEdge;
    const float beyond = edge + GetWay(bay) * own.bayWidth;
    found.low = std::min(edge, beyond) + Inches(RodRoom);
    found.high = std::max(edge, beyond) - Inches(RodRoom);
    return found;
  }
  bool IsInBay(int level, int bay) { return CheckRodInBay(level, bay).Fits(); }
  bool MoveIntoBay(WTiedownConfiguration& own, int level, int bay) {
    const RodInBay now = CheckRodInBay(level, bay);
    if (now.Fits()) return true;
    if (now.low > now.high) return false;
    // `rodShift` is positive away from the end of the wall, so its sign changes at the far end.
    own.rodShift += GetWay(level) * (std::clamp(now.rod, now.low, now.high) - now.rod);
    return IsWithinOneDegree(structure_, run_, level, own);
  }

  WStructure& structure_;
  WTiedownSystem& run_;
  const TiedownEdit& edit_;
  const LayoutDesignSettings& settings_;
};

}  // namespace

void TakeOverTiedown(WTiedownConfiguration& own, const WTiedownConfiguration& model) {
  const WTiedownConfiguration place = own;
  own = model;
  own.bottomExtension = place.bottomExtension;
  own.floor = place.floor;
  own.location = place.location;
  own.side = place.side;
  own.system = place.system;
}

bool IsWithinOneDegree(const WStructure& structure, const WTiedownSystem& run, int level,
                       const WTiedownConfiguration& configuration) {
  float height = structure.walls.GetAt(run.FindFloor(level)->wall)->GetHeight(WHeightOf::Lower);
  height += level < std::ssize(structure.storeys) ? structure.storeys[level].floorDepth : 0;
  if (level == structure.GetLevelCount()) height -= Inches(1.5f);
  return std::abs(configuration.rodShift) <= std::tan(std::numbers::pi_v<float> / 180) * height;
}

std::vector<std::string> EditTiedown(WStructure& structure, const TiedownEdit& edit,
                                     const LayoutDesignSettings& settings, HolddownSettings::Alignment by) {
  FloorEditor editor(structure, edit, settings);
  editor.Place();
  using enum WTiedownConfiguration::FloorOption;
  if (edit.configuration.floorOption == CopyToFloors) editor.CopyToFloors();
  if (edit.configuration.floorOption == AlignFloors) editor.AlignFloors(by);
  if (edit.configuration.adjustOption == WTiedownConfiguration::AdjustOption::Adjust) editor.AdjustToOneDegree();
  if (edit.configuration.adjustOption == WTiedownConfiguration::AdjustOption::CheckOnly) editor.CheckRods();
  ComputeRodLengths(structure, structure.tiedownRuns.at(edit.run));
  return std::move(editor.messages);
}
