// Materials that a user has made in Tabwright obey the same rules as the installed ones.
#include "common/edition/EditionRules.h"
#include "common/materials/LumberSizeFactor.h"
#include "tests/member/MadeMaterials.h"
#include "tests/member/design/TestedMember.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum WMemberLoadType;

class OwnMaterials : public WholeMember {
 protected:
  using WholeMember::WholeMember;

  // Adds "own", a copy of an installed material whose grades `change` has altered.
  static void Add(const char* installed, const std::function<void(DatabaseGrade&)>& change) {
    AddMadeMaterial("own", DatabaseType::Beam, installed, DatabaseType::Beam,
                    [&](MaterialDatabase& database) { ChangeEveryGrade(database, change); });
  }
  MemberDesignData Design(const char* material, const char* species, const char* grade, float b, float d) {
    WBeam beam = Make<WBeam>(material, species, grade, b, d);
    Span(beam, {0, IsCanada() ? 2000.0f : 120}, 1);
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    beam.data.orientationAngle = angle_;
    beam.data.plies = {plies_, plies_};
    if (plies_ > 1) beam.data.builtUpFastener = BuiltUpFastener::Nailed;
    Load(beam, Live, WDistribution::Line, IsCanada() ? 1 : 10);
    log_.RemoveAll();
    EXPECT_EQ(DesignMember(beam, settings_, log_), DesignOutcome::Designed);
    return *beam.GetDesignResults(WDesignResults::Governing);
  }
  MemberDesignData DesignTwoSpans(const char* species, const char* grade, float b, float d, float slope) {
    WBeam beam = Make<WBeam>("own", species, grade, b, d);
    beam.data.slopeAngle = slope;
    const float span = IsCanada() ? 2000 : 80;
    Span(beam, {0, span, 2 * span}, 2);
    Load(beam, Live, WDistribution::Line, IsCanada() ? 1 : 10);
    log_.RemoveAll();
    EXPECT_EQ(DesignMember(beam, settings_, log_), DesignOutcome::Designed);
    return *beam.GetDesignResults(WDesignResults::Governing);
  }
  std::string Log() const {
    std::string texts;
    for (int i = 0; i < log_.GetSize(); ++i) texts += log_[i]->GetErrorText() + "\n";
    return texts;
  }

  float angle_ = 0;
  int plies_ = 1;
  MErrorArray log_;
};

struct OwnMaterialsInTheUS : OwnMaterials {
  OwnMaterialsInTheUS() : OwnMaterials(REGION::USA, 3.5f) {}
};
struct OwnMaterialsInCanada : OwnMaterials {
  OwnMaterialsInCanada() : OwnMaterials(REGION::Canada, 89) {}
};

// Timbers have other values as beams than as posts. A user may have entered only one set.
TEST_F(OwnMaterialsInTheUS, ATimberHasNoStrengthWithoutValuesForItsSizeClass) {
  for (const SizeClass open : {SizeClass::BeamsAndStringers, SizeClass::PostsAndTimbers}) {
    Add("Timber-soft", [&](DatabaseGrade& grade) {
      for (DBGrade& set : grade.records)
        if (set.gradeKind == static_cast<int>(open))
          set = {.name = set.name, .gradeKind = set.gradeKind, .useFlags = set.useFlags};
    });
    for (const float depth : {7.5f, 9.5f}) {  // a difference of more than 2 in makes a beam or stringer
      const bool isOpen = (depth > 8) == (open == SizeClass::BeamsAndStringers);
      EXPECT_EQ(Design("own", "D.Fir-L", "No.1", 5.5f, depth).bending.sign[0].ratio > 100, isOpen) << depth;
      EXPECT_EQ(Log().find("has no values of the grade No.1") != std::string::npos, isOpen) << depth;
    }
  }
}

