// Tests the limits of requests: what the forms refuse is refused, and what the forms question is told.
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "memberapp/report/MemberReport.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportRenderers.h"
#include "tests/member/MadeMaterials.h"
#include "tests/memberapp/files/Requests.h"

namespace {

enum class Taken { Silently, Told, Not };

struct Case {
  XmlRequest request;
  const char* named;  // part of the message, if there is one
  Taken taken = Taken::Silently;
};

class Limits : public WindowlessMembrix {
 protected:
  using WindowlessMembrix::WindowlessMembrix;

  // Returns what was told and refused since the last call.
  std::string TakeMessages() {
    std::string told = Told();
    told += TakeLog();
    user_.asked.clear();
    return told;
  }

  // Reads each request, and compares what is said about it. Then the same must be said about its answer.
  void Expect(const std::vector<Case>& cases) {
    for (const Case& each : cases) {
      SCOPED_TRACE(each.request.view + " " + each.request.loading);
      TransferFile request(Write(each.request));
      MemberContent content = Read(request);
      const bool refused = !log_.IsEmpty();
      const std::string told = TakeMessages();
      EXPECT_EQ(refused, each.taken == Taken::Not) << told;
      if (each.taken != Taken::Silently) {
        EXPECT_PRED_FORMAT2(testing::IsSubstring, each.named, told);
      } else {
        EXPECT_EQ(told, "");
      }
      if (refused) continue;
      const RunResults results = Design(content);
      ASSERT_TRUE(results.HasResults());
      request.WriteTransferOutput(answer_, content, results);
      if (each.taken == Taken::Told) {
        EXPECT_PRED_FORMAT2(testing::IsSubstring, "\"Warning\"", ReadTextFile(answer_));
      }
      TakeMessages();
      Read(TransferFile(answer_));
      EXPECT_EQ(TakeMessages(), told);
    }
  }

