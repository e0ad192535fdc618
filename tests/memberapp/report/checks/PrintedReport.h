#pragma once
// Reads a report as its user does: all numbers are taken from the text.
#include <map>
#include <optional>
#include <string>
#include <vector>

// A printed number. `rounding` is half a unit of its last digit.
struct PrintedNumber {
  double value = 0, rounding = 0;
  double Uncertainty() const { return value != 0 ? rounding / value : 0; }  // as a fraction of the value
};

struct PrintedCheck {
  std::string line, label, capacitySymbol;
  PrintedNumber demand, capacity;
  std::optional<PrintedNumber> ratio;
  bool fire = false;
};

struct PrintedFactors {
  std::string line, symbol;
  PrintedNumber reference;
  std::map<std::string, PrintedNumber> factors;  // by the heading of their column
  bool fire = false;
};

// A product, and the error that the rounding of its printed numbers may cause.
struct Product {
  double value = 1, uncertainty = 0;

  Product operator*(const PrintedNumber& number) const {
    return {value * number.value, uncertainty + (number.value == 1 ? 0 : number.Uncertainty())};
  }
  Product operator*(double exact) const { return {value * exact, uncertainty}; }
};

struct PrintedLoad {
  char type = 'D';
  enum Kind { Line, Point, Axial } kind = Line;
  double magnitude = 0, location = 0;  // magnitude: a force, or a line load per foot or metre
  bool patterned = false;
  bool perLength = false;  // true: an axial load on a wall, per foot or metre
};

struct PrintedCombination {
  std::map<char, double> factors;  // by the letter of the load type
  std::string pattern;             // a letter for each span; empty: all are loaded
};

class PrintedReport {
 public:
  explicit PrintedReport(std::string text);

  const std::string text;
  std::vector<PrintedCheck> checks;
  std::vector<PrintedFactors> factors;
  std::vector<PrintedLoad> loads;
  std::vector<double> spans;

  // Returns the number that follows these words.
  std::optional<PrintedNumber> After(const std::string& words) const;
  const PrintedCheck* FindCheck(const std::string& label, bool fire = false) const;
  PrintedCombination GetCombination(const std::string& check) const;
  // Returns the combination in the row "live", "total" or "permanent" of the span, or of the cantilever.
  PrintedCombination GetCombinationOfDeflection(const std::string& kind, bool cantilever) const;

 private:
  PrintedCombination ReadCombination(size_t line) const;
};

void ExpectPrinted(const Product& calculated, const PrintedNumber& printed, const std::string& where);
// Checks that each printed ratio is the analysis value divided by the design value.
void CheckRatios(const PrintedReport& report);
// Returns the design value that results from the strength and factors of a row.
Product Multiply(const PrintedReport& report, PrintedFactors row);
