#include "matedit/CAboutDlg.h"

#include "common/edition/EditionTable.h"
#include "common/edition/ProgramVersion.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

bool CAboutDlg::OnInitDialog() {
  const ProgramVersion& version = GetProgramVersion();
  const size_t bracket = version.fileVersion.find('(');
  const std::string build = bracket == std::string::npos ? "" : version.fileVersion.substr(0, bracket);
  SetDlgItemText(267, Trim(version.fileDescription + " " + build));
  SetDlgItemText(268, Format(LoadText(64010), version.versionText));
  ShowDlgItem(265, !IsStandardEdition());
  if (!IsStandardEdition()) SetDlgItemText(265, LoadText(254) + GetEditionRow(GetEdition().edition).displayName);
  if (!version.legalCopyright.empty()) SetDlgItemText(266, version.legalCopyright);
  return CDialog::OnInitDialog();
}