  static XmlRequest Joist(const std::string& first, const std::string& units = "Imperial") {
    const bool metric = units == "Metric";
    return {
        first + ";Type=Joist;Material=Lumber-soft;Species=S-P-F;Grade=" + (IsCanada() ? "No.1/No.2" : "No.2") +
            (metric ? ";Width From=38;Depth From=235;Span Length=3" : ";Width From=1.5;Depth From=9.25;Span Length=10"),
        XmlLoad("Live", "Full Uniform Area", metric ? 1.9 : 40), "Beam", units};
  }
  static XmlRequest Column(const std::string& first, const std::string& units = "Imperial") {
    return {first + ";Material=Lumber-soft;Species=S-P-F;Height=" + (units == "Metric" ? "3" : "10"),
            XmlLoad("Dead", "Axial", units == "Metric" ? 3 : 700), "Column", units};
  }
  static XmlRequest Loaded(const std::string& loading, const std::string& first = "") {
    XmlRequest request = FloorBeam(first);
    request.loading += loading;
    return request;
  }
};

class CanadianLimits : public Limits {
 protected:
  CanadianLimits() : Limits(REGION::Canada) {}
};

TEST_F(Limits, SizesInAnotherUnitAreRefusedOrTold) {
  using enum Taken;
  const auto onWidth = [](const char* width) {
    return XmlRequest{FloorBeam().view,
                      XmlLoad("Live", "Full Uniform Area", 10, std::string("Area Load Tributary Width=") + width)};
  };
  Expect({{Joist("Joist Spacing=1.33"), "This number is in inches", Not},
          {Joist("Joist Spacing=1.5"), "unusually small", Told},
          {Joist("Joist Spacing=7.8"), "unusually small", Told},
          {Joist("Joist Spacing=7.9"), ""},
          {FloorBeam("Lateral Support Spacing Top=11.9"), "This number is in inches", Not},
          {FloorBeam("Lateral Support Spacing Top=11"), "This number is in inches", Not},
          {FloorBeam("Lateral Support Spacing Top=10"), "This number is in inches", Not},
          {FloorBeam("Lateral Support Spacing Top=12"), ""},
          {FloorBeam("Lateral Support Spacing Top=8;Span Length=7"), "This number is in inches", Not},
          {FloorBeam("Lateral Support Spacing Top=14;Span Length=20"), "unusually small", Told},
          {FloorBeam("Lateral Support Spacing Top=24;Span Length=20"), ""},
          {FloorBeam("Lateral Support Spacing Top=0"), ""},
          {Column("Lateral Support Spacing In Depth=8"), "This number is in inches", Not},
          {Column("Lateral Support Spacing In Depth=60"), ""},
          {onWidth("23.9"), "unusually small", Told},
          {onWidth("24"), ""}});
}

TEST_F(CanadianLimits, SizesInAnotherUnitAreRefusedOrTold) {
  using enum Taken;
  const auto moving = [](const char* force) {
    XmlRequest request = Joist("", "Metric");
    request.loading += std::string("Moving Load Intensity=") + force;
    return request;
  };
  Expect({{Joist("Joist Spacing=37", "Metric"), "This number is in millimetres", Not},
          {Joist("Joist Spacing=199", "Metric"), "unusually small", Told},
          {Joist("Joist Spacing=200", "Metric"), ""},
          {Column("Lateral Support Spacing In Depth=299", "Metric"), "This number is in millimetres", Not},
          {Column("Lateral Support Spacing In Depth=300", "Metric"), ""},
          {Joist("Subfloor Panel Width=3.06", "Metric"), "This number is in metres", Not},
          {Joist("Subfloor Panel Width=3.05", "Metric"), ""},
          {Joist("Topping=Concrete;Topping Thickness=301", "Metric"), "This number is in millimetres", Not},
          {Joist("Topping=Concrete;Topping Thickness=38", "Metric"), ""},
          {moving("88"), "This number is in newtons", Told},
          {moving("90"), ""}});
}

TEST_F(Limits, ThePercentageOfContinuousJoistsCountsOrIsTold) {
  using enum Taken;
  constexpr const char* key = "\"Continuous Joists Area Load Percentage\"";
  const std::string flag = "Area Load on Continuous Support=";
  XmlRequest joist = Joist("");
  joist.loading += "Continuous Joists Area Load Percentage=150";
  Expect({{Loaded("Continuous Joists Area Load Percentage=9.9"), key, Not},
          {Loaded("Continuous Joists Area Load Percentage=10"), ""},
          {Loaded(flag + "FALSE;Continuous Joists Area Load Percentage=150"), key, Told},
          {Loaded(flag + "TRUE;Continuous Joists Area Load Percentage=150"), ""},
          {joist, key, Told}});
  EXPECT_TRUE(Read(Loaded("Continuous Joists Area Load Percentage=150")).GetMember().data.continuousSupport);
}

TEST_F(Limits, AFireIsDesignedRefusedOrTold) {
  using enum Taken;
  Expect({{FloorBeam("Fire Duration=1"), "no side of the member is exposed", Told},
          {FloorBeam("Fire Duration=1;Fire Side B=FALSE"), ""},
          {FloorBeam("Fire Duration=0;Fire Exposed Sides=3"), "the duration is 0", Told},
          {FloorBeam("Fire Duration=2;Fire Exposed Sides=3"), ""},
          {FloorBeam("Fire Duration=2.1;Fire Exposed Sides=3"), "\"Fire Duration\"", Not},
          {FloorBeam("Fire Duration=0.5;Fire Side B2=TRUE"), ""},
          {Joist("Fire Duration=0.5;Fire Side B2=TRUE"), "\"Fire Side B2\"", Not},
          {Joist("Fire Duration=0.5;Fire Side D=TRUE;Fire Side D2=TRUE"), "\"Fire Side D\"", Not},
          {Joist("Fire Duration=0.5;Fire Exposed Sides=3"), ""}});
}

TEST_F(CanadianLimits, AMembraneProtectsFramingFromAFireBelow) {
  using enum Taken;
  const std::string fire = "Fire Duration=0.75;Fire Exposed Sides=1";
  Expect({{Joist(fire, "Metric"), "is not possible for this member", Not},
          {Joist(fire + ";Fire Membrane=Gypsum;Fire Membrane Plies=1;Fire Membrane Thickness=15.9", "Metric"), ""}});
}

TEST_F(CanadianLimits, HangersAreNailedToWood) {
  const auto onHeader = [](const std::string& material) {
    const std::string hanger = XmlSupport("Type=Simpson Hanger;Material=" + material);
    return FloorBeam(hanger + hanger);
  };
  Expect({{onHeader("Lumber-soft;Species=D.Fir-L"), ""}, {onHeader("Steel;Species=350W"), "\"Material\"", Taken::Not}});
}

// What has no effect on a member is told, and what would weaken it without a factor is refused.
TEST_F(Limits, ValuesThatNoCheckUsesAreTold) {
  using enum Taken;
  const std::string noEffect = "has no effect on this member";
  const XmlRequest lvl{"Material=LVL generic;Span Length=10;Incising Factor=", XmlLoad("Live", "Line", 100)};
  XmlRequest incised = lvl, plain = lvl;
  incised.view += "TRUE";
  plain.view += "FALSE";
  XmlRequest lasting = FloorBeam(), factored = FloorBeam();  // LRFD has no load duration factors
  lasting.loading += ";Load Duration Factor Live=1.15";
  factored.loading = lasting.loading;
  factored.units += ";Design Method=LRFD";
  Expect({{incised, "\"Incising Factor\"", Not},
          {plain, ""},
          {FloorBeam("Incising Factor=TRUE"), ""},
          {lasting, ""},
          {factored, noEffect.c_str(), Told},
          {FloorBeam("Treatment=PRESERVATIVE"), noEffect.c_str(), Told},
          {FloorBeam("Permanent Deflection Limit=360"), noEffect.c_str(), Told},
          {FloorBeam("Deflection Limit Live=59"), "\"Deflection Limit Live\"", Told},
          {FloorBeam("Deflection Limit Live=60"), ""},
          {FloorBeam("End Notches At=Bottom;End Notches Ends=Both"), "the notches have no depth", Told},
          {FloorBeam("End Notches At=Bottom"), "the notches have no depth", Told},
          {FloorBeam("Notches Depth=1"), "\"End Notches At\"", Not},
          {FloorBeam("Notches Depth=1;End Notches At=None;End Notches Ends=Both"), noEffect.c_str(), Told}});
}

TEST_F(CanadianLimits, ValuesThatNoCheckUsesAreTold) {
  using enum Taken;
  constexpr const char* noEffect = "has no effect on this member";
  const XmlRequest tube{"Material=Hollow steel;Height=10;End Condition Base=Fixed;End Condition Top=",
                        XmlLoad("Dead", "Axial", 700), "Column"};
  XmlRequest pinned = tube, free = tube;
  pinned.view += "Pinned";
  free.view += "Free";
  const auto onWalls = [](const std::string& more) {
    const std::string support = XmlSupport("Type=Non-wood;" + more);
    return FloorBeam(support + support);
  };
  Expect({{onWalls("Point Load Bearing Length=None"), "\"Point Load Bearing Length\"", Not},
          {onWalls("Point Load Bearing Length=0"), "\"Point Load Bearing Length\"", Not},
          {onWalls("Lower Support=None"), "\"Lower Support\"", Not},
          {FloorBeam("Temperature=1"), noEffect, Told},
          {FloorBeam("Temperature=0"), ""},
          {FloorBeam("Total Deflection Factor=2"), noEffect, Told},
          {FloorBeam("Total Deflection Factor=1"), ""},
          {FloorBeam("Treatment=PRESERVATIVE"), ""},
          {{"Material=I-joist generic;Type=Joist;Span Length=10;Treatment=PRESERVATIVE",
            XmlLoad("Live", "Full Uniform Area", 40)},
           "\"Treatment\"",
           Not},
          {pinned, "\"End Condition Base\"", Not},
          {free, ""}});
}

class LimitsIn : public Limits, public testing::WithParamInterface<REGION> {
 protected:
  LimitsIn() : Limits(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Countries, LimitsIn, testing::Values(REGION::USA, REGION::Canada));

// Each of these fields only counts for some products, spans or loads, or in one country.
TEST_P(LimitsIn, FieldsForOtherMembersAreTold) {
  using enum Taken;
  constexpr const char* noEffect = "has no effect on this member";
  const std::string loads = XmlLoad("Live", "Full Uniform Line", 100);
  const auto glulam = [&](const std::string& field) {
    return XmlRequest{field + ";Material=Glulam;Span Length=12", loads};
  };
  const auto panel = [](const std::string& field) {
    return XmlRequest{field + ";Type=Wall Slab;Material=CLT;Height=9", XmlLoad("Dead", "Axial", 400), "Column"};
  };
  const auto floor = [](const std::string& field) {
    return XmlRequest{field + ";Type=Floor Slab;Material=CLT", XmlLoad("Live", "Full Uniform Area", 40)};
  };
  const std::string increase = "Crosslam Nonstructural Vibration Increase=TRUE;";
  XmlRequest canadian = FloorBeam();
  canadian.units += ";KB if MfMr less than=0.4;Sawn Lumber KL=Assume KL = 1";
  const Taken toldInCanada = IsCanada() ? Told : Silently, toldInUS = IsUSA() ? Told : Silently;
  Expect({{glulam(""), ""},
          {glulam("Wane=None"), ""},
          {glulam("Wane=One side"), noEffect, Told},
          {glulam("Laminations Not Edge Bonded=FALSE"), ""},
          {glulam("Laminations Not Edge Bonded=TRUE"), noEffect, toldInCanada},
          {panel(""), ""},
          {panel("Ke-Width=0.8"), noEffect, Told},
          {panel("Ke-Depth=0.8"), ""},
          {panel("Panel Length=8"), noEffect, Told},
          {floor(increase + "Span Length=12"), noEffect, Told},
          {floor(increase + "Span Length=12;Span Length=12"), ""},
          {canadian, noEffect, toldInUS}});
}

// No installed grade can contain wane, but a user's own grade may. Wane on both sides leaves 67 % of
// its shear strength.
TEST_F(Limits, OnlyGradesWithWaneAreDesignedAndReportedWithIt) {
  Workspace();
  AddMadeMaterial("Own glulam", DatabaseType::Beam, "Glulam", DatabaseType::Beam, [](MaterialDatabase& database) {
    ChangeEveryGrade(database, [](DatabaseGrade& grade) {
      for (DBGrade& record : grade.records) record.gradeKind = static_cast<int>(GlulamKind::StressClassWane);
    });
  });
  const auto design = [&](const std::string& product) {
    MemberContent content = Read({product + ";Species=Western Species;Grade=24F-1.8E;Width From=5.125;Depth From=18;"
                                            "Span Length=20;Lateral Support Spacing Top=Full",
                                  XmlLoad("Live", "Full Uniform Line", 400)});
    const std::string told = TakeMessages();
    const RunResults results = Design(content);
    const std::string report =
        RenderText(BuildMemberReport(ReportInput(*results.member, results.settings, results.kind)));
    return std::tuple(told != "", report.find("wane on two sides") != std::string::npos,
                      results.member->GetDesignResults(WDesignResults::Governing)->shear.ratio);
  };
  const auto [toldOfNone, namesNone, usual] = design("Material=Own glulam");
  EXPECT_FALSE(toldOfNone || namesNone);
  const auto [toldOfWane, namesWane, weaker] = design("Material=Own glulam;Wane=Both sides");
  EXPECT_TRUE(!toldOfWane && namesWane);
  EXPECT_NEAR(weaker, usual / 0.67f, 0.001f);
  EXPECT_EQ(design("Material=Glulam;Wane=Both sides"), std::tuple(true, false, usual));
}

// Canada: panels on joists share loads among them, which is case 2. A single beam can only have case 1.
TEST_F(CanadianLimits, ASingleBeamDoesNotShareLoadsThroughPanels) {
  const auto read = [&](const std::string& more) {
    const LoadSharing sharing = Read(FloorBeam("Load Sharing=Case " + more)).GetMember().data.loadSharing;
    return std::pair(sharing, TakeMessages() != "");
  };
  EXPECT_EQ(read("1"), std::pair(LoadSharing::Case1, false));
  EXPECT_EQ(read("2"), std::pair(LoadSharing::None, true));
  EXPECT_EQ(read("2;Type=Joist"), std::pair(LoadSharing::Case2, false));
}

TEST_F(Limits, SupportsAndFieldsOutsideTheirSectionAreNotLostInSilence) {
  const std::string steel = XmlSupport("Type=Non-wood;Bearing Length=3.5");
  const auto read = [&](const XmlRequest& request, const std::string& before, const std::string& more) {
    std::string text = request.ToText();
    text.insert(text.find(before), more);
    SaveTextFile(folder_ / "in.xml", text);
    Read(TransferFile(folder_ / "in.xml"));
    const bool refused = !log_.IsEmpty();
    return std::pair(refused, TakeMessages());
  };
  const std::string supports = XmlFields(steel + steel), wet = XmlFields("Service Condition=Wet"),
                    dry = XmlFields("Service Condition=Dry");
  for (const auto& [before, more] : {std::pair("</BeamView>", "<Supports>" + supports + "</Supports>"),
                                     {"<BeamView>", supports},
                                     {"</BeamLoading>", supports},
                                     {"</TransferData>", "<BeamView>" + supports + "</BeamView>"}}) {
    const auto [refused, told] = read(FloorBeam(), before, more);
    EXPECT_TRUE(refused) << before;
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "a support is outside this section", told);
  }
  EXPECT_EQ(read(FloorBeam(), "</BeamView>", supports), std::pair(false, std::string()));
  EXPECT_EQ(read(FloorBeam(), "<BeamView>", "<ColumnView>" + supports + wet + "</ColumnView>"),
            std::pair(false, std::string()));
  // A field that stands twice in a section that Membrix doesn't know belongs to another program.
  for (const auto& [before, more] : {std::pair("<BeamView>", wet + dry),
                                     {"<BeamView>", "<Fire>" + wet + dry + "</Fire>"},
                                     {"</BeamView>", "<Fire>" + wet + dry + "</Fire>"},
                                     {"</Command>", wet + dry}}) {
    const auto [refused, told] = read(FloorBeam(), before, more);
    EXPECT_FALSE(refused) << told;
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "are ignored", told);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "\"Service Condition\".", told);
  }
  EXPECT_EQ(read(FloorBeam(), "<Command>", "<VersionInfo>" + wet + "</VersionInfo>"), std::pair(false, std::string()));
}

