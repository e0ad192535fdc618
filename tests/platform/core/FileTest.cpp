#include <grp.h>
#include <gtest/gtest.h>
#include <pwd.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <thread>

#include "platform/core/AskUser.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Module.h"
#include "platform/core/StringTable.h"
#include "tests/ExpectedDefects.h"
#include "tests/Folders.h"
#include "tests/platform/core/TestFolder.h"

namespace fs = std::filesystem;

TEST(Path, TakesBothSeparatorsAndCutsExtensionsInTheFileNameOnly) {
  EXPECT_EQ(JoinPath("C:\\data\\", "\\Floors.qss"), "C:/data/Floors.qss");
  EXPECT_EQ(JoinPath("", "/a"), "/a");
  EXPECT_EQ(JoinPath("/", "a", "b\\c"), "/a/b/c");
  const struct {
    const char *path, *folder, *name, *title, *extension;
  } cases[] = {
      {"a/b.c/beam", "a/b.c", "beam", "beam", ""},
      {"a\\b.c\\beam.1.qzb", "a/b.c", "beam.1.qzb", "beam.1", ".qzb"},
      {"/beam.", "/", "beam.", "beam", "."},
      {".hidden", "", ".hidden", ".hidden", ""},
      {"", "", "", "", ""},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(GetFolder(c.path), c.folder) << c.path;
    EXPECT_EQ(GetFileName(c.path), c.name) << c.path;
    EXPECT_EQ(GetFileTitle(c.path), c.title) << c.path;
    EXPECT_EQ(GetExtension(c.path), c.extension) << c.path;
  }
  EXPECT_EQ(WithExtension("a.b/beam", ".rlt"), "a.b/beam.rlt");
  EXPECT_TRUE(MatchesPattern("Lumber.OXB", "*.ox*"));
  EXPECT_TRUE(MatchesPattern("a.b.ox", "*b?ox"));
  EXPECT_FALSE(MatchesPattern("lumber.ob", "*.ox*"));
}

TEST(Path, FindsFilesWhateverTheirCase) {
  const TestFolder folder;
  fs::create_directories(folder / "Data/Sub.ox");
  SaveTextFile(folder / "Data/Membrix.ini", "a");
  const std::string found = folder / "Data/Membrix.ini";
  EXPECT_EQ(FindPath(folder / "DATA\\MEMBRIX.INI"), found);
  EXPECT_EQ(FindPath(folder / "data/other.ini"), "");
  EXPECT_EQ(PathForWriting(folder / "data/MEMBRIX.ini"), found);
  EXPECT_EQ(PathForWriting(folder / "data/New.ini"), folder / "Data/New.ini");
  SaveTextFile(folder / "Data/b.oxB", "");
  SaveTextFile(folder / "Data/a.OXC", "");
  EXPECT_EQ(ListFiles(folder / "data", "*.ox*"), (std::vector{folder / "Data/a.OXC", folder / "Data/b.oxB"}));
}

TEST(File, SavingLeavesTheOldFileWholeWhenAnythingFails) {
  const TestFolder folder;
  const std::string path = folder / "beam.qzb";
  SaveTextFile(path, "old");
  chmod(path.c_str(), 0664);
  const uint8_t content[] = {'n', 'e', 'w'};
  EXPECT_THROW(SaveFile(path, content,
                        [](const std::string& written) {
                          EXPECT_EQ(ReadTextFile(written), "new");
                          throw FileError(FileError::Cause::Foreign, written, "damaged");
                        }),
               FileError);
  EXPECT_EQ(ReadTextFile(path), "old");
  EXPECT_EQ(ListFiles(folder.path).size(), 1u);

  fs::create_symlink("beam.qzb", folder / "link.qzb");
  SaveFile(folder / "link.qzb", content);
  EXPECT_TRUE(fs::is_symlink(folder / "link.qzb"));
  EXPECT_EQ(ReadTextFile(path), "new");
  EXPECT_EQ(fs::status(path).permissions(), fs::perms(0664));

  chmod(path.c_str(), 0444);
  try {
    SaveTextFile(path, "changed");
    ADD_FAILURE() << "a read-only file was replaced";
  } catch (const FileError& error) {
    EXPECT_EQ(error.cause, FileError::Cause::AccessDenied);
  }
  EXPECT_EQ(ReadTextFile(path), "new");
}

// --- Tests with folders that other users can write to ---

