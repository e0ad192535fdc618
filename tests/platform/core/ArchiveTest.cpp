#include <gtest/gtest.h>

#include "platform/core/Archive.h"
#include "platform/core/Fields.h"

namespace {

using Stream = std::vector<uint8_t>;

struct TestNail : virtual CObject {
  RUNTIME_CLASS_OF(TestNail)
  int16_t length = 0;
  TestNail* next = nullptr;
  std::unique_ptr<CObject> owned;
  void Serialize(CArchive& archive) override {
    archive& length;
    if (archive.IsStoring())
      archive.WriteObject(next);
    else
      next = dynamic_cast<TestNail*>(archive.ReadObject(Class(), owned));
  }
};
struct TestScrew : TestNail {
  RUNTIME_CLASS_OF(TestScrew)
};
struct TestKindOnly : CObject {
  RUNTIME_CLASS_OF(TestKindOnly)
};
RUNTIME_CLASS_IMPLEMENT(TestNail, CObject, 2);
RUNTIME_CLASS_IMPLEMENT(TestScrew, TestNail, 3);
RUNTIME_CLASS_IMPLEMENT_ABSTRACT(TestKindOnly, CObject, 1);

Stream Join(std::initializer_list<Stream> parts) {
  Stream all;
  for (const Stream& part : parts) all.insert(all.end(), part.begin(), part.end());
  return all;
}
Stream NewClass(uint8_t schema, const std::string& name) {
  return Join({{0xFF, 0xFF, schema, 0, static_cast<uint8_t>(name.size()), 0}, Stream(name.begin(), name.end())});
}

}  // namespace

// Texts from a file must not contain line breaks. In a report, the part after a line
// break could look like a line of the program.
TEST(Archive, TextsAreReadAsOneLine) {
  for (const auto& [stored, read] :
       {std::pair{"Girder\r\nPASS", "Girder  PASS"}, {"\x1B[8mhidden", " [8mhidden"}, {"a\tb\x7F", "a b "}}) {
    std::string text = stored;
    Stream stream;
    CArchive(stream) & text;
    CArchive(std::span<const uint8_t>(stream)) & text;
    EXPECT_EQ(text, read);
  }
  // Contains three characters that could hide or move text: a line separator (U+2028), one that reverses the direction
  // (U+202E), and a control character (U+009B).
  Stream wide{0xFF, 0xFE, 0xFF, 5, 'a', 0, 0x28, 0x20, 0x2E, 0x20, 0x9B, 0, 0xE9, 0};
  std::string text;
  CArchive(std::span<const uint8_t>(wide)) & text;
  EXPECT_EQ(text, "a   \u00E9");
}

TEST(Archive, TextsHaveThreeFormsOfLength) {
  const struct {
    size_t length;
    Stream head;
  } cases[] = {
      {0, {0}},
      {254, {254}},
      {255, {255, 255, 0}},
      {0xFFFD, {255, 0xFD, 0xFF}},
      {0xFFFE, {255, 0xFF, 0xFF, 0xFE, 0xFF, 0, 0}},
      {70000, {255, 0xFF, 0xFF, 0x70, 0x11, 1, 0}},
  };
  for (const auto& [length, head] : cases) {
    std::string text(length, 'a');
    Stream stream;
    CArchive(stream) & text;
    EXPECT_EQ(stream, Join({head, Stream(length, 'a')})) << length;
    std::string loaded = "old";
    CArchive(std::span<const uint8_t>(stream)) & loaded;
    EXPECT_EQ(loaded, text);
  }
  std::string accents = "é½";
  Stream stream;
  CArchive(stream) & accents;
  EXPECT_EQ(stream, (Stream{2, 0xE9, 0xBD}));
  const Stream wide{0xFF, 0xFE, 0xFF, 2, 'A', 0, 0x28, 0x67};
  CArchive(std::span<const uint8_t>(wide)) & accents;
  EXPECT_EQ(accents, "A木");
}

TEST(Archive, CountsHaveTwoForms) {
  for (const auto& [count, head] :
       {std::pair<size_t, Stream>{0xFFFE, {0xFE, 0xFF}}, {0xFFFF, {0xFF, 0xFF, 0xFF, 0xFF, 0, 0}}}) {
    std::vector<uint8_t> list(count, 7), loaded;
    Stream stream;
    CArchive(stream) & list;
    EXPECT_EQ(stream, Join({head, list}));
    CArchive(std::span<const uint8_t>(stream)) & loaded;
    EXPECT_EQ(loaded, list);
  }
}

