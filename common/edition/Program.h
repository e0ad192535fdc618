#pragma once

// The programs that share this code. Membrix, Tabwright, Bindero and Tolvane are built. Of the others, the source
// contains the parts that "Programs that are not built" in docs/architecture.md lists.
enum class ProgramId : int {
  Membrix = 0,
  Tabwright = 1,
  Bindero = 2,
  Tolvane = 3,
  Program4 = 4,  // shows the maker's support contacts in every edition
  Program5 = 5,
  ShearWalls = 6,
  Pavrel = 7,
  Strutwell = 16,
};

extern ProgramId RunningProgram;  // set once at start-up; tests may change it for a scope
inline ProgramId GetProgramId() {
  return RunningProgram;
}
inline bool IsPavrel() {
  return GetProgramId() == ProgramId::Pavrel;
}
// True in Strutwell, which checks braced walls of small Canadian buildings by prescriptive rules.
// It calculates neither loads nor strengths.
inline bool IsForBracedWalls() {
  return GetProgramId() == ProgramId::Strutwell;
}
