// Tests members in documents: what is stored is read again, also from older documents.
#include <algorithm>
#include <cstring>

#include "member/model/MemberProperties.h"
#include "member/model/WMemberArray.h"
#include "member/model/WSupportingMember.h"
#include "member/model/wmember/MemberLimits.h"
#include "platform/core/Archive.h"
#include "tests/member/Country.h"
#include "tests/member/design/TestedMember.h"

namespace {

std::vector<uint8_t> Store(WMemberArray& members) {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  SerializeMembers(archive, members);
  return bytes;
}

// Returns one member of each kind, each with some values that are not the defaults.
WMemberArray MakeMembers() {
  WMemberArray members;
  auto beam = std::make_unique<WBeam>();
  beam->BuildSupportList({0, 24, 144}, 2, Cantilevers::First);
  beam->CreateSupportingMembers();
  beam->GetSupportAt(1)->SetSupportType(SupportType::SillPlate);
  beam->GetSupportAt(1)->SetBearingLength(3.5f);
  beam->SetEndNotches(1, 3, NotchedEnds::Last, NotchKind::Bottom);
  beam->data.description = "Girder – 2";
  beam->data.hangerSelection.model = "HU210";
  beam->data.fireDesign.exposedSides = 3;
  beam->data.fireDesign.requiredMinutes = 90;
  beam->UpdateFireSides();
  beam->AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered))->SetMagnitudes(12);
  beam->AddLoad(std::make_unique<WLoad>(WLoadOrigin::Copy));
  auto joist = std::make_unique<WJoist>();
  joist->joist->spacing = 19.2f;
  joist->joist->sheathing.SetThicknessIndex(4);
  joist->iJoist.floorName.clear();
  auto column = std::make_unique<WColumn>();
  column->BuildSupportList({0, 96}, 1, Cantilevers::None);
  column->column->endConditions = EndConditions::FixedBase;
  auto stud = std::make_unique<WWallStud>();
  stud->stud->spacing = 24;
  members.Add(std::move(beam));
  members.Add(std::move(joist));
  members.Add(std::move(column));
  members.Add(std::move(stud));
  members.Add(std::make_unique<WMember>());
  return members;
}

TEST(MemberArchive, RestoresMembersOfEveryKind) {
  const Country us(REGION::USA);
  WMemberArray members = MakeMembers(), read;
  const std::vector<uint8_t> bytes = Store(members);
  CArchive archive(bytes);
  SerializeMembers(archive, read);
  EXPECT_EQ(archive.GetRemaining(), 0u);
  ASSERT_EQ(read.GetSize(), members.GetSize());
  for (int i = 0; i < read.GetSize(); ++i) EXPECT_TRUE(IsEqual(*read[i], *members[i])) << i;
  const WMember& beam = *read[0];
  EXPECT_EQ(beam.data.description, "Girder – 2");
  EXPECT_EQ(beam.data.hangerSelection.model, "HU210");
  EXPECT_EQ(beam.ComputeSupportLocations(), (PerSupport{0, 24, 144}));
  EXPECT_EQ(beam.GetSupportAt(1)->support.type, SupportType::SillPlate);
  EXPECT_FLOAT_EQ(beam.GetSupportAt(1)->support.bearingLength, 3.5f);
  ASSERT_EQ(beam.data.loads.GetSize(), 1) << "loads that a design made are not stored";
  EXPECT_EQ(beam.data.loads[0]->GetOwner(), &beam);
}

TEST(MemberArchive, RefusesTruncatedData) {
  const Country us(REGION::USA);
  WMemberArray members;
  members.Add(std::make_unique<WJoist>());
  const std::vector<uint8_t> bytes = Store(members);
  for (size_t length = 0; length < bytes.size(); length += 7) {
    CArchive archive({bytes.data(), length});
    WMemberArray read;
    EXPECT_THROW(SerializeMembers(archive, read), ArchiveError) << length;
    EXPECT_TRUE(read.IsEmpty());
  }
}

