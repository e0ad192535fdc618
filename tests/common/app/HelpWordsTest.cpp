// Tests that the help explains the words of the screen: users copy a caption into the search line.
#include <gtest/gtest.h>

#include "platform/core/Folders.h"
#include "platform/core/Text.h"
#include "platform/ui/Help.h"
#include "platform/ui/driver/Driver.h"

namespace {

struct HelpOfProgram {
  const char* folder;
  std::vector<const char*> captions;
};

const HelpOfProgram Helps[] = {
    {"membrix/help",
     {"Load transfer #", "Unsupported length e", "All live loads are construction loads",
      "All roof live loads are construction loads", "Laterally supported (top)", "Laterally supported (bottom)",
      "Line/area loads applied over design span only", "Beam supports area loads from continuous joists",
      "Use 0.5L in combinations 3 and 4 (Exception 1)", "Disregard immediate long-term deflection (Note d)",
      "C&C wind loads", "Live load comes directly from exterior surface",
      "Live storage loads due to... (principal, companion)", "Save as default loads", "custom size", "LC #",
      "Subfloor details", "Floor assembly"}},
    {"tolvane/help",
     {"Vertical element required",
      "Components and cladding",
      "Dead loads that hold walls down",
      "tilt of the walls below",
      "Offset between levels",
      "3-term",
      "Include the joist depth in the height that overturns",
      "Service wind speed",
      "Site class B without measured shear wave velocity (Fa = Fv = 1.0)",
      "Site class D by default: no soil report (Fa at least 1.2)",
      "1a Soft story",
      "1b Extreme soft or 5a weak story",
      "Determine extreme torsional irregularity from the design",
      "Non-shearwall",
      "Hold-downs on all segments",
      "Ends of shearwalls & w. req'd",
      "Ends of shearline & w. req'd",
      "Where required only",
      "Non-wood/Proprietary",
      "Bolt through the floor"}},
};

}  // namespace

TEST(HelpWords, CaptionsAreFoundInTheHelp) {
  for (const HelpOfProgram& help : Helps) {
    SetHelpFolder(FindResource(help.folder));
    ASSERT_TRUE(ShowFirstHelpPage());
    for (const std::string caption : help.captions) {
      // If nothing is found, the paragraph that was found before stays marked, and lacks some of these words.
      const std::string paragraph = ToLower(Driver::FindInHelp(caption));
      for (const std::string& word : Split(ToLower(caption), ' '))
        EXPECT_NE(paragraph.find(word), std::string::npos) << caption << ": " << paragraph;
    }
    Driver::TakeHelpPage();
    SetHelpFolder("");
  }
}