// Answers have some values in an attribute "value" and others in "VALUE". A caller who changed an answer may have added
// the other one, and the first would have counted: 100 plf in place of 200 plf.
TEST_F(Limits, FieldsWithTwoDifferentValuesAreRefused) {
  for (const char* other : {"100", "200"}) {
    std::string text = FloorBeam("", 200).ToText();
    text.insert(text.find("VALUE='200'"), Format("value='%s' ", other));
    SaveTextFile(folder_ / "in.xml", text);
    Read(TransferFile(folder_ / "in.xml"));
    EXPECT_EQ(TakeLog().find("with different contents") != std::string::npos, std::string_view(other) == "100");
  }
}

// TQR 3.4.3.3, O86 6.5.4: only the wood between the loaded edge and the farthest fastener resists the shear. With 3 in
// of 11.25 in below the fasteners, TQR leaves (8.25 / 11.25)^3 = 0.394 of the resistance.
TEST_F(Limits, TheShearAtAConnectionDependsOnThePlaceOfItsFasteners) {
  const auto connection = [](const std::string& more) { return XmlSupport("Type=Connection;" + more); };
  const auto ratio = [&](MemberContent content) {
    EXPECT_EQ(TakeLog(), "");
    const RunResults results = Design(content);
    TransferFile().WriteTransferOutput(answer_, content, results);
    return results.member->GetDesignResults(WDesignResults::Governing)->shear.ratio;
  };
  const std::string none = connection("Design Connection=1;Factored Total Or Unfactored Wood Capacity=9000"),
                    low = connection("Fasteners from Bottom=3;Fasteners from Top=2");
  const float whole =
      ratio(Read(FloorBeam("End Notches At=Bottom;End Notches Ends=Both;Notches Depth=0.01" + none + none)));
  const float partly = ratio(Read(FloorBeam(low + low)));
  EXPECT_NEAR(partly, whole / 0.394f, 0.02f * partly);
  EXPECT_EQ(ReadTextFile(answer_).find("Notches Depth"), std::string::npos);
  EXPECT_FLOAT_EQ(ratio(Read(TransferFile(answer_))), partly);

  Read(FloorBeam(none + none));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "Support 2, \"Fasteners from Bottom\": a value is necessary", TakeLog());

  MemberContent old = Read(FloorBeam(low + low));
  old.GetMember().beam->notches.clear();  // as in files from earlier
  const RunResults results = Design(old);
  ASSERT_TRUE(results.HasResults());
  EXPECT_FALSE(results.Passed());
  TransferFile().WriteTransferOutput(answer_, old, results);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "place of the fasteners", ReadTextFile(answer_));
}