// The installed list of Southern Pine has the values of 12 in, and ratios for other widths.
TEST_F(OwnMaterialsInTheUS, SouthernPineNamesTheRatioForItsWidth) {
  for (const bool allOne : {false, true}) {
    Add("Lumber-soft", [&](DatabaseGrade& grade) {
      if (!allOne) return;
      for (DBSection& section : grade.sections) section.CFb = section.CFt = section.CFc = 1;
    });
    Design("own", "Southern Pine", "No.2", 1.5f, 3.5f);
    EXPECT_NE(Log().find(allOne ? "a size factor of 1.00 for this section" : "Fb 750 x 1.47"), std::string::npos);
    Design("own", "Southern Pine", "No.2", 1.5f, 11.25f);
    EXPECT_EQ(Log(), "");
  }
}

// A list that was visually graded lumber before may still have size factors, which no form shows any more.
TEST_F(OwnMaterialsInTheUS, OnlyVisuallyGradedLumberHasSizeFactors) {
  for (const auto& [installed, species, grade, b, d] :
       {std::tuple("MSR", "D.Fir-L", "1200f-1.2E", 1.5f, 5.5f), {"LVL generic", "LVL", "1.9E generic", 1.75f, 9.5f}}) {
    const MemberDesignData usual = Design(installed, species, grade, b, d);
    Add(installed, [](DatabaseGrade& each) {
      for (DBSection& section : each.sections) {
        if (each.records[0].SGTop > 0) section.CFb = 1.5f;
        section.CFt = section.CFc = section.CFv = 1.5f;
      }
    });
    const MemberDesignData own = Design("own", species, grade, b, d);
    EXPECT_NEAR(own.bending.sign[0].ratio, usual.bending.sign[0].ratio, 1e-4f) << installed;
    EXPECT_NEAR(own.shear.ratio, usual.shear.ratio, 1e-4f) << installed;
  }
}

// On their wide face, beams and stringers of Select Structural have 0.88 of their bending strength, and those of other
// grades 0.77 (O86 table 6.3.1C).
TEST_F(OwnMaterialsInCanada, OnlySelectStructuralHasItsFactorOnTheWideFace) {
  for (const auto& [name, factor] : {std::pair("SS", 0.88f), {"Select mine", 0.88f}, {"Super", 0.77f}, {"Std", 0.77f}})
    EXPECT_EQ(GetGradeNameFactor(name, false), factor) << name;
}

// Studs and light framing have size factors of their own. A user may have such a grade under another name, so a typed
// size has the factor that the list has for the next greater width of this grade.
TEST_F(OwnMaterialsInTheUS, ATypedSizeHasTheSizeFactorOfItsOwnGrade) {
  Add("Lumber-soft", [](DatabaseGrade& grade) {
    if (grade.records[0].name == "Stud") grade.records[0].name = "Mill";
  });
  const auto bending = [&](const char* material, const char* grade, float width) {
    return Design(material, "D.Fir-L", grade, 1.5f, width).bending.sign[0].ratio;
  };
  EXPECT_NEAR(bending("own", "Mill", 5) / bending("Lumber-soft", "Stud", 5), 1, 0.001f);
  EXPECT_EQ(Log(), "");
  EXPECT_NEAR(bending("own", "No.2", 11) / bending("Lumber-soft", "No.2", 11), 1, 0.001f);
  for (plies_ = 1; plies_ <= 4; ++plies_)
    for (const auto& [width, isListed] : {std::pair(3.4f, false), {3.5f, true}, {5.5f, true}, {5.6f, false}}) {
      EXPECT_EQ(bending("own", "Mill", width) < 100, isListed) << width << " x " << plies_;
      EXPECT_EQ(Log().find("Add this size to the list") == std::string::npos, isListed) << width << " x " << plies_;
    }
}

