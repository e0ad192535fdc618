// Follows the notes of reports, as a user does in the forms: the section that a note is about then has to pass.
#include <cstdio>
#include <cstdlib>
#include <map>
#include <random>

#include "common/errors/MError.h"
#include "common/units/AreaLoads.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/choices/supports/SupportControls.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/Run.h"
#include "memberapp/document/SuggestedSections.h"
#include "memberapp/report/checks/CheckSections.h"
#include "tests/memberapp/choices/InputTest.h"

namespace {

// SUITE_ROUNDS: the number of random members of each test; a few if it isn't set.
int CountRounds() {
  const char* rounds = std::getenv("SUITE_ROUNDS");
  return rounds ? std::atoi(rounds) : 25;
}

class FollowedNotes : public InputTest {
 protected:
  explicit FollowedNotes(REGION region = REGION::USA, DocumentKind kind = DocumentKind::Beam)
      : InputTest(region, kind), kind_(kind) {}

  float Between(float least, float most) { return std::uniform_real_distribution<float>(least, most)(random_); }
  bool OneOf(int count) { return random_() % count == 0; }
  std::string Pick(const Texts& texts) { return texts[random_() % texts.size()]; }
  std::string Metres(float feet) { return IsUSA() ? Format("%.0f", feet) : Format("%.1f", 0.3f * feet); }

  void Load(WMemberLoadType type, float psf) {
    WLoad& load = AddLoad(type, WDistribution::Area, Psf(psf));
    load.SetTributaryWidth(Member().IsJoist() ? Member().GetSpacing() : width_);
  }

  void Choose(int control, const std::string& text) {
    const Texts lines = Lines(control);
    if (std::ranges::count(lines, text) == 0)
      throw std::runtime_error(text + " isn't in " + ::testing::PrintToString(lines));
    Set(control, text);
  }
  // Makes a new document with an ordinary beam or joist of a house, whose section is open.
  void MakeBeam() {
    content_ = MemberContent(kind_, application_, defaults_);
    selection_ = {};
    Choose(MemberForm::Type, Pick({"Floor Beam", "Roof Beam", "Floor Joist", "Roof Joist"}));
    const Usage usage = Data().usage;
    const bool isBeam = !Member().IsJoist(), isRoof = usage == Usage::RoofJoist || usage == Usage::RoofBeam;
    if (isBeam && OneOf(2)) Choose(ProductForm::Material, "Built-up");
    Choose(ProductForm::Species, IsCanada() ? "S-P-F" : Pick({"D.Fir-L", "S-P-F", "Hem-Fir"}));
    Choose(ProductForm::Grade, IsCanada() ? "No.1/No.2" : "No.2");
    const int spans = 1 + static_cast<int>(random_() % 3);
    const float length = isBeam ? Between(5, 12) : Between(8, 18);
    for (int i = 0; i < spans; ++i) AddSpans({Metres(length)});
    if (isRoof && OneOf(2)) {
      AddSpans({Metres(2)});
      Set(SpanForm::Cantilevers, Lines(SpanForm::Cantilevers)[2]);
    }
    const bool isDeck = !isRoof && OneOf(4);
    if (isDeck) Set(ServiceForm::Moisture, "Wet");
    width_ = ToInternalLength(Between(4, 14), Imperial, Scale::Foot);
    Load(WMemberLoadType::Dead, Between(8, 15));
    if (isRoof || isDeck) Load(WMemberLoadType::Snow, Between(15, 45));
    if (isRoof && IsUSA()) Load(WMemberLoadType::RoofLive, 20);
    if (!isRoof) Load(WMemberLoadType::Live, OneOf(3) ? 10 : 40);
  }

  bool Passes() {
    MErrorArray log;
    MemberContent run = content_;
    return RunMember(run, application_, {}, log).Passed();
  }

