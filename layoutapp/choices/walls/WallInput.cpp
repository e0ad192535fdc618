#include "layoutapp/choices/walls/WallInput.h"

#include <algorithm>

#include "building/capacity/WallCandidates.h"
#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "building/framing/StandardSizes.h"
#include "building/structure/BuildingEdits.h"
#include "building/structure/WallMoves.h"
#include "building/walls/WallConstruction.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

enum WallText : int { NoWallSelected = 62110 };

const QuantityField Place{.kind = Quantity::Length}, Force{.kind = Quantity::Force, .atLeast = 0},
    Deflection{.kind = Quantity::ShortLength, .atLeast = 0}, Rigidity{.atLeast = 0};

std::vector<int> GetWalls(const LayoutInput& input) {
  std::vector<int> walls = input.editor.GetSelection().walls;
  std::erase_if(walls, [&](int wall) { return !input.GetStructure().walls[wall]; });
  return walls;
}

// An entry of a list: which walls have it, and how one gets it.
struct Option {
  std::string text;
  std::function<bool(const WShearWall&)> isChosen;
  std::function<void(WShearWall&)> choose;
};
using Options = std::vector<Option>;

template <class Value, class Get>
void AddOption(Options& options, std::string text, Value value, Get get) {
  options.push_back({std::move(text),
                     [=](const WShearWall& wall) {
                       const Value own = get(wall);
                       if constexpr (std::is_same_v<Value, float>)
                         return AreEqual(own, value);
                       else
                         return own == value;
                     },
                     [=](WShearWall& wall) { get(wall) = value; }});
}
// The same for both sides, or for one.
template <class Value, class Get>
void AddSideOption(Options& options, std::string text, Value value, WallSideShown side, Get get) {
  const auto chosen = side == WallSideShown::Both ? std::vector{0, 1} : std::vector{static_cast<int>(side)};
  options.push_back({std::move(text),
                     [=](const WShearWall& wall) {
                       return std::ranges::all_of(chosen, [&](int each) {
                         const Value own = get(wall.sides[each]);
                         if constexpr (std::is_same_v<Value, float>)
                           return AreEqual(own, value);
                         else
                           return own == value;
                       });
                     },
                     [=](WShearWall& wall) {
                       for (int each : chosen) get(wall.sides[each]) = value;
                     }});
}

Options ListTypes(const WShearWall& wall) {
  using enum HolddownArrangement;
  struct Row {
    const char* text;
    WallType type;
    HolddownArrangement arrangement;
  };
  static constexpr Row us[] = {{"Non-shearwall", WallType::NotShearWall, None},
                               {"Segmented", WallType::Segmented, AllSegments},
                               {"Perforated", WallType::Perforated, AllSegments},
                               {"FTAO", WallType::ForceTransfer, AllSegments},
                               {"Non-wood/Proprietary", WallType::Proprietary, None}};
  static constexpr Row canada[] = {{"Non-shearwall", WallType::NotShearWall, None},
                                   {"Hold-downs on all segments", WallType::Segmented, AllSegments},
                                   {"Ends of shearwalls & w. req'd", WallType::Segmented, WallEnds},
                                   {"Ends of shearline & w. req'd", WallType::Segmented, LineEnds},
                                   {"Where required only", WallType::Segmented, WhereRequired},
                                   {"Non-wood/Proprietary", WallType::Proprietary, None}};
  const bool high = wall.GetHeight(WHeightOf::Lower) > ToInternalLength(3600, Metric, Scale::Millimetre);
  Options options;
  for (const Row& row : IsCanada() ? std::span<const Row>(canada) : us) {
    if (high && options.size() >= 2) break;  // the others are for lower walls
    options.push_back({row.text,
                       [row](const WShearWall& each) {
                         return each.type == row.type && (IsUSA() || !each.IsShearWall() || each.IsProprietary() ||
                                                          each.holddownArrangement == row.arrangement);
                       },
                       [row](WShearWall& each) {
                         each.type = row.type;
                         each.holddownArrangement = row.arrangement;
                       }});
  }
  return options;
}

