#include "common/materials/MaterialsList.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "common/base/SetRevert.h"
#include "common/materials/RecordNumbers.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

enum class Rows { Lengths, Areas, Panels };
enum class Surface { None, Roof, Floor, Wall };

struct GroupKind {
  Usage usage;
  Rows rows;
  Surface surface;
  int heading;  // number of the text of the heading
};
constexpr GroupKind kinds[] = {
    // In the order in which the bill of materials shows these kinds of groups.
    {Usage::Beam, Rows::Lengths, Surface::None, 459},    {Usage::Column, Rows::Lengths, Surface::None, 460},
    {Usage::RoofJoist, Rows::Areas, Surface::Roof, 461}, {Usage::FloorJoist, Rows::Areas, Surface::Floor, 461},
    {Usage::WallStud, Rows::Areas, Surface::Wall, 462},  {Usage::FloorPanel, Rows::Panels, Surface::Floor, 0},
    {Usage::RoofPanel, Rows::Panels, Surface::Roof, 0},  {Usage::WallPanel, Rows::Panels, Surface::Wall, 0},
};

constexpr int wideRule = 83, narrowRule = 76;
std::string Rule(int width) {
  return std::string(static_cast<size_t>(width), '-') + "\n";
}

// Formats a length in decimal feet or metres, since feet with inches are too wide for the columns.
std::string LengthText(float length, int decimals) {
  return FormatNumber(FromInternalLength(length, DisplayUnitSystem, IsMetric() ? Scale::Metre : Scale::Foot), decimals);
}
std::string RowLength(float length) {
  return LengthText(length, 2);
}
std::string TotalLength(float length) {
  return LengthText(length, 1);
}
std::string AreaText(float area) {
  return FormatArea(area, {.precision = IsMetric() ? 1 : 0});
}

std::string SizeText(float b, float d) {
  const auto inches = [](float size) { return std::round(1000 * FromInternalLength(size, Imperial, 1)) / 1000; };
  return IsMetric() ? Format("%.0f x %.0f", FromInternalLength(b, Metric, 1), FromInternalLength(d, Metric, 1))
                    : Format("%g x %g", inches(b), inches(d));
}

// The material, species, grade and size of a design group. The list has a row for each of these texts.
using Description = std::array<std::string, 4>;

Description Describe(const MaterialsListGroup& group, WLMaterialData& catalogue) {
  const MaterialEntry* material = catalogue.OpenDatabaseFile(group.databaseFile);
  if (!material) return {LoadText(473), LoadText(473), "", ""};
  Description description{material->name, "", "", ""};
  if (const SpeciesEntry* species = GetSpeciesRecord(*material, group.species)) description[1] = species->name;
  if (const GradeEntry* grade = GetGradeRecord(*material, group.species, group.grade)) description[2] = grade->name;
  if (!group.shape.empty())
    description[3] = group.shape;
  else if (const auto* section = GetSectionRecord(*material, group.species, group.grade, group.section))
    description[3] =
        IsMetric() ? SizeText(section->b, section->d) : Format("%g x %g", section->nominalB, section->nominalD);
  else if (group.section == -1 && group.b > 0)
    description[3] = SizeText(group.b, group.d);
  else
    description[3] = LoadText(group.loaded ? 485 : 486);
  return description;
}

class ListWriter {
 public:
  explicit ListWriter(WLMaterialData& catalogue) : catalogue_(catalogue) {}

  std::string Write(const std::vector<MaterialsListGroup>& groups) {
    Add(LoadText(472), LoadText(IsMetric() ? 5501 : 5500));
    for (const GroupKind& kind : kinds) WriteKind(kind, groups);
    text_ += Rule(joists_ || walls_ ? wideRule : narrowRule);
    WriteNotes();
    return std::move(text_);
  }

 private:
  template <class... A>
  void Add(std::string_view pattern, const A&... arguments) {
    text_ += Format(pattern, arguments...);
  }

  void WriteKind(const GroupKind& kind, const std::vector<MaterialsListGroup>& groups) {
    bool headed = false;
    float area = 0;
    for (const MaterialsListGroup& group : groups) {
      if (group.usage != kind.usage || group.members.empty()) continue;
      if (!group.designed) {
        notDesigned_ += static_cast<int>(group.members.size());
        continue;
      }
      if (!headed) WriteHeading(kind);
      headed = true;
      if (kind.rows == Rows::Lengths)
        WriteLengthRows(group);
      else
        area += WriteAreaRows(kind, group);
    }
    if (headed && kind.surface != Surface::None) {
      const int total = kind.surface == Surface::Roof ? 476 : kind.surface == Surface::Floor ? 477 : 478;
      Add("\n%50s%-20s= %8s\n", "", LoadText(total), AreaText(area));
    }
  }

  void WriteHeading(const GroupKind& kind) {
    text_ += Rule(wideRule);
    const bool again = kind.rows == Rows::Panels ? panels_ : kind.usage == Usage::FloorJoist && joists_;
    panels_ |= kind.rows == Rows::Panels;
    joists_ |= kind.heading == 461;
    roofJoists_ |= kind.usage == Usage::RoofJoist;
    walls_ |= kind.usage == Usage::WallStud;
    if (again) return;  // the last heading also applies to this kind of group

    const std::string &material = LoadText(5760), &pieces = LoadText(467);
    if (kind.rows == Rows::Lengths)
      Add("%-26s%-22s%-7s%-4s%-5s%-s\n", LoadText(kind.heading), material,
          kind.usage == Usage::Beam ? LoadText(463) : "Height", LoadText(466), pieces, LoadText(468));
    else if (kind.rows == Rows::Areas)
      Add("%-16s%-16s%-13s%-14s%-5s%-9s%-s\n", LoadText(kind.heading), material,
          LoadText(kind.usage == Usage::WallStud ? 1851 : 465), LoadText(464), pieces, LoadText(469), LoadText(470));
    else
      Add("%-16s%-16s%-13s%-14s%-5s%-9s%-s\n", "Panel Group", material, "Panel", LoadText(464), "", "", LoadText(470));
    text_ += Rule(wideRule);
  }

