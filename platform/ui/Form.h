#pragma once
// Forms: what stands in a dialog, a form view, a dialog bar or a property page. They are kept as text, one item a line,
// and are laid out here: no coordinates, room for every text at any font size, Tab key in the order of the lines.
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
// Controls  text, edit, combo, list, tree, check, radio, button, link, icon, progress, richtext; `area` is an empty
//           place for a window of the program's own. What stands in quotes after the number is the caption; before an
//           edit, a combo, a list, a tree and a progress it becomes a label of its own, aligned with those around it.
// Groups    column: below one another. row: side by side. grid N: N in a line, aligned. group: a titled frame.
//           tabs with tab below it, or with entries alone. choice: radio buttons that belong together (else those of
//           one container do). buttons: the last row of a dialog. include N: the items of another form. space: room
//           that grows. line: a rule. skip: an empty cell of a grid.
// Options   label N (number of the caption's own control), unit [N] "mm", width N (characters), lines N, wide (takes
//           the room that is left), entries "a" "b", columns "a" "b", editable, sorted, multiple, checks, readonly,
//           password, limit N, spin N range A B (arrows beside an edit), three (third state), manual (code sets the
//           tick), default, hidden, disabled, checked, bold, large, small, right, center, wrap, first (begins another
//           choice), tip "text", icon "name", fit (an area that takes only the room that it and its windows need),
//           scroll (an area as wide as its windows, which scroll up and down in it), narrow (a list keeps its width),
//           deletes N (the button that the Delete key presses in a list),
//           captions N (characters that a column or a group keeps for its captions, so that nothing moves when one
//           changes). A row with a number may have a caption, as an edit has.
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "platform/ui/ResourceText.h"

// What a program, or a module with its own numbers, keeps in resource files.
class CResources {
 public:
  // Every *.form and *.commands file of a folder; once, however often it is asked for.
  void LoadFolder(const std::string& folder);
  void LoadText(std::string_view text, std::string_view name);

  const ResourceItem* FindForm(int number) const { return Find(forms_, number); }
  const ResourceItem* FindCommand(int number) const { return Find(commands_, number); }
  const ResourceItem* FindMenu(int number) const { return Find(menus_, number); }
  const ResourceItem* FindToolbar(int number) const { return Find(toolbars_, number); }
  const ResourceItem* FindKeys(int number) const { return Find(keys_, number); }
  const std::map<int, ResourceItem>& GetForms() const { return forms_; }

  static CResources& Program();  // those of the running program

 private:
  using Table = std::map<int, ResourceItem>;
  static const ResourceItem* Find(const Table& table, int number) {
    auto found = table.find(number);
    return found == table.end() ? nullptr : &found->second;
  }
  Table forms_, commands_, menus_, toolbars_, keys_;
  std::set<std::string> folders_;
};