Options ListMaterials(WallSideShown side) {
  using enum SheathingMaterial;
  static constexpr SheathingMaterial us[] = {
      StructuralI,          StructuralSheathing, PlywoodSiding,        Fibreboard,      WireLathAndPlaster,
      GypsumLathAndPlaster, GypsumSheathing2x8,  GypsumSheathing4x8,   GypsumWallboard, GypsumWallboard2Ply,
      HorizontalLumber,     DiagonalLumber,      DoubleDiagonalLumber, VerticalLumber};
  static constexpr SheathingMaterial canada[] = {DouglasFirPlywood, SoftwoodPlywood, Osb, GypsumBoardTypeX};
  Options options;
  const auto get = [](auto& each) -> auto& {
    return each.sheathing.material;
  };
  AddSideOption(options, "None", NoSheathing, side, get);
  for (SheathingMaterial material : IsCanada() ? std::span<const SheathingMaterial>(canada) : us) {
    ISheathing named;
    named.material = material;
    const SheathingNames names = GetSheathingNames(named);
    // Lumber has one name in four directions.
    const bool isLumber = named.GetDesignClass() == SheathingClass::Lumber;
    AddSideOption(options, isLumber ? names.inText : names.name, material, side, get);
  }
  return options;
}

// What the side offers by its material and what else was chosen; 0 is left to the design.
template <class Value, class Write, class Get>
Options ListOfSide(const std::vector<Value>& candidates, Value own, WallSideShown side, Write write, Get get) {
  Options options;
  AddSideOption(options, ZeroText(), Value{}, side, get);
  for (const Value& value : candidates) {
    if (value != Value{}) AddSideOption(options, write(value), value, side, get);
  }
  const auto isListed = std::ranges::any_of(candidates, [&](const Value& value) { return value == own; });
  if (!isListed && own > Value{}) AddSideOption(options, write(own), own, side, get);
  return options;
}

Options ListHolddowns(const WStructure& structure, int end) {
  Options options;
  const auto get = [end](auto& wall) -> auto& {
    return wall.ends[end].holddown;
  };
  AddOption(options, "Default", DefaultRestraint, get);
  AddOption(options, "None", NoRestraint, get);
  for (const WHolddown& each : structure.holddowns) AddOption(options, each.name, each.id, get);
  return options;
}

// The lines near enough for the wall; it stands on the nearest one until the user chooses.
Options ListLines(const LayoutInput& input, const WShearWall& wall) {
  Options options{{"Auto", [](const WShearWall& each) { return !each.pinnedLine; },
                   [](WShearWall& each) { each.pinnedLine.reset(); }}};
  const float near = input.settings.design.lineTolerance, plane = wall.GetPlaneCoordinate();
  for (const WShearLine& line : input.GetStructure().lines) {
    const bool isNear = plane >= line.GetConstant() - near && plane <= line.farCoordinate + near;
    if (line.GetOrientation() != wall.GetOrientation() || !isNear) continue;
    const float edge = plane < line.GetConstant() ? line.GetConstant() : line.farCoordinate;
    options.push_back({line.name, [edge](const WShearWall& each) { return each.pinnedLine == edge; },
                       [edge](WShearWall& each) { each.pinnedLine = edge; }});
  }
  return options;
}

// A wall takes over how the standard wall is built.
Options ListStandardWalls(const StandardWalls* library) {
  Options options;
  for (int i = 0; library && i < library->walls.GetSize(); ++i) {
    const WShearWall* standard = library->walls[i];
    options.push_back({standard->name,
                       [standard](const WShearWall& wall) {
                         return IsSameDesign(GetConstruction(wall), GetConstruction(*standard),
                                             IgnoreInDesign::EndStuds);
                       },
                       [standard, i](WShearWall& wall) {
                         SetConstruction(wall, GetConstruction(*standard));
                         wall.standardWall = standard->standardWall == -1 ? -1 : i;  // designed as one group
                         wall.standardWallName = wall.standardWall == -1 ? "" : standard->name;
                       }});
  }
  return options;
}

