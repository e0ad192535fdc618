#include "layoutapp/choices/walls/WallInput.h"

#include <algorithm>

#include "building/walls/WallFraming.h"
#include "building/walls/WallLimits.h"
#include "common/text/UnknownControl.h"
#include "common/units/FieldLimits.h"
#include "common/units/Numerics.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/walls/OtherPrograms.h"
#include "layoutapp/choices/walls/StandardWallInput.h"
#include "layoutapp/choices/walls/WallEnds.h"
#include "layoutapp/choices/walls/WallPlaceInput.h"
#include "platform/core/AskUser.h"
#include "platform/core/Text.h"

namespace {

const QuantityField Force{.kind = Quantity::Force, .atLeast = 0},
    Deflection{.kind = Quantity::ShortLength, .atLeast = 0};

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

// --- describing the fields of the form ---

struct ShownList {
  int control;
  bool shown = true, enabled = true;
  std::string caption = {};
};

// Returns the drop-down lists for one side of a wall, such as panel thickness and nail spacing. The sheathing material
// decides which of them the user can change.
std::vector<ShownList> ListFieldsOfSide(const ShownWalls& shown, int o86Edition) {
  const bool designed = shown && shown.All([](const WShearWall& wall) { return !wall.IsProprietary(); });
  const int side = shown ? shown.sides.front() : 0;
  const auto material = [&](const WShearWall& wall) { return wall.sides[side].sheathing.material; };
  // If the selected walls have different materials, there are no common choices for the other lists.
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
  // If the blocking of a wall isn't what its construction requires, the user can correct it.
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
    if (onlyRigid) fields.back().text = "";  // capacities count only for walls that are designed
    const float unit = onlyRigid ? WallLimits::GetRigidityUnit() : 1;
    FieldState moves =
        ShowSharedQuantity(WallForm::Deflection[group], onlyRigid ? WallLimits::Rigidity() : Deflection, shown,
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

// True for controls that only choose what the form shows, and change no wall.
bool IsToLookAt(int control) {
  return control == WallForm::Side || control == WallForm::Details || control == WallForm::Proprietary;
}

}  // namespace

FieldStates DescribeWalls(const LayoutInput& input, const WallFormChoices& choices) {
  const ShownWalls shown(input, choices);
  FieldStates fields;
  DescribeWallPlace(input, choices, shown, fields);
  DescribeStandardWall(input, choices, shown, fields);
  const int model = shown || !choices.library ? -1 : FindModelOfNewWalls(input, *choices.library);
  FieldStates construction;
  if (model == -1) {
    construction = DescribeConstruction(input, choices, shown);
  } else {  // no selection: shows the construction of new walls, without editing
    WallFormChoices ofModel = choices;
    ofModel.draft.emplace(*choices.library, model);
    construction = DescribeConstruction(input, ofModel, ShownWalls(input, ofModel));
    for (FieldState& field : construction) field.enabled = IsToLookAt(field.control);
  }
  fields.insert(fields.end(), construction.begin(), construction.end());
  FitToProgram(input, choices, shown, fields);
  return fields;
}

// --- taking what the user enters in the form ---

namespace {

// Gives both sides the same construction: that of the side with sheathing.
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

// --- taking what the user enters for the construction of a wall ---

Refusal TakeProprietary(const FieldEntry& entry, const ShownWalls& shown, WallChange& change) {
  const ProprietaryWall& first = shown.First().proprietary;
  for (const int group : {0, 1}) {
    const bool capacity = entry.control == WallForm::Capacity[group];
    if (!capacity && entry.control != WallForm::Deflection[group]) continue;
    QuantityField field = capacity            ? LimitedField::Strength()
                          : first.notDesigned ? WallLimits::Rigidity()
                                              : LimitedField::Movement();
    const std::string rigidity = std::string("rigidity in ") + GetRigidityLabel();
    field.name = Format("The %s %s",
                        capacity            ? "capacity"
                        : first.notDesigned ? rigidity
                                            : "deflection",
                        group == 0 ? "in wind" : "in earthquakes");
    float value = 0;
    if (Refusal refusal = TakeQuantity(entry, field, value)) return refusal;
    const float unit = !capacity && first.notDesigned ? WallLimits::GetRigidityUnit() : 1;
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
        // For walls that aren't designed, `deflection` holds the rigidity. So the former value has no meaning any more.
        if (wall.proprietary.notDesigned != checked) wall.proprietary.deflection = {};
        wall.proprietary.notDesigned = checked;
      });
    default: return ReportUnknownControl(entry.control);
  }
}

Refusal ApplyList(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown, const ListRow& list,
                  const FieldEntry& entry) {
  const bool own = list.control == WallForm::Line;
  const WallScope scope{.chosen = list.choice, .withLine = !own && list.control != WallForm::Type, .withGroup = !own};
  const std::vector<WallOption> options = ListWallOptions(input, choices, shown, list.control);
  const std::optional<TypedWallSize> typed = GetTypedSize(input, shown, list.control);
  // A typed 0 means the first entry, if that leaves the choice to the design.
  const bool isOpen =
      typed && entry.index < 0 && !options.empty() && options.front().text == ZeroText() && typed->IsAbout(entry, 0);
  int index = isOpen ? 0 : entry.index;
  // Metric sizes are listed by their nominal inches, and studs by nominal sizes. A typed size
  // that equals a listed one selects that entry.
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
        input.editor.Tell(Format("The studs of wall %s did not change: %s is not available for their material.",
                                 wall.name, option.text));
    });
  if (!typed) return {};
  if (shown.All([&](const WShearWall& wall) { return typed->IsAbout(entry, typed->get(wall)); })) return {};
  float value = 0;
  if (Refusal refusal = typed->Take(entry, shown.First(), value)) return refusal;
  const Refusal refusal = ChangeWalls(input, choices, scope, [&](WShearWall& wall, WStructure&) {
    // A wall that can't have the entered value keeps its own.
    if (!typed->check || !typed->check(wall, value)) typed->set(wall, value);
  });
  const std::string remark = !refusal && typed->getRemark ? typed->getRemark(value) : "";
  if (!remark.empty()) TellUser(remark);
  return refusal;
}

}  // namespace

