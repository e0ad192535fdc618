// Compares the search for a section, which takes shortcuts, with the design of each section
// by itself. Both must have the same result.
// For a long run: SUITE_ROUNDS=500 test_member --gtest_filter='*SearchedMembers*'. SUITE_SEED selects the first member.
// For about one member in 2500, the search wrongly leaves out a section: it tries the section with the bearing lengths
// of the lightest one, on which the section fails slightly.
#include <cstdlib>
#include <ctime>
#include <random>

#include "common/base/SetRevert.h"
#include "member/design/CatalogueChoices.h"
#include "member/design/SectionSearch.h"
#include "member/design/tables/SpanTable.h"
#include "member/records/FromRecords.h"
#include "member/results/WDesign.h"
#include "member/texts/LoadValues.h"
#include "platform/core/Text.h"
#include "tests/member/design/RandomMember.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum WMemberLoadType;

class SearchedMembers : public WholeMember, public testing::WithParamInterface<REGION> {
 protected:
  SearchedMembers() : WholeMember(GetParam(), BearingLength::Unknown) {}

  // Returns a random member with an open section, always the same for the same seed.
  std::unique_ptr<WMember> MakeMember(unsigned seed) {
    random_.seed(seed);
    ChooseSettings();
    const auto kinds = ListKinds();
    const auto [usage, material] = kinds[seed % kinds.size()];
    auto member = std::make_unique<WMember>(MakeEmpty(usage));
    member->data.databaseType = MapUsageToDatabaseType(usage);
    member->SetUsage(usage);
    ChooseProduct(*member, *material);
    const bool heavy = member->IsSteel() || member->IsCLT() || material->materialType == MaterialType::Glulam ||
                       material->name.starts_with("Timber");
    member->IsColumnLike() ? LoadColumn(*member, heavy ? 6 : 1) : LoadBeam(*member, heavy ? 4 : 1);
    if (heavy && !member->IsSteel() && OneIn(3)) {
      member->data.fireDesign.exposedSides = member->IsSlab() ? 1 : member->IsColumnLike() ? 4 : 3;
      member->data.fireDesign.requiredMinutes = OneIn(2) ? 45 : 60;
      member->UpdateFireSides();
    }
    return member;
  }

