#pragma once
// Bindero's error and warning messages, and the numbers of their texts.
#include <string>

namespace BinderoMessage {
enum : int {
  WarningCaption = 10000,
  ResultsUnreadable = 10003,
  NoWithdrawalInSCL = 10007,
  NoMethod = 10009,
  ResultsCorrupted = 10010,
  UnknownTopology = 10011,
  ForeignFile = 10013,
  ConnectorUnavailable = 10020,
  ModuleUnusable = 10021,
  CanadianFile = 10022,
  USFile = 10023,
  ErrorCaption = 20000,
  PictureUnreadable = 20001,
  CatalogueMissing = 20002,
  NoMainMenus = 20003,
  NoSubMenus = 20004,
  NoTopologies = 20005,
  PictureTooLarge = 20006,
  InvalidPictureSize = 20007,
  IncompatibleFile = 20013,
  NoAggregation = 25600,
  NoInterface = 25601,
  Unexpected = 25602,
  OutOfMemory = 25603,
  InvalidArgument = 25604,
  Indeterminate = 25605,
  NullObject = 25606,
  ClassNotKnown = 25607,
  LibraryNotFound = 25609,
  AccessDenied = 25611,
};
}

// Returns the text with this number, and below it the detail in brackets.
std::string ComposeMessage(int text, const std::string& detail = {});
void ShowError(int text, const std::string& detail = {});
void ShowWarning(int text, const std::string& detail = {});
