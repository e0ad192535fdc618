#pragma once
// A user who acts at random: keys, clicks, drags, commands and odd values in whatever window is in front, including
// dialogs and message boxes. The same seed on the same program gives the same events.
#include <cstdint>
#include <functional>
#include <random>
#include <string>

class CWnd;

struct RandomUser {
  uint32_t seed = 1;
  std::string folder;                            // file dialogs choose only in this folder
  std::function<void(const std::string&)> tell;  // gets a description of each event before it is sent
  std::function<void()> rest = {};               // called between two events, while no dialog is open

  // Returns the number of events. Ends early when the last window closes. Dialogs that are open at the end are
  // cancelled. Nothing is sent to a printer.
  int Work(int events) const;
};

// Returns a text to type into a field: often a value close to the shown one, sometimes no valid value.
std::string MakeTypedText(std::mt19937& random, const std::string& shown);

// Call this before copying the process: the copy has only the current thread, and would wait for the others forever.
void EndHelperThreads();  // the threads start again when needed

// Returns all text that the window paints, in controls and in drawings: one line for each piece.
std::string ReadPaintedText(const CWnd& window);
