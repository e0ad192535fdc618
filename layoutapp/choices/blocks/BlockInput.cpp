#include "layoutapp/choices/blocks/BlockInput.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <tuple>

#include "building/blocks/BlockEdits.h"
#include "building/structure/BuildingEdits.h"
#include "building/structure/RoofFraming.h"
#include "common/edition/Program.h"
#include "common/text/UnknownControl.h"
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/document/ShownForces.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

enum BlockText : int { WouldChangeNeighbours = 20852, NoName = 20855, EndsAtNeighbour = 62152, TorsionCleared = 62153 };

const QuantityField Place{.kind = Quantity::Length}, Extent{.kind = Quantity::Length, .above = 0};

constexpr int MostCharacters = 11;

// True if another block touches or overlaps the block at this side.
bool IsAttached(const WBlockArray& blocks, const WBlock& block, Side side) {
  return std::ranges::any_of(blocks.GetNeighbours(block),
                             [&](const WBlock* other) { return block.GetContactSide(*other) == side; });
}

}  // namespace

int GetInputBlock(const LayoutInput& input) {
  const WBlockArray& blocks = input.GetStructure().blocks;
  const int selected = input.editor.GetSelection().block;
  return blocks[selected] ? selected : blocks.GetSize() == 1 ? 0 : -1;
}

ChoiceList ListBlocks(const LayoutInput& input, int block) {
  ChoiceList list;
  list.selected = block;
  for (const WBlock* each : input.GetStructure().blocks) list.texts.push_back(each->name);
  return list;
}

FieldStates DescribeOutline(const LayoutInput& input, int position, bool enabled) {
  const WBlock* block = input.GetStructure().blocks[position];
  const auto show = [&](int control, const QuantityField& field, float value) {
    FieldState state = ShowQuantity(control, field, value).EnabledIf(block && enabled);
    if (!block) state.text = "";
    return state;
  };
  const WPoint low = block ? block->GetOrigin() : WPoint();
  return {show(BlockForm::OriginX, Place, low.x), show(BlockForm::WidthX, Extent, block ? block->GetWidthX() : 0),
          show(BlockForm::OriginY, Place, low.y), show(BlockForm::DepthY, Extent, block ? block->GetDepthY() : 0)};
}

Refusal ApplyOutline(LayoutInput& input, int position, const FieldEntry& entry) {
  const WBlock* block = input.GetStructure().blocks[position];
  if (!block) return {};
  WPoint low = block->GetOrigin(), size(block->GetWidthX(), block->GetDepthY());
  std::optional<Refusal> done;
  switch (entry.control) {
    case BlockForm::OriginX: done = TakeChange(entry, Place, low.x); break;
    case BlockForm::OriginY: done = TakeChange(entry, Place, low.y); break;
    case BlockForm::WidthX: done = TakeChange(entry, Extent, size.x); break;
    case BlockForm::DepthY: done = TakeChange(entry, Extent, size.y); break;
    default: return ReportUnknownControl(entry.control);
  }
  if (done) return *done;
  // A new size moves the north or east side. If only this side touches a neighbour, the opposite side moves instead.
  const WBlockArray& others = input.GetStructure().blocks;
  for (const auto& [axis, first, last] :
       {std::tuple(0, Side::West, Side::East), std::tuple(1, Side::South, Side::North)})
    if (IsAttached(others, *block, last) && !IsAttached(others, *block, first))
      low[axis] += block->GetHigh()[axis] - block->GetLow()[axis] - size[axis];
  return input.Change([&](LayoutContent& content) -> Refusal {
    WBlockArray& blocks = content.structure.blocks;
    const bool matchEaves = input.editor.GetRoofChoices().matchOverhangs;
    const RoofFraming framing(content.structure);
    if (!SetBlockOutline(blocks, *blocks.GetAt(position), low, low + size, matchEaves))
      return LoadText(WouldChangeNeighbours);
    const WBlock& placed = *blocks.GetAt(position);
    if (!placed.GetLow().IsEqualInPlan(low) || !placed.GetHigh().IsEqualInPlan(low + size))
      input.editor.Tell(LoadText(EndsAtNeighbour));
    GiveWallsToBlocks(content.structure);
    input.editor.TellGoneFraming(framing.Follow(content.structure));
    return {};
  });
}

