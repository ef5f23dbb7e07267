/*
 * Holds the code that makes, moves and destroys the tables, so users needn't.
 */
#include "data/spec/ServerSpecData.h"

ServerSpecData::ServerSpecData() = default;
ServerSpecData::ServerSpecData(ServerSpecData&&) noexcept = default;
ServerSpecData& ServerSpecData::operator=(ServerSpecData&&) noexcept = default;
ServerSpecData::~ServerSpecData() = default;
