#pragma once
#include <string>
#include <vector>

// Starts a program with its arguments as they are, no shell between. Empty on success, else the reason. The program
// runs on by itself.
std::string StartProgram(const std::string& program, const std::vector<std::string>& arguments);

// Opens a file or a folder with the program that the desktop has chosen for it.
std::string OpenDocument(const std::string& path);
// The same for an address; http, https and mailto only.
std::string OpenAddress(const std::string& address);
