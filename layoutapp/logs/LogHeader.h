#pragma once
// With what every log of load generation and of torsion begins.
#include <ctime>
#include <string>

struct WBuildingSite;

enum class LogKind { LoadGeneration, Torsion };
// `path`: of the building, empty for one that was never saved.
std::string WriteLogHeader(LogKind kind, const std::string& path, const WBuildingSite& site, int nbcEdition,
                           const std::tm& time);