TEST(Archive, NumbersClassesAndObjectsTogether) {
  TestNail first, second;
  TestScrew screw;
  first.length = 10;
  second.length = 20;
  screw.length = 30;
  second.next = &first;
  Stream stream;
  CArchive archive(stream);
  for (CObject* object : std::initializer_list<CObject*>{&first, nullptr, &second, &screw, &screw})
    archive.WriteObject(object);
  const Stream expected = Join({
      NewClass(2, "TestNail"),
      {10, 0, 0, 0},              // object 2, of class 1: length 10, and a null reference
      {0, 0},                     // a null reference instead of an object
      {0x01, 0x80, 20, 0, 2, 0},  // class 1 again: object 3 has length 20, and refers to object 2
      NewClass(3, "TestScrew"),
      {30, 0, 0, 0},  // object 5, of class 4: length 30, and a null reference
      {5, 0},         // object 5 again
  });
  EXPECT_EQ(stream, expected);

  CArchive loading{std::span<const uint8_t>(expected)};
  std::unique_ptr<CObject> owners[5];
  CObject* loaded[5];
  for (int i = 0; i < 5; ++i) loaded[i] = loading.ReadObject(TestNail::Class(), owners[i]);
  EXPECT_EQ(loading.GetRemaining(), 0u);
  EXPECT_EQ(loaded[1], nullptr);
  EXPECT_EQ(dynamic_cast<TestNail*>(loaded[2])->next, loaded[0]);
  EXPECT_TRUE(loaded[3]->IsKindOf(TestScrew::Class()));
  EXPECT_EQ(loaded[4], loaded[3]);
  EXPECT_EQ(owners[4], nullptr);
}

TEST(Archive, EmbeddedObjectsAreFoundByLaterPointers) {
  TestNail embedded;
  embedded.length = 5;
  Stream stream;
  CArchive archive(stream);
  archive.WriteClass(TestNail::Class());
  archive.MapObject(&embedded);
  embedded.Serialize(archive);
  archive.WriteObject(&embedded);
  const Stream expected = Join({NewClass(2, "TestNail"), {5, 0, 0, 0}, {2, 0}});
  EXPECT_EQ(stream, expected);

  TestNail loaded;
  CArchive loading{std::span<const uint8_t>(expected)};
  loading.ReadClass(TestNail::Class());
  loading.MapObject(&loaded);
  loaded.Serialize(loading);
  std::unique_ptr<CObject> owner;
  EXPECT_EQ(loading.ReadObject(TestNail::Class(), owner), &loaded);
}

TEST(Archive, HeadStatesTheSchemaOfEmbeddedBodies) {
  const Stream old = Join({NewClass(1, "TestNail"), NewClass(3, "TestScrew")});
  CArchive archive{std::span<const uint8_t>(old)};
  EXPECT_EQ(archive.GetSchema(TestNail::Class()), 2);
  archive.ReadClass(TestNail::Class());
  archive.ReadClass(TestScrew::Class());
  EXPECT_EQ(archive.GetSchema(TestNail::Class()), 1);
  EXPECT_EQ(archive.GetSchema(TestScrew::Class()), 3);
}

TEST(Archive, ObjectsReferToClassRecordsAtTheHead) {
  TestNail nail;
  Stream stream;
  CArchive archive(stream);
  archive.WriteClassRecord("OldNail", 7);  // not a class of this program
  archive.WriteClassRecord("TestNail", 2);
  archive.WriteClassRecord("OldNail", 7);
  archive.WriteObject(&nail);
  EXPECT_EQ(stream, Join({NewClass(7, "OldNail"), NewClass(2, "TestNail"), {1, 0x80, 2, 0x80, 0, 0, 0, 0}}));

  CArchive loading{std::span<const uint8_t>(stream)};
  for (const auto& [name, schema] : {std::pair("OldNail", 7), {"TestNail", 2}, {"OldNail", 7}}) {
    const CArchive::ClassRecord record = loading.ReadClassRecord();
    EXPECT_EQ(record.name, name);
    EXPECT_EQ(record.schema, schema);
  }
  std::unique_ptr<CObject> owner;
  EXPECT_NE(dynamic_cast<TestNail*>(loading.ReadObject(TestNail::Class(), owner)), nullptr);

  const Stream noClass{0, 0};
  CArchive damaged{std::span<const uint8_t>(noClass)};
  EXPECT_THROW(damaged.ReadClassRecord(), ArchiveError);
}

TEST(Archive, SeveralFollowOneAnotherInOneFile) {
  TestNail nail;
  Stream stream{0x51};
  for (int i = 0; i < 2; ++i) CArchive(stream).WriteObject(&nail);
  const Stream one = Join({NewClass(2, "TestNail"), {0, 0, 0, 0}});
  EXPECT_EQ(stream, Join({{0x51}, one, one}));

  std::span<const uint8_t> rest = std::span<const uint8_t>(stream).subspan(1);
  for (int i = 0; i < 2; ++i) {
    CArchive archive(rest);
    std::unique_ptr<CObject> owner;
    EXPECT_NE(archive.ReadObject(TestNail::Class(), owner), nullptr);
    rest = rest.subspan(archive.GetPosition());
  }
  EXPECT_TRUE(rest.empty());
}

