#pragma once
#include <string>
#include <vector>

// Starts a program with these arguments, without a shell. Returns an empty text, or the reason if that
// fails. The program continues independently.
std::string StartProgram(const std::string& program, const std::vector<std::string>& arguments);

// Opens a file or a folder with the program that the desktop uses for it.
std::string OpenDocument(const std::string& path);
// Opens an address that begins with http, https or mailto.
std::string OpenAddress(const std::string& address);
