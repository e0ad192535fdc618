#include "layoutapp/run/Remedy.h"

#include <algorithm>
#include <cmath>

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

// The changes of a wall that can help against a failure, the cheapest first.
using Edits = std::vector<WallEdit>;
using enum WallEdit;
const Edits ForShear{Material, EdgeSpacing, BothSides}, ForPlate{EndStuds}, ForUplift{Holddown},
    ForStiffness{EdgeSpacing, Holddown, BothSides}, ForCladding{FieldSpacing, EdgeSpacing, BothSides},
    ForLine{Material}, ForWallAbove{Type};

// Returns the changes that can help against a failure; none if the program doesn't know any.
Edits GetEdits(const RunFinding& failure) {
  using enum FindingCode;
  static const std::map<FindingCode, Edits> known{
      {WallFailed, ForShear},         {WallBrittle, ForShear},          {WallStandsFree, ForShear},
      {HolddownFailed, ForUplift},    {HolddownUnchecked, ForUplift},   {HolddownMissing, ForUplift},
      {CompressionFailed, ForPlate},  {CompressionUnchecked, ForPlate}, {EndStudsFailed, ForPlate},
      {DriftFailed, ForStiffness},    {WeakStorey, ForStiffness},       {OvercapacityOutOfRange, ForStiffness},
      {StoreyLeans, ForStiffness},    {StoreyTopples, ForStiffness},    {IrregularityForbidden, ForStiffness},
      {CladdingFailed, ForCladding},  {NailsPulled, ForCladding},       {ForcesNotBalanced, ForLine},
      {CantileverForbidden, ForLine}, {ForceWithoutWalls, ForLine}};
  if (failure.detail == FindingDetail::NoWall) return ForWallAbove;
  const auto found = known.find(failure.code);
  return found == known.end() ? Edits() : found->second;
}

// A check that fails, and a wall whose changes can help.
struct Lack {
  int wall = -1;
  Edits edits = {};
  float ratio = 0;         // force over resistance, or drift over its limit
  float force = 0;         // on a hold-down
  bool isParallel = true;  // false: the wall is perpendicular to the line that fails, so its changes help less
};

std::vector<Lack> ListLacks(const BuildingDesignResults& failed) {
  constexpr float farBeyond = 1.5f;
  const WStructure& structure = *failed.structure;
  std::vector<Lack> lacks;
  for (const RunFinding& finding : failed.findings) {
    if (!finding.IsFailure()) continue;
    const Edits edits = GetEdits(finding);
    const float ratio = GetExcess(finding), force = finding.values.empty() ? 0 : finding.values[0];
    const WShearLine* line = finding.line < 0 ? nullptr : &structure.lines[finding.line];
    for (int wall = 0; wall < structure.walls.GetSize(); ++wall) {
      const WShearWall& own = *structure.walls[wall];
      const bool onLine = !line || std::ranges::count(line->walls, wall) > 0,
                 isParallel = !line || own.GetOrientation() == line->GetOrientation(),
                 resists = own.IsShearWall() && (finding.level < 1 || own.level == finding.level);
      // Walls on other lines can help if the drift is far beyond its limit, and perpendicular ones if the storey turns.
      const bool byOthers = finding.code == FindingCode::DriftFailed ? isParallel && ratio > farBeyond : !isParallel;
      const bool helps = edits == ForStiffness   ? resists && (onLine || byOthers)
                         : edits == ForLine      ? resists && isParallel && !failed.walls[wall].HasCountedSegment()
                         : edits == ForWallAbove ? onLine && own.level > finding.level
                                                 : wall == finding.wall;
      if (helps && !own.IsProprietary()) lacks.push_back({wall, edits, ratio, force, isParallel});
    }
  }
  // The changes for the greatest force are entered last, so they stay.
  std::ranges::stable_sort(lacks, {}, &Lack::force);
  return lacks;
}

// Designs a building with changes that are added where it fails, until it passes.
class Trials {
 public:
  // `failed`: the design of the building as it is.
  Trials(const LayoutContent& content, const LayoutWorkspace& workspace, WProgress& progress,
         const BuildingDesignResults& failed)
      : content_(content), workspace_(workspace), progress_(progress), last_(failed) {}

