#pragma once

#include "integrations/PhotonChatManager.h"

namespace engine {
class InputField;
}

// Sends what was typed, and empties the field. What doesn't get through is there again.
void SendChat(const Ref<InputField>& field,
              bool (PhotonChatManager::*send)(const std::string&, std::function<void()>));
