#pragma once
#include <map>
#include <string>
#include <string_view>

// Texts by number. A table is a folder of readable files, "<program>/strings/*.txt" in the resources, one text a line:
//   11018 The initialisation file %s is for a design code other than %s.
// '#' begins a comment. Escapes: \n, \t, \\, and \s for a blank at the end or the beginning of a text.
class StringTable {
 public:
  static StringTable Read(std::string_view folder);  // throws FileError, also on a line that has no number
  void Add(int number, std::string text);            // an equal number with another text is an error

  const std::string* Find(int number) const;  // null when missing
  const std::string& Get(int number) const;   // empty when missing
  const std::map<int, std::string>& GetAll() const { return texts_; }

 private:
  std::map<int, std::string> texts_;
};

// The texts of the running program. Until a program chooses its own these are the member-design program's, which all
// libraries share. A module keeps a StringTable of its own.
const StringTable& ProgramStrings();
void SetProgramStrings(StringTable strings);
inline const std::string& LoadText(int number) {
  return ProgramStrings().Get(number);
}