  // Finds changes with which the building passes, and leaves out those that it doesn't need. Returns false if there
  // are none.
  bool Run() {
    if (!last_.passed) TryPartitions();
    while (!last_.passed && AddEdits())
      if (!Design(edits_)) return false;
    if (last_.passed) LeaveOut();
    return last_.passed;
  }
  // Does the same for the building with more inner walls. Walls that don't fail any more lose their changes.
  bool RunWith(const LayoutContent& content) {
    content_ = content;
    if (!Design({})) return false;
    const std::vector<Lack> lacks = ListLacks(last_);
    std::erase_if(edits_, [&](const auto& changed) {
      return std::ranges::find(lacks, changed.first, &Lack::wall) == lacks.end();
    });
    return (edits_.empty() || Design(edits_)) && Run();
  }
  // True if this building passes with the changes that were found.
  bool PassesWith(const LayoutContent& content) {
    content_ = content;
    return Design(edits_) && last_.passed;
  }
  const WallEdits& GetEdits() const { return edits_; }
  const BuildingDesignResults& GetLast() const { return last_; }

 private:
  // Designs the building with these changes. Returns false if a form refuses them, or if the search has taken too long.
  bool Design(const WallEdits& edits) {
    LayoutContent changed = content_;
    if (!progress_.Advance(0) || !EnterWallEdits(changed, workspace_, edits)) return false;
    DesignInput input = MakeDesignInput(changed, RunExtent::Design);
    input.isTrial = true;
    BuildingDesignResults results = DesignBuilding(changed.structure, input, progress_);
    if (results.outcome != LateralOutcome::Done) return false;
    last_ = std::move(results);
    return true;
  }

  // Replaces the changes if the building passes with the new ones, or at least fails in fewer places.
  void Replace(const WallEdits& edits) {
    if (edits == edits_) return;
    const auto count = [&] { return std::ranges::count_if(last_.findings, &RunFinding::IsFailure); };
    const auto failures = count();
    BuildingDesignResults before = last_;
    if (Design(edits) && (last_.passed || count() < failures))
      edits_ = edits;
    else
      last_ = std::move(before);
  }

  // Lines between others may fail because nobody meant them to resist anything: those that are far shorter than others,
  // as at a bay, and those with gypsum board alone. Makes their walls non-shearwalls if less fails then.
  void TryPartitions() {
    constexpr float farShorter = 0.25f;
    const WStructure& structure = content_.structure;
    const std::vector<Lack> lacks = ListLacks(last_);
    const auto getLength = [&](int line) { return GetShearWallSpan(structure.lines[line], structure.walls, 1); };
    const auto fails = [&](int wall) {
      return std::ranges::any_of(lacks, [&](const Lack& lack) { return lack.wall == wall && lack.edits != ForLine; });
    };
    WallEdits edits = edits_;
    for (const WLineOrientation orientation : {WLineOrientation::ConstantX, WLineOrientation::ConstantY}) {
      const std::vector<int> lines = FindLines(structure.lines, LineWhere::Along(orientation));
      for (size_t next = 1; next + 1 < lines.size(); ++next) {
        const std::vector<int>& walls = structure.lines[lines[next]].walls;
        const float longest = getLength(std::ranges::max(lines, {}, getLength));
        const bool isShort = getLength(lines[next]) < farShorter * longest,
                   ofGypsum = std::ranges::none_of(
                       walls, [&](int wall) { return HasPanels(*structure.walls[wall]); });
        if ((!isShort && !ofGypsum) || std::ranges::none_of(walls, fails)) continue;
        for (const int wall : walls)
          if (structure.walls[wall]->IsShearWall() && !structure.walls[wall]->IsProprietary())
            edits[wall][Type] = "Non-shearwall";
      }
    }
    Replace(edits);
  }