Refusal ApplyWalls(LayoutInput& input, WallFormChoices& choices, const FieldEntry& entry) {
  const ShownWalls shown(input, choices);
  switch (entry.control) {
    case WallForm::StandardWall:
    case WallForm::InGroup:
    case WallForm::EditLibrary:
    case WallForm::Name:
    case WallForm::New:
    case WallForm::Copy:
    case WallForm::Delete:
    case WallForm::Save:
    case WallForm::Cancel: return ApplyStandardWall(input, choices, shown, entry);
    case WallForm::Side: return ChooseSide(input, choices, entry.index);
    default: break;
  }
  if (!shown) return {};
  switch (entry.control) {
    case WallForm::KeepAngle:
    case WallForm::Place:
    case WallForm::Start:
    case WallForm::End:
    case WallForm::EndX:
    case WallForm::Angle:
    case WallForm::DeadLoad:
    case WallForm::LoadsWholeLine: return ApplyWallPlace(input, choices, shown, entry);
    case WallForm::Blocked:
    case WallForm::Variant:
    case WallForm::RingShank:
    case WallForm::NotDesigned: return ApplyCheck(input, choices, shown, entry);
    default: break;
  }
  if (const ListRow* list = FindList(entry.control)) return ApplyList(input, choices, shown, *list, entry);
  if (FindControl(WallForm::Capacity, entry.control) == -1 && FindControl(WallForm::Deflection, entry.control) == -1)
    return ApplyWallEnds(input, choices, shown, entry);
  WallChange change;
  if (Refusal refusal = TakeProprietary(entry, shown, change)) return refusal;
  return change ? ChangeWalls(input, choices, {.withLine = false}, change) : Refusal();
}
