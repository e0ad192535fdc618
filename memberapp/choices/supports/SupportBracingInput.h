#pragma once
#include <string>
#include <vector>

// Returns the words for web stiffeners in the running edition, indexed by WebStiffeners.
std::vector<std::string> ListWebStiffenerWords();
