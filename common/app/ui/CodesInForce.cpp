#include "common/app/ui/CodesInForce.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/Program.h"
#include "common/edition/ProgramVersion.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/Units.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

CodesInForce::CodesInForce(const WGravityDesignSettings* settings) {
  if (IsCanada()) {
    o86 = settings && settings->O86Version > 0 ? settings->O86Version : 2009;
    nbc = settings && settings->NBCversion > 0 ? settings->NBCversion : 2010;
  } else {
    asce = settings && settings->ASCEEdition == 2022 ? 2022 : 2016;
    ibc = asce == 2022 ? 2024 : 2021;
    tqr = asce == 2022 ? 2024 : 2018;
  }
}

namespace {

std::string CanadianConformance(const CodesInForce& codes) {
  const ProgramId program = GetProgramId();
  if (program == ProgramId::Pavrel) return "Conforms to\nNational Building Code of Canada 2015, Part 4";
  int text = 11364;
  if (codes.o86 == 2014) text = 11383;
  if (codes.o86 == 2019) text = codes.nbc == 2020 ? 11397 : 11396;
  if (codes.o86 == 2024) text = 11400;
  std::string conformance = LoadText(text);
  if (codes.o86 == 2014 && codes.nbc != 2015) conformance = ReplaceAll(conformance, "Canada 2015", "Canada 2010");
  if (codes.o86 < 2014 && codes.nbc == 2015) conformance = ReplaceAll(conformance, "Canada 2010", "Canada 2015");
  if (program == ProgramId::Membrix || program == ProgramId::Bindero) conformance += "\n" + LoadText(11385);
  return conformance;
}

std::string CanadianCodes(const CodesInForce& codes) {
  const ProgramId program = GetProgramId();
  const bool layout = program == ProgramId::Tolvane;
  const int nbc = program == ProgramId::Pavrel ? 2015 : codes.nbc == 2015 || codes.nbc == 2020 ? codes.nbc : 2010;
  std::string text = Format(LoadText(64100), GetProgramName(program)) + "\n\n";
  text += Format(LoadText(64101), nbc) + "\n";
  if (layout) text += Format(LoadText(64102), nbc) + "\n";
  const int standard = codes.o86 == 2024 ? 64106 : codes.o86 == 2019 ? 64105 : codes.o86 == 2014 ? 64104 : 64103;
  if (program != ProgramId::Pavrel) text += "\n" + LoadText(standard) + "\n";
  if (!layout && program != ProgramId::Pavrel && !IsEditionWithoutSteel()) text += "\n" + LoadText(64107) + "\n";
  if (program == ProgramId::Membrix) text += "\n" + LoadText(64108);
  return text;
}

}  // namespace

bool IsEditionWithoutSteel() {
  constexpr int folvey = 15;
  return GetCustomer().edition == OXRCustomer(folvey);
}

std::string GetConformanceText(const CodesInForce& codes) {
  if (IsCanada()) return CanadianConformance(codes);
  if (GetProgramId() == ProgramId::Membrix) return Format(LoadText(11366), codes.tqr, codes.ibc, codes.asce);
  return LoadText(GetProgramId() == ProgramId::Bindero ? 11367 : 11365);
}

std::string GetBuildingCodesText(const CodesInForce& codes) {
  if (IsCanada()) return CanadianCodes(codes);
  constexpr int BinderoCodes = 64113;
  if (GetProgramId() == ProgramId::Bindero) return LoadText(BinderoCodes);
  const bool yearChoice = GetCustomer().codeEditionYearChoice != 0;
  return yearChoice ? Format(LoadText(64110), codes.ibc, codes.tqr, codes.asce, codes.ibc) + LoadText(64112)
                    : Format(LoadText(64111), codes.ibc);
}
