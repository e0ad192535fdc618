#include "cleanup/CommandLine.h"

#include <algorithm>
#include <iostream>

#include "cleanup/DataFolderList.h"
#include "platform/core/Text.h"

namespace {

constexpr int kWrongUse = 2;
constexpr char kUsage[] =
    "scrubbel                                        lists the versions whose data can be removed\n"
    "scrubbel --remove NUMBER [--current-user-only]  removes the data of one, after a \"yes\"\n";

int List(const DataFolderList& list, std::ostream& output) {
  if (list.GetCount() == 0) output << "There are no Fendral data files.\n";
  for (size_t i = 0; i < list.GetCount(); ++i) output << Format("%2zu  %s\n", i + 1, list.GetName(i));
  return 0;
}

int Remove(DataFolderList& list, size_t entry, bool currentUserOnly, std::istream& input, std::ostream& output) {
  output << list.GetConfirmation(entry, currentUserOnly) << "\nyes or no: " << std::flush;
  std::string answer;
  std::getline(input, answer);
  if (!EqualNoCase(Trim(answer), "yes")) {
    output << "Nothing was removed.\n";
    return 0;
  }
  const auto failure = list.RemoveDataFiles(entry, currentUserOnly);
  output << (failure ? failure->text : "The data files were removed.") << "\n";
  return failure ? failure->error : 0;
}

}  // namespace

int RunCommandLine(const std::vector<std::string>& arguments, std::istream& input, std::ostream& output) {
  DataFolderList list;
  if (arguments.empty()) return List(list, output);
  const bool currentUserOnly = arguments.back() == "--current-user-only";
  const bool complete = arguments.size() == (currentUserOnly ? 3u : 2u) && arguments[0] == "--remove";
  long long number = 0;
  if (!complete || !ParseInteger(arguments[1], number)) {
    output << kUsage;
    return kWrongUse;
  }
  if (number < 1 || number > static_cast<long long>(list.GetCount())) {
    output << "There is no such version:\n";
    List(list, output);
    return kWrongUse;
  }
  return Remove(list, static_cast<size_t>(number - 1), currentUserOnly, input, output);
}
