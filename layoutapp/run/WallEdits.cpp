#include "layoutapp/run/WallEdits.h"

#include <algorithm>
#include <cmath>

#include "building/framing/SheathingTables.h"
#include "building/walls/WallQueries.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// Walls of one level that get the same entries. The form offers common nail spacings only for walls with the same
// panels, so other walls get a group of their own.
using WallGroups = std::map<std::tuple<int, EnteredTexts, SheathingMaterial>, std::vector<int>>;
WallGroups GroupWalls(const WStructure& structure, const WallEdits& edits) {
  WallGroups groups;
  for (const auto& [wall, entries] : edits) {
    const WShearWall& own = *structure.walls[wall];
    const bool ofPanels = entries.contains(WallEdit::EdgeSpacing) || entries.contains(WallEdit::FieldSpacing);
    groups[{own.level, entries, ofPanels ? own.sides[0].sheathing.material : SheathingMaterial::Unset}].push_back(wall);
  }
  return groups;
}

// Selects an entry of a list in a form, or types a text.
template <class Describe, class Apply>
bool Choose(const Describe& describe, const Apply& apply, int control, const std::string& text) {
  const FieldStates fields = describe();
  const FieldState* field = FindField(fields, control);
  if (!field || !field->IsOffered()) return false;
  const FieldEntry entry = MakeEntry(*field, text);
  return (!field->choices || entry.index >= 0) && !apply(entry);
}

// The controls of the wall form in which a change is entered, and the number of the text that describes it.
struct EditForm {
  int text = 0;
  std::vector<int> controls = {};
};
const EditForm& GetForm(WallEdit edit) {
  static const std::map<WallEdit, EditForm> forms{
      {WallEdit::Type, {64732, {WallForm::Type}}},
      {WallEdit::Material, {64731, {WallForm::Material}}},
      {WallEdit::EdgeSpacing, {64885, {WallForm::EdgeSpacing}}},
      {WallEdit::FieldSpacing, {64886, {WallForm::FieldSpacing}}},
      {WallEdit::BothSides, {64893, {WallForm::Side}}},
      {WallEdit::Holddown, {64892, {WallForm::Holddown[0]}}},
      {WallEdit::EndStuds, {64891, {WallForm::EndStuds[0], WallForm::EndStuds[1]}}},
      {WallEdit::Openings, {64894}}};
  return forms.at(edit);
}

float GetLeastWidth(const WShearWall& wall, const WOpening& opening) {
  return AreEqual(opening.GetBottomOffset(wall), 0) ? GetCarWidth() : GetRoundLength(2, 0.6);
}
// True if this opening gets narrower when the openings of its wall may only have this width. Doors of rooms stay as
// they are, and garage doors stay wide enough for a car.
bool MayNarrow(const WShearWall& wall, const WOpening& opening, float width) {
  return opening.GetSpan() > std::max(width, GetLeastWidth(wall, opening)) + DefaultTolerance;
}

bool NarrowOpenings(LayoutInput& input, const std::vector<int>& walls, const std::string& text) {
  OpeningChoices choices;
  const float width = ParseLength(text).value;
  for (const int wall : walls)
    for (int opening = 0; opening < std::ssize(input.GetStructure().walls[wall]->openings); ++opening) {
      const WShearWall& own = *input.GetStructure().walls[wall];
      if (!MayNarrow(own, own.openings[opening], width)) continue;
      input.editor.Select({.walls = {wall}, .opening = opening});
      if (!Choose([&] { return DescribeOpenings(input, choices); },
                  [&](const FieldEntry& entry) { return ApplyOpenings(input, choices, entry); }, OpeningForm::Width,
                  text))
        return false;
    }
  return true;
}

}  // namespace

bool HasPanels(const WShearWall& wall) {
  return WallWhere::HasClass(SheathingClass::WoodPanel)(wall);
}

std::string GetPanels() {
  constexpr int exterior = 0;
  ISheathing panels = SheathingSide(exterior, 0, /*powerDriven=*/false).sheathing;
  if (IsUSA()) panels.material = SheathingMaterial::StructuralSheathing;
  return GetSheathingNames(panels).name;
}

float GetRoundLength(double feet, double metres) {
  return IsUSA() ? ToInternalLength(feet, Imperial, Scale::Foot) : ToInternalLength(metres, Metric, Scale::Metre);
}

float GetCarWidth() {
  return GetRoundLength(8, 2.4);
}

std::string GetNarrowerWidth(const WShearWall& wall) {
  const float step = GetRoundLength(1, 0.3);
  float widest = 0, least = 0;
  for (const WOpening& opening : wall.openings) {
    if (!MayNarrow(wall, opening, 0)) continue;
    widest = std::max(widest, opening.GetSpan());
    least = std::max(least, GetLeastWidth(wall, opening));
  }
  const float width = std::max(least, step * std::floor(0.75f * widest / step + DefaultTolerance));
  return widest > width + step / 2 ? FormatLength(width, {.label = true}) : "";
}

bool EnterWallEdits(LayoutContent& content, const LayoutWorkspace& workspace, const WallEdits& edits) {
  LayoutEditor editor(content);
  const LayoutSettings settings = SettingsFor(workspace.settings, content.settings);
  LayoutInput input{editor, settings, GetLayoutFeatures()};
  for (const auto& [key, walls] : GroupWalls(content.structure, edits))
    for (const auto& [edit, text] : std::get<EnteredTexts>(key)) {
      WallFormChoices choices{.products = &workspace.GetProducts()};
      editor.Select({.walls = walls});
      if (edit == WallEdit::Openings && !NarrowOpenings(input, walls, text)) return false;
      for (const int control : GetForm(edit).controls)
        if (!Choose([&] { return DescribeWalls(input, choices); },
                    [&](const FieldEntry& entry) { return ApplyWalls(input, choices, entry); }, control, text))
          return false;
    }
  return true;
}

std::string DescribeWallEdits(const WStructure& structure, const WallEdits& edits) {
  constexpr int Suggested = 64890, SomeWalls = 64887, AllWalls = 64889;
  // Walls that stand above one another get the same changes on several levels.
  struct Row {
    std::vector<std::string> walls, entries, levels;
    bool ofAll = false;
  };
  std::vector<Row> rows;
  for (const auto& [key, walls] : GroupWalls(structure, edits)) {
    const auto& [level, entries, panels] = key;
    Row row{.levels = {std::to_string(level)}};
    for (const int wall : walls) row.walls.push_back(structure.walls[wall]->GetBaseName());
    for (const auto& [edit, text] : entries) row.entries.push_back(Format(LoadText(GetForm(edit).text), text));
    row.ofAll = std::ssize(walls) == std::ssize(structure.walls.MatchIndices(WallWhere::OnLevel(level)));
    const auto same = std::ranges::find_if(rows, [&](const Row& other) {
      return other.entries == row.entries && (other.walls == row.walls || (other.ofAll && row.ofAll));
    });
    if (same != rows.end())
      same->levels.push_back(row.levels.front());
    else
      rows.push_back(std::move(row));
  }
  std::vector<std::string> texts;
  for (const Row& row : rows)
    texts.push_back(row.ofAll
                        ? FormatNumbered(LoadText(AllWalls), JoinInSentence(row.levels), JoinInSentence(row.entries))
                        : FormatNumbered(LoadText(SomeWalls), JoinInSentence(row.levels), JoinInSentence(row.walls),
                                         JoinInSentence(row.entries)));
  return Format(LoadText(Suggested), JoinTexts(texts, "; "));
}
