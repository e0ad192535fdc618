#pragma once
// What the user is told when a file names a material whose database is not active.
#include <string>

std::string DescribeMissingMaterial(const std::string& material, const std::string& databaseFile);
// The way to a material that was never on this computer. `files`: one or several, as the user knows them.
std::string ExplainForeignMaterial(const std::string& files);
