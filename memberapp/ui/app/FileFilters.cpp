#include "memberapp/ui/app/FileFilters.h"

#include "common/units/Units.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace {

constexpr const char* ProjectExtension = ".qprj";

struct KindNames {
  const char* one;
  const char* many;
};
KindNames NamesOf(DocumentKind kind) {
  if (kind == DocumentKind::Concept) return {"Concept", "Concept"};
  return kind == DocumentKind::Column ? KindNames{"Column", "Columns"} : KindNames{"Beam", "Beams"};
}

std::string Regional(std::string_view extension) {
  return std::string(extension) + (IsCanada() ? 'c' : 'u');
}

FileChoice ChooseName(const char* files, std::string_view older, const char* olderYears, const std::string& path) {
  FileChoice choice{.folder = GetFolder(path), .name = GetFileName(path)};
  if (EqualNoCase(GetExtension(path), older)) {
    choice.filters = {Format("%s %s (*%s)", files, olderYears, older),
                      Format("%s - %s (*%s)", files, IsCanada() ? "Canada" : "USA", Regional(older))};
  } else {
    choice.filters = {Format("%s (*%s)", files, Regional(older))};
  }
  choice.filters.push_back("All Files (*)");
  return choice;
}

}  // namespace

DocumentType DescribeDocumentType(DocumentKind kind) {
  const std::string name = NamesOf(kind).one, older(GetResultExtension(kind, ResultFile::Document));
  return {name, name + " Mode", Format("%s (*%s *%s)", name, Regional(older), older), {Regional(older), older}};
}

FileChoice ChooseDocumentName(DocumentKind kind, const std::string& pathOrTitle) {
  return ChooseName(NamesOf(kind).many, GetResultExtension(kind, ResultFile::Document), "97-2023", pathOrTitle);
}

FileChoice ChooseProjectName(const std::string& path) {
  return ChooseName("Project", ProjectExtension, "2011-23", path);
}

std::string GetProjectFilter() {
  return Format("Project (*%s *%s)", Regional(ProjectExtension), ProjectExtension);
}

std::string JoinFilters(const std::string& name, const std::vector<std::string>& filters) {
  std::string patterns;
  for (const std::string& filter : filters) {
    const size_t open = filter.rfind('('), close = filter.rfind(')');
    patterns += (patterns.empty() ? "" : " ") + filter.substr(open + 1, close - open - 1);
  }
  return Format("%s (%s)", name, patterns);
}
