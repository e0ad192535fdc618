#include "tests/memberapp/report/checks/PrintedReport.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <cmath>

#include "common/units/Units.h"
#include "platform/core/Text.h"

namespace {

using Words = std::vector<std::string>;

Words WordsOf(const std::string& text) {
  Words words = Split(text, ' ');
  std::erase(words, "");
  return words;
}

bool IsNumber(const std::string& word) {
  return !word.empty() && std::isdigit(word[word.size() > 1 && word[0] == '-']);
}

PrintedNumber ReadNumber(const std::string& text) {
  const std::string word = Trim(text);
  const std::string digits = word.substr(0, word.find_first_not_of("-.0123456789"));
  const size_t point = digits.find('.');
  return {std::stod(digits), 0.5 * std::pow(10.0, point == std::string::npos ? 0 : point + 1.0 - digits.size())};
}

// Returns the lines of the table below the line that begins with `start`: those between the first two ruled lines.
Words TableBelow(const Words& lines, const std::string& start) {
  auto line = std::ranges::find_if(lines, [&](const std::string& each) { return each.starts_with(start); });
  const auto isRule = [](const std::string& each) { return each.starts_with("===") || each.starts_with("---"); };
  if (line == lines.end()) return {};
  line = std::find_if(line, lines.end(), isRule) + 1;
  return {line, std::find_if(line, lines.end(), isRule)};
}

// Reads a row of the check table: criterion, analysis value, design value, unit and ratio.
std::optional<PrintedCheck> ReadCheck(const std::string& line, bool fire) {
  if (line.size() < 47 || line.find("N/A") != std::string::npos) return {};
  PrintedCheck check{line, {}, {}, {}, {}, {}, fire};
  if (line[22] == '=' && line[39] == '=') {
    check.label = Trim(line.substr(0, line.rfind(' ', line[19] == '@' ? 17 : 20)));
    check.capacitySymbol = Trim(line.substr(30, 8));
    check.demand = ReadNumber(line.substr(23, 7));
    check.capacity = ReadNumber(line.substr(40, 7));
  } else if (line.substr(24, 2) == "L/" || line.substr(25, 2) == "L/") {
    if (line.find("L/", 30) == std::string::npos) return {};
    check.label = Trim(line.substr(0, 14));
    check.demand = ReadNumber(line.substr(14, 7));
    check.demand.value = std::fabs(check.demand.value);
    check.capacity = ReadNumber(line.substr(30, 8));
  } else {
    return {};
  }
  if (line.size() > 73) check.ratio = ReadNumber(WordsOf(line).back());
  return check;
}

// Reads a row of factors from right to left: the combination, the cell under each heading, and the strength.
std::optional<PrintedFactors> ReadFactors(const std::string& line, const Words& headings) {
  Words words = WordsOf(line);
  if (!line.starts_with(' ') || words.size() < headings.size() + 3) return {};
  PrintedFactors row{line, {}, {}, {}, line.find("(f") != std::string::npos};
  words.pop_back();
  for (auto heading = headings.rbegin(); heading != headings.rend(); ++heading, words.pop_back())
    if (IsNumber(words.back())) row.factors[*heading] = ReadNumber(words.back());
  row.reference = ReadNumber(words.back());
  words.pop_back();
  for (const std::string& word : words) row.symbol += word + " ";
  row.symbol = Trim(row.symbol.substr(0, row.symbol.find('(')));
  return row;
}

PrintedLoad ReadLoad(const std::string& line) {
  const std::string distribution = line.substr(30, 12);
  Words numbers = WordsOf(line.substr(line.find("Ecc.") == std::string::npos ? 42 : line.find(')') + 1));
  std::erase_if(numbers, [](const std::string& word) { return !IsNumber(word); });
  PrintedLoad load{
      .type = line[15], .magnitude = std::stod(numbers.back()), .patterned = line.find(" Yes ") != std::string::npos};
  if (distribution.starts_with("Axial")) load.kind = PrintedLoad::Axial;
  load.perLength = distribution.starts_with("Axial UDL");
  if (distribution.starts_with("Point")) load.kind = PrintedLoad::Point, load.location = std::stod(numbers.front());
  if (distribution.find("Area") != std::string::npos) load.magnitude *= std::stod(line.substr(line.rfind('(') + 1));
  return load;
}

}  // namespace

