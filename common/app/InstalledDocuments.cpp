#include "common/app/InstalledDocuments.h"

#include "common/edition/CustomerOptions.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/data/Desktop.h"
#include "platform/data/Xml.h"

namespace {

std::string CodePdfPath(const Installation& installation, bool useLtrp, bool useO86Edition14) {
  if (IsUSA()) return JoinPath(installation.root, "TQR", useLtrp ? "ltrp.pdf" : "tqr.pdf");
  return JoinPath(installation.root, "CSA", useO86Edition14 ? "CSA O86-14.pdf" : "CSA O86 Online.pdf");
}

int UserGuideAddress() {
  switch (GetProgramId()) {
    case ProgramId::Membrix: return 40029;
    case ProgramId::Tolvane: return 40030;
    case ProgramId::Bindero: return 40031;
    default: return IsCanada() ? 40024 : 40025;
  }
}

}  // namespace

std::string FindCodePdf(const Installation& installation, bool useLtrp, bool useO86Edition14) {
  if (!GetEdition().suiteFolders) return {};
  return FindPath(CodePdfPath(installation, useLtrp, useO86Edition14));
}

std::string OpenCodePdf(const Installation& installation, bool useLtrp, bool useO86Edition14) {
  return OpenDocument(CodePdfPath(installation, useLtrp, useO86Edition14));
}

std::string GetUserGuideAddress() {
  return LoadText(UserGuideAddress());
}

std::string OpenFrenchUserGuide(const Installation& installation) {
  return OpenDocument(JoinPath(installation.root, "GuideUtilisateur.pdf"));
}

void SaveXmlDocument(const Installation& installation, const std::string& path, const XmlDocument& document,
                     const TextSaver& save) {
  for (const std::string& folder :
       {installation.programFolder, installation.root, JoinPath(installation.root, "Membrix")}) {
    XmlDocument styleSheet;
    if (!styleSheet.Load(JoinPath(folder, "OutputFormat.xsl"))) continue;
    if (const auto text = document.Transform(styleSheet)) return save(path, *text);
    break;  // if the style sheet fails, the results are still saved
  }
  save(path, document.ToText());
}
