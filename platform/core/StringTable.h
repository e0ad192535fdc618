#pragma once
#include <map>
#include <string>
#include <string_view>

// Texts with numbers, from files with one text on each line:
//   11018 The initialisation file %s is for a design code other than %s.
// '#' begins a comment. Escapes: \n, \t, \\, and \s for a blank at the end or the beginning of a text.
class StringTable {
 public:
  // Adds the texts of all .txt files in a folder. Throws a SuiteError, also for a line without a number.
  void Read(std::string_view folder);
  void Add(int number, std::string text);  // throws if the number has another text already

  const std::string* Find(int number) const;  // null if missing
  const std::string& Get(int number) const;   // a missing text is reported as a defect, and is empty

 private:
  std::map<int, std::string> texts_;
};

// Returns the texts of the running program: those in common/strings, which all programs share, and those of its own
// folder. Before a program is chosen, these are the texts of Membrix. Modules have tables of their own.
const StringTable& ProgramStrings();
// Chooses the program whose texts ProgramStrings returns. `partner`: another program whose texts are added.
void SetProgramStrings(std::string_view program, std::string_view partner = {});
inline const std::string& LoadText(int number) {
  return ProgramStrings().Get(number);
}