  // Adds the next change for each check that fails. Returns false if no change is left, or if a wall end gets a force
  // that is far beyond anything that can be entered.
  bool AddEdits() {
    const std::vector<Lack> lacks = ListLacks(last_);
    bool isNew = false;
    for (const Lack& lack : lacks) {
      const auto add = [&](WallEdit edit) { return Add(lack, edit); };
      const bool ofEnd = lack.edits == ForUplift || lack.edits == ForPlate;
      if (lack.isParallel && (std::ranges::any_of(lack.edits, add) || (ofEnd && add(Openings))))
        isNew = true;
      else if (ofEnd && lack.ratio > FarBeyond)
        return false;
    }
    if (!isNew)
      for (const Lack& lack : lacks)
        for (const WallEdit edit : lack.edits) isNew |= Add(lack, edit);
    if (!isNew)
      for (const Lack& lack : lacks) isNew |= Add(lack, Openings);
    return isNew;
  }

  // Returns false if there is nothing to enter.
  bool Add(const Lack& lack, WallEdit edit) {
    const EnteredTexts entries = GetEntries(lack, edit);
    for (const auto& [each, text] : entries) {
      std::string& known = edits_[lack.wall][each];
      // Another check may already require more end studs.
      if (each != EndStuds || known < text) known = text;
    }
    return !entries.empty();
  }

  // Returns what to enter in the wall as it is now, or nothing if this change can't help any more.
  EnteredTexts GetEntries(const Lack& lack, WallEdit edit) const {
    const WShearWall& wall = *last_.structure->walls[lack.wall];
    const SheathingSide& side = wall.sides[0];
    const int studs = wall.ends[0].endStuds;
    std::string text;
    if (edit == Holddown) return ChooseHolddown(lack);
    if (edit == EndStuds && studs < MostStuds)
      text = Format("%g", std::clamp(std::ceil(lack.ratio * float(studs)), float(studs + 1), float(MostStuds)));
    if (edit == Openings && lack.isParallel && lack.edits != ForCladding) text = GetNarrowerWidth(wall);
    if (edit == Type && wall.IsShearWall()) text = "Non-shearwall";
    if (edit == Material && !HasPanels(wall)) text = GetPanels();
    if (edit == EdgeSpacing && HasPanels(wall) && side.fastening.edgeSpacing > 0) text = ZeroText();
    if (edit == FieldSpacing && HasPanels(wall) && side.fastening.fieldSpacing > 0) text = ZeroText();
    if (edit == BothSides && HasPanels(wall) && !(side == wall.sides[1])) text = "Both sides alike";
    return text.empty() ? EnteredTexts() : EnteredTexts{{edit, text}};
  }

  // Chooses the weakest hold-down of the user's list that resists the force, with the end studs that it needs. Against
  // drift, chooses one that takes up shrinkage, or the next stronger one.
  EnteredTexts ChooseHolddown(const Lack& lack) const {
    const WShearWall& wall = *last_.structure->walls[lack.wall];
    const WOpeningSide& end = wall.ends[0];
    if (end.restraint != EndRestraint::Holddown) return {};
    const auto getCapacity = [&](const WHolddown& product, int studs) {
      const WHolddown::Choice choice = product.FindDisplacement(wall.GetStudDepth(), wall.GetStudPackWidth(studs),
                                                                DisplacementKind::Allowable, /*spf=*/true);
      return choice.row && !choice.deeperPost ? choice.capacity : 0;
    };
    const WHolddown* own = FindHolddown(*last_.structure, end.holddown);
    const float present = own ? getCapacity(*own, end.endStuds) : 0;
    const bool isSoft = lack.edits == ForStiffness, takesUp = own && own->compensatesShrinkage;
    // Hold-downs with their number of end studs, by capacity and by whether they take up shrinkage.
    std::multimap<std::pair<float, bool>, std::pair<const WHolddown*, int>> choices;
    for (const WHolddown& product : workspace_.GetProducts().holddowns)
      for (int studs = end.endStuds; studs <= std::max(MostStuds, end.endStuds); ++studs)
        choices.emplace(std::pair(getCapacity(product, studs), product.compensatesShrinkage),
                        std::pair(&product, studs));
    auto best = std::ranges::find_if(choices, [&](const auto& choice) {
      const auto [capacity, alsoTakesUp] = choice.first;
      if (isSoft && !takesUp) return alsoTakesUp && capacity >= present;
      return alsoTakesUp >= takesUp && capacity > present * (1 + DefaultTolerance) && (isSoft || capacity > lack.force);
    });
    // Other changes may take a little force off a wall end.
    const float strongest = choices.empty() ? 0 : choices.rbegin()->first.first;
    if (best == choices.end() && !isSoft && strongest > std::max(present, lack.force / FarBeyond))
      best = choices.find(choices.rbegin()->first);
    if (best == choices.end()) return {};
    const auto& [product, studs] = best->second;
    EnteredTexts entries;
    if (!own || own->name != product->name) entries[Holddown] = product->name;
    if (studs > end.endStuds) entries[EndStuds] = std::to_string(studs);
    return entries;
  }

