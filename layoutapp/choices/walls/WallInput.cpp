#include "layoutapp/choices/walls/WallInput.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/BuildingEdits.h"
#include "building/structure/LineMaterials.h"
#include "building/structure/WallMoves.h"
#include "building/walls/WallFraming.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/units/Numerics.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/FieldLimits.h"
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/walls/OtherPrograms.h"
#include "layoutapp/choices/walls/WallChanges.h"
#include "layoutapp/choices/walls/WallEnds.h"
#include "layoutapp/editor/WallTool.h"
#include "layoutapp/files/StandardWallsFile.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

enum WallText : int {
  NoWallSelected = 62110,
  MakeStandard = 62123,
  DeleteStandard = 62124,
  GiveUpOwn = 62125,
  OtherEndStuds = 62168
};

const QuantityField Place{.kind = Quantity::Length, .style = {.precision = 3}},
    Length{.kind = Quantity::Length, .style = {.label = true}}, Force{.kind = Quantity::Force, .atLeast = 0},
    Deflection{.kind = Quantity::ShortLength, .atLeast = 0},
    Rigidity{.style = {.precision = 0}, .atLeast = 0, .atMost = 1e7f},
    DeadLoad{.kind = Quantity::LineLoad, .atLeast = 0};

// Places are shown and typed in decimal feet, as the rulers of the plan have them.
class DecimalFeet {
  SetRevert<UNITS> style_{Formats.ImperialLengthStyle, Scale::Foot};
};

// What one lb/in for each foot of wall is in stored units, or one N/mm for each metre.
float GetRigidityUnit() {
  return ToInternalAreaLoad(1, DisplayUnitSystem, 1, 1) / (IsMetric() ? Scale::Metre : Scale::Foot);
}
const char* GetRigidityLabel() {
  return IsMetric() ? "N/mm/m" : "lbs/in/ft";
}

struct ListRow {
  int control;
  WallChoice choice = WallChoice::Other;
};
constexpr ListRow OfSide[] = {{WallForm::Material, WallChoice::Material},
                              {WallForm::Thickness, WallChoice::Thickness},
                              {WallForm::SpanRating},
                              {WallForm::Plies, WallChoice::PanelMark},
                              {WallForm::Orientation, WallChoice::Orientation},
                              {WallForm::Underlay},
                              {WallForm::Fastener, WallChoice::Fastener},
                              {WallForm::FastenerSize, WallChoice::FastenerSize},
                              {WallForm::Diameter, WallChoice::FastenerSize},
                              {WallForm::EdgeSpacing, WallChoice::EdgeSpacing},
                              {WallForm::FieldSpacing, WallChoice::FieldSpacing}};
constexpr ListRow OfWall[] = {{WallForm::Line},
                              {WallForm::Type},
                              {WallForm::StudMaterial, WallChoice::Lumber},
                              {WallForm::StudSpecies, WallChoice::Lumber},
                              {WallForm::StudGrade, WallChoice::Lumber},
                              {WallForm::StudWidth},
                              {WallForm::StudDepth},
                              {WallForm::StudSpacing}};

const ListRow* FindList(int control) {
  for (const std::span<const ListRow> rows : {std::span<const ListRow>(OfSide), std::span<const ListRow>(OfWall)})
    for (const ListRow& row : rows)
      if (row.control == control) return &row;
  return nullptr;
}

template <class Get>
FieldState ShowSharedQuantity(int control, const QuantityField& field, const ShownWalls& shown, Get get) {
  FieldState state = ShowQuantity(control, field, shown ? get(shown.First()) : 0);
  const bool shared =
      shown && shown.All([&](const WShearWall& wall) { return AreEqual(get(wall), get(shown.First())); });
  if (!shared) state.text = "";
  return std::move(state).EnabledIf(!!shown);
}
template <class Get>
FieldState ShowSharedCheck(int control, const ShownWalls& shown, Get get) {
  const bool all = shown && shown.All(get);
  return ShowCheck(control, all).MixedIf(!all && shown.Any(get)).EnabledIf(!!shown);
}

// --- what is shown ---

// Of the design, while it holds: "wall group 1, 3" of the report.
std::string ListDesignGroups(const LayoutInput& input) {
  if (!input.editor.AreResultsCurrent()) return {};
  std::set<int> groups;
  for (const int wall : input.editor.GetSelection().walls)
    for (const WallDesign& design : input.editor.GetResults().design->walls.at(static_cast<size_t>(wall)).designs)
      if (design.group >= 0) groups.insert(design.group + 1);
  std::string list;
  for (const int group : groups) list += (list.empty() ? "wall group " : ", ") + std::to_string(group);
  return list;
}

// "shear line 1", "shear lines 1, A"
std::string NameLines(const LayoutInput& input) {
  std::set<int> lines;
  for (const int wall : input.editor.GetSelection().walls)
    lines.insert(FindLineOfWall(input.GetStructure().lines, wall));
  lines.erase(-1);
  std::string names;
  for (const int line : lines)
    names += (!names.empty()      ? ", "
              : lines.size() == 1 ? "shear line "
                                  : "shear lines ") +
             input.GetStructure().lines[line].name;
  return names;
}

