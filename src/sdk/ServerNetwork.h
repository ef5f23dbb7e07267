/*
 * Declares the HTTP calls, which share one shape: named values, a time limit in seconds, and a
 * callback each for success and failure.
 */
#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace Orvelle::CrossPromotion {

// Requests with named values, in their order.
struct ServerNetwork {
  using Parameters = std::vector<std::pair<std::string, std::string>>;
  using Success = std::function<void(const std::string& body)>;
  using Failure = std::function<void(const std::string& error, const std::string& body)>;

  // Takes the URL by value, because the parameters are appended to it as a query.
  static void GetRequest(std::string url, const Parameters& parameters, double timeOut,
                         Success success, Failure error);
  static void PutRequest(const std::string& url, const Parameters& parameters, double timeOut,
                         Success success, Failure error);  // as JSON
  static void PostRequest(const std::string& url, const Parameters& parameters, double timeOut,
                          Success success, Failure error);  // as a form
};

}  // namespace Orvelle::CrossPromotion
