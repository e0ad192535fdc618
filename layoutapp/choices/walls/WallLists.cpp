#include "layoutapp/choices/walls/WallLists.h"

#include <algorithm>
#include <cmath>

#include "building/bracing/BracedBands.h"
#include "building/capacity/SideStrength.h"
#include "building/capacity/WallCandidates.h"
#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "building/framing/StandardSizes.h"
#include "building/walls/WallLimits.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Lengths.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "member/texts/SizeTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

using Options = std::vector<WallOption>;

namespace {
enum TypedText : int { TooThin = 62120, ShortNail = 62121, TooThick = 62126 };
}

ShownWalls::ShownWalls(const LayoutInput& input, const WallFormChoices& choices) {
  if (choices.draft)
    walls.push_back(&choices.draft->GetWall());
  else
    for (const int wall : input.editor.GetSelection().walls)
      if (input.GetStructure().walls[wall]) walls.push_back(input.GetStructure().walls[wall]);
  const bool alike = All([](const WShearWall& wall) { return wall.GetSideCode() == WSideCode::Alike; });
  if (choices.side == WallSideShown::Both && alike)
    sides = {0, 1};
  else
    sides = {choices.side == WallSideShown::Interior ? 1 : 0};
}

FieldState ShowSharedQuantity(int control, const QuantityField& field, const ShownWalls& shown,
                              const std::function<float(const WShearWall&)>& get) {
  FieldState state = ShowQuantity(control, field, shown ? get(shown.First()) : 0);
  const bool shared =
      shown && shown.All([&](const WShearWall& wall) { return AreEqual(get(wall), get(shown.First())); });
  if (!shared) state.text = "";
  return std::move(state).EnabledIf(!!shown);
}

FieldState ShowSharedCheck(int control, const ShownWalls& shown, const std::function<bool(const WShearWall&)>& get) {
  const bool all = shown && shown.All(get);
  return ShowCheck(control, all).MixedIf(!all && shown.Any(get)).EnabledIf(!!shown);
}

namespace {

// True if a list offers to leave the value to the design. With prescriptive rules there is no design, so
// this entry only appears for a missing value.
bool OffersOpen(bool isOpen) {
  return isOpen || !IsForBracedWalls();
}

template <class Value>
bool IsSame(const Value& a, const Value& b) {
  if constexpr (std::is_same_v<Value, float>)
    return AreEqual(a, b);
  else
    return a == b;
}

template <class Value>
bool Holds(const std::vector<Value>& offered, const Value& value) {
  return std::ranges::any_of(offered, [&](const Value& each) { return IsSame(each, value); });
}

template <class Value, class Get>
void AddOption(Options& options, std::string text, Value value, Get get) {
  options.push_back({std::move(text), [=](const WShearWall& wall) { return IsSame<Value>(get(wall), value); },
                     [=](WShearWall& wall) { get(wall) = value; }});
}

template <class Value>
Value& At(SheathingSide& side, Value ISheathing::*member) {
  return side.sheathing.*member;
}
template <class Value>
Value& At(SheathingSide& side, Value INailing::*member) {
  return side.fastening.*member;
}
template <class Value, class Part>
Value At(const SheathingSide& side, Value Part::*member) {
  if constexpr (std::is_same_v<Part, ISheathing>)
    return side.sheathing.*member;
  else
    return side.fastening.*member;
}

// Makes the entries of a list for the shown sides. Each entry gives all these sides the same value,
// such as a thickness or a fastener spacing.
class SideLists {
 public:
  SideLists(const ShownWalls& shown) : shown_(shown) {}

  template <class Value, class Part>
  void Add(std::string text, Value value, Value Part::*member) {
    const std::vector<int> sides = shown_.sides;
    options.push_back({std::move(text),
                       [=](const WShearWall& wall) {
                         return std::ranges::all_of(
                             sides, [&](int side) { return IsSame<Value>(At(wall.sides[side], member), value); });
                       },
                       [=](WShearWall& wall) {
                         for (const int side : sides) At(wall.sides[side], member) = value;
                       }});
  }
  // Adds an entry for each offered value. Before these comes an entry that leaves the choice to the design. If the side
  // has a value that isn't offered, this value becomes the last entry.
  template <class Value, class Write, class Part>
  void AddOpen(const std::vector<Value>& offered, Value open, Write write, Value Part::*member) {
    const Value own = At(shown_.Side(), member);
    if (OffersOpen(own <= open)) Add(ZeroText(), open, member);
    for (const Value& value : offered)
      if (!IsSame(value, open)) Add(write(value), value, member);
    if (!Holds(offered, own) && own > open) Add(write(own), own, member);
  }
  // Makes each choice leave a wall as it is if the choice doesn't suit this wall. That
  // can happen if several walls are selected.
  void LeaveOthers(const std::function<bool(const SheathingSide&, float studSpacing)>& isOffered) {
    for (WallOption& option : options)
      option.choose = [=, choose = option.choose, sides = shown_.sides](WShearWall& wall) {
        const std::array<SheathingSide, 2> before = wall.sides;
        choose(wall);
        for (const int side : sides)
          if (!isOffered(wall.sides[side], wall.spacing)) wall.sides[side] = before[side];
      };
  }