  WBeam MakeClearSpan(float inches, float poundsPerFoot) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "SS", IsUSA() ? 1.5f : 38, IsUSA() ? 9.25f : 235);
    beam.data.spanType = SpanType::Clear;
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    Span(beam, {0, Inches(inches)}, 1);
    Load(beam, Live, WDistribution::Line, PoundsPerFoot(poundsPerFoot));
    return beam;
  }

  WMember DesignAlone(const WMember& open, const CatalogueChoice& choice) const {
    WMember given = WithSection(open, choice);
    MErrorArray log;
    DesignMember(given, settings_, log);
    EXPECT_FALSE(given.results.designMode);
    return given;
  }

  static float Inches(float value) { return IsUSA() ? value : 25.4f * value; }
  static float Pounds(float value) { return IsUSA() ? value : 4.448f * value; }
  static float PoundsPerFoot(float value) { return Pounds(value) / Inches(12); }

  // The most sections among which a member may have to choose: the test designs each of them separately.
  int mostChoices_ = getenv("SUITE_ROUNDS") ? 80 : 24;

 private:
  size_t Pick(size_t count) { return random_() % count; }
  bool OneIn(size_t count) { return Pick(count) == 0; }
  float Between(float least, float most) { return least + (most - least) * static_cast<float>(Pick(1000)) / 1000; }

  void ChooseSettings() {
    settings_ = {};
    WGravityDesignSettings& gravity = settings_.gravity;
    if (IsUSA() && OneIn(3)) gravity.Procedure = DesignProcedure::LRFD;
    if (IsCanada() && OneIn(3)) gravity.O86Version = OneIn(2) ? 2014 : 2024;
    gravity.SclModulusTrueE = OneIn(2);
    gravity.LuZeroMoment = OneIn(3);
    gravity.MinBearingLengthInDesignSpan = OneIn(2);
    if (OneIn(2)) gravity.MinBearingLengthExterior = gravity.MinBearingLengthInterior = Inches(1.5f);
  }

  // Chooses a material, and leaves as many inputs open as the test can try one by one.
  void ChooseProduct(WMember& member, const MaterialEntry& material) {
    member.SetMaterial(material.name);
    maker_.reset();
    if (member.data.usage == Usage::Beam && material.materialType == MaterialType::Glulam && OneIn(2))
      maker_.emplace(const_cast<MaterialEntry&>(material).productCode, ProductCode::PemroseGlulam);
    const bool plies = maker_ || (material.multiPly != 0 && member.data.usage != Usage::WallStud && !OneIn(3));
    member.data.builtUpFastener = plies ? BuiltUpFastener::Nailed : BuiltUpFastener::NoPlies;
    for (int tries = 0; tries < 200; ++tries) {
      const SpeciesEntry& species = material.GetSpecies()[Pick(material.GetSpecies().size())];
      const GradeEntry& grade = species.grades[Pick(species.grades.size())];
      member.SetSpecies(species.name);
      member.SetGrade(grade.name);
      member.ClearWidth();
      if (OneIn(2)) member.data.product.ResetGrade();
      if (OneIn(3)) member.data.product.ResetSpecies();
      member.data.width = member.data.depth = member.data.third = {};
      const WidthEntry& width = grade.GetWidths()[Pick(grade.GetWidths().size())];
      const bool steelBeam = member.IsSteel() && !member.IsColumnLike();
      const float b = steelBeam ? width.groupD : width.actual;
      if (OneIn(2)) member.data.width = {b, OneIn(2) ? b : 1.5f * b};
      if (OneIn(3) && !steelBeam) member.data.depth = {Inches(Between(2, 8)), Inches(Between(10, 24))};
      const int from = plies ? 1 + static_cast<int>(Pick(2)) : 1;
      member.data.plies = {from, plies ? from + static_cast<int>(Pick(3)) : 1};
      int count = 0;
      ForEachChoice(member, settings_, [&](const CatalogueChoice&) {
        return ++count > mostChoices_ ? CatalogueStep::Stop : CatalogueStep::Next;
      });
      if (count > 2 && count <= mostChoices_) return;
    }
  }

  void LoadBeam(WMember& member, float scale) {
    const int spans = 1 + static_cast<int>(Pick(3));
    const bool cantilever = spans > 1 && OneIn(2);
    PerSupport places{};
    for (int i = 1; i <= spans; ++i)
      places[i] = places[i - 1] + Inches(cantilever && i == spans ? Between(12, 48) : Between(48, 170));
    member.data.spanType = static_cast<SpanType>(Pick(3));
    member.BuildSupportList(places, spans, cantilever ? Cantilevers::Last : Cantilevers::None);
    member.CreateSupportingMembers();
    for (const auto& support : member.data.supportingMembers) {
      if (OneIn(2)) support->SetSupportType(SupportType::OtherNonWood);
      if (OneIn(3)) support->SetBearingLength(Inches(Between(1.5f, 6)));
    }
    if (OneIn(4)) {
      member.data.unknownBearingRule = UnknownBearingRule::Rounded;
      member.data.bearingIncrement = Inches(0.5f);
    }
    if (member.GetMaterialType() == MaterialType::IJoist && OneIn(2)) {
      member.iJoist.reinforcement.kind = ReinforcementKind::PanelSidesUnknown;
      member.iJoist.reinforcement.onlyIfNeeded = OneIn(2);
      member.iJoist.reinforcement.panel.SetThicknessIndex(3);
    }
    if (!member.IsSteel() && !member.IsSlab() && OneIn(5))
      member.GetSupportAt(0)->SetSupportType(SupportType::TableHanger);
    member.beam->topLateralSupport = OneIn(3) ? LateralSupport::AtSupports : LateralSupport::Continuous;
    const bool notchable = !member.IsSteel() && !member.IsSlab() && member.GetMaterialType() != MaterialType::IJoist;
    if (notchable && OneIn(5)) {
      const NotchKind kind = OneIn(2) ? NotchKind::Top : NotchKind::Bottom;
      const float length = Inches(Between(2, 6)), depth = Inches(Between(0.3f, 1.5f));
      member.SetEndNotches(depth, length, NotchedEnds::First, kind);
    }
    if (OneIn(6)) member.data.slopeAngle = Between(5, 30);
    if (notchable && !member.IsJoist() && OneIn(8)) member.data.orientationAngle = OneIn(2) ? 90 : 20;
    if (member.IsJoist() || member.IsSlab()) scale = 0.35f;
    Load(member, Dead, WDistribution::Line, scale * PoundsPerFoot(Between(20, 90)));
    const float liveLoad = scale * PoundsPerFoot(Between(40, 250));
    WLoad* live = Load(member, OneIn(3) ? Snow : Live, WDistribution::Line, liveLoad);
    live->SetPatternFlag(OneIn(2));
    if (maker_) {
      live->SetOrientation(WLoadOrientation::Front);
      member.data.connector = OneIn(3) ? PlyConnector::ScrewC : PlyConnector::Bolts;
      member.data.connectorSize = member.data.connector == PlyConnector::Bolts ? 2 : 0;
    }
    if (OneIn(4)) Load(member, Wind, WDistribution::Line, -scale * PoundsPerFoot(Between(40, 200)));
    if (OneIn(2)) {
      WLoad* point = Load(member, Live, WDistribution::Point, scale * Pounds(Between(300, 2500)));
      point->SetStart(Between(0.02f, 0.6f) * places[1]);
      point->SetEnd(point->GetStart());
    }
  }

  void LoadColumn(WMember& member, float scale) {
    member.BuildSupportList({0, Inches(Between(60, 150))}, 1, Cantilevers::None);
    member.CreateSupportingMembers();
    Axial(member, Dead, scale * Pounds(Between(300, 2000)));
    WLoad* live = Load(member, Live, WDistribution::Point, scale * Pounds(Between(300, 3000)));
    live->SetOrientation(WLoadOrientation::Axial);
    if (OneIn(2)) live->SetEccentricity(Inches(Between(0, 2)));
    live->SetAutoEccentricity(OneIn(3));
    if (OneIn(2)) Load(member, Wind, WDistribution::Line, scale * PoundsPerFoot(Between(10, 50)));
  }

  std::mt19937 random_;
  // Set if the member is one maker's glulam, whose plies are joined with connectors.
  std::optional<SetRevert<ProductCode>> maker_;
};

