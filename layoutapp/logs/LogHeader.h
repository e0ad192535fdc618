#pragma once
// The header of every log.
#include "layoutapp/logs/LogInput.h"

enum class LogKind { LoadGeneration, Torsion, WallDesign };
std::string WriteLogHeader(LogKind kind, const LogInput& input);
// Returns the time at which the run ended that wrote the log, or 0 if the log doesn't contain this time.
std::time_t ReadLogTime(const std::string& log);
std::string ReadLogFile(const std::string& log);  // name of the building's file; empty if the log doesn't contain it
std::string NameInLog(std::string log, const std::string& file);  // replaces the name of the building's file by `file`
