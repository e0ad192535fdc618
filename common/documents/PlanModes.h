#pragma once
// The number under which a plan's mode is stored, by the command that chooses it.

// `state`: of the application; it tells two modes of one command apart. 0: the command chooses no mode.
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