namespace {

mode_t ModeOf(const std::string& path) {
  struct stat state {};
  return stat(path.c_str(), &state) == 0 ? state.st_mode & 0777 : 0;
}

constexpr uid_t Ada = 40001, Ben = 40002;
// Runs `work` in a process of an ordinary user with this user and group number. Returns false if that isn't possible,
// because only root can change to another user.
bool RunAs(uid_t user, const std::function<void()>& work) {
  if (geteuid() != 0) return false;
  const pid_t child = fork();
  if (child == 0) {
    const bool ready =
        setgroups(0, nullptr) == 0 && setresgid(user, user, user) == 0 && setresuid(user, user, user) == 0;
    try {
      if (ready) work();
    } catch (const std::exception& error) {
      fprintf(stderr, "%s\n", error.what());
      _exit(1);
    }
    _exit(ready ? 0 : 2);
  }
  int status = 0;
  waitpid(child, &status, 0);
  EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << "user " << user;
  return true;
}

}  // namespace

TEST(SharedFolder, ALinkSwappedInWhileSavingChangesNoOtherFile) {
  const TestFolder folder, home;
  const std::string document = folder / "house.qswu", secret = home / "secret";
  SaveTextFile(secret, "private");
  chmod(secret.c_str(), 0600);
  SaveTextFile(document, "old");
  chmod(document.c_str(), 0666);
  ScriptedUser user;

  std::atomic<bool> done = false;
  std::thread colleague([&] {
    while (!done)
      for (const fs::directory_entry& entry : fs::directory_iterator(folder.path)) {
        std::error_code gone;
        if (entry.path().extension() != ".new") continue;
        fs::remove(entry.path(), gone);
        fs::create_symlink(secret, entry.path(), gone);
      }
  });
  const std::string large(1 << 20, 'x');  // large, so that writing takes some time
  for (int round = 0; round < 20; ++round) try {
      SaveTextFile(document, large);
      // Saving may fail, because the other thread keeps replacing the file, as a colleague might. The program then
      // reports this, and the document stays modified.
    } catch (const FileError&) {
    }
  done = true;
  colleague.join();
  EXPECT_EQ(ModeOf(secret), 0600u);
  EXPECT_TRUE(ReadTextFile(secret) == "private");
}

TEST(SharedFolder, ADocumentIsWrittenAgainWhereALinkWasSwappedIn) {
  const TestFolder folder;
  const std::string document = folder / "house.qswu", other = folder / "other";
  SaveTextFile(other, "other");
  ScriptedUser user;
  const uint8_t content[] = {'n', 'e', 'w'};
  int swaps = 1;
  const auto swap = [&](const std::string& written) {
    if (swaps-- <= 0) return;
    fs::remove(written);
    fs::create_symlink(other, written);
  };
  SaveFile(document, content, swap);
  EXPECT_FALSE(fs::is_symlink(document));
  EXPECT_EQ(ReadTextFile(document) + ReadTextFile(other), "newother");
  ASSERT_EQ(user.asked.size(), 1u);
  EXPECT_NE(user.asked[0].text.find(document), std::string::npos);

  swaps = 2;
  EXPECT_THROW(SaveFile(document, content, swap), FileError);
  EXPECT_FALSE(fs::is_symlink(document));
  EXPECT_EQ(ReadTextFile(other), "other");
}

// A colleague replaces an open document by a link, or makes its link point to another file.
TEST(SharedFolder, ADocumentIsNotWrittenThroughANewLink) {
  const TestFolder folder;
  const std::string document = folder / "house.qswu", letter = folder / "letter", known = folder / "known";
  const auto link = [&](const std::string& target) {
    fs::remove(document);
    fs::create_symlink(target, document);
  };
  const auto save = [&](const FileStamp& stamp, Answer answer) {
    ScriptedUser user{answer};
    const bool may = MayReplaceFile(document, stamp);
    const KnownPlace place(document, stamp);
    if (may) SaveTextFile(document, "new");
    return user.asked.empty() ? "" : user.asked[0].text;
  };
  SaveTextFile(letter, "private");
  SaveTextFile(known, "old");
  SaveTextFile(document, "old");
  const FileStamp asFile = GetFileStamp(document);
  link(known);
  const FileStamp asLink = GetFileStamp(document);
  EXPECT_EQ(save(asLink, Answer::No), "");
  EXPECT_EQ(ReadTextFile(known), "new");  // the target of the link that the user has opened
  EXPECT_TRUE(fs::is_symlink(document));

  for (const std::string& target : {letter, folder / "nowhere"})
    for (const FileStamp& stamp : {asFile, asLink}) {
      link(target);
      EXPECT_NE(save(stamp, Answer::No).find(target), std::string::npos);
      EXPECT_TRUE(fs::is_symlink(document));
      save(stamp, Answer::Yes);
      EXPECT_FALSE(fs::is_symlink(document));
      EXPECT_EQ(ReadTextFile(document) + ReadTextFile(letter), "newprivate");
      EXPECT_FALSE(FileExists(folder / "nowhere"));
    }

  // The link leads to a missing file. A user who saves under the name of the link
  // sees no file there, so the link is replaced.
  link(folder / "nowhere");
  SaveTextFile(document, "new");
  EXPECT_FALSE(fs::is_symlink(document));
}

