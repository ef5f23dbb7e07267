#pragma once

// A record of one owned thing that a row of the tables defines. The row is attached by
// UpdateSpecData() and never written; null until then and when the table lost it.
template <class Row>
struct SpecRecord {
  const Row* metaData = nullptr;
  const Row* MetaData() const { return metaData; }
};