std::string DescribeSelected(const LayoutInput& input, const ShownWalls& shown) {
  if (!shown) return LoadText(NoWallSelected);
  std::string text;
  for (const WShearWall* wall : shown.walls) {
    const std::string name = wall->GetBaseName().empty() ? "skew wall" : wall->GetBaseName();  // on no shear line
    text += (text.empty() ? "" : ", ") + name;
  }
  text += Format(": level %d", shown.First().level);
  if (const std::string lines = NameLines(input); !lines.empty()) text += ", " + lines;
  if (shown.walls.size() == 1) {
    text += Format(", %s long, %s high", Length.Write(GetWallLength(shown.First())),
                   Length.Write(shown.First().GetHeight(WHeightOf::Lower)));
  }
  const std::string groups = ListDesignGroups(input);
  return groups.empty() ? text : text + ", " + groups;
}

void DescribePlace(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                   FieldStates& fields) {
  const ShownWalls none(input, {});  // what is selected, whatever is edited
  const ShownWalls& selected = choices.draft ? none : shown;
  fields.push_back(ShowControl(WallForm::Selected).ShownIf(!choices.draft));
  fields.push_back(ShowText(WallForm::Names, DescribeSelected(input, selected)));
  const bool one = selected.walls.size() == 1 && selected.First().GetOrientation() != WLineOrientation::Skew;
  const DecimalFeet feet;
  const auto show = [&](int control, auto get) {
    FieldState state = ShowQuantity(control, Place, one ? get(selected.First()) : 0).EnabledIf(one);
    if (!one) state.text = "";
    fields.push_back(std::move(state));
  };
  show(WallForm::Place, [](const WShearWall& wall) { return wall.GetPlaneCoordinate(); });
  show(WallForm::Start, [](const WShearWall& wall) { return wall.GetStart(); });
  show(WallForm::End, [](const WShearWall& wall) { return wall.GetEnd(); });
  fields.push_back(ShowSharedQuantity(WallForm::DeadLoad, DeadLoad, selected,
                                      [](const WShearWall& wall) { return std::max(wall.lineLoad, 0.f); }));
  fields.push_back(ShowSharedCheck(WallForm::LoadsWholeLine, selected,
                                   [](const WShearWall& wall) { return wall.lineLoadSwitch > 0; }));
}

// The standard wall that new walls are built like.
int FindModelOfNewWalls(const LayoutInput& input, const StandardWalls& library) {
  return library.Find(MakeWallModels(library, input.GetContent().settings.buildingDefaults).interior.name);
}

ChoiceList ShowNewWalls(const LayoutInput& input, const StandardWalls& library) {
  ChoiceList list;
  for (const WShearWall* wall : library.walls) list.Add(wall->name);
  list.selected = FindModelOfNewWalls(input, library);
  return list;
}

// The standard walls with a design group that are built as the wall is.
const WShearWall* FindGroupFor(const WallFormChoices& choices, const WShearWall& wall) {
  if (!choices.library) return nullptr;
  for (const WShearWall* standard : choices.library->walls)
    if (standard->standardWall != -1 &&
        IsSameDesign(GetConstruction(wall), GetConstruction(*standard), IgnoreInDesign::EndStuds))
      return standard;
  return nullptr;
}

// Whether a wall is built as none of them.
auto IsOwn(const std::vector<WallOption>& standards) {
  return [&](const WShearWall& wall) {
    return std::ranges::none_of(standards, [&](const WallOption& standard) { return standard.isChosen(wall); });
  };
}

void DescribeStandard(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                      FieldStates& fields) {
  const bool editing = choices.draft.has_value();
  ChoiceList list;
  if (editing) {
    for (const WShearWall* wall : choices.draft->GetLibrary().walls)
      list.Add(wall->name, wall == &choices.draft->GetWall());
  } else if (shown) {
    const std::vector<WallOption> options = ListWallOptions(input, choices, shown, WallForm::StandardWall);
    for (const WallOption& option : options) list.Add(option.text, shown.All(option.isChosen));
    if (choices.library && shown.All(IsOwn(options))) list.Add("As entered below", true);
  } else if (choices.library) {
    list = ShowNewWalls(input, *choices.library);
  }
  // With one material for a line an entry reaches all its walls.
  const std::string lines = shown && !editing && input.settings.design.sameMaterials ? NameLines(input) : "";
  fields.push_back(ShowControl(WallForm::Construction)
                       .WithCaption(editing          ? "Edit standard wall"
                                    : !shown         ? "New walls"
                                    : !lines.empty() ? "Construction of " + lines
                                                     : "Construction"));
  fields.push_back(ShowChoices(WallForm::StandardWall, std::move(list))
                       .WithCaption(editing ? "Wall" : "Built as")
                       .EnabledIf(choices.library));
  fields.push_back(ShowControl(WallForm::EditLibrary).EnabledIf(choices.library).ShownIf(!editing));
  fields.push_back(ShowControl(WallForm::Library).ShownIf(editing));
  for (const int button :
       std::initializer_list<int>{WallForm::New, WallForm::Copy, WallForm::Delete, WallForm::Save, WallForm::Cancel})
    fields.push_back(ShowControl(button).ShownIf(editing));
  fields.push_back(ShowText(WallForm::Name, editing ? choices.draft->GetWall().name : "").ShownIf(editing));
  const bool mayJoin = editing || shown.All([&](const WShearWall& wall) {
    return wall.standardWall != -1 || FindGroupFor(choices, wall);
  });
  fields.push_back(
      ShowSharedCheck(WallForm::InGroup, shown, [](const WShearWall& wall) { return wall.standardWall != -1; })
          .WithCaption(editing ? "Design as a group" : "Design in group")
          .EnabledIf(shown && mayJoin));
}

