#pragma once
// The header of every log.
#include "layoutapp/logs/LogInput.h"

enum class LogKind { LoadGeneration, Torsion, WallDesign };
std::string WriteLogHeader(LogKind kind, const LogInput& input);
std::time_t ReadLogTime(const std::string& log);  // when its run ended; 0 if the log doesn't say so
std::string ReadLogFile(const std::string& log);  // name of the building's file; empty if the log doesn't contain it
std::string NameInLog(std::string log, const std::string& file);  // replaces the name of the building's file by `file`