TEST_F(Limits, FieldsThatContradictEachOtherAreRefused) {
  using enum Taken;
  const auto snow = [](const char* edition, const char* code) {
    return XmlRequest{FloorBeam().view,
                      XmlLoad("Snow", "Line", 100) + "ASCE 7 Edition=" + edition + ";Load Combination Code=" + code};
  };
  const auto load = [](const char* distribution, const std::string& more) {
    return XmlRequest{FloorBeam().view, XmlLoad("Live", distribution, 100, more)};
  };
  const std::string full = "Full Length=TRUE;";
  Expect({{snow("2022", "ASCE7-16"), "\"ASCE 7 Edition\"", Not},
          {snow("2016", "ASCE7-22"), "\"ASCE 7 Edition\"", Not},
          {snow("2016", "ASCE7-10"), ""},
          {snow("2022", "ASCE7"), ""},
          {FloorBeam("Repetitive Member=TRUE;Load Sharing=None"), "load sharing", Not},
          {FloorBeam("Repetitive Member=FALSE;Load Sharing=Case 1"), "load sharing", Not},
          {FloorBeam("Repetitive Member=TRUE;Load Sharing=Case 2"), ""},
          {load("Trapezoidal", ""), "\"End Intensity of Load\"", Not},
          {load("Trapezoidal", "End Intensity of Load=0"), ""},
          {load("Triangular", ""), ""},
          {load("Line", full + "End Intensity of Load=50"), "\"End Intensity of Load\"", Not},
          {load("Line", "End Intensity of Load=50"), ""}});
  Read(load("Line", full + "Start Location of Load=0;End Location of Load=6"));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "\"End Location of Load\": \"6\" has no effect", TakeMessages());
}

