#include "layoutapp/run/Remedy.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "building/blocks/BlockContacts.h"
#include "building/design/DesignBuilding.h"
#include "building/lateral/FindingCode.h"
#include "building/lines/LineQueries.h"
#include "building/structure/Restraints.h"
#include "building/structure/UpdateShearLines.h"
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
#include "layoutapp/run/WallEdits.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// Other changes in the building lower a force by less than this factor.
constexpr float FarBeyond = 1.2f;
constexpr int MostStuds = 5;  // the wall form offers as many end studs for short walls

// A check that fails at a wall, and the changes of this wall that can help, the cheapest first.
using Edits = std::vector<WallEdit>;
using enum WallEdit;
const Edits ForShear{Material, EdgeSpacing, BothSides}, ForPlate{EndStuds}, ForUplift{Holddown},
    ForStiffness{EdgeSpacing, Holddown, BothSides}, ForCladding{EdgeSpacing, BothSides}, ForLine{Material};
struct Lack {
  int wall = -1;
  Edits edits = {};
  float ratio = 0;  // force over resistance, or drift over its limit; 0: another wall of the storey drifts too far
  float force = 0;  // on a hold-down
};

bool IsFailure(const RunFinding& finding) {
  return finding.severity == RunFinding::Severity::Failure;
}

// True if the program knows changes of walls that can help against all failures of this design.
bool MayHelp(const BuildingDesignResults& failed) {
  using enum FindingCode;
  constexpr std::array helped{WallFailed,        WallBrittle,           WallStandsFree,      HolddownFailed,
                              HolddownUnchecked, HolddownMissing,       CompressionFailed,   CompressionUnchecked,
                              EndStudsFailed,    DriftFailed,           WeakStorey,          OvercapacityOutOfRange,
                              StoreyLeans,       IrregularityForbidden, StoreyTopples,       CladdingFailed,
                              NailsPulled,       ForcesNotBalanced,     CantileverForbidden, ForceWithoutWalls};
  return std::ranges::all_of(failed.findings, [&](const RunFinding& finding) {
    return !IsFailure(finding) || std::ranges::find(helped, finding.code) != helped.end();
  });
}

// Lists the checks that fail at walls.
std::vector<Lack> ListLacks(const BuildingDesignResults& failed) {
  const WStructure& structure = *failed.structure;
  std::map<std::pair<int, Edits>, Lack> worst;
  const auto add = [&](int wall, const Edits& edits, float ratio, float force = 0) {
    if (wall < 0 || structure.walls[wall]->IsProprietary()) return;
    Lack& known = worst.try_emplace({wall, edits}, Lack{wall, edits}).first->second;
    known.ratio = std::max(known.ratio, ratio);
    known.force = std::max(known.force, force);
  };
  for (int wall = 0; wall < std::ssize(failed.walls); ++wall) {
    const WallResults& results = failed.walls[static_cast<size_t>(wall)];
    const auto check = [&](const WallDesign& design) {
      if (design.shear == CheckStatus::Failed) add(wall, ForShear, design.ratio);
      if (design.outOfPlane == CheckStatus::Failed || design.withdrawal == CheckStatus::Failed)
        add(wall, ForCladding, 1);
    };
    for (const WallDesign& design : results.designs) check(design);
    check(results.cladding);
  }
  const auto getRatio = [](const HolddownResult::Check& check) {
    return check.demand / std::max(check.capacity, 1.0f);
  };
  for (const HolddownResult& end : failed.holddowns) {
    if (end.tension.status == CheckStatus::Failed) add(end.wall, ForUplift, getRatio(end.tension), end.tension.demand);
    if (end.compression.status == CheckStatus::Failed) add(end.wall, ForPlate, getRatio(end.compression));
  }
  using enum FindingCode;
  constexpr std::array ofStiffness{DriftFailed, WeakStorey,    OvercapacityOutOfRange,
                                   StoreyLeans, StoreyTopples, IrregularityForbidden};
  constexpr std::array ofLine{ForcesNotBalanced, CantileverForbidden, ForceWithoutWalls};
  for (const RunFinding& finding : failed.findings) {
    if (!IsFailure(finding)) continue;
    const bool isSoft = std::ranges::find(ofStiffness, finding.code) != ofStiffness.end(),
               lacksLine = std::ranges::find(ofLine, finding.code) != ofLine.end();
    const float ratio = finding.code == DriftFailed ? finding.values[0] / finding.values[1] : 1;
    constexpr float farBeyond = 1.5f;
    for (int wall = 0; wall < structure.walls.GetSize(); ++wall) {
      const WShearWall& own = *structure.walls[wall];
      const bool isHere = finding.level < 1 || own.level == finding.level;
      const bool onLine = finding.line < 0 || FindLineOfWall(structure.lines, wall) == finding.line;
      const bool isParallel =
          finding.line < 0 || own.GetOrientation() == structure.lines[finding.line].GetOrientation();
      if (isSoft && isHere && own.IsShearWall() && (onLine || (isParallel && ratio > farBeyond)))
        add(wall, ForStiffness, onLine ? ratio : 0);
      if (lacksLine && isHere && own.IsShearWall() && isParallel &&
          !failed.walls[static_cast<size_t>(wall)].HasCountedSegment())
        add(wall, ForLine, 1);
    }
  }
  std::vector<Lack> lacks;
  for (const auto& [place, lack] : worst) lacks.push_back(lack);
  return lacks;
}

