#include "layoutapp/run/Remedy.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <map>
#include <set>

#include "building/blocks/BlockContacts.h"
#include "building/design/DesignBuilding.h"
#include "building/lateral/FindingCode.h"
#include "building/lines/LineQueries.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/ProjectProducts.h"
#include "building/structure/Restraints.h"
#include "building/structure/UpdateShearLines.h"
#include "building/walls/EndStuds.h"
#include "common/edition/LayoutFeatures.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/files/LayoutWorkspace.h"
#include "layoutapp/run/AddedWalls.h"
#include "layoutapp/run/LayoutRun.h"
#include "layoutapp/run/NewLoads.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// Changes that are tried for the walls of some levels.
struct Remedy {
  const WHolddown* holddown = nullptr;  // the hold-down that is tried; null: studs and hold-downs stay as they are
  int endStuds = 2;
  bool bothSides = false;
  bool opensNails = false;  // true: the design chooses the nail spacing at panel edges
  std::set<int> levels = {};
  // The share by which openings get narrower, in the walls whose names are in `walls`.
  float narrower = 0;
  std::set<std::string> walls = {};
};

// True if the wall form offers hold-downs for the wall.
bool IsHeld(const WShearWall& wall) {
  return wall.IsShearWall() && !wall.IsProprietary() && wall.ends[0].restraint == EndRestraint::Holddown;
}

// True if the end already has this hold-down. Then the advice doesn't mention it, and
// everything that was entered with it stays.
bool HasHolddown(const WStructure& structure, const WOpeningSide& end, const WHolddown& holddown) {
  const WHolddown* own = FindHolddown(structure, end.holddown);
  return own && own->name == holddown.name;
}

// True if there are wood panels on the side that the wall form shows first.
bool HasPanels(const WShearWall& wall) {
  return wall.IsShearWall() && !wall.IsProprietary() && wall.sides[0].sheathing.IsWoodPanel();
}
bool HasEnteredNails(const WShearWall& wall) {
  return HasPanels(wall) && wall.sides[0].fastening.edgeSpacing > 0;
}

void OpenNails(WShearWall& wall) {
  const bool alike = wall.sides[0] == wall.sides[1];
  wall.sides[0].fastening.edgeSpacing = 0;
  if (alike) wall.sides[1] = wall.sides[0];
}

// Returns the width that an opening can get. A door stays as it is, unless it is wide enough for a
// car afterwards: then it is a garage door or a wall of glass.
float GetNarrowerWidth(const WShearWall& wall, const WOpening& opening, float narrower) {
  const float least =
      IsUSA() ? ToInternalLength(8, Imperial, Scale::Foot) : ToInternalLength(2.4f, Metric, Scale::Metre);
  const float width = opening.GetSpan() * (1 - narrower);
  const bool isDoor = AreEqual(opening.GetBottomOffset(wall), 0);
  return isDoor && width < least - DefaultTolerance ? opening.GetSpan() : width;
}

WStructure Build(const WStructure& structure, const Remedy& remedy) {
  WStructure built = structure;
  const int id = remedy.holddown ? AdoptProduct(built.holddowns, *remedy.holddown) : 0;
  for (WShearWall* wall : built.walls) {
    if (!remedy.levels.contains(wall->level)) continue;
    if (remedy.opensNails && HasEnteredNails(*wall)) OpenNails(*wall);
    if (!IsHeld(*wall)) continue;
    for (const size_t end : {0u, 1u}) {
      if (!remedy.holddown) break;
      if (!HasHolddown(built, wall->ends[end], *remedy.holddown)) {
        wall->ends[end].holddown = id;
        wall->ends[end].attachmentCode = GetAttachmentCode(built, id, wall->level);
      }
      SetEndStuds(*wall, end, remedy.endStuds);
    }
    wall->SetOpeningsFollowHolddowns(wall->openingsFollowHolddowns);
    const size_t sheathed = wall->sides[0].HasSheathing() ? 0 : 1;
    if (remedy.bothSides) wall->sides[1 - sheathed] = wall->sides[sheathed];
    if (!remedy.walls.contains(wall->GetBaseName())) continue;
    for (int opening = 0; opening < std::ssize(wall->openings); ++opening)
      wall->ChangeOpening(opening, WOpeningDimension::Width,
                          GetNarrowerWidth(*wall, wall->openings[opening], remedy.narrower));
  }
  return built;
}

