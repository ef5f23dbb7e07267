/*
 * Keeps a scene in pieces until Save writes them out. AddNode returns the index that parents,
 * joints and channels are given by, so nodes come first.
 */
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Figure.h"

// Builds one glTF 2.0 binary.
class Glb {
 public:
  struct Channel {
    int node;
    const char* path;  // "translation", "rotation", "scale"
    int width;         // floats a key
    std::vector<float> values;
  };

  int AddNode(const std::string& name, int parent, glm::vec3 at = {}, glm::quat turn = {1, 0, 0, 0},
              float scale = 1);
  // Without joints the mesh is rigid.
  void AddMesh(const std::string& name, int parent, const Mesh& mesh,
               const std::vector<int>& joints = {}, const std::vector<glm::vec3>& rest = {},
               bool withUv = false);
  void AddClip(const std::string& name, float rate, int keys, const std::vector<Channel>& channels);
  void Save(const std::filesystem::path& file) const;

 private:
  struct Node {
    // The inside of the JSON object, still without braces and children.
    std::string text;
    std::vector<int> children;
    // Has no parent, so the scene itself must list it.
    bool top;
  };

  int AddData(const void* data, size_t size, int target);
  int AddAccessor(const void* data, size_t count, int componentType, const char* type,
                  size_t stride, bool normalized = false, const std::string& more = {},
                  int target = 0);

  std::vector<Node> nodes;
  // Finished JSON objects; an item's position is its glTF index.
  std::vector<std::string> meshes, skins, clips, views, accessors;
  // All binary data in one buffer, which the views cut up by offset.
  std::string bytes;
};

std::string Json(const std::string& text);
std::string Json(float value);