// The size factor of the tables is above 1 for this width, but 1 for light framing. All plies together are wider than
// the list.
TEST_F(OwnMaterialsInCanada, ATypedSizeHasTheSizeFactorOfItsOwnGrade) {
  Add("Lumber-soft", [](DatabaseGrade& grade) {
    std::erase_if(grade.sections, [](const DBSection& section) { return section.d > 141; });
    for (DBSection& section : grade.sections) section.CFbCanada = 1;
  });
  const auto bending = [&](const char* material, float width) {
    return Design(material, "D.Fir-L", "No.1/No.2", 38, width).bending.sign[0].ratio;
  };
  for (plies_ = 1; plies_ <= 4; ++plies_)
    EXPECT_NEAR(bending("own", 120) / bending("Lumber-soft", 120), CSALumberSizeFactor(38, 120), 0.001f) << plies_;
  plies_ = 1;
  EXPECT_LT(bending("own", 140), 100);
  EXPECT_GT(bending("own", 150), 100);
  EXPECT_NE(Log().find("Add this size to the list"), std::string::npos);
}

// The list of timbers ends with 292 mm.
TEST_F(OwnMaterialsInCanada, TypedTimbersHaveTheLowerSizeFactorOfTheList) {
  Add("Timber-soft", [](DatabaseGrade& grade) {
    std::erase_if(grade.sections, [](const DBSection& section) { return std::max(section.b, section.d) > 293; });
    for (DBSection& section : grade.sections) section.CFbCanada = 0.8f;
  });
  const auto bending = [&](const char* material, float depth) {
    return Design(material, "D.Fir-L", "No.1", 140, depth).bending.sign[0].ratio;
  };
  for (const float depth : {285.0f, 292.0f, 320.0f})
    EXPECT_NEAR(bending("own", depth) / bending("Timber-soft", depth), CSALumberSizeFactor(140, depth) / 0.8f, 0.001f)
        << depth;
}

// By TQR 4.3.6, timbers have a size factor only for bending. No lumber has one for shear.
TEST_F(OwnMaterialsInTheUS, SizeFactorsAboveThoseOfTheStandardHaveNoEffect) {
  struct Piece {
    const char *material, *grade;
    float b, d;
  };
  // The list of timbers ends with 11.5 in. Sizes of 9.15, 11.4 and 11.7 in are typed ones.
  for (const Piece& piece : {Piece{"Timber-soft", "No.1", 5.5f, 11.5f},
                             {"Timber-soft", "No.1", 5.5f, 11.4f},
                             {"Timber-soft", "No.1", 5.5f, 11.7f},
                             {"Lumber-soft", "No.2", 1.5f, 9.25f},
                             {"Lumber-soft", "No.2", 1.5f, 9.15f}})
    for (const float factor : {1.0f, 2.0f, 0.5f}) {
      Add(piece.material, [&](DatabaseGrade& grade) {
        std::erase_if(grade.sections, [](const DBSection& section) { return std::max(section.b, section.d) > 11.6f; });
        for (DBSection& section : grade.sections) section.CFb = section.CFt = section.CFc = section.CFv = factor;
      });
      const auto ratio = [&](const char* material) {
        const MemberDesignData design = Design(material, "D.Fir-L", piece.grade, piece.b, piece.d);
        return std::pair(design.shear.ratio, design.bending.sign[0].ratio);
      };
      const auto [shear, bending] = ratio("own");
      const auto [usualShear, usualBending] = ratio(piece.material);
      EXPECT_NEAR(shear / usualShear, 1 / std::min(factor, 1.0f), 0.001f) << piece.material << factor;
      const float standard = piece.b > 4 ? 1 : 1.1f;
      EXPECT_NEAR(bending / usualBending, standard / std::min(factor, standard), 0.001f) << piece.material << factor;
    }
}

