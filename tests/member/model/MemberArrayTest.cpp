// Tests comparing and editing several members, and lists of members.
#include "member/model/MemberProperties.h"
#include "member/model/WMemberArray.h"
#include "member/model/WSupportingMember.h"
#include "tests/member/Country.h"

namespace {

TEST(MemberProperties, DifferIfAnyChoiceDiffers) {
  const Country us(REGION::USA);
  const WJoist joist;
  WJoist other;
  EXPECT_TRUE(IsEqual(joist, other));
  other.data.fireDesign.sideProtection[2] = BoardProtection::TwoThin;
  EXPECT_FALSE(IsEqual(joist, other));
  other = joist;
  other.joist->spacing = 12;
  EXPECT_FALSE(IsEqual(joist, other));
  other = joist;
  other.SetEndNotches(1, 2, NotchedEnds::Both, NotchKind::Bottom);
  EXPECT_FALSE(IsEqual(joist, other));
  other = joist;
  other.joist->secondSpacing = 12;  // two joists may be equal although this spacing to a neighbour differs
  EXPECT_TRUE(IsEqual(joist, other));
  for (const auto& choose : std::vector<std::function<void(WMemberData&)>>{
           [](WMemberData& data) { data.importanceCategory = ImportanceCategory::High; },
           [](WMemberData& data) { data.liveStorageKind = SustainedLiveSource::LiquidsInTanks; }}) {
    other = joist;
    choose(other.data);
    EXPECT_FALSE(IsEqual(joist, other));
    WJoist copy;
    CopyPropertiesPartly(copy, other, true);  // true: also copies the use of the member, such as these two values
    EXPECT_TRUE(IsEqual(copy, other));
  }
  WColumn column, wide;
  wide.column->panelLength = 40;
  EXPECT_TRUE(IsEqual(column, wide));
  EXPECT_FALSE(IsEqual(column, WWallStud()));
}

// Properties that the selected members don't share are not changed.
TEST(MemberProperties, AreEditedTogether) {
  const Country us(REGION::USA);
  WBeam first, second;
  first.data.wane = Wane::OneSide;
  second.SetSpecies("Hem-Fir");
  second.SetGrade("No.2");
  second.SetWidth(3.5f, SizeForm::Actual);
  second.beam->topLateralSupport = 24;
  CommonProperties common(first);
  common.Keep(second);
  EXPECT_FALSE(common.IsShared("Wane"));
  EXPECT_FALSE(common.IsShared("Species"));
  EXPECT_TRUE(common.IsShared("Treatment"));
  common.GetValues().data.treatment = Treatment::Preservative;
  common.ApplyTo(second);
  EXPECT_EQ(second.data.treatment, Treatment::Preservative);
  EXPECT_EQ(second.data.wane, Wane::None);
  EXPECT_EQ(second.GetSpecies()->name, "Hem-Fir");
  EXPECT_FLOAT_EQ(second.GetWidthValue(), 3.5f);
  EXPECT_FLOAT_EQ(second.beam->topLateralSupport, 24);

  common.GetValues().data.wane = Wane::BothSides;
  common.SetShared("Wane");
  common.ApplyTo(second);
  EXPECT_EQ(second.data.wane, Wane::BothSides);
}

TEST(MemberArray, FindsByKindLevelAndPlace) {
  const Country canada(REGION::Canada);
  WMemberArray members, found;
  members.Add(std::make_unique<WBeam>(WPoint(0, 0, 2400), WPoint(4000, 0, 2400)));
  members.Add(std::make_unique<WJoist>());
  members.Add(std::make_unique<WColumn>(WPoint(4000, 0), WPoint(4000, 0, 2400)));
  members[0]->AssignLevels({0, 2390, 5000});
  EXPECT_EQ(members[0]->data.topLevel, 1) << "less than 25 mm above a floor";
  members[2]->data.specialKind = SpecialKind::FrameModel;
  EXPECT_EQ(members.FindAllMatches(MemberWhere::IsOfKind(MemberKind::Beam), found), 1);
  EXPECT_EQ(members.FindAllMatches(MemberWhere::IsOfKind(MemberKind::Column), found), 0);
  EXPECT_EQ(members.FindAllMatches(MemberWhere::IsOfKind(MemberKind::Column, true), found), 1);
  EXPECT_EQ(members.FindMatch(MemberWhere::PassesPoint({2000, 20, 2400})), members[0]);
  EXPECT_EQ(members.FindMatch(MemberWhere::PassesPoint({2000, 30, 2400})), nullptr);
  const WMemberArray copy = members;
  EXPECT_TRUE(copy[1]->IsJoist());
}

TEST(MemberArray, SortsMembersAlongTheirSupport) {
  const Country canada(REGION::Canada);
  WBeam girder(WPoint(0, 0), WPoint(6000, 0));
  WMemberArray joists;
  for (float x : {4000.0f, 1000.0f, 3000.0f}) {
    WMember* joist = joists.Add(std::make_unique<WBeam>(WPoint(x, 0), WPoint(x, 3000)));
    if (x != 3000) joist->AttachToSupport(girder, {x, 0}, {});
  }
  SortAlong(joists, girder);
  ASSERT_EQ(joists.GetSize(), 2) << "one does not bear on it";
  EXPECT_FLOAT_EQ(joists[0]->GetPoint1().x, 1000);
  for (WMember* joist : joists) joist->RemoveFromModel();
  EXPECT_TRUE(girder.contacts.empty());
}

// At one position, joists of the areas on both sides of a girder alternate, even if one area has several joists there.
TEST(MemberArray, JoistsOfTwoAreasAlternateAtOnePosition) {
  const Country canada(REGION::Canada);
  const char areas[2] = {};  // stand for two joist areas: only the addresses are used
  const auto frameOf = [&](int area) { return reinterpret_cast<WFrame*>(const_cast<char*>(&areas[area])); };
  WBeam girder(WPoint(0, 0), WPoint(6000, 0));
  WMemberArray joists;
  for (const auto& [x, area] : {std::pair{1000.0f, 0}, {3000.0f, 0}, {3000.0f, 0}, {3000.0f, 1}}) {
    WMember* joist = joists.Add(std::make_unique<WBeam>(WPoint(x, 0), WPoint(x, 3000)));
    joist->results.frame = frameOf(area);
    joist->AttachToSupport(girder, {x, 0}, {});
  }
  SortAlong(joists, girder);
  EXPECT_FLOAT_EQ(joists[0]->GetPoint1().x, 1000);
  EXPECT_EQ(joists[1]->results.frame, frameOf(1));
}

TEST(MemberArray, GroupsMembersOfOneLine) {
  const Country canada(REGION::Canada);
  WMemberArray members;
  const auto add = [&](float x1, float x2, float y) {
    members.Add(std::make_unique<WBeam>(WPoint(x1, y), WPoint(x2, y)));
  };
  EXPECT_TRUE(GroupRuns(members).empty());
  add(3000, 6000, 0);
  add(0, 2000, 500);
  add(0, 3000, 0);
  EXPECT_EQ(GroupRuns(members), (std::vector{2, 1}));
  EXPECT_FLOAT_EQ(members[1]->GetPoint1().x, 3000);
}

TEST(SupportError, KeepsACopyOfTheMember) {
  const Country us(REGION::USA);
  auto joist = std::make_unique<WJoist>();
  joist->data.description = "J1";
  const std::unique_ptr<MError> error = MakeSupportError(*joist, SupportState::TooFew);
  joist.reset();
  ASSERT_TRUE(error->IsSupportError());
  EXPECT_EQ(error->GetErrorText(), "Less than 2 required supporting members were found.");
  const WMember& kept = *static_cast<WSupportError&>(*error).member;
  EXPECT_TRUE(kept.IsJoist());
  EXPECT_EQ(kept.data.description, "J1");
  EXPECT_EQ(MakeSupportError(kept, SupportState::Supported), nullptr);
}

}  // namespace
