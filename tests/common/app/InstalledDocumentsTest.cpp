#include <gtest/gtest.h>

#include "common/app/InstalledDocuments.h"
#include "common/units/RegionScope.h"
#include "platform/core/File.h"
#include "platform/data/Xml.h"
#include "tests/platform/core/TestFolder.h"

namespace {

struct InstalledDocumentsTest : testing::Test {
  TestFolder folder;
  Installation installation{folder.path, folder / "Bindero", false};
  void Write(const std::string& name, const std::string& text) {
    CreateFolders(GetFolder(folder / name));
    SaveTextFile(folder / name, text);
  }
};

}  // namespace

TEST_F(InstalledDocumentsTest, CodePdfsAreFoundByCountryAndEdition) {
  Write("csa/CSA O86 Online.pdf", "");
  Write("TQR/LTRP.pdf", "");
  const RegionScope canada(REGION::Canada);
  EXPECT_EQ(FindCodePdf(installation, false, false), folder / "csa/CSA O86 Online.pdf");
  EXPECT_EQ(FindCodePdf(installation, false, true), "");
  EXPECT_NE(OpenCodePdf(installation, false, true), "");
  const RegionScope usa(REGION::USA);
  EXPECT_EQ(FindCodePdf(installation, true, false), folder / "TQR/LTRP.pdf");
  GetCustomer().suiteFolders = 0;
  EXPECT_EQ(FindCodePdf(installation, true, false), "");
}

TEST_F(InstalledDocumentsTest, XmlIsSavedWithTheFirstStyleSheetThatExists) {
  XmlDocument document;
  document.CreateRoot("Data").AppendChild("Field");
  const std::string path = folder / "out.xml";
  const auto saved = [&] {
    SaveXmlDocument(installation, path, document);
    XmlDocument loaded;
    EXPECT_TRUE(loaded.Load(path)) << loaded.GetReason();
    return loaded.GetRoot().GetName();
  };
  const auto sheet = [](const std::string& body) {
    return "<xsl:stylesheet version='1.0' xmlns:xsl='http://www.w3.org/1999/XSL/Transform'>" + body +
           "</xsl:stylesheet>";
  };
  EXPECT_EQ(saved(), "Data");
  Write("Membrix/OutputFormat.xsl", sheet("<xsl:template match='/'><Last/></xsl:template>"));
  EXPECT_EQ(saved(), "Last");
  Write("OutputFormat.xsl", sheet("<xsl:template match='/'><Root/></xsl:template>"));
  EXPECT_EQ(saved(), "Root");
  Write("Bindero/outputformat.XSL", sheet("<xsl:broken/>"));
  EXPECT_EQ(saved(), "Data");
}