// A typed size of composite lumber has the size factors of the user's list, (12 in / d)^exponent, or the usual exponent
// of 1/9 if the user has left all factors at 1.
class OwnCompositeLumber : public OwnMaterials {
 protected:
  using OwnMaterials::OwnMaterials;
  void ExpectLowerFactors() {
    const float inch = IsCanada() ? 25.4f : 1;
    const auto bending = [&](const char* material, float depth) {
      return Design(material, "LVL", "1.9E generic", 1.75f * inch, depth * inch).bending.sign[0].ratio;
    };
    for (const float exponent : {0.0f, 0.2f}) {
      Add("LVL generic", [&](DatabaseGrade& grade) {
        for (DBSection& section : grade.sections)
          section.CFb = section.CFbCanada = std::pow(12 * inch / section.d, exponent);
      });
      const float usual = std::pow(12 / 23.0f, 1.0f / 9), lower = std::min(usual, std::pow(12 / 23.0f, exponent));
      EXPECT_NEAR(bending("own", 23) / bending("LVL generic", 23), usual / lower, 0.01f) << exponent;
      if (exponent == 0)
        EXPECT_NEAR(bending("own", 7) / bending("LVL generic", 7), std::pow(12 / 7.0f, 1.0f / 9), 0.01f);
      // A list that begins with 12 in: this depth has a factor of 1 with any exponent.
      Add("LVL generic", [&](DatabaseGrade& grade) {
        std::erase_if(grade.sections, [&](const DBSection& section) { return section.d < 11.8f * inch; });
        for (DBSection& section : grade.sections) {
          if (section.d < 11.9f * inch) section.d = 12 * inch;
          section.CFb = section.CFbCanada = std::pow(12 * inch / section.d, exponent);
        }
      });
      EXPECT_NEAR(bending("own", 23) / bending("LVL generic", 23), usual / lower, 0.01f) << exponent;
    }
  }
};
// A plank in the user's list lies flat, as a typed one does. It has no strength if the list has none for that.
TEST_F(OwnMaterialsInTheUS, ListedPlanksOfCompositeLumberLieFlat) {
  const auto ratios = [&](const char* material) {
    const MemberDesignData design = Design(material, "LVL", "1.9E generic", 9.25f, 1.5f);
    return std::pair(design.shear.ratio, design.bending.sign[0].ratio);
  };
  for (const bool complete : {true, false}) {
    Add("LVL generic", [&](DatabaseGrade& grade) {
      DBSection& plank = grade.sections.front();
      plank.b = plank.nominalB = 9.25f, plank.d = plank.nominalD = 1.5f, plank.CFb = 1;
      if (!complete) grade.records[0].Fby = grade.records[0].Fvy = 0;
    });
    const auto [shear, bending] = ratios("own");
    EXPECT_EQ(Log().find("no strengths about the weak axis") == std::string::npos, complete);
    const auto [typedShear, typedBending] = ratios("LVL generic");
    EXPECT_NEAR(shear / typedShear, 1, complete ? 0.001f : 1e9f);
    EXPECT_NEAR(bending / typedBending, 1, complete ? 0.001f : 1e9f);
    EXPECT_EQ(shear < 100 && bending < 100, complete);
  }
}

struct OwnCompositeLumberInTheUS : OwnCompositeLumber {
  OwnCompositeLumberInTheUS() : OwnCompositeLumber(REGION::USA, 1.75f) {}
};
struct OwnCompositeLumberInCanada : OwnCompositeLumber {
  OwnCompositeLumberInCanada() : OwnCompositeLumber(REGION::Canada, 44) {}
};
TEST_F(OwnCompositeLumberInTheUS, ATypedDepthHasTheLowerSizeFactor) {
  ExpectLowerFactors();
}
TEST_F(OwnCompositeLumberInCanada, ATypedDepthHasTheLowerSizeFactor) {
  ExpectLowerFactors();
}

