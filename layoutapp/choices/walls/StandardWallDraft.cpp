#include "layoutapp/choices/walls/StandardWallDraft.h"

#include <algorithm>

#include "building/walls/WallConstruction.h"
#include "common/edition/Program.h"
#include "common/settings/layout/BuildingDefaults.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/files/StandardWallsFile.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {
// Stands in the list of former names for the standard wall that was made from walls of the building, since it has no
// former name. No real wall can have this name.
constexpr char OfFounders[] = "\n";
enum DraftText : int { NewName = 20037, LastWall = 20126, NameTaken = 20122, NoName = 20125 };
}  // namespace

StandardWallDraft::StandardWallDraft(const StandardWalls& library, int chosen) : former_(library), library_(library) {
  if (library_.walls.IsEmpty()) library_.walls.AddCopy(WShearWall());
  for (int i = 0; i < library_.walls.GetSize(); ++i) formerNames_.push_back(library_.walls.GetAt(i)->name);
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
  formerNames_.emplace_back();
  chosen_ = library_.walls.GetSize() - 1;
}

void StandardWallDraft::AddFor(const std::vector<const WShearWall*>& walls, const WShearWall& model) {
  Add(model);
  SetInGroup(!IsForBracedWalls());
  formerNames_.back() = OfFounders;
  founders_.clear();
  for (const WShearWall* wall : walls) founders_.push_back({wall->level, wall->GetLowEnd(), wall->GetHighEnd()});
  founded_ = GetConstruction(model);
}

Refusal StandardWallDraft::Delete() {
  if (IsLast()) return LoadText(LastWall);
  library_.walls.RemoveObject(library_.walls[chosen_]);
  formerNames_.erase(formerNames_.begin() + chosen_);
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

void StandardWallDraft::TakeChangesOf(const StandardWalls& library) {
  for (WShearWall* former : former_.walls) {
    const WShearWall* now = library.walls[library.Find(former->name)];
    if (!now) continue;
    const int here = FindNow(former->name);
    if (here != -1 && IsSameDesign(GetConstruction(*library_.walls.GetAt(here)), GetConstruction(*former)))
      SetConstruction(*library_.walls.GetAt(here), GetConstruction(*now));
    SetConstruction(*former, GetConstruction(*now));
  }
}

int StandardWallDraft::FindNow(const std::string& formerName) const {
  const auto found = std::ranges::find(formerNames_, formerName);
  return formerName.empty() || found == formerNames_.end() ? -1 : static_cast<int>(found - formerNames_.begin());
}

int StandardWallDraft::FindNewGroup(const WShearWall& wall) const {
  for (int i = 0; i < library_.walls.GetSize(); ++i) {
    const WShearWall* former = former_.walls[former_.Find(formerNames_[i])];
    if (former && former->standardWall == -1 && library_.walls.GetAt(i)->standardWall != -1 &&
        IsSameDesign(GetConstruction(wall), GetConstruction(*former), IgnoreInDesign::EndStuds))
      return i;
  }
  return -1;
}

std::vector<int> StandardWallDraft::Follow(WWallArray& walls) const {
  std::vector<int> changed;
  for (int i = 0; i < walls.GetSize(); ++i) {
    WShearWall& wall = *walls.GetAt(i);
    const auto isHere = [&](const Place& place) {
      return place.level == wall.level && place.low.IsEqualInPlan(wall.GetLowEnd()) &&
             place.high.IsEqualInPlan(wall.GetHighEnd());
    };
    const bool founds = std::ranges::any_of(founders_, isHere) && IsSameDesign(GetConstruction(wall), founded_);
    const int joined = wall.standardWall == -1 && !founds ? FindNewGroup(wall) : -1;
    if (wall.standardWall == -1 && !founds && joined == -1) continue;
    const int now = joined != -1 ? joined : FindNow(founds ? OfFounders : wall.standardWallName);
    const WShearWall* standard = now == -1 ? nullptr : library_.walls[now];
    const bool inGroup = standard && standard->standardWall != -1;
    wall.standardWall = inGroup ? now : -1;
    wall.standardWallName = inGroup ? standard->name : "";
    if (!inGroup) continue;
    const WShearWall* former = former_.walls[former_.Find(formerNames_[now])];
    if (IsSameDesign(GetConstruction(former ? *former : wall), GetConstruction(*standard))) continue;
    SetConstruction(wall, GetConstruction(*standard));
    changed.push_back(i);
  }
  return changed;
}

std::vector<StandardWallDraft::Unchanged> StandardWallDraft::FindUnchanged(const WWallArray& walls) const {
  std::vector<Unchanged> found;
  for (const WShearWall* former : former_.walls) {
    const WShearWall* now = library_.walls[FindNow(former->name)];
    if (!now || IsSameDesign(GetConstruction(*former), GetConstruction(*now))) continue;
    const auto count = std::ranges::count_if(walls, [&](const WShearWall* wall) {
      return wall->standardWall == -1 &&
             IsSameDesign(GetConstruction(*wall), GetConstruction(*former), IgnoreInDesign::EndStuds);
    });
    if (count > 0) found.push_back({now->name, static_cast<int>(count)});
  }
  return found;
}

void StandardWallDraft::Follow(BuildingDefaults& defaults) const {
  const WallModels models = MakeWallModels(former_, defaults);
  for (const auto& [name, model] : {std::pair(&defaults.standardWalls[0], &models.exterior),
                                    std::pair(&defaults.standardWalls[1], &models.interior)})
    if (const int now = FindNow(model->name); now != -1 && library_.walls.GetAt(now)->name != model->name)
      *name = library_.walls.GetAt(now)->name;
  if (const int now = FindNow(defaults.topStoreyWall); now != -1)
    defaults.topStoreyWall = library_.walls.GetAt(now)->name;
}
