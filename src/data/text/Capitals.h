#pragma once

#include <string>

// The text in capital letters, as far as the current language has them. Tags of rich text stay.
std::string Capitals(const std::string& text);
