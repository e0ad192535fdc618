#include "building/lateral/GeneratedLoads.h"

#include <algorithm>
#include <functional>

#include "building/blocks/BlockPieces.h"
#include "building/structure/LevelOutline.h"
#include "common/edition/Program.h"
#include "common/geometry/PlanSegments.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

bool IsGenerated(const WLoad* load) {
  return load->GetOrigin() == WLoadOrigin::Generated;
}

std::string NameKinds(const std::array<bool, 7>& marked, const std::function<bool(WLoadType)>& counts) {
  std::string names;
  for (const WLoadType kind :
       {WLoadType::WindShear, WLoadType::WindCladding, WLoadType::WindUplift, WLoadType::Seismic, WLoadType::Dead})
    if (marked[static_cast<size_t>(kind)] && counts(kind)) AppendToList(names, GetLoadKindName(kind));
  return names;
}

bool IsWind(WLoadType kind) {
  return kind == WLoadType::WindShear || kind == WLoadType::WindUplift || kind == WLoadType::WindCladding;
}

// True if a storey is smaller than its block. Older rules gave such a storey a floor as large as the block.
bool HasFloorsBesideStoreys(const WStructure& structure) {
  const std::vector<LevelOutline> outlines = FindOutlines(structure);
  return std::ranges::any_of(structure.blocks, [&](const WBlock* block) {
    for (int level = 2; level <= block->GetTopStoreyIndex(); ++level)
      if (!outlines[static_cast<size_t>(level - 1)].FindOpenGround(GetPlan(*block)).empty()) return true;
    return false;
  });
}

// True if two roofs of equal height with parallel ridges meet. Older rules left out the wind on the strip below their
// overhangs, and both wind and weight of a gable next to a hip or to the high wall of a shed.
bool HasLikeRoofsTogether(const WStructure& structure) {
  const auto isAlike = [near = ToInternalLength(25, Metric, Scale::Millimetre)](const WBlock& block,
                                                                                const WBlock& next) {
    return !block.IsFlatRoof() && !next.IsFlatRoof() && next.ridge == block.ridge &&
           AreEqual(next.GetEaveElevation(), block.GetEaveElevation(), near) &&
           AreEqual(next.GetRidgeElevation(), block.GetRidgeElevation(), near);
  };
  return std::ranges::any_of(structure.blocks, [&](const WBlock* block) {
    return std::ranges::any_of(structure.blocks.GetNeighbours(*block),
                               [&](const WBlock* next) { return isAlike(*block, *next); });
  });
}

// True if a storey rises above a lower block. Older rules found the suction on that storey from its own length and
// width, without the lower blocks next to it.
bool HasStoreyAboveWing(const WStructure& structure) {
  return std::ranges::any_of(structure.blocks, [&](const WBlock* block) {
    const auto isLower = [&](const WBlock* other) { return other->GetTopStoreyIndex() < block->GetTopStoreyIndex(); };
    return std::ranges::any_of(GetBlocksTogether(structure.blocks, *block, 1), isLower);
  });
}

// True if an upper storey is narrower than the whole building. Older rules found the end zones of low-rise wind on that
// storey from its own width. Zones have a minimum width, which is a tenth of 30 ft, in Canada of 10 m: so for buildings
// up to this width nothing has changed.
bool HasNarrowerStorey(const WStructure& structure) {
  const float least =
      IsCanada() ? ToInternalLength(10, Metric, Scale::Metre) : ToInternalLength(30, Imperial, Scale::Foot);
  const auto getLeastWidth = [&](const WBlock& block, int level) {
    const WBlockArray::Extents extents = GetExtents(GetBlocksTogether(structure.blocks, block, level));
    const WPoint size = extents.high - extents.low;
    return std::min(size.x, size.y);
  };
  return std::ranges::any_of(structure.blocks, [&](const WBlock* block) {
    const int highest = block->GetTopStoreyIndex();
    return highest > 1 &&
           std::max(getLeastWidth(*block, highest), least) < getLeastWidth(*block, 1) - GetPlanResolution();
  });
}