Options ListOptions(const LayoutInput& input, const WShearWall& wall, const WallFormChoices& choices, int control) {
  const WallSideShown side = choices.side;
  const SheathingSide& shown = wall.sides[side == WallSideShown::Interior ? 1 : 0];
  const auto length = [](float value) { return FormatFastenerSpacing(value, true); };
  const auto thickness = [&](float value) { return FormatSheathingThickness(value, true, shown.sheathing.material); };
  const auto size = [&](int value) { return DescribeFastener(shown.fastening, value, FastenerText::Long); };
  switch (control) {
    case WallForm::Line: return ListLines(input, wall);
    case WallForm::Type: return ListTypes(wall);
    case WallForm::StandardWall: return ListStandardWalls(choices.library);
    case WallForm::Material: return ListMaterials(side);
    case WallForm::Thickness:
      return ListOfSide(
          GetThicknessCandidates(shown), shown.sheathing.thickness, side, thickness,
          [](auto& each) -> auto& { return each.sheathing.thickness; });
    case WallForm::FastenerSize:
      return ListOfSide(
          GetFastenerCandidates(shown), shown.fastening.size, side, size,
          [](auto& each) -> auto& { return each.fastening.size; });
    case WallForm::EdgeSpacing:
      return ListOfSide(
          GetEdgeSpacingCandidates(shown), shown.fastening.edgeSpacing, side, length,
          [](auto& each) -> auto& { return each.fastening.edgeSpacing; });
    case WallForm::FieldSpacing:
      return ListOfSide(
          GetFieldSpacingCandidates(shown, wall.spacing), shown.fastening.fieldSpacing, side, length,
          [](auto& each) -> auto& { return each.fastening.fieldSpacing; });
    default: break;
  }
  Options options;
  if (control == WallForm::Orientation) {
    const auto names = GetSheathingOrientations();
    for (int i = 0; i < std::ssize(names); ++i)
      AddSideOption(
          options, names[i], static_cast<SheathingOrientation>(i), side,
          [](auto& each) -> auto& { return each.sheathing.orientation; });
  } else if (control == WallForm::Fastener) {
    for (FastenerKind kind : GetFastenerKindsFor(shown.sheathing, input.settings.design.o86Edition))
      AddSideOption(
          options, GetFastenerNames(kind).name, kind, side, [](auto& each) -> auto& { return each.fastening.kind; });
  } else if (control == WallForm::StudSpacing) {
    for (float spacing : GetStandardSpacings())
      AddOption(
          options, FormatFastenerSpacing(spacing, true), spacing, [](auto& each) -> auto& { return each.spacing; });
  }
  for (int end : {0, 1}) {
    if (control == WallForm::Holddown[end]) return ListHolddowns(input.GetStructure(), end);
    for (int studs = 1; control == WallForm::EndStuds[end] && studs <= 6; ++studs)
      AddOption(
          options, Format("%d", studs), studs, [end](auto& each) -> auto& { return each.ends[end].endStuds; });
  }
  return options;
}

constexpr int OfSide[] = {WallForm::Material,     WallForm::Thickness,   WallForm::Orientation, WallForm::Fastener,
                          WallForm::FastenerSize, WallForm::EdgeSpacing, WallForm::FieldSpacing};
constexpr int OfWall[] = {WallForm::StandardWall, WallForm::Line,        WallForm::Type,        WallForm::StudSpacing,
                          WallForm::EndStuds[0],  WallForm::EndStuds[1], WallForm::Holddown[0], WallForm::Holddown[1]};

}  // namespace

