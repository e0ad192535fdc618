#include "common/app/ui/CodesInForce.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTraits.h"
#include "common/edition/Program.h"
#include "common/edition/ProgramVersion.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/Units.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace CodesText {
enum : int {
  ConformsToO86Of2009 = 11364,
  LateralDesignConforms = 11365,
  MembrixConforms = 11366,
  BinderoConforms = 11367,
  ConformsToO86Of2014 = 11383,
  ConformsToS16 = 11385,
  ConformsToO86Of2019 = 11396,
  ConformsToO86Of2019AndNBC2020 = 11397,
  ConformsToO86Of2024 = 11400,
  ProvisionsAreFrom = 64100,
  NBC = 64101,
  NBCCommentaries = 64102,
  O86Of2009 = 64103,
  O86Of2014 = 64104,
  O86Of2019 = 64105,
  O86Of2024 = 64106,
  S16 = 64107,
  HangersAndVibration = 64108,
  SelectedUSCodes = 64110,
  FixedUSCodes = 64111,
  CLTProcedures = 64112,
  BinderoCodes = 64113,
  USLayoutCodes = 64114,
};
}  // namespace CodesText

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
  int text = CodesText::ConformsToO86Of2009;
  if (codes.o86 == 2014) text = CodesText::ConformsToO86Of2014;
  if (codes.o86 == 2019)
    text = codes.nbc == 2020 ? CodesText::ConformsToO86Of2019AndNBC2020 : CodesText::ConformsToO86Of2019;
  if (codes.o86 == 2024) text = CodesText::ConformsToO86Of2024;
  std::string conformance = LoadText(text);
  if (codes.o86 == 2014 && codes.nbc != 2015) conformance = ReplaceAll(conformance, "Canada 2015", "Canada 2010");
  if (codes.o86 < 2014 && codes.nbc == 2015) conformance = ReplaceAll(conformance, "Canada 2010", "Canada 2015");
  if (program == ProgramId::Membrix || program == ProgramId::Bindero)
    conformance += "\n" + LoadText(CodesText::ConformsToS16);
  return conformance;
}

std::string CanadianCodes(const CodesInForce& codes) {
  const ProgramId program = GetProgramId();
  const bool layout = program == ProgramId::Tolvane || program == ProgramId::ShearWalls;
  const int nbc = program == ProgramId::Pavrel ? 2015 : codes.nbc == 2015 || codes.nbc == 2020 ? codes.nbc : 2010;
  std::string text = Format(LoadText(CodesText::ProvisionsAreFrom), GetProgramName(program)) + "\n\n";
  text += Format(LoadText(CodesText::NBC), nbc) + "\n";
  if (layout) text += Format(LoadText(CodesText::NBCCommentaries), nbc) + "\n";
  int standard = CodesText::O86Of2009;
  if (codes.o86 == 2014) standard = CodesText::O86Of2014;
  if (codes.o86 == 2019) standard = CodesText::O86Of2019;
  if (codes.o86 == 2024) standard = CodesText::O86Of2024;
  if (program != ProgramId::Pavrel) text += "\n" + LoadText(standard) + "\n";
  if (!layout && program != ProgramId::Pavrel && !EditionHas(EditionTrait::NoSteel))
    text += "\n" + LoadText(CodesText::S16) + "\n";
  if (program == ProgramId::Membrix) text += "\n" + LoadText(CodesText::HangersAndVibration);
  return text;
}

}  // namespace

bool IsLayoutProgram() {
  const ProgramId program = GetProgramId();
  return program == ProgramId::Tolvane || program == ProgramId::ShearWalls || program == ProgramId::Strutwell;
}

std::string GetConformanceText(const CodesInForce& codes) {
  if (IsCanada()) return CanadianConformance(codes);
  if (GetProgramId() == ProgramId::Membrix)
    return Format(LoadText(CodesText::MembrixConforms), codes.tqr, codes.ibc, codes.asce);
  return LoadText(GetProgramId() == ProgramId::Bindero ? CodesText::BinderoConforms : CodesText::LateralDesignConforms);
}

std::string GetBuildingCodesText(const CodesInForce& codes) {
  if (IsCanada()) return CanadianCodes(codes);
  if (GetProgramId() == ProgramId::Bindero) return LoadText(CodesText::BinderoCodes);
  if (IsLayoutProgram()) return Format(LoadText(CodesText::USLayoutCodes), GetProgramName(GetProgramId()));
  const bool yearChoice = GetEdition().tqrSince2018;
  return yearChoice ? Format(LoadText(CodesText::SelectedUSCodes), codes.ibc, codes.tqr, codes.asce, codes.ibc) +
                          LoadText(CodesText::CLTProcedures)
                    : Format(LoadText(CodesText::FixedUSCodes), codes.ibc);
}