bool HasBlocksThatCross(const WStructure& structure) {
  return std::ranges::any_of(structure.blocks, [&](const WBlock* block) {
    return std::ranges::any_of(structure.blocks, [&](const WBlock* other) {
      const WBlockMeeting meeting = block->Classify(*other);
      return other != block && (meeting.Overlaps() || meeting.relation == WBlockRelation::Contained);
    });
  });
}
bool HasRoofsOverOneAnother(const WStructure& structure) {
  return std::ranges::any_of(structure.blocks, [](const WBlock* block) {
    return !block->IsFlatRoof() && std::ranges::any_of(block->panels, [](const WRoofPanel& panel) {
      return panel.type == WRoofPanelType::Joined;
    });
  });
}
bool HasSheds(const WStructure& structure) {
  return std::ranges::any_of(structure.blocks, [](const WBlock* block) {
    return !block->IsFlatRoof() && std::ranges::any_of(block->panels, [](const WRoofPanel& panel) {
      return panel.type == WRoofPanelType::Plane && panel.IsVertical();
    });
  });
}
// True if a block stands before the low roof of another one, and its own roof is flat, ends there in a low gable or in
// the high side of a low shed, or comes out of the other roof as a wing. Older rules had more suction on the low roof
// before and behind such blocks, and so less wind on the building.
bool HasBlockAtLowRoof(const WStructure& structure) {
  constexpr float steep = 30;  // degrees; such roofs have no suction on the windward side
  const float near = ToInternalLength(1, Imperial, Scale::Foot);
  const auto isBefore = [&](const WBlock& other, const WBlock& block, Side side) {
    const WRoofPanel &panel = block.panels[side], &facing = other.panels[Opposite(side)];
    const WBlockMeeting meeting = block.Classify(other);
    const float width = (meeting.high - meeting.low)[Axis(side)],
                lead = Sign(side) * (other.GetSideCoordinate(side) - block.GetSideCoordinate(side));
    if (width <= 0 || lead <= near) return false;
    if (!other.IsFlatRoof() && facing.type == WRoofPanelType::Joined)
      return block.IsPlaneSide(side) && other.GetTopStoreyIndex() == block.GetTopStoreyIndex() &&
             std::min(panel.slope, block.panels[Opposite(side)].slope) < steep;
    const float top = other.GetRoofHeight(WRoofHeight::Ridge);
    return panel.type != WRoofPanelType::Joined && panel.slope < steep && (other.IsFlatRoof() || facing.IsVertical()) &&
           top > block.GetEaveElevation() - near && top < block.GetRoofHeight(WRoofHeight::Mean);
  };
  return std::ranges::any_of(structure.blocks, [&](const WBlock* block) {
    return !block->IsFlatRoof() && std::ranges::any_of(structure.blocks, [&](const WBlock* other) {
      return other != block && std::ranges::any_of(Sides, [&](Side side) { return isBefore(*other, *block, side); });
    });
  });
}
bool IsGeneratedBy(const WStructure& structure, WLoadType kind, WWindMethod method) {
  return structure.loads.FindMatch([&](const WLoad& load) {
    return load.GetOrigin() == WLoadOrigin::Generated && load.GetLoadType() == kind && load.GetWindMethod() == method;
  }) != nullptr;
}

