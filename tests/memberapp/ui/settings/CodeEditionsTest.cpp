// Chooses each edition of the codes that the program knows, and checks that the list of the settings, the report and
// "Building Codes" all name its years. A new edition in common/edition/CodeEditions.cpp is tested automatically.
#include <regex>

#include "common/app/ui/CodesInForce.h"
#include "common/edition/CodeEditions.h"
#include "memberapp/ui/settings/WSDesignSettingsPage.h"
#include "memberapp/ui/settings/WSSettingsSheet.h"
#include "platform/ui/Controls.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

struct NamedCodes {
  std::string inList;                // the line in the list of the settings
  std::string heading;               // in the heading of the report
  std::vector<std::string> inNotes;  // in the first design note
  std::vector<std::string> inCodes;  // in "Building Codes" and in the box "About"
};

std::vector<NamedCodes> ListCodes() {
  std::vector<NamedCodes> all;
  const auto year = [](const char* text, int number) { return Format(text, number); };
  if (IsUSA())
    for (const USCodes& codes : GetUSCodes())
      all.push_back({GetCodesName(codes),
                     year("TQR %d", codes.tqr),
                     {year("IBC %d", codes.ibc), year("TQR %d", codes.tqr)},
                     {year("%d", codes.asce), year("%d", codes.ibc), year("%d", codes.tqr)}});
  else
    for (const CanadianCodes& codes : GetCanadianCodes())
      if (codes.inMembrix) {
        const std::string o86 = Format("O86-%02d", codes.o86 % 100);
        all.push_back({GetCanadianCodesName(codes.o86, codes.nbc),
                       o86,
                       {o86, year("%d National", codes.nbc)},
                       {o86, year("%d", codes.nbc)}});
      }
  return all;
}

class CodeEditions : public MembrixCountryTest {
 protected:
  void Choose(const std::string& codes) {
    Window().InDialog([&](Driver& sheet) {
      auto& pages = static_cast<CPropertySheet&>(sheet.GetWindow());
      sheet.Run([&] { pages.SetActivePage(1); });
      sheet.In(pages.GetPage(1)).Choose(DesignSettingsForm::Code, codes);
      sheet.Click(IDOK);
    });
    Window().Choose(MembrixCommand::Settings);
  }
  static void ExpectIn(const std::string& text, const std::vector<std::string>& parts) {
    for (const std::string& part : parts) EXPECT_PRED_FORMAT2(testing::IsSubstring, part, text);
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, CodeEditions, BothCountries);

TEST_P(CodeEditions, AreNamedWhereverTheUserSeesThem) {
  NewLoaded();
  for (const NamedCodes& codes : ListCodes()) {
    SCOPED_TRACE(codes.inList);
    Choose(codes.inList);
    Window().Press("Ctrl+R");
    const RunResults& results = Doc().GetResults();
    const std::string report = results.GetText(results.GetMainReport());
    const size_t notes = report.find("DESIGN NOTES");
    ASSERT_NE(notes, std::string::npos) << report;
    ExpectIn(report.substr(0, report.find("DESIGN DATA")), {codes.heading});
    ExpectIn(std::regex_replace(report.substr(notes, 500), std::regex("\\s+"), " "), codes.inNotes);
    ExpectIn(GetBuildingCodesText(app_->GetCodesInForce()), codes.inCodes);
    ExpectIn(GetConformanceText(app_->GetCodesInForce()), codes.inCodes);
  }
}

}  // namespace