// True if the changes that are tried can help against all failures of this design.
bool MayHelp(const BuildingDesignResults& failed) {
  using enum FindingCode;
  constexpr std::array helped{
      WallFailed,     WallBrittle, WallStandsFree, HolddownFailed,         HolddownUnchecked,     CompressionFailed,
      EndStudsFailed, DriftFailed, WeakStorey,     OvercapacityOutOfRange, IrregularityForbidden, StoreyLeans,
      StoreyTopples};
  return std::ranges::all_of(failed.findings, [&](const RunFinding& finding) {
    return finding.severity != RunFinding::Severity::Failure || std::ranges::find(helped, finding.code) != helped.end();
  });
}

// Returns the best hold-down for the studs of the wall. Hold-downs that compensate for shrinkage come
// first, since shrinkage often governs drift.
const WHolddown* FindBest(const HolddownProducts& products, const WShearWall& wall, int endStuds) {
  const WHolddown* best = nullptr;
  std::pair<bool, float> most{false, 0.0f};
  for (const WHolddown& product : products.holddowns) {
    const WHolddown::Choice onPost = product.FindDisplacement(wall.GetStudDepth(), wall.GetStudPackWidth(endStuds),
                                                              DisplacementKind::Allowable, true);
    const std::pair<bool, float> value{product.compensatesShrinkage, onPost.capacity};
    if (!onPost.row || onPost.deeperPost || value <= most) continue;
    most = value;
    best = &product;
  }
  return best;
}

// True if these walls have different materials on one level, on the side that the wall form shows first. Then the
// form offers no common nail spacing for them.
bool AreSheathedUnlike(const WStructure& structure, const std::set<int>& levels, bool (*fits)(const WShearWall&)) {
  std::map<int, std::set<SheathingMaterial>> materials;
  for (const WShearWall* wall : structure.walls)
    if (levels.contains(wall->level) && fits(*wall)) materials[wall->level].insert(wall->sides[0].sheathing.material);
  return std::ranges::any_of(materials, [](const auto& level) { return level.second.size() > 1; });
}

// Describes how to enter the nail spacing if the walls aren't all sheathed with the same panels.
// `others`: text about what to enter first.
std::string DescribeNailsOfPanels(const Remedy& remedy, const WStructure& structure, const std::string& levels,
                                  const std::string& others) {
  constexpr int PanelsAlone = 64988, PanelsToo = 64989, Nails = 64885;
  const bool inTurn = AreSheathedUnlike(structure, remedy.levels, HasPanels);
  const char* order = inTurn ? " (separately for each kind of panel)" : "";
  return others.empty() ? FormatNumbered(LoadText(PanelsAlone), levels, LoadText(Nails), order)
                        : others + " " + FormatNumbered(LoadText(PanelsToo), LoadText(Nails), order);
}

// Describes which openings get narrower. `text`: number of the text for it.
std::string DescribeOpenings(const Remedy& remedy, const WStructure& structure, int text) {
  constexpr int Doors = 64730;
  float widestDoor = 0;  // of the doors that stay as they are
  for (const WShearWall* wall : structure.walls)
    if (remedy.walls.contains(wall->GetBaseName()))
      for (const WOpening& opening : wall->openings)
        if (GetNarrowerWidth(*wall, opening, remedy.narrower) == opening.GetSpan())
          widestDoor = std::max(widestDoor, opening.GetSpan());
  const std::vector<std::string> walls(remedy.walls.begin(), remedy.walls.end());
  const std::string openings =
      Format(LoadText(text), JoinInSentence(walls), static_cast<int>(std::lround(100 * remedy.narrower)));
  return widestDoor > 0 ? openings + " " + Format(LoadText(Doors), FormatLength(widestDoor, {.label = true}))
                        : openings;
}