// Changes that made generated loads greater, and the buildings that they concern: only these need new loads.
struct RuleChange {
  int rules;  // first value of LoadRules with this change
  bool (*concerns)(const WStructure&, WLoadType kind);
};
constexpr RuleChange RuleChanges[] = {
    {1, [](const WStructure&, WLoadType) { return true; }},
    // Canada: the importance factor was missing in the snow part of the seismic weight.
    {13,
     [](const WStructure& structure, WLoadType kind) {
       return IsCanada() && kind == WLoadType::Seismic && structure.site.general.importance >= Importance::High;
     }},
    {14, [](const WStructure&, WLoadType kind) { return IsWind(kind); }},
    // Low-rise wind on the short sides of flat roofs acted as if parallel to a ridge.
    {15,
     [](const WStructure& structure, WLoadType kind) {
       return structure.loads.FindMatch([&](const WLoad& load) {
         const WBlock* block =
             load.GetOrigin() == WLoadOrigin::Generated ? structure.blocks[load.GetBlockIndex()] : nullptr;
         return load.GetLoadType() == kind && load.GetPattern() == WLoadPattern::B2 && block && block->IsFlatRoof();
       }) != nullptr;
     }},
    {16, [](const WStructure& structure,
            WLoadType kind) { return kind == WLoadType::Seismic && HasFloorsBesideStoreys(structure); }},
    {17,
     [](const WStructure& structure, WLoadType kind) {
       return (IsWind(kind) || kind == WLoadType::Seismic) && HasLikeRoofsTogether(structure);
     }},
    // Walls that crossing blocks share had the wind of the first block only. Minimum low-rise loads lacked the part of
    // a slope that lies behind the roof of a wing.
    {18,
     [](const WStructure& structure, WLoadType kind) {
       return (kind == WLoadType::WindShear || kind == WLoadType::WindUplift) &&
              ((HasStoreyAboveWing(structure) && IsGeneratedBy(structure, kind, WWindMethod::AsceGeneral)) ||
               (HasRoofsOverOneAnother(structure) && IsGeneratedBy(structure, kind, WWindMethod::AsceLowRise)) ||
               HasBlocksThatCross(structure));
     }},
    // Low-rise suction on the high side of a shed roof was less than on the wall below it.
    {19,
     [](const WStructure& structure, WLoadType kind) {
       return kind == WLoadType::WindShear && HasSheds(structure) &&
              (IsGeneratedBy(structure, kind, WWindMethod::AsceLowRise) ||
               IsGeneratedBy(structure, kind, WWindMethod::LowRise));
     }},
    {20,
     [](const WStructure& structure, WLoadType kind) {
       return (kind == WLoadType::WindShear || kind == WLoadType::WindUplift) && HasNarrowerStorey(structure) &&
              (IsGeneratedBy(structure, kind, WWindMethod::AsceLowRise) ||
               IsGeneratedBy(structure, kind, WWindMethod::LowRise));
     }},
    // ASCE 7 chapter 27: a hip or shed slope that a third block covers in part could lack the wind on that part, if its
    // roof extends over several blocks.
    {21,
     [](const WStructure& structure, WLoadType kind) {
       return kind == WLoadType::WindShear && structure.blocks.GetSize() > 2 &&
              (structure.blocks.HasHipRoof() || HasSheds(structure)) && HasLikeRoofsTogether(structure) &&
              IsGeneratedBy(structure, kind, WWindMethod::AsceGeneral);
     }},
    // Low-rise wind on low roofs behind flat ones was too small, and so was wind on the side opposite a wing. In the US
    // this also applies to wind along the ridge of roofs over several blocks, if their hips have wind zones of their
    // own.
    {22,
     [](const WStructure& structure, WLoadType kind) {
       if (kind != WLoadType::WindShear) return false;
       const bool ofUS = IsGeneratedBy(structure, kind, WWindMethod::AsceLowRise);
       return (ofUS && structure.blocks.HasHipRoof() && HasLikeRoofsTogether(structure)) ||
              ((ofUS || IsGeneratedBy(structure, kind, WWindMethod::LowRise)) && HasBlockAtLowRoof(structure));
     }},
};

bool IsNegative(const WLoad& load, WLoadType type) {
  return load.GetLoadType() == type && load.GetForceKind() != WForceKind::LineForce &&
         std::min(load.GetMagnitude(WLoadEnd::Start), load.GetMagnitude(WLoadEnd::End)) < 0;
}

}  // namespace

std::string GetLoadKindName(WLoadType kind) {
  switch (kind) {
    case WLoadType::Dead: return "dead loads of walls";
    case WLoadType::WindCladding: return "wind on components and cladding";
    case WLoadType::WindShear: return "wind loads";
    case WLoadType::WindUplift: return "wind uplift";
    case WLoadType::Seismic: return "seismic loads";
    case WLoadType::BuildingMass: return "gravity loads";
    case WLoadType::Live: return "live loads";
    case WLoadType::None: break;
  }
  return "";
}

bool HasGenerated(const WStructure& structure, WLoadType kind) {
  return std::ranges::any_of(structure.loads,
                             [&](const WLoad* load) { return IsGenerated(load) && load->GetLoadType() == kind; });
}

bool HasEntered(const WStructure& structure, WLoadType kind) {
  return std::ranges::any_of(structure.loads, [&](const WLoad* load) {
    return load->GetOrigin() == WLoadOrigin::Entered && load->GetLoadType() == kind;
  });
}

bool AreOfOlderRules(const WStructure& structure, WLoadType kind, int rules) {
  return std::ranges::any_of(
      RuleChanges, [&](const RuleChange& change) { return rules < change.rules && change.concerns(structure, kind); });
}

