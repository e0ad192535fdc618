#include "layoutapp/report/sections/MaterialNotes.h"

#include <algorithm>

#include "building/capacity/SideStiffness.h"
#include "building/framing/SheathingTables.h"
#include "building/lines/WShearLine.h"
#include "building/structure/PieceRulesOnLine.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

struct NoteContext {
  const LayoutDesignSettings& settings;
  std::string seismicCategory = {};
  std::vector<const SideRemarks*> sides = {};  // sides to which the note applies
};

struct NumberedNote {
  int number;
  bool (*applies)(const SideRemarks&, const LayoutDesignSettings&);
  std::string (*write)(const NoteContext&);
};

template <SideNote note>
bool Has(const SideRemarks& remarks, const LayoutDesignSettings&) {
  return (remarks.notes & Bit(note)) != 0;
}
bool IsLumber(const SheathingSide& side) {
  return side.sheathing.GetDesignClass() == SheathingClass::Lumber;
}

// --- notes for the US ---

// Lists the clauses by which materials aren't allowed in a seismic category.
std::string ListForbidden(const NoteContext& context) {
  struct Material {
    SheathingClass design;
    SheathingMaterial lumber;  // how boards of lumber are laid; Unset: not lumber
    const char *clause, *name;
  };
  using enum SheathingMaterial;
  constexpr SheathingClass Gypsum = SheathingClass::Gypsum, Lumber = SheathingClass::Lumber;
  constexpr Material materials[] = {{Gypsum, Unset, "4.3.7.5", "gypsum wallboard"},
                                    {SheathingClass::Fibreboard, Unset, "4.3.7.4", "fiberboard"},
                                    {Lumber, DiagonalLumber, "4.3.7.7", "diagonal lumber sheathing"},
                                    {Lumber, DoubleDiagonalLumber, "4.3.7.8", "double diagonal lumber sheathing"},
                                    {Lumber, HorizontalLumber, "4.3.7.9", "horizontal lumber sheathing"},
                                    {Lumber, VerticalLumber, "4.3.7.10", "vertical lumber sheathing"}};
  std::string text = " " + context.seismicCategory;
  if (context.settings.designCode == LateralCode::UBC) return text + ".";
  text += " according to";
  const size_t start = text.size();
  for (const Material& material : materials) {
    const bool found = std::ranges::any_of(context.sides, [&](const SideRemarks* remarks) {
      const ISheathing& sheathing = remarks->GetSide().sheathing;
      return sheathing.GetDesignClass() == material.design &&
             (material.lumber == Unset || sheathing.material == material.lumber);
    });
    if (!found) continue;
    const bool first = text.size() == start, gypsum = material.design == Gypsum;
    text += first ? (gypsum ? " ASCE 7 12.2-1 and LTRP " : " LTRP ") : ", and ";
    text += std::string(material.clause) + " for " + material.name;
  }
  return text + ".";
}