TEST(SharedFolder, AReplacedFileIsAccessibleToNobodyElse) {
  const TestFolder folder;
  const std::string shared = folder / "shared", foreign = folder / "foreign";
  SaveTextFile(shared, "old");
  chmod(shared.c_str(), 0664);
  const mode_t before = umask(077);
  SaveTextFile(shared, "new");
  SaveTextFile(folder / "own", "");
  umask(before);
  EXPECT_EQ(ModeOf(shared), 0664u);  // the access rights are kept, whatever the umask is
  EXPECT_EQ(ModeOf(folder / "own"), 0600u);

  // The user's own group must not get access to a file that was readable for another group.
  SaveTextFile(foreign, "old");
  chmod(folder.path.c_str(), 0777);
  chmod(foreign.c_str(), 0640);
  if (chown(foreign.c_str(), Ada, Ben) != 0) GTEST_SKIP() << "Only root can give a file to another group.";
  RunAs(Ada, [&] { SaveTextFile(foreign, "new"); });
  EXPECT_EQ(ReadTextFile(foreign), "new");
  EXPECT_EQ(ModeOf(foreign), 0600u);
}

TEST(SharedFolder, AResultReplacesWhateverHasItsName) {
  const TestFolder folder;
  const std::string result = folder / "house.tor", other = folder / "other";
  SaveTextFile(other, "other");
  fs::create_symlink(other, result);
  EXPECT_FALSE(DerivedFileExists(result));
  SaveDerivedFile(result, "results");
  EXPECT_TRUE(DerivedFileExists(result));
  EXPECT_EQ(ReadTextFile(result) + ReadTextFile(other), "resultsother");

  fs::remove(result);
  fs::create_symlink(folder / "nowhere", result);
  RemoveFile(result);
  EXPECT_FALSE(fs::is_symlink(result));
  ASSERT_EQ(mkfifo(result.c_str(), 0666), 0);
  SaveDerivedFile(result, "results");
  EXPECT_EQ(ReadTextFile(result), "results");

  // Only its owner, a colleague, can write to the result file. But everybody can write to the
  // folder, so another user can replace the file.
  chmod(folder.path.c_str(), 0777);
  chmod(result.c_str(), 0644);
  if (chown(result.c_str(), Ada, Ada) != 0) GTEST_SKIP() << "Only root can make a colleague's file.";
  RunAs(Ben, [&] { SaveDerivedFile(result, "newer"); });
  EXPECT_EQ(ReadTextFile(result), "newer");
  EXPECT_EQ(ModeOf(result), 0644u);

  // The result files are write-protected. A colleague's file is replaced by an
  // ordinary one, but the user's own file is kept.
  chmod(result.c_str(), 0444);
  RunAs(Ada, [&] { SaveDerivedFile(result, "newest"); });
  EXPECT_EQ(ReadTextFile(result), "newest");
  EXPECT_NE(ModeOf(result) & 0200u, 0u);
  chmod(result.c_str(), 0444);
  RunAs(Ada, [&] { EXPECT_THROW(SaveDerivedFile(result, "lost"), FileError); });
  EXPECT_EQ(ReadTextFile(result), "newest");
}

TEST(File, OneAboveTheSizeLimitIsNotRead) {
  const TestFolder folder;
  const std::string path = folder / "huge.qzb";
  SaveTextFile(path, "head");
  fs::resize_file(path, 3072 * Megabyte);  // uses no disk space
  try {
    ReadFile(path);
    ADD_FAILURE() << "3 GB were read";
  } catch (const FileError& error) {
    const std::string text = error.what();
    EXPECT_TRUE(text.find(path) != text.npos && text.find("256 MB") != text.npos) << text;
  }
  EXPECT_EQ(ReadFileStart(path, 4), (std::vector<uint8_t>{'h', 'e', 'a', 'd'}));
}

TEST(File, FailuresStateTheirCause) {
  const TestFolder folder;
  const auto cause = [](const auto& action) {
    try {
      action();
    } catch (const FileError& error) {
      return error.cause;
    }
    return FileError::Cause::Foreign;
  };
  EXPECT_EQ(cause([&] { ReadFile(folder / "none"); }), FileError::Cause::NotFound);
  EXPECT_EQ(cause([&] { ReadFile(folder.path); }), FileError::Cause::Other);
  EXPECT_EQ(cause([&] { SaveTextFile(folder / "none/a", "x"); }), FileError::Cause::NotFound);
  EXPECT_EQ(cause([&] { ReadFile("/dev/zero"); }), FileError::Cause::Other);
}

TEST(File, TextIsUtf8OrElseWindows1252) {
  const TestFolder folder;
  const std::string path = folder / "a.txt";
  SaveTextFile(path, "d\xE9j\xE0\r\nvu");
  EXPECT_EQ(ReadTextFile(path), "déjà\nvu");
  SaveTextFile(path,
               "\xEF\xBB\xBF"
               "déjà\n");
  EXPECT_EQ(ReadTextLines(path), std::vector<std::string>{"déjà"});
}

