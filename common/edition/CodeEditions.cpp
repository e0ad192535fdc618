#include "common/edition/CodeEditions.h"

#include <algorithm>

#include "platform/core/Text.h"

namespace {

constexpr USCodes ofUS[] = {{.asce = 2022, .ibc = 2024, .tqr = 2024, .strengthSnow = true},
                            {.asce = 2016, .ibc = 2021, .tqr = 2018, .strengthSnow = false}};

constexpr CanadianCodes ofCanada[] = {
    {.o86 = 2024, .nbc = 2020, .inMembrix = false, .inTolvane = true, .inBindero = false},
    {.o86 = 2019, .nbc = 2020, .inMembrix = true, .inTolvane = true, .inBindero = false, .inNewDocuments = true},
    {.o86 = 2019, .nbc = 2015, .inMembrix = true, .inTolvane = true, .inBindero = true},
    {.o86 = 2014, .nbc = 2015, .inMembrix = true, .inTolvane = true, .inBindero = true},
    {.o86 = 2014, .nbc = 2010, .inMembrix = true, .inTolvane = true, .inBindero = false},
    {.o86 = 2009, .nbc = 2010, .inMembrix = true, .inTolvane = true, .inBindero = true}};

}  // namespace

std::span<const USCodes> GetUSCodes() {
  return ofUS;
}

std::span<const CanadianCodes> GetCanadianCodes() {
  return ofCanada;
}

const USCodes& FindUSCodes(int asce) {
  const auto found = std::ranges::find_if(ofUS, [=](const USCodes& codes) { return codes.asce <= asce; });
  return found != std::end(ofUS) ? *found : *std::prev(std::end(ofUS));
}

bool HasStrengthSnow(int asce) {
  return FindUSCodes(asce).strengthSnow;
}

const CanadianCodes& GetUsualCanadianCodes() {
  return *std::ranges::find(ofCanada, true, &CanadianCodes::inNewDocuments);
}

std::string GetCodesName(const USCodes& codes) {
  return Format("IBC %d (TQR %d, ASCE 7 %d)", codes.ibc, codes.tqr, codes.asce);
}

std::string GetCanadianCodesName(int o86Edition, int nbcEdition) {
  return Format("CSA O86-%02d / NBC %d", o86Edition % 100, nbcEdition);
}