  Options options;

 private:
  const ShownWalls& shown_;
};

Options ListTypes(const ShownWalls& shown, const LayoutInput& input, bool ofLibrary) {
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
  static constexpr Row braced[] = {{"Braced wall", WallType::Segmented, AllSegments},
                                   {"Non-braced", WallType::NotShearWall, None}};
  static constexpr Row basement[] = {{"Foundation", WallType::Proprietary, None}};
  const bool byRules = IsForBracedWalls();
  std::span<const Row> rows = us;
  if (byRules && shown.Any(IsSpecialWall))
    rows = basement;
  else if (byRules || IsCanada())
    rows = byRules ? std::span<const Row>(braced) : canada;
  const bool high = IsCanada() && !ofLibrary && input.features.designsEachWall && shown.Any([](const WShearWall& wall) {
    return wall.GetHeight(WHeightOf::Lower) > HighestWithoutHolddowns + GetPlanResolution();
  });
  Options options;
  for (const Row& row : rows) {
    const auto isChosen = [row, byRules](const WShearWall& each) {
      return each.type == row.type && (IsUSA() || byRules || !each.IsShearWall() || each.IsProprietary() ||
                                       each.holddownArrangement == row.arrangement);
    };
    // Canada: walls that are too high to be without hold-downs can only have the first two types of the list.
    if (high && options.size() >= 2 && !shown.Any(isChosen)) continue;
    options.push_back({row.text, isChosen, [row, byRules](WShearWall& each) {
                         // In the program for braced walls, this type means a foundation
                         // wall: only the basement option can make one.
                         if (byRules && row.type == WallType::Proprietary) return;
                         each.type = row.type;
                         each.holddownArrangement = row.arrangement;
                       }});
  }
  return options;
}

std::string GetMaterialName(SheathingMaterial material) {
  if (material == SheathingMaterial::NoSheathing) return "None";
  ISheathing named;
  named.material = material;
  return GetSheathingNames(named).name;
}

// Lists the sheathing materials of a side. Lumber is one entry, although it is a material of its own for each direction
// of the boards. A side can only be without sheathing if the other side has some.
Options ListMaterials(const ShownWalls& shown, const LayoutInput& input) {
  Options options;
  const std::vector<int> sides = shown.sides;
  const auto add = [&](SheathingMaterial material) {
    const std::string name = GetMaterialName(material);
    if (std::ranges::find(options, name, &WallOption::text) != options.end()) return;
    options.push_back({name,
                       [=](const WShearWall& wall) {
                         return std::ranges::all_of(sides, [&](int side) {
                           return GetMaterialName(wall.sides[side].sheathing.material) == name;
                         });
                       },
                       [=](WShearWall& wall) {
                         for (const int side : sides) {
                           ISheathing& sheathing = wall.sides[side].sheathing;
                           const bool wasLath = sheathing.IsPlaster();
                           sheathing.material = material;
                           // `variant` means OSB for panels, but a staggered lath for plaster.
                           if (sheathing.IsPlaster() != wasLath) sheathing.variant = false;
                         }
                       }});
  };
  const int side = sides.front();
  const bool mayBeBare = sides.size() == 1 && shown.All([&](const WShearWall& wall) {
    return wall.sides[1 - side].HasSheathing() || !wall.sides[side].HasSheathing();
  });
  if (mayBeBare) add(SheathingMaterial::NoSheathing);
  for (const SheathingMaterial material : GetMaterialCandidates(shown.First(), side, input.settings.design))
    add(material);
  const SheathingMaterial own = shown.Side().sheathing.material;
  if (own != SheathingMaterial::Unset) add(own);
  return options;
}

// Lists the shear lines that are near enough for the wall. It stands on the
// nearest one unless the user chooses another.
Options ListLines(const LayoutInput& input, const ShownWalls& shown) {
  Options options{{"Auto", [](const WShearWall& each) { return !each.pinnedLine || !each.IsShearWall(); },
                   [](WShearWall& each) { each.pinnedLine.reset(); }}};
  const WShearWall& wall = shown.First();
  if (shown.walls.size() != 1 || !wall.IsShearWall()) return options;
  const float near = input.settings.design.lineTolerance, plane = wall.GetPlaneCoordinate();
  const std::vector<WShearLine>& lines = input.GetStructure().lines;
  const int own = FindLineOfWall(lines, input.editor.GetSelection().GetReferenceWall());
  for (int i = 0; i < std::ssize(lines); ++i) {
    const WShearLine& line = lines[i];
    const bool isOwn = i == own;
    if (isOwn && !wall.pinnedLine) continue;
    const bool isNear = plane >= line.GetConstant() - near && plane <= line.farCoordinate + near;
    if (line.GetOrientation() != wall.GetOrientation() || !isNear) continue;
    const float edge = plane < line.GetConstant() ? line.GetConstant() : line.farCoordinate;
    options.push_back({line.name, [isOwn](const WShearWall&) { return isOwn; },
                       [isOwn, edge](WShearWall& each) {
                         if (!isOwn) each.pinnedLine = edge;
                       }});
  }
  return options;
}

// Lists the standard walls. If one is chosen, the wall gets its construction,
// and joins its design group if there is one.
Options ListStandardWalls(const StandardWalls* library) {
  Options options;
  for (int i = 0; library && i < library->walls.GetSize(); ++i) {
    const WShearWall* standard = library->walls[i];
    options.push_back({standard->name,
                       [standard](const WShearWall& wall) {
                         if (wall.standardWall != -1) return wall.standardWallName == standard->name;
                         return standard->standardWall == -1 &&
                                IsSameDesign(GetConstruction(wall), GetConstruction(*standard),
                                             IgnoreInDesign::EndStuds);
                       },
                       [standard, i](WShearWall& wall) {
                         SetConstruction(wall, GetConstruction(*standard));
                         wall.standardWall = standard->standardWall == -1 ? -1 : i;
                         wall.standardWallName = wall.standardWall == -1 ? "" : standard->name;
                       }});
  }
  return options;
}

// --- lists for the sheathing and its fasteners ---

Options ListThicknesses(const ShownWalls& shown) {
  SideLists lists(shown);
  const auto write = [material = shown.Side().sheathing.material](float thickness) {
    return FormatSheathingThickness(thickness, true, material);
  };
  lists.AddOpen(GetThicknessesFor(shown.Side()), 0.f, write, &ISheathing::thickness);
  lists.LeaveOthers([](const SheathingSide& each, float) {
    return each.sheathing.thickness <= 0 || Holds(GetThicknessesFor(each), each.sheathing.thickness);
  });
  return lists.options;
}

Options ListSpanRatings(const ShownWalls& shown) {
  SideLists lists(shown);
  for (const int rating : GetSpanRatingsFor(shown.Side().sheathing)) {
    lists.Add(GetSpanRatings()[static_cast<size_t>(rating)], rating, &ISheathing::spanRating);
    // A side without a chosen rating counts as having the usual rating for its panel.
    lists.options.back().isChosen = [rating, which = shown.sides.front()](const WShearWall& wall) {
      return GetSpanRating(wall.sides[which].sheathing) == rating;
    };
  }
  lists.LeaveOthers([](const SheathingSide& each, float) {
    return Holds(GetSpanRatingsFor(each.sheathing), each.sheathing.spanRating);
  });
  return lists.options;
}

// Lists the marks of OSB, or the numbers of plies of plywood.
Options ListPlies(const ShownWalls& shown) {
  SideLists lists(shown);
  for (const int mark : GetPanelMarksFor(shown.Side().sheathing))
    lists.Add(GetPanelMarks()[static_cast<size_t>(mark)].text, mark, &ISheathing::panelMark);
  for (const int row : GetPliesFor(shown.Side().sheathing)) lists.Add(Format("%d", row + 2), row, &ISheathing::plies);
  lists.LeaveOthers([](const SheathingSide& each, float) {
    const std::vector<int> plies = GetPliesFor(each.sheathing);
    return plies.empty() || Holds(plies, each.sheathing.plies);
  });
  return lists.options;
}

Options ListOrientations(const ShownWalls& shown) {
  SideLists lists(shown);
  for (const SheathingOrientation orientation : GetOrientationsFor(shown.Side().sheathing))
    lists.Add(Trim(GetSheathingOrientations()[static_cast<size_t>(orientation)]), orientation,
              &ISheathing::orientation);
  return lists.options;
}

Options ListUnderlays(const ShownWalls& shown) {
  SideLists lists(shown);
  for (const float inches : {0.f, 0.5f, 0.625f}) {
    const float thickness = ToInternalLength(inches, Imperial, Scale::Inch);
    lists.Add(inches == 0 ? "None" : FormatSheathingThickness(thickness, true), thickness,
              &ISheathing::underlayThickness);
  }
  return lists.options;
}

Options ListFasteners(const ShownWalls& shown, int o86Edition) {
  SideLists lists(shown);
  for (const FastenerKind kind : GetFastenerKindsFor(shown.Side().sheathing, o86Edition))
    lists.Add(GetFastenerNames(kind).name, kind, &INailing::kind);
  lists.LeaveOthers([o86Edition](const SheathingSide& each, float) {
    return Holds(GetFastenerKindsFor(each.sheathing, o86Edition), each.fastening.kind);
  });
  return lists.options;
}

// Returns the fastener sizes that aren't too thick for the panel.
std::vector<int> GetFittingSizes(const SheathingSide& side, int o86Edition) {
  std::vector<int> sizes = GetFastenerSizesFor(side);
  std::erase_if(sizes, [&](int size) {
    INailing sized = side.fastening;
    sized.size = size;
    return !MayHold(side.sheathing, GetFastenerDiameter(sized), o86Edition);
  });
  return sizes;
}

Options ListFastenerSizes(const ShownWalls& shown, int o86Edition) {
  SideLists lists(shown);
  const SheathingSide& side = shown.Side();
  const auto write = [&](int size) { return DescribeFastener(side.fastening, size, FastenerText::Long); };
  lists.AddOpen(GetFittingSizes(side, o86Edition), 0, write, &INailing::size);
  // If the user chooses a listed nail size, a typed nail length is cleared.
  for (WallOption& option : lists.options)
    option.choose = [choose = option.choose, sides = shown.sides](WShearWall& wall) {
      choose(wall);
      for (const int each : sides) wall.sides[each].fastening.customLength = 0;
    };
  lists.LeaveOthers([o86Edition](const SheathingSide& each, float) {
    return each.fastening.size <= 0 || Holds(GetFittingSizes(each, o86Edition), each.fastening.size);
  });
  return lists.options;
}

using GetSpacings = std::vector<float> (*)(const SheathingSide& side, float studSpacing);
Options ListSpacings(const ShownWalls& shown, float INailing::*spacing, GetSpacings getOffered) {
  SideLists lists(shown);
  const auto write = [&](float value) { return FormatFastenerSpacing(shown.Side(), value, true); };
  lists.AddOpen(getOffered(shown.Side(), shown.First().spacing), 0.f, write, spacing);
  lists.LeaveOthers([=](const SheathingSide& each, float studSpacing) {
    return each.fastening.*spacing <= 0 || Holds(getOffered(each, studSpacing), each.fastening.*spacing);
  });
  return lists.options;
}

Options ListOfSide(const LayoutInput& input, const ShownWalls& shown, int control) {
  const int o86Edition = input.settings.design.o86Edition;
  switch (control) {
    case WallForm::Thickness: return ListThicknesses(shown);
    case WallForm::SpanRating: return ListSpanRatings(shown);
    case WallForm::Plies: return ListPlies(shown);
    case WallForm::Orientation: return ListOrientations(shown);
    case WallForm::Underlay: return ListUnderlays(shown);
    case WallForm::Fastener: return ListFasteners(shown, o86Edition);
    case WallForm::FastenerSize: return ListFastenerSizes(shown, o86Edition);
    case WallForm::EdgeSpacing:
      return ListSpacings(shown, &INailing::edgeSpacing,
                          [](const SheathingSide& side, float) { return GetEdgeSpacingCandidates(side); });
    case WallForm::FieldSpacing:
      return ListSpacings(shown, &INailing::fieldSpacing, [](const SheathingSide& side, float studSpacing) {
        return GetFieldSpacingsFor(side, studSpacing);
      });
    default: return {};
  }
}

// Canada: sets the diameter of the nails. Most kinds have one length for each
// diameter, but power-driven nails have several.
void SetDiameter(SheathingSide& side, float diameter) {
  INailing& nailing = side.fastening;
  if (nailing.kind == FastenerKind::PowerDrivenNail) {
    nailing.customDiameter = diameter;
    return;
  }
  if (AreEqual(GetFastenerDiameter(nailing), diameter)) return;
  const std::vector<int> sizes = GetFastenerSizesFor(side);
  nailing.size = INailing::UnknownSize;
  for (const int size : sizes) {
    INailing sized = nailing;
    sized.size = size;
    if (diameter > 0 && AreEqual(GetFastenerDiameter(sized), diameter)) {
      nailing.size = size;
      return;
    }
  }
}

Options ListDiameters(const ShownWalls& shown, int o86Edition) {
  Options options;
  const std::vector<int> sides = shown.sides;
  const INailing own = shown.Side().fastening;
  const auto add = [&](float diameter) {
    options.push_back({diameter > 0 ? Format("%.2f", diameter) : ZeroText(),
                       [=](const WShearWall& wall) {
                         return std::ranges::all_of(sides, [&](int side) {
                           return AreEqual(GetFastenerDiameter(wall.sides[side].fastening), diameter);
                         });
                       },
                       [=](WShearWall& wall) {
                         for (const int side : sides) {
                           SheathingSide changed = wall.sides[side];
                           SetDiameter(changed, diameter);
                           const bool isMade = AreEqual(GetFastenerDiameter(changed.fastening), diameter);
                           // A wall keeps its fastener if nails of this diameter
                           // aren't made, or are too thick for the panel.
                           if (diameter <= 0 || (isMade && MayHold(changed.sheathing, diameter, o86Edition)))
                             wall.sides[side] = changed;
                         }
                       }});
  };
  const std::vector<float> made = GetDiametersFor(shown.Side(), o86Edition);
  const float current = GetFastenerDiameter(own);
  // The list for power-driven nails is never empty: the user can type a
  // diameter even if all listed nails are too thick.
  const bool offered = !made.empty() || own.kind == FastenerKind::PowerDrivenNail;
  if (offered && OffersOpen(current <= 0)) add(0);
  for (const float diameter : made) add(diameter);
  if (offered && current > 0 && std::ranges::none_of(made, [&](float each) { return AreEqual(each, current); }))
    add(current);
  return options;
}

// Sets a nail length that the user has typed. If a listed nail size has this length, sets that size instead.
void SetTypedLength(SheathingSide& side, float length) {
  INailing& nailing = side.fastening;
  nailing.customLength = length;
  nailing.size = -1;
  for (const int size : GetFastenerSizesFor(side)) {
    if (size <= 0 || !AreEqual(GetLengthOfFastenerRow(size), length)) continue;
    nailing.size = size;
    nailing.customLength = 0;
  }
}

// --- lists for the studs ---

// Adjusts stud sizes after a change of grade. A listed size that the new grade lacks becomes the nearest
// one. A typed size stays, unless it reads like a listed size now: 8 in, typed for a grade without nominal
// sizes, is the nominal 8 of the next grade.
class StudSizes {
 public:
  explicit StudSizes(const WWallStud& stud)
      : width_(stud.GetWidthValue()),
        depth_(stud.GetDepthValue()),
        isWidthTyped_(!IsListed(stud, SizeKind::Width, width_)),
        isDepthTyped_(!IsListed(stud, SizeKind::Depth, depth_)) {}