// Designs a building with changes that are added where it fails, until it passes.
class Trials {
 public:
  Trials(const LayoutContent& content, const LayoutWorkspace& workspace, WProgress& progress, int& work)
      : content_(content), workspace_(workspace), progress_(progress), work_(work) {}

  // Finds changes with which the building passes, and leaves out those that it doesn't need. Returns false if there
  // are none. `failed`: the design of the building as it is; null: it is not designed yet.
  bool Run(const BuildingDesignResults* failed = nullptr) {
    if (failed)
      last_ = *failed;
    else if (!Design(edits_))
      return false;
    if (!last_.passed) TryPartitions();
    while (!last_.passed && AddEdits())
      if (!Design(edits_)) return false;
    if (last_.passed) LeaveOut();
    return last_.passed;
  }
  // True if the building `content` passes with the changes that were found.
  bool PassesWith(const LayoutContent& content) {
    const LayoutContent former = std::exchange(content_, content);
    const bool passes = Design(edits_) && last_.passed;
    if (!passes) content_ = former;
    return passes;
  }
  const WallEdits& GetEdits() const { return edits_; }
  const BuildingDesignResults& GetLast() const { return last_; }

 private:
  // Designs the building with these changes. Returns false if a form refuses them, or if the search has taken too long.
  bool Design(const WallEdits& edits) {
    constexpr int mostWork = 240;  // designs times walls: about 3 s on an ordinary computer
    LayoutContent changed = content_;
    if (work_ > mostWork || !EnterWallEdits(changed, workspace_, edits)) return false;
    work_ += changed.structure.walls.GetSize();
    DesignInput input = MakeDesignInput(changed, RunExtent::Design);
    input.isTrial = true;
    last_ = DesignBuilding(changed.structure, input, progress_);
    return last_.outcome == LateralOutcome::Done;
  }
  bool Passes(const WallEdits& edits) {
    BuildingDesignResults before = last_;
    if (Design(edits) && last_.passed) return true;
    last_ = std::move(before);
    return false;
  }

