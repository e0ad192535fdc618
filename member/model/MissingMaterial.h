#pragma once
// Tells the user about a material in a file whose database isn't active.
#include <string>

std::string DescribeMissingMaterial(const std::string& material, const std::string& databaseFile);
// Explains how to get a material that was never on this computer. `files`: one
// or several, named as the user knows them.
std::string ExplainForeignMaterial(const std::string& files);