  void Fit(WWallStud& stud) const {
    stud.SetWidth(Find(stud, SizeKind::Width, width_, isWidthTyped_), SizeForm::Actual);
    stud.SetDepth(Find(stud, SizeKind::Depth, depth_, isDepthTyped_), SizeForm::Actual);
    stud.data.width = {stud.GetWidthValue(), stud.GetWidthValue()};
    stud.data.depth = {stud.GetDepthValue(), stud.GetDepthValue()};
  }

 private:
  static bool IsListed(const WWallStud& stud, SizeKind kind, float own) {
    return std::ranges::any_of(ListSizes(stud, kind), [&](float size) { return AreEqual(size, own); });
  }
  static float Find(const WWallStud& stud, SizeKind kind, float own, bool typed) {
    if (typed) {
      const ParsedNumber shown = ParseSize(stud, kind, FormatSize(stud, kind, own));
      return shown && IsListed(stud, kind, shown.value) ? shown.value : own;
    }
    const std::vector<float> sizes = ListSizes(stud, kind);
    if (sizes.empty()) return own;
    return *std::ranges::min_element(sizes, {}, [&](float size) { return std::abs(size - own); });
  }

  float width_, depth_;
  bool isWidthTyped_, isDepthTyped_;
};

void SetStudSize(WWallStud& stud, SizeKind kind, float size) {
  const float depth = stud.GetDepthValue();
  if (kind == SizeKind::Width) {
    stud.SetWidth(size, SizeForm::Actual);
    stud.SetDepth(depth, SizeForm::Actual);
  } else {
    stud.SetDepth(size, SizeForm::Actual);
  }
  stud.data.width = {stud.GetWidthValue(), stud.GetWidthValue()};
  stud.data.depth = {stud.GetDepthValue(), stud.GetDepthValue()};
}

bool IsAmong(const std::vector<std::string>& names, const std::string& name) {
  return std::ranges::find(names, name) != names.end();
}
std::string FindOrFirst(const std::vector<std::string>& names, const std::string& name) {
  return IsAmong(names, name) || names.empty() ? name : names.front();
}

// Returns the grade to use if a species lacks the former one: that of new walls or, if the
// species lacks that too, its weakest grade.
std::string FindUsualGrade(const SpeciesEntry& species) {
  const std::vector<std::string> names = species.GetGradeNames();
  for (const char* usual : {"No.2", "No.1/No.2"})
    if (IsAmong(names, usual)) return usual;
  const auto getStiffness = [&](const std::string& name) { return species.FindGrade(name)->E; };
  return names.empty() ? "" : *std::ranges::min_element(names, {}, getStiffness);
}

void SetGrade(WWallStud& stud, const std::string& grade) {
  const SpeciesEntry* species = stud.GetSpecies();
  stud.SetGrade(!species || IsAmong(species->GetGradeNames(), grade) ? grade : FindUsualGrade(*species));
}
void SetSpecies(WWallStud& stud, const std::string& species, const std::string& grade) {
  stud.SetSpecies(stud.GetMaterial() ? FindOrFirst(stud.GetMaterial()->GetSpeciesNames(), species) : species);
  SetGrade(stud, grade);
}

// Changes the grade of the studs if their species has this grade. If several walls are selected, some may have other
// species: these walls keep their own grade.
void ChooseGrade(WWallStud& stud, const std::string& grade) {
  if (!stud.GetSpecies() || !IsAmong(stud.GetSpecies()->GetGradeNames(), grade)) return;
  const StudSizes sizes(stud);
  SetGrade(stud, grade);
  sizes.Fit(stud);
}
void ChooseSpecies(WWallStud& stud, const std::string& species) {
  if (!stud.GetMaterial() || !IsAmong(stud.GetMaterial()->GetSpeciesNames(), species)) return;
  const StudSizes sizes(stud);
  const std::string grade = stud.data.product.GetGradeName();
  SetSpecies(stud, species, grade);
  sizes.Fit(stud);
}
void ChooseMaterial(WWallStud& stud, const std::string& material) {
  const StudSizes sizes(stud);
  const std::string species = stud.data.product.GetSpeciesName(), grade = stud.data.product.GetGradeName();
  stud.SetMaterial(material);
  SetSpecies(stud, species, grade);
  sizes.Fit(stud);
}

Options ListStudNames(const WWallStud& own, int control) {
  std::vector<std::string> names;
  std::function<std::string(const WWallStud&)> get;
  void (*choose)(WWallStud&, const std::string&) = nullptr;
  if (control == WallForm::StudMaterial) {
    for (const MaterialEntry* material : GetMaterialData().GetMaterialsInOrder(own.data.databaseType))
      if (!IsForBracedWalls() || material->materialType != MaterialType::SCL) names.push_back(material->name);
    get = [](const WWallStud& stud) { return stud.data.product.GetMaterialName(); };
    choose = ChooseMaterial;
  } else if (control == WallForm::StudSpecies) {
    if (own.GetMaterial()) names = own.GetMaterial()->GetSpeciesNames();
    if (IsForBracedWalls()) std::erase(names, "Northern");
    get = [](const WWallStud& stud) { return stud.data.product.GetSpeciesName(); };
    choose = ChooseSpecies;
  } else {
    if (own.GetSpecies()) names = own.GetSpecies()->GetGradeNames();
    get = [](const WWallStud& stud) { return stud.data.product.GetGradeName(); };
    choose = ChooseGrade;
  }
  const std::string current = get(own);
  if (!current.empty() && !IsAmong(names, current)) names.push_back(current);
  Options options;
  for (const std::string& name : names)
    options.push_back({name, [=](const WShearWall& wall) { return get(wall.studModel) == name; },
                       [=](WShearWall& wall) { choose(wall.studModel, name); }});
  return options;
}

float GetStudSize(const WWallStud& stud, SizeKind kind) {
  return kind == SizeKind::Width ? stud.GetWidthValue() : stud.GetDepthValue();
}

Options ListStudSizes(const WWallStud& own, SizeKind kind) {
  Options options;
  std::vector<float> sizes = ListSizes(own, kind);
  const float current = GetStudSize(own, kind);
  if (current > 0 && std::ranges::none_of(sizes, [&](float size) { return AreEqual(size, current); }))
    sizes.push_back(current);
  for (const float size : sizes)
    options.push_back({FormatSize(own, kind, size),
                       [=](const WShearWall& wall) { return AreEqual(GetStudSize(wall.studModel, kind), size); },
                       [=](WShearWall& wall) { SetStudSize(wall.studModel, kind, size); }});
  return options;
}

Options ListStudSpacings(const ShownWalls& shown) {
  Options options;
  const auto get = [](auto& wall) -> auto& {
    return wall.spacing;
  };
  const float own = shown.First().spacing;
  if (OffersOpen(own <= 0)) AddOption(options, ZeroText(), 0.f, get);
  const std::vector<float> allowed = GetStudSpacingCandidates(shown.First().sides);
  for (const float spacing : GetStandardSpacings())
    if (std::ranges::find(allowed, spacing) != allowed.end())
      AddOption(options, FormatFastenerSpacing(spacing, true), spacing, get);
  if (own > 0 && std::ranges::find(allowed, own) == allowed.end())
    AddOption(options, FormatFastenerSpacing(own, true), own, get);
  return options;
}

}  // namespace

