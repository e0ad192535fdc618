#pragma once
// Finds the stored number of a plan's mode from the command that selects it.

// Returns the number of the mode that a menu command selects, or 0 for any other command. `state`: the state of the
// application, which distinguishes two modes with the same command.
constexpr int ModeOfCommand(int command, int state) {
  constexpr int any = 0;
  constexpr struct {
    int command, state, mode;
  } modes[] = {{1280, any, 5},  {1281, any, 3},  {1282, any, 4},  {1283, any, 6},  {1284, any, 7},  {1285, any, 11},
               {1286, any, 12}, {1289, any, 15}, {1290, any, 16}, {1291, any, 14}, {1292, 770, 17}, {1292, 771, 18}};
  for (const auto& row : modes)
    if (row.command == command && (row.state == any || row.state == state)) return row.mode;
  return 0;
}
