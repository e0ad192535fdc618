#include <iostream>

#include "cleanup/CommandLine.h"

int main(int argc, char** argv) {
  return RunCommandLine({argv + 1, argv + argc}, std::cin, std::cout);
}