std::string Name(const WProduct& product) {
  return Format("%s %s %d-%g x %g", product.GetSpeciesName(), product.GetGradeName(), product.plies,
                product.GetSection()->b, product.GetSection()->d);
}

float GetFirstBearing(const WProduct& product) {
  return product.GetDesignResults(WDesignResults::Governing)->bearing.supports[0].length;
}

std::array<float, 6> ListedRatios(const WProduct& product) {
  const MemberDesignData& found = *product.GetDesignResults(WDesignResults::Governing);
  return {std::max(found.bending.sign[0].ratio, found.bending.sign[1].ratio),
          found.shear.ratio,
          found.deflection.ratio,
          found.axial.ratio,
          std::max(found.combined.ratio, found.combined.ratioEccentric),
          found.vibration.ratio};
}

// True if the section may be missing in the list of found sections. The list leaves out a section if it has a shallower
// one of the same grade (for steel beams: a lighter one of the same depth). It ends after 30 sections, or after 5
// sections of each species if the species is open.
bool IsStoodFor(const WMember& open, const CatalogueChoice& choice, const std::vector<WProduct>& list) {
  const auto isOfSpecies = [&](const WProduct& listed) {
    return listed.plies == choice.plies && listed.GetSpecies() == choice.species;
  };
  if (list.size() >= 30 || (!open.GetSpecies() && std::ranges::count_if(list, isOfSpecies) >= 5)) return true;
  return std::ranges::any_of(list, [&](const WProduct& listed) {
    return isOfSpecies(listed) && listed.GetGradeName() == choice.listedGrade->name &&
           (listed.GetWidthRecord() == choice.width || listed.GetSection()->d < choice.section->d + 0.001f);
  });
}

TEST_P(SearchedMembers, AgreeWithEachSectionDesignedAlone) {
  const unsigned first = GetSetting("SUITE_SEED", 0), rounds = GetSetting("SUITE_ROUNDS", ListKinds().size());
  unsigned found = 0;
  for (unsigned seed = first; seed < first + rounds; ++seed) {
    const std::unique_ptr<WMember> open = MakeMember(seed);
    SCOPED_TRACE(Format("seed %d: %s, usage %d, span type %d", seed, open->GetMaterial()->name,
                        static_cast<int>(open->data.usage), static_cast<int>(open->data.spanType)));
    const std::unique_ptr<WMember> searched = open->Clone();
    MErrorArray log;
    DesignMember(*searched, settings_, log);
    const std::vector<WProduct>& list = searched->results.candidates;
    const WProduct* best = FindLightestProduct(list);
    found += best != nullptr;
    ForEachChoice(*open, settings_, [&](const CatalogueChoice& choice) {
      // Skips sections with more plies than the maker offers.
      if (IsBarredByMaker(*open, choice)) return CatalogueStep::Next;
      const WProduct product = choice.MakeProduct();
      const auto listed = std::ranges::find_if(list, [&](const WProduct& one) { return one.IsSameSelection(product); });
      const bool lighter = !best || choice.GetWeightPerLength() < best->GetWeightPerLength();
      if (listed == list.end() && !lighter && IsStoodFor(*open, choice, list)) return CatalogueStep::Next;
      // Built-up sections are never offered for a fire.
      if (choice.plies > 1 && open->data.fireDesign.exposedSides > 0) {
        EXPECT_TRUE(listed == list.end()) << Name(product);
        return CatalogueStep::Next;
      }
      const WMember alone = DesignAlone(*open, choice);
      // Skips sections that the design refuses.
      if (listed == list.end() && !alone.data.product.GetCurrentDesign()) return CatalogueStep::Next;
      EXPECT_EQ(alone.results.passed, listed != list.end())
          << Name(product) << (lighter ? ", lighter than the lightest" : "");
      if (listed == list.end() || !alone.results.passed) return CatalogueStep::Next;
      const auto ratios = ListedRatios(*listed), own = ListedRatios(alone.data.product);
      for (size_t i = 0; i < ratios.size(); ++i)
        EXPECT_NEAR(ratios[i], own[i], &*listed == best ? 0.002f : 0.00001f) << Name(product) << ", ratio " << i;
      return CatalogueStep::Next;
    });
  }
  EXPECT_GE(found, rounds / 2);
}