namespace {

FieldStates DescribeBlock(const LayoutInput& input) {
  const int position = GetInputBlock(input);
  const WBlock* block = input.GetStructure().blocks[position];
  FieldStates fields = DescribeOutline(input, position, !input.GetContent().progress.wallsSetUp);
  fields.push_back(ShowEditableChoices(BlockForm::Name, ListBlocks(input, position), block ? block->name : "")
                       .EnabledIf(!input.GetStructure().blocks.IsEmpty()));
  // The ways in which a building can be framed. Files store the position of the chosen
  // one in this list, so the order must stay.
  ChoiceList framing{{"Along x and y", "In any direction", "Shear walls alone, no framing"},
                     input.GetStructure().optionA};
  fields.push_back(ShowChoices(BlockForm::Framing, std::move(framing)).ShownIf(input.features.framing));
  return fields;
}

// Takes the entered name. If another block has this name, the form shows that block; otherwise the shown block gets the
// name. A change from EAST to East also renames the block.
Refusal ApplyName(LayoutInput& input, const FieldEntry& entry) {
  const int position = GetInputBlock(input);
  if (entry.index >= 0 && entry.index != position) {
    LayoutSelection selection;
    selection.block = entry.index;
    input.editor.Select(selection);
    return {};
  }
  if (position == -1) return {};
  std::string name;
  if (Refusal refusal = TakeText(entry, name, MostCharacters)) return refusal;
  if (Trim(name).empty()) return LoadText(NoName);  // the block needs a name in lists and in the report
  if (name == input.GetStructure().blocks.GetAt(position)->name) return {};
  return input.Change([&](LayoutContent& content) -> Refusal {
    content.structure.blocks.GetAt(position)->name = name;
    return {};
  });
}

Refusal ApplyBlock(LayoutInput& input, const FieldEntry& entry) {
  switch (entry.control) {
    case BlockForm::Name: return ApplyName(input, entry);
    case BlockForm::Framing:
      if (entry.index < 0) return {};
      return input.Change([&](LayoutContent& content) -> Refusal {
        content.structure.optionA = entry.index;
        return {};
      });
    default: return ApplyOutline(input, GetInputBlock(input), entry);
  }
}

// Clears torsional irregularities, which count only with rigid diaphragms. Returns true if the user had entered one.
bool ClearTorsion(WSeismicData& seismic) {
  const bool entered = seismic.HasIrregularity(SiteIrregularity::Torsional) ||
                       seismic.HasIrregularity(SiteIrregularity::ExtremeTorsional);
  seismic.SetIrregularity(SiteIrregularity::Torsional, BothDirections, false);
  seismic.SetIrregularity(SiteIrregularity::ExtremeTorsional, BothDirections, false);
  seismic.torsionByProgram = false;
  return entered;
}

FieldStates DescribeDiaphragms(const LayoutInput& input) {
  const WStructure& structure = input.GetStructure();
  const bool shown = !IsForBracedWalls();
  return {ShowControl(BlockForm::Diaphragms).ShownIf(shown),
          ShowCheck(BlockForm::Rigid, structure.rigidAnalysis).ShownIf(shown),
          ShowCheck(BlockForm::Flexible, structure.flexibleAnalysis).ShownIf(shown)};
}

// Switches a kind of diaphragm on or off. At least one kind stays on.
Refusal ApplyDiaphragms(LayoutInput& input, const FieldEntry& entry) {
  if (entry.control != BlockForm::Rigid && entry.control != BlockForm::Flexible)
    return ReportUnknownControl(entry.control);
  return input.Change([&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    const bool isRigid = entry.control == BlockForm::Rigid, wasRigid = structure.rigidAnalysis;
    (isRigid ? structure.rigidAnalysis : structure.flexibleAnalysis) = entry.checked;
    if (!structure.rigidAnalysis && !structure.flexibleAnalysis)
      (isRigid ? structure.flexibleAnalysis : structure.rigidAnalysis) = true;
    if (!structure.rigidAnalysis && ClearTorsion(structure.site.seismic)) input.editor.Tell(LoadText(TorsionCleared));
    // If the user has just chosen rigid diaphragms, the program starts to look for torsional irregularities itself.
    // Otherwise the building would count as regular, though the user hasn't said that it is.
    if (structure.rigidAnalysis && !wasRigid) structure.site.seismic.torsionByProgram = true;
    ShowForcesThatThereAre(content);
    return {};
  });
}

}  // namespace

const LayoutSubject BlockInput{DescribeBlock, ApplyBlock};
const LayoutSubject DiaphragmInput{DescribeDiaphragms, ApplyDiaphragms};