TEST(MemberArchive, RefusesASupportBeyondTheLast) {
  const Country usa(REGION::USA);
  WMemberArray members, read;
  members.Add(std::make_unique<WBeam>())->BuildSupportList({0, 192, 336}, 2, Cantilevers::None);
  std::vector<uint8_t> bytes = Store(members);
  const float stored[] = {192, 336}, damaged = 1e-44f;
  const auto place = std::ranges::search(bytes, std::span(reinterpret_cast<const uint8_t*>(stored), sizeof stored));
  ASSERT_FALSE(place.empty());
  std::memcpy(&place[sizeof(float)], &damaged, sizeof damaged);
  CArchive archive{std::span<const uint8_t>(bytes)};
  EXPECT_THROW(SerializeMembers(archive, read), ArchiveError);
}

TEST(MemberArchive, RefusesImpossibleValues) {
  const Country canada(REGION::Canada);
  const std::function<void(WMember&)> damages[] = {
      [](WMember& member) { member.data.slopeAngle = NAN; },
      [](WMember& member) { member.data.usage = static_cast<Usage>(99); },
      [](WMember& member) { member.data.importanceCategory = static_cast<ImportanceCategory>(255); },
      [](WMember& member) { member.data.plies[1] = 60000; },
      [](WMember& member) { member.data.fireDesign.lath = static_cast<MembraneLath>(3); },
      [](WMember& member) { member.joist->spacing = INFINITY; },
      [](WMember& member) { member.data.fireRetardantFactor = 1.5f; },
      [](WMember& member) { member.data.incisingFactorStrength = 50; },
      [](WMember& member) { member.data.incisingFactorMOE = -1; },
      [](WMember& member) { member.data.liveDeflectionLimit = -360; },
      [](WMember& member) { member.data.creepShare = -200; },
      [](WMember& member) { member.data.areaLoadFraction = 0; },
  };
  for (const auto& damage : damages) {
    WMemberArray members, read;
    damage(*members.Add(std::make_unique<WJoist>()));
    const std::vector<uint8_t> bytes = Store(members);
    CArchive archive(bytes);
    EXPECT_THROW(SerializeMembers(archive, read), ArchiveError) << &damage - damages;
    EXPECT_TRUE(read.IsEmpty());
  }
}

// Some old files contain a fire-retardant factor of 0, which means "no treatment". Others contain one that no form
// accepts today, such as 0.05. Both values are kept, and only the factor of 0.05 is reported.
TEST(MemberArchive, KeepsAndReportsFactorsThatFormsNoLongerAccept) {
  const Country us(REGION::USA);
  for (const auto& [factor, named] : {std::pair{0.0f, ""}, {1.0f, ""}, {0.05f, "fire-retardant factor: 0.05"}}) {
    WMemberArray members, read;
    members.Add(std::make_unique<WBeam>())->data.fireRetardantFactor = factor;
    const std::vector<uint8_t> bytes = Store(members);
    CArchive archive(bytes);
    FormerValues former;
    archive.context.Lend(former);
    SerializeMembers(archive, read);
    EXPECT_EQ(read[0]->data.fireRetardantFactor, factor);
    EXPECT_EQ(former.names, *named ? std::vector<std::string>{named} : std::vector<std::string>());
  }
}

// Counts that no member can have are read as 0. Stored here are the number of plies of a supporting beam, and the
// position of the chosen section among those of the same size.
TEST(MemberArchive, ImpossibleCountsAreReadAsZero) {
  const Country us(REGION::USA);
  for (const auto& [stored, expected] : {std::pair{3, 3}, {AnyPlies, 0}, {60000, 0}, {-7, 0}}) {
    WMemberArray members, read;
    WMember& beam = *members.Add(std::make_unique<WBeam>());
    beam.BuildSupportList({0, 144}, 1, Cantilevers::None);
    beam.CreateSupportingMembers();
    beam.GetSupportAt(0)->data.product.plies = beam.data.sectionOccurrence = stored;
    const std::vector<uint8_t> bytes = Store(members);
    CArchive archive(bytes);
    SerializeMembers(archive, read);
    EXPECT_EQ(read[0]->GetSupportAt(0)->data.product.plies, expected) << stored;
    EXPECT_EQ(read[0]->data.sectionOccurrence, expected) << stored;
  }
}

TEST(MemberArchive, CompositeActionIsAtMostOne) {
  const Country canada(REGION::Canada);
  WMemberArray members, read;
  members.Add(std::make_unique<WJoist>())->joist->sheathing.compositeAction = 45;
  const std::vector<uint8_t> bytes = Store(members);
  CArchive archive(bytes);
  SerializeMembers(archive, read);
  EXPECT_LE(read[0]->joist->sheathing.compositeAction, 1);
}

