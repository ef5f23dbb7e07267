#pragma once

#include <string>
#include <typeinfo>

// The name of a class as the code writes it, without its namespace.
std::string ClassName(const std::type_info& type);
