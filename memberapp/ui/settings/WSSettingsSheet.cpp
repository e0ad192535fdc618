#include "memberapp/ui/settings/WSSettingsSheet.h"

#include "memberapp/ui/app/AppTexts.h"
#include "platform/core/StringTable.h"

WSSettingsSheet::WSSettingsSheet(CWnd* parent, unsigned, int startPage, SettingsDraft draft)
    : CPropertySheet(LoadText(AppText::Settings), parent, startPage), draft_(std::move(draft)) {}