// Files of the third schema store the subfloor twice, but not the composite action of subfloor and joist.
TEST(MemberArchive, NailedSubfloorsOfOldFilesHaveNoCompositeAction) {
  const Country canada(REGION::Canada);
  for (const auto& [attachment, expected] :
       {std::pair{PanelAttachment::NailedAndGlued, 0.45f}, {PanelAttachment::Nailed, 0.0f}}) {
    std::vector<uint8_t> bytes;
    WJoist stored;
    {
      CArchive archive(bytes);
      stored.Serialize(archive);
    }
    constexpr size_t newestForm = 18 * sizeof(int32_t);  // size of the joist's newest fields, which old files lack
    bytes.resize(bytes.size() - newestForm);
    {
      CArchive archive(bytes);
      float spacing = 400, width = 0;
      int32_t plywood = 0, thickness = 3, none = 0, notSet = -1;
      PanelAttachment fastening = attachment;
      archive& spacing& thickness& fastening& none& spacing& plywood& thickness& fastening;
      archive& none& notSet& none& none& none& width& notSet& width;
    }
    CArchive archive(std::as_const(bytes));
    archive.context.schemas["WJoistData"] = 3;
    WJoist read;
    read.Serialize(archive);
    EXPECT_EQ(archive.GetRemaining(), 0u);
    EXPECT_EQ(read.joist->spacing, 400);
    EXPECT_EQ(read.joist->sheathing.attachment, attachment);
    EXPECT_EQ(read.joist->sheathing.compositeAction, expected);
  }
}

// The user has typed an actual width of 4 in and left the depth open. The width must not become
// that of a nominal 4x, which is 3-1/2 in.
TEST(MemberArchive, KeepsATypedWidthWhileTheDepthIsUnknown) {
  const Country us(REGION::USA);
  WMemberArray members, read;
  WMember& beam = *members.Add(std::make_unique<WBeam>());
  beam.SetWidth(4, SizeForm::Actual);
  beam.data.width = {4, 4};
  beam.data.depth = {};
  const std::vector<uint8_t> bytes = Store(members);
  CArchive archive(bytes);
  SerializeMembers(archive, read);
  EXPECT_EQ(read[0]->GetWidthValue(), 4);
  EXPECT_EQ(read[0]->GetSection(), nullptr);
}

// Canadian files store sizes in inches. When they are read, the millimetres must be exactly those that were typed.
TEST(MemberArchive, RestoresTypedMillimetresExactly) {
  const Country canada(REGION::Canada);
  for (const float depth : {280.0f, 241.3f, 333.0f, 1000.5f}) {
    WMemberArray members, read;
    WMember& beam = *members.Add(std::make_unique<WBeam>());
    ASSERT_TRUE(beam.SetMaterial("Lumber-soft") && beam.SetSpecies("D.Fir-L") && beam.SetGrade("No.1/No.2"));
    beam.SetWidth(47, SizeForm::Actual);
    beam.SetDepth(depth, SizeForm::Actual);
    beam.data.width = {47, 47};
    beam.data.depth = {depth, depth};
    beam.data.customSize = true;
    const std::vector<uint8_t> bytes = Store(members);
    CArchive archive(bytes);
    SerializeMembers(archive, read);
    EXPECT_EQ(read[0]->GetWidthValue(), 47);
    EXPECT_EQ(read[0]->GetDepthValue(), depth);
    EXPECT_EQ(read[0]->data.product.GetDepth(), beam.data.product.GetDepth());
  }
}

// Documents of the first schema store the names of material, species and grade, followed by two code numbers.
TEST(MemberArchive, ReadsTheFirstSchema) {
  const Country us(REGION::USA);
  std::vector<uint8_t> bytes;
  {
    CArchive archive(bytes);
    std::string material = "Lumber-soft", species = "D.Fir-L", grade = "No.2";
    float unused = 7;
    int32_t list = 0, code = 5;
    archive& material& species& grade& unused& unused& list& code;
  }
  CArchive archive(std::as_const(bytes));
  archive.context.schemas["WMemberData"] = 0;
  WMember read;
  read.Serialize(archive);
  EXPECT_EQ(archive.GetRemaining(), 0u);
  ASSERT_TRUE(read.GetGrade());
  EXPECT_EQ(read.GetGrade()->name, "No.2");
  EXPECT_EQ(read.data.auxiliaryCode, 5);
}