TEST(File, CopyingNeverReplaces) {
  const TestFolder folder;
  SaveTextFile(folder / "a", "new");
  SaveTextFile(folder / "Old.INI", "old");
  EXPECT_FALSE(CopyMissingFile(folder / "a", folder / "old.ini"));
  EXPECT_TRUE(CopyMissingFile(folder / "a", folder / "b"));
  EXPECT_EQ(ReadTextFile(folder / "Old.INI") + ReadTextFile(folder / "b"), "oldnew");
  MoveFile(folder / "b", folder / "OLD.ini");
  EXPECT_EQ(ReadTextFile(folder / "Old.INI"), "new");
  EXPECT_FALSE(FileExists(folder / "b"));
}

TEST(Folders, FollowTheSettingsOfDesktopAndTests) {
  const TestFolder folder;
  setenv("SUITE_DATA", folder.path.c_str(), 1);
  EXPECT_EQ(UserDataRoot(), folder / "user");
  EXPECT_EQ(CommonDataRoot(), folder / "common");
  unsetenv("SUITE_DATA");
  setenv("XDG_DATA_HOME", "/desktop", 1);
  EXPECT_EQ(UserDataRoot(), "/desktop");
  setenv("XDG_DATA_HOME", "relative", 1);
  setenv("HOME", "/home/ada", 1);
  EXPECT_EQ(UserDataRoot(), "/home/ada/.local/share");
  unsetenv("HOME");  // some services start programs without HOME
  const passwd* user = getpwuid(geteuid());
  ASSERT_TRUE(user);
  EXPECT_EQ(UserDataRoot(), JoinPath(user->pw_dir, ".local/share"));
}

TEST(StringTable, ReadsAFolderAndReportsMissingNumbers) {
  const TestFolder folder;
  SaveTextFile(folder / "a.txt", "# texts\n7 One\\ntwo \\\\ \\s\n8\n");
  SaveTextFile(folder / "b.txt", "9  %s  kept\n7 One\\ntwo \\\\ \\s\n");
  StringTable table;
  table.Read(folder.path);
  EXPECT_EQ(table.Get(7), "One\ntwo \\  ");
  ASSERT_NE(table.Find(8), nullptr);
  EXPECT_EQ(*table.Find(8), "");
  EXPECT_EQ(table.Get(9), "%s  kept");
  EXPECT_EQ(table.Find(10), nullptr);
  ExpectedDefects defects;
  EXPECT_EQ(table.Get(10), "");
  EXPECT_EQ(defects.reported.size(), 1u);
  SaveTextFile(folder / "c.txt", "7 Other\n");
  EXPECT_THROW(table.Read(folder.path), SuiteError);
  SaveTextFile(folder / "c.txt", "text\n");
  EXPECT_THROW(table.Read(folder.path), SuiteError);
}

TEST(StringTable, EveryProgramHasTheSharedTextsAndItsOwn) {
  for (const fs::directory_entry& program : fs::directory_iterator(SourcePath("resources"))) {
    EXPECT_NO_THROW(SetProgramStrings(program.path().filename().string())) << program.path();
    EXPECT_EQ(LoadText(11071), "None") << program.path();
  }
  SetProgramStrings("membrix");
}

TEST(Module, CreatesObjectsOrReportsWhyItCannot) {
  const std::string library = BuildPath("lib/libcore_test_module.so");
  Counted<IClassFactory> factory;
  std::string reason;
  EXPECT_EQ(GetClassFactory(BuildPath("lib/none.so"), "{ab}", factory, &reason), ModuleResult::LibraryNotFound);
  EXPECT_NE(reason, "");
  EXPECT_EQ(GetClassFactory(SourcePath("CMakeLists.txt"), "{ab}", factory), ModuleResult::LibraryNotFound);
  EXPECT_EQ(GetClassFactory(BuildPath("lib/libplatform_core.so"), "{ab}", factory), ModuleResult::NoEntryPoint);
  EXPECT_EQ(GetClassFactory(library, "{cd}", factory), ModuleResult::ClassNotKnown);
  EXPECT_FALSE(factory);
  ASSERT_EQ(GetClassFactory(library, "{ab}", factory), ModuleResult::Ok);
  IUnknown* object = nullptr;
  EXPECT_EQ(factory->CreateInstance(nullptr, "other", object), ModuleResult::NoInterface);
  ASSERT_EQ(factory->CreateInstance(nullptr, "greeter", object), ModuleResult::Ok);
  const Counted<IUnknown> owner(object);
  EXPECT_EQ(owner->AddRef(), 2);
  EXPECT_EQ(owner->Release(), 1);
}