constexpr NumberedNote UsNotes[] = {
    {1, Has<SideNote::LightFraming>,
     [](const NoteContext& context) -> std::string {
       if (context.settings.designCode == LateralCode::UBC)
         return "The capacity has been multiplied by a factor for light framing: 0.82 for a specific gravity below "
                "0.49, or 0.65 for a specific gravity below 0.42.";
       return "The capacity has been multiplied by 1 - (0.5 - SG), because the specific gravity SG of the framing is "
              "below 0.50 (LTRP Table 4.3A).";
     }},
    {2, Has<SideNote::WideFraming>,
     [](const NoteContext& context) -> std::string {
       const bool isUbc = context.settings.designCode == LateralCode::UBC;
       return std::string(
                  "Framing at adjoining panel edges must be 3 in. nominal or wider, with staggered nails, because the "
                  "nails are closely spaced or the capacity exceeds 350 plf in ") +
              (isUbc ? "Seismic Zone 3 or 4." : "Seismic Design Category D, E or F.");
     }},
    {3, Has<SideNote::AsThickerPanel>,
     [](const NoteContext& context) -> std::string {
       return std::string(
                  "The capacity is that of 15/32 in. panels with the same nailing, because studs are at most 16 in. "
                  "apart or panels have their long dimension across the studs") +
              (context.settings.designCode == LateralCode::UBC ? "." : " (LTRP Table 4.3A).");
     }},
    {4, [](const SideRemarks& remarks, const LayoutDesignSettings&) { return remarks.byCategory; },
     [](const NoteContext& context) {
       return "This material does not contribute to seismic shear resistance as it is not allowed in" +
              ListForbidden(context);
     }},
    {5,
     [](const SideRemarks& remarks, const LayoutDesignSettings&) {
       return remarks.bySetting[0] || remarks.bySetting[1];
     },
     [](const NoteContext& context) {
       const bool narrow = std::ranges::any_of(context.sides, &SideRemarks::besideNarrow);
       const char* share = !narrow ? "seismic shear resistance"
                           : context.settings.woodOnlySeismic
                               ? "seismic shear resistance or to that of walls with narrow segments"
                               : "the shear resistance of walls with narrow segments";
       return Format(
           "This material does not contribute to %s because the Design setting for ignoring contribution was set.",
           share);
     }},
    {6,
     [](const SideRemarks& remarks, const LayoutDesignSettings& settings) {
       const auto isPoor = [](const SheathingSide& side) {
         return !side.HasSheathing() || IsLumber(side) || side.sheathing.GetDesignClass() == SheathingClass::Gypsum;
       };
       const auto& sides = remarks.construction->sides;
       return settings.ignoreWithoutWood && remarks.GetSide().HasSheathing() && isPoor(sides[0]) && isPoor(sides[1]);
     },
     [](const NoteContext&) -> std::string {
       return "This material does not contribute to shear resistance because walls completely sheathed with it are not "
              "allowed for capacity-based force distribution according to LTRP 4.3.5.5.1.";
     }},
    {7, Has<SideNote::LongNails>,
     [](const NoteContext&) -> std::string {
       return "Capacity has been reduced by a factor of 0.92 because of the use of hold-downs on walls with 10d "
              "nailing, as per Table 4.3A Note 10.";
     }},
    {8, [](const SideRemarks& remarks, const LayoutDesignSettings&) { return IsLumber(remarks.GetSide()); },
     [](const NoteContext& context) -> std::string {
       const auto isNarrow = [](const SideRemarks* remarks) {
         const float nails = remarks->GetSide().fastening.edgeSpacing;
         return RelativeEqual(nails, 3) || RelativeEqual(nails, 5);
       };
       return Format("The listed number of nails per board applies to %s and smaller boards.",
                     std::ranges::any_of(context.sides, isNarrow) ? "1x6" : "1x8");
     }},
    // Notes 9 and 10 are missing here: GetProprietaryNote returns these numbers for proprietary walls.
    {11,
     [](const SideRemarks& remarks, const LayoutDesignSettings&) {
       const auto isPanel = [](const SheathingSide& side) {
         return side.sheathing.GetDesignClass() == SheathingClass::WoodPanel ||
                side.sheathing.GetDesignClass() == SheathingClass::Fibreboard;
       };
       const auto& sides = remarks.construction->sides;
       const float closest = std::min(sides[0].fastening.edgeSpacing, sides[1].fastening.edgeSpacing);
       return std::ranges::all_of(sides, isPanel) && closest < 6 - DefaultTolerance;
     },
     [](const NoteContext&) -> std::string {
       return "Both faces are sheathed and closely nailed: place the panel joints of the two faces on different "
              "framing members, or use framing 3 in. nominal or wider at the joints, with staggered nails (LTRP "
              "Table 4.3A).";
     }},
};

// --- notes for Canada ---

const char* GetWideFraming() {
  return IsMetric() ? "64 mm" : "3 in. nominal";
}

std::string ListMarks(const NoteContext& context) {
  const std::vector<PanelMark>& marks = GetPanelMarks();
  std::string text;
  for (size_t mark = 0; mark < marks.size(); ++mark) {
    const auto has = [&](const SideRemarks* remarks) {
      return remarks->GetSide().sheathing.panelMark == static_cast<int>(mark);
    };
    if (!std::ranges::any_of(context.sides, has)) continue;
    text += std::string(text.empty() ? "" : "; ") + marks[mark].brief + " = " + marks[mark].text;
  }
  return text;
}