// Older programs assumed that wide glulam was edge-bonded, unless the user chose otherwise. So an old file doesn't
// prove that it is, and it is read as not edge-bonded. In newer files, the stored value is the user's choice.
TEST(MemberArchive, WideGlulamOfOldFilesIsNotEdgeBonded) {
  const Country us(REGION::USA);
  constexpr int32_t notSaid = 0x00ABCDEF, said = notSaid | 1 << 28;
  for (const auto& [width, angle, unbonded, told] :
       {std::tuple{12.25f, 90.0f, true, true}, {12.25f, 0.0f, true, false}, {8.75f, 90.0f, false, false}}) {
    WMemberArray members;
    WMember& stored = *members.Add(std::make_unique<WBeam>());
    stored.BuildSupportList({0, 144}, 1, Cantilevers::None);
    ASSERT_TRUE(stored.SetMaterial("Glulam"));
    stored.SetSpecies("Western Species");
    stored.SetGrade("24F-1.8E");
    ASSERT_TRUE(stored.SetWidth(width, SizeForm::Actual) && stored.SetDepth(15, SizeForm::Actual));
    stored.data.width = {width, width}, stored.data.depth = {15, 15};
    stored.data.orientationAngle = angle;
    stored.data.nonEdgeBonded = false;
    stored.data.fireDesign.spareWord = notSaid;
    std::vector<uint8_t> bytes = Store(members);
    const auto expectRead = [&](bool expected, bool message) {
      WMemberArray read;
      MErrorArray errors;
      CArchive archive{std::span<const uint8_t>(bytes)};
      archive.context.Lend(errors);
      SerializeMembers(archive, read);
      EXPECT_EQ(read[0]->data.nonEdgeBonded, expected) << width;
      EXPECT_EQ(errors.GetSize(), message) << width;
    };
    expectRead(false, false);
    const auto place = std::ranges::search(bytes, std::span(reinterpret_cast<const uint8_t*>(&said), sizeof said));
    ASSERT_FALSE(place.empty());
    std::memcpy(&place[0], &notSaid, sizeof notSaid);
    expectRead(unbonded, told);
  }
}

// Files of older programs don't store which lateral supports brace which axis of a steel column, so both axes get the
// longer unsupported length. Other columns are not changed.
TEST(MemberArchive, OldSteelColumnsTakeTheLongerUnsupportedLength) {
  const Country canada(REGION::Canada);
  constexpr float ends = LateralSupport::AtSupports;
  struct Case {
    const char *material, *grade;
    float Lb, Ld, KeB, KeD;
    float readLb, readLd, readKe;
    bool told;
  };
  const Case cases[] = {{"Hollow steel", "Rectangular", 1000, ends, 1, 1, ends, ends, 1, true},
                        {"Hollow steel", "Rectangular", ends, 1500, 1, 1, ends, ends, 1, true},
                        {"Hollow steel", "Rectangular", 0, 1500, 1, 1, 1500, 1500, 1, true},
                        {"Hollow steel", "Rectangular", 1500, 1500, 2, 1, 1500, 1500, 2, true},
                        {"Hollow steel", "Rectangular", 3000, ends, 1, 1, 3000, ends, 1, false},
                        {"Hollow steel", "Square", 1000, ends, 1, 1, 1000, ends, 1, false},
                        {"Lumber-soft", "No.1/No.2", 1000, ends, 1, 1, 1000, ends, 1, false}};
  for (const Case& c : cases) {
    SCOPED_TRACE(Format("%s %s %.0f %.0f", c.material, c.grade, c.Lb, c.Ld));
    constexpr int32_t others = 0x00ABCDEF, marked = others | 3 << 28;
    WMemberArray members;
    auto& stored = static_cast<WColumn&>(*members.Add(std::make_unique<WColumn>()));
    stored.BuildSupportList({0, 3000}, 1, Cantilevers::None);
    ASSERT_TRUE(stored.SetMaterial(c.material));
    stored.SetSpecies(stored.GetMaterial()->GetSpecies()[0].name);
    ASSERT_TRUE(stored.SetGrade(c.grade));
    stored.column->widthLateralSupport = c.Lb, stored.column->depthLateralSupport = c.Ld;
    stored.column->widthLengthFactor = c.KeB, stored.column->depthLengthFactor = c.KeD;
    stored.data.fireDesign.spareWord = others;
    std::vector<uint8_t> bytes = Store(members);
    const auto expectRead = [&](float Lb, float Ld, float KeB, bool told) {
      WMemberArray read;
      MErrorArray errors;
      CArchive archive{std::span<const uint8_t>(bytes)};
      archive.context.Lend(errors);
      SerializeMembers(archive, read);
      const WColumnData& column = *read[0]->column;
      EXPECT_EQ(std::tuple(column.widthLateralSupport, column.depthLateralSupport, column.widthLengthFactor),
                std::tuple(Lb, Ld, KeB));
      EXPECT_EQ(read[0]->data.fireDesign.spareWord, others);
      EXPECT_EQ(errors.GetSize(), told);
    };
    expectRead(c.Lb, c.Ld, c.KeB, false);
    const auto place = std::ranges::search(bytes, std::span(reinterpret_cast<const uint8_t*>(&marked), sizeof marked));
    ASSERT_FALSE(place.empty());
    std::memcpy(&place[0], &others, sizeof others);
    expectRead(c.readLb, c.readLd, c.readKe, c.told);
  }
}

