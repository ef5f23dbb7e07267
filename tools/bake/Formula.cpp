/*
 * Works out formulas of numbers and texts by recursive descent, computing each value while it
 * reads, with no tree in between. Evaluate runs a parser over one expression, and each level of
 * precedence calls the next tighter one until Atom reads a number, a text, a name or a call.
 * Define stores functions as unparsed text, and Call evaluates such a body with a parser of its
 * own. Results of defined functions are kept by name and arguments and Define doesn't drop them,
 * so definitions belong before the first evaluation.
 */
#include "Formula.h"

#include <boost/multiprecision/cpp_int.hpp>
#include <cctype>
#include <chrono>
#include <cstdio>
#include <sstream>
#include <stdexcept>

namespace {

// The result points into the value, so it lasts no longer than the value does.
const Number& AsNumber(const Value& value) {
  if (const Number* number = std::get_if<Number>(&value)) return *number;
  throw std::runtime_error("a number is needed, not \"" + std::get<std::string>(value) + "\"");
}

const std::string& AsText(const Value& value) {
  if (const std::string* text = std::get_if<std::string>(&value)) return *text;
  throw std::runtime_error("a text is needed");
}

std::string DateText(const std::string& start, long days) {
  int year = 0, month = 0, day = 0;
  if (std::sscanf(start.c_str(), "%d-%d-%d", &year, &month, &day) != 3)
    throw std::runtime_error("not a date: " + start);
  using namespace std::chrono;
  // Counting in days carries over month ends and leap years: 2024-02-28 plus 2 days is 2024-03-01.
  const year_month_day date =
      sys_days(std::chrono::year(year) / month / day) + std::chrono::days(days);
  char text[32];
  std::snprintf(text, sizeof text, "%04d-%02u-%02uT00:00:00Z", static_cast<int>(date.year()),
                static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()));
  return text;
}

// Halves go up, as a designer reading the formula expects.
Number Round(const Number& x) { return floor(x + Number("0.5")); }

}  // namespace

// Goes through a whole number type so that big values print all their digits and no exponent.
std::string WholeText(const Number& number) {
  if (number.is_zero()) return "0";  // the library can't convert a number without an exponent
  return number.convert_to<boost::multiprecision::cpp_int>().str();
}

// Holds references to the functions, the text and the names, so it must not outlive them. The
// position only moves forward, which makes a parser good for one reading.
class FormulaParser {
 public:
  FormulaParser(const Formulas& formulas, const std::string& text, const Formulas::Names& names)
      : formulas(formulas), text(text), names(names) {}

  // Refuses leftovers, so "1 2" fails instead of giving 1. Comparisons don't chain for the same
  // reason: "1 < 2 < 3" stops before the second sign.
  Value Whole() {
    Value value = Comparison();
    Skip();
    if (at != text.size()) throw std::runtime_error("can't read \"" + text.substr(at) + "\"");
    return value;
  }

 private:
  void Skip() {
    while (at < text.size() && std::isspace(static_cast<unsigned char>(text[at]))) ++at;
  }

  // Matches a bare prefix, so a caller must try a longer token before a shorter one that starts
  // it. On a miss only white space has been passed.
  bool Take(const char* token) {
    Skip();
    const std::string_view wanted = token;
    if (text.compare(at, wanted.size(), wanted) != 0) return false;
    at += wanted.size();
    return true;
  }

  void Need(const char* token) {
    if (!Take(token)) throw std::runtime_error(std::string("missing ") + token);
  }

  Value Comparison() {
    Value left = Sum();
    // Compares numbers or texts; a number and a text are simply unequal. The comparisons below
    // accept numbers only.
    if (Take("==")) return Number(left == Sum() ? 1 : 0);
    // Must come before "<", which would match here too and leave the "=" unread.
    if (Take("<=")) return Number(AsNumber(left) <= AsNumber(Sum()) ? 1 : 0);
    if (Take(">=")) return Number(AsNumber(left) >= AsNumber(Sum()) ? 1 : 0);
    if (Take("<")) return Number(AsNumber(left) < AsNumber(Sum()) ? 1 : 0);
    if (Take(">")) return Number(AsNumber(left) > AsNumber(Sum()) ? 1 : 0);
    return left;
  }