struct ShownList {
  int control;
  bool shown = true, enabled = true;
  std::string caption = {};
};

// Which lists a side has, by its material.
std::vector<ShownList> ListFieldsOfSide(const ShownWalls& shown, int o86Edition) {
  const bool designed = shown && shown.All([](const WShearWall& wall) { return !wall.IsProprietary(); });
  const int side = shown ? shown.sides.front() : 0;
  const auto material = [&](const WShearWall& wall) { return wall.sides[side].sheathing.material; };
  // What walls of different materials have in common has no list.
  const bool sheathed = designed && shown.Side().HasSheathing() && shown.Share(material);
  const SheathingSide none = [] {
    SheathingSide bare;
    bare.sheathing.material = SheathingMaterial::NoSheathing;
    return bare;
  }();
  const SheathingSide& first = shown ? shown.Side() : none;
  const ISheathing& sheathing = first.sheathing;
  const bool osb = IsCanada() && sheathing.material == SheathingMaterial::Osb;
  const bool twoPly = IsUSA() && sheathing.material == SheathingMaterial::GypsumWallboard2Ply,
             lumber = IsUSA() && sheathing.GetDesignClass() == SheathingClass::Lumber;
  const bool sameFastener =
      sheathed && shown.Share([&](const WShearWall& wall) { return wall.sides[side].fastening.kind; });
  return {{WallForm::Material, true, designed},
          {WallForm::Thickness, true, sheathed},
          {WallForm::SpanRating, IsUSA(), sheathed && !GetSpanRatingsFor(sheathing).empty()},
          {WallForm::Plies, true, sheathed && (osb || !GetPliesFor(sheathing).empty()), osb ? "Panel mark" : "Plies"},
          {WallForm::Orientation, true, sheathed && GetOrientationsFor(sheathing).size() > 1},
          {WallForm::Underlay, true, sheathed && MayBeOverGypsum(sheathing)},
          {WallForm::Fastener, true, sheathed},
          {WallForm::FastenerSize, true, sameFastener, IsCanada() ? "Length" : "Size"},
          {WallForm::Diameter, IsCanada(),
           sameFastener &&
               (first.fastening.kind == FastenerKind::PowerDrivenNail || !GetDiametersFor(first, o86Edition).empty())},
          {WallForm::EdgeSpacing, true, sheathed,
           twoPly   ? "Base spacing"
           : lumber ? "No. of edge nails"
                    : "Edge spacing"},
          {WallForm::FieldSpacing, true, sheathed,
           twoPly   ? "Face spacing"
           : lumber ? "No. of field nails"
                    : "Field spacing"}};
}

void DescribeLists(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                   FieldStates& fields) {
  std::vector<ShownList> lists = ListFieldsOfSide(shown, input.settings.design.o86Edition);
  const bool designed = shown && shown.All([](const WShearWall& wall) { return !wall.IsProprietary(); });
  for (const ListRow& row : OfWall) {
    const bool ofAll = row.control == WallForm::Type || row.control == WallForm::Line;
    lists.push_back({row.control, true, ofAll ? !!shown : designed});
  }
  for (const ShownList& list : lists) {
    ChoiceList entries;
    if (shown && (list.enabled || list.control == WallForm::Material))
      for (const WallOption& option : ListWallOptions(input, choices, shown, list.control))
        entries.Add(option.text, shown.All(option.isChosen));
    const bool alone = list.control == WallForm::Line && entries.texts.size() < 2;
    FieldState state = ShowChoices(list.control, std::move(entries));
    const auto typed = shown && list.enabled ? GetTypedSize(input, shown, list.control) : std::nullopt;
    state.editable = typed.has_value();
    const bool shared = typed && shown.All([&](const WShearWall& wall) {
      return AreEqual(typed->get(wall), typed->get(shown.First()));
    });
    if (typed) state.text = shared ? typed->Write(shown.First()) : "";
    if (!list.caption.empty()) state.caption = list.caption;
    fields.push_back(std::move(state).EnabledIf(list.enabled && !alone).ShownIf(list.shown));
  }
}

