#include "memberapp/document/ResultStore.h"

#include <algorithm>

#include "common/documents/ResultsCsv.h"
#include "common/errors/MError.h"
#include "memberapp/document/DocumentTexts.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/report/ReportRenderers.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"

namespace {

constexpr ResultFile allFiles[] = {ResultFile::DesignReport, ResultFile::CheckReport, ResultFile::Listing,
                                   ResultFile::VibrationLog, ResultFile::DiagramData};

void WriteResult(const RunResults& results, ResultFile file, const std::string& path) {
  // Removes the old file first. If the new one can't be written, nobody then mistakes old results for new ones.
  RemoveFile(path);
  if (!results.IsAvailable(file)) return;
  if (file == ResultFile::DiagramData)
    SaveDiagramFile(path, *results.diagrams);
  else
    SaveDerivedFile(path, results.GetText(file));
}

void WriteCsv(const std::string& text, const std::string& path) {
  if (text.empty())
    RemoveFile(path);
  else
    SaveResultsCsv(path, text);
}

}  // namespace

ResultStore::ResultStore(const MemberContent& content, const WPreferencesSettings& preferences, const RunPlace& place)
    : kind_(content.GetDocumentKind()),
      documentPath_(place.documentPath),
      withCsv_(place.withCsv),
      withReports_(place.withReports),
      output_{preferences.SaveFilesInProjectFolder, content.GetDocumentGuid()} {}

std::string ResultStore::GetPath(ResultFile file) const {
  return ResultFileName(kind_, file, documentPath_, output_);
}

void ResultStore::Attempt(RunResults& results, MErrorArray& log, const std::function<void()>& write) const {
  try {
    write();
  } catch (const FileError& error) {
    if (results.filesWritten)
      log.LogErrorText(ErrorCode::Unspecified, Format(LoadText(DocumentText::ResultNotWritten), error.what()));
    results.filesWritten = false;
  }
}

// The design marks say for which member the reports are valid. They are deleted first and written last, so that they
// never seem to belong to other reports, even if writing stops halfway.
void ResultStore::ReplaceReports(RunResults& results, MErrorArray& log) const {
  if (documentPath_.empty()) return;
  results.filesWritten = true;
  results.paths = {};
  const std::string marks = GetDesignMarksPath(kind_, documentPath_, output_);
  if (!marks.empty()) Attempt(results, log, [&] { RemoveFile(marks); });
  for (ResultFile file : allFiles) {
    Attempt(results, log, [&] {
      const std::string path = GetPath(file);
      WriteResult(results, file, path);
      if (results.IsAvailable(file)) results.paths[static_cast<size_t>(file)] = path;
    });
  }
  const bool any = std::ranges::any_of(allFiles, [&](ResultFile file) { return results.IsAvailable(file); });
  if (any && results.filesWritten && !marks.empty())
    Attempt(results, log, [&] { SaveDesignMarks(marks, results.marks); });
}

void ResultStore::Replace(RunResults& results, MErrorArray& log) const {
  if (documentPath_.empty()) return;
  if (withReports_) ReplaceReports(results, log);
  // Exported tables stay if this run writes none, unless it failed. Those next to a request may be a document's.
  if (!withCsv_ && (results.HasResults() || !withReports_)) return;
  for (ResultsCsv file : {ResultsCsv::DesignCheck, ResultsCsv::DesignResults, ResultsCsv::AnalysisResults})
    Attempt(results, log,
            [&] { WriteCsv(results.csvTexts[static_cast<size_t>(file)], GetResultsCsvPath(documentPath_, file)); });
}

void ResultStore::Read(RunResults& results) const {
  results.marks = ReadDesignMarks(GetDesignMarksPath(kind_, documentPath_, output_));
  for (ResultFile file : allFiles) {
    const std::string path = GetPath(file);
    if (path.empty() || !DerivedFileExists(path)) continue;
    try {
      if (file == ResultFile::DiagramData)
        results.diagrams = ReadDiagrams(ReadFile(path), kind_ == DocumentKind::Column);
      else
        results.texts[static_cast<size_t>(file)] = ReadTextFile(path);
      results.paths[static_cast<size_t>(file)] = path;
    } catch (const SuiteError&) {
      // A damaged result counts as missing. The next run writes it again.
    }
  }
}