std::string Describe(const Remedy& remedy, const WStructure& structure) {
  constexpr int Text = 64890, TextBesideOthers = 64887, Studs = 64891, Holddown = 64892, BothSides = 64893,
                Nails = 64885, Openings = 64894, OpeningsAlone = 64889;
  if (!remedy.holddown && !remedy.opensNails) return DescribeOpenings(remedy, structure, OpeningsAlone);
  std::vector<std::string> levels, entries;
  for (const int level : remedy.levels) levels.push_back(std::to_string(level));
  const auto lacks = [&](auto isOther) {
    return std::ranges::any_of(structure.walls, [&](const WShearWall* wall) {
      return IsHeld(*wall) && remedy.levels.contains(wall->level) && std::ranges::any_of(wall->ends, isOther);
    });
  };
  const bool hasNails = remedy.opensNails && std::ranges::any_of(structure.walls, [&](const WShearWall* wall) {
                          return remedy.levels.contains(wall->level) && HasEnteredNails(*wall);
                        });
  const bool ofPanels = hasNails && AreSheathedUnlike(structure, remedy.levels,
                                                      [](const WShearWall& wall) { return !wall.IsProprietary(); });
  if (hasNails && !ofPanels) entries.push_back(LoadText(Nails));
  if (remedy.holddown && lacks([&](const WOpeningSide& end) { return end.endStuds != remedy.endStuds; }))
    entries.push_back(Format(LoadText(Studs), remedy.endStuds));
  if (remedy.holddown && lacks([&](const WOpeningSide& end) { return !HasHolddown(structure, end, *remedy.holddown); }))
    entries.push_back(Format(LoadText(Holddown), remedy.holddown->name));
  if (remedy.bothSides) entries.push_back(LoadText(BothSides));
  // If walls without studs and hold-downs are selected too, the form offers neither for the other walls.
  const bool besideOthers = std::ranges::any_of(structure.walls, [&](const WShearWall* wall) {
    return wall->IsProprietary() && remedy.levels.contains(wall->level);
  });
  std::string text = entries.empty() ? ""
                                     : FormatNumbered(LoadText(besideOthers ? TextBesideOthers : Text),
                                                      JoinInSentence(levels), JoinInSentence(entries));
  if (ofPanels) text = DescribeNailsOfPanels(remedy, structure, JoinInSentence(levels), text);
  return remedy.walls.empty() ? text : text + " " + DescribeOpenings(remedy, structure, Openings);
}

// Returns the names of walls with openings that can get narrower: of all such walls if `anywhere`,
// otherwise of those on lines where something fails.
std::set<std::string> NameWalls(const BuildingDesignResults& failed, const WStructure& structure, float narrower,
                                bool anywhere) {
  std::set<std::string> names;
  for (int wall = 0; wall < structure.walls.GetSize(); ++wall) {
    const int line = FindLineOfWall(structure.lines, wall);
    const auto isHere = [&](const RunFinding& finding) {
      return finding.severity == RunFinding::Severity::Failure && line >= 0 && finding.line == line;
    };
    const WShearWall& own = *structure.walls.GetAt(wall);
    const auto canChange = [&](const WOpening& opening) {
      return GetNarrowerWidth(own, opening, narrower) < opening.GetSpan();
    };
    if (std::ranges::any_of(own.openings, canChange) && (anywhere || std::ranges::any_of(failed.findings, isHere)))
      names.insert(own.GetBaseName());
  }
  return names;
}

// True if the line has only interior walls of gypsum board, as new interior walls in the US are. The user
// may not have meant them to resist anything.
bool HasPartitionsAlone(const WStructure& structure, const RunFinding& finding) {
  const std::vector<int> walls = GetShearWalls(structure.lines[finding.line], structure.walls, finding.level);
  return !walls.empty() && std::ranges::all_of(walls, [&](int index) {
    const WShearWall& wall = *structure.walls.GetAt(index);
    return wall.IsInterior() && !wall.IsProprietary() &&
           std::ranges::none_of(wall.sides, [](const SheathingSide& side) { return side.sheathing.IsWoodPanel(); });
  });
}

// Returns the lines on which partitions alone are too weak, as indices.
std::set<int> FindWeakPartitions(const WStructure& structure, const BuildingDesignResults& failed) {
  std::set<int> lines;
  for (const RunFinding& finding : failed.findings)
    if (finding.code == FindingCode::WallFailed && finding.severity == RunFinding::Severity::Failure &&
        finding.line >= 0 && HasPartitionsAlone(structure, finding))
      lines.insert(finding.line);
  return lines;
}