void DescribeSide(const WallFormChoices& choices, const ShownWalls& shown, FieldStates& fields) {
  const bool interior = shown && !choices.draft && shown.First().IsInterior();
  const int chosen = shown.sides.size() == 2 ? 2 : shown.sides.front();
  fields.push_back(ShowChoices(WallForm::Side, {{interior ? "Side 1" : "Exterior side",
                                                 interior ? "Side 2" : "Interior side", "Both sides alike"},
                                                chosen})
                       .EnabledIf(shown && !shown.First().IsProprietary()));
  const int side = shown.sides.front();
  const bool sheathed = shown && shown.All([&](const WShearWall& wall) {
    return !wall.IsProprietary() && wall.sides[side].HasSheathing();
  });
  const auto all = [&](auto test) { return sheathed && shown.All([&](const WShearWall& wall) { return test(wall); }); };
  const auto check = [&](int control, auto get, bool enabled) {
    fields.push_back(ShowSharedCheck(control, shown, [&](const WShearWall& wall) {
                       return get(wall.sides[side]);
                     }).EnabledIf(enabled));
  };
  // Where the wall has another state than it must have, the user can mend that.
  check(
      WallForm::Blocked, [](const SheathingSide& each) { return each.HasSheathing() && each.fastening.blocked; },
      sheathed && !all([&](const WShearWall& wall) {
        return GetFixedBlocking(wall.sides[side], wall.GetHeight(WHeightOf::Lower)) ==
               wall.sides[side].fastening.blocked;
      }));
  check(
      WallForm::Variant, [](const SheathingSide& each) { return each.sheathing.variant; },
      all([&](const WShearWall& wall) { return HasVariant(wall.sides[side].sheathing); }));
  const bool lath = shown && shown.Side().sheathing.IsPlaster();
  fields.back().caption = lath ? "Staggered lath" : "OSB";
  fields.back().shown = IsUSA();
  check(
      WallForm::RingShank, [](const SheathingSide& each) { return each.fastening.alternateDiameters; },
      all([&](const WShearWall& wall) {
        return wall.type == WallType::NotShearWall && MayHaveRingShank(wall.sides[side].fastening);
      }));
  fields.back().shown = IsUSA();
}

void DescribeProprietary(const ShownWalls& shown, FieldStates& fields) {
  const bool proprietary = shown && shown.All([](const WShearWall& wall) { return wall.IsProprietary(); });
  const auto notDesigned = [](const WShearWall& wall) { return wall.proprietary.notDesigned; };
  const bool onlyRigid = proprietary && shown.All(notDesigned), mixed = proprietary && !shown.Share(notDesigned);
  fields.push_back(ShowControl(WallForm::Details).ShownIf(!proprietary));
  fields.push_back(ShowControl(WallForm::Proprietary).ShownIf(proprietary));
  fields.push_back(ShowSharedCheck(WallForm::NotDesigned, shown, notDesigned).ShownIf(proprietary));
  fields.push_back(ShowText(WallForm::DeflectionCaption, onlyRigid ? "Rigidity" : "Deflection at capacity"));
  for (const int group : {0, 1}) {
    fields.push_back(ShowSharedQuantity(WallForm::Capacity[group], Force, shown,
                                        [&](const WShearWall& wall) { return wall.proprietary.capacity[group]; })
                         .EnabledIf(!onlyRigid && !mixed)
                         .ShownIf(proprietary));
    const float unit = onlyRigid ? GetRigidityUnit() : 1;
    FieldState moves =
        ShowSharedQuantity(WallForm::Deflection[group], onlyRigid ? Rigidity : Deflection, shown,
                           [&](const WShearWall& wall) { return wall.proprietary.deflection[group] / unit; });
    if (onlyRigid) moves.unit = GetRigidityLabel();
    fields.push_back(std::move(moves).EnabledIf(!mixed).ShownIf(proprietary));
  }
}

FieldStates DescribeConstruction(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown) {
  FieldStates fields;
  DescribeProprietary(shown, fields);
  DescribeSide(choices, shown, fields);
  DescribeLists(input, choices, shown, fields);
  DescribeWallEnds(input, choices, shown, fields);
  return fields;
}

// Chooses what is shown, and changes no wall.
bool IsToLookAt(int control) {
  return control == WallForm::Side || control == WallForm::Details || control == WallForm::Proprietary;
}

}  // namespace

FieldStates DescribeWalls(const LayoutInput& input, const WallFormChoices& choices) {
  const ShownWalls shown(input, choices);
  FieldStates fields;
  DescribePlace(input, choices, shown, fields);
  DescribeStandard(input, choices, shown, fields);
  const int model = shown || !choices.library ? -1 : FindModelOfNewWalls(input, *choices.library);
  FieldStates construction;
  if (model == -1) {
    construction = DescribeConstruction(input, choices, shown);
  } else {  // without a selection how new walls are built, to look at
    WallFormChoices ofModel = choices;
    ofModel.draft.emplace(*choices.library, model);
    construction = DescribeConstruction(input, ofModel, ShownWalls(input, ofModel));
    for (FieldState& field : construction) field.enabled = IsToLookAt(field.control);
  }
  fields.insert(fields.end(), construction.begin(), construction.end());
  FitToProgram(input, choices, shown, fields);
  return fields;
}

// --- entries ---

