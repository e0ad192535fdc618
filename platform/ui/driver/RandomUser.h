#pragma once
// A user who does not know what he is doing: keys, clicks, drags, commands and odd values in whatever window is in
// front, dialogs and message boxes too. The same seed on the same program gives the same events.
#include <cstdint>
#include <functional>
#include <random>
#include <string>

class CWnd;

struct RandomUser {
  uint32_t seed = 1;
  std::string folder;                            // file dialogs choose in it and nowhere else
  std::function<void(const std::string&)> tell;  // hears of each event before it happens
  std::function<void()> rest = {};               // between two events, while no dialog is open

  // Ends early when the last window closes; dialogs that are open at the end are cancelled. Nothing is sent to a
  // printer. Gives the number of events.
  int Work(int events) const;
};

// What he types into a field: often a value near to the one that it shows, at times one that is none.
std::string MakeTypedText(std::mt19937& random, const std::string& shown);

// A program that goes on in a copy of its process has the thread alone that made it, and waits for the others for ever.
void EndHelperThreads();  // they come back when they are needed

// All text that the window paints, in controls and in drawings: one line for each piece.
std::string ReadPaintedText(const CWnd& window);
