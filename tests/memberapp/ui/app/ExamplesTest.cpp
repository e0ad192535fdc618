// Tests that every file of examples/membrix opens without a question, and that its design passes.
#include "memberapp/files/HiddenRun.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "platform/core/File.h"
#include "tests/Folders.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

class Examples : public MembrixCountryTest {
 protected:
  void DesignRequest(const std::string& path) {
    app_.reset();
    testing::internal::CaptureStdout();
    EXPECT_EQ(RunHidden({"-x", path, PathOf("answer.xml")}, {region_}), ExitCode::Passes);
    testing::internal::GetCapturedStdout();
  }
  void DesignMember(const std::string& path) {
    Start({path});
    ASSERT_TRUE(app_->FindDocumentByPath(path));
    EXPECT_FALSE(Doc().IsModified());
    Window().Press("Ctrl+R");
    EXPECT_EQ(Doc().GetResults().kind, RunKind::Check);
    EXPECT_TRUE(Doc().GetResults().Passed());
  }
  void DesignBuilding(const std::string& path) {
    Start({path});
    ASSERT_TRUE(WSConceptDoc::Find());
    Window().Press("Ctrl+R");
    const std::vector<ConceptMemberResult>& members = WSConceptDoc::Find()->GetResults().members;
    EXPECT_FALSE(members.empty());
    EXPECT_TRUE(std::ranges::all_of(members, &ConceptMemberResult::passed));
  }

  static constexpr struct {
    const char* pattern;
    void (Examples::*design)(const std::string& path);
  } Kinds[] = {{"*-%s.xml", &Examples::DesignRequest},
               {"*-%s.qzb*", &Examples::DesignMember},
               {"*-%s.qzc*", &Examples::DesignMember},
               {"*-%s.qza*", &Examples::DesignBuilding}};
};
INSTANTIATE_TEST_SUITE_P(Countries, Examples, BothCountries);

TEST_P(Examples, EachOpensAndPasses) {
  for (const auto& [pattern, design] : Kinds) {
    const auto files = ListFiles(SourcePath("examples/membrix"), Format(pattern, IsUSA() ? "usa" : "canada"));
    EXPECT_FALSE(files.empty()) << pattern;
    for (const std::string& file : files) {
      SCOPED_TRACE(file);
      // Opens a copy, since results are written next to the opened file.
      const std::string copy = PathOf(GetFileName(file));
      SaveFile(copy, ReadFile(file));
      (this->*design)(copy);
      // The first run of a new plan names the grade of its lumber.
      for (const UserQuestion& question : std::exchange(user_.asked, {}))
        if (!question.text.starts_with("SELECT STRUCTURAL")) ADD_FAILURE() << question.text;
    }
  }
}

}  // namespace