  // Lines between others may fail because nobody meant them to resist anything: those that are far shorter than others,
  // as at a bay, and those with gypsum board alone. Makes their walls non-shearwalls if less fails then.
  void TryPartitions() {
    constexpr float farShorter = 0.25f;
    const WStructure& structure = content_.structure;
    WallEdits edits;
    const auto getLength = [&](const WShearLine& line) { return GetShearWallSpan(line, structure.walls, 1); };
    for (const Lack& lack : ListLacks(last_)) {
      const int index = FindLineOfWall(structure.lines, lack.wall);
      if (index < 0 || lack.edits == ForLine) continue;
      const WShearLine& line = structure.lines[index];
      float longest = 0;
      bool isBelow = false, isAbove = false;
      for (const WShearLine& other : structure.lines) {
        if (other.GetOrientation() != line.GetOrientation() || getLength(other) <= 0) continue;
        longest = std::max(longest, getLength(other));
        isBelow |= other.GetConstant() < line.GetConstant() - DefaultTolerance;
        isAbove |= other.GetConstant() > line.GetConstant() + DefaultTolerance;
      }
      const bool ofGypsum =
          std::ranges::none_of(line.walls, [&](int wall) { return HasPanels(*structure.walls[wall]); });
      if (!isBelow || !isAbove || (!ofGypsum && getLength(line) >= farShorter * longest)) continue;
      for (const int wall : line.walls)
        if (structure.walls[wall]->IsShearWall() && !structure.walls[wall]->IsProprietary())
          edits[wall][Type] = "Non-shearwall";
    }
    const BuildingDesignResults before = last_;
    if (edits.empty()) return;
    if (Design(edits) &&
        std::ranges::count_if(last_.findings, IsFailure) < std::ranges::count_if(before.findings, IsFailure))
      edits_ = std::move(edits);
    else
      last_ = before;
  }

  // Adds the next change for each check that fails. Returns false if no change is left, or if a wall end gets a force
  // that is far beyond anything that can be entered.
  bool AddEdits() {
    const std::vector<Lack> lacks = ListLacks(last_);
    bool isNew = false;
    const auto narrow = [&](const Lack& lack) {
      return lack.ratio > 0 && Add(lack, Openings, GetWidth(*last_.structure->walls[lack.wall]));
    };
    for (const Lack& lack : lacks) {
      const bool helps = std::ranges::any_of(lack.edits, [&](WallEdit edit) {
        return edit == Holddown ? AddHolddown(lack) : Add(lack, edit, GetEntry(lack, edit));
      });
      const bool ofEnd = lack.edits == ForUplift || lack.edits == ForPlate;
      if (helps || (ofEnd && narrow(lack)))
        isNew = true;
      else if (ofEnd && lack.ratio > FarBeyond)
        return false;
    }
    if (!isNew)
      for (const Lack& lack : lacks) isNew |= narrow(lack);
    return isNew;
  }

  // Returns false if there is nothing to enter.
  bool Add(const Lack& lack, WallEdit edit, const std::string& entry) {
    if (entry.empty()) return false;
    std::string& known = edits_[lack.wall][edit];
    // Another check may already require more end studs.
    if (edit != EndStuds || known < entry) known = entry;
    return true;
  }

  // Returns what to enter in the wall as it is now; empty if this change can't help any more.
  std::string GetEntry(const Lack& lack, WallEdit edit) const {
    const WShearWall& wall = *last_.structure->walls[lack.wall];
    const SheathingSide& side = wall.sides[0];
    if (edit == EndStuds) {
      const int studs = wall.ends[0].endStuds, needed = static_cast<int>(std::ceil(lack.ratio * float(studs)));
      return studs < MostStuds ? std::to_string(std::clamp(needed, studs + 1, MostStuds)) : "";
    }
    if (edit == Material) return HasPanels(wall) ? "" : GetPanels();
    if (edit == EdgeSpacing) return HasPanels(wall) && side.fastening.edgeSpacing > 0 ? ZeroText() : "";
    return HasPanels(wall) && !(side == wall.sides[1]) ? "Both sides alike" : "";
  }

