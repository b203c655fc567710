#pragma once

namespace online {

// One of the places where the content server keeps a set of files, with a "TOC.json" of its own.
struct ContentEnvironment {
  const char* folder;
  // The header "GameType" of an upload to it.
  const char* gameType;
};

inline constexpr ContentEnvironment kSandboxContent{"content/test", "vuvaved-sandbox"};
inline constexpr ContentEnvironment kStagingContent{"Staging", "vuvaved-staging"};
// What players get.
inline constexpr ContentEnvironment kProductionContent{"Production", ""};

// Where an upload is posted, and the field of the form that holds its file.
inline constexpr const char* kUploadService = "upload_to_origin.php";
inline constexpr const char* kUploadField = "uploadedfiles";

}  // namespace online