std::vector<WallOption> ListWallOptions(const LayoutInput& input, const WallFormChoices& choices,
                                        const ShownWalls& shown, int control) {
  const WWallStud& stud = shown.First().studModel;
  switch (control) {
    case WallForm::Line: return ListLines(input, shown);
    case WallForm::Type: return ListTypes(shown, input, choices.draft.has_value());
    case WallForm::StandardWall: return ListStandardWalls(choices.library);
    case WallForm::Material: return ListMaterials(shown, input);
    case WallForm::Diameter: return ListDiameters(shown, input.settings.design.o86Edition);
    case WallForm::StudMaterial:
    case WallForm::StudSpecies:
    case WallForm::StudGrade: return ListStudNames(stud, control);
    case WallForm::StudWidth: return ListStudSizes(stud, SizeKind::Width);
    case WallForm::StudDepth: return ListStudSizes(stud, SizeKind::Depth);
    case WallForm::StudSpacing: return ListStudSpacings(shown);
    default: return ListOfSide(input, shown, control);
  }
}

std::string TypedWallSize::Write(const WShearWall& wall) const {
  const float value = get(wall);
  if (value <= 0) return "";
  if (!inInches) return field.Write(value);
  return Format("%g\"", std::round(InInches(value) * 1000) / 1000);
}