  // Takes back each kind of change on each level and in each direction if the building passes without it, the most
  // expensive one first. A line resists force on all levels or on none.
  void LeaveOut() {
    for (const WallEdit edit : {Openings, BothSides, Holddown, EndStuds, Material, EdgeSpacing, FieldSpacing, Type})
      for (int level = 1; level <= (edit == Type ? 1 : content_.structure.GetLevelCount()); ++level)
        for (const WLineOrientation orientation : {WLineOrientation::ConstantX, WLineOrientation::ConstantY}) {
          WallEdits fewer = edits_;
          for (auto& [wall, entries] : fewer) {
            const WShearWall& own = *content_.structure.walls[wall];
            if ((own.level == level || edit == Type) && own.GetOrientation() == orientation) entries.erase(edit);
          }
          std::erase_if(fewer, [](const auto& each) { return each.second.empty(); });
          Replace(fewer);
        }
  }

  LayoutContent content_;
  const LayoutWorkspace& workspace_;
  WProgress& progress_;
  WallEdits edits_;             // the changes so far
  BuildingDesignResults last_;  // the design with these changes
};

// Ends the search after a fixed amount of work, so that it finds the same advice on each computer.
class WorkLimit : public WProgress {
 public:
  explicit WorkLimit(WProgress& shown) : shown_(shown) {}
  bool Advance(float share) override {
    constexpr int mostSteps = 36000;  // about 3 s on an ordinary computer
    if (share > 0) ++steps_;
    return steps_ < mostSteps && shown_.Advance(share);
  }

 private:
  WProgress& shown_;
  int steps_ = 0;  // of all designs
};

// Looks for advice on buildings that fail.
class Search {
 public:
  Search(const LayoutWorkspace& workspace, WProgress& progress) : workspace_(workspace), progress_(progress) {}

  // Returns an empty text if it finds no advice.
  std::string Advise(const LayoutContent& content, const BuildingDesignResults& failed) const {
    if (!GetLayoutFeatures().holddowns) return {};
    if (NeedsTorsionForLoads(failed)) return TryTorsionForLoads(content);
    const bool isKnown = std::ranges::none_of(
        failed.findings, [](const RunFinding& finding) { return finding.IsFailure() && GetEdits(finding).empty(); });
    if (!isKnown) return {};
    Trials trials(content, workspace_, progress_, failed);
    if (trials.Run()) return DescribeWallEdits(content.structure, trials.GetEdits());
    const std::string weakLines = AdviseOnWeakLines(trials.GetLast()), walls = TryMoreWalls(content, failed, trials);
    return walls.empty() ? weakLines : walls;
  }

  // Returns advice to let walls with a small offset form one shear line, or an empty text if the building doesn't pass
  // with that. So it is if a garage is set back a little: its front then gets the force on the front of the house, too.
  std::string TryJoinedLines(const LayoutContent& content) const {
    constexpr int JoinLines = 64737;
    LayoutContent joined = content;
    float& tolerance = joined.settings.design.lineTolerance;
    tolerance = std::max(tolerance, ToInternalLength(4, Imperial, Scale::Foot));
    UpdateShearLines(joined.structure, joined.settings.design);
    const bool joins = joined.structure.lines.size() < content.structure.lines.size();
    return joins && Design(joined).passed ? LoadText(JoinLines) : "";
  }

 private:
  BuildingDesignResults Design(const LayoutContent& content) const {
    return DesignBuilding(content.structure, MakeDesignInput(content, RunExtent::Design), progress_);
  }
  // Adds to a change what else the building needs.
  static std::string Join(const std::string& change, const std::string& others) {
    constexpr int ThenPasses = 64751;
    return change + " " + (others.empty() ? LoadText(ThenPasses) : LoadText(LayoutText::AnotherChange) + " " + others);
  }

