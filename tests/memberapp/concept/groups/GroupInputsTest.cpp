// Tests that each control in the dialog of design groups affects the designed member, also after the file was saved and
// opened. New controls of the dialog are tested automatically.
#include <random>
#include <set>

#include "member/records/PackedRecords.h"
#include "member/results/WDesign.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/ProductChoice.h"
#include "memberapp/concept/groups/GroupsDraft.h"
#include "memberapp/concept/run/MemberDesigner.h"
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

using namespace GroupsForm;
using testing::IsSubstring;

class GroupInputs : public ConceptTest {
 protected:
  WSSettings Settings() { return SettingsFor(Workspace().settings, content.settings); }

  static FieldState Field(const GroupsDraft& draft, int control) {
    const FieldStates product = draft.DescribeProduct(), criteria = draft.DescribeCriteria();
    return *(FindField(product, control) ? FindField(product, control) : FindField(criteria, control));
  }
  static void Enter(GroupsDraft& draft, const FieldEntry& entry) {
    const bool product = FindField(draft.DescribeProduct(), entry.control) != nullptr;
    EXPECT_EQ(product ? draft.ApplyProduct(entry) : draft.ApplyCriteria(entry), Refusal()) << entry.control;
  }
  static void Set(GroupsDraft& draft, int control, const std::string& text) {
    Enter(draft, MakeEntry(Field(draft, control), text));
  }
  // Chooses a line of the control's list. `share`: 0 for the first line, 1 for the last one.
  static void Choose(GroupsDraft& draft, int control, float share) {
    const FieldState field = Field(draft, control);
    const std::vector<std::string>& lines = field.choices->texts;
    if (field.IsOffered()) Set(draft, control, lines[std::lround(share * static_cast<float>(lines.size() - 1))]);
  }

  GroupsDraft Draft(const std::string& group, MaterialType type, bool plies = false) {
    GroupsDraft draft(plan, Settings(), Slot(group));
    for (const MaterialEntry* material : ListMaterials(Group(group).kind))
      if (material->materialType == type && (!plies || material->multiPly)) {
        Set(draft, ProductForm::Material, material->name);
        return draft;
      }
    throw std::runtime_error("no such material for " + group);
  }

  // Returns a member with two spans on walls, so that each edge is in compression somewhere,
  // or a column with the height of one storey.
  MemberTask Task(const std::string& name) {
    const Usage kind = Group(name).kind;
    const bool upright = kind == Usage::Column || kind == Usage::WallStud || kind == Usage::WallPanel;
    MemberTask task;
    task.record.group = Slot(name);
    task.record.spanCount = upright ? 1 : 2;
    task.record.locations = {0, Metres(upright ? 2.4 : 3), upright ? 0 : Metres(6)};
    for (int support = 0; !upright && support < 3; ++support) task.supports[support].group = Slot("Wall1");
    for (const auto type : {LoadCode::Dead, LoadCode::Live, LoadCode::Wind}) {
      LOAD& load = task.loads.emplace_back();
      load.loadType = type;
      load.distribution = upright ? LoadCode::Axial : LoadCode::FullLine;
      load.startMagnitude = upright ? Kilonewtons(5) : PerMetre(type == LoadCode::Wind ? -1.5 : 0.8);
      load.endMagnitude = load.startMagnitude;
    }
    return task;
  }

  MemberContent Member(const GroupsDraft& draft) {
    ConceptPlan saved = draft.plan;
    const std::string& name = draft.GetGroup().name;
    saved.groups[Slot(name)] = UnpackGroup(PackGroup(draft.GetGroup()));
    return MemberDesigner(saved, draft.settings, log_).MakeContent(Task(name), nullptr);
  }
  MemberDesignData Results(const GroupsDraft& draft) {
    MemberContent member = Member(draft);
    const RunResults results = Design(member);
    const std::string told = TakeLog();
    const WProduct* product = !results.HasResults() ? nullptr
                              : results.member->results.designMode
                                  ? FindLightestProduct(results.member->results.candidates)
                                  : &results.member->data.product;
    const MemberDesignData* design = product ? product->GetDesignResults(WDesignResults::Governing) : nullptr;
    if (!design) return MemberDesignData();
    MemberDesignData data = *design;
    if (const MemberDesignData* fire = product->GetDesignResults(WDesignResults::Fire))
      data.fire.loadRatio = fire->bending.sign[0].ratio + fire->axial.ratio;
    if (member.GetMember().HasFireExposure())
      data.fire.loadFactor += FindGoverningCheck(*product, draft.GetGroup().fireDuration).ratio;
    return data;
  }
  // Returns the results of the design checks, without values that only repeat an input.
  std::vector<float> Ratios(const GroupsDraft& draft) {
    const MemberDesignData data = Results(draft);
    return {data.bending.sign[0].ratio,
            data.bending.sign[1].ratio,
            data.bending.sign[0].unsupportedLength,
            data.bending.sign[1].unsupportedLength,
            data.shear.ratio,
            data.axial.ratio,
            data.axial.direction[0].slenderness,
            data.axial.direction[1].slenderness,
            data.deflection.worst[LiveDeflection].ratio,
            data.deflection.worst[TotalDeflection].ratio,
            data.vibration.ratio,
            static_cast<float>(data.fire.passed),
            data.fire.resistance,
            data.fire.loadRatio,
            data.fire.loadFactor};
  }