// The lower part of a sloped beam hangs from an interior support.
void ExpectSlopedBeamsToNeedTension(const std::function<MemberDesignData(float slope)>& design,
                                    const std::function<std::string()>& log) {
  for (const float slope : {0.0f, 20.0f}) {
    EXPECT_EQ(design(slope).bending.passed, slope == 0) << slope;
    EXPECT_EQ(log().find("no tension strength") != std::string::npos, slope > 0) << slope;
  }
}
TEST_F(OwnMaterialsInTheUS, SlopedBeamsFailWithoutATensionStrength) {
  Add("Lumber-soft", [](DatabaseGrade& grade) { grade.records[0].Ft = 0; });
  ExpectSlopedBeamsToNeedTension([&](float slope) { return DesignTwoSpans("D.Fir-L", "No.2", 3.5f, 9.25f, slope); },
                                 [&] { return Log(); });
}
TEST_F(OwnMaterialsInCanada, SlopedBeamsFailWithoutATensionStrength) {
  Add("Lumber-soft", [](DatabaseGrade& grade) { grade.records[0].Ft = 0; });
  ExpectSlopedBeamsToNeedTension([&](float slope) { return DesignTwoSpans("D.Fir-L", "No.1/No.2", 89, 235, slope); },
                                 [&] { return Log(); });
}

// TQR table 5B: columns of combination 47 SP have Fc = 1150 psi with up to three laminations, and 1900 psi with more. A
// user may have chosen Ignore for the thin sections, or may have left their factors at 1.
TEST_F(OwnMaterialsInTheUS, GlulamOfThreeLaminationsHasTheirStrengthOrAWarning) {
  const auto add = [](const std::function<void(DatabaseGrade&)>& change) {
    AddMadeMaterial("own", DatabaseType::Column, "Glulam axial", DatabaseType::Column,
                    [&](MaterialDatabase& database) { ChangeEveryGrade(database, change); });
  };
  const auto strength = [&](const char* material, float depth, float width = 5) {
    WColumn post = Make<WColumn>(material, "Southern Pine", "47 SP", width, depth);
    Span(post, {0, 6}, 1);
    Axial(post, Dead, 1000);
    log_.RemoveAll();
    EXPECT_EQ(DesignMember(post, settings_, log_), DesignOutcome::Designed);
    const MemberDesignData& found = *post.GetDesignResults(WDesignResults::Governing);
    return 1000 / (width * depth * found.axial.ratio * 0.9f);  // CD = 0.9
  };
  EXPECT_NEAR(strength("Glulam axial", 4.125f), 1150, 10);
  EXPECT_NEAR(strength("Glulam axial", 5.5f), 1900, 10);
  EXPECT_EQ(Log(), "");
  EXPECT_NEAR(strength("Glulam axial", 5, 4.125f), 1150, 10);  // the same post with its width and depth exchanged
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "designed as lying on its side", Log());

  add([](DatabaseGrade& grade) { std::erase_if(grade.sections, [](const DBSection& one) { return one.d < 5; }); });
  EXPECT_NEAR(strength("own", 4.125f), 0.6f * 1900, 10);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "The lowest factors of all grades were used", Log());
  EXPECT_NEAR(strength("own", 5.5f), 1900, 10);
  EXPECT_EQ(Log(), "");

  add([](DatabaseGrade& grade) {
    for (DBSection& section : grade.sections) section.CFt = section.CFc = section.CFv = 1;
  });
  strength("own", 4.125f);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "lamination factors of 1 for this section", Log());
  strength("own", 5.5f);
  EXPECT_EQ(Log(), "");
}

using OwnValuesInTheUS = TestedInTheUS;
using OwnValuesInCanada = TestedInCanada;