namespace {

Refusal MoveWall(const LayoutInput& input, int wall, const FieldEntry& entry) {
  const WShearWall& moved = *input.GetStructure().walls[wall];
  const bool across = entry.control == WallForm::Place;
  const WallEnd end = entry.control == WallForm::Start ? WallEnd::Start : WallEnd::End;
  const DecimalFeet feet;
  float value = across ? moved.GetPlaneCoordinate() : end == WallEnd::Start ? moved.GetStart() : moved.GetEnd();
  if (entry.text == Place.Write(value) || Trim(entry.text).empty()) return {};
  const float before = value;
  if (Refusal refusal = TakeQuantity(entry, Place, value)) return refusal;
  if (const SnappedPlace snapped = FindSnappedPlace(input, Place, value); AreEqual(snapped.value, before))
    return snapped.notice;
  return input.Change([&](LayoutContent& content) -> Refusal {
    value = SnapTypedPlace(input, Place, value);
    if (across) return MoveWallAcross(input.editor, content, wall, value);
    return MoveWallEnd(input.editor, content, wall, end, value);
  });
}

// An end that keeps the direction of its wall goes along it. Others stand on the grid.
Refusal MoveSkewWall(const LayoutInput& input, int wall, const FieldEntry& entry, bool keepAngle) {
  if (Trim(entry.text).empty()) return {};
  const WShearWall& moved = *input.GetStructure().walls[wall];
  const WPoint low = moved.GetLowEnd().InPlan(), high = moved.GetHighEnd().InPlan();
  WallEnd end = entry.control == WallForm::EndX || entry.control == WallForm::End ? WallEnd::End : WallEnd::Start;
  WPoint to = end == WallEnd::End ? high : low;
  if (entry.control == WallForm::Angle) {  // about its lower end in plan
    float degrees = 0;
    if (Refusal refusal = TakeQuantity(entry, {.atLeast = -180, .atMost = 180}, degrees)) return refusal;
    constexpr float unseen = 0.05f;
    if (std::abs(degrees - RadiansToDegrees(moved.GetPlanAngle())) < unseen) return {};
    end = low.y <= high.y ? WallEnd::End : WallEnd::Start;
    to = end == WallEnd::End ? TurnEnd(high, low, degrees) : TurnEnd(low, high, degrees);
  } else {
    const int axis = entry.control == WallForm::Place || entry.control == WallForm::EndX ? 0 : 1;
    const WPoint way = high - low, from = to;
    if (entry.text == Place.Write(from[axis])) return {};
    if (Refusal refusal = TakeQuantity(entry, Place, to[axis])) return refusal;
    if (keepAngle)
      to[1 - axis] += way[1 - axis] / way[axis] * (to[axis] - from[axis]);
    else
      to[axis] = FindSnappedPlace(input, Place, to[axis]).value;
  }
  return input.Change([&](LayoutContent& content) -> Refusal {
    return KeepForceTransfer(content, [&] {
      return MoveEndToPoint(content.structure, wall, end, to, GetWallMoveRules(content.settings.design));
    });
  });
}

// By x and y of both ends.
Refusal MoveByCoordinates(const LayoutInput& input, int wall, FieldEntry entry, bool keepAngle) {
  const WLineOrientation orientation = input.GetStructure().walls[wall]->GetOrientation();
  if (orientation == WLineOrientation::Skew) return MoveSkewWall(input, wall, entry, keepAngle);
  if (orientation == WLineOrientation::ConstantY)
    entry.control = entry.control == WallForm::Place   ? WallForm::Start
                    : entry.control == WallForm::Start ? WallForm::Place
                                                       : WallForm::End;
  return MoveWall(input, wall, entry);
}

// Of the line of a selected wall, on its level.
std::vector<WShearWall*> FindWallsOfLine(WStructure& structure, int selected) {
  std::vector<WShearWall*> found;
  const int line = FindLineOfWall(structure.lines, selected);
  if (line == -1) return found;
  for (const int wall : structure.lines[line].walls)
    if (structure.walls[wall]->level == structure.walls[selected]->level) found.push_back(structure.walls.GetAt(wall));
  return found;
}

Refusal TakeDeadLoad(const LayoutInput& input, const ShownWalls& shown, const FieldEntry& entry) {
  QuantityField field = LimitedField::Load(Quantity::LineLoad);
  field.atLeast = 0;
  float load = 0;
  if (Refusal refusal = TakeQuantity(entry, field, load)) return refusal;
  if (shown.All([&](const WShearWall& wall) { return DeadLoad.Write(wall.lineLoad) == DeadLoad.Write(load); }))
    return {};
  return input.Change([&](LayoutContent& content) -> Refusal {
    for (const int selected : input.editor.GetSelection().walls) {
      WShearWall& wall = *content.structure.walls.GetAt(selected);
      wall.lineLoad = load;
      if (wall.lineLoadSwitch <= 0) continue;
      for (WShearWall* each : FindWallsOfLine(content.structure, selected)) {
        each->lineLoad = load;
        each->lineLoadSwitch = true;
      }
    }
    return {};
  });
}

// The load of the selected walls goes to the others of their line, unless they have none or several.
Refusal LoadWholeLine(const LayoutInput& input, bool whole) {
  return input.Change([&](LayoutContent& content) -> Refusal {
    const std::vector<int>& selected = input.editor.GetSelection().walls;
    const auto standsBeside = [&](int wall, int other) {
      return FindLineOfWall(content.structure.lines, wall) == FindLineOfWall(content.structure.lines, other) &&
             content.structure.walls[wall]->level == content.structure.walls[other]->level;
    };
    for (const int wall : selected) {
      WShearWall& own = *content.structure.walls.GetAt(wall);
      const float load = own.lineLoad;
      own.lineLoadSwitch = whole;
      const bool spreads =
          whole && load > 0 && std::ranges::all_of(selected, [&](int other) {
            return !standsBeside(wall, other) || AreEqual(content.structure.walls[other]->lineLoad, load);
          });
      for (WShearWall* each : FindWallsOfLine(content.structure, wall)) {
        each->lineLoadSwitch = whole;
        if (spreads) each->lineLoad = load;
      }
    }
    return {};
  });
}

// The side that has sheathing serves as the model.
void MakeSidesAlike(WShearWall& wall) {
  const size_t model = wall.sides[0].HasSheathing() ? 0 : 1;
  wall.sides[1 - model] = wall.sides[model];
}

Refusal ChooseSide(LayoutInput& input, WallFormChoices& choices, int index) {
  choices.side = static_cast<WallSideShown>(std::clamp(index, 0, 2));
  const ShownWalls shown(input, choices);
  if (choices.side != WallSideShown::Both || !shown || shown.sides.size() == 2) return {};
  const Refusal refusal = ChangeWalls(input, choices, {.chosen = WallChoice::Material},
                                      [](WShearWall& wall, WStructure&) { MakeSidesAlike(wall); });
  if (refusal) choices.side = WallSideShown::Exterior;
  return refusal;
}

// --- the library ---

// Walls count as built like a standard wall whatever end studs they have, and get its own with it.
void TellEndStuds(const LayoutInput& input, WShearWall& wall, const std::function<void(WShearWall&)>& build) {
  const std::array<int, 2> before = GetConstruction(wall).endStuds;
  build(wall);
  if (const std::array<int, 2> now = GetConstruction(wall).endStuds; now != before)
    input.editor.Tell(Format(LoadText(OtherEndStuds), now[0], now[1]));
}

Refusal ChooseStandard(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown, int index) {
  if (!choices.library || index < 0) return {};
  if (choices.draft) {
    choices.draft->Choose(index);
    return {};
  }
  if (!shown)
    return input.editor.ChangeBeside(LayoutHint::SelectionChanged, [&](LayoutContent& content) -> Refusal {
      content.settings.buildingDefaults.standardWalls[1] = choices.library->walls.GetAt(index)->name;
      return {};
    });
  const auto options = ListWallOptions(input, choices, shown, WallForm::StandardWall);
  if (index >= std::ssize(options)) return {};  // as entered
  const std::string question = Format(LoadText(GiveUpOwn), options[static_cast<size_t>(index)].text);
  if (shown.Any(IsOwn(options)) && AskUser({question, Severity::Question, Buttons::YesNo}) != Answer::Yes) return "";
  // Other walls of the group that it leaves stay what they are, those of its line only take the materials.
  return ChangeWalls(input, choices, {.withGroup = false}, [&](WShearWall& wall, WStructure& structure) {
    const auto isWall = [&](int selected) { return structure.walls[selected] == &wall; };
    const auto& choose = options.at(static_cast<size_t>(index)).choose;
    if (std::ranges::any_of(input.editor.GetSelection().walls, isWall)) return TellEndStuds(input, wall, choose);
    WShearWall model(wall);
    choose(model);
    TakeMaterials(wall, model);
  });
}

Refusal JoinGroup(LayoutInput& input, WallFormChoices& choices, bool join) {
  if (choices.draft) {
    choices.draft->SetInGroup(join);
    return {};
  }
  return ChangeWalls(input, choices, {.withGroup = false}, [&](WShearWall& wall, WStructure&) {
    if (join && wall.standardWall != -1) return;  // several walls, some of which are in one
    const WShearWall* group = join ? FindGroupFor(choices, wall) : nullptr;
    if (!group) return wall.LeaveDesignGroup();
    TellEndStuds(input, wall, [&](WShearWall& joined) { SetConstruction(joined, GetConstruction(*group)); });
    wall.standardWall = group->standardWall;
    wall.standardWallName = group->name;
  });
}

void EditLibrary(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown) {
  if (!choices.library) return;
  int chosen = -1;
  if (shown) {
    const auto options = ListWallOptions(input, choices, shown, WallForm::StandardWall);
    const auto found = std::ranges::find_if(options, [&](const WallOption& each) { return shown.All(each.isChosen); });
    if (found != options.end()) chosen = static_cast<int>(found - options.begin());
  }
  // A wall that is built as none of them may be the first of its kind.
  std::optional<WShearWall> first;
  if (shown && chosen == -1 && AskUser({LoadText(MakeStandard), Severity::Question, Buttons::YesNo}) == Answer::Yes)
    first = shown.First();
  if (chosen == -1) chosen = FindModelOfNewWalls(input, *choices.library);
  choices.draft.emplace(*choices.library, chosen);
  if (!first) return;
  std::vector<const WShearWall*> founders;
  for (const int wall : input.editor.GetSelection().walls) founders.push_back(input.GetStructure().walls[wall]);
  choices.draft->AddFor(founders, *first);
}

// The walls of the design groups follow in one gesture.
Refusal SaveLibrary(LayoutInput& input, WallFormChoices& choices) {
  std::set<int> changed;
  bool holddownsGone = false;
  choices.draft->TakeChangesOf(*choices.library);
  const Refusal refusal = input.Change([&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    const WWallArray before = structure.walls;
    const std::vector<int> rebuilt = choices.draft->Follow(structure.walls);
    for (const int wall : rebuilt) {
      if (Refusal fault = FindWallFault(input, structure, *structure.walls[wall], true)) return fault;
      if (Refusal fault = FindWetSheathing(input, *structure.walls[wall], *before[wall])) return fault;
      holddownsGone |= LosesHolddowns(*before[wall], *structure.walls[wall]);
    }
    changed = {rebuilt.begin(), rebuilt.end()};
    const auto isOfOtherMaterial = [&](int wall) { return HasOtherMaterial(*structure.walls[wall], *before[wall]); };
    if (std::ranges::any_of(rebuilt, isOfOtherMaterial))
      if (Refusal refusal = FollowMaterials(input, content, changed)) return refusal;
    const auto isRenamed = [&](int wall) {
      return before[wall]->standardWall != structure.walls[wall]->standardWall ||
             before[wall]->standardWallName != structure.walls[wall]->standardWallName;
    };
    for (int wall = 0; wall < before.GetSize(); ++wall)
      if (isRenamed(wall)) return {};
    return rebuilt.empty() ? Refusal("") : Refusal();
  });
  if (refusal) return refusal;
  if (holddownsGone) input.editor.Tell(LoadText(HolddownsGone));
  const StandardWallDraft saved = *std::exchange(choices.draft, {});
  choices.library->walls = saved.GetLibrary().walls;
  FollowChangedGroups(input, choices, changed);
  input.editor.ChangeBeside(LayoutHint::SelectionChanged, [&](LayoutContent& content) -> Refusal {
    saved.Follow(content.settings.buildingDefaults);
    return {};
  });
  if (choices.saveLibrary) choices.saveLibrary(saved);
  return {};
}

Refusal ApplyLibrary(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown, const FieldEntry& entry) {
  if (entry.control == WallForm::EditLibrary) EditLibrary(input, choices, shown);
  if (!choices.draft) return {};
  StandardWallDraft& draft = *choices.draft;
  switch (entry.control) {
    case WallForm::Name: return draft.Rename(Trim(entry.text));
    case WallForm::New:
      draft.Add(StandardWalls::MakeBuiltIn(input.settings.design.o86Edition).walls.GetAt(0)[0]);
      draft.SetInGroup(!IsForBracedWalls());
      break;
    case WallForm::Copy: draft.Add(WShearWall(draft.GetWall())); break;
    case WallForm::Delete: {
      const std::string question = Format(LoadText(DeleteStandard), draft.GetWall().name);
      const bool isSure = draft.IsLast() || AskUser({question, Severity::Question, Buttons::YesNo}) == Answer::Yes;
      return isSure ? draft.Delete() : "";
    }
    case WallForm::Save: return SaveLibrary(input, choices);
    case WallForm::Cancel: choices.draft.reset(); break;
    default: break;
  }
  return {};
}

// --- what a wall is built of ---

Refusal TakeProprietary(const FieldEntry& entry, const ShownWalls& shown, WallChange& change) {
  const ProprietaryWall& first = shown.First().proprietary;
  for (const int group : {0, 1}) {
    const bool capacity = entry.control == WallForm::Capacity[group];
    if (!capacity && entry.control != WallForm::Deflection[group]) continue;
    QuantityField field = capacity ? LimitedField::Strength() : first.notDesigned ? Rigidity : LimitedField::Movement();
    const std::string rigidity = std::string("rigidity in ") + GetRigidityLabel();
    field.name = Format("The %s %s",
                        capacity            ? "capacity"
                        : first.notDesigned ? rigidity
                                            : "deflection",
                        group == 0 ? "in wind" : "in earthquakes");
    float value = 0;
    if (Refusal refusal = TakeQuantity(entry, field, value)) return refusal;
    const float unit = !capacity && first.notDesigned ? GetRigidityUnit() : 1;
    const auto get = [=](auto& wall) -> auto& {
      return (capacity ? wall.proprietary.capacity : wall.proprietary.deflection)[group];
    };
    if (shown.All([&](const WShearWall& wall) { return field.Write(get(wall) / unit) == field.Write(value); }))
      return {};
    change = [=](WShearWall& wall, WStructure&) { get(wall) = value * unit; };
  }
  return {};
}

Refusal ApplyCheck(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown, const FieldEntry& entry) {
  const bool checked = entry.checked;
  const WallScope scope{.chosen = entry.control == WallForm::Variant ? WallChoice::Material : WallChoice::Other};
  const auto ofSides = [&](auto get) {
    return ChangeWalls(input, choices, scope, [&](WShearWall& wall, WStructure&) {
      for (const int side : shown.sides) get(wall.sides[side]) = checked;
    });
  };
  switch (entry.control) {
    case WallForm::Blocked: return ofSides([](SheathingSide& side) -> bool& { return side.fastening.blocked; });
    case WallForm::Variant: return ofSides([](SheathingSide& side) -> bool& { return side.sheathing.variant; });
    case WallForm::RingShank:
      return ofSides([](SheathingSide& side) -> bool& { return side.fastening.alternateDiameters; });
    case WallForm::NotDesigned:
      return ChangeWalls(input, choices, {.withLine = false}, [&](WShearWall& wall, WStructure&) {
        if (wall.proprietary.notDesigned != checked) wall.proprietary.deflection = {};  // another quantity
        wall.proprietary.notDesigned = checked;
      });
    default: return {};
  }
}

Refusal ApplyList(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown, const ListRow& list,
                  const FieldEntry& entry) {
  const bool own = list.control == WallForm::Line;
  const WallScope scope{.chosen = list.choice, .withLine = !own && list.control != WallForm::Type, .withGroup = !own};
  const std::vector<WallOption> options = ListWallOptions(input, choices, shown, list.control);
  const std::optional<TypedWallSize> typed = GetTypedSize(input, shown, list.control);
  // A typed 0 is the first line, where that leaves the choice to the design.
  const bool isOpen =
      typed && entry.index < 0 && !options.empty() && options.front().text == ZeroText() && typed->IsAbout(entry, 0);
  int index = isOpen ? 0 : entry.index;
  // Metric sizes are listed as the inches that they are sold for, studs by nominal ones: typed, these are the same.
  if (typed && index < 0) {
    const auto listed =
        std::ranges::find_if(options, [&](const WallOption& option) { return typed->IsAbout(entry, option.text); });
    if (listed != options.end()) index = static_cast<int>(listed - options.begin());
  }
  if (index >= 0 && index < std::ssize(options))
    return ChangeWalls(input, choices, scope, [&](WShearWall& wall, WStructure&) {
      const WallOption& option = options[static_cast<size_t>(index)];
      option.choose(wall);
      const bool mayLack = list.control == WallForm::StudSpecies || list.control == WallForm::StudGrade;
      if (mayLack && !option.isChosen(wall))
        input.editor.Tell(
            Format("Wall %s keeps the wood of its studs: their material has no %s.", wall.name, option.text));
    });
  if (!typed) return {};
  if (shown.All([&](const WShearWall& wall) { return typed->IsAbout(entry, typed->get(wall)); })) return {};
  float value = 0;
  if (Refusal refusal = typed->Take(entry, shown.First(), value)) return refusal;
  const Refusal refusal = ChangeWalls(input, choices, scope, [&](WShearWall& wall, WStructure&) {
    if (!typed->check || !typed->check(wall, value)) typed->set(wall, value);  // else it keeps its own
  });
  const std::string remark = !refusal && typed->getRemark ? typed->getRemark(value) : "";
  if (!remark.empty()) TellUser(remark);
  return refusal;
}

}  // namespace

