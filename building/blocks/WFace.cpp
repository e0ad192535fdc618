#include "building/blocks/WFace.h"

#include <algorithm>

#include "common/loads/WGeneratedLoad.h"
#include "common/units/Tolerances.h"
#include "platform/core/Archive.h"

WFace::WFace(int index, int storey)
    : WLine(index % 2 == 0 ? WLineOrientation::ConstantY : WLineOrientation::ConstantX),
      index_(index),
      storey_(storey) {}

WFace::WFace(const WFace& other) : WLine() {
  *this = other;
}

WFace& WFace::operator=(const WFace& other) {
  if (this == &other) return *this;
  WLine::operator=(other);
  loads = other.loads;
  index_ = other.index_;
  storey_ = other.storey_;
  isOpen_ = other.isOpen_;
  walls_.clear();
  return *this;
}

namespace {

std::vector<const WShearWall*> FindWalls(const WWallArray& walls, int level, WLineOrientation orientation) {
  std::vector<const WShearWall*> found;
  for (const WShearWall* wall : walls) {
    if (wall->level == level && wall->GetOrientation() == orientation) found.push_back(wall);
  }
  std::stable_sort(found.begin(), found.end(), [](const WShearWall* a, const WShearWall* b) {
    return a->GetPlaneCoordinate() < b->GetPlaneCoordinate();
  });
  return found;
}

}  // namespace

int WFace::BuildFromWalls(const WWallArray& buildingWalls) {
  const WLineOrientation along = index_ % 2 == 0 ? WLineOrientation::ConstantY : WLineOrientation::ConstantX;
  const WLineOrientation across = index_ % 2 == 0 ? WLineOrientation::ConstantX : WLineOrientation::ConstantY;
  SetOrientation(along);
  walls_.clear();
  const auto parallel = FindWalls(buildingWalls, storey_, along);
  if (parallel.empty()) return -1;
  SetConstant((IsOuterHigh() ? parallel.back() : parallel.front())->GetPlaneCoordinate());
  isOpen_ = false;
  for (const WShearWall* wall : parallel) {
    if (!wall->IsInterior() && static_cast<int>(wall->faceIndex) == index_) walls_.push_back(wall);
  }
  const auto crossing = FindWalls(buildingWalls, storey_, across);
  if (!crossing.empty()) {
    SetStart(crossing.front()->GetPlaneCoordinate());
    SetEnd(crossing.back()->GetPlaneCoordinate());
  }
  return static_cast<int>(walls_.size());
}

void WFace::UpdateFromWalls() {
  if (walls_.empty()) return;
  const auto range = [&](auto get) {
    const auto [low, high] =
        std::minmax_element(walls_.begin(), walls_.end(), [&](auto* a, auto* b) { return get(*a) < get(*b); });
    return std::pair(get(**low), get(**high));
  };
  const auto planes = range([](const WShearWall& wall) { return wall.GetPlaneCoordinate(); });
  SetConstant(IsOuterHigh() ? planes.second : planes.first);
  isOpen_ = false;
  SetStart(range([](const WShearWall& wall) { return wall.GetStart(); }).first);
  SetEnd(range([](const WShearWall& wall) { return wall.GetEnd(); }).second);
}

void WFace::AddWall(const WShearWall& wall) {
  if (std::find(walls_.begin(), walls_.end(), &wall) == walls_.end()) walls_.push_back(&wall);
  UpdateFromWalls();
}

bool WFace::RemoveWall(const WShearWall& wall) {
  if (std::erase(walls_, &wall) == 0) return false;
  UpdateFromWalls();
  return true;
}

const WShearWall* WFace::FindWallAt(float position, float coordinate) const {
  const WShearWall* nearest = nullptr;
  const auto distance = [&](const WShearWall& wall) { return std::abs(wall.GetPlaneCoordinate() - coordinate); };
  for (const WShearWall* wall : walls_) {
    const float start = wall->GetStart(), end = wall->GetEnd();
    const bool covers = (start <= position && position <= end) || AreEqual(start, position) || AreEqual(end, position);
    if (covers && (!nearest || distance(*wall) < distance(*nearest))) nearest = wall;
  }
  return nearest;
}

namespace {

void SerializeGeneratedLoads(CArchive& archive, WLoadArray& loads) {
  const auto isGenerated = [](const WLoad& load) { return load.IsKindOf(WGeneratedLoad::Class()); };
  int count = static_cast<int>(loads.MatchIndices(isGenerated).size());
  archive& count;
  if (archive.IsStoring()) {
    for (WLoad* load : loads) {
      if (isGenerated(*load)) archive.WriteObject(load);
    }
    return;
  }
  for (int i = 0; i < count; ++i) {
    std::unique_ptr<CObject> read;
    archive.ReadObject(WLoad::Class(), read);
    if (!read) throw ArchiveError(ArchiveError::Cause::BadValue, "A generated load in the file is missing.");
    loads.Add(std::unique_ptr<WLoad>(dynamic_cast<WLoad*>(read.release())));
  }
}

}  // namespace

void WFace::SerializeLoads(CArchive& archive) {
  for (WLoadArray* stored : {&loads.front(), &loads.back()}) SerializeGeneratedLoads(archive, *stored);
}
