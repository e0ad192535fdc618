#include "common/text/MessageTables.h"

#include "common/edition/CustomerOptions.h"
#include "common/units/Units.h"

namespace {

using TextIds = std::array<int, 17>;  // numbers of texts: the heading, then one for each bit of `problems`; 0: none

constexpr TextIds seismicCanada{20878, 20876, 20880, 22110, 22112, 22113};
constexpr TextIds seismicUS{20878, 20876, 20880, 20884, 20885, 20886};
constexpr TextIds windCanada{20879, 22058, 22059, 22060, 20877, 22061, 0, 0, 0, 22076, 22077, 22078, 22079, 0, 20944};
constexpr TextIds windUS{20879, 22058, 22059, 22060, 20877, 22061, 0, 0, 0, 22087, 22088, 0, 22079, 22089, 20944};

constexpr TextIds designCanada{0, 22074, 20957, 22062, 22118, 0, 22067, 22068, 22069, 0, 0, 0, 22079, 22089};
constexpr TextIds designUS{0, 22074, 21915, 22062, 22118, 0, 22067, 22068, 22069, 0, 0, 0, 22079, 22089};

int ForNewerCode(int id) {
  switch (id) {
    case 22076: return 21089;
    case 22077: return 21090;
    case 22078: return 21093;
    default: return id;
  }
}

void AddTexts(std::vector<int>& ids, const TextIds& table, uint32_t problems, bool newerCode) {
  if (problems == 0) return;
  if (table[0]) ids.push_back(table[0]);
  for (size_t bit = 0; bit + 1 < table.size(); ++bit)
    if ((problems >> bit & 1) && table[bit + 1])
      ids.push_back(newerCode ? ForNewerCode(table[bit + 1]) : table[bit + 1]);
}

}  // namespace

std::vector<int> GetLoadProblemTextIds(uint32_t problems, int codeEditionYear) {
  std::vector<int> ids;
  AddTexts(ids, IsCanada() ? seismicCanada : seismicUS, problems >> 16 & 0xFFF, false);
  AddTexts(ids, IsCanada() ? windCanada : windUS, problems & 0xFFFF, codeEditionYear >= 2015);
  return ids;
}

std::vector<int> GetDesignProblemTextIds(uint32_t problems) {
  std::vector<int> ids;
  AddTexts(ids, IsCanada() ? designCanada : designUS, problems & 0xFFFF, false);
  return ids;
}

int GetConceptPromptId(ConceptPrompt prompt, PromptState state) {
  constexpr int ids[3][7] = {
      {237, 238, 239, 240, 241, 245, 399}, {246, 247, 248, 249, 250, 251, 394}, {252, 253, 254, 255, 256, 257, 428}};
  constexpr int legendCanada[3] = {910, 909, 911};
  const int row = static_cast<int>(state);
  if (prompt == ConceptPrompt::ReactionsLegend && IsCanada()) return legendCanada[row];
  return ids[row][static_cast<int>(prompt)];
}

std::array<std::string, 3> GetLogoFiles() {
  if (GetEdition().threeLogos) return {"logoALL.emf", "logoTNX.emf", "logoLVL.emf"};
  return {"logo.emf", "", ""};
}