Refusal ApplyWalls(LayoutInput& input, WallFormChoices& choices, const FieldEntry& entry) {
  const ShownWalls shown(input, choices);
  switch (entry.control) {
    case WallForm::StandardWall: return ChooseStandard(input, choices, shown, entry.index);
    case WallForm::EditLibrary:
    case WallForm::Name:
    case WallForm::New:
    case WallForm::Copy:
    case WallForm::Delete:
    case WallForm::Save:
    case WallForm::Cancel: return ApplyLibrary(input, choices, shown, entry);
    default: break;
  }
  if (entry.control == WallForm::Side) return ChooseSide(input, choices, entry.index);
  if (!shown) return {};
  switch (entry.control) {
    case WallForm::InGroup: return JoinGroup(input, choices, entry.checked);
    case WallForm::KeepAngle: choices.keepsAngle = entry.checked; return {};
    case WallForm::Place:
    case WallForm::Start:
    case WallForm::End:
    case WallForm::EndX:
    case WallForm::Angle: {
      const int wall = input.editor.GetSelection().GetReferenceWall();
      const bool framed = GetProgramId() == ProgramId::ShearWalls;
      return framed ? MoveByCoordinates(input, wall, entry, choices.keepsAngle) : MoveWall(input, wall, entry);
    }
    case WallForm::DeadLoad: return TakeDeadLoad(input, shown, entry);
    case WallForm::LoadsWholeLine: return LoadWholeLine(input, entry.checked);
    case WallForm::Blocked:
    case WallForm::Variant:
    case WallForm::RingShank:
    case WallForm::NotDesigned: return ApplyCheck(input, choices, shown, entry);
    default: break;
  }
  if (const ListRow* list = FindList(entry.control)) return ApplyList(input, choices, shown, *list, entry);
  WallChange change;
  if (Refusal refusal = TakeProprietary(entry, shown, change)) return refusal;
  return change ? ChangeWalls(input, choices, {.withLine = false}, change)
                : ApplyWallEnds(input, choices, shown, entry);
}
