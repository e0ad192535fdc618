#include "common/app/ui/CodesInForce.h"

#include <algorithm>
#include <iterator>

#include "common/edition/CodeEditions.h"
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
    const CanadianCodes& oldest = GetCanadianCodes().back();
    o86 = settings && settings->O86Version > 0 ? settings->O86Version : oldest.o86;
    nbc = settings && settings->NBCversion > 0 ? settings->NBCversion : oldest.nbc;
  } else {
    const USCodes& codes = FindUSCodes(settings ? settings->ASCEEdition : 0);
    asce = codes.asce;
    ibc = codes.ibc;
    tqr = codes.tqr;
  }
}

namespace {

// The texts that name an edition of O86 and its updates. The newest edition comes first.
struct O86Texts {
  int o86, nbc;
  int standard;     // in the list of building codes
  int conformance;  // in the box "About"; it also names this edition of the NBC
};
constexpr O86Texts o86Texts[] = {{2024, 2020, CodesText::O86Of2024, CodesText::ConformsToO86Of2024},
                                 {2019, 2020, CodesText::O86Of2019, CodesText::ConformsToO86Of2019AndNBC2020},
                                 {2019, 2015, CodesText::O86Of2019, CodesText::ConformsToO86Of2019},
                                 {2014, 2015, CodesText::O86Of2014, CodesText::ConformsToO86Of2014},
                                 {2009, 2010, CodesText::O86Of2009, CodesText::ConformsToO86Of2009}};

// Returns the texts for the edition of O86 in force, if possible those that also name the edition of the NBC.
const O86Texts& FindO86Texts(const CodesInForce& codes) {
  const auto last = std::prev(std::end(o86Texts));
  const auto first = std::find_if(o86Texts, last, [&](const O86Texts& texts) { return texts.o86 <= codes.o86; });
  const auto same = std::ranges::find_if(
      o86Texts, [&](const O86Texts& texts) { return texts.o86 == first->o86 && texts.nbc == codes.nbc; });
  return same != std::end(o86Texts) ? *same : *first;
}

std::string CanadianConformance(const CodesInForce& codes) {
  const ProgramId program = GetProgramId();
  if (program == ProgramId::Pavrel) return "Conforms to\nNational Building Code of Canada 2015, Part 4";
  const O86Texts& texts = FindO86Texts(codes);
  const std::string nameOfNbc = "National Building Code of Canada ";
  std::string conformance = ReplaceAll(LoadText(texts.conformance), Format("%s%d", nameOfNbc, texts.nbc),
                                       Format("%s%d", nameOfNbc, codes.nbc));
  if (program == ProgramId::Membrix || program == ProgramId::Bindero)
    conformance += "\n" + LoadText(CodesText::ConformsToS16);
  return conformance;
}

std::string ListCanadianStandards(const CodesInForce& codes) {
  const ProgramId program = GetProgramId();
  const bool layout = program == ProgramId::Tolvane || program == ProgramId::ShearWalls;
  const int nbc = program == ProgramId::Pavrel ? 2015 : codes.nbc;
  std::string text = Format(LoadText(CodesText::ProvisionsAreFrom), GetProgramName(program)) + "\n\n";
  text += Format(LoadText(CodesText::NBC), nbc) + "\n";
  if (layout) text += Format(LoadText(CodesText::NBCCommentaries), nbc) + "\n";
  if (program != ProgramId::Pavrel) text += "\n" + LoadText(FindO86Texts(codes).standard) + "\n";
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
  if (IsCanada()) return ListCanadianStandards(codes);
  if (GetProgramId() == ProgramId::Bindero) return LoadText(CodesText::BinderoCodes);
  if (IsLayoutProgram()) return Format(LoadText(CodesText::USLayoutCodes), GetProgramName(GetProgramId()));
  const bool yearChoice = GetEdition().tqrSince2018;
  return yearChoice ? Format(LoadText(CodesText::SelectedUSCodes), codes.ibc, codes.tqr, codes.asce, codes.ibc) +
                          LoadText(CodesText::CLTProcedures)
                    : Format(LoadText(CodesText::FixedUSCodes), codes.ibc);
}
