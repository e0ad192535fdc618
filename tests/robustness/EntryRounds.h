#pragma once
// Types into any field of a program, and then uses any other control without leaving the field first. The document, the
// messages and the screen have to be the same as with the Tab key and a pause in between. If the field refuses the
// text, the other control must not do anything. Escape in a main window, and Escape and the close box of a dialog with
// the button "Cancel", have to drop the text. What is typed after the Tab key has to replace the text of the next
// field.
#include <filesystem>
#include <regex>

#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/ui/driver/EntryUser.h"
#include "platform/ui/driver/RandomUser.h"
#include "tests/robustness/ProgramInRounds.h"

template <class App>
class EntryRounds : protected ProgramInRounds<App> {
 public:
  EntryRounds(REGION region, MessageBoxes boxes) : ProgramInRounds<App>(region, boxes) {
    // On a small screen, a dialog may scroll when a control gets the focus, which differs with the Tab key.
    const std::string screen = fresh_ + ".screen";
    SaveTextFile(screen, R"({"screens": [{"name": "large", "x": 0, "y": 0, "width": 1920, "height": 1080,
      "logicalDpi": 96, "logicalBaseDpi": 96, "dpr": 1}]})");
    setenv("QT_QPA_PLATFORM", ("offscreen:configfile=" + screen).c_str(), 1);
    this->StartAfresh();
    CopyAfresh(getenv("SUITE_DATA"), fresh_);
  }
  virtual ~EntryRounds() = default;

 protected:
  // Compares entries in copies of these files, until one has another result.
  void CompareEntries(Round& round, const std::vector<std::string>& files) {
    const int entries = round.number == 0 ? 3 : 30;  // the usual test run has only the first round
    CopyAfresh(fresh_, getenv("SUITE_DATA"));        // the last round may have changed it
    const auto work = [&](int) {
      for (const std::string& file : files) {
        const std::string copy = JoinPath(round.folder, GetFileName(file));
        SaveFile(copy, ReadFile(file));
        OpenCopy(copy);
      }
      Comparison(*this->app, round).Run(entries);
      return 0;
    };
    EndHelperThreads();
    if (RunTogether(1, work).front() != 0) ReportFault("crash");
  }
  virtual void OpenCopy(const std::string& path) { this->Open(path); }

 private:
  const std::string fresh_ = std::string(getenv("SUITE_DATA")) + "-fresh";

  struct HearingUser : AgreeingUser {
    Answer Ask(const UserQuestion& question) override {
      heard += "told: " + question.text + "\n";
      return AgreeingUser::Ask(question);
    }
    std::string heard;
  };

  class Comparison {
   public:
    Comparison(App& app, Round& round) : app_(app), folder_(round.folder), seed_(round.random()) {
      for (const std::string& file : ListFiles(folder_, "*")) files_.push_back(GetFileName(file));
      CreateFolders(PathOf("kept"));
      for (const std::string& file : files_) std::filesystem::create_hard_link(PathOf(file), PathOf("kept/" + file));
      CopyAfresh(getenv("SUITE_DATA"), PathOf("data"));
    }

    void Run(int entries) {
      const EntryUser user{.seed = seed_,
                           .entries = entries,
                           .tell =
                               [this](const std::string& event) {
                                 steps_ += "  " + event + "\n";
                                 TellStep(event);
                               },
                           .copy = [this] { return Compare(); }};
      if (const std::optional<EntryUser::Result> result = user.Work()) Store(*result);
    }

   private:
    enum ExitCode : int { Taken, Refused, Unused, InDrawing };

    std::string PathOf(const std::string& name) const { return JoinPath(folder_, name); }

    // Makes the next copy of the process find the files as they were opened, also if the last copy has saved them.
    void RestoreFiles() const {
      for (const std::string& file : ListFiles(folder_, "*")) std::filesystem::remove(file);
      for (const std::string& file : files_) std::filesystem::create_hard_link(PathOf("kept/" + file), PathOf(file));
      CopyAfresh(PathOf("data"), getenv("SUITE_DATA"));
    }

    std::optional<EntryEnd> Compare() {
      std::string results[3], steps;
      std::optional<int> code;
      const auto run = [&](EntryEnd end) {
        end_ = end;
        code = RunCopy();
        if (!code) return false;
        results[int(end)] = FileExists(PathOf("result")) ? ReadTextFile(PathOf("result")) : "";
        if (results[int(end)].empty() && *code >= 0) code = Unused;  // no answer has closed a dialog
        return true;
      };
      if (!run(EntryEnd::NextControl)) return end_;
      if (*code < 0) return Fail("crash");
      if (*code == Unused) return {};
      const bool inDrawing = *code == InDrawing;
      steps = ReadTextFile(PathOf("steps"));
      if (!run(EntryEnd::TabKey)) return end_;
      if (*code < 0) return Fail("crash");
      if (*code == Unused) return {};
      const std::string &direct = results[int(EntryEnd::NextControl)], &wanted = results[int(EntryEnd::TabKey)];
      const bool refused = *code == Refused;
      if (refused) CountOutcome("refused entries");
      if (direct == wanted) return {};
      // A click in a drawing may only finish the entry.
      if (inDrawing && !run(EntryEnd::EntryOnly)) return end_;
      if (inDrawing && direct == results[int(EntryEnd::EntryOnly)]) return {};
      // Some results depend on the time.
      for (const EntryEnd end : {EntryEnd::NextControl, EntryEnd::TabKey}) {
        const std::string before = results[int(end)];
        if (!run(end)) return end_;
        if (results[int(end)] != before) return CountOutcome("unsteady results"), std::nullopt;
      }
      SaveTextFile(PathOf("now"), direct);
      SaveTextFile(PathOf("wanted"), wanted);
      return Fail(
          Format("another result than with Tab%s\n%s", refused ? ", and refused" : "", FindDifference(direct, wanted)) +
          steps);
    }
    std::optional<int> RunCopy() const {
      RestoreFiles();
      return GoOnInCopy();
    }
    [[noreturn]] std::optional<EntryEnd> Fail(const std::string& fault) const {
      ReportFault(fault);
      _exit(0);
    }

    // Stores what the copy of the process has found, and ends it.
    [[noreturn]] void Store(const EntryUser::Result& result) const {
      if (result.isCovered) _exit(Unused);
      for (int pair = 0; pair < result.pairs && end_ == EntryEnd::NextControl; ++pair) CountOutcome("pairs");
      if (end_ == EntryEnd::NextControl && result.pairs == 0) _exit(Unused);
      std::string documents;
      for (const std::string& file : files_) documents += Describe("file " + file, PathOf(file));
      for (CDocument* document : app_.CollectDocuments()) {
        const std::vector<std::string>& extensions = document->GetDocTemplate()->kind.extensions;
        const std::string path = PathOf("end" + (extensions.empty() ? "" : extensions.front()));
        if (!document->OnSaveDocument(path)) continue;
        documents += Describe("document " + document->GetTitle(), path);
      }
      static const std::regex time("[0-9]+:[0-9]{2}:[0-9]{2}");
      SaveTextFile(PathOf("result"), std::regex_replace(hearing_.heard + result.screen + documents, time, "(time)"));
      SaveTextFile(PathOf("steps"), steps_);
      fflush(nullptr);
      _exit(end_ == EntryEnd::NextControl && result.isInDrawing ? InDrawing : result.refused ? Refused : Taken);
    }

    static std::string Describe(const std::string& name, const std::string& path) {
      const std::vector<uint8_t> saved = FileExists(path) ? ReadFile(path) : std::vector<uint8_t>();
      static const std::regex id("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}");  // a new plan gets a random one
      const std::string content = std::regex_replace(std::string(saved.begin(), saved.end()), id, "");
      return Format("%s: %zu\n", name, std::hash<std::string>()(content));
    }

    // Returns the first lines that differ; empty if the texts are the same.
    static std::string FindDifference(const std::string& direct, const std::string& wanted) {
      constexpr int MostLines = 8;
      const std::vector<std::string> now = Split(direct, '\n'), then = Split(wanted, '\n');
      std::string difference;
      int found = 0;
      for (size_t line = 0; line < std::max(now.size(), then.size()) && found < MostLines; ++line) {
        const std::string one = line < now.size() ? now[line] : "", other = line < then.size() ? then[line] : "";
        if (one == other) continue;
        difference += Format("  now:    %s\n  wanted: %s\n", one, other);
        ++found;
      }
      return difference;
    }

    App& app_;
    const std::string folder_;
    const uint32_t seed_;
    std::vector<std::string> files_;
    std::string steps_;
    EntryEnd end_ = EntryEnd::NextControl;
    HearingUser hearing_;
  };
};
