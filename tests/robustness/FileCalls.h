#pragma once
// Stands between the programs and the calls of the C library that change files or start other programs.
#include <string>

// From now on nothing outside the folder is made, replaced or removed: the call fails, and `refused` hears of it. Other
// programs seem to start, and end at once.
void ConfineTo(const std::string& folder, void (*refused)(const std::string& what));

// The process is killed at the n-th point from now, counted from 1: before a file is made, flushed, renamed or removed,
// before a write and in the middle of one.
void KillAtFileCall(int point);

// From the n-th such point on, every write fails as on a full disk: a file may still be made, but nothing goes into it.
void FillDiskAtFileCall(int point);
bool HasDiskRefused();  // a write, since then

// Nothing below the folder can be changed from now on, by whoever asks.
void MakeReadOnly(const std::string& folder);