FieldStates DescribeWalls(const LayoutInput& input, const WallFormChoices& choices) {
  const WWallArray& all = input.GetStructure().walls;
  const std::vector<int> walls = GetWalls(input);
  const WShearWall* first = walls.empty() ? nullptr : all[walls.front()];
  const bool skew = first && first->GetOrientation() == WLineOrientation::Skew;
  std::string names = first ? "" : LoadText(NoWallSelected);
  for (int wall : walls) names += (names.empty() ? "" : ", ") + all[wall]->name;
  FieldStates fields{ShowText(WallForm::Names, names)};
  const auto show = [&](int control, float value) {
    fields.push_back(
        (first ? ShowQuantity(control, Place, value) : ShowText(control, "")).EnabledIf(walls.size() == 1 && !skew));
  };
  show(WallForm::Place, first ? first->GetPlaneCoordinate() : 0);
  show(WallForm::Start, first ? first->GetStart() : 0);
  show(WallForm::End, first ? first->GetEnd() : 0);
  fields.push_back(
      ShowChoices(WallForm::Side, {{"Exterior side", "Interior side", "Both sides"}, static_cast<int>(choices.side)})
          .EnabledIf(first));

  const auto list = [&](int control, bool enabled) {
    ChoiceList shown;
    if (first) {
      for (const Option& option : ListOptions(input, *first, choices, control))
        shown.Add(option.text, std::ranges::all_of(walls, [&](int wall) { return option.isChosen(*all[wall]); }));
    }
    fields.push_back(ShowChoices(control, std::move(shown)).EnabledIf(first && enabled));
  };
  const int side = choices.side == WallSideShown::Interior ? 1 : 0;
  const bool designed = first && !first->IsProprietary(), sheathed = designed && first->sides[side].HasSheathing();
  for (int control : OfWall) list(control, control != WallForm::Line || !skew);
  for (int control : OfSide) list(control, control == WallForm::Material ? designed : sheathed);
  const bool proprietary = first && std::ranges::all_of(walls, [&](int wall) { return all[wall]->IsProprietary(); });
  const ProprietaryWall entered = first ? first->proprietary : ProprietaryWall();
  fields.push_back(ShowControl(WallForm::Proprietary).ShownIf(proprietary));
  fields.push_back(ShowCheck(WallForm::NotDesigned, entered.notDesigned).ShownIf(proprietary));
  for (int group : {0, 1}) {
    const QuantityField& field = entered.notDesigned ? Rigidity : Deflection;
    fields.push_back(ShowQuantity(WallForm::Capacity[group], Force, entered.capacity[group])
                         .EnabledIf(!entered.notDesigned)
                         .ShownIf(proprietary));
    fields.push_back(ShowQuantity(WallForm::Deflection[group], field, entered.deflection[group]).ShownIf(proprietary));
  }
  const auto isBlocked = [&](int wall) { return all[wall]->sides[side].fastening.blocked; };
  const bool allBlocked = first && std::ranges::all_of(walls, isBlocked);
  fields.push_back(ShowCheck(WallForm::Blocked, allBlocked)
                       .EnabledIf(sheathed)
                       .MixedIf(!allBlocked && std::ranges::any_of(walls, isBlocked)));
  return fields;
}

namespace {

Refusal MoveWall(const LayoutInput& input, int wall, const FieldEntry& entry) {
  const WShearWall& moved = *input.GetStructure().walls[wall];
  const bool across = entry.control == WallForm::Place;
  const WallEnd end = entry.control == WallForm::Start ? WallEnd::Start : WallEnd::End;
  float value = across ? moved.GetPlaneCoordinate() : end == WallEnd::Start ? moved.GetStart() : moved.GetEnd();
  if (Refusal refusal = TakeQuantity(entry, Place, value)) return refusal;
  return input.Change([&](LayoutContent& content) -> Refusal {
    const WallMoveRules rules = GetWallMoveRules(content.settings.design);
    const Refusal refusal = across ? MoveAcross(content.structure, wall, value, rules)
                                   : MoveEnd(content.structure, wall, end, value, rules);
    if (!refusal) FitBlocksToWalls(content.structure);
    return refusal;
  });
}

// Another material has fasteners of its own; what the new one does not know is left to the design.
void FitFastening(SheathingSide& side, int o86Edition) {
  const std::vector<FastenerKind> kinds = GetFastenerKindsFor(side.sheathing, o86Edition);
  if (!kinds.empty() && std::ranges::find(kinds, side.fastening.kind) == kinds.end()) {
    side.fastening.kind = kinds.front();
    side.fastening.size = INailing::UnknownSize;
  }
  const auto keep = [](auto& value, const auto& candidates) {
    if (std::ranges::find(candidates, value) == candidates.end()) value = {};
  };
  keep(side.sheathing.thickness, GetThicknessCandidates(side));
  keep(side.fastening.size, GetFastenerCandidates(side));
  keep(side.fastening.edgeSpacing, GetEdgeSpacingCandidates(side));
  keep(side.fastening.fieldSpacing, GetFieldSpacingCandidates(side, 0));
}

// With the setting that the walls of a line are built alike, the others of the line and level change too.
std::vector<int> AddLineWalls(const LayoutInput& input, std::vector<int> walls) {
  const WStructure& structure = input.GetStructure();
  const std::vector<int> chosen = walls;
  for (int i : chosen) {
    const int line = FindLineOfWall(structure.lines, i);
    if (line == -1) continue;
    for (int other : structure.lines[line].walls) {
      const WShearWall &wall = *structure.walls[i], &beside = *structure.walls[other];
      const bool alike = beside.level == wall.level && beside.IsShearWall() == wall.IsShearWall();
      if (alike && std::ranges::find(walls, other) == walls.end()) walls.push_back(other);
    }
  }
  return walls;
}

Refusal TakeProprietary(const FieldEntry& entry, ProprietaryWall& wall) {
  for (int group : {0, 1}) {
    if (entry.control == WallForm::Capacity[group]) return TakeQuantity(entry, Force, wall.capacity[group]);
    if (entry.control == WallForm::Deflection[group])
      return TakeQuantity(entry, wall.notDesigned ? Rigidity : Deflection, wall.deflection[group]);
  }
  return {};
}

}  // namespace