constexpr NumberedNote CanadianNotes[] = {
    {1, Has<SideNote::FramingAt50>,
     [](const NoteContext&) {
       return Format(
           "Framing at adjoining panel edges must be %s or wider, with staggered nails, because the nail spacing is "
           "%s.",
           GetWideFraming(), IsMetric() ? "50 mm" : "2 in");
     }},
    {2, Has<SideNote::FramingAt75>,
     [](const NoteContext&) {
       return Format(
           "Framing at adjoining panel edges must be %s or wider, with staggered nails, because thick nails are used "
           "at a spacing of %s.",
           GetWideFraming(), IsMetric() ? "75 mm" : "3 in");
     }},
    {3, Has<SideNote::BothFaces>,
     [](const NoteContext&) {
       return Format(
           "Both faces are sheathed and closely nailed: place the panel joints of the two faces on different framing "
           "members, or use framing %s or wider at the joints, with staggered nails.",
           GetWideFraming());
     }},
    {4,
     [](const SideRemarks& remarks, const LayoutDesignSettings&) {
       return remarks.GetSide().sheathing.material == SheathingMaterial::Osb;
     },
     [](const NoteContext& context) { return "Panel marks of OSB: " + ListMarks(context) + "."; }},
    {5, Has<SideNote::PowerDriven>,
     [](const NoteContext& context) {
       std::string list;
       for (const SideRemarks* remarks : context.sides)
         list += Format("%sGroup %d Jn = %.2f", list.empty() ? "" : "; ", remarks->group + 1, remarks->diameterFactor);
       return "Factor for the diameter of power-driven nails: " + list + ".";
     }},
    {6, Has<SideNote::Gypsum>,
     [](const NoteContext& context) {
       return Format(
           "Gypsum wallboard may resist only the share of a storey's shear that O86 %s permits. Gypsum wallboard "
           "does not contribute in buildings of more than four storeys, on storeys higher than %s, in damp service, "
           "and if its fasteners penetrate less than %s into the studs.",
           context.settings.IsO86AtLeast(2014) ? "11.8.8" : "Table 9.5.4", IsMetric() ? "3.6 m" : "12 ft",
           IsMetric() ? "19 mm" : "3/4 in");
     }},
    {7, Has<SideNote::ThickNails>,
     [](const NoteContext&) -> std::string {
       return "For nails thicker than 3.66 mm, wall deflection is calculated with the slip of 3.66 mm nails (O86 Table "
              "A.9.7).";
     }},
    {8, Has<SideNote::MarkAgainstWind>,
     [](const NoteContext&) -> std::string {
       return "Confirm with the manufacturer of OSB marked W24 that it resists out-of-plane wind.";
     }},
    {9, Has<SideNote::BetweenDiameters>,
     [](const NoteContext&) -> std::string {
       return "For nails between 3.26 and 3.33 mm, wall deflection is calculated with the slip of 3.25 mm nails (O86 "
              "Table A.9.7).";
     }},
    {10, Has<SideNote::AsSoftwoodPlywood>,
     [](const NoteContext&) -> std::string {
       return "For Douglas fir plywood, panel buckling is calculated with the stiffness of other softwood plywood, "
              "which is equal or lower.";
     }},
    {11, Has<SideNote::OverGypsum>,
     [](const NoteContext&) -> std::string {
       return "There is gypsum board between the panel and the studs. Nails through this gypsum board are designed "
              "with 0.75 of their strength, because O86 has no rule for them.";
     }},
    // Notes 12 and 13 are missing here: GetProprietaryNote returns these numbers for proprietary walls.
    {14, Has<SideNote::EstimatedBuckling>,
     [](const NoteContext&) -> std::string {
       return "Panel buckling limits the strength of this wall. The axial stiffness of OSB this thin is not published: "
              "it is estimated lower than that of thicker OSB.";
     }},
};

std::span<const NumberedNote> GetNotes() {
  return IsCanada() ? std::span<const NumberedNote>(CanadianNotes) : std::span<const NumberedNote>(UsNotes);
}

