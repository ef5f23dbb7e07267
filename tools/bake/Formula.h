#pragma once

#include <boost/multiprecision/cpp_dec_float.hpp>
#include <functional>
#include <map>
#include <string>
#include <variant>
#include <vector>

// Wide enough that a monster's hit points come out exact to the last digit.
using Number = boost::multiprecision::number<boost::multiprecision::cpp_dec_float<180>,
                                             boost::multiprecision::et_off>;
using Value = std::variant<Number, std::string>;

// The little language of the tables' cells: numbers, "texts", + - * / % ^, comparisons, names, and
// calls of these functions or of those that formulas.txt defines:
//   floor ceil round min max log if(test, then, else) pick(index, first, second, ...)
//   sig(x, digits)   x rounded to that many leading digits
//   text(x)          x as text; + joins texts
//   date("2026-01-05", days)
class Formulas {
 public:
  using Names = std::function<const Value*(const std::string&)>;

  // One definition a line: name(a, b) = expression, which knows nothing but its parameters.
  void Define(const std::string& definitions);
  Value Evaluate(const std::string& expression, const Names& names) const;

 private:
  struct Function {
    std::vector<std::string> parameters;
    std::string body;
  };
  friend class FormulaParser;

  std::map<std::string, Function> functions;
  // Wide powers are slow, and the same stages are asked for again and again.
  mutable std::map<std::pair<std::string, std::vector<Value>>, Value> known;
};

std::string WholeText(const Number& number);
