#pragma once
// Texts for the numeric codes that members, sites and blocks store. They are read from resources/common/lists.
#include <string>
#include <string_view>
#include <vector>

// Returns the text for a code, as in 2A for code 2 of the seismic zones. Empty if there is none.
const std::string& GetListText(std::string_view list, int code);
// Returns all texts of a list, ordered by code.
std::vector<std::string> GetTextList(std::string_view list);
// Returns the code of a text, or -1 if the list lacks this text.
int FindListCode(std::string_view list, std::string_view text, bool ignoreCase = true);

struct CodedText {
  int code;
  std::string text;
};

// Returns the importance categories of a building code, in the order for a list control. `designCodeKind`: a number of
// LateralCode, or 5 for ASCE 7. `brief`: shorter texts for narrow controls.
std::vector<CodedText> GetImportanceCategories(int designCodeKind, bool brief = false);

struct Cladding {
  std::string text;
  int leastStoreys;  // only buildings with at least so many storeys can have this cladding
};
// Returns the claddings, ordered by code. The first two both stand for no cladding.
const std::vector<Cladding>& GetCladdings();

struct Irregularity {
  int type;
  std::string number, name, clauses, explanation;
};
// Returns the irregularities in this edition of the National Building Code of Canada.
std::vector<Irregularity> GetIrregularities(int codeEditionYear);

// Returns the kind of supporting member for its text, or -1. Also knows the texts of older files.
int FindSupportKind(std::string_view text);

// Returns the screw sizes for built-up members in display units, by kind of fastener (4 to 6).
// The first one stands for an unknown size.
std::vector<std::string> GetScrewSizes(int fastenerKind);