// Returns the names of the load kinds that follow older rules. Dead loads are named even if there are none: they are
// generated with the other loads, and the user may have chosen them since.
std::string NameLoadsOfOlderRules(const WStructure& structure) {
  const bool generated = std::ranges::any_of(structure.loads, IsGenerated);
  return NameKinds(structure.generation.ofOlderRules, [&](WLoadType kind) {
    return HasGenerated(structure, kind) || (kind == WLoadType::Dead && generated);
  });
}

void NoteTouchedLoad(WStructure& structure, const WLoad& load) {
  if (load.GetOrigin() == WLoadOrigin::Generated)
    structure.generation.thinned[static_cast<size_t>(load.GetLoadType())] = true;
}

// Returns the names of the load kinds of which the user has deleted or changed some generated loads. Other findings
// report kinds that have no loads left, except dead loads of walls, which are named here.
std::string NameThinnedLoads(const WStructure& structure) {
  const bool entered = std::ranges::none_of(structure.loads, IsGenerated);
  return NameKinds(structure.generation.thinned, [&](WLoadType kind) {
    return HasGenerated(structure, kind) || (kind == WLoadType::Dead && !entered);
  });
}

std::vector<WLoad*> FindWindLoads(const WStructure& structure) {
  std::vector<WLoad*> wind;
  VisitLoadLists(structure, [&](const WLoadArray& loads) {
    // Loads on parts of the building have their type in GetMemberLoadType.
    const bool onParts = &loads != &structure.loads;
    for (WLoad* load : loads)
      if ((onParts ? load->GetMemberLoadType() : MemberLoadTypeOf(load->GetLoadType())) == WMemberLoadType::Wind)
        wind.push_back(load);
  });
  return wind;
}

// Returns false in ProgramId::ShearWalls, where a minus means uplift.
bool IsNegativeUplift(const WLoad& load) {
  return GetProgramId() != ProgramId::ShearWalls && IsNegative(load, WLoadType::WindUplift);
}

bool IsNegativeEarthquake(const WLoad& load) {
  return IsNegative(load, WLoadType::Seismic);
}

bool ActsAgainstWind(const WLoad& load) {
  const WWindSide side = load.GetWindSide();
  return (side == WWindSide::Side0 || side == WWindSide::Both) && IsNegative(load, WLoadType::WindShear);
}

bool HasEnteredAgainstWind(const WStructure& structure) {
  return std::ranges::any_of(structure.loads, [](const WLoad* load) {
    return load->GetOrigin() != WLoadOrigin::Generated && ActsAgainstWind(*load);
  });
}

bool AreOfOtherCode(const WStructure& structure, const LayoutDesignSettings& settings) {
  const auto differs = [](int generatedFor, int edition) { return generatedFor >= 0 && generatedFor != edition; };
  const LastGeneration& last = structure.generation;
  return differs(last.lateralCode, static_cast<int>(settings.designCode)) ||
         differs(last.designCode, settings.o86Edition) || differs(last.nbcEdition, settings.nbcEdition);
}

bool AreLoadsOutdated(const WStructure& structure, const LayoutDesignSettings& settings) {
  const std::array<bool, 7>& others = structure.generation.ofOtherChoice;
  for (size_t kind = 0; kind < others.size(); ++kind)
    if (others[kind] && HasGenerated(structure, static_cast<WLoadType>(kind))) return true;
  return AreOfOtherCode(structure, settings);
}

std::array<bool, 2> FindLimitedSds(const LastGeneration& generation) {
  constexpr float least = 1;  // SDS isn't limited below this
  std::array<bool, 2> limited{};
  for (size_t direction : {0u, 1u})
    limited[direction] = generation.unlimitedSDS > least &&
                         std::ranges::min(generation.sds[direction]) < generation.unlimitedSDS * (1 - DefaultTolerance);
  return limited;
}

bool NeedsWindTorsion(const WStructure& structure) {
  constexpr int mostLevels = 2;
  return structure.GetLevelCount() > mostLevels;
}

bool NeedsPartialWind(const WStructure& structure, const LayoutDesignSettings& settings) {
  return settings.HasWindCases() && (NeedsWindTorsion(structure) || settings.IsNbcAtLeast(2020));
}

void RecordLoadCodes(LastGeneration& generation, const LayoutDesignSettings& settings) {
  generation.lateralCode = static_cast<int>(settings.designCode);
  generation.designCode = settings.o86Edition;
  generation.nbcEdition = settings.nbcEdition;
}
