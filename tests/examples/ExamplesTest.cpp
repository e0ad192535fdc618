// Every file of examples/ opens in its program without a question, and its design passes.
#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "connection/app/shell/CKrovelApp.h"
#include "connection/app/views/CKrovelDoc.h"
#include "memberapp/files/HiddenRun.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/ui/driver/Driver.h"
#include "tests/platform/core/TestFolder.h"

namespace {

void DesignRequest(const std::string& path, REGION region) {
  const std::string answer = path + ".answer";
  testing::internal::CaptureStdout();
  EXPECT_EQ(RunHidden({"-x", path, answer}, {region}), ExitCode::Passes);
  testing::internal::GetCapturedStdout();
  EXPECT_TRUE(FileExists(answer));
}

template <class Document>
Document* Open(OXRWinApp& app, const std::string& path) {
  app.startOptions.interactive = false;
  if (!app.Start({path})) return nullptr;
  Driver(*app.GetMainWnd()).Settle();
  auto* document = dynamic_cast<Document*>(app.FindDocumentByPath(path));
  EXPECT_TRUE(document && !document->IsModified());
  return document;
}

void DesignMember(const std::string& path, REGION region) {
  WSApp app(SuiteBuild{region});
  const auto* document = Open<WSMemberDoc>(app, path);
  ASSERT_TRUE(document);
  Driver(*app.GetMainWnd()).Press("Ctrl+R");
  EXPECT_EQ(document->GetResults().kind, RunKind::Check);
  EXPECT_TRUE(document->GetResults().Passed());
}

void DesignBuilding(const std::string& path, REGION region) {
  WSApp app(SuiteBuild{region});
  const auto* document = Open<WSConceptDoc>(app, path);
  ASSERT_TRUE(document);
  Driver(*app.GetMainWnd()).Press("Ctrl+R");
  EXPECT_FALSE(document->GetResults().members.empty());
  for (const ConceptMemberResult& member : document->GetResults().members) EXPECT_TRUE(member.passed);
}

void DesignConnection(const std::string& path, REGION region) {
  CKrovelApp app(SuiteBuild{region});
  auto* document = Open<CKrovelDoc>(app, path);
  ASSERT_TRUE(document);
  EXPECT_TRUE(document->GetDesign().IsAdequate());
}

const struct {
  const char* name;
  void (*design)(const std::string& path, REGION region);
} Examples[] = {
    {"membrix/beam-usa.xml", DesignRequest},
    {"membrix/beam-canada.xml", DesignRequest},
    {"membrix/column-usa.xml", DesignRequest},
    {"membrix/column-canada.xml", DesignRequest},
    {"membrix/girder-usa.qzbu", DesignMember},
    {"membrix/girder-canada.qzbc", DesignMember},
    {"membrix/post-usa.qzcu", DesignMember},
    {"membrix/post-canada.qzcc", DesignMember},
    {"membrix/concept-usa.qzau", DesignBuilding},
    {"membrix/concept-canada.qzac", DesignBuilding},
    {"bindero/bolted-hanger-usa.con", DesignConnection},
    {"bindero/riveted-hanger-canada.des", DesignConnection},
};

TEST(Example, EachOpensAndPasses) {
  for (const auto& [name, design] : Examples) {
    SCOPED_TRACE(name);
    const TestFolder folder;  // for a copy: results are written beside the file
    const REGION region = GetFileTitle(name).ends_with("-usa") ? REGION::USA : REGION::Canada;
    const RegionScope scope(region);
    const ScriptedUser user;
    setenv("SUITE_DATA", folder.path.c_str(), 1);
    const std::string copy = folder / GetFileName(name);
    SaveFile(copy, ReadFile(JoinPath(SOURCE_DIR, "examples", name)));
    design(copy, region);
    unsetenv("SUITE_DATA");
    for (const UserQuestion& question : user.asked) ADD_FAILURE() << question.text;
  }
}

TEST(Example, NoneIsLeftOut) {
  for (const std::string program : {"membrix", "bindero"})
    for (const char* pattern : {"*-usa.xml", "*-canada.xml", "*.qz*", "*.con", "*.des"})
      for (const std::string& path : ListFiles(JoinPath(SOURCE_DIR, "examples", program), pattern)) {
        const std::string name = JoinPath(program, GetFileName(path));
        EXPECT_TRUE(std::ranges::any_of(Examples, [&](const auto& row) { return row.name == name; })) << name;
      }
}

}  // namespace