void AddGeneralNotes(DocumentSection& section, const LayoutDesignSettings& settings) {
  section.Add(ReportParagraph::Style::Bold, "General Notes:");
  if (!IsMetric())
    section.AddText("Panels and fasteners have metric sizes. The table gives these sizes converted to inches.");
  section.AddText(settings.IsO86AtLeast(2014)
                      ? "The shear resistance of wood panels is calculated from the lateral resistance of their nails."
                      : "The shear resistance of wood panels is taken from the tables of O86.");
  section.AddText(
      Format("Panel edges are fastened to studs, plates or blocking at least %s wide, unless the table shows "
             "no blocking.",
             IsMetric() ? "38 mm" : "1.5\""));
}

void AddExclusion(SideRemarks& about, std::optional<SideExclusion> excluded, bool seismic) {
  if (excluded == SideExclusion::MaterialNotCounted || excluded == SideExclusion::AspectRatio)
    about.bySetting[seismic] = true;
  if (excluded == SideExclusion::AspectRatio) about.besideNarrow = true;
  if (excluded == SideExclusion::SeismicCategory) about.byCategory = true;
}

// Adds remarks on walls that weren't designed for a kind of force, because no side on their line resists it.
void RemarkUndesignedWalls(const BuildingDesignResults& design, const LayoutDesignSettings& settings,
                           std::vector<BySide<SideRemarks>>& remarks) {
  const WStructure& structure = *design.structure;
  const int category = GetWallCategory(structure.site, settings);
  for (const WForceGroup force : {WForceGroup::Wind, WForceGroup::Seismic}) {
    const auto isDesigned = [force](const WallResults& wall) {
      for (const DesignRow row : GetRows(force))
        for (const WDiaphragmMode diaphragm : Diaphragms)
          if (Includes(wall.designs(row, diaphragm).parts, DesignParts::Shear)) return true;
      return false;
    };
    if (std::ranges::none_of(design.walls, isDesigned)) continue;
    for (size_t index = 0; index < design.walls.size(); ++index) {
      const WShearWall& wall = *structure.walls.GetAt(index);
      const int line = FindLineOfWall(structure.lines, static_cast<int>(index));
      if (line < 0 || isDesigned(design.walls[index])) continue;
      const PieceRules rules = GetPieceRules(structure, settings, category, line, wall.level);
      for (const WallDesign& own : design.walls[index].designs)
        for (const int side : {0, 1})
          if (own.group >= 0)
            AddExclusion(remarks.at(own.group)[side], IsSideExcluded(wall, side, force, AnyPiece, rules),
                         force == WForceGroup::Seismic);
    }
  }
}

}  // namespace

std::vector<BySide<SideRemarks>> CollectSideRemarks(const BuildingDesignResults& design,
                                                    const LayoutDesignSettings& settings) {
  std::vector<BySide<SideRemarks>> remarks(design.groups.size());
  for (size_t group = 0; group < remarks.size(); ++group)
    for (int side : {0, 1}) {
      remarks[group][side].construction = &design.groups[group].construction;
      remarks[group][side].side = side;
      remarks[group][side].group = static_cast<int>(group);
      remarks[group][side].panelStiffness =
          GetPanelShearStiffness(design.groups[group].construction.sides[side].sheathing).value_or(0);
    }
  for (const WallResults& wall : design.walls)
    for (const DesignRow row : DesignRows)
      for (const WDiaphragmMode diaphragm : Diaphragms) {
        const WallDesign& own = wall.designs(row, diaphragm);
        if (own.group < 0) continue;
        for (int side : {0, 1}) {
          SideRemarks& about = remarks.at(own.group)[side];
          const SideDesign& found = own.sides[side];
          about.notes |= found.notes;
          if (found.tableValue > 0) {
            about.diameterFactor = found.diameterFactor;
            about.unblockedFactor = found.unblockedFactor;
            about.speciesFactor = found.speciesFactor;
          }
          AddExclusion(about, found.excluded, IsSeismic(row));
        }
      }
  RemarkUndesignedWalls(design, settings, remarks);
  return remarks;
}