TEST(Archive, BrokenStreamsEndInAnError) {
  using Cause = ArchiveError::Cause;
  Stream deep = NewClass(2, "TestNail");
  for (int i = 0; i < 100000; ++i) deep.insert(deep.end(), {1, 0, 1, 0x80});
  const struct {
    const char* what;
    Cause cause;
    Stream stream;
  } cases[] = {
      {"nothing", Cause::EndOfFile, {}},
      {"half a tag", Cause::EndOfFile, {0xFF}},
      {"class without schema", Cause::EndOfFile, {0xFF, 0xFF, 1}},
      {"class name cut short", Cause::EndOfFile, {0xFF, 0xFF, 2, 0, 0xFF, 0xFF, 'T'}},
      {"body cut short", Cause::EndOfFile, Join({NewClass(2, "TestNail"), {1}})},
      {"unknown class", Cause::BadClass, NewClass(1, "TestBolt")},
      {"class of another kind", Cause::BadClass, NewClass(0, "CObject")},
      {"class without objects", Cause::BadClass, NewClass(1, "TestKindOnly")},
      {"newer schema", Cause::BadSchema, NewClass(3, "TestNail")},
      {"unknown object", Cause::BadIndex, {7, 0}},
      {"unknown class number", Cause::BadIndex, {7, 0x80}},
      {"class number 0", Cause::BadIndex, {0, 0x80}},
      {"class taken for an object", Cause::BadIndex, Join({NewClass(2, "TestNail"), {1, 0, 1, 0}})},
      {"object taken for a class", Cause::BadIndex, Join({NewClass(2, "TestNail"), {1, 0, 2, 0x80}})},
      {"short number in the long form", Cause::BadIndex, {0xFF, 0x7F, 1, 0, 0, 0}},
      {"long number cut short", Cause::EndOfFile, {0xFF, 0x7F, 1, 0}},
      {"objects within objects without end", Cause::BadValue, deep},
  };
  for (const auto& broken : cases) {
    CArchive archive{std::span<const uint8_t>(broken.stream)};
    std::unique_ptr<CObject> owner;
    try {
      archive.ReadObject(TestNail::Class(), owner);
      ADD_FAILURE() << broken.what << " was read";
    } catch (const ArchiveError& error) {
      EXPECT_EQ(error.cause, broken.cause) << broken.what << ": " << error.what();
    }
  }
}

TEST(Archive, LengthsAreCheckedBeforeMemoryIsReserved) {
  const Stream texts[] = {{5, 'a'},
                          {0xFF},
                          {0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 'a'},
                          {0xFF, 0xFE, 0xFF, 2, 'a', 0},
                          {0xFF, 0xFE, 0xFF, 0xFF, 0xFE, 0xFF, 1, 0}};
  for (const Stream& stream : texts) {
    std::string text;
    EXPECT_THROW(CArchive(std::span<const uint8_t>(stream)) & text, ArchiveError);
  }
  const Stream count{0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0x7F, 1, 2, 3, 4};
  std::vector<double> numbers;
  EXPECT_THROW(CArchive(std::span<const uint8_t>(count)) & numbers, ArchiveError);
  EXPECT_EQ(numbers.capacity(), 0u);
}

TEST(Archive, NumbersThatDoNotFitTheirFieldAreRefused) {
  Stream stream;
  CArchive archive(stream);
  int value = 70000;
  EXPECT_THROW(archive.As<int16_t>(value), ArchiveError);
  value = -2;
  archive.As<int16_t>(value);
  bool flag = true;
  archive& flag;
  EXPECT_EQ(stream, (Stream{0xFE, 0xFF, 1, 0, 0, 0}));
}

namespace {
struct TestRecord {
  float depth = 0;
  int count = 0;
  std::string name;
  bool shown = false;
  template <class Self, class Visit>
  static void Fields(Self& self, Visit&& field) {
    field("Depth", self.depth);
    field("Count", self.count, As(Stored::Word));
    field("Name", self.name, Since(2));
    field("Shown", self.shown, NotStored | NotCompared);
  }
};
}  // namespace

TEST(Fields, AreStoredAndCompared) {
  TestRecord record{1.0f, 3, "a", true};
  Stream stream;
  CArchive storing(stream);
  ArchiveFields(storing, record, 2);
  EXPECT_EQ(stream, (Stream{0, 0, 0x80, 0x3F, 3, 0, 1, 'a'}));
  TestRecord loaded;
  CArchive loading{std::span<const uint8_t>(stream)};
  ArchiveFields(loading, loaded, 1);
  EXPECT_EQ(loading.GetRemaining(), 2u);
  EXPECT_FALSE(EqualFields(record, loaded));
  loaded.name = "a";
  EXPECT_TRUE(EqualFields(record, loaded));
}
