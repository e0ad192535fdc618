#pragma once
// How a program of the suite ends that designs without a window.
namespace ExitCode {
enum : int {
  Passes = 0,
  NoResult = 1,  // unreadable, refused or not written
  WrongCommandLine = 2,
  Fails = 3,  // the given section or building fails, or none passes
};
}