Refusal TypedWallSize::Take(const FieldEntry& entry, const WShearWall& wall, float& value) const {
  const SetRevert units(DisplayUnitSystem, inInches ? Imperial : DisplayUnitSystem);
  if (Refusal refusal = TakeQuantity(entry, field, value)) return refusal;
  return check ? check(wall, value) : Refusal();
}

ParsedNumber TypedWallSize::Read(const std::string& text) const {
  const SetRevert units(DisplayUnitSystem, inInches ? Imperial : DisplayUnitSystem);
  return QuantityField{.kind = field.kind}.Read(text);
}

bool TypedWallSize::IsAbout(const FieldEntry& entry, float size) const {
  const ParsedNumber typed = Read(entry.text);
  const float unseen = field.kind ? ToInternalLength(0.0501f, Metric, Scale::Millimetre) : 0.005f;
  return typed && std::abs(typed.value - size) < unseen;
}

bool TypedWallSize::IsAbout(const FieldEntry& entry, const std::string& text) const {
  const ParsedNumber other = Read(text);
  return other && IsAbout(entry, other.value);
}

namespace {

float InternalInches(float value) {
  return ToInternalLength(value, Imperial, Scale::Inch);
}

// Makes the input for a size that the user can type, such as a panel thickness. It shows the size of the first shown
// side, and a typed size applies to all shown sides.
template <class Part>
TypedWallSize MakeSizeOfSides(const ShownWalls& shown, QuantityField field, float Part::*member) {
  return {.field = std::move(field),
          .get = [=, side = shown.sides.front()](const WShearWall& wall) { return At(wall.sides[side], member); },
          .set =
              [=, sides = shown.sides](WShearWall& wall, float value) {
                for (const int side : sides) At(wall.sides[side], member) = value;
              }};
}

std::optional<TypedWallSize> GetTypedThickness(const ShownWalls& shown) {
  if (GetThicknessesFor(shown.Side()).empty()) return {};
  TypedWallSize typed = MakeSizeOfSides(shown, WallLimits::PanelThickness(), &ISheathing::thickness);
  typed.check = [side = shown.sides.front()](const WShearWall& wall, float thickness) {
    const std::vector<float> sold = GetThicknessesFor(wall.sides[side]);
    return sold.empty() || thickness < sold.front() - DefaultTolerance ? Refusal(LoadText(TooThin)) : Refusal();
  };
  return typed;
}

TypedWallSize GetTypedNailLength(const ShownWalls& shown) {
  const float shortest = *WallLimits::NailLength().atLeast, usual = InternalInches(2);
  TypedWallSize typed = MakeSizeOfSides(shown, WallLimits::NailLength(), &INailing::customLength);
  typed.set = [sides = shown.sides](WShearWall& wall, float length) {
    for (const int side : sides) SetTypedLength(wall.sides[side], length);
  };
  typed.inInches = true;
  typed.getRemark = [=](float length) {
    const bool isShort = length > shortest + DefaultTolerance && length < usual - DefaultTolerance;
    return isShort ? LoadText(ShortNail) : "";
  };
  return typed;
}

TypedWallSize GetTypedDiameter(const ShownWalls& shown, int o86Edition) {
  const float thinnest = o86Edition == 2009 ? 2.272f : IsForBracedWalls() ? 2.52f : 2.f;
  TypedWallSize typed = MakeSizeOfSides(shown, WallLimits::NailDiameter(thinnest), &INailing::customDiameter);
  typed.set = [set = typed.set](WShearWall& wall, float diameter) {
    set(wall, std::round(diameter * 100) / 100);  // rounded as the form and the report show the diameter
  };
  typed.check = [side = shown.sides.front(), o86Edition](const WShearWall& wall, float diameter) {
    return MayHold(wall.sides[side].sheathing, diameter, o86Edition) ? Refusal() : Refusal(LoadText(TooThick));
  };
  return typed;
}

TypedWallSize GetTypedStudSize(SizeKind kind) {
  return {.field = kind == SizeKind::Width ? WallLimits::StudWidth() : WallLimits::StudDepth(),
          .get = [=](const WShearWall& wall) { return GetStudSize(wall.studModel, kind); },
          .set = [=](WShearWall& wall, float size) { SetStudSize(wall.studModel, kind, size); }};
}

}  // namespace