Refusal ApplyWalls(LayoutInput& input, WallFormChoices& choices, const FieldEntry& entry) {
  const std::vector<int> walls = GetWalls(input);
  if (walls.empty()) return {};
  if (entry.control == WallForm::Side) {
    choices.side = static_cast<WallSideShown>(std::clamp(entry.index, 0, 2));
    return {};
  }
  if (entry.control == WallForm::Place || entry.control == WallForm::Start || entry.control == WallForm::End)
    return MoveWall(input, walls.front(), entry);

  std::function<void(WShearWall&)> choose;
  const auto isProprietary = [&](const int(&controls)[2]) {
    return std::ranges::find(controls, entry.control) != std::end(controls);
  };
  if (isProprietary(WallForm::Capacity) || isProprietary(WallForm::Deflection)) {
    ProprietaryWall entered = input.GetStructure().walls[walls.front()]->proprietary;
    if (Refusal refusal = TakeProprietary(entry, entered)) return refusal;
    choose = [=](WShearWall& wall) { wall.proprietary = entered; };
  } else if (entry.control == WallForm::NotDesigned) {
    choose = [&](WShearWall& wall) { wall.proprietary.notDesigned = entry.checked; };
  } else if (entry.control == WallForm::Blocked) {
    choose = [&](WShearWall& wall) {
      for (int side : {0, 1}) {
        const bool shown = choices.side == WallSideShown::Both || side == static_cast<int>(choices.side);
        if (shown) wall.sides[side].fastening.blocked = entry.checked;
      }
    };
  } else {
    const WShearWall& first = *input.GetStructure().walls[walls.front()];
    const Options options = ListOptions(input, first, choices, entry.control);
    if (entry.index < 0 || entry.index >= std::ssize(options)) return {};
    choose = options[entry.index].choose;
  }
  constexpr int ownOfEach[] = {WallForm::Line, WallForm::Holddown[0], WallForm::Holddown[1]};
  const bool isOwn = std::ranges::find(ownOfEach, entry.control) != std::end(ownOfEach);
  const bool spreads = input.settings.design.sameMaterials && !isOwn;
  return input.Change([&](LayoutContent& content) -> Refusal {
    for (int i : spreads ? AddLineWalls(input, walls) : walls) {
      WShearWall& wall = *content.structure.walls[i];
      choose(wall);
      if (entry.control == WallForm::Material) {
        for (SheathingSide& side : wall.sides) {
          if (side.HasSheathing()) FitFastening(side, input.settings.design.o86Edition);
        }
      }
      for (SheathingSide& side : wall.sides) {
        if (side.sheathing.thickness > 0) ChoosePanel(side.sheathing);
      }
      if (wall.openingsFollowHolddowns) wall.SetOpeningsFollowHolddowns(true);
    }
    return {};
  });
}
