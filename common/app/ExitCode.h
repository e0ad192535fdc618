#pragma once
// Exit codes of the programs that design without a window.
namespace ExitCode {
enum : int {
  Passes = 0,
  NoResult = 1,  // the input is unreadable or refused, or the results can't be written
  WrongCommandLine = 2,
  Fails = 3,  // the given section or building fails, or no section passes
};
}