std::optional<TypedWallSize> GetTypedSize(const LayoutInput& input, const ShownWalls& shown, int control) {
  const int o86Edition = input.settings.design.o86Edition;
  const bool powerDriven = IsCanada() && shown.Side().fastening.kind == FastenerKind::PowerDrivenNail;
  const bool typedSpacings = TakesTypedSpacings(o86Edition);
  switch (control) {
    case WallForm::Thickness: return GetTypedThickness(shown);
    case WallForm::FastenerSize: return powerDriven ? std::optional(GetTypedNailLength(shown)) : std::nullopt;
    case WallForm::Diameter: return powerDriven ? std::optional(GetTypedDiameter(shown, o86Edition)) : std::nullopt;
    case WallForm::EdgeSpacing:
      if (!typedSpacings) return {};
      return MakeSizeOfSides(shown, WallLimits::EdgeSpacing(), &INailing::edgeSpacing);
    case WallForm::FieldSpacing:
      if (!typedSpacings) return {};
      return MakeSizeOfSides(shown, WallLimits::FieldSpacing(), &INailing::fieldSpacing);
    case WallForm::StudWidth: return GetTypedStudSize(SizeKind::Width);
    case WallForm::StudDepth: return GetTypedStudSize(SizeKind::Depth);
    default: return {};
  }
}