// Gives a wall the panels and nails that it gets if the user chooses wood panels as its material.
void GiveWoodPanels(WShearWall& wall) {
  constexpr int exterior = 0;
  const SheathingSide former = wall.sides[0];
  SheathingSide& panels = wall.sides[0] = SheathingSide(exterior, 0, /*powerDriven=*/false);
  if (IsUSA()) panels.sheathing.material = SheathingMaterial::StructuralSheathing;
  panels.fastening.kind = FastenerKind::CommonNail;
  panels.fastening.size = INailing::UnknownSize;
  panels.fastening.blocked = former.fastening.blocked;
  if (wall.sides[1] == former) wall.sides[1] = panels;
}

void MakePartition(WShearWall& wall) {
  wall.StopResisting();
}

// Tries changes one after the other.
class Trials {
 public:
  Trials(const LayoutContent& content, const BuildingDesignResults& failed, WProgress& progress)
      : structure_(content.structure), input_(MakeDesignInput(content, RunExtent::Design)), progress_(progress) {
    for (int level = 1; level <= structure_.GetLevelCount(); ++level) all_.insert(level);
    for (const RunFinding& finding : failed.findings)
      if (finding.severity == RunFinding::Severity::Failure && finding.level > 0) failing_.insert(finding.level);
  }

  // Returns advice on partitions that are too weak. `lines`: the indices of their lines. If the building doesn't pass
  // with better partitions alone, the other trials start with wood panels on the partitions, and `suffices` is false.
  std::string ChangePartitions(const std::set<int>& lines, bool& suffices) {
    constexpr int Panels = 64886, TriedPanels = 64731, TriedPartitions = 64732, TriedBoth = 64733;
    std::vector<std::string> names;
    for (const int line : lines) names.push_back(structure_.lines[line].name);
    const auto change = [&](const auto& changeWall) {
      WStructure changed = structure_;
      for (const int line : lines)
        for (const int wall : structure_.lines[line].walls)
          if (changed.walls[wall]->IsInterior() && changed.walls[wall]->IsShearWall()) changeWall(*changed.walls[wall]);
      UpdateShearLines(changed, input_.settings.design);
      return changed;
    };
    const auto passes = [&](const WStructure& changed) { return DesignBuilding(changed, input_, progress_).passed; };
    const bool mayBePartitions = std::ranges::all_of(lines, [&](int line) {
      return std::ranges::all_of(structure_.lines[line].walls,
                                 [&](int wall) { return MayBePartition(structure_, *structure_.walls[wall]); });
    });
    const WStructure withPanels = change(GiveWoodPanels);
    const bool byPanels = passes(withPanels), byPartitions = mayBePartitions && passes(change(MakePartition));
    suffices = byPanels || byPartitions;
    if (!suffices) structure_ = withPanels;
    return Format(LoadText(byPanels && byPartitions ? TriedBoth
                           : byPanels               ? TriedPanels
                           : byPartitions           ? TriedPartitions
                                                    : Panels),
                  JoinInSentence(names));
  }

  // Returns advice on the lightest change with which the building passes, or an empty text. Tries the strongest change
  // first: if that isn't enough, the others rarely are. `mostStuds`: a change that is only tried if fewer end studs are
  // too weak, since each stud shortens the lever arm of short walls.
  std::string Run(std::vector<Remedy> remedies, Remedy mostStuds) {
    if (remedies.empty()) return {};
    Remedy strongest = remedies.back(), sheathed = strongest;
    sheathed.bothSides = true;
    bool suffices = Passes(sheathed, all_);
    if (!suffices && mostStuds.holddown && HasFinding(last_.findings, FindingCode::EndStudsFailed)) {
      const Remedy alone = mostStuds;
      mostStuds.opensNails = strongest.opensNails;
      Remedy most = mostStuds;
      most.bothSides = true;
      suffices = Passes(mostStuds, all_) || Passes(most, all_);
      if (suffices) remedies = {alone, mostStuds}, sheathed = most;
    }
    strongest_ = last_;
    suffices = suffices || Passes(strongest, all_);
    onOneSide_ = last_;
    remedies.push_back(sheathed);
    tried_ = remedies;
    // More end studs shorten the lever arm of a wall, so closer nails alone may do what all changes together don't.
    if (!suffices && remedies.front().opensNails && Passes(remedies.front(), all_))
      return Describe(remedies.front(), structure_);
    if (!suffices) return {};
    for (Remedy& remedy : remedies)
      if ((!failing_.empty() && failing_ != all_ && Passes(remedy, failing_)) || Passes(remedy, all_))
        return Describe(remedy, structure_);
    return {};
  }

