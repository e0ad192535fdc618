#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/core/File.h"
#include "platform/data/Desktop.h"
#include "tests/platform/core/TestFolder.h"

namespace {

// Replaces xdg-open by a script that writes its arguments to a file, one per line. The script renames the file at the
// end, so that the test only reads complete files.
struct FakeOpener {
  TestFolder folder;
  std::string oldPath = getenv("PATH");
  FakeOpener() {
    SaveTextFile(folder / "xdg-open", "#!/bin/sh\nfor a in \"$@\"; do echo \"$a\" >> '" + folder / "part" +
                                          "'; done\nmv '" + folder / "part" + "' '" + folder / "arguments" + "'\n");
    chmod((folder / "xdg-open").c_str(), 0755);
    setenv("PATH", (folder.path + ":" + oldPath).c_str(), 1);
  }
  ~FakeOpener() { setenv("PATH", oldPath.c_str(), 1); }
  std::string WaitForArguments() const {
    for (int i = 0; i < 500 && !FileExists(folder / "arguments"); ++i) usleep(10000);
    return FileExists(folder / "arguments") ? ReadTextFile(folder / "arguments") : "nothing was started";
  }
};

}  // namespace

TEST(Desktop, OpensFilesWithUnusualNames) {
  const FakeOpener opener;
  const std::string odd = opener.folder / "-x $(touch hacked) 'a' \"b\"; c.pdf";
  SaveTextFile(odd, "");
  EXPECT_EQ(OpenDocument(odd), "");
  EXPECT_EQ(opener.WaitForArguments(), odd + "\n");
}

TEST(Desktop, ReportsWhatCannotBeStarted) {
  const FakeOpener opener;
  EXPECT_NE(OpenDocument(opener.folder / "none.pdf"), "");
  EXPECT_NE(OpenAddress("file:///etc/passwd"), "");
  EXPECT_NE(OpenAddress("--help"), "");
  EXPECT_NE(StartProgram(opener.folder / "none", {}), "");
  EXPECT_EQ(OpenAddress("https://example.org/?a=1&b=2"), "");
  EXPECT_EQ(opener.WaitForArguments(), "https://example.org/?a=1&b=2\n");
}

TEST(Desktop, ReportsIfNoProgramOpensAFile) {
  const FakeOpener opener;
  const std::string script = opener.folder / "xdg-open";
  SaveTextFile(script, "#!/bin/sh\nexit 3\n");
  chmod(script.c_str(), 0755);
  EXPECT_EQ(OpenDocument(script), "No program was found that opens " + script);
  EXPECT_EQ(OpenAddress("https://example.org"), "No program was found that opens https://example.org");
}
