#pragma once
// Texts of the codes that members, sites and blocks store. The lists stand in resources/common/lists.
#include <string>
#include <string_view>
#include <vector>

// "seismic zone", 2: "2A". Empty for a code without a text.
const std::string& GetListText(std::string_view list, int code);
// All texts of a list in the order of their codes.
std::vector<std::string> GetTextList(std::string_view list);
int FindListCode(std::string_view list, std::string_view text, bool ignoreCase = true);  // -1: none

struct CodedText {
  int code;
  std::string text;
};

// Importance categories of a kind of design code (0 to 5), in the order in which a list offers them; `brief` for narrow
// lists.
std::vector<CodedText> GetImportanceCategories(int designCodeKind, bool brief = false);

struct Cladding {
  std::string text;
  int leastStoreys;  // of a building that can have it
};
// By their codes; the first two are both "None".
const std::vector<Cladding>& GetCladdings();

struct Irregularity {
  int type;
  std::string number, name, clauses, explanation;
};
// The irregularities that the edition of the National Building Code of Canada knows.
std::vector<Irregularity> GetIrregularities(int codeEditionYear);

// Kind of a supporting member by its text, also by the words of older files; -1: none.
int FindSupportKind(std::string_view text);

// Sizes of the screws of built-up members, by kind of fastener (4 to 6), in display units; the first is "(unknown)".
std::vector<std::string> GetScrewSizes(int fastenerKind);