std::string DescribePanelJoints(const BySide<SideRemarks>& sides, const LayoutDesignSettings& settings) {
  const auto has = [&](std::initializer_list<int> numbers) {
    return std::ranges::any_of(GetNotes(), [&](const NumberedNote& note) {
      const bool isMeant = std::ranges::find(numbers, note.number) != numbers.end();
      return isMeant && (note.applies(sides[0], settings) || note.applies(sides[1], settings));
    });
  };
  const std::string wide = IsCanada() && IsMetric() ? "64 mm" : "3x";
  if (IsCanada() ? has({1, 2}) : has({2})) return ", " + wide + " at panel joints";
  return (IsCanada() ? has({3}) : has({11})) ? ", " + wide + " at panel joints unless those of both faces are offset"
                                             : "";
}

std::string GetNoteNumbers(const SideRemarks& remarks, const LayoutDesignSettings& settings) {
  std::string numbers;
  for (const NumberedNote& note : GetNotes())
    if (note.applies(remarks, settings)) AppendToList(numbers, std::to_string(note.number), ",");
  return numbers;
}

int GetProprietaryNote(bool notDesigned) {
  return (IsCanada() ? 12 : 9) + notDesigned;
}

void AddMaterialNotes(DocumentSection& section, const std::vector<SideRemarks>& sides,
                      const LayoutDesignSettings& settings, const std::string& seismicCategory) {
  if (IsCanada()) AddGeneralNotes(section, settings);
  bool first = true;
  for (const NumberedNote& note : GetNotes()) {
    NoteContext context{.settings = settings, .seismicCategory = seismicCategory};
    for (const SideRemarks& side : sides)
      if (note.applies(side, settings)) context.sides.push_back(&side);
    if (context.sides.empty()) continue;
    if (std::exchange(first, false))
      section.Add(ReportParagraph::Style::Bold, IsCanada() ? "Material-specific Notes:" : "Notes:");
    section.AddText(Format("%d. %s", note.number, note.write(context)));
  }
}

namespace {

// Returns a note on sides that resist no shear because their materials aren't allowed in this seismic category. Returns
// an empty text if all materials are allowed.
std::string WriteForbidden(const std::vector<BySide<SideRemarks>>& groups, const LayoutDesignSettings& settings,
                           const std::string& seismicCategory, const char* ignored) {
  NoteContext forbidden{.settings = settings, .seismicCategory = seismicCategory};
  for (const BySide<SideRemarks>& sides : groups)
    for (const SideRemarks& side : sides)
      if (side.byCategory) forbidden.sides.push_back(&side);
  if (forbidden.sides.empty()) return {};
  return Format("The contribution to shear resistance from some %s because the materials are not allowed in", ignored) +
         ListForbidden(forbidden) +
         " Refer to the Sheathing Materials table for the specific wall groups containing these materials.";
}

}  // namespace

std::string GetIgnoredElementsNote(const BuildingDesignResults& design, const LayoutDesignSettings& settings,
                                   const std::string& seismicCategory) {
  return WriteForbidden(CollectSideRemarks(design, settings), settings, seismicCategory,
                        "shear-resisting elements has been ignored");
}

std::vector<std::string> GetIgnoredMaterialNotes(const BuildingDesignResults& design,
                                                 const LayoutDesignSettings& settings,
                                                 const std::string& seismicCategory, bool seismic) {
  const std::vector<BySide<SideRemarks>> groups = CollectSideRemarks(design, settings);
  std::vector<std::string> notes;
  if (seismic)
    if (std::string note = WriteForbidden(groups, settings, seismicCategory, "shearwall sides is taken as zero");
        !note.empty())
      notes.push_back(std::move(note));
  const auto bySetting = [seismic](const BySide<SideRemarks>& sides) {
    return sides[0].bySetting[seismic] || sides[1].bySetting[seismic];
  };
  if (std::ranges::any_of(groups, bySetting))
    notes.push_back(
        "The contribution to shear resistance from gypsum, fiberboard, or lumber sheathing is taken as zero because of "
        "the Design setting for ignoring contribution. Refer to the Sheathing Materials table for the wall groups "
        "affected.");
  return notes;
}
