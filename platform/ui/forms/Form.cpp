#include "platform/ui/Form.h"

#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

CResources& CResources::Program() {
  static CResources resources;
  return resources;
}

void CResources::LoadFolder(const std::string& folder) {
  if (!folders_.insert(folder).second) return;
  for (const std::string& path : ListFiles(JoinPath(folder, "forms"), "*.form")) LoadText(ReadTextFile(path), path);
  for (const std::string& path : ListFiles(folder, "*.commands")) LoadText(ReadTextFile(path), path);
}

void CResources::LoadText(std::string_view text, std::string_view name) {
  const std::map<std::string_view, Table*> tables{
      {"form", &forms_}, {"command", &commands_}, {"menu", &menus_}, {"toolbar", &toolbars_}, {"keys", &keys_}};
  for (ResourceItem& item : ParseResourceText(text, name)) {
    const auto table = tables.find(item.kind);
    const char* fault = table == tables.end()                   ? "unknown kind"
                        : item.number == ResourceItem::NoNumber ? "no number"
                                                                : nullptr;
    if (!fault && table->second->contains(item.number)) fault = "the number is taken";
    if (fault) throw SuiteError(Format("%s, line %d: %s: %s %d", name, item.line, fault, item.kind, item.number));
    const int number = item.number;
    table->second->emplace(number, std::move(item));
  }
}
