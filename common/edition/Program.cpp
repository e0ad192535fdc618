#include "common/edition/Program.h"

ProgramId RunningProgram = ProgramId::Membrix;
