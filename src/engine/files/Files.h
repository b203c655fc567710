#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/data/Bytes.h"

namespace engine {

// The files of the machine. What fails for another reason than a missing file is logged with the path and the
// reason. File operations may run on any thread; the folders belong to the main thread.
class Files {
 public:
  enum class Folder {
    Persistent,  // What the player would miss.
    Cache,       // What can be had again; the system may empty it.
    Data,        // What came with the game, read-only.
    Built,       // What the build made of some of it, such as pages of drawings; read-only too.
  };
  // Full path of a folder, or of something in it. Persistent and Cache exist from then on.
  static std::string PathOf(Folder folder, std::string_view name = {});
  // Until this is called, Persistent and Cache are temporary folders that go with the program, so that no
  // test and no tool can touch what a player has saved.
  static void UsePlayersFolders();
  // Keeps other programs of ours out of Persistent until this one ends, however it ends. False where another
  // has it.
  [[nodiscard]] static bool ClaimPlayersFolder();
  // What is left of writes that the end of a program cut off.
  static void DeleteUnfinished(Folder folder);
  // Puts a folder elsewhere, for a test or another platform.
  static void SetFolder(Folder folder, std::string path);

  static bool Exists(const std::string& path);
  // When the file was last written, moved or copied to where it is, which nobody can set: a copy, also one
  // that keeps all other dates, has another. Empty where the system doesn't tell.
  static std::string ChangeOf(const std::string& path);
  // Nothing when there is no such file. A byte-order mark is no part of a text.
  static std::optional<std::string> ReadText(const std::string& path);
  static std::optional<Bytes> ReadBytes(const std::string& path);
  // Replaces the whole file or leaves it as it was, whatever happens meanwhile; makes its folder if need be.
  [[nodiscard]] static bool Write(const std::string& path, ByteView content);
  // The same for a file that only its owner may read, such as one with a token.
  [[nodiscard]] static bool WritePrivate(const std::string& path, ByteView content);
  // Replaces what is at the new place.
  [[nodiscard]] static bool Move(const std::string& from, const std::string& to);
  // Moves a damaged file to a name that is free ("<path>.broken-1") and answers that; nothing when it can't.
  static std::optional<std::string> SetAside(const std::string& path);
  // True when nothing is there any more; a folder must be empty.
  static bool Delete(const std::string& path);
  static bool CreateFolder(const std::string& path);
  // The names of the files right in a folder, sorted.
  static std::vector<std::string> List(const std::string& folder);
  // With those in its subfolders, as "subfolder/name".
  static std::vector<std::string> ListAll(const std::string& folder);
};

}  // namespace engine
