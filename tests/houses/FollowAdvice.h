#pragma once
// Follows the advice on a failed building as a user would: reads the sentences of the message, and enters in the forms
// what they say.
#include <regex>

#include "common/text/NameList.h"
#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/editor/PlanTools.h"
#include "layoutapp/files/LayoutWorkspace.h"
#include "platform/core/Text.h"

class AdviceFollower {
 public:
  AdviceFollower(LayoutEditor& editor, const LayoutWorkspace& workspace)
      : editor_(editor),
        settings_(SettingsFor(workspace.settings, editor.GetContent().settings)),
        input_{editor, settings_, GetLayoutFeatures()},
        workspace_(workspace) {}

  // Enters all changes of walls and openings that the message names. Returns false if a form doesn't accept one of
  // them, or if the message names none.
  bool EnterChanges(const std::string& message) {
    static const std::regex change(
        "on level\\(s\\) ([0-9, and]+) give (all walls|wall\\(s\\) (.*?)) "
        "((?:the type|the material|edge spacing|field spacing|sheathing on|hold-downs|[0-9]+ end studs|"
        "openings that).*?)(?=; on level|\\. To enter)");
    bool any = false;
    for (std::sregex_iterator each(message.begin(), message.end(), change), end; each != end; ++each) {
      any = true;
      for (const std::string& level : SplitNames((*each)[1]))
        if (!Enter(std::stoi(level), SplitNames((*each)[3]), (*each)[4])) return false;
    }
    return any;
  }

  // Draws the interior walls that the message names, such as: Draw them on level(s) 1 and 2 (Input > Walls): 24' and
  // 32' north of line A, from wall 1-1, at least 16' long. Gives them wood panels. Returns their number on each level.
  int DrawWalls(const std::string& message) {
    static const std::regex levels("Draw them on level\\(s\\) ([0-9, and]+) \\(Input"),
        place("([^;:]*?) (east|north) of line (\\S+), from wall (\\S+), at least (.*?) long");
    std::smatch on;
    if (!std::regex_search(message, on, levels)) return 0;
    int count = 0;
    const std::string text = on.suffix();
    for (std::sregex_iterator each(text.begin(), text.end(), place), end; each != end; ++each) {
      const size_t across = (*each)[2] == "east" ? 0 : 1;
      const auto line = std::ranges::find(Structure().lines, (*each)[3].str(), &WShearLine::name);
      const int start = FindWall((*each)[4], 1);
      if (line == Structure().lines.end() || start == -1) return 0;
      const float from = Structure().walls[start]->GetPlaneCoordinate(), origin = line->farCoordinate;
      for (const std::string& distance : SplitNames((*each)[1])) {
        ++count;
        for (const std::string& level : SplitNames(on[1]))
          Draw(std::stoi(level), across, origin + Read(distance), from, Read((*each)[5]));
      }
    }
    return count;
  }

 private:
  const WStructure& Structure() const { return editor_.GetStructure(); }
  static float Read(const std::string& length) { return ParseLength(Trim(length)).value; }

  static std::vector<std::string> SplitNames(std::string list) {
    for (const char* separator : {" and ", ", "}) list = ReplaceAll(list, separator, "|");
    std::vector<std::string> names;
    for (const std::string& name : Split(list, '|'))
      if (!Trim(name).empty()) names.push_back(Trim(name));
    return names;
  }

  int FindWall(const std::string& name, int level) const {
    for (int wall = 0; wall < Structure().walls.GetSize(); ++wall)
      if (Structure().walls[wall]->level == level && Structure().walls[wall]->GetBaseName() == name) return wall;
    return -1;
  }

  void Draw(int level, size_t across, float at, float from, float length) {
    editor_.SetAction(LayoutAction::Walls);
    editor_.SetLevel(level);
    const int before = Structure().walls.GetSize();
    WPoint start, end;
    start[int(across)] = end[int(across)] = at;
    start[int(1 - across)] = from, end[int(1 - across)] = from + length;
    PlanTools tools(editor_);
    tools.Press({.position = start, .tolerance = 1});
    tools.Move({.position = end, .tolerance = 1});
    tools.Release({.position = end, .tolerance = 1});
    if (Structure().walls.GetSize() > before && IsUSA()) Choose(WallForm::Material, "Structural sheathing");
  }

  bool Choose(int control, const std::string& text) {
    const FieldStates fields = DescribeWalls(input_, choices_);
    const FieldState* field = FindField(fields, control);
    if (!field || !field->IsOffered()) return false;
    const FieldEntry entry = MakeEntry(*field, text);
    return entry.index >= 0 && !ApplyWalls(input_, choices_, entry);
  }

  bool Enter(int level, const std::vector<std::string>& names, const std::string& entries) {
    editor_.SetAction(LayoutAction::Walls);
    editor_.SetLevel(level);
    LayoutSelection selection;
    if (names.empty()) {
      PlanTools(editor_).SelectAll();
      selection = editor_.GetSelection();
    }
    for (const std::string& name : names) {
      const int wall = FindWall(name, level);
      if (wall == -1) return false;
      selection.walls.push_back(wall);
    }
    choices_ = {.products = &workspace_.GetProducts()};
    const auto enter = [&](const char* pattern, std::initializer_list<int> controls) {
      std::smatch found;
      if (!std::regex_search(entries, found, std::regex(pattern))) return true;
      editor_.Select(selection);
      return std::ranges::all_of(controls, [&](int control) { return Choose(control, found[1]); });
    };
    return enter("the type \"(.*?)\"", {WallForm::Type}) && enter("the material \"(.*?)\"", {WallForm::Material}) &&
           enter("edge spacing \"(.*?)\"", {WallForm::EdgeSpacing}) &&
           enter("field spacing \"(.*?)\"", {WallForm::FieldSpacing}) && enter("Side: (.*?)\\)", {WallForm::Side}) &&
           enter("hold-downs \"(.*?)\"", {WallForm::Holddown[0]}) &&
           enter("([0-9]+) end studs", {WallForm::EndStuds[0], WallForm::EndStuds[1]}) &&
           NarrowOpenings(selection.walls, entries);
  }

  // Doors of rooms stay as they are. Garage doors are at least 2.4 m or 8 ft wide.
  bool NarrowOpenings(const std::vector<int>& walls, const std::string& entries) {
    std::smatch found;
    if (!std::regex_search(entries, found, std::regex("openings that are at most (.*?) wide"))) return true;
    const float width = Read(found[1]), car = IsUSA() ? 96.0f : 2400.0f;
    editor_.SetAction(LayoutAction::Openings);
    for (const int wall : walls)
      for (int opening = 0; opening < std::ssize(Structure().walls[wall]->openings); ++opening) {
        const WOpening& own = Structure().walls[wall]->openings[size_t(opening)];
        const bool isDoorOfRoom = own.GetBottomOffset(*Structure().walls[wall]) < 1 && width < car - 1;
        if (own.GetSpan() <= width + 0.1f || isDoorOfRoom) continue;
        editor_.Select({.walls = {wall}, .opening = opening});
        OpeningChoices choices;
        if (ApplyOpenings(input_, choices, {.control = OpeningForm::Width, .text = found[1]})) return false;
      }
    return true;
  }

  LayoutEditor& editor_;
  const LayoutSettings settings_;
  LayoutInput input_;
  const LayoutWorkspace& workspace_;
  WallFormChoices choices_;
};
