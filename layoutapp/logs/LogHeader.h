#pragma once
// With what every log of load generation and of torsion begins.
#include "layoutapp/logs/LogInput.h"

enum class LogKind { LoadGeneration, Torsion };
std::string WriteLogHeader(LogKind kind, const LogInput& input);