// Glulam of 24F-V4 has a lower strength in negative bending, 1850 instead of 2400 psi, and a lower modulus Ey, 1.6
// instead of 1.8 million psi. LVL has a lower bearing strength on its face.
TEST_F(OwnValuesInTheUS, ReplacementsForMissingStrengthsAreReported) {
  const struct {
    const char *material, *species, *grade;
    float b, d, angle;
    float DBGrade::*value;
    const char* told;
  } cases[] = {
      {"Glulam", "Western Species", "24F-V4", 5.125f, 12, 0, &DBGrade::FbComp, "no value for Fb (comp) of this grade"},
      {"Glulam", "Western Species", "24F-V4", 5.125f, 12, 0, &DBGrade::E2, "no value for Ey of"},
      {"Glulam", "Western Species", "24F-V4", 5.125f, 12, 0, &DBGrade::FcpComp, "no value for Fcp (comp) of"},
      {"LVL generic", "LVL", "1.9E generic", 1.75f, 9.5f, 90, &DBGrade::Fcpy, "no value for Fcpy of"}};
  for (const auto& [material, species, grade, b, d, angle, value, told] : cases)
    for (const bool open : {false, true}) {
      if (open)
        AddMadeMaterial("own", DatabaseType::Beam, material, DatabaseType::Beam, [&](MaterialDatabase& database) {
          ChangeEveryGrade(database, [&](DatabaseGrade& each) { each.records[0].*value = 0; });
        });
      WBeam beam = Make<WBeam>(open ? "own" : material, species, grade, b, d);
      Span(beam, {0, 100, 200}, 2);
      Line(beam, Live, 10);
      beam.data.orientationAngle = angle;
      Design(beam);
      EXPECT_EQ(Logged(told), open) << told;
    }
}

// The size factor of the tables is 1.7 for 38 x 89 mm, but only 1 for light framing. A user's own database may have
// light framing under any name, so its lower factor counts.
TEST_F(OwnValuesInCanada, ALowerSizeFactorInAUsersDatabaseCounts) {
  AddMadeMaterial("own", DatabaseType::Beam, "Lumber-soft", DatabaseType::Beam, [](MaterialDatabase& database) {
    ChangeEveryGrade(database, [](DatabaseGrade& grade) {
      for (DBSection& section : grade.sections) section.CFbCanada = 1;
    });
  });
  std::array<MemberDesignData, 2> results;
  for (const int own : {0, 1}) {
    WBeam beam = BracedBeam(Make<WBeam>(own ? "own" : "Lumber-soft", "D.Fir-L", "No.1/No.2", 38, 89), 2000);
    Line(beam, Live, 0.5f);
    results[own] = Design(beam);
    EXPECT_EQ(Logged("a size factor of 1.00 for this section, which was used in place of the 1.70"), own == 1);
  }
  EXPECT_NEAR(results[1].bending.sign[0].ratio / results[0].bending.sign[0].ratio, 1.7f, 0.01f);
  EXPECT_NEAR(results[1].shear.ratio / results[0].shear.ratio, 1.7f, 0.01f);
}

// The database has a size factor of 1 for a section that has 0.956 by the formula, (12 / 18)^(1/9).
TEST_F(OwnValuesInTheUS, ASizeFactorOfOneInAUsersDatabaseIsReported) {
  struct Case {
    const char *installed, *species, *grade;
    float b, d;
    const char* told;
  };
  const Case cases[] = {
      {"Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f, "1.00 for this section, which was used in place"},
      {"LVL generic", "LVL", "1.9E generic", 1.75f, 18, "enter the manufacturer's factor"}};
  for (const Case& c : cases)
    for (const bool open : {false, true}) {
      const std::string name = Format("own %s %d", c.species, open);
      AddMadeMaterial(name.c_str(), DatabaseType::Beam, c.installed, DatabaseType::Beam, [&](MaterialDatabase& own) {
        ChangeEveryGrade(own, [&](DatabaseGrade& grade) {
          for (DBSection& section : grade.sections)
            if (open) section.CFb = 1;
        });
      });
      WBeam beam = BracedBeam(Make<WBeam>(name.c_str(), c.species, c.grade, c.b, c.d), 120);
      Line(beam, Live, 10);
      Design(beam);
      EXPECT_EQ(Logged(c.told), open) << name;
    }
}

}  // namespace
