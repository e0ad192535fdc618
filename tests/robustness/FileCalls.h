#pragma once
// Replaces the functions of the C library that change files or start other programs.
#include <string>

// From now on, nothing outside the folder can be created, replaced or removed: the call fails, and `refused` is called.
// Other programs seem to start, but end immediately.
void ConfineTo(const std::string& folder, void (*refused)(const std::string& what));

// Kills the process at the n-th point from now, counted from 1. Points are before a file is created, flushed, renamed
// or removed, before each write, and in the middle of it.
void KillAtFileCall(int point);

// From the n-th write on, counted from 1, every write fails as on a full disk:
// files can still be created, but remain empty.
void FillDiskAtFileCall(int point);
bool HasDiskRefused();  // true if a write has failed since FillDiskAtFileCall

// From now on, nothing in the folder can be changed, even by the system's administrator.
void MakeReadOnly(const std::string& folder);
