#pragma once
// What the user is told when a file names a material whose database is not active.
#include <string>

std::string DescribeMissingMaterial(const std::string& material, const std::string& databaseFile);
