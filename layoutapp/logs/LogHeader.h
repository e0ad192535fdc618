#pragma once
// With what every log begins.
#include "layoutapp/logs/LogInput.h"

enum class LogKind { LoadGeneration, Torsion, WallDesign };
std::string WriteLogHeader(LogKind kind, const LogInput& input);