  // Tries narrower openings after Run has found no advice, since the walls between them may be too short. With wider
  // walls, a weaker hold-down or fewer end studs may be enough, or no other change is needed. `quickly`: gives up if
  // the narrowest openings in all walls aren't enough, though those in a few walls might be.
  std::string NarrowOpenings(bool quickly) {
    std::vector<Remedy> remedies = tried_;
    remedies.insert(remedies.begin(), Remedy());
    const auto suffices = [&](float share, const std::set<std::string>& walls) {
      for (Remedy& remedy : remedies) remedy.narrower = share, remedy.walls = walls;
      return !walls.empty() && Passes(remedies.back(), all_);
    };
    constexpr float most = 0.5f;
    if (quickly && !suffices(most, NameWalls(onOneSide_, structure_, most, /*anywhere=*/true))) return {};
    for (const float share : {most / 2, most}) {
      std::set<std::string> walls = NameWalls(onOneSide_, structure_, share, /*anywhere=*/false);
      bool passes = suffices(share, walls);
      for (size_t before = 0; !passes && walls.size() > before;) {
        before = walls.size();
        walls.merge(NameWalls(last_, structure_, share, /*anywhere=*/false));
        passes = walls.size() > before && suffices(share, walls);
      }
      if (!passes && !suffices(share, NameWalls(onOneSide_, structure_, share, /*anywhere=*/true))) continue;
      for (Remedy& remedy : remedies)
        if (Passes(remedy, all_)) return Describe(remedy, structure_);
    }
    return {};
  }

  // True if the building passes without a change.
  bool PassesUnchanged() {
    Remedy none;
    return Passes(none, all_);
  }
  // Returns the design with the strongest change that Run has tried on all walls, without narrower openings.
  const BuildingDesignResults& GetStrongest() const { return strongest_; }
  const WStructure& GetStructure() const { return structure_; }

 private:
  bool Passes(Remedy& remedy, const std::set<int>& levels) {
    remedy.levels = levels;
    last_ = DesignBuilding(Build(structure_, remedy), input_, progress_);
    return last_.passed;
  }

  WStructure structure_;
  const DesignInput input_;
  WProgress& progress_;
  std::set<int> all_, failing_;  // `all_`: all levels; `failing_`: levels where something fails
  std::vector<Remedy> tried_;    // the changes that Run has tried, the strongest at the end
  // Designs with the strongest change on all walls: `strongest_` with sheathing on both sides, `onOneSide_` without.
  BuildingDesignResults last_, strongest_, onOneSide_;
};

// Returns advice about lines whose walls are too few or too short. It is empty if anything else fails too.
std::string AdviseOnWeakLines(const BuildingDesignResults& failed) {
  constexpr int MoreWalls = 64888;
  using enum FindingCode;
  constexpr std::array ofWalls{WallFailed,        WallBrittle,    HolddownFailed, HolddownMissing,
                               CompressionFailed, EndStudsFailed, DriftFailed};
  std::vector<std::string> names;
  for (const RunFinding& finding : failed.findings) {
    if (finding.severity != RunFinding::Severity::Failure) continue;
    if (finding.line < 0 || finding.detail == FindingDetail::OpenEnd ||
        std::ranges::find(ofWalls, finding.code) == ofWalls.end())
      return {};
    const std::string& name = failed.structure->lines[finding.line].name;
    if (std::ranges::find(names, name) == names.end()) names.push_back(name);
  }
  return names.empty() ? "" : Format(LoadText(MoreWalls), JoinInSentence(names));
}