  // Chooses the weakest hold-down of the user's list that resists the force, with the end studs that it needs. Against
  // drift, chooses one that takes up shrinkage, or the next stronger one.
  bool AddHolddown(const Lack& lack) {
    const WShearWall& wall = *last_.structure->walls[lack.wall];
    const WOpeningSide& end = wall.ends[0];
    if (end.restraint != EndRestraint::Holddown) return false;
    const auto getCapacity = [&](const WHolddown& product, int studs) {
      const WHolddown::Choice choice = product.FindDisplacement(wall.GetStudDepth(), wall.GetStudPackWidth(studs),
                                                                DisplacementKind::Allowable, /*spf=*/true);
      return choice.row && !choice.deeperPost ? choice.capacity : 0;
    };
    const WHolddown* own = FindHolddown(*last_.structure, end.holddown);
    const float present = own ? getCapacity(*own, end.endStuds) : 0;
    const bool isSoft = lack.edits == ForStiffness, takesUp = own && own->compensatesShrinkage;
    const float least = isSoft ? present : std::max(lack.force, present * (1 + DefaultTolerance));
    struct {
      const WHolddown* product = nullptr;
      int studs = 0;
      float capacity = 0;
    } best, strongest;
    for (const WHolddown& product : workspace_.GetProducts().holddowns)
      for (int studs = end.endStuds; studs <= std::max(MostStuds, end.endStuds); ++studs) {
        const float capacity = getCapacity(product, studs);
        const bool isBetter = isSoft && !takesUp ? product.compensatesShrinkage && capacity >= least
                                                 : product.compensatesShrinkage >= takesUp && capacity > least;
        if (isBetter && (!best.product || capacity < best.capacity)) best = {&product, studs, capacity};
        if (capacity > strongest.capacity) strongest = {&product, studs, capacity};
      }
    // Other changes may take a little force off a wall end.
    if (!best.product && !isSoft && strongest.capacity > present && lack.force < FarBeyond * strongest.capacity)
      best = strongest;
    if (!best.product) return false;
    if (!own || own->name != best.product->name) Add(lack, Holddown, best.product->name);
    if (best.studs > end.endStuds) Add(lack, EndStuds, std::to_string(best.studs));
    return true;
  }

  // Returns the greatest width that the openings of the wall should have: a quarter less than now, in round numbers.
  // Garage doors stay wide enough for a car.
  static std::string GetWidth(const WShearWall& wall) {
    const float car = GetCarWidth(), step = car / 8;
    float widest = 0, least = 2 * step;
    for (const WOpening& opening : wall.openings) {
      const bool isDoor = AreEqual(opening.GetBottomOffset(wall), 0);
      if (!MayNarrow(wall, opening, isDoor ? car : least)) continue;
      widest = std::max(widest, opening.GetSpan());
      if (isDoor) least = car;
    }
    const float width = std::max(least, step * std::floor(0.75f * widest / step + DefaultTolerance));
    return widest > width + step / 2 ? FormatLength(width, {.label = true}) : "";
  }

  // Takes back each kind of change on each level and in each direction if the building passes without it, the most
  // expensive one first. A line resists force on all levels or on none.
  void LeaveOut() {
    for (const WallEdit edit : {Openings, BothSides, Holddown, EndStuds, Material, EdgeSpacing, Type})
      for (int level = 1; level <= (edit == Type ? 1 : content_.structure.GetLevelCount()); ++level)
        for (const WLineOrientation orientation : {WLineOrientation::ConstantX, WLineOrientation::ConstantY}) {
          WallEdits fewer = edits_;
          for (auto& [wall, entries] : fewer) {
            const WShearWall& own = *content_.structure.walls[wall];
            if ((own.level == level || edit == Type) && own.GetOrientation() == orientation) entries.erase(edit);
          }
          std::erase_if(fewer, [](const auto& each) { return each.second.empty(); });
          if (fewer != edits_ && Passes(fewer)) edits_ = std::move(fewer);
        }
  }

