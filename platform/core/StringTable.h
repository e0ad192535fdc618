#pragma once
#include <map>
#include <string>
#include <string_view>

// Texts by number, from readable files with one text a line:
//   11018 The initialisation file %s is for a design code other than %s.
// '#' begins a comment. Escapes: \n, \t, \\, and \s for a blank at the end or the beginning of a text.
class StringTable {
 public:
  // Adds every "*.txt" of a folder. Throws a SuiteError, also on a line that has no number.
  void Read(std::string_view folder);
  void Add(int number, std::string text);  // an equal number with another text is an error

  const std::string* Find(int number) const;  // null when missing
  const std::string& Get(int number) const;   // a missing one is a defect, and reads as empty

 private:
  std::map<int, std::string> texts_;
};

// The texts of the running program: "common/strings" of the resources, which all programs share, and the program's own
// "<program>/strings". Until a program is chosen it is the member-design program. A module keeps a table of its own.
const StringTable& ProgramStrings();
// `partner`: another program whose forms it shows too, with their texts.
void SetProgramStrings(std::string_view program, std::string_view partner = {});
inline const std::string& LoadText(int number) {
  return ProgramStrings().Get(number);
}
