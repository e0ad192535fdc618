// Tests the C functions of the library "member" as a program from another firm
// uses them: it loads the library at run time.
#include <dlfcn.h>
#include <gtest/gtest.h>

#include "member/api/BeamInterface.h"
#include "tests/Folders.h"

namespace {

class Library {
 public:
  explicit Library(const std::string& resources = SourcePath("resources"),
                   const std::string& installed = BuildPath("installed")) {
    setenv("SUITE_RESOURCES", resources.c_str(), 1);
    setenv("SUITE_INSTALLED", installed.c_str(), 1);
    library_ = dlopen(BuildPath("lib/libmember.so").c_str(), RTLD_NOW);
    if (!library_) ADD_FAILURE() << dlerror();
  }
  template <class Function>
  Function* Get(const char* name) const {
    return reinterpret_cast<Function*>(dlsym(library_, name));
  }

 private:
  void* library_ = nullptr;
};
#define CALL(name) library.Get<decltype(name)>(#name)

struct Floor {
  const char *country, *units, *grade;
  float width, shallow, deep, span;
  float load, tributaryWidth;  // live load per area, and the width that the beam supports
  float reaction;              // load x tributaryWidth x span / 2
};

// Designs a floor beam with the library, and then ends the process, because the country can't be changed while it runs.
void DesignFloorBeam(const Floor& floor) {
  const Library library;
  const auto fail = [](const char* what) {
    std::fprintf(stderr, "%s\n", what);
    std::_Exit(1);
  };
  if (CALL(CreateBeamInterface)()) fail("made a beam before any country was chosen");
  if (CALL(StartBeamInterface)("Atlantis")) fail("took a country that does not exist");
  if (!CALL(StartBeamInterface)(floor.country)) fail("refused the country");
  if (!CALL(StartBeamInterface)(floor.country)) fail("refused the same country");
  if (CALL(StartBeamInterface)(floor.country[0] == 'U' ? "Canada" : "USA")) fail("changed the country");
  BeamInterface* beam = CALL(CreateBeamInterface)();
  if (!beam) fail("made no beam");
  for (const float depth : {floor.shallow, floor.deep}) {
    CALL(SetUpBeamInterface)
    (beam, floor.units, "FLOOR BEAM", "Lumber-soft", "D.Fir-L", floor.grade, floor.width, depth, floor.span, 0, 0, 0, 1,
     "NORMAL", 0, 0, 0, 0, 0, 0, 0);
    const float loads[8] = {0, 0, floor.load, floor.tributaryWidth};
    CALL(SetBeamInterfaceAreaLoads)(beam, loads);
    if (!CALL(DesignBeamInterface)(beam)) fail("made no design");
    if (CALL(HasBeamInterfacePassed)(beam) != (depth == floor.deep)) fail("passed or failed the wrong beam");
  }
  float reactions[63];
  CALL(GetBeamInterfaceReactions)(beam, reactions);
  std::fprintf(stderr, "live load on the support: %.2f\n", static_cast<double>(reactions[1]));
  CALL(DestroyBeamInterface)(beam);
  std::_Exit(std::abs(reactions[1] - floor.reaction) > 0.01f * floor.reaction);
}

// Designs a floor beam in each country: the shallow section must fail in bending, and the deep one must pass.
// US: 40 psf x 5 ft over a span of 12 ft causes M = 200 x 12^2 / 8 = 3600 lb-ft. The stress is 14,100 psi in a 2x4 (S =
// 3.06 in3) and 743 psi in a 2x16 (S = 58.1 in3). No.2 D.Fir-L resists 900 psi x 0.9 = 810 psi.
// Canada: 1.9 kPa x 1 m over a span of 3 m causes Mf = 1.5 x 1.9 x 3^2 / 8 = 3.21 kN-m. The stress is 64 MPa in 38x89
// and 6.2 MPa in 38x286. No.1/No.2 D.Fir-L resists 0.9 x 10 = 9 MPa.
TEST(PlainFunctions, DesignForTheCountryThatWasStarted) {
  for (const Floor& floor : {Floor{"USA", "IMPERIAL", "No.2", 2, 4, 16, 12, 40, 5, 1200},
                             Floor{"Canada", "METRIC", "No.1/No.2", 38, 89, 286, 3, 1.9f, 1, 2.85f}})
    EXPECT_EXIT(DesignFloorBeam(floor), testing::ExitedWithCode(0), "No country was started") << floor.country;
}

TEST(PlainFunctions, ReportWhatIsNotInstalled) {
  const auto start = [](const Library& library) {
    std::_Exit(CALL(StartBeamInterface)("USA") ? (CALL(CreateBeamInterface)() ? 2 : 1) : 0);
  };
  const std::string gone = BuildPath("no-such-folder");
  EXPECT_EXIT(start(Library(gone)), testing::ExitedWithCode(0), "environment variable SUITE_RESOURCES");
  EXPECT_EXIT(start(Library(SourcePath("resources"), gone)), testing::ExitedWithCode(1),
              "Set the environment variable SUITE_INSTALLED");
}

}  // namespace