// A beam keeps the name of a material that isn't installed, so that the user's choice
// isn't lost when the document is stored again.
TEST(MemberArchive, KeepsAMaterialThatIsNotInstalled) {
  const Country us(REGION::USA);
  WMemberArray members, read;
  members.Add(std::make_unique<WBeam>())->SetMaterial("Imported oak");
  const std::vector<uint8_t> bytes = Store(members);
  MErrorArray errors;
  CArchive archive(bytes);
  archive.context.Lend(errors);
  SerializeMembers(archive, read);
  EXPECT_EQ(read[0]->data.product.GetMaterialName(), "Imported oak");
  EXPECT_EQ(read[0]->GetMaterial(), nullptr);
  ASSERT_EQ(errors.GetSize(), 1);
  EXPECT_NE(errors[0]->GetErrorText().find("Imported oak"), std::string::npos);
}

using enum WMemberLoadType;
using StoredInTheUS = TestedInTheUS;
using StoredInCanada = TestedInCanada;

TEST_F(StoredInTheUS, ATypedSizeIsReadBackFromAFile) {
  for (const auto& [b, d] : {std::pair{4.0f, 12.0f}, {3.5f, 8.5f}, {3.5f, 11.25f}}) {
    const auto read = StoreAndRead(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", b, d));
    EXPECT_FLOAT_EQ(read->GetWidthValue(), b);
    EXPECT_FLOAT_EQ(read->GetDepthValue(), d);
  }
}

TEST_F(StoredInTheUS, ABearingExposedAtTheEndIsReadBackFromAFile) {
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 13.5f), 240);
  Line(girder, Dead, 10);
  for (const auto& support : girder.data.supportingMembers) support->SetBearingLength(8);
  Burn(girder, 3, 60);
  const float shielded = Design(girder).bearing.supports[0].fire.length;
  girder.data.fireDesign.bearingExposedAtEnd = true;
  EXPECT_NEAR(Design(*StoreAndRead(girder)).bearing.supports[0].fire.length, shielded - 2.25f, 0.01f);
}

TEST_F(StoredInCanada, HollowSteelIsReadBackWithItsWallThickness) {
  WColumn column;
  column.SetMaterial("Hollow steel");
  column.SetSpecies("350W");
  for (const GradeEntry& grade : column.GetSpecies()->grades)
    for (const WidthEntry& width : grade.GetWidths())
      for (const SectionEntry& section : width.sections) {
        column.data.product.CopySelection({column.GetMaterial(), column.GetSpecies(), &grade, &width, &section, 1});
        column.data.width = {section.b, section.b};
        column.data.depth = {section.d, section.d};
        column.data.third = {section.listedT, section.listedT};
        ASSERT_EQ(StoreAndRead(column)->GetSection(), &section)
            << section.b << ' ' << section.d << ' ' << section.listedT;
      }
}

}  // namespace