// Tries more shear walls inside the building, together with the other changes. Returns advice on the fewest walls with
// which the building passes, or an empty text. `failed`: the design without any change; `strongest`: with the other
// changes alone.
std::string TryMoreWalls(const LayoutContent& content, const BuildingDesignResults& failed,
                         const BuildingDesignResults& strongest, const WShearWall& model,
                         const std::vector<Remedy>& remedies, const Remedy& mostStuds, WProgress& progress) {
  constexpr int ThenPasses = 64751, mostWalls = 4;
  AddedWalls added(content, model);
  struct Building {
    std::string addedWalls;
    Trials trials;
  };
  std::deque<Building> buildings;
  const auto join = [](const Building& building, const std::string& others) {
    return building.addedWalls + " " + LoadText(LayoutText::AnotherChange) + " " + others;
  };
  for (int walls = 1; walls <= mostWalls; ++walls) {
    // Some failures, such as P-delta, name no line: then the new wall stands next to the lines that failed at first.
    if (!added.AddFor(buildings.empty() ? strongest : buildings.back().trials.GetStrongest()) && !added.AddFor(failed))
      break;
    const std::optional<LayoutContent> built = added.Build();
    if (!built) break;
    Building& building = buildings.emplace_back(Building{added.Describe(), Trials(*built, failed, progress)});
    const std::string others = building.trials.Run(remedies, mostStuds);
    if (others.empty()) continue;
    return building.trials.PassesUnchanged() ? building.addedWalls + " " + LoadText(ThenPasses)
                                             : join(building, others);
  }
  for (Building& building : buildings)
    if (const std::string others = building.trials.NarrowOpenings(/*quickly=*/true); !others.empty())
      return join(building, others);
  return {};
}

}  // namespace

std::string FindMissingWall(const WStructure& structure, const BuildingDesignResults& failed) {
  constexpr int WallMissing = 64993;
  constexpr float half = 0.5f;
  for (const RunFinding& finding : failed.findings) {
    if (finding.severity != RunFinding::Severity::Failure || finding.level < 1 || finding.line < 0 ||
        finding.line >= std::ssize(structure.lines))
      continue;
    const WShearLine& line = structure.lines[finding.line];
    for (const BlockContact& contact : FindBlockContacts(structure.blocks, finding.level))
      if (line.GetOrientation() == contact.GetOrientation() && contact.IsIn(line.GetConstant(), line.farCoordinate) &&
          contact.GetWalledShare(structure.walls, finding.level) < half)
        return FormatNumbered(LoadText(WallMissing), contact.first->name, contact.second->name, line.name);
  }
  return {};
}

