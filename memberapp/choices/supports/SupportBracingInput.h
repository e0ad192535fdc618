#pragma once
#include <string>
#include <vector>

// By the code of WebStiffeners, in the words of the edition.
std::vector<std::string> ListWebStiffenerWords();
