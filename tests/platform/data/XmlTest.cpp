#include <gtest/gtest.h>

#include "platform/core/File.h"
#include "platform/core/Text.h"
#include "platform/data/Xml.h"
#include "tests/platform/core/TestFolder.h"

TEST(Xml, FindsElementsByPathAndAttributesWithoutRegardToCase) {
  XmlDocument document;
  ASSERT_TRUE(document.LoadText(
      "<T><!-- c --><Command>text<Field Name='Mode' VALUE='a&amp;b' value='2'/><Load/></Command><Command/></T>"));
  const auto fields = document.Select("//Command[1]/*");
  ASSERT_TRUE(fields);
  ASSERT_EQ(fields->size(), 2u);
  const XmlNode field = fields->front();
  EXPECT_EQ(field.FindAttribute("NAME"), "Mode");
  EXPECT_EQ(field.FindAttribute("vAlUe"), "a&b");
  EXPECT_EQ(field.FindAttribute("none"), std::nullopt);
  EXPECT_EQ(field.GetAttributes().size(), 3u);
  EXPECT_EQ(field.GetParent().GetParent(), document.GetRoot());
  EXPECT_EQ(document.Select("//None")->size(), 0u);
  EXPECT_FALSE(document.Select("//[["));
  EXPECT_EQ(XmlNode().FindAttribute("a"), std::nullopt);
}

TEST(Xml, WritesWhatItCanReadAgain) {
  const TestFolder folder;
  XmlDocument document;
  XmlNode root = document.CreateRoot("Old");
  root = document.CreateRoot("TransferData");
  XmlNode field = root.AppendChild("Field");
  field.SetAttribute("name", "<\"é\" & \x01more>");
  field.SetText("1 < 2 && é");
  root.AppendChild("Gone").Remove();
  document.Save(folder / "a.xml");

  XmlDocument loaded;
  ASSERT_TRUE(loaded.Load(folder / "a.xml")) << loaded.GetReason();
  ASSERT_EQ(loaded.GetRoot().GetChildren().size(), 1u);
  EXPECT_EQ(loaded.GetRoot().GetChildren()[0].FindAttribute("name"), "<\"é\" & more>");
  EXPECT_NE(loaded.GetRoot().GetText().find("1 < 2 && é"), std::string::npos);
}

TEST(Xml, WritesNothingThatMakesTheFileUnreadable) {
  for (const char* text : {"\x01", "d\xE9j\xE0", "\xEF\xBF\xBF", "\xED\xA0\x80", "\xE0\x80\x80", "\xF4\x90\x80\x80"}) {
    XmlDocument written, read;
    written.CreateRoot("A").SetText(text);
    written.GetRoot().SetAttribute("b", text);
    EXPECT_TRUE(read.LoadText(written.ToText())) << written.ToText() << read.GetReason();
  }
}

TEST(Xml, RefusesInvalidFilesWithAReason) {
  const TestFolder folder;
  SaveTextFile(folder / "secret.txt", "secret");
  const std::string outside = "<!DOCTYPE a [<!ENTITY x SYSTEM 'file://" + folder / "secret.txt" + "'>]><a>&x;</a>";
  for (const std::string& text : {std::string("<a><b></a>"), std::string(), std::string("text"), outside,
                                  std::string("<!DOCTYPE a><a/>"), std::string("<a>&x;</a>")}) {
    XmlDocument document;
    EXPECT_FALSE(document.LoadText(text)) << text;
    EXPECT_NE(document.GetReason(), "") << text;
    EXPECT_FALSE(document.GetRoot());
    EXPECT_EQ(document.Select("//a")->size(), 0u);
  }
  XmlDocument document;
  EXPECT_FALSE(document.Load(folder / "none.xml"));
  EXPECT_NE(document.GetReason().find("none.xml"), std::string::npos);
}

// A file with 30000 attributes took seconds to read, and larger ones would take hours. The reader has to
// count the attributes in any text encoding.
TEST(Xml, RefusesWhatWouldTakeTooLong) {
  const auto withAttributes = [](int count) {
    std::string text = "<a";
    for (int i = 0; i < count; ++i) text += Format(" b%d='>=\"'", i);
    return text + "><!-- <c d='' --><![CDATA[<c d='']]></a>";
  };
  const auto inUtf16 = [](const std::string& text) {
    std::string wide = "\xFF\xFE";
    for (const char c : text) wide += {c, '\0'};
    return wide;
  };
  std::string spaces = "<a";
  for (int i = 0; i < 201; ++i) spaces += Format("><b xmlns:n%d='u'/", i);
  const struct {
    std::string text, limit;
  } cases[] = {{withAttributes(200), ""},
               {withAttributes(201), "200"},
               {inUtf16(withAttributes(200)), ""},
               {inUtf16(withAttributes(201)), "200"},
               {spaces + "></a>", "200"},
               {"<?xml version='1.0' encoding='UTF-7'?>+ADw-a b+AD0AIg-1+ACIAPg-+ADw-/a+AD4-", ""},
               {"<?xml version='1.0' encoding='ISO-8859-1'?><a b='\xE9'/>", ""},
               {"<?xml version='1.0' encoding='no such'?><a/>", "encoding"},
               {"<a>" + std::string(8 << 20, ' ') + "</a>", "8 MB"}};
  for (const auto& [text, limit] : cases) {
    XmlDocument document;
    EXPECT_EQ(document.LoadText(text), limit.empty()) << text.substr(0, 60) << document.GetReason();
    EXPECT_NE(document.GetReason().find(limit), std::string::npos) << document.GetReason();
  }
}

TEST(Xml, StyleSheetsChangeTheTextAndAccessNoOtherFiles) {
  const TestFolder folder;
  SaveTextFile(folder / "other.xml", "<secret/>");
  const std::string head = "<xsl:stylesheet version='1.0' xmlns:xsl='http://www.w3.org/1999/XSL/Transform'>";
  XmlDocument document, sheet, curious, broken;
  ASSERT_TRUE(document.LoadText("<a><b/></a>"));
  ASSERT_TRUE(sheet.LoadText(head + "<xsl:output indent='yes'/><xsl:template match='a'><c><xsl:copy-of select='b'/></c>"
                                    "</xsl:template></xsl:stylesheet>"));
  EXPECT_EQ(document.Transform(sheet), "<?xml version=\"1.0\"?>\n<c>\n  <b/>\n</c>\n");
  EXPECT_EQ(document.Transform(sheet), "<?xml version=\"1.0\"?>\n<c>\n  <b/>\n</c>\n");
  ASSERT_TRUE(curious.LoadText(head + "<xsl:template match='a'><c><xsl:copy-of select=\"document('" +
                               folder / "other.xml" + "')\"/></c></xsl:template></xsl:stylesheet>"));
  EXPECT_EQ(document.Transform(curious).value_or("").find("secret"), std::string::npos);
  ASSERT_TRUE(broken.LoadText(head + "<xsl:wrong/></xsl:stylesheet>"));
  EXPECT_FALSE(document.Transform(broken));
  EXPECT_NE(broken.GetReason(), "");
}