  LayoutContent content_;
  const LayoutWorkspace& workspace_;
  WProgress& progress_;
  int& work_;                   // designs times walls of the whole search
  WallEdits edits_;             // the changes so far
  BuildingDesignResults last_;  // the design with these changes
};

std::string Describe(const WStructure& structure, const WallEdits& edits) {
  constexpr int Suggested = 64890;
  return Format(LoadText(Suggested), DescribeWallEdits(structure, edits));
}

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

// Tries more shear walls inside the building, in one direction, together with other changes. Returns advice on the
// fewest walls with which the building passes, or an empty text. `failed`: the design without any change. `changed`:
// the design with other changes alone.
std::string TryMoreWalls(const LayoutContent& content, const BuildingDesignResults& failed,
                         const BuildingDesignResults& changed, const LayoutWorkspace& workspace, WProgress& progress,
                         int& work) {
  constexpr int ThenPasses = 64751, mostWalls = 3;
  AddedWalls added(content, workspace);
  BuildingDesignResults last = changed;
  for (int walls = 1; walls <= mostWalls && (added.AddFor(last) || added.AddFor(failed)); ++walls) {
    const std::optional<LayoutContent> built = added.Build();
    if (!built) break;
    Trials trials(*built, workspace, progress, work);
    if (!trials.Run()) {
      last = trials.GetLast();
      continue;
    }
    added.Shorten([&](const LayoutContent& shorter) { return trials.PassesWith(shorter); });
    const WallEdits& others = trials.GetEdits();
    return added.Describe() + " " +
           (others.empty() ? LoadText(ThenPasses)
                           : LoadText(LayoutText::AnotherChange) + " " + Describe(built->structure, others));
  }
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

std::string TryTorsionForLoads(const LayoutContent& content, const LayoutWorkspace& workspace, WProgress& progress,
                               int& work);

// Returns advice on other walls, or an empty text.
std::string TryOtherWalls(const LayoutContent& content, const BuildingDesignResults& failed,
                          const LayoutWorkspace& workspace, WProgress& progress, int& work) {
  if (!GetLayoutFeatures().holddowns) return {};
  if (NeedsTorsionForLoads(failed)) return TryTorsionForLoads(content, workspace, progress, work);
  if (!MayHelp(failed)) return {};
  Trials trials(content, workspace, progress, work);
  if (trials.Run(&failed)) return Describe(content.structure, trials.GetEdits());
  std::string others = TryMoreWalls(content, failed, trials.GetLast(), workspace, progress, work);
  return others.empty() ? AdviseOnWeakLines(trials.GetLast()) : others;
}

// US: enters the torsional irregularity for the site, with new loads, and returns advice on what else the building
// then needs. Returns an empty text if the building doesn't pass.
std::string TryTorsionForLoads(const LayoutContent& content, const LayoutWorkspace& workspace, WProgress& progress,
                               int& work) {
  constexpr int TickTorsion = 64752, ThenPasses = 64751;
  LayoutContent changed = content;
  WSeismicData& site = changed.structure.site.seismic;
  site.torsionByProgram = false;
  for (const int direction : {0, 1}) site.SetIrregularity(SiteIrregularity::Torsional, direction, true);
  if (!RenewLoads(changed)) return {};
  const BuildingDesignResults results =
      DesignBuilding(changed.structure, MakeDesignInput(changed, RunExtent::Design), progress);
  if (results.passed) return LoadText(TickTorsion) + " " + LoadText(ThenPasses);
  const std::string others =
      NeedsTorsionForLoads(results) ? "" : TryOtherWalls(changed, results, workspace, progress, work);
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
  int work = 0;
  const bool mayJoin = content.settings.design.lineTolerance < GetGreatestOffset() && HasLineBeside(structure, failed);
  const std::string advice = mayJoin ? TryJoinedLines(content, progress) : "";
  return advice.empty() ? TryOtherWalls(content, failed, workspace, progress, work) : advice;
}