  // The loop groups from the left: 10 - 3 - 2 is 5.
  Value Sum() {
    Value left = Product();
    for (;;) {
      if (Take("+")) {
        const Value right = Product();
        // The left side decides between joining and adding. Nothing is converted, so a number has
        // to pass through text() before it can be joined to a text.
        if (std::holds_alternative<std::string>(left))
          left = AsText(left) + AsText(right);
        else
          left = Number(AsNumber(left) + AsNumber(right));
      } else if (Take("-")) {
        left = Number(AsNumber(left) - AsNumber(Product()));
      } else {
        return left;
      }
    }
  }

  Value Product() {
    Value left = Power();
    for (;;) {
      if (Take("*")) {
        left = Number(AsNumber(left) * AsNumber(Power()));
      } else if (Take("/")) {
        // A copy, because the value that Power returns is gone after this line.
        const Number right = AsNumber(Power());
        if (right == 0) throw std::runtime_error("division by zero");
        left = Number(AsNumber(left) / right);
      } else if (Take("%")) {
        const Number right = AsNumber(Power());
        if (right == 0) throw std::runtime_error("division by zero");
        // Rounding the quotient down gives the result the sign of the divisor: -7 % 3 is -7 - 3 *
        // -3 = 2.
        left = Number(AsNumber(left) - right * floor(AsNumber(left) / right));
      } else {
        return left;
      }
    }
  }

  Value Power() {
    // The sign covers the whole power, so -2^2 is -4.
    if (Take("-")) return Number(-AsNumber(Power()));
    Value base = Atom();
    if (Take("^")) {
      // Reading the exponent as a power groups from the right, so 2^3^2 is 2^9 = 512, and it
      // allows a sign, as in 2^-1.
      const Number exponent = AsNumber(Power());
      // Whole powers by multiplication, which keeps every digit.
      if (exponent == floor(exponent) && abs(exponent) < 100000)
        return Number(pow(AsNumber(base), exponent.convert_to<int>()));
      // Curves are rounded to a few digits anyway.
      using Curve = boost::multiprecision::cpp_dec_float_50;
      return Number(pow(Curve(AsNumber(base)), Curve(exponent)));
    }
    return base;
  }

  Value Atom() {
    Skip();
    if (at == text.size()) throw std::runtime_error("the formula ends too early");
    if (Take("(")) {
      Value value = Comparison();
      Need(")");
      return value;
    }
    // There is no escape sign, so a text can't contain a double quote.
    if (text[at] == '"') {
      const std::size_t end = text.find('"', at + 1);
      if (end == std::string::npos) throw std::runtime_error("quote left open");
      std::string value = text.substr(at + 1, end - at - 1);
      at = end + 1;
      return value;
    }
    const std::size_t start = at;
    if (std::isdigit(static_cast<unsigned char>(text[at])) || text[at] == '.') {
      while (at < text.size() &&
             (std::isdigit(static_cast<unsigned char>(text[at])) || text[at] == '.'))
        ++at;
      // 3e12, but not a name that happens to follow.
      if (at + 1 < text.size() && text[at] == 'e' &&
          std::isdigit(static_cast<unsigned char>(text[at + 1])))
        for (++at; at < text.size() && std::isdigit(static_cast<unsigned char>(text[at]));) ++at;
      // An exponent has no sign, so 1e-3 ends after the 1 and the caller refuses the rest.
      return Number(text.substr(start, at - start));
    }
    while (at < text.size() &&
           (std::isalnum(static_cast<unsigned char>(text[at])) || text[at] == '_'))
      ++at;
    const std::string name = text.substr(start, at - start);
    if (name.empty()) throw std::runtime_error("can't read \"" + text.substr(at) + "\"");
    if (Take("(")) {
      std::vector<Value> arguments;
      // Tried first because an empty list has no expression for Comparison to read.
      if (!Take(")")) {
        do arguments.push_back(Comparison());
        while (Take(","));
        Need(")");
      }
      return Call(name, arguments);
    }
    if (const Value* value = names(name)) return *value;
    throw std::runtime_error("unknown name " + name);
  }