  // Writes one row for each different length, in the order of the members.
  void WriteLengthRows(const MaterialsListGroup& group) {
    const float same = ToInternalLength(1, Metric, 1);
    std::vector<std::pair<float, int>> lengths;
    for (const MaterialsListMember& member : group.members) {
      const auto known = std::ranges::find_if(
          lengths, [&](const auto& length) { return std::fabs(length.first - member.length) <= same; });
      if (known == lengths.end())
        lengths.push_back({member.length, 1});
      else
        ++known->second;
    }

    const Description about = Describe(group, catalogue_);
    const std::string columns[2][3] = {{group.name, about[0], about[2]}, {"", about[1], about[3]}}, none[3];
    float sum = 0;
    for (size_t row = 0; row < lengths.size(); ++row) {
      const auto& [length, pieces] = lengths[row];
      const float total = static_cast<float>(group.plies * pieces) * length;
      const auto& column = row < 2 ? columns[row] : none;
      Add("%-16s%-16s%-16s%6s%3d%5d%8s\n", column[0], column[1], column[2], RowLength(length), group.plies, pieces,
          TotalLength(total));
      sum += total;
    }
    if (lengths.size() == 1)
      Add("%-16s%-16s%-16s\n", "", about[1], about[3]);
    else
      Add("%61s%9s\n", group.name + LoadText(474), TotalLength(sum));
  }

  // Writes the rows for the walls, joist areas or panels of a design group, and returns their surface area.
  float WriteAreaRows(const GroupKind& kind, const MaterialsListGroup& group) {
    const Description about = Describe(group, catalogue_);
    const bool wall = kind.usage == Usage::WallStud;
    size_t row = 0;
    const auto next = [&] { return row < about.size() ? about[row++] : std::string(); };
    float length = 0, edges = 0, area = 0;
    for (const MaterialsListMember& member : group.members) {
      if (!member.planar) {
        ++notPlanar_;
        continue;
      }
      const std::string name = row == 0 ? group.name : "";
      const int pieces = member.pieces * group.plies;
      const float total = static_cast<float>(pieces) * member.averageLength;
      if (kind.rows == Rows::Panels) {
        Add("%-16s%-16s%-16s%6s%19s%7s\n", name, next(), member.name, RowLength(member.length), "",
            AreaText(member.surfaceArea));
      } else {
        Add("%-16s%-16s%-16s%6s%8d%8s%7s\n", name, next(), member.name, RowLength(member.length), pieces,
            TotalLength(total), AreaText(member.surfaceArea));
        const bool uneven = member.length - member.averageLength > ToInternalLength(25, Metric, 1);
        (wall ? unevenWalls_ : unevenJoists_) |= uneven;
      }
      length += total;
      edges += member.firstEdge + (wall ? 2 : 1) * member.secondEdge;  // walls have one bottom and two top plates
      area += member.surfaceArea;
    }
    while (kind.rows == Rows::Panels && row > 0 && row < about.size()) Add("%-16s%s\n", "", next());
    if (kind.rows == Rows::Panels || row == 0) return area;

    const bool single = row == 1;
    Add("%-16s%-16s%29s%9s\n", "", next(), LoadText(wall ? 4050 : 4049), TotalLength(edges));
    Add("%-16s%-16s%29s%9s%7s\n", "", next(), group.name + LoadText(475), TotalLength(length + edges), AreaText(area));
    if (single) Add("%-16s%-16s\n", "", next());
    return area;
  }

  void WriteNotes() {
    std::vector<std::string> notes;
    const auto add = [&](bool holds, int textId, int count = 0) {
      if (holds) notes.push_back(count ? Format(LoadText(textId), count) : LoadText(textId));
    };
    add(walls_, 788);
    add(walls_, 791);
    add(unevenWalls_, 792);
    add(joists_, 790);
    add(roofJoists_, 793);
    add(unevenJoists_, 794);
    add(walls_ || joists_, 789);
    add(notDesigned_ > 0, 795, notDesigned_);
    add(notPlanar_ > 0, 796, notPlanar_);
    if (notes.empty()) return;
    text_ += LoadText(4700);
    for (size_t i = 0; i < notes.size(); ++i) Add("%d. %s", i + 1, notes[i]);
  }

  WLMaterialData& catalogue_;
  std::string text_;
  bool joists_ = false, roofJoists_ = false, walls_ = false, panels_ = false;
  bool unevenWalls_ = false, unevenJoists_ = false;
  int notDesigned_ = 0, notPlanar_ = 0;
};

}  // namespace

std::string WriteMaterialsList(const std::vector<MaterialsListGroup>& groups, WLMaterialData& catalogue) {
  const SetRevert formats(Formats, NumberFormats(Formats));
  SetUnitFormats(true);
  return ListWriter(catalogue).Write(groups);
}
