#include "layoutapp/run/Remedy.h"

#include <algorithm>
#include <cmath>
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
#include "layoutapp/run/LayoutRun.h"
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
  const float least = ToInternalLength(8, Imperial, Scale::Foot), width = opening.GetSpan() * (1 - narrower);
  const bool isDoor = AreEqual(opening.GetBottomOffset(wall), 0);
  return isDoor && width < least ? opening.GetSpan() : width;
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
  Trials(const LayoutContent& content, const BuildingDesignResults& failed)
      : structure_(content.structure), input_(MakeDesignInput(content, RunExtent::Design)) {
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
    const auto passes = [&](const WStructure& changed) {
      WProgress nobodyWatches;
      return DesignBuilding(changed, input_, nobodyWatches).passed;
    };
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

  // Returns advice on the lightest change with which the building passes, or else advice on openings or weak lines, if
  // there is any. Tries the strongest change first: if that isn't enough, the others rarely are. `mostStuds`: a change
  // that is only tried if fewer end studs are too weak, since each stud shortens the lever arm of short walls.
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
    const std::string moreWalls = AdviseOnWeakLines();
    suffices = suffices || Passes(strongest, all_);
    remedies.push_back(sheathed);
    if (!suffices) {
      const std::string openings = NarrowOpenings(remedies);
      return openings.empty() ? moreWalls : openings;
    }
    for (Remedy& remedy : remedies)
      if ((!failing_.empty() && failing_ != all_ && Passes(remedy, failing_)) || Passes(remedy, all_))
        return Describe(remedy, structure_);
    return {};
  }

 private:
  bool Passes(Remedy& remedy, const std::set<int>& levels) {
    remedy.levels = levels;
    WProgress nobodyWatches;
    last_ = DesignBuilding(Build(structure_, remedy), input_, nobodyWatches);
    return last_.passed;
  }

  // Returns advice about lines whose walls were too few or too short in the last
  // trial. It is empty if anything else fails too.
  std::string AdviseOnWeakLines() const {
    constexpr int MoreWalls = 64888;
    using enum FindingCode;
    constexpr std::array ofWalls{WallFailed,        WallBrittle,    HolddownFailed, HolddownMissing,
                                 CompressionFailed, EndStudsFailed, DriftFailed};
    std::vector<std::string> names;
    for (const RunFinding& finding : last_.findings) {
      if (finding.severity != RunFinding::Severity::Failure) continue;
      if (finding.line < 0 || finding.detail == FindingDetail::OpenEnd ||
          std::ranges::find(ofWalls, finding.code) == ofWalls.end())
        return {};
      const std::string& name = last_.structure->lines[finding.line].name;
      if (std::ranges::find(names, name) == names.end()) names.push_back(name);
    }
    return names.empty() ? "" : Format(LoadText(MoreWalls), JoinInSentence(names));
  }

  // Tries narrower openings, since the walls between them may be too short. With wider walls, a weaker hold-down or
  // fewer end studs may be enough, or no other change is needed.
  std::string NarrowOpenings(std::vector<Remedy> remedies) {
    remedies.insert(remedies.begin(), Remedy());
    const BuildingDesignResults strongest = last_;
    for (const float share : {0.25f, 0.5f}) {
      const auto suffices = [&](const std::set<std::string>& walls) {
        for (Remedy& remedy : remedies) remedy.narrower = share, remedy.walls = walls;
        return !walls.empty() && Passes(remedies.back(), all_);
      };
      std::set<std::string> walls = NameWalls(strongest, structure_, share, /*anywhere=*/false);
      bool passes = suffices(walls);
      for (size_t before = 0; !passes && walls.size() > before;) {
        before = walls.size();
        walls.merge(NameWalls(last_, structure_, share, /*anywhere=*/false));
        passes = walls.size() > before && suffices(walls);
      }
      if (!passes && !suffices(NameWalls(strongest, structure_, share, /*anywhere=*/true))) continue;
      for (Remedy& remedy : remedies)
        if (Passes(remedy, all_)) return Describe(remedy, structure_);
    }
    return {};
  }

  WStructure structure_;
  const DesignInput input_;
  std::set<int> all_, failing_;  // `all_`: all levels; `failing_`: levels where something fails
  BuildingDesignResults last_;
};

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

// Returns advice on other walls, or an empty text.
std::string TryOtherWalls(const LayoutContent& content, const BuildingDesignResults& failed,
                          const HolddownProducts& products) {
  constexpr int mostStuds = 5;  // greatest number of end studs that the wall form offers for short walls
  const WWallArray& walls = content.structure.walls;
  if (!GetLayoutFeatures().holddowns || !MayHelp(failed)) return {};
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
  Trials trials(content, failed);
  std::string partitions;
  if (const std::set<int> lines = FindWeakPartitions(content.structure, failed); !lines.empty()) {
    bool suffices = false;
    partitions = trials.ChangePartitions(lines, suffices);
    if (suffices) return partitions;
  }
  const std::string others = trials.Run(std::move(remedies), {FindBest(products, **held, mostStuds), mostStuds});
  if (partitions.empty() || others.empty()) return partitions + others;
  return partitions + " " + LoadText(LayoutText::AnotherChange) + " " + others;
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

// Tries other assumptions about the same building: walls with a small offset that form one shear line, and floors and
// roofs that are flexible only. Returns advice on those with which the building passes, or an empty text.
std::string TryOtherAssumptions(const LayoutContent& content, bool joinsLines, bool isFlexible) {
  constexpr int Text = 64737, JoinLines = 64738, OnlyFlexible = 64739;
  WStructure structure = content.structure;
  DesignInput input = MakeDesignInput(content, RunExtent::Design);
  std::vector<std::string> entries;
  if (joinsLines) {
    input.settings.design.lineTolerance = GetGreatestOffset();
    entries.push_back(LoadText(JoinLines));
    UpdateShearLines(structure, input.settings.design);
  }
  if (isFlexible) {
    structure.rigidAnalysis = false;
    entries.push_back(LoadText(OnlyFlexible));
  }
  WProgress nobodyWatches;
  return DesignBuilding(structure, input, nobodyWatches).passed ? Format(LoadText(Text), JoinInSentence(entries)) : "";
}

}  // namespace

std::string FindRemedy(const LayoutContent& content, const BuildingDesignResults& failed,
                       const HolddownProducts& products) {
  const WStructure& structure = content.structure;
  if (structure.walls.GetSize() > MostWallsToTry) return {};
  const bool mayJoin = content.settings.design.lineTolerance < GetGreatestOffset() && HasLineBeside(structure, failed);
  std::string advice = mayJoin ? TryOtherAssumptions(content, true, false) : "";
  if (advice.empty()) advice = TryOtherWalls(content, failed, products);
  // NBC 4.1.8.10: torsional sensitivity concerns rigid diaphragms only.
  const bool rotates = std::ranges::any_of(failed.findings, [](const RunFinding& finding) {
    return finding.code == FindingCode::IrregularityForbidden && finding.severity == RunFinding::Severity::Failure &&
           finding.line >= 0;
  });
  if (!advice.empty() || !rotates || !structure.rigidAnalysis || !structure.flexibleAnalysis) return advice;
  advice = TryOtherAssumptions(content, false, true);
  return advice.empty() && mayJoin ? TryOtherAssumptions(content, true, true) : advice;
}
