#include "connection/module/host/ModuleTexts.h"

#include "platform/core/Folders.h"
#include "platform/core/StringTable.h"

const std::string& ModuleText(int number) {
  static const StringTable texts = [] {
    StringTable table;
    table.Read(FindResource("jtv/strings"));
    return table;
  }();
  return texts.Get(number);
}
