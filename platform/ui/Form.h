#pragma once
// Forms describe what dialogs, form views, dialog bars and property pages contain. They are texts with one item
// per line. The program finds the layout: there are no coordinates, each text has room at any font size, and
// the Tab key follows the order of the lines.
//
//   form 133 "Grade"
//     edit 201 "&Name:" label 202 width 20
//     group 300 "Strength"
//       row
//         column
//           edit 218 "E:" label 220 unit 250 "psi" width 8
//           combo 244 "&Member type:" entries "Beams" "Joists"
//         choice
//           radio 236 "Beams and stringers"
//           radio 237 "Posts and timbers"
//     buttons
//       button 1 "OK"
//       button 2 "Cancel"
//
// Controls  text, edit, combo, list, tree, check, radio, button, link, icon, progress, richtext. An `area` is an empty
//           place for a window of the program's own. The text in quotes after the number is the caption. For an edit,
//           combo, list, tree or progress, it becomes a label before the control, aligned with the labels around it.
// Groups    column: items below one another. row: items side by side. grid N: aligned items, N in each line.
//           group: a frame with a title. tabs: contains tab items, or has only entries. choice: radio buttons that
//           belong together; without it, all those of one container do. buttons: the last row of a dialog.
//           include N: the items of another form. space: empty room that grows. line: a separator line.
//           skip: an empty cell of a grid.
// Options   label N (number of the label for the caption), unit [N] "mm", width N (in characters), lines N,
//           wide (takes the remaining room), entries "a" "b", columns "a" "b", editable, sorted, multiple, checks,
//           readonly, password, limit N, spin N range A B (arrows next to an edit), three (has a third state),
//           manual (the program sets the tick, not a click), default, hidden, disabled, checked, bold, large, small,
//           right, center, wrap, first (begins another choice), tip "text", icon "name", fit (an area takes only the
//           room that it and its windows need), scroll (an area is as wide as its windows, which scroll up and down),
//           narrow (a list keeps its width), deletes N (the Delete key presses button N in a list),
//           captions N (characters that a column or group reserves for its captions, so that nothing moves when a
//           caption changes). A row with a number may have a caption, like an edit.
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "platform/ui/ResourceText.h"

// The forms, commands, menus, toolbars and keys in the resource files of a program. A
// module has its own, with its own numbers.
class CResources {
 public:
  // Loads all *.form and *.commands files of a folder. Further calls for the same folder do nothing.
  void LoadFolder(const std::string& folder);
  void LoadText(std::string_view text, std::string_view name);

  const ResourceItem* FindForm(int number) const { return Find(forms_, number); }
  const ResourceItem* FindCommand(int number) const { return Find(commands_, number); }
  const ResourceItem* FindMenu(int number) const { return Find(menus_, number); }
  const ResourceItem* FindToolbar(int number) const { return Find(toolbars_, number); }
  const ResourceItem* FindKeys(int number) const { return Find(keys_, number); }
  const std::map<int, ResourceItem>& GetForms() const { return forms_; }

  static CResources& Program();  // the resources of the running program

 private:
  using Table = std::map<int, ResourceItem>;
  static const ResourceItem* Find(const Table& table, int number) {
    auto found = table.find(number);
    return found == table.end() ? nullptr : &found->second;
  }
  Table forms_, commands_, menus_, toolbars_, keys_;
  std::set<std::string> folders_;
};
