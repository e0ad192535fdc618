#include "layoutapp/choices/walls/StandardWallDraft.h"

#include <algorithm>

#include "building/walls/WallConstruction.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {
constexpr char OfFounders[] = "\n";  // no name of a wall
enum DraftText : int { NewName = 20037, LastWall = 20126, NameTaken = 20122, NoName = 20125 };
}  // namespace

StandardWallDraft::StandardWallDraft(const StandardWalls& library, int chosen) : library_(library) {
  if (library_.walls.IsEmpty()) library_.walls.AddCopy(WShearWall());
  for (const WShearWall* wall : library_.walls) former_.push_back({wall->name, GetConstruction(*wall)});
  Choose(chosen);
}

void StandardWallDraft::Choose(int wall) {
  chosen_ = std::clamp(wall, 0, library_.walls.GetSize() - 1);
}

std::string StandardWallDraft::FindFreeName() const {
  int number = 1;
  while (library_.Find(Format(LoadText(NewName), number)) != -1) ++number;
  return Format(LoadText(NewName), number);
}

void StandardWallDraft::Add(const WShearWall& model) {
  auto made = std::make_unique<WShearWall>();
  SetConstruction(*made, GetConstruction(model));
  made->name = FindFreeName();
  made->standardWall = model.standardWall == -1 || IsForBracedWalls() ? -1 : library_.walls.GetSize();
  library_.walls.Add(std::move(made));
  former_.push_back({"", GetConstruction(model)});
  chosen_ = library_.walls.GetSize() - 1;
}

void StandardWallDraft::AddFor(const std::vector<const WShearWall*>& walls, const WShearWall& model) {
  Add(model);
  SetInGroup(!IsForBracedWalls());
  former_.back().name = OfFounders;
  founders_.clear();
  for (const WShearWall* wall : walls) founders_.push_back({wall->level, wall->GetLowEnd(), wall->GetHighEnd()});
}

Refusal StandardWallDraft::Delete() {
  if (IsLast()) return LoadText(LastWall);
  library_.walls.RemoveObject(library_.walls[chosen_]);
  former_.erase(former_.begin() + chosen_);
  library_.NumberGroups();
  Choose(chosen_ - 1);
  return {};
}

Refusal StandardWallDraft::Rename(const std::string& name) {
  if (name.empty()) return LoadText(NoName);
  const int found = library_.Find(name);
  if (found != -1 && found != chosen_) return Format(LoadText(NameTaken), name);
  GetWall().name = name;
  return {};
}

void StandardWallDraft::SetInGroup(bool isGroup) {
  GetWall().standardWall = isGroup ? chosen_ : -1;
}

std::vector<int> StandardWallDraft::Follow(WWallArray& walls) const {
  const auto find = [&](const std::string& name) {
    const auto found = std::ranges::find(former_, name, &Former::name);
    return name.empty() || found == former_.end() ? -1 : static_cast<int>(found - former_.begin());
  };
  const int founded = find(OfFounders);
  std::vector<int> changed;
  for (int i = 0; i < walls.GetSize(); ++i) {
    WShearWall& wall = *walls[i];
    const auto isHere = [&](const Place& place) {
      return place.level == wall.level && place.low.IsEqualInPlan(wall.GetLowEnd()) &&
             place.high.IsEqualInPlan(wall.GetHighEnd());
    };
    const bool founds = founded != -1 && std::ranges::any_of(founders_, isHere) &&
                        IsSameDesign(GetConstruction(wall), former_[founded].construction);
    if (wall.standardWall == -1 && !founds) continue;
    const int now = founds ? founded : find(wall.standardWallName);
    const WShearWall* standard = now == -1 ? nullptr : library_.walls[now];
    const bool inGroup = standard && standard->standardWall != -1;
    wall.standardWall = inGroup ? now : -1;
    wall.standardWallName = inGroup ? standard->name : "";
    if (!inGroup || IsSameDesign(former_[now].construction, GetConstruction(*standard))) continue;
    SetConstruction(wall, GetConstruction(*standard));
    changed.push_back(i);
  }
  return changed;
}
