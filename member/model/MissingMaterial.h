#pragma once
// Messages for documents with a material that isn't active in Tabwright, so that the programs don't offer it.
#include <string>

std::string DescribeMissingMaterial(const std::string& material, const std::string& databaseFile);
// Explains how to get a material that was never on this computer: the author of the document has the file that contains
// it. `files`: the name of this file, or the names of several.
std::string ExplainForeignMaterial(const std::string& files);