  // Defined functions are looked up first, so a definition can take the place of a built-in one.
  Value Call(const std::string& name, const std::vector<Value>& arguments) {
    const auto defined = formulas.functions.find(name);
    if (defined != formulas.functions.end()) {
      const Formulas::Function& function = defined->second;
      if (arguments.size() != function.parameters.size())
        throw std::runtime_error("wrong number of arguments for " + name);
      const auto call = std::make_pair(name, arguments);
      const auto found = formulas.known.find(call);
      if (found != formulas.known.end()) return found->second;
      // The body sees its parameters and no names of the caller. Its result therefore depends on
      // the arguments alone, which is what allows it to be kept.
      const Value value =
          formulas.Evaluate(function.body, [&](const std::string& parameter) -> const Value* {
            for (std::size_t i = 0; i < arguments.size(); ++i)
              if (function.parameters[i] == parameter) return &arguments[i];
            return nullptr;
          });
      formulas.known.emplace(call, value);
      return value;
    }
    const auto need = [&](std::size_t count) {
      if (arguments.size() != count)
        throw std::runtime_error("wrong number of arguments for " + name);
    };
    const auto number = [&](std::size_t i) -> const Number& { return AsNumber(arguments.at(i)); };
    // Both choices were worked out before the call, so an error in the one not chosen still ends
    // the formula.
    if (name == "if") return need(3), number(0) != 0 ? arguments[1] : arguments[2];
    // Choices count from 0: pick(1, "a", "b") gives "b".
    if (name == "pick") {
      const long index = number(0).convert_to<long>();
      if (index < 0 || index + 1 >= static_cast<long>(arguments.size()))
        throw std::runtime_error("pick has no choice " + std::to_string(index));
      return arguments[index + 1];
    }
    if (name == "date")
      return need(2), DateText(AsText(arguments[0]), number(1).convert_to<long>());
    if (name == "text") return need(1), WholeText(number(0));
    if (name == "min") return need(2), std::min(number(0), number(1));
    if (name == "max") return need(2), std::max(number(0), number(1));
    if (name == "floor") return need(1), Number(floor(number(0)));
    if (name == "ceil") return need(1), Number(ceil(number(0)));
    if (name == "round") return need(1), Round(number(0));
    if (name == "log") return need(1), Number(log(number(0)));
    if (name == "sig") {
      need(2);
      // Zero has no logarithm, so it can't go on to the count of digits.
      if (number(0) == 0) return Number(0);
      // Digits before the point: sig(12345, 2) has 5, drops 3, and rounds 12.345 thousands to
      // 12000.
      const int digits = floor(log10(abs(number(0)))).convert_to<int>() + 1;
      const int drop = digits - number(1).convert_to<int>();
      // Digits after the point are never kept, so sig(12.7, 3) gives 13.
      if (drop <= 0) return Round(number(0));
      const Number unit = pow(Number(10), drop);
      return Number(Round(number(0) / unit) * unit);
    }
    throw std::runtime_error("unknown function " + name);
  }

  const Formulas& formulas;
  const std::string& text;
  const Formulas::Names& names;
  std::size_t at = 0;
};

Value Formulas::Evaluate(const std::string& expression, const Names& names) const {
  return FormulaParser(*this, expression, names).Whole();
}

// Bodies aren't parsed here, so a mistake in one shows at its first call, and a body may use
// functions defined further down.
void Formulas::Define(const std::string& definitions) {
  std::istringstream lines(definitions);
  for (std::string line; std::getline(lines, line);) {
    if (line.empty() || line[0] == '#') continue;
    // The first "=" ends the head, so the body is free to contain "==" and brackets.
    const std::size_t open = line.find('('), close = line.find(')'), equals = line.find('=');
    if (open == std::string::npos || close == std::string::npos || equals == std::string::npos ||
        !(open < close && close < equals))
      throw std::runtime_error("not a definition: " + line);
    Function function;
    std::istringstream list(line.substr(open + 1, close - open - 1));
    for (std::string name; std::getline(list, name, ',');) {
      name.erase(0, name.find_first_not_of(' '));
      name.erase(name.find_last_not_of(' ') + 1);
      function.parameters.push_back(name);
    }
    function.body = line.substr(equals + 1);
    // The name is taken as it stands up to the bracket, so no space may come between them. A later
    // definition with the same name replaces the earlier one.
    functions[line.substr(0, open)] = function;
  }
}