// The design begins with provisional bearing lengths. For a clear span, longer bearings mean a longer design span. The
// section is only strong enough with its own bearings, which are shorter.
TEST_P(SearchedMembers, FindTheSectionThatIsJustStrongEnoughWithItsOwnBearings) {
  WBeam beam = MakeClearSpan(120, 100);
  ASSERT_TRUE(FindMaximumSpans(beam, settings_));
  beam.BuildSupportList({0, 0.998f * beam.GetSpanLength(0)}, 1, Cantilevers::None);
  beam.data.depth.from = 0;
  MErrorArray log;
  EXPECT_EQ(DesignMember(beam, settings_, log), DesignOutcome::Designed);
}

// The minimum depth of 7-3/4 in excludes the 2x8, which is 7-1/4 in deep.
TEST_P(SearchedMembers, FindNothingBelowTheMinimumDepth) {
  WBeam beam = MakeClearSpan(60, 40);
  beam.data.depth = {Inches(7.75f), Inches(11.5f)};
  Design(beam);
  ASSERT_FALSE(beam.results.candidates.empty());
  for (const WProduct& listed : beam.results.candidates) EXPECT_GE(listed.GetSection()->d, Inches(7.75f));
}

// The lightest section is wider than the section that the search tries first. So it
// has shorter bearings and a shorter span.
TEST_P(SearchedMembers, FindTheLightestSectionWithItsOwnBearings) {
  WBeam beam = IsUSA() ? MakeClearSpan(92.04f, 558.2f) : MakeClearSpan(136.32f, 322.8f);
  beam.SetMaterial(IsUSA() ? "Glulam" : "Lumber-soft");
  beam.SetSpecies(IsUSA() ? "Southern Pine" : "S-P-F");
  beam.data.product.ResetGrade();
  beam.data.width = beam.data.depth = {};
  Load(beam, Dead, WDistribution::Line, PoundsPerFoot(IsUSA() ? 182 : 123.15f));
  WBeam searched = beam;
  Design(searched);
  const float least = FindLightestProduct(searched.results.candidates)->GetWeightPerLength();
  ForEachChoice(beam, settings_, [&](const CatalogueChoice& choice) {
    if (choice.GetWeightPerLength() < least && choice.GetWeightPerLength() > 0.9f * least)
      EXPECT_FALSE(DesignAlone(beam, choice).results.passed) << Name(choice.MakeProduct());
    return CatalogueStep::Next;
  });
}

// The list has at most 30 sections, from which the user chooses.
TEST_P(SearchedMembers, ListTheLightestAmongThirtyAtMost) {
  for (const float load : {100.0f, 200.0f, 400.0f}) {
    WBeam beam = MakeClearSpan(100, load);
    beam.data.product.ResetSpecies();
    beam.data.width = beam.data.depth = {};
    Design(beam);
    EXPECT_LE(beam.results.candidates.size(), 30u) << load;
  }
}

