// The part of the block form for levels: how many a block has, and the
// dimensions of each level, which all blocks share.
#include <algorithm>

#include "building/bracing/BracingNeeds.h"
#include "building/structure/LevelGroups.h"
#include "building/structure/LevelSetup.h"
#include "building/structure/StoreyEdits.h"
#include "common/edition/Program.h"
#include "common/text/UnknownControl.h"
#include "common/units/FieldLimits.h"
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/document/LayoutTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int WallsLost = 62128;

const QuantityField Height{.kind = Quantity::Length}, Depth{.kind = Quantity::ShortLength},
    Elevation{.kind = Quantity::Length};

bool HasBasement(const LayoutInput& input) {
  return IsForBracedWalls() && input.GetStructure().bracingOption != 0;
}

// Returns the storeys of the block that the form shows, or those of the building if it shows none.
const WStoreyArray& GetStoreys(const LayoutInput& input) {
  const WBlock* block = input.GetStructure().blocks[GetInputBlock(input)];
  return block ? block->storeys : input.GetStructure().storeys;
}
int GetLevelCount(const LayoutInput& input) {
  return GetStoreys(input).GetTopIndex();
}

// Returns the greatest number of levels: 8, or 7 if a rooftop structure can be
// added. Rules for braced walls may allow fewer.
int GetMostLevels(const LayoutInput& input) {
  if (IsForBracedWalls())
    return std::max(GetMostBracedLevels(input.GetStructure(), input.GetContent().settings), GetLevelCount(input));
  return input.features.extendedLevels ? 7 : 8;
}

// Returns the group of levels that contains `level`. The levels of a group have the same
// dimensions, so they share one row of the form.
LevelRange GetGroup(const LayoutInput& input, int level) {
  LevelRange group{level, level};
  const WBlock* block = input.GetStructure().blocks[GetInputBlock(input)];
  if (!input.features.levelsPerBlock || !block) return group;
  group.first = 1;
  for (const int last : GetLevelGroups(*block)) {
    if (last >= level) return {group.first, last};
    group.first = last + 1;
  }
  return {level, level};
}

LevelRange GetChangedLevels(const LayoutInput& input, int level) {
  return input.features.levelsPerBlock ? GetAlikeLevels(input.GetStructure(), level) : LevelRange{level, level};
}

FieldState DescribeLastOfGroup(const LayoutInput& input, int row, bool shown) {
  const int level = row + 1;
  ChoiceList levels{.selected = GetGroup(input, level).last - level};
  for (int last = level; shown && last <= GetLevelCount(input); ++last) levels.texts.push_back(Format("%d", last));
  return ShowChoices(BlockForm::LastOfGroup[row], std::move(levels))
      .EnabledIf(!input.GetContent().progress.allLevelsSetUp)
      .ShownIf(shown);
}

void DescribeRow(const LayoutInput& input, int row, FieldStates& fields) {
  const WStoreyArray& storeys = GetStoreys(input);
  const int levels = storeys.GetTopIndex();
  const bool isRoof = row == levels;
  const bool exists =
      row <= levels && row < std::ssize(storeys) && (isRoof || GetGroup(input, row + 1).first == row + 1);
  const bool grouped = input.features.levelsPerBlock && exists && !isRoof && GetInputBlock(input) != -1;
  const WStorey storey = exists ? storeys[row] : WStorey();
  // Shrinkage and bolt lengths can only be entered if deflections are calculated: nothing else needs them.
  const bool anchors = input.features.holddowns && input.settings.design.calculateDeflection && exists && !isRoof;
  const bool isBasement = row == 0 && HasBasement(input);
  const std::string caption = isRoof       ? "Roof"
                              : isBasement ? "Basement"
                              : grouped    ? Format("Level %d to", row + 1)
                                           : Format("Level %d", row + 1);
  fields.push_back(ShowText(BlockForm::Caption[row], caption).ShownIf(exists));
  fields.push_back(ShowText(BlockForm::Elevation[row], Elevation.Write(storey.elevation)).ShownIf(exists));
  fields.push_back(ShowText(BlockForm::FloorDepth[row], Depth.Write(storey.floorDepth)).ShownIf(exists));
  if (row == std::ssize(BlockForm::WallHeight)) return;
  fields.push_back(DescribeLastOfGroup(input, row, grouped));
  fields.push_back(ShowText(BlockForm::WallHeight[row], isRoof ? "" : Height.Write(storey.height))
                       .EnabledIf(!isRoof)
                       .ShownIf(exists));
  fields.push_back(ShowText(BlockForm::Shrinkage[row], isRoof ? "" : Depth.Write(storey.shrinkageLength))
                       .EnabledIf(anchors)
                       .ShownIf(exists && input.features.holddowns));
  fields.push_back(ShowText(BlockForm::BoltLength[row], isRoof ? "" : Depth.Write(storey.boltLength))
                       .EnabledIf(anchors)
                       .ShownIf(exists && input.features.holddowns));
}

ChoiceList ListLevels(const LayoutInput& input) {
  ChoiceList list{.selected = GetLevelCount(input) - 1};
  for (int level = 1; level <= GetMostLevels(input); ++level) list.texts.push_back(Format("%d", level));
  return list;
}