// A caller may change the type of a load in an answer. Live loads are then patterned, as in a new request.
TEST_F(Limits, ADeadLoadOfAnAnswerCanBecomeALiveLoad) {
  XmlRequest request = FloorBeam("Span Length=12;Span Length=12");
  TransferFile file(Write(request));
  const MemberContent content = Read(file);
  MemberContent designed = content;
  file.WriteTransferOutput(answer_, content, Design(designed));
  SaveTextFile(answer_, ReplaceAll(ReadTextFile(answer_), "\"Dead\"", "\"Live\""));
  const MemberContent changed = Read(TransferFile(answer_));
  for (const WLoad* load : changed.GetMember().data.loads) EXPECT_TRUE(load->GetPatternFlag());
}

TEST_F(Limits, ColumnsWithSplitRingsAreDesignedAsNailed) {
  const std::string post =
      "Material=Built-up;Built-up Plies From=3;Species=S-P-F;Grade=No.2;Width From=1.5;"
      "Depth From=5.5;Height=9;Connection=";
  const XmlRequest asked{post + "Nailed", XmlLoad("Dead", "Axial", 3000), "Column"};
  MemberContent content = Read(asked);
  const auto ratio = [&] {
    const RunResults results = Design(content);
    TransferFile().WriteTransferOutput(answer_, content, results);
    return results.member->GetDesignResults(WDesignResults::Governing)->axial.ratio;
  };
  const float nailed = ratio();
  content.GetMember().data.builtUpFastener = BuiltUpFastener::SplitRing;
  EXPECT_FLOAT_EQ(ratio(), nailed);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "SPLIT RINGS", ReadTextFile(answer_));
  TakeLog();
  Read(TransferFile(answer_));
  EXPECT_EQ(TakeLog(), "");
  Read({post + "Split_Ring", asked.loading, "Column"});
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "no factor Kf", TakeLog());
}

// A wall panel bears along its whole width, as the window assumes. The other dimension would raise Cb.
TEST_F(Limits, AWallPanelBearsAlongItsWidth) {
  const MemberContent wall = Read({"Type=Wall Slab;Material=CLT;Species=S-P-F;Grade=E1;Height=10" +
                                       XmlSupport("Type=Floor Slab;Material=CLT;Species=S-P-F;Grade=E1"),
                                   XmlLoad("Dead", "Axial", 7000), "Column"});
  EXPECT_EQ(wall.GetMember().GetSupportAt(0)->support.bearingLength, BearingLength::SupportWidth) << TakeLog();
}

}  // namespace