  void ChangeGravity(const std::function<void(WGravityDesignSettings&)>& change) {
    WSSavedSettings settings = content_.settings;
    change(settings.gravity);
    ChangeSettings(content_, settings);
  }
  void PressOption(int control, bool checked) {
    LoadSelection loads;
    LoadDraft draft;
    LoadInput input{Input(), LoadPage::Loads, loads, draft};
    OpenLoadPage(input);
    EXPECT_EQ(EnterLoadField(input, {.control = control, .checked = checked}), Refusal()) << control;
  }
  void Brace(const std::string& note, const std::string& spacing) {
    const bool both = note.find("both edges") != note.npos;
    if (both || note.find("The top edge") != note.npos) Set(CriteriaForm::TopBracing, spacing);
    if (both || note.find("The bottom edge") != note.npos) Set(CriteriaForm::BottomBracing, spacing);
  }

  struct Advice {
    std::string words;
    std::function<void(const std::string& notes)> follow;
  };
  std::vector<Advice> ListAdvice() {
    using Gravity = WGravityDesignSettings;
    const std::string spacing = "lateral support spacing, which may be at most ";
    return {
        {"\"Full member width\"", [&](auto&) { ChangeGravity([](Gravity& to) { to.BuiltupSinglePlyKL = false; }); }},
        {"\"Laterally supported at support\"",
         [&](auto&) {
           Set(SupportForm::AppliesTo, "Interior supports");
           Press(SupportForm::LaterallySupported);
         }},
        {spacing,
         [=, this](const std::string& notes) {
           Brace(notes, Format("%d", std::atoi(notes.c_str() + notes.find(spacing) + spacing.size())));
         }},
        {"\"Continuous\"", [&](const std::string& notes) { Brace(notes, "Continuous"); }},
        {"\"Unsupported length Lu", [&](auto&) { ChangeGravity([](Gravity& to) { to.LuZeroMoment = true; }); }},
        {"choose KL = 1", [&](auto&) { ChangeGravity([](Gravity& to) { to.CalculateKL = false; }); }},
        {"\"Ignore cantilever",
         [&](auto&) { ChangeGravity([](Gravity& to) { to.IgnoreCantileverDeflection = true; }); }},
        {"\"All roof live loads", [&](auto&) { PressOption(LoadOptionForm::RoofLiveIsConstruction, true); }},
        {"(Note d)",
         [&](const std::string& notes) {
           if (notes.find("limits L/240") != notes.npos) {
             Set(CriteriaForm::LiveLimit, "240");
             Set(CriteriaForm::TotalLimit, "180");
           }
           PressOption(LoadOptionForm::DisregardImmediate, true);
         }},
        {"clear \"Apply auto-eccentricity\"", [&](auto&) { PressOption(LoadOptionForm::AutoEccentricity, false); }},
        {"type \"Roof Joist\"",
         [&](auto&) {
           const std::string between = Text(ProductForm::Spacing);
           Set(MemberForm::Type, "Roof Joist");
           Set(ProductForm::Spacing, between);
         }},
        {"\"Live load comes directly",
         [&](auto&) {
           for (WLoad* load : Data().loads)
             if (load->GetMemberLoadType() == WMemberLoadType::Live) load->SetExteriorSurface(true);
         }},
        {"\"Must be manually input", [&](auto&) { PressOption(LoadOptionForm::ManualSelfWeight, true); }},
    };
  }

  // Follows each piece of advice by itself, unless the notes say that all are needed. Returns how many there were.
  int Follow(const std::string& notes) {
    EXPECT_FALSE(Passes()) << notes;
    const MemberContent present = content_;
    const bool needsAll = notes.find("all of these entries") != notes.npos;
    int followed = 0;
    for (const Advice& advice : ListAdvice()) {
      if (notes.find(advice.words) == notes.npos) continue;
      ++followed;
      ++counts_[advice.words + (needsAll ? " (with others)" : "")];
      if (!needsAll) content_ = present;
      advice.follow(notes);
      if (!needsAll) EXPECT_TRUE(Passes()) << advice.words << "\n" << notes;
    }
    if (needsAll) EXPECT_TRUE(Passes()) << notes;
    content_ = present;
    return followed;
  }