namespace {

// US: true if SDS was limited as for a regular building when loads were generated, but the building is irregular in
// torsion: then the seismic loads are too small.
bool NeedsTorsionForLoads(const BuildingDesignResults& failed) {
  return std::ranges::any_of(failed.findings, [](const RunFinding& finding) {
    return finding.code == FindingCode::ShortPeriodLimitLost && finding.detail == FindingDetail::None;
  });
}

std::string TryTorsionForLoads(const LayoutContent& content, const LayoutWorkspace& workspace, WProgress& progress);

// Returns advice on other walls, or an empty text.
std::string TryOtherWalls(const LayoutContent& content, const BuildingDesignResults& failed,
                          const LayoutWorkspace& workspace, WProgress& progress) {
  const HolddownProducts& products = workspace.GetProducts();
  constexpr int mostStuds = 5;  // greatest number of end studs that the wall form offers for short walls
  const WWallArray& walls = content.structure.walls;
  if (!GetLayoutFeatures().holddowns) return {};
  if (NeedsTorsionForLoads(failed)) return TryTorsionForLoads(content, workspace, progress);
  if (!MayHelp(failed)) return {};
  const auto held = std::ranges::find_if(walls, [](const WShearWall* wall) { return IsHeld(*wall); });
  if (held == walls.end()) return {};
  const int studs = (*held)->ends[0].endStuds;
  std::vector<Remedy> remedies;
  for (int more = 0; more <= 2; ++more)
    if (const WHolddown* best = FindBest(products, **held, studs + more)) remedies.push_back({best, studs + more});
  if (std::ranges::any_of(walls, [](const WShearWall* wall) { return HasEnteredNails(*wall); })) {
    for (size_t holddowns = remedies.size(), each = 0; each < holddowns; ++each) {
      remedies.push_back(remedies[each]);
      remedies.back().opensNails = true;
    }
    remedies.insert(remedies.begin(), {.opensNails = true});
  }
  Trials trials(content, failed, progress);
  std::string partitions;
  if (const std::set<int> lines = FindWeakPartitions(content.structure, failed); !lines.empty()) {
    bool suffices = false;
    partitions = trials.ChangePartitions(lines, suffices);
    if (suffices) return partitions;
  }
  const Remedy withMostStuds{FindBest(products, **held, mostStuds), mostStuds};
  std::string others = trials.Run(remedies, withMostStuds);
  if (others.empty()) others = trials.NarrowOpenings(/*quickly=*/false);
  LayoutContent now = content;
  now.structure = trials.GetStructure();
  if (others.empty() && NeedsTorsionForLoads(trials.GetStrongest()))
    others = TryTorsionForLoads(now, workspace, progress);
  if (others.empty()) {
    WShearWall model = workspace.MakeWallModels(content).interior;
    if (!HasPanels(model)) GiveWoodPanels(model);
    others = TryMoreWalls(now, failed, trials.GetStrongest(), model, remedies, withMostStuds, progress);
  }
  if (others.empty()) others = AdviseOnWeakLines(trials.GetStrongest());
  if (partitions.empty() || others.empty()) return partitions + others;
  return partitions + " " + LoadText(LayoutText::AnotherChange) + " " + others;
}

// US: enters the torsional irregularity for the site, with new loads, and returns advice on what else the building
// then needs. Returns an empty text if the building doesn't pass.
std::string TryTorsionForLoads(const LayoutContent& content, const LayoutWorkspace& workspace, WProgress& progress) {
  constexpr int TickTorsion = 64752, ThenPasses = 64751;
  LayoutContent changed = content;
  WSeismicData& site = changed.structure.site.seismic;
  site.torsionByProgram = false;
  for (const int direction : {0, 1}) site.SetIrregularity(SiteIrregularity::Torsional, direction, true);
  if (!RenewLoads(changed)) return {};
  const BuildingDesignResults results =
      DesignBuilding(changed.structure, MakeDesignInput(changed, RunExtent::Design), progress);
  if (results.passed) return LoadText(TickTorsion) + " " + LoadText(ThenPasses);
  const std::string others = NeedsTorsionForLoads(results) ? "" : TryOtherWalls(changed, results, workspace, progress);
  return others.empty() ? "" : LoadText(TickTorsion) + " " + LoadText(LayoutText::AnotherChange) + " " + others;
}

// Walls with an offset of up to 4 ft may form one shear line.
float GetGreatestOffset() {
  return ToInternalLength(4, Imperial, Scale::Foot);
}

// True if a check fails on a shear line that has another one up to 4 ft beside it. So it is in a house with a
// garage that is set back a little: then the front of the garage gets the force on the front of the house, too.
bool HasLineBeside(const WStructure& structure, const BuildingDesignResults& failed) {
  return std::ranges::any_of(failed.findings, [&](const RunFinding& finding) {
    if (finding.severity != RunFinding::Severity::Failure || finding.level < 1 || finding.line < 0) return false;
    const WShearLine& own = structure.lines[finding.line];
    return std::ranges::any_of(structure.lines, [&](const WShearLine& other) {
      return &other != &own && other.GetOrientation() == own.GetOrientation() &&
             std::abs(other.GetConstant() - own.GetConstant()) <= GetGreatestOffset() &&
             HasShearWall(other, structure.walls, finding.level);
    });
  });
}

// Returns advice to let walls with a small offset form one shear line, or an empty text if the building doesn't pass
// with that.
std::string TryJoinedLines(const LayoutContent& content, WProgress& progress) {
  constexpr int Text = 64737, JoinLines = 64738;
  WStructure structure = content.structure;
  DesignInput input = MakeDesignInput(content, RunExtent::Design);
  input.settings.design.lineTolerance = GetGreatestOffset();
  UpdateShearLines(structure, input.settings.design);
  return DesignBuilding(structure, input, progress).passed ? Format(LoadText(Text), LoadText(JoinLines)) : "";
}

}  // namespace

std::string FindRemedy(const LayoutContent& content, const BuildingDesignResults& failed,
                       const LayoutWorkspace& workspace, WProgress& progress) {
  const WStructure& structure = content.structure;
  if (structure.walls.GetSize() > MostWallsToTry) return {};
  const bool mayJoin = content.settings.design.lineTolerance < GetGreatestOffset() && HasLineBeside(structure, failed);
  const std::string advice = mayJoin ? TryJoinedLines(content, progress) : "";
  return advice.empty() ? TryOtherWalls(content, failed, workspace, progress) : advice;
}