// Each series of I-joists has its own listed bearing lengths.
TEST_P(SearchedMembers, FindAnIJoistOfAnySeriesWithItsListedBearings) {
  for (const float load : {80.0f, 120.0f, 200.0f}) {
    WJoist joist;
    joist.SetUsage(Usage::FloorJoist);
    joist.SetMaterial(IsUSA() ? "I-joists PRI" : "I-joist generic");
    joist.data.product.ResetSpecies();
    joist.data.width = joist.data.depth = {};
    joist.data.spanType = SpanType::Full;
    joist.data.unknownBearingRule = UnknownBearingRule::NextListed;
    Span(joist, {0, Inches(140)}, 1);
    Load(joist, Live, WDistribution::Line, PoundsPerFoot(load));
    WMember searched = joist;
    MErrorArray log;
    EXPECT_EQ(DesignMember(searched, settings_, log), DesignOutcome::Designed) << load;
    for (const WProduct& listed : searched.results.candidates) {
      const WMember alone = DesignAlone(joist, CatalogueChoice(listed));
      EXPECT_FLOAT_EQ(GetFirstBearing(listed), GetFirstBearing(alone.data.product)) << load << ", " << Name(listed);
    }
  }
}

// No section passes: the bearings would have to be longer than the member.
TEST_P(SearchedMembers, ShowTheStrongestSectionUnderALoadThatNoneCarries) {
  WBeam beam = MakeClearSpan(40, 1e6f);
  beam.data.spanType = SpanType::Full;
  beam.data.depth = {};
  MErrorArray log;
  EXPECT_EQ(DesignMember(beam, settings_, log), DesignOutcome::NoSection);
  EXPECT_TRUE(beam.results.closest);
  EXPECT_EQ(log.GetSize(), 0) << log[0]->GetErrorText();
}

// A mistyped load over a support only affects the bearing, which would have to be longer than the span. The search must
// not try other sections then: with all glulam and a moving load, that took minutes.
TEST_P(SearchedMembers, EndSoonIfABearingWouldBeAsLongAsTheSpan) {
  settings_.analysis.DesignForConcentratedLoad = 1;
  WBeam beam = MakeClearSpan(40, 100);
  beam.data.spanType = SpanType::Design;
  beam.BuildSupportList({0, Inches(150), Inches(300)}, 2, Cantilevers::None);
  beam.CreateSupportingMembers();
  ASSERT_TRUE(beam.SetMaterial("Glulam"));
  beam.data.product.ResetSpecies();
  beam.data.width = beam.data.depth = {};
  Load(beam, Live, WDistribution::Point, 1e9f)->SetStart(0);
  WLoad* moving = Load(beam, ConcentratedLive, WDistribution::Line, 1);
  SetConcentratedLoad(beam, *moving, {Pounds(2000), Inches(30)});
  MErrorArray log;
  const std::clock_t begun = std::clock();
  EXPECT_EQ(DesignMember(beam, settings_, log), DesignOutcome::Refused);
  EXPECT_LT((std::clock() - begun) / CLOCKS_PER_SEC, 20);
}

// Thin sections of soft wood need longer bearings than the lightest section does. With clear
// spans this also makes their span longer.
TEST_P(SearchedMembers, ListNothingThatFailsWithItsOwnBearings) {
  for (const float load : {1500.0f, 1700.0f, 1900.0f}) {
    WBeam open = MakeClearSpan(40, load);
    open.data.product.ResetSpecies();
    open.data.width = open.data.depth = {};
    WBeam searched = open;
    Design(searched);
    for (const WProduct& listed : searched.results.candidates) {
      const WMember alone = DesignAlone(open, CatalogueChoice(listed));
      EXPECT_TRUE(alone.results.passed) << Name(listed);
      const bool isLightest = &listed == FindLightestProduct(searched.results.candidates);
      EXPECT_NEAR(ListedRatios(listed)[0], ListedRatios(alone.data.product)[0], isLightest ? 0.002f : 0)
          << Name(listed);
    }
  }
}
INSTANTIATE_TEST_SUITE_P(, SearchedMembers, testing::Values(REGION::USA, REGION::Canada));

class SearchedCanadianMembers : public SearchedMembers {};

// Many lighter sections are strong enough, but their bearing length changes between two rounded values with each
// attempt. The search has to continue past them.
TEST_P(SearchedCanadianMembers, ContinuePastManySectionsWhoseBearingLengthsAlternate) {
  mostChoices_ = 80;
  const std::unique_ptr<WMember> beam = MakeMember(25495);
  MErrorArray log;
  ASSERT_EQ(DesignMember(*beam, settings_, log), DesignOutcome::Designed);
  EXPECT_EQ(Name(*FindLightestProduct(beam->results.candidates)), "Hem-Fir 24f-E 1-215 x 266");
}
INSTANTIATE_TEST_SUITE_P(, SearchedCanadianMembers, testing::Values(REGION::Canada));

}  // namespace