PrintedReport::PrintedReport(std::string printed) : text(std::move(printed)) {
  const Words lines = Split(text, '\n');
  bool fire = false;
  for (const std::string& line : TableBelow(lines, "  Criterion")) {
    fire = fire || line == "Fire";
    if (const auto check = ReadCheck(line, fire)) checks.push_back(*check);
  }
  for (const std::string& line : lines) {
    if (line.starts_with("FACTORS:")) {
      const Words words = WordsOf(line), headings(words.begin() + 2, words.end() - 1);
      for (const std::string& row : TableBelow(lines, "FACTORS:"))
        if (const auto read = ReadFactors(row, headings)) factors.push_back(*read);
    }
    if (spans.empty() && line.starts_with("          |") && (line.ends_with(" ft") || line.ends_with(" m")))
      for (const std::string& word : WordsOf(line))
        if (IsNumber(word)) spans.push_back(std::stod(word));
  }
  for (const std::string& line : TableBelow(lines, "Load          |")) {
    if (line.empty() || line.starts_with("Load magnitude") || line.starts_with("Locations are") ||
        line.starts_with("Line loads, point loads"))
      break;
    loads.push_back(ReadLoad(line));
  }
}

std::optional<PrintedNumber> PrintedReport::After(const std::string& words) const {
  const size_t found = text.find(words);
  return found == std::string::npos ? std::nullopt : std::optional(ReadNumber(text.substr(found + words.size(), 12)));
}

const PrintedCheck* PrintedReport::FindCheck(const std::string& label, bool fire) const {
  const auto found = std::ranges::find_if(
      checks, [&](const PrintedCheck& check) { return check.label == label && check.fire == fire; });
  return found == checks.end() ? nullptr : &*found;
}

PrintedCombination PrintedReport::GetCombination(const std::string& check) const {
  return ReadCombination(text.find(Format(" %-10s: LC", check)));
}

PrintedCombination PrintedReport::GetCombinationOfDeflection(const std::string& kind, bool cantilever) const {
  const size_t named = std::min(text.find(Format("  (%s)\n", kind)),
                                text.find(Format("  (%s, %s)\n", kind, cantilever ? "cantilever" : "interior")));
  return ReadCombination(text.rfind('\n', named));
}

// Reads texts such as "D+.7S" or "1.25D + (1.0)1.5S + 1.0L (pattern: L_)".
PrintedCombination PrintedReport::ReadCombination(size_t line) const {
  const size_t start = text.find("= ", line) + 2;
  std::string name = text.substr(start, std::min(text.find('\n', start), text.find("  (", start)) - start);
  PrintedCombination combination;
  if (const size_t pattern = name.find("(pattern: "); pattern != std::string::npos) {
    combination.pattern = name.substr(pattern + 10);
    name.erase(pattern);
  }
  for (const std::string& term : Split(name, '+')) {
    std::string rest = Trim(term);
    double factor = 1;
    if (rest.starts_with('(')) factor = std::stod(rest.substr(1)), rest.erase(0, rest.find(')') + 1);
    if (!std::isalpha(rest.front())) factor *= std::stod(rest);
    combination.factors[rest.back()] = factor;
  }
  return combination;
}

void ExpectPrinted(const Product& calculated, const PrintedNumber& printed, const std::string& where) {
  const double uncertain = std::max(calculated.value, printed.value) * calculated.uncertainty;
  EXPECT_NEAR(calculated.value, printed.value, printed.rounding + uncertain + 1e-6) << where;
}

void CheckRatios(const PrintedReport& report) {
  ASSERT_FALSE(report.checks.empty());
  for (const PrintedCheck& check : report.checks)
    if (check.ratio && check.demand.value > 0)
      ExpectPrinted(
          {check.demand.value / check.capacity.value, check.demand.Uncertainty() + check.capacity.Uncertainty()},
          *check.ratio, check.line);
}

// Returns the reference strength of a row times its factors. If the report says so, only the lesser one of
// the factors for stability and volume counts. The shear coefficient Cv is left out, since it applies to
// the shear check for the total load only.
Product Multiply(const PrintedReport& report, PrintedFactors row) {
  const char* stability = IsCanada() ? "KL" : row.factors.contains("CL/CP") ? "CL/CP" : "CL";
  const char* volume = IsCanada() ? "KZ" : "CV";
  if (report.text.find("Only the lesser") != std::string::npos && row.factors.contains(stability) &&
      row.factors.contains(volume))
    row.factors.erase(row.factors[stability].value < row.factors[volume].value ? volume : stability);
  row.factors.erase("Cv");
  Product product = Product() * row.reference;
  if (const auto KD = row.factors.find("KD"); KD != row.factors.end() && KD->second.value == 1)
    product.uncertainty += KD->second.Uncertainty();  // a factor of 0.996 is printed as 1.00
  for (const auto& [heading, factor] : row.factors) product = product * factor;
  return product;
}