  // US: true if SDS was limited as for a regular building when loads were generated, but the building is irregular in
  // torsion: then the seismic loads are too small.
  static bool NeedsTorsionForLoads(const BuildingDesignResults& failed) {
    return std::ranges::any_of(failed.findings, [](const RunFinding& finding) {
      return finding.code == FindingCode::ShortPeriodLimitLost && finding.detail == FindingDetail::None;
    });
  }
  // Enters the torsional irregularity for the site, with new loads, and returns advice on what else the building then
  // needs.
  std::string TryTorsionForLoads(LayoutContent content) const {
    constexpr int TickTorsion = 64752;
    WSeismicData& site = content.structure.site.seismic;
    site.torsionByProgram = false;
    for (const int direction : {0, 1}) site.SetIrregularity(SiteIrregularity::Torsional, direction, true);
    if (!RenewLoads(content)) return {};
    const BuildingDesignResults results = Design(content);
    const std::string others = results.passed || NeedsTorsionForLoads(results) ? "" : Advise(content, results);
    return results.passed || !others.empty() ? Join(LoadText(TickTorsion), others) : "";
  }

  // Tries more shear walls inside the building, in one direction, together with other changes. Returns advice on the
  // fewest walls with which the building passes. `trials`: of the building as it is.
  std::string TryMoreWalls(const LayoutContent& content, const BuildingDesignResults& failed, Trials& trials) const {
    constexpr int mostWalls = 3;
    AddedWalls added(content, workspace_);
    for (int walls = 1; walls <= mostWalls && (added.AddFor(trials.GetLast()) || added.AddFor(failed)); ++walls) {
      const std::optional<LayoutContent> built = added.Build();
      if (!built) break;
      if (!trials.RunWith(*built)) continue;
      added.Shorten([&](const LayoutContent& shorter) { return trials.PassesWith(shorter); });
      const WallEdits& others = trials.GetEdits();
      return Join(added.Describe(), others.empty() ? "" : DescribeWallEdits(built->structure, others));
    }
    return {};
  }

  // Returns advice about lines whose walls are too few or too short. It is empty if anything else fails too.
  static std::string AdviseOnWeakLines(const BuildingDesignResults& failed) {
    constexpr int MoreWalls = 64888;
    std::vector<std::string> names;
    for (const RunFinding& finding : failed.findings) {
      if (!finding.IsFailure()) continue;
      const Edits edits = GetEdits(finding);
      if (finding.line < 0 || finding.detail == FindingDetail::OpenEnd || edits.empty() || edits == ForCladding)
        return {};
      const std::string& name = failed.structure->lines[finding.line].name;
      if (std::ranges::find(names, name) == names.end()) names.push_back(name);
    }
    return names.empty() ? "" : Format(LoadText(MoreWalls), JoinInSentence(names));
  }

  const LayoutWorkspace& workspace_;
  WProgress& progress_;
};

}  // namespace

std::string FindMissingWall(const WStructure& structure, const BuildingDesignResults& failed) {
  constexpr int WallMissing = 64993;
  constexpr float half = 0.5f;
  for (const RunFinding& finding : failed.findings) {
    if (!finding.IsFailure() || finding.level < 1 || finding.line < 0 || finding.line >= std::ssize(structure.lines))
      continue;
    const WShearLine& line = structure.lines[finding.line];
    for (const BlockContact& contact : FindBlockContacts(structure.blocks, finding.level))
      if (line.GetOrientation() == contact.GetOrientation() && contact.IsIn(line.GetConstant(), line.farCoordinate) &&
          contact.GetWalledShare(structure.walls, finding.level) < half)
        return FormatNumbered(LoadText(WallMissing), contact.first->name, contact.second->name, line.name);
  }
  return {};
}

std::string FindRemedy(const LayoutContent& content, const BuildingDesignResults& failed,
                       const LayoutWorkspace& workspace, WProgress& progress) {
  if (content.structure.walls.GetSize() > MostWallsToTry) return {};
  WorkLimit limit(progress);
  const Search search(workspace, limit);
  const std::string joined = search.TryJoinedLines(content);
  return joined.empty() ? search.Advise(content, failed) : joined;
}
