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
     {"All live loads are construction loads", "All roof live loads are construction loads",
      "Disregard immediate long-term deflection (Note d)", "Live load comes directly from exterior surface",
      "Subfloor details", "Floor assembly", "Beam supports area loads from continuous joists",
      "Line/area loads applied over design span only", "Laterally supported (top)", "Laterally supported (bottom)",
      "Load transfer #", "LC #", "Live storage loads due to", "Use 0.5L in combinations 3 and 4", "C&C wind loads",
      "Unsupported length e", "Save as default loads", "custom size"}},
    {"tolvane/help",
     {"Non-shearwall", "Hold-downs on all segments", "Ends of shearwalls & w. req'd", "Ends of shearline & w. req'd",
      "Where required only", "Non-wood/Proprietary", "Bolt through the floor", "Dead loads that hold walls down",
      "Determine extreme torsional irregularity from the design", "1a Soft story", "1b Extreme soft or 5a weak story",
      "Site class B without measured shear wave velocity", "Site class D by default", "Offset between levels",
      "Components and cladding", "tilt of the walls below", "Vertical element required", "3-term"}},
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