FieldStates DescribeLevels(const LayoutInput& input) {
  const WStoreyArray& storeys = input.GetStructure().storeys;
  const bool hasBlock = GetInputBlock(input) != -1;
  const float foundation = storeys.empty() ? 0 : storeys.front().elevation - storeys.front().floorDepth;
  FieldStates fields{ShowChoices(BlockForm::Levels, ListLevels(input))
                         .EnabledIf(hasBlock && !input.GetContent().progress.allLevelsSetUp),
                     ShowQuantity(BlockForm::Foundation, Elevation, foundation),
                     ShowText(BlockForm::HeightUnit, Height.GetUnit()),
                     ShowText(BlockForm::ElevationUnit, Elevation.GetUnit()),
                     ShowText(BlockForm::DepthUnit, Depth.GetUnit()),
                     ShowControl(BlockForm::ShrinkageHeading).ShownIf(input.features.holddowns),
                     ShowControl(BlockForm::BoltHeading).ShownIf(input.features.holddowns),
                     ShowText(BlockForm::ShrinkageUnit, Depth.GetUnit()).ShownIf(input.features.holddowns),
                     ShowText(BlockForm::BoltUnit, Depth.GetUnit()).ShownIf(input.features.holddowns)};
  for (int row = 0; row < BlockForm::MostRows; ++row) DescribeRow(input, row, fields);
  return fields;
}

Refusal ApplyLevelCount(LayoutInput& input, int levels) {
  const int block = GetInputBlock(input);
  if (HasBasement(input)) levels = std::max(levels, 2);  // a basement lies below a storey
  return input.Change([&](LayoutContent& content) -> Refusal {
    const int before = content.structure.GetLevelCount(), walls = content.structure.walls.GetSize();
    SetLevelCount(content.structure, block, levels,
                  GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
    const int now = content.structure.GetLevelCount(), lost = walls - content.structure.walls.GetSize();
    if (lost > 0) input.editor.Tell(Format(LoadText(WallsLost), lost));
    const int highest = GetHighestLevelWithWalls(content.structure);
    content.level = std::clamp(content.level, 1, std::max(highest, 1));
    content.progress.allLevelsSetUp = now > 1 && highest >= now;
    // If the user has chosen to generate loads for all levels up to the roof, new storeys get loads too.
    WLoadGenerationPreferences& loads = content.generationPreferences;
    if (loads.GetLastLevel() >= std::min(before, now)) loads.levels = {std::min(loads.GetFirstLevel(), now), now};
    input.editor.Select({.block = block});
    return {};
  });
}

// Takes the entry for one dimension of one level; `set` changes the building.
Refusal ApplyMeasure(LayoutInput& input, const FieldEntry& entry, const QuantityField& field, float value,
                     const std::function<void(WStructure&, float)>& set) {
  if (const auto done = TakeChange(entry, field, value)) return *done;
  return input.Change([&](LayoutContent& content) -> Refusal {
    set(content.structure, value);
    return {};
  });
}

Refusal ApplyWallHeight(LayoutInput& input, const FieldEntry& entry, int level) {
  const float before = input.GetStructure().storeys.at(level - 1).height;
  return ApplyMeasure(input, entry, LimitedField::Height(), before, [&](WStructure&, float height) {
    input.editor.SetWallHeight(GetChangedLevels(input, level), height);
  });
}

Refusal ApplyLevels(LayoutInput& input, const FieldEntry& entry) {
  const WStoreyArray& storeys = GetStoreys(input);
  if (entry.control == BlockForm::Levels) return ApplyLevelCount(input, entry.index + 1);
  if (entry.control == BlockForm::Foundation)
    return ApplyMeasure(input, entry, Elevation, storeys.front().elevation - storeys.front().floorDepth,
                        SetFoundationElevation);
  if (const int row = FindControl(BlockForm::WallHeight, entry.control); row != -1)
    return ApplyWallHeight(input, entry, row + 1);
  if (const int row = FindControl(BlockForm::FloorDepth, entry.control); row != -1)
    return ApplyMeasure(input, entry, LimitedField::Measure(), storeys.at(row).floorDepth,
                        [&](WStructure& structure, float depth) {
                          if (row >= GetLevelCount(input))
                            return SetFloorDepth(structure, structure.GetLevelCount() + 1, depth);
                          const LevelRange levels = GetChangedLevels(input, row + 1);
                          for (int level = levels.first; level <= levels.last; ++level)
                            SetFloorDepth(structure, level, depth);
                        });
  if (const int row = FindControl(BlockForm::LastOfGroup, entry.control); row != -1)
    return input.Change([&](LayoutContent& content) -> Refusal {
      if (entry.index < 0) return "";
      SetLastOfGroup(content.structure, GetInputBlock(input), row + 1, row + 1 + entry.index);
      return {};
    });
  if (const int row = FindControl(BlockForm::Shrinkage, entry.control); row != -1)
    return ApplyMeasure(input, entry, LimitedField::Measure(), storeys.at(row).shrinkageLength,
                        [=](WStructure& structure, float length) {
                          SetAnchorLengths(structure, row + 1, length, structure.GetStorey(row + 1).boltLength);
                        });
  const int row = FindControl(BlockForm::BoltLength, entry.control);
  if (row == -1) return ReportUnknownControl(entry.control);
  return ApplyMeasure(input, entry, LimitedField::Measure(), storeys.at(row).boltLength,
                      [=](WStructure& structure, float length) {
                        SetAnchorLengths(structure, row + 1, structure.GetStorey(row + 1).shrinkageLength, length);
                      });
}

}  // namespace

const LayoutSubject LevelInput{DescribeLevels, ApplyLevels};