  // Returns all fields that accept an entry, beginning with the product.
  static FieldStates ListInputs(const GroupsDraft& draft) {
    FieldStates inputs = draft.DescribeProduct();
    std::ranges::move(draft.DescribeCriteria(), std::back_inserter(inputs));
    std::erase_if(inputs, [](const FieldState& field) {
      const bool isUnit = field.control == ProductForm::WidthUnit || field.control == ProductForm::DepthUnit;
      return !field.shown || isUnit || !(field.checked || field.choices || field.text);
    });
    return inputs;
  }

  static void FixSize(GroupsDraft& draft) {
    Choose(draft, ProductForm::WidthFrom,
           draft.GetGroup().kind == Usage::Column || draft.GetGroup().kind == Usage::Beam ? 0.8f : 0.25f);
    Choose(draft, ProductForm::DepthFrom, 0.8f);
  }

  // Returns another value for the field. Returns nothing if there is no other
  // value, or if the design doesn't use the field.
  static std::optional<FieldEntry> OtherEntry(const FieldState& field) {
    const std::map<int, std::string> typed{
        {LiveLimit, "900"}, {TotalLimit, "900"}, {FireDuration, "119"}, {Creep, "60"}};
    const std::set<int> notForChecks{Designed, ProductForm::Material, ProductForm::WidthTo, ProductForm::DepthTo,
                                     ProductForm::Spacing};
    if (!field.IsOffered() || notForChecks.contains(field.control)) return {};
    if (typed.contains(field.control)) return MakeEntry(field, typed.at(field.control));
    if (field.checked) return FieldEntry{.control = field.control, .checked = !*field.checked};
    if (!field.choices || field.choices->texts.size() < 2) return {};
    const int last = static_cast<int>(field.choices->texts.size()) - 1;
    return MakeEntry(field, field.choices->texts[field.choices->selected == last ? last - 1 : last]);
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, GroupInputs, testing::Values(REGION::USA, REGION::Canada));

TEST_P(GroupInputs, EachInputThatIsOfferedChangesTheDesign) {
  using enum MaterialType;
  const struct {
    const char* group;
    MaterialType type;
    bool plies = false;
  } subjects[] = {{"Beam1", Sawn},      {"Beam1", Sawn, true},   {"Beam1", Glulam},      {"Beam1", SCL},
                  {"Column1", Sawn},    {"Column1", Sawn, true}, {"Column1", Glulam},    {"Wall1", Sawn},
                  {"Floor_Jst1", Sawn}, {"Floor_Jst1", SCL},     {"Floor_Jst1", IJoist}, {"Floor_Panel1", CLT},
                  {"Wall_Panel1", CLT}};
  for (const auto& [group, type, plies] : subjects) {
    GroupsDraft draft = Draft(group, type, plies);
    FixSize(draft);
    // Lumber is tested without fire: it would burn through, whatever the other inputs are.
    Choose(draft, FireSides, type == Sawn ? 0 : 0.6f);
    SCOPED_TRACE(Format("%s of %s, %s x %s", group, draft.GetGroup().materialName,
                        Field(draft, ProductForm::WidthFrom).GetText(),
                        Field(draft, ProductForm::DepthFrom).GetText()));
    const std::vector<float> before = Ratios(draft);
    ASSERT_GT(before[0] + before[5], 0);
    const bool pressed =
        IsCanada() && draft.GetGroup().iJoist;  // without wind uplift, supports always brace the bottom flange
    for (const FieldStates& fields : {draft.DescribeProduct(), draft.DescribeCriteria()})
      for (const FieldState& field : fields)
        if (const auto entry = OtherEntry(field); entry && !(pressed && field.control == SecondSupported)) {
          GroupsDraft changed = draft;
          Enter(changed, *entry);
          EXPECT_NE(Ratios(changed), before) << "control " << field.control << " " << entry->text;
        }
  }
}

// The list of grades doesn't begin with the combination that is usual for glulam beams.
TEST_P(GroupInputs, GlulamBeamsOfTheUSStartWithTheUsualGrade) {
  GroupsDraft draft = Draft("Beam1", MaterialType::Glulam);
  if (IsCanada()) return;
  for (const auto& [species, grade] : {std::pair("Southern Pine", "24F-V3"), {"Western Species", "24F-V4"}}) {
    Set(draft, ProductForm::Species, species);
    EXPECT_EQ(GetGroupWood(draft.GetGroup()).grade, grade);
  }
}

TEST_P(GroupInputs, EveryOfferedMaterialCanBeSavedAndDesigned) {
  for (const int slot : plan.groups.Slots())
    for (const MaterialEntry* material : ListMaterials(plan.groups[slot].kind)) {
      SCOPED_TRACE(plan.groups[slot].name + " of " + material->name);
      GroupsDraft draft(plan, Settings(), slot);
      const bool offered = MakeEntry(Field(draft, ProductForm::Material), material->name).index >= 0;
      EXPECT_EQ(offered, material->materialType != MaterialType::Steel);
      if (!offered || plan.groups[slot].name == "Beam2") continue;
      if (IsFramingGroup(plan.groups[slot].kind)) Enter(draft, {.control = FirstSupported, .checked = false});
      Set(draft, ProductForm::Material, material->name);
      Choose(draft, FireSides, 0);
      Enter(draft, {.control = SecondSupported, .checked = true});
      EXPECT_EQ(FindMissingProduct(draft.GetGroup()), "");
      const MemberContent member = Member(draft);
      EXPECT_EQ(member.GetMember().data.product.GetGradeName(), Field(draft, ProductForm::Grade).GetText());
      EXPECT_EQ(member.GetMember().data.builtUpFastener != BuiltUpFastener::NoPlies, material->multiPly != 0);
      const MemberDesignData found = Results(draft);
      EXPECT_GT(found.bending.sign[0].ratio + found.axial.ratio, 0) << "no section was found";
    }
}

TEST_P(GroupInputs, TheSearchStaysWithinTheRangesAndJoistsCarryTheirSpacing) {
  DrawHouse();
  GroupsDraft draft = Draft("Floor_Jst1", MaterialType::Sawn);
  Set(draft, ProductForm::WidthFrom, IsUSA() ? "3" : "64");
  Choose(draft, ProductForm::WidthTo, 1);
  Set(draft, ProductForm::DepthFrom, IsUSA() ? "10" : "235");
  Choose(draft, ProductForm::DepthTo, 1);
  std::vector<float> shears;
  for (const char* spacing : {IsUSA() ? "12.04" : "300.04", IsUSA() ? "24" : "600"}) {
    Set(draft, ProductForm::Spacing, spacing);
    plan = draft.plan;
    Run();
    EXPECT_NEAR(Group("Floor_Jst1").width, Metres(0.064), Metres(0.001));
    EXPECT_NEAR(Group("Floor_Jst1").depth, Metres(0.235), Metres(0.001));
    MemberContent joist = TakeOverMember(content, Workspace().settings, {PlanItemKind::JoistArea, 0}, {}, log_).value();
    shears.push_back(Design(joist).member->GetCurrentAnalysis()->supports[0].byLoadType[1].maximum);
  }
  EXPECT_NEAR(shears[1] / shears[0], 2, 0.0001);
}

TEST_P(GroupInputs, DepthsOfAllWidthsInTheRangeAreOffered) {
  GroupsDraft draft = Draft("Beam1", MaterialType::Glulam);
  const auto deepest = [&](float from, float to) {
    Choose(draft, ProductForm::WidthFrom, from);
    Choose(draft, ProductForm::WidthTo, to);
    return Field(draft, ProductForm::DepthTo).choices->texts.back();
  };
  const std::string narrow = deepest(0.2f, 0.2f), wide = deepest(1, 1);
  EXPECT_NE(narrow, wide);
  EXPECT_EQ(deepest(0.2f, 1), wide);
  EXPECT_EQ(deepest(1, 0), wide);  // 0: the width has no upper limit
}

TEST_P(GroupInputs, WetWoodAndCLTCreepTwiceTheirDeadLoad) {
  const auto creep = [&](const GroupsDraft& draft) { return Results(draft).deflection.worst[TotalDeflection].creep; };
  GroupsDraft beam = Draft("Beam1", MaterialType::Sawn), panel = Draft("Floor_Panel1", MaterialType::CLT);
  EXPECT_EQ(creep(beam), IsUSA() ? 1.5f : 1);
  Enter(beam, {.control = DryService, .checked = false});
  EXPECT_EQ(creep(beam), IsUSA() ? 2 : 1);
  EXPECT_EQ(creep(panel), 2);

  FixSize(panel);
  Set(panel, TotalLimit, "20000");
  const SizedMember inRun = MemberDesigner(panel.plan, panel.settings, log_).Design(Task("Floor_Panel1"));
  EXPECT_FLOAT_EQ(inRun.governing.ratio, Results(panel).deflection.ratio);
}

TEST_P(GroupInputs, BearingLengthOfIJoistsIsLimitedByTheWall) {
  GroupsDraft draft = Draft("Floor_Jst1", MaterialType::IJoist);
  Enter(draft, {.control = SecondSupported, .checked = true});
  WIJoist joist = draft.MakeMember()->iJoist;
  joist.bearingLengths = {Metres(0.06), Metres(0.13)};
  joist.webStiffeners = WebStiffeners::Present;
  ASSERT_EQ(draft.TakeIJoist(joist), Refusal());
  const auto length = [&](int support) { return Results(draft).bearing.supports.at(support).length; };
  EXPECT_NEAR(length(0), Metres(0.06), 0.001);
  EXPECT_NEAR(length(1), Metres(0.13), 0.001);
  DesignGroupRecord& wall = draft.plan.groups[Slot("Wall1")];
  wall.depthFrom = wall.depthTo = Metres(0.089);
  EXPECT_NEAR(length(1), Metres(0.089), 0.001);
  EXPECT_EQ(Member(draft).GetMember().GetSupportAt(2)->support.webStiffeners, WebStiffeners::Present);

  joist.floorName = "The floor of the living room";
  EXPECT_PRED_FORMAT2(IsSubstring, "at most 15 characters", draft.TakeIJoist(joist).value_or(""));
  Set(draft, ProductForm::Material, "Lumber-soft");
  EXPECT_FALSE(draft.GetGroup().iJoist);
  EXPECT_EQ(draft.GetGroup().pliesTo, -1);
  EXPECT_EQ(draft.GetGroup().floor.has_value(), IsCanada());
}

TEST_P(GroupInputs, AGivenPanelThicknessIsCheckedEvenIfItFails) {
  for (const char* group : {"Floor_Panel1", "Roof_Panel1"}) {
    GroupsDraft draft(plan, Settings(), Slot(group));
    Set(draft, ProductForm::PanelOrientation, "Transverse axis");
    Choose(draft, ProductForm::DepthFrom, 0.25f);
    Set(draft, TotalLimit, "50000");
    EXPECT_GT(Results(draft).deflection.worst[TotalDeflection].ratio, 1) << group;
  }
}

TEST_P(GroupInputs, IJoistsHaveTheLateralSupportOfTheirGroup) {
  GroupsDraft draft = Draft("Roof_Jst1", MaterialType::IJoist);
  FixSize(draft);
  const auto moments = [&](bool lifted) {
    MemberContent member = Member(draft);
    if (lifted)
      for (WLoad* load : member.GetMember().data.loads) load->SetMagnitudes(-load->GetMagnitude(WLoadEnd::Start));
    const RunResults results = Design(member);
    const auto& signs = results.member->GetDesignResults(WDesignResults::Governing)->bending.sign;
    return std::max(signs[0].ratio, signs[1].ratio);
  };
  for (const bool lifted : {false, true}) {
    const int flange = lifted ? SecondSupported : FirstSupported;
    for (const int each : {int(FirstSupported), int(SecondSupported)}) Enter(draft, {.control = each, .checked = true});
    const float held = moments(lifted);
    ASSERT_TRUE(Field(draft, flange).IsOffered());
    Enter(draft, {.control = flange, .checked = false});
    EXPECT_GT(moments(lifted), 1.2f * held) << lifted;
  }
}

TEST_P(GroupInputs, StiffnessOfJoistsFollowsTheDetailsOfTheirSheathing) {
  for (const char* group : {"Floor_Jst1", "Roof_Jst1"}) {
    GroupsDraft draft = Draft(group, MaterialType::Sawn);
    FixSize(draft);
    EXPECT_EQ(Field(draft, Details).caption,
              IsCanada() && draft.GetGroup().floor ? "Vibration and composite action..." : "Composite action...");
    const auto deflection = [&] { return Results(draft).deflection.worst[LiveDeflection].ratio; };
    const auto deflectionWith = [&](float action) {
      const std::unique_ptr<WMember> joist = draft.MakeMember();
      joist->joist->sheathing.compositeAction = action;
      draft.TakeFloor(*joist);
      return deflection();
    };
    const float usual = deflection();
    EXPECT_EQ(deflectionWith(IsUSA() ? 0 : 0.45f), usual);
    const float little = deflectionWith(0.1f), much = deflectionWith(0.8f);
    const bool floor = std::string_view(group) == "Floor_Jst1";  // only floors have a subfloor
    EXPECT_EQ(Field(draft, Details).enabled, floor);
    if (floor)
      EXPECT_LT(much, 0.9f * little);
    else
      EXPECT_EQ(much, little);
  }
}

TEST_P(GroupInputs, FireInputsFollowTheMaterial) {
  GroupsDraft draft = Draft("Column1", MaterialType::Sawn, true);
  EXPECT_FALSE(Field(draft, FireSides).enabled);
  const std::string glulam = Draft("Column1", MaterialType::Glulam).GetGroup().materialName;
  {
    const ScriptedUser user;
    Set(draft, ProductForm::Material, glulam);
    ASSERT_EQ(user.asked.size(), 1u);
    EXPECT_EQ(user.asked[0].text, glulam +
                                      ": the design assumes a fire of 60 min on 4 sides. If the group needs no fire "
                                      "resistance, set the sides to 0.");
  }
  Choose(draft, FireProtection, 1);
  const WFireDesign fire = Member(draft).GetMember().data.fireDesign;
  EXPECT_EQ(fire.exposedSides, 4);
  EXPECT_EQ(fire.requiredMinutes, 60);
  EXPECT_EQ(std::ranges::count(fire.sideProtection, BoardProtection::TwoThick), 4);
  EXPECT_EQ(Field(draft, FireProtection).choices->texts.size(), IsUSA() ? 3u : 4u);
  Set(draft, ProductForm::Material, Draft("Column1", MaterialType::Sawn, true).GetGroup().materialName);
  EXPECT_FALSE(Member(draft).GetMember().HasFireExposure());
}

TEST_P(GroupInputs, AWidthStaysIfTheNewSpeciesOrGradeHasIt) {
  const GroupsDraft first = Draft("Beam1", MaterialType::Glulam);
  const auto list = [](const GroupsDraft& draft, int control) { return Field(draft, control).choices->texts; };
  int kept = 0, lost = 0;
  for (const std::string& width : list(first, ProductForm::WidthFrom))
    for (const int control : {ProductForm::Species, ProductForm::Grade})
      for (const std::string& other : list(first, control)) {
        GroupsDraft draft = first;
        Set(draft, ProductForm::WidthFrom, width);
        const float before = draft.GetGroup().widthFrom;
        if (before == 0) continue;
        const ScriptedUser user;
        Set(draft, control, other);
        const std::vector<std::string> offered = list(draft, ProductForm::WidthFrom);
        const bool has = std::ranges::find(offered, width) != offered.end();
        EXPECT_EQ(draft.GetGroup().widthFrom, has ? before : 0) << width << other;
        EXPECT_EQ(user.asked.size(), has ? 0u : 1u) << width << other;
        ++(has ? kept : lost);
      }
  EXPECT_GT(kept, 0);
  if (IsUSA()) EXPECT_GT(lost, 0);
}

// In the US, nails connect at most four plies. This limit must still apply after the user has chosen
// another material, and then the first one again.
TEST_P(GroupInputs, AColumnHasNoMorePliesAfterAnotherMaterial) {
  GroupsDraft draft = Draft("Column1", MaterialType::Sawn, true);
  const std::string first = draft.GetGroup().materialName;
  const int most = draft.GetGroup().pliesTo;
  EXPECT_EQ(most, IsUSA() ? 4 : -1);
  for (const std::string& material : {Draft("Column1", MaterialType::Glulam).GetGroup().materialName, first})
    Set(draft, ProductForm::Material, material);
  EXPECT_EQ(draft.GetGroup().pliesTo, most);
}

TEST_P(GroupInputs, MissingMaterialsAreReportedAndCanBeReplaced) {
  const DesignGroupRecord sound = Group("Wall1");
  const std::pair<void (*)(DesignGroupRecord&), const char*> faults[] = {
      {[](DesignGroupRecord& group) { group.grade = 500; }, "saved grade is no longer available"},
      {[](DesignGroupRecord& group) { group.species = 500; }, "saved species is no longer available"},
      {[](DesignGroupRecord& group) { group.databaseFile = "Gone.oxw"; }, "Database file Gone.oxw for material"},
      {[](DesignGroupRecord& group) { group.materialName = "Teak"; }, "Teak"}};
  for (const auto& [spoil, message] : faults) {
    spoil(Group("Wall1") = sound);
    EXPECT_PRED_FORMAT2(IsSubstring, message, FindMissingProduct(Group("Wall1")));
    GroupsDraft draft(plan, Settings(), Slot("Wall1"));
    Set(draft, ProductForm::Material, sound.materialName);
    EXPECT_EQ(FindMissingProduct(draft.GetGroup()), "");
  }
}

TEST_P(GroupInputs, EmptyFieldsGetTheDefaultValues) {
  GroupsDraft draft = Draft("Floor_Jst1", MaterialType::Sawn);
  const float usual = draft.GetGroup().spacing;
  Set(draft, ProductForm::Spacing, IsUSA() ? "10" : "250");
  EXPECT_NE(draft.GetGroup().spacing, usual);
  for (const int control : {int(ProductForm::Spacing), int(LiveLimit), int(TotalLimit)}) Set(draft, control, "");
  EXPECT_EQ(draft.GetGroup().spacing, usual);
  EXPECT_EQ(draft.GetGroup().liveLimit, 360);
  EXPECT_EQ(draft.GetGroup().totalLimit, 180);
  // The limit L / (1/360) is refused, since no deflection would exceed it.
  EXPECT_TRUE(draft.ApplyCriteria(MakeEntry(Field(draft, LiveLimit), "1/360")));
}

TEST_P(GroupInputs, StandardSpacingsOfCanadaFollowTheUnits) {
  Group("Wall1").spacing = Metres(0.45);
  const float before = Group("Floor_Jst1").spacing;
  SnapGroupSpacings(plan, IsUSA() ? Metric : Imperial);
  EXPECT_FLOAT_EQ(Group("Floor_Jst1").spacing, IsUSA() ? before : 406.4f);
  EXPECT_EQ(Group("Wall1").spacing, Metres(0.45));
}

// The design must only depend on what the controls show, not on earlier entries.
TEST_P(GroupInputs, TheDesignDependsOnlyOnWhatTheControlsShow) {
  constexpr int rounds = 25, entries = 12;
  const ScriptedUser user;
  std::mt19937 random{static_cast<unsigned>(region_)};
  const auto pick = [&](const auto& list) -> const auto& {
    return list[random() % std::size(list)];
  };
  const auto takeOver = [&](GroupsDraft& draft, const FieldState& field) {
    const FieldState own = Field(draft, field.control);
    if (!own.IsOffered() || (!own.checked && own.GetText() == field.GetText())) return;
    const FieldEntry entry =
        own.checked ? FieldEntry{.control = field.control, .checked = *field.checked} : MakeEntry(own, field.GetText());
    std::ignore =
        FindField(draft.DescribeProduct(), field.control) ? draft.ApplyProduct(entry) : draft.ApplyCriteria(entry);
  };
  for (const char* beam : {"Beam1", "Beam2"}) plan.groups[Slot(beam)] = Draft(beam, MaterialType::Glulam).GetGroup();
  for (int round = 0; round < rounds; ++round) {
    const int slot = pick(plan.groups.Slots());
    GroupsDraft draft(plan, Settings(), slot), fresh = draft;
    std::string told = draft.GetGroup().name;
    for (int entry = 0; entry < entries; ++entry) {
      FieldState field = pick(ListInputs(draft));
      if (field.checked) field.checked = !*field.checked;
      if (field.choices && !field.choices->texts.empty())
        field.choices->selected = static_cast<int>(random() % field.choices->texts.size());
      if (field.text && !field.choices) field.text = pick(std::array{"0", "2", "45", "90", "360"});
      takeOver(draft, field);
      told += Format(", %d %s", field.control, field.GetText());
    }
    for (int pass = 0; pass < 3; ++pass)  // repeated, since an entry may enable other fields
      for (const FieldState& field : ListInputs(draft)) takeOver(fresh, field);
    EXPECT_EQ(Ratios(fresh), Ratios(draft)) << told;
  }
}

}  // namespace