  // Searches a section, and follows the notes on the one that the search has left out. Then enters a random size, and
  // follows the notes on this one if it fails.
  int FollowNotes() {
    MErrorArray log;
    const RunResults searched = RunMember(content_, application_, {}, log);
    if (!searched.member) return 0;
    int followed = 0;
    const std::vector<WProduct>& found = searched.member->results.candidates;
    if (const std::optional<WProduct>& left = searched.member->results.closest) {
      const std::string notes = DescribeStrongestSection(*searched.member, searched.settings);
      TakeSuggestedSection(Member(), *left);
      followed += Follow(notes);
    } else if (!found.empty()) {
      TakeSuggestedSection(Member(), found.front());
    }
    const Texts depths = Lines(ProductForm::DepthFrom);
    Set(ProductForm::DepthFrom, depths[1 + random_() % (depths.size() - 1)]);
    const RunResults given = RunMember(content_, application_, {}, log);
    if (!given.HasResults() || given.Passed()) return followed;
    const std::string report = ReplaceAll(given.GetText(ResultFile::CheckReport), "\n    ", " ");
    // The notes end before the next warning, or at the end of this part of the report.
    const size_t first = report.find("This section violates"),
                 last = std::min(report.find("WARNING", first), report.find("####", first));
    return followed + Follow(report.substr(first, last - first));
  }

  void TearDown() override {
    if (std::getenv("SUITE_ROUNDS"))
      for (const auto& [words, count] : counts_) std::printf("%5d  %s\n", count, words.c_str());
  }

  std::map<std::string, int> counts_;  // how often each advice was followed
  const DocumentKind kind_;
  std::mt19937 random_{1};
  float width_ = 0;
};

class CanadianNotes : public FollowedNotes {
 protected:
  CanadianNotes() : FollowedNotes(REGION::Canada) {}
};
class ColumnNotes : public FollowedNotes {
 protected:
  ColumnNotes() : FollowedNotes(REGION::USA, DocumentKind::Column) {}
};

TEST_F(FollowedNotes, LetAnOrdinaryBeamPass) {
  int followed = 0;
  for (int round = 0; round < CountRounds(); ++round) {
    SCOPED_TRACE(round);
    MakeBeam();
    followed += FollowNotes();
  }
  EXPECT_GT(followed, CountRounds() / 4);
  EXPECT_GE(counts_.size(), 5u) << "different pieces of advice";
}

TEST_F(CanadianNotes, LetAnOrdinaryBeamPass) {
  int followed = 0;
  for (int round = 0; round < CountRounds(); ++round) {
    SCOPED_TRACE(round);
    MakeBeam();
    followed += FollowNotes();
  }
  EXPECT_GT(followed, CountRounds() / 4);
  EXPECT_GE(counts_.size(), 5u) << "different pieces of advice";
}

TEST_F(ColumnNotes, LetAnOrdinaryPostPass) {
  int followed = 0;
  for (int round = 0; round < CountRounds(); ++round) {
    SCOPED_TRACE(round);
    content_ = MemberContent(kind_, application_, defaults_);
    selection_ = {};
    Choose(ProductForm::Species, Pick({"D.Fir-L", "S-P-F"}));
    Choose(ProductForm::Grade, "No.2");
    Set(ColumnForm::Height, Metres(Between(7, 11)));
    WLoad& load = AddLoad(WMemberLoadType::Live, WDistribution::Point, Between(2000, 12000));
    load.SetOrientation(WLoadOrientation::Axial);
    load.SetAutoEccentricity(true);
    followed += FollowNotes();
  }
  EXPECT_GT(followed, CountRounds() / 4);
}

}  // namespace
